import type {
  ActivityCloseSC,
  ActivityHintSC,
  ActivityInfoSC,
  ActivityLimitSignSC,
  GoldShopInfoSC,
  GoldShopUpdateSC,
  LoginAwardInfoSC,
  MonthCardInfoSC,
  PushGiftBagInfoSC,
  RemoveGiftBagInfoSC,
  SendPrivilegeGiftSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { ActivityGoldShopLogic } from './ActivityGoldShopLogic';
import { ActivityLimitLogic } from './ActivityLimitLogic';
import { ActivityLogic } from './ActivityLogic';
import { ActivityPrivilegeGiftLogic } from './ActivityPrivilegeGiftLogic';

export const mactivityProto = {
  /** The reply replaces the whole list. */
  activityListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ACTIVITY_LIST),
  /** Answered by a message of the activity's own kind. */
  activityInfoDetailReq: (actId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ACTIVITY_DETAIL_INFO, { actId }),
  /** The player has been shown the offer for a first payment. */
  firstRechargeOpened: (): void => GameProxy.sendMessage(PacketID.WS_MSG_SHOW_FIRST_RECHARGE),
  activityToPayOrderReq: (actId: number, uniqueID: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ACTIVITY_GET_ORDER, { actId, uniqueID }),
  /** Buys a privilege gift that is priced in ingots. */
  receivePrivilegeGiftReward: (privilegeId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ACTIVITY_ACTIVATION_PRIVILEGE_GIFT, { privilegeId }),

  onActivityListRes: ({ activityList }: ActivityInfoSC): void =>
    ActivityLogic.instance.setActivityListInfo(activityList),
  onUpdateActivityListRes: ({ activityList }: ActivityInfoSC): void =>
    ActivityLogic.instance.updateActivityListInfo(activityList),
  onActivityRedPointRes: (message: ActivityHintSC): void => ActivityLogic.instance.updateActivityRedPoint(message),
  onActivityClose: ({ actId }: ActivityCloseSC): void => ActivityLogic.instance.closeActivity(actId),
  onRechargeLoginRewardRes: (message: LoginAwardInfoSC): void => ActivityLogic.instance.setLoginAward(message),
  onPushGift: (message: PushGiftBagInfoSC): void => ActivityLogic.instance.initAllPushGift(message),
  onDeleteGift: (message: RemoveGiftBagInfoSC): void => ActivityLogic.instance.removeGift(message),
  onUpdatePushGift: (message: PushGiftBagInfoSC): void => ActivityLogic.instance.onUpdatePushGift(message),
  onCardInfoSCRes: (message: MonthCardInfoSC): void => ActivityLogic.instance.MonthCardInfodata(message),

  onActivityGoldShopInfoRes: ({ total }: GoldShopInfoSC): void => ActivityGoldShopLogic.instance.setTotal(total),
  onActivityGoldShopUpdateRes: ({ total }: GoldShopUpdateSC): void => ActivityGoldShopLogic.instance.setTotal(total),
  onPrivilegeGiftInfoRes: ({ privilegeGiftInfos }: SendPrivilegeGiftSC): void =>
    ActivityPrivilegeGiftLogic.instance.setPrivilegeGiftdata(privilegeGiftInfos),

  onActivityLimitSignInfoRep({ actIdList }: ActivityLimitSignSC): void {
    for (const id of actIdList) ActivityLimitLogic.instance.updateActivityLimitSign(id, true);
  },
};

mprotoUtil.bind(mactivityProto, {
  [PacketID.WS_MSG_ACTIVITY_LIST]: mactivityProto.onActivityListRes,
  [PacketID.WS_MSG_ACTIVITY_LIST_UPDATE]: mactivityProto.onUpdateActivityListRes,
  [PacketID.WS_MSG_ACTIVITY_RED_POINT]: mactivityProto.onActivityRedPointRes,
  [PacketID.WS_MSG_ACTIVITY_CLOSE]: mactivityProto.onActivityClose,
  [PacketID.WS_MSG_ACTIVITY_LOGIN_UPDATE]: mactivityProto.onRechargeLoginRewardRes,
  [PacketID.WS_MSG_ACTIVITY_PUSH_GIFT]: mactivityProto.onPushGift,
  [PacketID.WS_MSG_ACTIVITY_DELETE_GIFT]: mactivityProto.onDeleteGift,
  [PacketID.WS_MSG_ACTIVITY_PUSH_GIFT_UPDATE]: mactivityProto.onUpdatePushGift,
  [PacketID.WS_MSG_ACTIVITY_CARD_INFORMATION]: mactivityProto.onCardInfoSCRes,
  [PacketID.WS_MSG_ACTIVITY_GOLD_SHOP_INFO]: mactivityProto.onActivityGoldShopInfoRes,
  [PacketID.WS_MSG_ACTIVITY_GOLD_SHOP_UPDATE]: mactivityProto.onActivityGoldShopUpdateRes,
  [PacketID.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO]: mactivityProto.onPrivilegeGiftInfoRes,
  [PacketID.WS_MSG_ACTIVITY_LIMIT_SIGN_INFO]: mactivityProto.onActivityLimitSignInfoRep,
});
