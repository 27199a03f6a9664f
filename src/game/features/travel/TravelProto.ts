/*
 * Sends the travel feature's requests and takes in the answers. A request only sends a packet and
 * returns nothing; its outcome arrives later in a handler, which the table at the end ties to a
 * packet id. Handlers that keep data write it to the shared TravelLogic.instance first and
 * dispatch afterwards, so that listeners read the new state. Some events go out through mevent and
 * others through TravelLogic itself, so a listener has to register on the matching one. Steps on
 * the road and chance meetings both end in CommonEventLogic, which takes over their results.
 */
import { mevent, mlang, mtrace } from '#src/framework';
import { mcommonConst } from '#src/game/config/CommonConst';
import { ModuleName } from '#src/game/config/ModuleName';
import { mcommonEventConst } from '#src/game/features/guide/CommonEventConst';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type {
  AffairRewardSC,
  BuySpeedUpTiemsSC,
  GetHangUpRewardSC,
  HangUpInfoSC,
  MeetAffairClueSC,
  MeetAffairCS,
  MeetAffairInfoSC,
  MeetAffairSC,
  MeetClueInfo,
  MeetManualSC,
  OptSpeedUpSC,
  SectionRewardBoxSC,
  StageRewardInfo,
  TravelInfoSC,
  TravelMazeCS,
  TravelMazeSC,
  TravelStageRewardDrawCS,
  TravelStageRewardDrawSC,
  TravelStageRewardSC,
} from '#src/gen/messages';
import { mtravelConst } from './TravelConst';
import { mtravelEvent } from './TravelEvent';
import { TravelLogic } from './TravelLogic';

const EVENT = mtravelEvent.TRAVEL_EVENT_ID;
const { HERO, ITEM } = mtravelConst.TRAVEL_STAGE_REWARD_TYPE;

/**
 * Shared by the full list and by the answer to a single draw. The entry replaces what is stored
 * for its type; a type other than HERO or ITEM changes nothing.
 */
function storeStageRewards({ type, hide, infos }: StageRewardInfo): void {
  const logic = TravelLogic.instance;
  if (type === HERO) {
    // The flag is only ever cleared here: a hide other than 1 leaves it as it was and does not
    // show the reward again.
    if (hide === 1) logic.isShowHeroReward = false;
    logic.setTravelRewardHero(infos);
  } else if (type === ITEM) {
    if (hide === 1) logic.isShowItemReward = false;
    logic.setTravelRewardItem(infos);
  }
}

