/*
 * Offers the push gift bags that are currently live, one shown in detail with tabs to switch
 * between them. The module refuses to open without a live bag and reports the one shown; the
 * binder picks that bag by the same rule, placeOf, so both agree. Paying goes through a
 * confirmation dialog, whose callback places the order. Updates and a bag running out rebuild the
 * list, which can close the dialog or the whole panel.
 */
import { countDown, fClass, FViewBinder, mmodule, mtime, mtrace, type OpenData } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import type { PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { fillCentred } from '#src/game/widgets/lists/fillCentred';
import { ActivityPushUIGui, type CompActPushPageSSelBtnGui } from '#src/gen/gui/Activity';
import type { PushGiftBagInfo } from '#src/gen/messages';
import type { UiComponent } from '#src/uikit';
import { ActivityCfg } from '../ActivityCfg';
import type { PushGiftEntry } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { ActiviyEvent } from '../ActiviyEvent';
import { ActivityPanelBaseModule } from '#src/game/bases/ActivityBaseModule';
import { listRewards, productOf, showPicture, yuanOf, yuanText } from '#src/game/bases/offerViews';

/**
 * Falsy when the entry has no info or its bag has no popup row. liveBags filters by it, so code
 * working on its result can count on both.
 */
const rowOf = ({ info, giftInfo }: PushGiftEntry) => info && ActivityCfg.getPopupCfg(info.batch, giftInfo.giftBagId);
const liveBags = (): PushGiftEntry[] => ActivityLogic.instance.getAllPushGifts(true).filter(rowOf);

/** The place of the bag whose row was tapped, or else of the one that ends last. */
function placeOf(bags: readonly PushGiftEntry[], tapped?: PushGiftBagInfo): number {
  // Without a tapped bag the id is undefined and matches nothing, so the last place is taken: 2 of
  // three bags. An empty list gives -1, and indexing with that yields undefined.
  const place = bags.findIndex(({ giftInfo }) => giftInfo.giftBagId === tapped?.giftBagId);
  return place < 0 ? bags.length - 1 : place;
}

/** The bags that are offered for a while. */
@fClass('ActivityPushModule')
export class ActivityPushModule extends ActivityPanelBaseModule<ActivityPushUIGui, OpenData<'ActivityPushModule'>> {
  override guiCls = ActivityPushUIGui;
  override binderCls = ActivityPushBinder;
  override depLogic = ActivityLogic;
  override defData: PanelOptions = { emptyClose: true };

  /**
   * With no live bag the panel is never handed to the base class to show; it logs the case and
   * hides instead.
   */
  override show(layer: UiComponent, data?: OpenData<'ActivityPushModule'>): void {
    const bags = liveBags();
    if (bags.length) return super.show(layer, data);
    mtrace.error('------->>>礼包数据异常####', bags);
    this.hide();
  }

  protected override onShow(): void {
    super.onShow();
    ActivityLogic.instance.onPushGiftsSeen();
    const { giftInfo, fromModule } = this.moduleData ?? {};
    const bags = liveBags();
    // Worked out again with the rule the binder uses, so the report names the bag the player sees
    // first.
    const shown = bags[placeOf(bags, giftInfo)];
    if (shown?.info) this.uploadEvt({ activityId: shown.info.id, uniqueId: shown.giftInfo.giftBagId, fromModule });
  }
}

@fClass('ActivityPushBinder')
class ActivityPushBinder extends FViewBinder<ActivityPushModule> {
  private bags: PushGiftEntry[] = [];
  /**
   * Lets _setShowSelGift skip a tap on the bag already shown.
   */
  private selected: PushGiftEntry | undefined;
  /** The bag whose price was asked to be confirmed last. */
  private asked: PushGiftEntry | undefined;

  override initViews(): void {
    this.guiComp.m_giftList.itemRenderer = (i, tab) => this.itemGiftListRender(i, tab);
  }

  override addEvents(): void {
    this.guiComp.m_rechargeBtn.onClick(() => this._onClickPay());
    this.guiComp.m_giftList.onClickItem(i => this._setShowSelGift(i));
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_PUSH_UPDATE, () => this._refreshList());
  }

  override update(): void {
    this._refreshList(this.moduleData?.giftInfo);
  }

  private _refreshList(tapped?: PushGiftBagInfo): void {
    const { m_giftList, m_flagList } = this.guiComp;
    // Cleared so that _setShowSelGift draws again even when the same entry comes back; otherwise
    // it would stop at its own check.
    this.selected = undefined;
    this.bags = liveBags();
    const { length } = this.bags;
    // A price dialog must not outlive its bag, so it is hidden once the bag asked about is no
    // longer live. If none was asked about, nothing matches and the hide call runs too.
    if (!this.bags.some(({ giftInfo }) => giftInfo.giftBagId === this.asked?.giftInfo.giftBagId))
      mmodule.hideModule(ModuleName.ActivityAlertModule);
    // The last bag has gone, so the panel closes before anything is drawn from an empty list.
    if (!length) return this.module.hide();
    fillCentred(m_giftList, length);
    fillCentred(m_flagList, length);
    m_giftList.visible = m_flagList.visible = length > 1;
    // An event or a finished countdown names no bag, so the selection then moves to the last one.
    const place = placeOf(this.bags, tapped);
    this._setShowSelGift(place);
    m_giftList.scrollToView(place);
  }

  private _setShowSelGift(index: number): void {
    const view = this.guiComp;
    const bag = this.bags[index];
    const row = bag && rowOf(bag);
    // Covers an index outside the list and a bag whose row is missing, as well as a repeated tap.
    if (!row || bag === this.selected) return;
    this.selected = bag;
    view.m_giftList.selectedIndex = view.m_flagList.selectedIndex = index;
    view.m_discountLabel.text = `${row.Discount}%`;
    view.m_rechargeBtn.title = yuanText(yuanOf(row));
    view.m_msgLabel.text = ActivityCfg.getActivityTextCfgByTextId(row.ActivityText)?.TextContent ?? '';
    listRewards(view.m_itemList, row.GiftContent);
    mroleUtil.setRoleAni(view.m_role.m_3dIcon, row.Picture, 'RoleCard', this.module);
    // When the time runs out the list is read again, which drops the bag if it is no longer live.
    countDown(view.m_downcounLabel, bag.giftInfo.endTime, `${mtime.EHMS} 后结束`, () => this._refreshList());
  }

  private itemGiftListRender(index: number, tab: CompActPushPageSSelBtnGui): void {
    const pictures = rowOf(this.bags[index]!)?.Banner;
    [tab.m_iconBg, tab.m_iconPeople, tab.m_iconTit].forEach((holder, i) => showPicture(holder, pictures?.[i]));
  }

  /** The order is for the bag whose price was confirmed, even if the selection has moved on meanwhile. */
  private _onClickPay(): void {
    const bag = this.selected;
    const row = bag && rowOf(bag);
    if (!row) return;
    const [num, what] = [yuanOf(row), productOf(row)];
    // Remembered so that _refreshList can tell whether the open dialog still belongs to a live
    // bag.
    this.asked = bag;
    const payCallback = () => {
      // Looks at the bags when the player confirms, not when the dialog opened. If this was the
      // only one, the panel has nothing else to offer and closes before the order is placed.
      if (this.bags.length === 1) this.module.hide();
      ActivityLogic.instance.payOrder(bag.info!.id, bag.giftInfo.giftBagId, num, what, true);
    };
    mmodule.showGuiModule(ModuleName.ActivityAlertModule, { num, what, payCallback });
  }
}
