/*
 * Lists the player's daily-paying cards and lets each be claimed, bought or renewed from its own
 * button. An update reads the cards from the logic, fills the list and then reports the cards not
 * yet marked as seen. The card's status drives its texts, rewards and button alike, so the drawing
 * and the tap handler share the same conditions.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { toItemNums } from '#src/game/config/ItemNum';
import { CompFullUIBase } from '#src/game/shell/CompFullUIBase';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { type ActivityMonthlyCardIteamGui, ActivityMonthlyCardUIGui } from '#src/gen/gui/Activity';
import type { MonthCardInfo } from '#src/gen/messages';
import { ActivityCfg } from '../ActivityCfg';
import { CARD_STATUS, mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActiviyEvent } from '../ActiviyEvent';
import { WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { activityOf, productOf, showDailyBox, showPicture, yuanText } from '#src/game/bases/offerViews';
import { setRed } from '#src/game/widgets/setRed';
import { sideBySide } from '#src/game/widgets/sideBySide';
import { yesNo } from '#src/game/widgets/yesNo';

const { INACTIVE, CLAIMABLE, CLAIMED } = CARD_STATUS;

/** Cards that pay every day. */
@fClass('ActivityMonthlyCardModule')
export class ActivityMonthlyCardModule extends CompFullUIBase<
  ActivityMonthlyCardUIGui,
  OpenData<'ActivityMonthlyCardModule'>
> {
  override guiCls = ActivityMonthlyCardUIGui;
  override binderCls = ActivityMonthlyCardBinder;
  override defData = WITH_TOP_BAR;
}

@fClass('ActivityMonthlyCardBinder')
class ActivityMonthlyCardBinder extends FViewBinder<ActivityMonthlyCardModule> {
  private activityId = 0;
  private cards: MonthCardInfo[] = [];

  override initViews(): void {
    // Reads the cards field at drawing time, so updateMonthCard has to fill it before it sets
    // numItems.
    this.guiComp.m_CardList.itemRenderer = (i, cell) => this.renderListItem(this.cards[i]!, cell);
  }

  override addEvents(): void {
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CARD_INFO, this.updateMonthCard);
  }

  override update(): void {
    this.guiComp.m_CardList.reset();
    this.updateMonthCard();
  }

  private updateMonthCard(): void {
    const activity = activityOf(this.moduleData, mactivityConst.ACTIVITY_TYPE.ACTIVITY_601);
    this.activityId = activity?.id ?? 0;
    // reverse works in place, so it runs on a copy; otherwise each update would flip the logic's
    // own list again. The copy is shallow: the card objects are still the ones getCardInfoData
    // returned.
    this.cards = [...(ActivityLogic.instance.offers.getCardInfoData(this.activityId) ?? [])].reverse();
    this.guiComp.m_CardList.numItems = this.cards.length;
    showDailyBox(this.guiComp.m_giftItem, activity);
    this.isPopReq();
  }

  /** Tells the server that the cards it wanted offered have been seen. */
  private isPopReq(): void {
    // The unseen cards are picked out before their flags change. Setting send here, without
    // waiting for a reply, keeps the next update from reporting the same objects twice, and with
    // none left no request goes out.
    const unseen = this.cards.filter(({ send }) => !send);
    for (const card of unseen) card.send = 1;
    const types = unseen.map(({ cardType }) => cardType);
    if (types.length) mactivityProto.onMarkMonthCardActivationReq(this.activityId, types);
  }

  private renderListItem({ cardType, batch, status, days }: MonthCardInfo, cell: ActivityMonthlyCardIteamGui): void {
    // A card whose type has no config row in its batch gets a hidden cell. Visibility is set both
    // ways because a list cell may be reused for another card.
    const row = ActivityCfg.getActivityMonthlyCardcfg(batch)?.find(({ type }) => type === cardType);
    cell.visible = !!row;
    if (!row) return;
    // A Validity of 0 or none marks a card that does not run out.
    const isLifetime = !row.Validity;
    cell.m_diately.selectedPage = yesNo(status !== INACTIVE && !isLifetime);
    cell.m_color.selectedIndex = Number(isLifetime);
    // Card types count from 1 and controller pages from 0, so type 2 takes page 1.
    cell.m_discountState.selectedIndex = cardType - 1;
    cell.m_DaysNum.text = String(days);
    cell.m_Days.text = status === INACTIVE ? `有效期${row.Validity}` : '剩余:';
    // Before purchase the label already holds the length, such as 30 from Validity, so the
    // remaining-days number is left out of the row. Afterwards the row is label, days, unit.
    sideBySide([cell.m_Days, ...(status === INACTIVE ? [] : [cell.m_DaysNum]), cell.m_DaysUnit]);
    cell.m_Dayms.text = '终身领取，小幅提升极品侠客招募概率';
    cell.m_DiscountNum.text = String(row.Magnification);
    sideBySide([cell.m_DiscountNum, cell.m_DiscountUnit], cell.m_Discount.x + cell.m_Discount.width / 2);
    cell.m_TotalNum.text = String(row.Total);
    sideBySide([cell.m_Total, cell.m_TotalNum, cell.m_Total2]);
    showPicture(cell.m_bg1, row.Icon);
    showPicture(cell.m_Discount, row.Discount);

    // A timed card can be renewed once today's reward is claimed. A claimable card must be claimed
    // first, and a claimed lifetime card is not sold again.
    const isOnSale = status === INACTIVE || (status === CLAIMED && !isLifetime);
    const atOnce = isOnSale ? toItemNums(row.Stand) : [];
    // The immediate rewards go first, so an index below atOnce.length tells the two kinds apart.
    // With 2 immediate and 3 daily rewards, cells 0 and 1 are marked immediate and 2 to 4 daily.
    const rewards = [...atOnce, ...toItemNums(row.Daily)];
    // Set anew for each card because it closes over that card's rewards, and before numItems,
    // which makes the list draw.
    cell.m_ItemList.itemRenderer = (i, reward) => {
      reward.m_isColor.selectedPage = yesNo(i < atOnce.length);
      reward.m_title.text = i < atOnce.length ? '立得' : '每日';
      mitemUtil.setItemInfo(reward.m_item, rewards[i]!.itemId, rewards[i]!.num);
    };
    cell.m_ItemList.numItems = rewards.length;

    const button = cell.m_CompBtn;
    const whenClaimed = isLifetime ? 'yigoumai' : 'xufei';
    button.m_validity.selectedPage = status === CLAIMED ? whenClaimed : status === CLAIMABLE ? 'lingqu' : 'weigoumai';
    setRed(button, status === CLAIMABLE);
    button.m_price.text = button.m_xfPrice.text = yuanText(row.Gear);
    // Claiming is tested before buying. A claimed lifetime card matches neither branch, so its
    // button does nothing.
    button.setClick(() => {
      if (status === CLAIMABLE) mactivityProto.onPickMonthCardRewardReq(this.activityId, cardType);
      else if (isOnSale) ActivityLogic.instance.payOrder(this.activityId, row.UniqueID, row.Gear, productOf(row));
    });
  }
}