export const mtravelProto = {
  // ---- the road ----

  affairInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_AFFAIR_INFO),
  // The order matters: the maze data goes in first because getTravelProgress is read right after
  // it, and the speed privileges depend on the last node passed.
  affairInfoRes(reply: TravelInfoSC): void {
    TravelLogic.instance.updateMazeData(reply);
    if (!reply.rewardBoxList.length) GuideLogic.instance.updateIsHasGuide(true); // a guide may have come before this
    LevelPrivilegeLogic.instance.updateSpeedByTravelId(TravelLogic.instance.getTravelProgress().overTravelId);
    // Drops the item rewards held so far, and the event below makes views read the empty list.
    // They fill again when a stage reward answer comes in.
    TravelLogic.instance.setTravelRewardItem([]);
    mevent.dispatchFEventWith(EVENT.UPDATE_TRAVEL_REWARD_ITEM);
  },

  /** `dlgId` and `option` are 0 for the exit room. */
  toGetMazeEventReq: (fields: TravelMazeCS): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_MAZE_EVENT, fields),
  // Only a YES flag moves the node on, and it does so before the event is handed over, so whatever
  // reacts to the result already finds the new progress. Any other flag still updates the event
  // but leaves the node alone.
  getMazeEventResp({ nodeId, result }: TravelMazeSC): void {
    if (result.eventFlag === mcommonConst.COMMON_EVENTFLAG.YES) TravelLogic.instance.updateMazeNodeData(nodeId);
    CommonEventLogic.instance.updateEvent(result);
  },
  /** The push is ignored: a fight arrives inside the result of its step. */
  getMazeBattleEventResp(): void {},
  // No request here asks for this packet. It closes the current event by handing over its rewards
  // together with the COMPLETE state.
  getBaseRewaveResp: ({ rewardList }: AffairRewardSC): void =>
    CommonEventLogic.instance.updateEventServiceStatus(rewardList, mcommonEventConst.MAZE_STATE.COMPLETE),

  getRewaveBox: (traveId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_OPT_GET_REWAVE_BOX, { traveId }),
  // The box is removed and its event sent at once, while the map and the popup for the next
  // chapter wait for the reward popup.
  getRewaveBoxResp({ traveId, rewardList }: SectionRewardBoxSC): void {
    TravelLogic.instance.removeBox(traveId);
    TravelLogic.instance.dispatchEventWith(EVENT.UPDATE_TRAVEL_BOX, traveId);
    // Passed to showReward to run when the reward popup closes, so the unlock popup does not open
    // on top of it. The map event goes first, which lets the map change before the popup appears.
    const closeCallback = () => {
      mtrace.log('#### 关闭了获得物品弹窗，接下来要打开下章解锁弹窗');
      TravelLogic.instance.dispatchEventWith(EVENT.UPDATE_TRAVEL_MAP);
      mpopupUtil.showPop(ModuleName.TravelNextUnlockModule, { travelId: traveId });
    };
    muiUtil.showReward(rewardList, closeCallback);
  },

  // ---- stage rewards ----

  onTravelStageRewardReq: (types: number[] = [HERO, ITEM]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TRAVEL_STAGE_REWARD, { types }),
  // Stores every entry without dispatching anything, unlike the answer to a draw below.
  onTravelStageRewardRes: ({ rewardInfos }: TravelStageRewardSC): void => rewardInfos.forEach(storeStageRewards),

  onTravelStageRewardDrawReq: (fields: TravelStageRewardDrawCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD, fields),
  // Dispatches only the event of the type that was drawn, after storing it, so the other reward
  // list is not refreshed for nothing.
  onTravelStageRewardDrawRes({ rewardInfo }: TravelStageRewardDrawSC): void {
    storeStageRewards(rewardInfo);
    if (rewardInfo.type === HERO) mevent.dispatchFEventWith(EVENT.UPDATE_TRAVEL_REWARD_HREO);
    else if (rewardInfo.type === ITEM) mevent.dispatchFEventWith(EVENT.UPDATE_TRAVEL_REWARD_ITEM);
  },

  // ---- idle income ----

  getHangUpInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GET_HANGUP_INFO),
  getHangUpInfoResp(reply: HangUpInfoSC): void {
    const logic = TravelLogic.instance;
    logic.updateHangUpInfo(reply);
    logic.dispatchEventWith(EVENT.UPDATE_TRAVEL_REDDOT);
    logic.dispatchEventWith(EVENT.UPDATE_HANGUP_INFO);
  },

  setOptSpeedUp: (): void => GameProxy.sendMessage(PacketID.WS_MSG_OP_SPEEDUP),
  // The counts in the answer are stored whatever retCode says. A non-zero code also asks whether
  // to buy another speed-up, and a yes sends paySpeedUp, whose answer paySpeedUpResp handles.
  setOptSpeedUpResp({ retCode, itemList, speedNumber, freeNumber, buyNumber, costNum }: OptSpeedUpSC): void {
    const logic = TravelLogic.instance;
    if (retCode !== 0) mpopupUtil.alert({ msg: '剩余次数不足,是否购买加速', yesFunc: mtravelProto.paySpeedUp });
    muiUtil.showReward(itemList);
    logic.updateSurplusSpeedUpNumber(speedNumber);
    // Merged into the existing object so that its other fields, such as the income list, survive.
    // Without an earlier HangUpInfoSC there is nothing to merge into, and these three counts are
    // dropped.
    if (logic.hangUpInfo) Object.assign(logic.hangUpInfo, { freeNumber, buyNumber, costNum });
    logic.dispatchEventWith(EVENT.UPDATE_TRAVEL_SUR);
    logic.dispatchEventWith(EVENT.UPDATE_TRAVEL_REDDOT);
  },

  /** With both ids it claims a special item, fetched by that pet. */
  getHangUpReward: (rewardType: number, uuid?: string, animalUuid?: string): void =>
    GameProxy.sendMessage(
      PacketID.WS_MSG_GET_HANGUP_REWARD,
      uuid && animalUuid ? { rewardType, uuid, animalUuid } : { rewardType },
    ),
  // A refused claim shows an alert and returns before anything is touched, so the stored time and
  // the red dot stay as they were.
  getHangUpRewardResp({ retCode, diffTime, uuid, rewardInfo }: GetHangUpRewardSC): void {
    if (retCode !== 0) return mpopupUtil.alert({ msg: '领取奖励失败' });
    const logic = TravelLogic.instance;
    logic.updateReward([]);
    logic.updateDiffTime(diffTime);
    logic.dispatchEventWith(EVENT.UPDATE_TRAVEL_REDDOT);
    // The income popup is for plain claims with at least one item. An answer that carries a uuid
    // belongs to a special item and opens nothing here.
    if (!uuid && rewardInfo?.itemList.length)
      mpopupUtil.showPop(ModuleName.CompHangupRewardModule, { list: rewardInfo.itemList, sunTime: rewardInfo.sunTime });
  },

  paySpeedUp: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PAY_SPEEDUP),
  // A refusal changes nothing. A success overwrites three counts and leaves costNum alone, because
  // this answer does not carry a price.
  paySpeedUpResp({ retCode, speedNumber, buyNumber, freeNumber }: BuySpeedUpTiemsSC): void {
    if (retCode !== 0) return mpopupUtil.alert({ msg: '购买失败' });
    const logic = TravelLogic.instance;
    if (logic.hangUpInfo) Object.assign(logic.hangUpInfo, { speedNumber, buyNumber, freeNumber });
    logic.dispatchEventWith(EVENT.UPDATE_HANGUP_INFO);
  },

  // ---- chance meetings ----

  getMeetInfo: (): void => GameProxy.sendMessage(PacketID.WS_MSG_MEET_INFO),
  // The whole reply travels with the first event, while the red dot event carries nothing, so its
  // listeners have to read the state stored just before.
  getMeetInfoRes(reply: MeetAffairInfoSC): void {
    TravelLogic.instance.updateMeetInfo(reply);
    mevent.dispatchFEventWith(EVENT.UPDATE_COMEACROES, reply);
    mevent.dispatchFEventWith(EVENT.UPDATE_COMEACROES_RED_DOT);
  },

  getMeetEvent: (fields: MeetAffairCS): void => GameProxy.sendMessage(PacketID.WS_MSG_MEET_UPDATE, fields),
  // Here any flag but NO removes the meeting, whereas a road step needs exactly YES to move on.
  // The removal precedes the red dot event so that the dot no longer counts this meeting.
  getMeetEventRes({ uid, result }: MeetAffairSC): void {
    if (result.eventFlag !== mcommonConst.COMMON_EVENTFLAG.NO) TravelLogic.instance.removeMeet(uid);
    mevent.dispatchFEventWith(EVENT.UPDATE_COMEACROES_RED_DOT);
    CommonEventLogic.instance.updateEvent(result);
  },

  getNewMeet: (): void => GameProxy.sendMessage(PacketID.WS_MSG_MEET_NEWCENET),
  /** A meeting that was drawn comes with the next list. */
  onGetNewMeetResp({ affairId }: MeetManualSC): void {
    // A missing or zero affairId means that no meeting was drawn, and the player gets a hint
    // instead.
    if (!affairId) mpopupUtil.toast(mlang.text('TRAVEL').MEET_TIP);
  },

  getMeetClueList: (): void => GameProxy.sendMessage(PacketID.WS_MSG_MEET_GETCLUE),
  getMeetClueListRes({ clueList }: MeetAffairClueSC): void {
    // Replaces the list as a whole; onUpdateMeetClue below changes a single clue. Both dispatch
    // the same event, so one listener covers both.
    TravelLogic.instance.clueList = clueList;
    mevent.dispatchFEventWith(EVENT.UPDATE_MEET_CLUEDATA);
  },

  /** Marks a clue as read; the answer is a push of the clue. */
  updateMeetClueState: (id: number): void => GameProxy.sendMessage(PacketID.WS_MSG_MEET_UPDATESTATE, { id }),
  onUpdateMeetClue(clue: MeetClueInfo): void {
    TravelLogic.instance.updateMeetClue(clue);
    mevent.dispatchFEventWith(EVENT.UPDATE_MEET_CLUEDATA);
  },
};

