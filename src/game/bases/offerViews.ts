/*
 * Supplies the common parts of activity offers: prices and their colours, the activity behind an
 * offer, gifts, pictures, reward lists and the daily box. In a pack row a `RechargeID` means a
 * price in money and takes precedence over `Price`, which counts ingots. The helpers keep no state
 * of their own; they read bag, heroes and activities when called, so a screen has to call them
 * again after those change.
 */
import type { Color } from '#src/engine';
import { mlang, mstring } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { Id } from '#src/game/config/GameCfg';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { costColor } from '#src/game/widgets/costColor';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import type { ActivityRewardCellGui } from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import type { List } from '#src/gen/tables';
import type { UiList, UiObject } from '#src/uikit';
import { ActivityCfg } from '#src/game/features/activity/ActivityCfg';
import type { OfferData, PackRow } from '#src/game/features/activity/ActivityConst';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { mactivityUtil } from '#src/game/features/activity/ActivityUtil';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { muser } from '#src/game/player/UserData';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';

type Holder = Parameters<typeof mspriteUtil.setSpriteFrameFromPkg>[2] & UiObject;

/**
 * An unknown recharge id gives 0 instead of failing.
 */
export const yuanOf = ({ RechargeID }: { RechargeID: number }): number =>
  CommonCfg.getAccRechargeCfg(RechargeID)?.RechargeAmount ?? 0;

/** What the payment service calls it. */
export const productOf = ({ RechargeID }: { RechargeID: number }): string =>
  CommonCfg.getAccRechargeCfg(RechargeID)?.RechargeDescribtion ?? '';

export const yuanText = (yuan: number): string =>
  mstring.replaceString(mlang.text('ACTIVITY').PAY_RMB_NUM, mstring.numFormat(yuan));

/**
 * The order decides: a `RechargeID` gives the money text even if `Price` is 0, and the free text
 * needs both to be empty. A `Price` of 300 without a `RechargeID` gives the ingot text.
 */
export function priceText(pack: PackRow): string {
  if (pack.RechargeID) return yuanText(yuanOf(pack));
  if (!pack.Price) return mlang.text('COMMON').FREE;
  return mstring.replaceString(mlang.text('ACTIVITY').PAY_INGOT_NUM, mstring.numFormat(pack.Price));
}

/** Red while the player has too few ingots. */
export const ingotColor = (price: number, on: 'celadon' | 'ink' = 'celadon'): Color =>
  costColor(on, BagLogic.instance.getPayableNum(ITEM_ID.INGOT) >= price);

/**
 * A pack paid in money is checked against 0 ingots, so the balance does not turn it red.
 */
export const priceColor = ({ Price, RechargeID }: PackRow, on?: 'celadon' | 'ink'): Color =>
  ingotColor(RechargeID ? 0 : Price, on);

/** As it is listed now, since each day's list replaces the records. Where none is named, the first of its kind. */
export function activityOf(data: OfferData | null | undefined, businessId: number): ActivityInfo | null {
  // The attached record's id comes before the offer's own. An id that is no longer listed does not
  // fall back to `businessId`; that happens when neither id is set.
  const id = data?.activityInfo?.id ?? data?.activityId;
  return id
    ? ActivityLogic.instance.getActivityInfoById(id)
    : ActivityLogic.instance.getActivityInfoByBusinessId(businessId);
}

/** A hero who has joined already comes as his sign. */
export function asReceived(gift: ItemNum): ItemNum {
  const item = ItemCfg.getItemCfgById(gift.itemId);
  // For a hero item, `Param1` is the role id.
  const isHeld =
    item?.ItemType === ITEM_TYPE.ITEM_ROLE && muser.myData.roleInfoList.some(({ roleId }) => roleId === item.Param1);
  // Signs are looked up just for a hero already held. The empty list makes the search below find
  // nothing, so other gifts keep their id.
  const signs = isHeld ? (ItemCfg.getTypeItemCfgByItemType(ITEM_TYPE.HERO_SIGN) ?? []) : [];
  // Hero and sign share `Param1`: a held hero with 12 becomes the sign whose `Param1` is 12. The
  // count stays the same, and the given gift is not changed.
  return { ...gift, itemId: signs.find(({ Param1 }) => Param1 === item?.Param1)?.ItemID ?? gift.itemId };
}

/** Without a name the holder is hidden. */
function show(pkg: string, name: string | undefined, holder: Holder): void {
  holder.visible = !!name;
  // A hidden holder keeps its previous picture.
  if (name) mspriteUtil.setSpriteFrameFromPkg(pkg, name, holder);
}
export const iconUrl = (name: string | undefined): string => (name ? `ui://${PkgBundleName.Icon}/${name}` : '');
export const showPicture = (holder: Holder, name: string | undefined): void =>
  show(PkgBundleName.Activity, name, holder);
export const showIcon = (holder: Holder, name: string | undefined): void => show(PkgBundleName.Icon, name, holder);

/** Counts are shown in full. */
export function listRewards(list: UiList<ActivityRewardCellGui>, pairs: List<readonly [Id, Id]>, centred = true): void {
  const items = toItemNums(pairs);
  list.itemRenderer = (i, cell) => mitemUtil.updateItemInfo(cell, items[i]!.itemId, items[i]!.num, i, undefined, true);
  if (centred) fillCentred(list, items.length);
  else list.numItems = items.length;
}

/** Shows the button while today's box is not claimed; by default the first box of the activity's kind. */
export function showDailyBox(button: UiObject, activity: ActivityInfo | null, boxId?: number): void {
  const boxes = activity && ActivityCfg.getBusinessGiftCfg(activity.businessID);
  // Just an omitted `boxId` selects the first box; 0 is compared like any other id.
  const box = boxes?.find(({ GiftID }) => boxId === undefined || GiftID === boxId);
  // `dailyGiftList` holds the claimed boxes. Without an activity or a matching box the button is
  // hidden too.
  button.visible = !!box && !activity?.dailyGiftList.includes(box.GiftID);
  if (activity && box) mactivityUtil.setActivityBusinessGiftItem(button, activity.id, box.GiftID);
}
