import { fClass, fSingle, FSingleBase, FutureTimeManager, mtrace, secondsUntil } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { mcommonConst } from '#src/game/config/CommonConst';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { WIN_STATE } from '#src/game/features/battle/FightConst';
import { muserInfoProto } from '#src/game/features/profile/UserInfoProto';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';
import { askAt } from '#src/game/net/askAt';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type {
  ArenaBattleSC,
  ArenaFightSC,
  ArenaItemSC,
  ArenaRecordSC,
  FightbackSC,
  FightStatisticsSC,
  LookPlayerFormationSC,
  TargetInfo,
} from '#src/gen/messages';
import { ArenaCfg } from './ArenaCfg';
import { type ArenaType, marenaConst } from './ArenaConst';
import { marenaEvent } from './ArenaEvent';
import { marenaProto } from './ArenaProto';
import { ArenaRedLogic } from './ArenaRedLogic';

const { UPDATE_EVENT } = marenaEvent;
const { Combat } = marenaConst.RankType;

export type RankResult = Omit<ArenaFightSC, 'fightInfo'>;

/** An offered opponent, or the report of a defeat. */
interface Target {
  targetId: string;
  serverId: number;
  robot?: number;
  uuid?: string;
}

interface PendingTarget extends Target {
  teams?: BattlePrepareData['enemyTeams'];
  isRevenge: boolean;
  revengeType: number;
}

/** The arena's ranked duels. */
@fSingle
@fClass('ArenaLogic')
export class ArenaLogic extends FSingleBase {
  /** The ticket's item id first, the most tickets last. */
  readonly globalTicket = CommonCfg.getGlobalNumbers(GLOBAL_ID.ARENA_COMBAT_TICKET)[0] as [
    number,
    number,
    number,
    number,
  ];
  /** By tier; the second value is shown in place of the tier's score. */
  readonly rankCfg = new Map(
    CommonCfg.getGlobalNumbers(GLOBAL_ID.ARENA_RANKID_CFG).map(([tier, ...rest]) => [tier!, rest]),
  );
  /** Pairs of a streak and its bonus score, the shortest first. */
  readonly winStreakCfg = CommonCfg.getGlobalNumbers(GLOBAL_ID.ARENA_WINSTREAK_CFG).sort(([a], [b]) => a! - b!);
  readonly helperContent = ArenaCfg.getArenaText()?.Text ?? '';
  /** The tier from which the leaderboard opens. */
  readonly showRankMin = CommonCfg.getGlobalNumbers(GLOBAL_ID.ARENA_SHOW_RANK_MIN)[0]?.[0] ?? 0;
  /** The score for beating a higher, an equal and a lower tier. */
  readonly challengeWin = CommonCfg.getGlobalNumbers(GLOBAL_ID.ARENA_CHALLENGE_WIN)[0];
  /** The ids of those beaten since the last list of opponents came. */
  fightList: readonly string[] = [];
  /** When other opponents can be asked for. */
  refreshTime = 0;

  private readonly arenaInfos = new Map<ArenaType, ArenaItemSC>();
  private readonly battleInfos = new Map<ArenaType, ArenaBattleSC>();
  private target: PendingTarget | null = null;
  private rankResult: RankResult | null = null;

  static override get instance(): ArenaLogic {
    return this.single();
  }

  // ---- tickets ----

  getArenaInfoByType(type: ArenaType = Combat): ArenaItemSC | undefined {
    return this.arenaInfos.get(type);
  }
  updateArenaInfo(info: ArenaItemSC, type: ArenaType = Combat): void {
    this.arenaInfos.set(type, info);
    FutureTimeManager.stopByTarget(this);
    if (secondsUntil(info.nextRecoverTime)) askAt(this, info.nextRecoverTime, marenaProto.arenaInfoReq);
    this.dispatchEventWith(UPDATE_EVENT.UPDATE_ARENA_INFO, { type, info });
  }

