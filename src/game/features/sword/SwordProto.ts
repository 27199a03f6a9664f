/*
 * Sends the sword feature's requests and hands each bound reply to `SwordLogic`. The `to…` methods
 * pack their arguments into a message and return at once; what they asked for comes later through
 * the matching `on…` method. Replies are either stored through the logic or sent on to the screens
 * as an event, and for fights the logic is updated before the event goes out. Nothing is kept
 * here, so the shared state is the one in `SwordLogic.instance`. The `bind` call at the end
 * connects packet ids to handlers as soon as the module is loaded.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type * as msg from '#src/gen/messages';
import { mswordEvent } from './SwordEvent';
import { SwordLogic } from './SwordLogic';

export const mswordProto = {
  /** With `rankSync` the server notes the place that it tells as seen. */
  toGetScenceInfoReq: (rankSync = false): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SWORD_SCENCE_INFO, { rankSync: Number(rankSync) }),
  onGetScenceInfoResp(reply: msg.HuaShanSwordFightSceneInfoSC): void {
    // Stored before the event, which carries no data: a listener that reads `getSwordScenceInfo`
    // must already find the new info.
    SwordLogic.instance.setSwordScenceInfo(reply);
    SwordLogic.instance.dispatchEventWith(mswordEvent.SWORD_SCENCE_INFO_UPDATE);
  },

  toSginReq: (fields: { groupId: number }): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_SIGN, fields),
  onSignResp: (reply: msg.HuaShanSwordFightGroupApplySC): void => SwordLogic.instance.onSignSucc(reply),

  /** It has no reply message: the coins arrive with the wallet. */
  toGetShopItemBuyReq: (count: number): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_SHOP_ITEMBUY, { count }),

  toSwordRankSaveReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_RANK_SAVE),
  /** A server may acknowledge either of the last two; there is nothing to read. */
  onSwordRankSaveResp: (): void => {},

  toGetMaxLevelRoleListInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_ROLELIST_INFO),
  onGetMaxLevelRoleListInfoResp: (reply: msg.HuaShanSwordFightRoleViewSC): void =>
    SwordLogic.instance.setMaxLevelRoleListInfo(reply),

  // ---- tasks ----

  toGetTaskInoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_TASK_INFO),
  onGetTaskInfoResp: (reply: msg.HuaShanSwordFightTaskInfoSC): void => SwordLogic.instance.setSwordTaskInfo(reply),

  toGetTaskRewReq: (taskId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_TASK_REWARD, { taskId }),
  onGetTaskRewResp: (reply: msg.HuaShanSwordFightTaskRewardSC): void => SwordLogic.instance.updataSwordTaskInfo(reply),

  // Asks by task type, not by task id as `toGetTaskRewReq` does: this reward belongs to the type
  // as a whole.
  toGetTaskAttEndRewRep: (taskType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SWORD_TASK_ATTENDANCEREWARD, { taskType }),
  onGetTaskAttEndRewResp: (reply: msg.HuaShanSwordFightTaskAttendanceRewardSC): void =>
    SwordLogic.instance.setSwordTaskInfoData(reply),

  // ---- matches ----

  toFightMatchReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_FIGHT_MATCH),
  onFightMatchResp(reply: msg.HuaShanSwordFightMatchSC): void {
    // The opponent is passed on only inside the event here, so whoever needs it later has to keep
    // it from there.
    SwordLogic.instance.dispatchEventWith(mswordEvent.SWORD_FIGHT_MATCH, reply);
  },

  toBattleReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_FIGHT_REQ),
  onBattleResp(reply: msg.HuaShanSwordFightSC): void {
    // Runs before the event, so that listeners see the logic as it is after the fight. A revenge
    // reply makes the same call.
    SwordLogic.instance.onSwordFightSucc();
    SwordLogic.instance.dispatchEventWith(mswordEvent.SWORD_FIGHT_RESP, reply);
  },

  // ---- reports and revenge ----

  toGetADRecordReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SWORD_AD_REC),
  onGetADRecordResp: (reply: msg.HuaShanSwordFightRecordSC): void => SwordLogic.instance.setADRecord(reply),

  // The reports window passes a record's `info.uuid` as `reportId`. This request brings the
  // statistics; the fight itself is asked for separately, by `toGetADRecordFightDataReq`, when the
  // player wants the replay.
  toGetADRecordDataReq: (reportId: string): void => GameProxy.ask(PacketID.WS_MSG_SWORD_AD_REC_DATA, { reportId }),
  onGetADRecordDataResp: (reply: msg.HuaShanSwordFightStatisticsSC): void => SwordLogic.instance.setADRecordData(reply),

  toGetADRecordFightDataReq: (reportId: string): void =>
    GameProxy.ask(PacketID.WS_MSG_SWORD_AD_FIGHT_DATA, { reportId }),
  onGetADRecordFightDataResp: (reply: msg.HuaShanSwordFightBackSC): void =>
    SwordLogic.instance.setADRecordFightData(reply),

  // The reply carries `type` and `reportId` back, and the reports window takes them from there for
  // `toADRecRevengeReq`, so it need not remember which row was tapped.
  toGetADRevengeTargetReq: (type: number, reportId: string): void =>
    GameProxy.ask(PacketID.WS_MSG_SWORD_AD_TARGET, { type, reportId }),
  onGetADRevengeTargetResp: (reply: msg.HuaShanSwordFightRevengeTargetSC): void =>
    SwordLogic.instance.setADRevengetTargetData(reply),

  toADRecRevengeReq: (type: number, reportId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SWORD_AD_REC_REVENGE, { type, reportId }),
  onADRecRevengeResp(reply: msg.HuaShanSwordFightRevengeSC): void {
    // Same first step as in `onBattleResp`, but no `SWORD_FIGHT_RESP` is sent here: `startRevenge`
    // in the reports window sends it, with the `fightSC` part of the revenge data.
    SwordLogic.instance.onSwordFightSucc();
    SwordLogic.instance.setADRecordRevengeData(reply);
  },
};

