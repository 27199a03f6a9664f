/*
 * Links the activity features to the network: request functions send packets through GameProxy,
 * and reply handlers pass the messages on to the logic singletons, which keep the state. The table
 * bound at the end joins packet ids to handlers, so an unasked push and the answer to a request
 * with the same id take the same path. Some handlers dispatch an event once the state is stored,
 * while others leave that to the logic object they call.
 */
import { mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { gmProto } from '#src/game/features/guide/GMProto';
import { ActivityBattlePassLogic } from '#src/game/features/pass/ActivityBattlePassLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID as P } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { Platform } from '#src/game/platform/Platform';
import { FuncIsOpenConst, ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import { mplayerUtil } from '#src/game/widgets/heroes/PlayerUtil';
import type * as M from '#src/gen/messages';
import { OFFER_SEEN } from './ActivityConst';
import { ActivityDailyChargeLogic } from './ActivityDailyChargeLogic';
import { ActivityGoldShopLogic } from './ActivityGoldShopLogic';
import { ActivityJuntoTopTenLogic } from './ActivityJuntoTopTenLogic';
import { ActivityLimitLogic } from './ActivityLimitLogic';
import { ActivityLogic } from './ActivityLogic';
import { ActivityPrivilegeGiftLogic } from './ActivityPrivilegeGiftLogic';
import { ActivityVQLogic } from './ActivityVQLogic';
import { ActiviyEvent } from './ActiviyEvent';

/**
 * Looked up at each call and not when the module loads, so importing this module does not by
 * itself ask for the ActivityLogic singleton.
 */
const logic = (): ActivityLogic => ActivityLogic.instance;

/**
 * Serves both the status check and the reward claim, since either answer carries the new status.
 * The status is stored before the event goes out, so a listener that calls getVQStatus reads the
 * new value.
 */
function takeVQStatus(message: M.PellorSC): void {
  mtrace.log('registration status', message);
  ActivityVQLogic.instance.updateVQStatus(message.status);
  logic().dispatchEventWith(ActiviyEvent.PELLOR_STATUS_UPDATE, message);
}

/** Most purchases and claims have no reply of their own: the offer's record is pushed anew. */
export const mactivityProto = {
  // ---- the list ----

  /** The reply replaces the whole list. */
  activityListReq: (): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_LIST),
  onActivityListRes: ({ activityList }: M.ActivityInfoSC): void => logic().setActivityListInfo(activityList),
  onUpdateActivityListRes: ({ activityList }: M.ActivityInfoSC): void => logic().updateActivityListInfo(activityList),
  /** Answered by a message of the activity's own kind. */
  activityInfoDetailReq: (actId: number): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_DETAIL_INFO, { actId }),
  onActivityRedPointRes: (message: M.ActivityHintSC): void => logic().updateActivityRedPoint(message),
  onActivityClose: ({ actId }: M.ActivityCloseSC): void => logic().closeActivity(actId),

  // The box counts as claimed only when onGetActBusinessGiftRep has recorded it. A screen that
  // hides its button at the tap therefore runs ahead of the stored state until the answer comes.
  onGetActBusinessGiftReq: (actId: number, boxId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_GET_DAILY_GIFT, { actId, boxId }),
  // Records the claim by changing the activity's own dailyGiftList in place, so whoever holds that
  // activity record sees the new box id without a fresh list from the server.
  onGetActBusinessGiftRep({ actId, boxId }: M.ActDailyGiftSC): void {
    // For an activity that is not in the list the push is skipped, yet the events below still go
    // out.
    logic().getActivityInfoById(actId)?.dailyGiftList.push(boxId);
    // The reply does not tell which kind of page the box belongs to, so the events of the fund,
    // festival, battle pass and privilege pages are all dispatched. The last two go out on their
    // own logic objects, because a listener there would not hear an event of ActivityLogic.
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_FUNDINFO_UPDATE);
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_FESTIVAL_GIFT_UPDATE);
    ActivityBattlePassLogic.instance.dispatchEventWith(ActiviyEvent.ACTIVITY_BP_GIFT_UPDATE);
    ActivityPrivilegeGiftLogic.instance.dispatchEventWith(ActiviyEvent.ACTIVITY_PRIVILEGE_GIFT_UDATE);
  },

  // ---- orders; only the server knows whether one was paid ----

  /** Where the game has its own accounts there is no payment service, and the server delivers at once. */
  activityToPayOrderReq(actId: number, uniqueID: number): void {
    // A GM command takes its arguments as text, hence the conversion: activity 12 and item 3 go
    // out as 'goldPay', '12', '3'. On the other branch the server answers with an order, and
    // onGetOrderRes carries the purchase on.
    if (Platform.checkFuncIsOpen(FuncIsOpenConst.H5_LOGIN)) gmProto.GMReq('goldPay', String(actId), String(uniqueID));
    else GameProxy.sendMessage(P.WS_MSG_ACTIVITY_GET_ORDER, { actId, uniqueID });
  },
  // Second step of a purchase: the order made by the server is joined with its product row and
  // handed to the platform. An order whose rechargeId has no row opens no payment. Nothing is
  // marked as bought here, because creating an order does not mean that it was paid.
  onGetOrderRes(order: M.CreatePaymentOrderSC): void {
    const product = CommonCfg.getAccRechargeCfg(order.rechargeId);
    if (product) Platform.pay(order, product);
  },

  /** The whole count is put on the first stack. */
  activityToPayOrderByRechargeCardReq(actId: number, id: number, itemId: number, num: number): void {
    // The packet names a stack by its uuid and not by the item id, so the bag is asked first. For
    // a num of 3 and a first stack with uuid 'a' the items are { a: 3 }. When the player has no
    // stack of the item, nothing is sent.
    const [stack] = BagLogic.instance.getItemInfoByItemId(itemId);
    if (stack) GameProxy.sendMessage(P.WS_MSG_ACTIVITY_RECHARGE_CARD, { actId, id, items: { [stack.uuid]: num } });
  },
  // Nothing is taken from this reply, but its packet id is still bound in the table below.
  activityToPayOrderByRechargeCardResp(): void {},

  // Starts a round of reports: the answer lists orders, and onPayOverOrderListRes sends one
  // activityToOrderReportReq for each of them.
  activityToOrderListReq: (): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_PAY_OVER_LIST),
  // Reports each delivered order to the platform and then confirms it to the server by its
  // orderID. An empty list does nothing.
  onPayOverOrderListRes({ orderList }: M.DeliveOrderSC): void {
    for (const { rechargeId, orderID, payAmount } of orderList) {
      Platform.platformReport(ReportType.PayMoney, mplayerUtil.getPlayerReportData(), {
        rechargeId,
        orderID,
        payAmount,
      });
      // Comes after the platform call, so an order whose report throws is not confirmed to the
      // server. The function is named through the constant and not through this, so the handler
      // works however it is called.
      mactivityProto.activityToOrderReportReq(orderID);
    }
  },
  activityToOrderReportReq: (orderID: string): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_PAY_OVER_REPORT, { orderID }),
  // The confirmation needs no further step, so the reply is accepted and dropped.
  onPayOverOrderReportRes(): void {},

  // ---- the offers ----

  onActivityGoldShopInfoRes: (info: M.GoldShopInfoSC): void =>
    ActivityGoldShopLogic.instance.setActivityGoldShopInfo(info),
  onActivityGoldShopUpdateRes: (update: M.GoldShopUpdateSC): void =>
    ActivityGoldShopLogic.instance.updateActivityGoldShop(update),

  firstRechargeOpened: (): void => GameProxy.sendMessage(P.WS_MSG_SHOW_FIRST_RECHARGE),
  /** The player has been shown the offer for a first payment, or has looked at it himself: the town no longer opens it. */
  noteFirstCharge(): void {
    // Makes the call repeatable: screens may call this each time they show the offer, and once the
    // flag reads OFFER_SEEN no further packet is sent.
    if (muser.myData.attrInfo.firstRecharge === OFFER_SEEN) return;
    // The local flag is set without waiting for the server, which is told right after. Sending
    // alone would leave this client's own data unchanged.
    muser.myData.setFirstRecharge(OFFER_SEEN);
    mactivityProto.firstRechargeOpened();
  },
  onFirstChargeInfoRes(message: M.FirRechargInfoSC): void {
    // Stored before the event, so listeners find the new record in offers. The call also refreshes
    // the entrances through tellEntrances, which is why that is not done here.
    logic().offers.updateFistChargeData(message);
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_FIRST_CHARGE_INFO, message);
  },
  /** The answer does not tell which tier it is for. */
  rechargeFirstChargeGift(actId: number, id: number, gifts: ItemNum[]): void {
    // The gifts are remembered only if trySend reports that the request went out, so a failed send
    // leaves no reward waiting to be shown. One claim is held at a time. The array itself is kept
    // and later emptied by getFirstChargeGift, so a caller must pass one that it does not need
    // afterwards.
    if (GameProxy.trySend(P.WA_MSG_ACTIVITY_FIRST_CHARGE_GET_GIFT, { actId, id }))
      logic().offers.firstChargeClaim = gifts;
  },
  /** The packet names no message, so the body comes as it was sent. */
  getFirstChargeGift(body: Uint8Array): void {
    // Listeners get the raw bytes, not a decoded message, and must not expect fields on them.
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_FIRST_CHARGE_RECEIVED, body);
    // splice(0) takes out all the remembered gifts and leaves the list empty, so the same reward
    // is not shown again by a later answer.
    muiUtil.showReward(logic().offers.firstChargeClaim.splice(0));
  },

  rechargeLoginRewardReq: (actId: number, levelId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_LOGIN_UPDATE, { actId, levelId }),
  onRechargeLoginRewardRes(message: M.LoginAwardInfoSC): void {
    // The event goes out before offers gets the new record, so a listener should read the message
    // it is given and not _loginActivity, which may still hold the previous one.
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_UPDATE_LOGIN_DATA, message);
    logic().offers.updateLoginActivity(message);
  },

  // Pushed gifts are handled by ActivityLogic itself and not by its offers, unlike the rebates,
  // cards and funds below.
  onPushGift: (message: M.PushGiftBagInfoSC): void => logic().initAllPushGift(message),
  onDeleteGift: (message: M.RemoveGiftBagInfoSC): void => logic().removeGift(message),
  onUpdatePushGift: (message: M.PushGiftBagInfoSC): void => logic().onUpdatePushGift(message),

  // updateRebateInfo stores the record, dispatches the event and refreshes the entrances itself,
  // so nothing is left to do here.
  onGetRebateInfoRes: (message: M.AccRechargeInfoSC): void => logic().offers.updateRebateInfo(message),
  /** Type 1 claims the tier's free reward, 2 buys the other with ingots. */
  receiveRebateReward: (actId: number, accID: number, type: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_REBATE_REWARD, { actId, accID, type }),

  // Replaces the card list of one activity, and MonthCardInfodata dispatches the event.
  onCardInfoSCRes: (message: M.MonthCardInfoSC): void => logic().offers.MonthCardInfodata(message),
  onPickMonthCardRewardReq: (actId: number, cardType: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_MONTHLY_CARD, { actId, cardType }),
  /** These cards have been offered. */
  onMarkMonthCardActivationReq: (actId: number, cardTypes: number[]): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_MARKMONTHCARD, { actId, cardTypes }),

  // The red dot is worked out when this record arrives and is then kept with it, so it changes
  // only when the server sends the record again.
  onUpdateCycleGiftInfo: (message: M.CycleGiftBaseInfoSC): void => logic().offers.updateCycleGiftInfo(message),
  // No handler is bound for this packet id. A purchase becomes visible when
  // WS_MSG_ACTIVITY_CYCLE_INFO brings the activity's new record.
  payAcitityInfo: (actId: number, giftId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_CYCLE_PAY, { actId, giftId }),

  // Also the way a fund claim becomes visible, as WS_MSG_ACTIVITY_FUND_RECEIVE has no handler of
  // its own in the table.
  onFundInfoResp: (message: M.FundInfoSC): void => logic().offers.onFundInfoUpdate(message),
  /** A request, despite its name. */
  onFundInfoPickRewardRes: (actId: number, idList: number[]): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_FUND_RECEIVE, { actId, idList }),

  onActivityFestivalGiftResp(message: M.FestivalGiftInfoSC): void {
    // Gifts of an activity that is not yet in the list are dropped inside this call, so the
    // activity list has to arrive first. The event below goes out in either case.
    logic().offers.setActivityFestivalGiftInfo(message);
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_FESTIVAL_GIFT_UPDATE);
  },
  toActivityBuyItemReq: (actId: number, giftId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_BUY_ITEM, { actId, giftId }),

  /** A request, despite its name. */
  onDailySpecialBuyRep: (request: M.DailySpecialBuyCS): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_DAILYSPECIAL, request),
  onDailySpecialBuyResp(message: M.DailySpecialBuySC): void {
    // Stored first because the event carries no data: listeners read the result from
    // offers.dailySpecial.
    logic().offers.onDailySpecial(message);
    logic().dispatchEventWith(ActiviyEvent.DAILY_SPECIAL_BUY);
  },

  onDailyChargeInfoRes: (info: M.DailyChargeInfoSC): void =>
    ActivityDailyChargeLogic.instance.updateDailyChargeInfo(info),
  onDailyChargeGetReq(actId: number): void {
    mtrace.log('领取每日首充请求 ==', actId);
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_DAILY_CHARGE_GET, { actId });
  },
  // Of this reply only the state is passed on. The full record comes through onDailyChargeInfoRes.
  onDailyChargeGetRes({ state }: M.DailyChargeInfoDrawSC): void {
    mtrace.log('领取每日首充返回 ==', state);
    ActivityDailyChargeLogic.instance.updateDailyChargeInfoState(state);
  },

  onPrivilegeGiftInfoReq: (): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO),
  onPrivilegeGiftInfoRes({ privilegeGiftInfos }: M.SendPrivilegeGiftSC): void {
    mtrace.log('privilege gifts', privilegeGiftInfos);
    // Merges the gifts and dispatches the update event itself, so a second dispatch here would
    // make listeners refresh twice.
    ActivityPrivilegeGiftLogic.instance.setPrivilegeGiftdata(privilegeGiftInfos);
  },
  /** Buys a privilege gift that is priced in ingots. */
  receivePrivilegeGiftReward: (privilegeId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_ACTIVATION_PRIVILEGE_GIFT, { privilegeId }),

  onCheckVQStatusReq(): void {
    mtrace.log('asking for the registration status');
    GameProxy.sendMessage(P.WS_MSG_PELLOR_CHECK_STATUS);
  },
  onCheckVQStatusRep: takeVQStatus,
  onGetVQRewardReq(): void {
    mtrace.log('claiming the registration reward');
    GameProxy.sendMessage(P.WS_MSG_PELLOR_GET_REWARD);
  },
  onGetVQRewardRep: takeVQStatus,

  // ---- the fourteen-day road ----

  onTeachingInfoSC: (message: M.TeachingInfoSC): void => logic().teaching.updateTeachingInfo(message),
  // Passes on the task records alone, while onTeachingInfoSC hands over its whole message.
  onTeachingTaskUpdateSC: ({ taskInfos }: M.TeachingTaskUpdateSC): void =>
    logic().teaching.updateTeachingTaskUpdate(taskInfos),
  // This claim and the two after it work alike: one packet id serves both request and reply, and
  // the reply goes to logic().teaching. The first and the last name a day, the middle one a task
  // type.
  onPickTeachingTaskRewardReq: (actId: number, dayId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGTASKREWARD, { actId, dayId }),
  onPickTeachingTaskRewardSC: (reply: M.PickTeachingTaskRewardSC): void =>
    logic().teaching.updateTeachingTaskReward(reply),
  onPickTeachingLivenessReq: (actId: number, taskType: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGLIVENESS, { actId, taskType }),
  onPickTeachingLivenessSC: (reply: M.PickTeachingLivenessSC): void =>
    logic().teaching.updatePickTeachingLiveness(reply),
  onPickTeachingFullReq: (actId: number, dayId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGFULL, { actId, dayId }),
  onPickTeachingFullSC: (reply: M.PickTeachingFullSC): void => logic().teaching.updatePickTeachingFull(reply),

  // ---- the battle pass, the ten best guilds, and events at set hours ----

  reqWarOrderAll: (): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_WARORDER_ALL),
  // The whole set of passes arrives here. Later changes to a single pass come through the two
  // handlers below, which are told the type or get the full message.
  onActivityWarOderAllRes: ({ warOrderList }: M.WarOrderAllSC): void =>
    ActivityBattlePassLogic.instance.setBattlePassAll(warOrderList),
  onActivityWarOrderUpdateRes: ({ type, gotList }: M.WarOrderUpdateSC): void =>
    ActivityBattlePassLogic.instance.insetGotList(type, gotList, true),
  onActivityWarOrderUnlockHighRes: (message: M.WarOrderUnlockHighSC): void =>
    ActivityBattlePassLogic.instance.unlockSenior(message),
  /** The reward -1 stands for all that can be claimed. */
  reqWarOrderPickReward: (type: number, rewardId: number): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_WARORDER_PICK_REWARD, { type, rewardId }),
  reqWarOrderScoreBuy: (type: number): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_WARORDER_SCORE_BUY, { type }),

  onActivityJuntoTopTenInfoRep: (board: M.Gang10RankSC): void =>
    ActivityJuntoTopTenLogic.instance.setJuntoTopTenData(board),
  onActivityJuntoTopTenLikeReq: (request: M.GiveGangLikeCS): void =>
    GameProxy.sendMessage(P.WS_MSG_ACTIVITY_JUNTO_TOP_TEN_LIKE, request),
  onActivityJuntoTopTenLikeRep: (reply: M.GiveGangLikeSC): void =>
    ActivityJuntoTopTenLogic.instance.setJuntoTopTenLikeData(reply),

  onActivityLimitSignInfoReq: (): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_LIMIT_SIGN_INFO),
  onActivityLimitSignInfoRep({ actIdList }: M.ActivityLimitSignSC): void {
    // Marks the listed activities as signed. One that is missing from the list is not set back to
    // false, and this loop dispatches no event itself, unlike the answer to a single sign-up.
    for (const id of actIdList) ActivityLimitLogic.instance.updateActivityLimitSign(id, true);
  },
  onActivityLimitSignReq: (actId: number): void => GameProxy.sendMessage(P.WS_MSG_ACTIVITY_LIMIT_SIGN, { actId }),
  onActivityLimitSignRep({ actId }: M.ActivityLimitSignSuccSC): void {
    // The mark is set before the event, so a screen that redraws on it already finds the activity
    // signed.
    ActivityLimitLogic.instance.updateActivityLimitSign(actId, true);
    logic().dispatchEventWith(ActiviyEvent.ACTIVITY_LIMIT_SIGN_UPDATE);
  },
};

