/*
 * Shows the opening sales that share one business id as tabs, with the packs of the chosen sale
 * below. The chosen activityId is the state that matters: showActivityInfo derives the tabs, the
 * config row and the packs from it, then fills both lists. Opening and tab clicks set the id
 * through onClickActivityItem, while update events call showActivityInfo alone and so leave the
 * choice as it is.
 */
import { countDown, daysOrClock, fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { followGoods } from '#src/game/features/bag/followGoods';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import {
  type ActivityGiftOpenServerItemGui,
  ActivityGiftOpenServerUIGui,
  type ActivitySaleTabGui,
} from '#src/gen/gui/Activity';
import type { ActivityInfo } from '#src/gen/messages';
import { ActivityCfg } from '../ActivityCfg';
import { mactivityConst } from '../ActivityConst';
import { ActivityLogic } from '../ActivityLogic';
import { ActiviyEvent } from '../ActiviyEvent';
import { drawFestivalPack, type FestivalPack, festivalPacks, festivalEnd } from './festivalPacks';
import { iconUrl, showDailyBox, showIcon, showPicture } from '#src/game/bases/offerViews';
import { inPlace } from '#src/game/widgets/lists/inPlace';
import { setRed } from '#src/game/widgets/setRed';

/** All opening sales, laid over the mall, which closes it. */
@fClass('ActGiftOpenServerModule')
export class ActGiftOpenServerModule extends CompPanelUIBase<
  ActivityGiftOpenServerUIGui,
  OpenData<'ActGiftOpenServerModule'>
> {
  override hostNames = [ModuleName.ActivitySpecialMallModule];
  override guiCls = ActivityGiftOpenServerUIGui;
  /**
   * The class stands further down the file; it is read when a module is created, by which time it
   * is defined.
   */
  override binderCls = ActGiftOpenServerBinder;
  override depLogic = ActivityLogic;
  override langKey = mactivityConst.LANG_KEY;
  override defData: PanelOptions = { showMask: false, opaque: false };
}

@fClass('ActGiftOpenServerBinder')
class ActGiftOpenServerBinder extends FViewBinder<ActGiftOpenServerModule> {
  /**
   * Id of the sale on show. It has to be set before showActivityInfo runs, as the tabs compare
   * themselves with it.
   */
  private activityId = 0;
  private tabs: ActivityInfo[] = [];
  private packs: FestivalPack[] = [];
  /**
   * Config of the sale on show, or null when there is none, which is why its readers use optional
   * access.
   */
  private row: Row<'business_config'> | null = null;

  override initViews(): void {
    const { m_listActivity, m_listGift } = this.guiComp;
    m_listActivity.itemRenderer = (i, tab) => this.drawTab(this.tabs[i]!, tab);
    // Renderers and click handlers take their entry by index, so the arrays must be replaced
    // before the lists are given their new counts.
    m_listGift.itemRenderer = (i, cell) => this.giftItemRender(this.packs[i]!, cell);
    m_listGift.setVirtual();
  }

  override addEvents(): void {
    const { ACTIVITY_FESTIVAL_GIFT_UPDATE, ACTIVITY_RED_POINT_UPDATE } = ActiviyEvent;
    this.guiComp.m_listActivity.onClickItem(i => this.onClickActivityItem(this.tabs[i]!.id));
    // The row is read at the click, so the help belongs to the sale then on show. A declaration
    // 'a|b' becomes two paragraphs, and a missing row gives an empty list.
    this.guiComp.m_helperBtn.onClick(() =>
      mmodule.showGuiModule(ModuleName.CompHelperModule, { contentArr: this.row?.ActivityDeclare.split('|') ?? [] }),
    );
    // Either event rebuilds the whole view, since both the packs and the dots on the tabs may have
    // changed.
    this.listen(
      ActivityLogic.instance,
      [ACTIVITY_FESTIVAL_GIFT_UPDATE, ACTIVITY_RED_POINT_UPDATE],
      this.showActivityInfo,
    );
    // Only the cells are redrawn here; tabs, packs and countdown stay as they are.
    followGoods(this, () => this.guiComp.m_listGift.refresh());
  }

  override update(): void {
    const { m_loaderBanner, m_loaderTittle } = this.guiComp;
    const { activityId, dataCfg } = this.moduleData;
    this.onClickActivityItem(activityId);
    // The banner and the title come from the data the module was opened with, so changing tabs
    // leaves them alone.
    showPicture(m_loaderBanner, dataCfg.Banner[0]);
    showPicture(m_loaderTittle, dataCfg.Banner[1]);
  }

  private onClickActivityItem(activityId: number): void {
    this.activityId = activityId;
    // Resets the pack list for the newly chosen sale; refreshes by event do not pass here.
    this.guiComp.m_listGift.reset();
    this.showActivityInfo();
  }

  private showActivityInfo(): void {
    const view = this.guiComp;
    const activity = ActivityLogic.instance.getActivityInfoById(this.activityId);
    // When the sale can no longer be found, the view keeps what it last showed.
    if (!activity) return;
    // Includes the chosen sale itself, as the tabs are gathered by its own business id.
    this.tabs = ActivityLogic.instance.getActivityArrayByBusinessId(activity.businessID);
    this.row = ActivityCfg.getActivityCfg(activity.businessID, activity.batch);
    // Keyed by GiftID, and the returned array is the one the renderer reads.
    this.packs = inPlace(view.m_listGift, festivalPacks(activity), ({ row }) => row.GiftID);
    view.m_listActivity.numItems = this.tabs.length;
    view.m_listGift.numItems = this.packs.length;
    view.m_lblActivityTimeTip.text = this.mLang.OVER_BY_DAY_TIP;
    showPicture(view.m_loaderTag, this.row?.ShowIcon);
    showDailyBox(view.m_giftItem, activity, activity.batch);
    countDown(view.m_lblActivityTime, festivalEnd(activity), daysOrClock);
  }

  private drawTab(sale: ActivityInfo, tab: ActivitySaleTabGui): void {
    // Decides both pictures of the tab: for batch 3 the name is Sale_3_on when chosen and Sale_3
    // otherwise.
    const isShown = sale.id === this.activityId;
    tab.icon = iconUrl(isShown ? 'T_tab_kaifu1' : 'T_tab_kaifu2');
    // An empty dailyGiftList is enough for a dot, even when the sale carries no hint of its own.
    setRed(tab, sale.hint || !sale.dailyGiftList.length);
    showIcon(tab.m_saleName, `Sale_${sale.batch}${isShown ? '_on' : ''}`);
  }

  private giftItemRender(pack: FestivalPack, cell: ActivityGiftOpenServerItemGui): void {
    // The shared drawing gets the chosen sale's id along with the pack; the mark is added here, as
    // this screen has its own loader for it.
    drawFestivalPack(cell, this.activityId, pack);
    showPicture(cell.m_loaderRecommend, pack.row.Mark);
  }
}