// The handlers are passed as bare functions. That works because they reach the logic through
// `SwordLogic.instance` when called and do not use `this`; a new handler should do the same. A new
// request whose reply matters needs its entry here too.
mprotoUtil.bind(mswordProto, {
  [PacketID.WS_MSG_SWORD_SCENCE_INFO]: mswordProto.onGetScenceInfoResp,
  [PacketID.WS_MSG_SWORD_SIGN]: mswordProto.onSignResp,
  [PacketID.WS_MSG_SWORD_SHOP_ITEMBUY]: mswordProto.onSwordRankSaveResp,
  [PacketID.WS_MSG_SWORD_RANK_SAVE]: mswordProto.onSwordRankSaveResp,
  [PacketID.WS_MSG_SWORD_ROLELIST_INFO]: mswordProto.onGetMaxLevelRoleListInfoResp,
  [PacketID.WS_MSG_SWORD_TASK_INFO]: mswordProto.onGetTaskInfoResp,
  [PacketID.WS_MSG_SWORD_TASK_REWARD]: mswordProto.onGetTaskRewResp,
  [PacketID.WS_MSG_SWORD_TASK_ATTENDANCEREWARD]: mswordProto.onGetTaskAttEndRewResp,
  [PacketID.WS_MSG_SWORD_FIGHT_MATCH]: mswordProto.onFightMatchResp,
  [PacketID.WS_MSG_SWORD_FIGHT_REQ]: mswordProto.onBattleResp,
  [PacketID.WS_MSG_SWORD_AD_REC]: mswordProto.onGetADRecordResp,
  [PacketID.WS_MSG_SWORD_AD_REC_DATA]: mswordProto.onGetADRecordDataResp,
  [PacketID.WS_MSG_SWORD_AD_FIGHT_DATA]: mswordProto.onGetADRecordFightDataResp,
  [PacketID.WS_MSG_SWORD_AD_TARGET]: mswordProto.onGetADRevengeTargetResp,
  [PacketID.WS_MSG_SWORD_AD_REC_REVENGE]: mswordProto.onADRecRevengeResp,
});
