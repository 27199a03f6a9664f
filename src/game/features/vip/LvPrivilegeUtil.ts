/*
 * Fills the cards of privilege gifts and carries out their purchase. A gift's config row supplies
 * the texts, icons and price, and the player's own info decides whether the card shows it as
 * active, expiring or for sale. Two ways of paying exist: a recharge in money, passed to
 * ActivityLogic as an order, and ingots, which are spent through the bag before the gift is
 * requested. Both buttons on the card first check that the gifts are unlocked.
 */
import { mlang, mmodule, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import { mactivityConst } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { RecruitLogic } from '#src/game/features/recruit/RecruitLogic';
import { ingotColor } from '#src/game/bases/offerViews';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { listItems } from '#src/game/widgets/items/listItems';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { CompPrivilegeItemGui } from '#src/gen/gui/Common';
import type { ActivityInfo, PrivilegeGiftInfo } from '#src/gen/messages';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { yesNo } from '#src/game/widgets/yesNo';

const { ACTIVITY_603, GOLD_SHOP } = mactivityConst.ACTIVITY_TYPE;
/** A gift with at most so many days left offers its renewal. */
const EXPIRING_DAYS = 3;
/** One ingot comes back for so many spent. */
const SPENT_PER_REFUND = 10;

type Gift = Row<'privilege_gift'>;

/**
 * Gifts other than the recruit one show their text unchanged. For that one, an active gift shows
 * what was already paid back, an inactive one what buying it would bring: 500 spent with 20 paid
 * back gives 500 / 10 - 20 = 30.
 */
function contentOf({ PrivilegeCont }: Gift, { privilegeId, status, params }: PrivilegeGiftInfo): string {
  if (privilegeId !== mactivityConst.PRIVILEGE_GIFT_TYPE.RECRUIT) return PrivilegeCont;
  const paid = Number(params[0] ?? 0);
  const amount = status ? paid : (RecruitLogic.instance.bdData?.moneyConsume ?? 0) / SPENT_PER_REFUND - paid;
  return mstring.replaceString(PrivilegeCont, status ? '当前已返还' : '当前可返还', mstring.numFormat(amount));
}

/** Toasts the condition where the gifts are locked. */
function isOnSale(): boolean {
  // Without a config row the gifts count as not on sale, and no toast tells why.
  const row = ActivityCfg.getActivityCfg(ACTIVITY_603, 1);
  return !!row && UnlockLogic.instance.isUnlockByCfg(row, true);
}

function recharge({ PrivilegeID, PrivilegeName }: Gift, yuan: number | undefined): void {
  const activity = ActivityLogic.instance.getActivityInfoByBusinessId(ACTIVITY_603);
  // The sale check stands first so that a locked gift gets its toast. A missing activity or amount
  // ends the purchase silently.
  if (isOnSale() && activity && yuan) ActivityLogic.instance.payOrder(activity.id, PrivilegeID, yuan, PrivilegeName);
}

/** A player who is short of ingots is offered a recharge; `goRecharge` gets the gold shop's activity. */
export function payIngots(
  { PrivilegeID, PrivilegeName: what, Price }: Gift,
  goRecharge: (shop: ActivityInfo) => void,
): void {
  if (BagLogic.instance.getPayableNum(ITEM_ID.INGOT) >= Price) {
    // Runs as the success callback of the payment, so the gift is not requested if the player
    // backs out.
    const succCb = () => mactivityProto.receivePrivilegeGiftReward(PrivilegeID);
    return mbagUtil.costOrConvert({ itemArray: [{ itemId: ITEM_ID.INGOT, num: Price }], what, succCb });
  }
  const texts = mlang.text('ACTIVITY');
  // The shop is looked up when the player agrees, and a toast answers if it has no activity then.
  const yesFunc = () => {
    const shop = ActivityLogic.instance.getActivityInfoByBusinessId(GOLD_SHOP);
    if (shop) goRecharge(shop);
    else mpopupUtil.toast(texts.NOT_OPEN_INGOT);
  };
  mpopupUtil.alert({ msg: texts.CYCLE_UPDATE_TIME, yesFunc });
}

const openGoldShop = ({ id: activityId }: ActivityInfo): void =>
  mmodule.showGuiModule(ModuleName.ActivityGoldShopModule, { activityId });

export const mlvPrivilegeUtil = {
  /** Fills the card of a privilege gift and sets its two buy buttons. */
  setPrivilegeGiftItemInfo(card: CompPrivilegeItemGui, info: PrivilegeGiftInfo): void {
    const gift = ActivityCfg.getActivityPrivilegeGiftCfg(info.privilegeId);
    // A gift without a config row leaves the card as it was, handlers included.
    if (!gift) return;
    const { status, remainingDay } = info;
    // An active gift with 3 days left is expiring, one with 4 is not. No remaining days, 0 or
    // unset, does not count as expiring.
    const isExpiring = !!status && !!remainingDay && remainingDay <= EXPIRING_DAYS;
    // Stays undefined for a gift without a recharge, and then the recharge button keeps its title
    // and its tap places no order.
    const yuan = gift.RechargeID ? CommonCfg.getAccRechargeCfg(gift.RechargeID)?.RechargeAmount : undefined;
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Common, gift.Icon2, card.m_titleBg);
    mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Activity, gift.Icon1, card.m_icon);
    card.m_titleLabel.text = gift.PrivilegeName;
    card.m_labContent.text = contentOf(gift, info);
    card.m_timeState.selectedPage = gift.PrivilegeTime > 0 ? 'month' : 'forever';
    card.m_promotionType.selectedIndex = gift.PromotionType;
    card.m_isRechage.selectedPage = gift.Price > 0 ? 'no' : 'yes';
    // An expiring gift is shown as not active, so this and the overdue state exclude each other.
    card.m_isActive.selectedPage = yesNo(status && !isExpiring);
    card.m_isOverdue.selectedPage = yesNo(isExpiring);
    card.m_overdueLabel.text = `${remainingDay}天后过期`;
    card.m_payBtn.title = String(gift.Price);
    card.m_payBtn.titleColor = ingotColor(gift.Price);
    if (yuan) card.m_rechargeBtn.title = isExpiring ? `${yuan}元续费` : `${yuan}元`;

    listItems(card.m_mlist, toItemNums(gift.FreeGift), cell => cell.m_btnItem);
    card.m_rechargeBtn.setClick(() => recharge(gift, yuan));
    // The check comes before payIngots, so a locked gift toasts its condition and no ingots are
    // touched.
    card.m_payBtn.setClick(() => isOnSale() && payIngots(gift, openGoldShop));
  },
};
