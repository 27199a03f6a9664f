/*
 * Gathers the gift packs of a festival activity and draws them into cells. festivalPacks joins
 * config rows with the purchase counts held in ActivityLogic's offers, and drawFestivalPack turns
 * each result into a cell whose button buys it. The general part of a cell is in drawPack, which
 * knows neither limits nor the way of paying and gets both as arguments.
 */
import { mlang, mstring } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { ActivityGiftOpenServerItemGui } from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import { ActivityCfg } from '../ActivityCfg';
import type { PackRow } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { isFree } from '../OfferRecords';
import { listRewards, priceColor, yuanOf, yuanText } from '#src/game/bases/offerViews';
import { yesNo } from '#src/game/widgets/yesNo';

export interface FestivalPack {
  row: Row<'festival_gift_config'>;
  /**
   * The row's limit less what was bought; 0 or below counts as sold out.
   */
  remaining: number;
}

/** Its pictures and its name in the mall. */
export const mallRow = ({ businessID, batch }: ActivityInfo): Row<'shoponsale_total'> | undefined =>
  ActivityCfg.getShoptotal()?.find(({ ShopType, Batch }) => ShopType === businessID && Batch === batch);

/** Those that the server has told of; what is still for sale comes first. */
export function festivalPacks({ id, businessID, batch }: ActivityInfo): FestivalPack[] {
  const packs = (ActivityCfg.getActivityGiftFestivalCfg(businessID, batch) ?? []).flatMap(row => {
    const info = ActivityLogic.instance.offers.getActivityFestivalGiftInfo(id, row.Batch, row.GiftID);
    // An empty array makes flatMap drop the row, so a pack without server info does not appear.
    return info ? { row, remaining: row.Limit - info.buyCount } : [];
  });
  // The first term separates packs for sale from sold ones, and the GiftID orders each group.
  // GiftIDs 1, 3, 5 with 0, 1, 2 remaining come out as 3, 5, 1.
  return packs.sort((a, b) => Number(b.remaining > 0) - Number(a.remaining > 0) || a.row.GiftID - b.row.GiftID);
}

/**
 * The end time in the gift info takes precedence over the activity's own.
 */
export const festivalEnd = ({ id, endTime }: ActivityInfo): number =>
  ActivityLogic.instance.offers.mapGiftInfo.get(id)?.endTime ?? endTime;

/** All of a row but its limit and its mark. */
export function drawPack(cell: ActivityGiftOpenServerItemGui, pack: PackRow, isSold: boolean, buy: () => void): void {
  cell.m_msLabel.text = pack.GiftName;
  cell.m_isSold.selectedPage = yesNo(isSold);
  cell.m_ismf.selectedPage = yesNo(isFree(pack));
  cell.m_red.visible = isFree(pack) && !isSold;
  // The separate price label is for packs without a RechargeID, which are paid for in game. Those
  // with one show their price as the button's title instead, and for the others the title is
  // emptied, as a reused cell may still carry text.
  cell.m_buyConet.visible = !pack.RechargeID && pack.Price > 0 && !isSold;
  cell.m_buyTitle.text = String(pack.Price);
  cell.m_buyTitle.color = priceColor(pack);
  if (isFree(pack)) cell.m_btnBuy.title = mlang.text('ACTIVITY').BUY_FREE;
  else cell.m_btnBuy.title = pack.RechargeID ? yuanText(yuanOf(pack)) : '';
  // Set for sold packs too, so the buy callback must deal with that case itself.
  cell.m_btnBuy.setClick(buy);
  listRewards(cell.m_listProp, pack.ChargedGift, false);
}

export function drawFestivalPack(
  cell: ActivityGiftOpenServerItemGui,
  activityId: number,
  { row, remaining }: FestivalPack,
): void {
  const { BUY_LIMIT, BUY_LIMIT_LESS } = mlang.text('ACTIVITY');
  cell.m_richLimitNum.text = mstring.replaceString(BUY_LIMIT, remaining);
  // The callback keeps the remaining count from this drawing, so the cell has to be drawn again
  // after a purchase.
  drawPack(cell, row, remaining <= 0, () => {
    if (remaining <= 0) mpopupUtil.toast(BUY_LIMIT_LESS);
    else if (row.RechargeID) ActivityLogic.instance.payOrder(activityId, row.GiftID, yuanOf(row), row.GiftName);
    else {
      // Passed on as a callback instead of being sent at once, because the ingots have to be seen
      // to first.
      const succCb = () => mactivityProto.toActivityBuyItemReq(activityId, row.GiftID);
      mbagUtil.costOrConvert({ itemArray: [{ itemId: ITEM_ID.INGOT, num: row.Price }], what: row.GiftName, succCb });
    }
  });
}
