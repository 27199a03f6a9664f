/*
 * Sends the world boss requests and takes in the replies. Each handler stores its message in the
 * logic first; it then either fires an event for the screens or, for the two kinds of fight,
 * passes the fight data to the battle logic. Binding the handlers to their packet ids happens
 * once, when this module loads.
 */
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  AddLogInfoSC,
  AttackLootTargetSC,
  AttackWorldBossSC,
  FreshLootInfosSC,
  GetBoxAwardSC,
  LootInfoListSC,
  WorldBossInfoSC,
} from '#src/gen/messages';
import { mworldBossEvent } from './WorldBossEvent';
import { WorldBossLogic } from './WorldBossLogic';

/**
 * Looked up at each call, so loading this module does not touch the instance yet.
 */
const logic = () => WorldBossLogic.instance;

export const mworldBossProto = {
  // The one request that names the event; the others send nothing or player ids.
  toWorldBossInfoReq: (actId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BOSS_INFO, { actId }),
  onWorldBossInfoResp(reply: WorldBossInfoSC): void {
    logic().setWorldBossInfo(reply);
    logic().dispatchEventWith(mworldBossEvent.WORLD_BOSS_INFO);
  },

  toWorldBossSnatchListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BOSS_SNATCH_LIST),
  onWorldBossSnatchListResp(reply: LootInfoListSC): void {
    logic().setWorldBossSnatchList(reply);
    logic().dispatchEventWith(mworldBossEvent.WORLD_BOSS_SNATCH_LIST);
  },

  toWorldBossFightReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BOSS_FIGHT),
  // No world boss event is fired for a fight. The whole reply is stored before the battle logic
  // gets its part, so it is already there for whatever the fight sets off.
  onWorldBossFightResp(reply: AttackWorldBossSC): void {
    logic().setWorldBossBattleInfo(reply);
    BattleLogic.instance.setFightInfo(reply.fightSC);
  },

  toWorldBossSnatchFightReq: (playerId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BOSS_SNATCH_FIGHT, { playerId }),
  onWorldBossSnatchFightResp(reply: AttackLootTargetSC): void {
    logic().setWorldBossSnatchBattleInfo(reply);
    BattleLogic.instance.setFightInfo(reply.fightSC);
  },

  toWorldBossBoxRewardReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BOSS_BOX_REWARD),
  onWorldBossBoxRewardResp(reply: GetBoxAwardSC): void {
    logic().setWorldBossBoxReward(reply);
    logic().dispatchEventWith(mworldBossEvent.WORLD_BOSS_BOX_REWARD);
  },

  toWorldBossSnatchRefreshReq: (playerIds: string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_BOSS_SNATCH_REFRESH, { playerIds }),
  // The event carries the reply as well, so a listener can tell which players were refreshed; the
  // merged list is in the logic.
  onWorldBossSnatchRefreshResp(reply: FreshLootInfosSC): void {
    logic().updateWorldBossSnatchPlayer(reply);
    logic().dispatchEventWith(mworldBossEvent.WORLD_BOSS_SNATCH_PLAYER_UPDATE, reply);
  },

  // A push with no request of its own here; its entries are added to the held log.
  onWorldBossFightLogResp(push: AddLogInfoSC): void {
    logic().setWorldBossFightLogAdd(push);
    logic().dispatchEventWith(mworldBossEvent.WORLD_BOSS_FIGHT_LOG_ADD);
  },
};

// A request and its reply share one packet id. A new handler needs an entry here as well as a
// method above.
mprotoUtil.bind(mworldBossProto, {
  [PacketID.WS_MSG_WORLD_BOSS_INFO]: mworldBossProto.onWorldBossInfoResp,
  [PacketID.WS_MSG_WORLD_BOSS_SNATCH_LIST]: mworldBossProto.onWorldBossSnatchListResp,
  [PacketID.WS_MSG_WORLD_BOSS_FIGHT]: mworldBossProto.onWorldBossFightResp,
  [PacketID.WS_MSG_WORLD_BOSS_SNATCH_FIGHT]: mworldBossProto.onWorldBossSnatchFightResp,
  [PacketID.WS_MSG_WORLD_BOSS_BOX_REWARD]: mworldBossProto.onWorldBossBoxRewardResp,
  [PacketID.WS_MSG_WORLD_BOSS_SNATCH_REFRESH]: mworldBossProto.onWorldBossSnatchRefreshResp,
  [PacketID.WS_MSG_WORLD_BOSS_LOG_ADD]: mworldBossProto.onWorldBossFightLogResp,
});