// Runs once, when this module is first loaded, so the handlers are in place only after something
// has imported it. A new handler has no effect until it gets a row here. The rows hold the
// functions as they are at that moment, so replacing a member of mactivityProto later does not
// change what is bound. Many ids are also used for sending: WS_MSG_ACTIVITY_LIST goes out in
// activityListReq and comes back to onActivityListRes.
mprotoUtil.bind(mactivityProto, {
  [P.WS_MSG_ACTIVITY_LIST]: mactivityProto.onActivityListRes,
  [P.WS_MSG_ACTIVITY_LIST_UPDATE]: mactivityProto.onUpdateActivityListRes,
  [P.WS_MSG_ACTIVITY_RED_POINT]: mactivityProto.onActivityRedPointRes,
  [P.WS_MSG_ACTIVITY_CLOSE]: mactivityProto.onActivityClose,
  [P.WS_MSG_ACTIVITY_GET_DAILY_GIFT]: mactivityProto.onGetActBusinessGiftRep,
  [P.WS_MSG_ACTIVITY_GET_ORDER]: mactivityProto.onGetOrderRes,
  [P.WS_MSG_ACTIVITY_RECHARGE_CARD]: mactivityProto.activityToPayOrderByRechargeCardResp,
  [P.WS_MSG_ACTIVITY_PAY_OVER_LIST]: mactivityProto.onPayOverOrderListRes,
  [P.WS_MSG_ACTIVITY_PAY_OVER_REPORT]: mactivityProto.onPayOverOrderReportRes,
  [P.WS_MSG_ACTIVITY_GOLD_SHOP_INFO]: mactivityProto.onActivityGoldShopInfoRes,
  [P.WS_MSG_ACTIVITY_GOLD_SHOP_UPDATE]: mactivityProto.onActivityGoldShopUpdateRes,
  [P.WA_MSG_ACTIVITY_FIRST_CHARGE_GIFT_INFO]: mactivityProto.onFirstChargeInfoRes,
  [P.WA_MSG_ACTIVITY_FIRST_CHARGE_GET_GIFT]: mactivityProto.getFirstChargeGift,
  [P.WS_MSG_ACTIVITY_LOGIN_UPDATE]: mactivityProto.onRechargeLoginRewardRes,
  [P.WS_MSG_ACTIVITY_PUSH_GIFT]: mactivityProto.onPushGift,
  [P.WS_MSG_ACTIVITY_DELETE_GIFT]: mactivityProto.onDeleteGift,
  [P.WS_MSG_ACTIVITY_PUSH_GIFT_UPDATE]: mactivityProto.onUpdatePushGift,
  [P.WS_MSG_ACTIVITY_REBATE_INFO]: mactivityProto.onGetRebateInfoRes,
  [P.WS_MSG_ACTIVITY_CARD_INFORMATION]: mactivityProto.onCardInfoSCRes,
  [P.WS_MSG_ACTIVITY_CYCLE_INFO]: mactivityProto.onUpdateCycleGiftInfo,
  [P.WS_MSG_ACTIVITY_FUND]: mactivityProto.onFundInfoResp,
  [P.WS_MSG_ACTIVITY_FESTIVAL_GIFT_INFO]: mactivityProto.onActivityFestivalGiftResp,
  [P.WS_MSG_ACTIVITY_DAILYSPECIAL]: mactivityProto.onDailySpecialBuyResp,
  [P.WS_MSG_ACTIVITY_DAILY_CHARGE_INFO]: mactivityProto.onDailyChargeInfoRes,
  [P.WS_MSG_ACTIVITY_DAILY_CHARGE_GET]: mactivityProto.onDailyChargeGetRes,
  [P.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO]: mactivityProto.onPrivilegeGiftInfoRes,
  [P.WS_MSG_PELLOR_CHECK_STATUS]: mactivityProto.onCheckVQStatusRep,
  [P.WS_MSG_PELLOR_GET_REWARD]: mactivityProto.onGetVQRewardRep,
  [P.WS_MSG_ACTIVITY_ACTIVATE_TEACHINGINFO]: mactivityProto.onTeachingInfoSC,
  [P.WS_MSG_ACTIVITY_ACTIVATE_TEACHINGTASKUPDATE]: mactivityProto.onTeachingTaskUpdateSC,
  [P.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGTASKREWARD]: mactivityProto.onPickTeachingTaskRewardSC,
  [P.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGLIVENESS]: mactivityProto.onPickTeachingLivenessSC,
  [P.WS_MSG_ACTIVITY_ACTIVATE_PICKTEACHINGFULL]: mactivityProto.onPickTeachingFullSC,
  [P.WS_MSG_ACTIVITY_WARORDER_ALL]: mactivityProto.onActivityWarOderAllRes,
  [P.WS_MSG_ACTIVITY_WARORDER_UPDATE]: mactivityProto.onActivityWarOrderUpdateRes,
  [P.WS_MSG_ACTIVITY_WARORDER_UNLOCK_HIGH]: mactivityProto.onActivityWarOrderUnlockHighRes,
  [P.WS_MSG_ACTIVITY_JUNTO_TOP_TEN]: mactivityProto.onActivityJuntoTopTenInfoRep,
  [P.WS_MSG_ACTIVITY_JUNTO_TOP_TEN_LIKE]: mactivityProto.onActivityJuntoTopTenLikeRep,
  [P.WS_MSG_ACTIVITY_LIMIT_SIGN_INFO]: mactivityProto.onActivityLimitSignInfoRep,
  [P.WS_MSG_ACTIVITY_LIMIT_SIGN]: mactivityProto.onActivityLimitSignRep,
});