  /** The stock that fills up with time. Privileges raise it above the setting. */
  get mostTickets(): number {
    const { ARENA_TICKET_MAX } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;
    return Math.max(this.globalTicket[3], LevelPrivilegeLogic.instance.getValueFormFunctionId(ARENA_TICKET_MAX));
  }

  checkTicketMax(): boolean {
    return BagLogic.instance.getItemNumById(this.globalTicket[0]) >= this.mostTickets;
  }

  /** Without a ticket the player is shown where they come from, and offered some. */
  requireTicket(): boolean {
    const hasTicket = BagLogic.instance.checkItemEnough(this.globalTicket[0], 1, true);
    if (!hasTicket) this.openCombatTicketByPrompt();
    return hasTicket;
  }

  openCombatTicketByPrompt(): void {
    if (GameProxy.instance.isWaitingFor(PacketID.WS_MSG_ARENA_BUY_TICKET)) return;
    const stock = this.getArenaInfoByType();
    if (!stock) return marenaProto.arenaInfoReq();
    const { buyCount, maxBuyCount } = stock;
    muiUtil.showItemInfo({
      itemId: this.globalTicket[0],
      payMaxNum: maxBuyCount - buyCount,
      type: mbagConst.BAG_TYPE.STORE,
      moneyId: ITEM_ID.INGOT,
      showNum: 1,
      price: this.globalTicket[3],
      limit: { min: buyCount, max: maxBuyCount },
      clickCallback: marenaProto.arenaBuyTicketReq,
    });
  }

  // ---- standing ----

  getBattleInfo(type: ArenaType): ArenaBattleSC | undefined {
    return this.battleInfos.get(type);
  }
  updateBattleInfo(battleInfo: ArenaBattleSC): void {
    this.battleInfos.set(Combat, battleInfo);
    this.fightList = [];
    this.dispatchEventWith(UPDATE_EVENT.UPDATE_CHALLENGE_INFO, { type: Combat, battleInfo });
  }

  /** Changes the stored standing in place. Without `winStreak` the streak stays. */
  updateMyScore(
    type: ArenaType,
    score: number,
    rankId: number,
    winStreak?: number,
    defendWin?: number,
    fromPush = false,
  ): void {
    if (fromPush && !defendWin && score) ArenaRedLogic.instance.addAttackedId(`${type}_${score}_${rankId}`);
    const battleInfo = this.getBattleInfo(type);
    if (!battleInfo) return;
    const curRankId = battleInfo.rankId;
    Object.assign(battleInfo, { rankId: rankId || 1, score, winStreak: winStreak ?? battleInfo.winStreak });
    this.dispatchEventWith(UPDATE_EVENT.UPDATE_BATTLE_SCORE, { type, battleInfo, curRankId });
  }

  checkRankChange(): void {
    this.dispatchEventWith(UPDATE_EVENT.UPDATE_RANK_CHANGE);
  }

  isBeaten({ targetId, win }: Pick<TargetInfo, 'targetId' | 'win'>): boolean {
    return win === 1 || this.fightList.includes(targetId);
  }

  /** The server may have drawn other opponents already. */
  get isRefreshing(): boolean {
    return GameProxy.instance.isWaitingFor(PacketID.WS_MSG_ARENA_REFRESH);
  }

  addFightList(targetId: string): void {
    this.fightList = [...this.fightList, targetId];
    this.dispatchEventWith(UPDATE_EVENT.UPDATE_RANK_PLAYERS);
  }

  /** The score for a win against that tier; `bonus` only on a streak that has reached a step. */
  gainFor(rankId: number, own: Pick<ArenaBattleSC, 'rankId' | 'winStreak'>): { amount: number; bonus?: number } {
    const amount = this.challengeWin?.[1 + Math.sign(own.rankId - rankId)] ?? 0;
    return { amount, bonus: this.winStreakCfg.findLast(([from]) => own.winStreak > 1 && own.winStreak >= from!)?.[1] };
  }

