/*
 * Shows the gift packs of three cyclic activities, one tab at a time, and lets the player claim or
 * buy them. Opening and tab clicks both pass through onClickType, which sets the tab, resets the
 * list and calls _updateList; the cycle gift event calls _updateList directly and so keeps the
 * tab. That method rebuilds the packs from the activity records, and both the cell renderer and
 * the click handler find their pack in that array by index.
 */
import { countDown, fClass, FViewBinder, mmodule, mtime, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { toItemNums } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { mlistEffectUtil } from '#src/game/widgets/lists/ListEffectUtil';
import { type ActivityCycleGiftItemGui, ActivityCycleGiftUIGui } from '#src/gen/gui/Activity';
import type { ActivityInfo, CycleGiftInfo } from '#src/gen/messages';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { mactivityProto } from '../ActivityProto';
import { ActiviyEvent } from '../ActiviyEvent';
import { isFree } from '../OfferRecords';
import { ActivityPanelBaseModule, WITH_TOP_BAR } from '#src/game/bases/ActivityBaseModule';
import { iconUrl, priceColor, priceText, showPicture } from '#src/game/bases/offerViews';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';

const { ACTIVITY_801, ACTIVITY_802, ACTIVITY_803 } = mactivityConst.ACTIVITY_TYPE;
const { NOT_UNLOCK, NOT_PAY } = mactivityConst.ACT_CYCLEGIFT_ITEM_STATUS;
/**
 * The first entry is also the fallback for an unknown type. Each icon name gets 1 added when its
 * tab is chosen and 2 when not, as in T_tab_mr1 and T_tab_mr2, and format shapes the countdown to
 * the next refresh.
 */
const TABS = [
  { type: ACTIVITY_801, button: 'm_typeBtn0', icon: 'T_tab_mr', title: 'S_zq_meirth', format: mtime.EHMS },
  { type: ACTIVITY_802, button: 'm_typeBtn1', icon: 'T_tab_mz', title: 'S_zq_meizth', format: mtime.ZDH },
  { type: ACTIVITY_803, button: 'm_typeBtn2', icon: 'T_tab_my', title: 'S_zq_meiyth', format: mtime.ZDH },
] as const;
/**
 * Indexed by the number of gifts in a pack, from none to three.
 */
const SLOT_PAGES = ['item_0', 'item_1', 'item_2', 'item_3'] as const;

interface Pack {
  cfg: Row<'cycle_gift_config'>;
  data: CycleGiftInfo;
  /**
   * The limit less the purchases made, worked out when the list is rebuilt: a limit of 3 with 1
   * bought leaves 2.
   */
  remaining: number;
}

/** Packs of the day, the week and the month. */
@fClass('ActCycleGiftModule')
export class ActCycleGiftModule extends ActivityPanelBaseModule<
  ActivityCycleGiftUIGui,
  OpenData<'ActCycleGiftModule'>
> {
  override guiCls = ActivityCycleGiftUIGui;
  /**
   * The binder class is declared further down, which works because this field is set when a module
   * is created, after both classes exist.
   */
  override binderCls = ActCycleGiftBinder;
  override defData = WITH_TOP_BAR;
}

@fClass('ActCycleGiftBinder')
class ActCycleGiftBinder extends FViewBinder<ActCycleGiftModule> {
  private tab: (typeof TABS)[number] = TABS[0];
  private packs: Pack[] = [];

  /**
   * Looked up on each use, so it follows the current tab and is null once that activity is gone.
   */
  private get activity(): ActivityInfo | null {
    return ActivityLogic.instance.getActivityInfoByBusinessId(this.tab.type);
  }

  override initViews(): void {
    this.guiComp.m_itemList.itemRenderer = (i, cell) => this.updateCell(this.packs[i]!, cell);
    // A virtual list reuses its cells for other rows, so updateCell has to set each part that
    // differs between packs, including the ones it hides.
    this.guiComp.m_itemList.setVirtual();
  }

  override addEvents(): void {
    for (const { button, type } of TABS) this.guiComp[button].onClick(() => this.onClickType(type));
    this.guiComp.m_itemList.onClickItem(i => this.onClickItem(this.packs[i]!));
    this.guiComp.m_helperBtn.onClick(() => {
      // Without an open activity or a config row there is no text to show, and the click does
      // nothing.
      const row = this.activity && ActivityCfg.getActivityCfg(this.tab.type, this.activity.batch);
      if (row) mmodule.showGuiModule(ModuleName.CompHelperModule, { title: '提示', contentArr: [row.ActivityDeclare] });
    });
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_CYCLE_GIFT, this._updateList);
    // Redraws the cells from the packs at hand; the records are not read again.
    followGoods(this, () => this.guiComp.m_itemList.refresh());
  }

  override update(): void {
    // Opens on the activity handed over by the caller, or on 801 when none is given.
    this.onClickType(this.moduleData?.activityInfo?.businessID ?? ACTIVITY_801);
  }

  private onClickType(type: number): void {
    this.tab = TABS.find(tab => tab.type === type) ?? TABS[0];
    for (const tab of TABS) this.guiComp[tab.button].icon = iconUrl(`${tab.icon}${tab === this.tab ? 1 : 2}`);
    showPicture(this.guiComp.m_typeSp, this.tab.title);
    // The reset belongs to a change of tab. A refresh by event skips it, since the player is still
    // looking at the same list.
    this.guiComp.m_itemList.reset();
    this._updateList();
  }

  private _updateList(): void {
    const { m_itemList, m_timeLabel } = this.guiComp;
    const record = ActivityLogic.instance.offers.getCycleGiftInfo(this.tab.type);
    // A missing record counts as an empty list, and the countdown below then gets 0 as its end.
    const packs = (record?.giftList ?? [])
      .flatMap(data => {
        const cfg = ActivityCfg.getCycleGiftCfgByGiftId(data.giftId);
        // Returning an empty array makes flatMap drop the pack, so those without a config row and
        // those still locked never reach the renderer.
        return cfg && data.status !== NOT_UNLOCK ? { cfg, data, remaining: cfg.Limit - data.buyCount } : [];
      })
      .sort((a, b) => a.data.status - b.data.status || a.cfg.Booth - b.cfg.Booth);
    // Packs are matched by GiftID. The result is kept, not the freshly sorted array, because cells
    // and clicks use its indexes.
    this.packs = inPlace(m_itemList, packs, ({ cfg }) => cfg.GiftID);
    mlistEffectUtil.fadeInNew(this.module, m_itemList, this.packs.length, this.packs.length);
    countDown(m_timeLabel, record?.nextRefreshTime ?? 0, this.tab.format);
    this.updateRedDot();
  }

  private updateRedDot(): void {
    const logic = ActivityLogic.instance;
    // Covers all three tabs, so a gift waiting under another tab is marked too. A closed activity
    // gives a falsy value and no dot.
    for (const { button, type } of TABS) {
      const activity = logic.getActivityInfoByBusinessId(type);
      setRed(this.guiComp[button], activity && logic.offers.isRedDotByCycleActId(activity.id));
    }
  }

  private updateCell({ cfg, data, remaining }: Pack, cell: ActivityCycleGiftItemGui): void {
    const slots = [cell.m_btnItem0, cell.m_btnItem1, cell.m_btnItem2];
    // A cell has three slots, so further gifts are cut off. This also keeps gifts.length within
    // SLOT_PAGES.
    const gifts = toItemNums(cfg.ChargedGift).slice(0, slots.length);
    cell.title = cfg.GiftName;
    cell.icon = iconUrl(cfg.GiftIcon);
    showPicture(cell.m_dot, cfg.Mark);
    // The dot marks a free pack that can still be taken, not one that costs something.
    setRed(cell, remaining > 0 && isFree(cfg));
    cell.m_discount.visible = !!cfg.Discount;
    cell.m_titleNum.text = `${cfg.Discount}%`;
    // Yes needs both a limit and something left of it; a zero in either gives no.
    cell.m_payNum.selectedPage = yesNo(cfg.Limit && remaining);
    cell.m_limit.text = `限购:${remaining}/${cfg.Limit}`;
    cell.m_inQueue.selectedPage = data.status === NOT_PAY || !remaining ? 'sellXin' : 'canSell';
    cell.m_itemNum.selectedPage = SLOT_PAGES[gifts.length]!;
    gifts.forEach(({ itemId, num }, i) => {
      mitemUtil.updateItemInfo(slots[i]!, itemId, num, i, undefined, true);
      slots[i]!.m_btnItem.closeItemPreview();
    });
    cell.m_payBtn.title = priceText(cfg);
    cell.m_payBtn.titleColor = priceColor(cfg);
    // Free packs share the 'money' page with those that have a RechargeID; the rest are priced on
    // the 'ingots' page.
    cell.m_payBtn.m_paidIn.selectedPage = cfg.RechargeID || isFree(cfg) ? 'money' : 'ingots';
  }

  private onClickItem(pack: Pack): void {
    const { activity } = this;
    // A sold out pack stays in the list but no longer reacts.
    if (!activity || !pack.remaining) return;
    // Free packs are claimed at once, while the others go through a popup that receives the whole
    // pack. Both use the id of the activity, not the business id that the tab holds.
    if (isFree(pack.cfg)) mactivityProto.payAcitityInfo(activity.id, pack.data.giftId);
    else mmodule.showGuiModule(ModuleName.ActivityCycleGiftTipModule, { activityId: activity.id, itemData: pack });
  }
}
