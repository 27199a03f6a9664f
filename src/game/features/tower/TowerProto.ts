/*
 * Sends the tower requests and passes the server's answers on to TowerLogic. The table at the end
 * ties each answer handler to the packet id that its request is sent under. No state is kept here:
 * TowerLogic stores the data and dispatches the events that screens can listen to. Rewards that
 * come with an answer are shown either here or in TowerLogic, not in both.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  BuyInfiniteTowerListSC,
  BuyInfiniteTowerSC,
  DivineLandStageInfoSC,
  InfiniteRecordListSC,
  InfiniteStageRecordSC,
  InfiniteTowerFightSC,
  InfiniteTowerSC,
  MopUpSC,
  RequstRewardSC,
  RequstStageRewardListSC,
  TowerProgressSC,
} from '#src/gen/messages';
import { muiUtil } from '#src/game/shell/UIUtil';
import { TowerLogic } from './TowerLogic';

export const mtowerProto = {
  towerAllInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TOWER_ALL_INFO),
  onTowerAllInfoRes({ towerListInfo, stageRewardList, initeTowerList }: DivineLandStageInfoSC): void {
    const logic = TowerLogic.instance;
    logic.setAllSubProgressList(towerListInfo.progressList);
    // Each entry replaces one tower's claims and fires its own event, while the floors are still
    // those from before this reply.
    for (const stages of stageRewardList) logic.setTowerPeriodRewGeted(stages);
    logic.setHasBuyGiftInfo(initeTowerList);
    // TOWER_INFO goes out here, after progress, claims and gifts are stored, so its listeners read
    // all of them up to date.
    logic.setTowerInfo(towerListInfo.towerList);
  },

  towerInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TOWER_INFO),
  onTowerInfoRes({ towerList, progressList }: InfiniteTowerSC): void {
    TowerLogic.instance.setTowerInfo(towerList);
    TowerLogic.instance.setAllSubProgressList(progressList);
  },

  // The floor to fight travels as currLayer; in the answer the same field is stored as the tower's
  // cleared floor.
  towreFightReq: (towerId: number, floor: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TOWER_FIGHT, { towerId, currLayer: floor }),
  onTowerFightRes: (reply: InfiniteTowerFightSC): void => TowerLogic.instance.setFightInfo(reply),

  // One packet serves both uses: `challenge` is 1 for the one-key challenge and 0 for a sweep, and
  // both answers reach onTowerMopupRes.
  towerMopupReq: (towerId: number, oneKey = false): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TOWER_MOPUP, { towerId, challenge: Number(oneKey) }),
  onTowerMopupRes(reply: MopUpSC): void {
    TowerLogic.instance.setMopup(reply);
    // Shown after setMopup, so the tower's floor and counts are already updated.
    muiUtil.showReward(reply.rewardList);
  },

  towerPeriodRewInfoReq: (towerId: number): void => GameProxy.ask(PacketID.WS_MSG_TOWER_PERIOD_REW_INFO, { towerId }),
  onTowerPeriodRewInfoRes: (reply: RequstStageRewardListSC): void => TowerLogic.instance.setTowerPeriodRewGeted(reply),

  // `all` is used twice: as `status` 1 or 0 in the message, and as an argument of sendOneOrAll.
  // The floor is sent in both cases.
  towerGetPeriodRewReq: (towerId: number, floor: number, all = false): void =>
    GameProxy.sendOneOrAll(
      PacketID.WS_MSG_TOWER_GET_PERIOD_REW,
      { towerId, currLayer: floor, status: Number(all) },
      all,
    ),
  onTowerGetPeriodRewRes(reply: RequstRewardSC): void {
    TowerLogic.instance.setTowerPeriodGetRew(reply);
    muiUtil.showReward(reply.rewardList);
  },

  towerGiftInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TOWER_GIFT_INFO),
  onTowerGiftInfoRes: (reply: BuyInfiniteTowerListSC): void => TowerLogic.instance.setHasBuyGiftInfo(reply),

  towerBuyGiftReq: (id: number): void => GameProxy.sendMessage(PacketID.WS_MSG_TOWER_GIFT_BUY, { id }),
  // setBuyGift shows the reward itself, as setAllSubProgressRew does; a showReward here would show
  // it twice.
  onTowerBuyGiftRes: (reply: BuyInfiniteTowerSC): void => TowerLogic.instance.setBuyGift(reply),

  towerSubProgressRewGetReq: (id: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TOWER_SUB_PROGRESS_REW_GET, { id }),
  onTowerSubProgressRewGetRes: (reply: TowerProgressSC): void => TowerLogic.instance.setAllSubProgressRew(reply),

  towerPassRecordInfoReq: (towerId: number, layerId: number): void =>
    GameProxy.ask(PacketID.WS_MSG_TOWER_PASS_RECORD_INFO, { towerId, layerId }),
  // Records are not kept: the setter only passes the reply on as an event, so a screen has to be
  // listening when it arrives.
  onTowerPassRecordInfoRes: (reply: InfiniteRecordListSC): void => TowerLogic.instance.setTowerRecordList(reply),

  towerPassRecordIdInfoReq: (towerId: number, layerId: number, recordId: number): void =>
    GameProxy.ask(PacketID.WS_MSG_TOWER_PASS_RECORD_ID_INFO, { towerId, layerId, recordId }),
  onTowerPassRecrdIdInfoRes: (reply: InfiniteStageRecordSC): void => TowerLogic.instance.setTowerRecordIdInfo(reply),
};

// The handlers are handed over as bare functions, which works because none of them uses `this`. A
// new request needs its entry here for its answer to reach a handler.
mprotoUtil.bind(mtowerProto, {
  [PacketID.WS_MSG_TOWER_ALL_INFO]: mtowerProto.onTowerAllInfoRes,
  [PacketID.WS_MSG_TOWER_INFO]: mtowerProto.onTowerInfoRes,
  [PacketID.WS_MSG_TOWER_FIGHT]: mtowerProto.onTowerFightRes,
  [PacketID.WS_MSG_TOWER_MOPUP]: mtowerProto.onTowerMopupRes,
  [PacketID.WS_MSG_TOWER_PERIOD_REW_INFO]: mtowerProto.onTowerPeriodRewInfoRes,
  [PacketID.WS_MSG_TOWER_GET_PERIOD_REW]: mtowerProto.onTowerGetPeriodRewRes,
  [PacketID.WS_MSG_TOWER_GIFT_INFO]: mtowerProto.onTowerGiftInfoRes,
  [PacketID.WS_MSG_TOWER_GIFT_BUY]: mtowerProto.onTowerBuyGiftRes,
  [PacketID.WS_MSG_TOWER_SUB_PROGRESS_REW_GET]: mtowerProto.onTowerSubProgressRewGetRes,
  [PacketID.WS_MSG_TOWER_PASS_RECORD_INFO]: mtowerProto.onTowerPassRecordInfoRes,
  [PacketID.WS_MSG_TOWER_PASS_RECORD_ID_INFO]: mtowerProto.onTowerPassRecrdIdInfoRes,
});