// The handlers are passed as bare references, which works because none of them uses this. Most ids
// here are also those of a request above. The battle, base reward and clue update packets are only
// received, and WS_MSG_MEET_UPDATESTATE is only sent: its answer comes as WS_MSG_MEET_UPDATECLUE.
mprotoUtil.bind(mtravelProto, {
  [PacketID.WS_MSG_AFFAIR_INFO]: mtravelProto.affairInfoRes,
  [PacketID.WS_MSG_GET_MAZE_EVENT]: mtravelProto.getMazeEventResp,
  [PacketID.WS_MSG_GET_MAZE_BATTLE_RESP]: mtravelProto.getMazeBattleEventResp,
  [PacketID.WS_MSG_OPT_BASE_REWAVE]: mtravelProto.getBaseRewaveResp,
  [PacketID.WS_MSG_OPT_GET_REWAVE_BOX]: mtravelProto.getRewaveBoxResp,
  [PacketID.WS_MSG_TRAVEL_STAGE_REWARD]: mtravelProto.onTravelStageRewardRes,
  [PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD]: mtravelProto.onTravelStageRewardDrawRes,
  [PacketID.WS_MSG_GET_HANGUP_INFO]: mtravelProto.getHangUpInfoResp,
  [PacketID.WS_MSG_OP_SPEEDUP]: mtravelProto.setOptSpeedUpResp,
  [PacketID.WS_MSG_GET_HANGUP_REWARD]: mtravelProto.getHangUpRewardResp,
  [PacketID.WS_MSG_PAY_SPEEDUP]: mtravelProto.paySpeedUpResp,
  [PacketID.WS_MSG_MEET_INFO]: mtravelProto.getMeetInfoRes,
  [PacketID.WS_MSG_MEET_UPDATE]: mtravelProto.getMeetEventRes,
  [PacketID.WS_MSG_MEET_GETCLUE]: mtravelProto.getMeetClueListRes,
  [PacketID.WS_MSG_MEET_NEWCENET]: mtravelProto.onGetNewMeetResp,
  [PacketID.WS_MSG_MEET_UPDATECLUE]: mtravelProto.onUpdateMeetClue,
});
