/*
 * Passes arena messages between the server and ArenaLogic. Requests go out through GameProxy and
 * return nothing, so a caller sees the outcome only in what ArenaLogic does with the reply. The
 * table at the end binds reply packets to the handlers here, and these hand the message on to the
 * ArenaLogic singleton. Handlers keep no state of their own, so they may run in whatever order the
 * replies come.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  ArenaBattleSC,
  ArenaFightSC,
  ArenaItemSC,
  ArenaRecordSC,
  FightbackSC,
  FightStatisticsSC,
  SyncScoreSC,
} from '#src/gen/messages';
import { marenaConst } from './ArenaConst';
import { ArenaLogic } from './ArenaLogic';

export const marenaProto = {
  // ArenaTimerLogic also sends this when its TIME_LOCAL countdown runs out, so the info is fetched
  // again without a screen asking.
  arenaInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_PLAY_INFO),
  arenaInfoRes: (reply: ArenaItemSC): void => ArenaLogic.instance.updateArenaInfo(reply),

  arenaChallengeInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_CHALLENGE_INFO),
  /** Answered like `arenaChallengeInfoReq`. */
  arenaRefreshReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_REFRESH),
  arenaChallengeInfoRes: (reply: ArenaBattleSC): void => ArenaLogic.instance.updateBattleInfo(reply),

  arenaFightReq: (targetId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_FIGHT, { targetId }),
  /** Answered like `arenaFightReq`. */
  arenaRevengeReq: (type: number, reportId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ARENA_REVENGE, { type, reportId }),
  arenaFightRes: (reply: ArenaFightSC): void => ArenaLogic.instance.updateFight(reply),

  arenaBuyTicketReq: (count: number): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_BUY_TICKET, { count }),
  /** The tickets come with the bag's update. */
  arenaBuyTicketRes: (): void => {},

  /** The reply holds both types, whichever is asked for. */
  toArenaRecordReq: (_type?: number): void => GameProxy.sendMessage(PacketID.WS_MSG_ARENA_RECOREDS, {}),
  onArenaRecordRes: (reply: ArenaRecordSC): void => ArenaLogic.instance.updateRecordInfo(reply),

  toArenaFightStatisticsReq: (reportId: string): void =>
    GameProxy.ask(PacketID.WS_MSG_ARENA_FIGHT_STATISTICS, { reportId }),
  onArenaFightStatisticsRes: (reply: FightStatisticsSC): void => ArenaLogic.instance.updateFightStatstics(reply),

  toArenaFightBackReq: (reportId: string): void => GameProxy.ask(PacketID.WS_MSG_ARENA_FIGHT_BACK, { reportId }),
  onArenaFightBackResp: (reply: FightbackSC): void => ArenaLogic.instance.onReplayFightBack(reply),

  /** Somebody attacked the player. */
  arenaSyncScoreRes({ score, rankId, defendWin }: SyncScoreSC): void {
    // The score and rank go in before the check below, which takes no arguments and so relies on
    // what ArenaLogic holds by then. `undefined` skips one optional argument to reach the two
    // behind it.
    ArenaLogic.instance.updateMyScore(marenaConst.RankType.Combat, score, rankId, undefined, defendWin, true);
    ArenaLogic.instance.checkRankChange();
  },
};

// A request that is answered under another packet has no row: refresh is served by the challenge
// info's row and revenge by the fight's. The score sync has a row but no request.
mprotoUtil.bind(marenaProto, {
  [PacketID.WS_MSG_ARENA_PLAY_INFO]: marenaProto.arenaInfoRes,
  [PacketID.WS_MSG_ARENA_CHALLENGE_INFO]: marenaProto.arenaChallengeInfoRes,
  [PacketID.WS_MSG_ARENA_FIGHT]: marenaProto.arenaFightRes,
  [PacketID.WS_MSG_ARENA_BUY_TICKET]: marenaProto.arenaBuyTicketRes,
  [PacketID.WS_MSG_ARENA_RECOREDS]: marenaProto.onArenaRecordRes,
  [PacketID.WS_MSG_ARENA_FIGHT_STATISTICS]: marenaProto.onArenaFightStatisticsRes,
  [PacketID.WS_MSG_ARENA_FIGHT_BACK]: marenaProto.onArenaFightBackResp,
  [PacketID.WS_MSG_ARENA_SYNC_SCORE]: marenaProto.arenaSyncScoreRes,
});