  // ---- a duel ----

  /** Kept from a duel's reply until the battle is left, for the result screens. */
  setRankResult(result: RankResult | null): void {
    this.rankResult = result;
  }
  getRankResult(): RankResult | null {
    return this.rankResult;
  }

  /** A player's defence is looked up first; the duel screen hands the answer to `onFormationBack`. */
  prepareFight(target: Target, isRevenge = false, revengeType = 0): void {
    this.target = { ...target, isRevenge, revengeType };
    this.setRankResult(null);
    if (target.robot === 1) this.doFight(this.target);
    else muserInfoProto.toLookFormationReq(target.targetId, target.serverId, mcommonConst.FORMATION_FID.ARENA_DEFEND);
  }

  onFormationBack({ playerId, infos }: LookPlayerFormationSC): void {
    const { target } = this;
    if (!target) return mtrace.warn('targetInfo is null!');
    // After quick taps the first opponent's line-up arrives for the second, or the same one arrives twice.
    if (playerId !== target.targetId || target.teams) return;
    // The player may have gone on to another screen, or asked for other opponents.
    if (!GameProxy.instance.isAskerOnTop || (this.isRefreshing && !target.isRevenge)) return void (this.target = null);
    target.teams = mforTeamUtil.formatPosMap2Teams(infos);
    this.doFight(target);
  }

  doFight({ targetId, robot, teams, isRevenge, revengeType, uuid = '' }: PendingTarget): void {
    const missionId = (robot === 1 && ArenaCfg.getRobotCfg(targetId)?.MissionID) || marenaConst.DUEL_MISSION;
    const record = { battle_type: 'ARENA', stage_chapter: targetId, stage_id: '', mission_id: String(missionId) };
    const { FIGHT_TYPE, FIGHT_TYPE_2_FID, FIGHT_MODE } = mbattleConst;
    mthinkUtil.battleStart(record);
    BattleLogic.instance.doBattle(
      {
        fightType: FIGHT_TYPE.ARENA_COMBAT,
        fid: FIGHT_TYPE_2_FID[FIGHT_TYPE.ARENA_COMBAT],
        fightMode: FIGHT_MODE.EDITOR,
        subFid: mcommonConst.DEF_SUB_FID,
        missionId,
        enemyTeams: teams,
      },
      {
        battleReqFunc: () =>
          isRevenge ? marenaProto.arenaRevengeReq(revengeType, uuid) : marenaProto.arenaFightReq(targetId),
        battleEndFunc: won => {
          mthinkUtil.battleFinish({ ...record, result: won ? 'win' : 'lose' });
          this.target = null;
          this.setRankResult(null);
        },
      },
      mlevelPriConst.LVEL_PRIVILEGE_TYPE.ARENA_BATTLE_SKIP,
    );
  }

  updateFight({ fightInfo, rankId, curScore, addScore, winStreak, extraSocre }: ArenaFightSC): void {
    this.setRankResult({ rankId, curScore, addScore, winStreak, extraSocre });
    if (this.target && fightInfo.result?.result === WIN_STATE) this.addFightList(this.target.targetId);
    this.target = null;
    this.updateMyScore(Combat, curScore, rankId, winStreak);
    BattleLogic.instance.setFightInfo(fightInfo);
  }

  // ---- reports, which only pass through ----

  updateRecordInfo(records: ArenaRecordSC): void {
    this.dispatchEventWith(UPDATE_EVENT.AD_RECORD, records);
  }
  updateFightStatstics(statistics: FightStatisticsSC): void {
    this.dispatchEventWith(UPDATE_EVENT.AD_REC_DATA, statistics);
  }
  onReplayFightBack(replay: FightbackSC): void {
    this.dispatchEventWith(UPDATE_EVENT.AD_FIGHT_DATA, replay);
  }
}
