/*
 * Shows the tabs of the welfare screen and keeps at most one page open over it. The framework's
 * update loads the visible tabs, then onShow picks the tab of the wanted page; a click on a tab
 * takes the same path through onPageStateChange. The selected page and index are the shared state:
 * drawTab reads the index, and hidePage clears both when the page changes or the screen goes.
 */
import { fClass, FViewBinder, mmodule, type OpenData } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ActiviyEvent } from '#src/game/features/activity/ActiviyEvent';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { setRed } from '#src/game/widgets/setRed';
import { yesNo } from '#src/game/widgets/yesNo';
import { type WelfareListItemGui, WelfareMainUIGui } from '#src/gen/gui/Welfare';
import { mWelfareConst } from '../WelfareConst';
import { WelfareLogic } from '../WelfareLogic';

const SELECTED_LIGHT = 'Ani/shanghao/ui_mrtm';

/** The tabs of the recharge rewards. Each page is a panel of its own, opened over this screen. */
@fClass('WelfareMainModule')
export class WelfareMainModule extends CompFullUIBase<WelfareMainUIGui, OpenData<'WelfareMainModule'>> {
  override guiCls = WelfareMainUIGui;
  override binderCls = WelfareMainBinder;
  override langKey = mWelfareConst.LANG_KEY;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true, showChatBtn: false };
}

@fClass('WelfareMainBinder')
class WelfareMainBinder extends FViewBinder<WelfareMainModule> {
  private _welfareCfg: Row<'welfare_total'>[] = [];
  private _curSelPage?: string;
  /**
   * -1 matches no row, so no tab is drawn as selected.
   */
  private _curSelIndex = -1;

  override initViews(): void {
    const { m_list } = this.guiComp;
    m_list.itemRenderer = (i, tab) => this.drawTab(tab, i);
    m_list.setVirtual();
  }

  override addEvents(): void {
    this.guiComp.m_list.onClickItem(i => this.onPageStateChange(i));
    this.listen(ActivityLogic.instance, ActiviyEvent.ACTIVITY_RED_POINT_UPDATE, this.onRedPointUpdate);
  }

  override update(): void {
    this._welfareCfg = WelfareLogic.instance.getVisibleTabs();
    this.guiComp.m_list.numItems = this._welfareCfg.length;
  }

  override onShow(): void {
    const { page } = this.moduleData;
    // Reads the tabs that update has filled, so update has to run first.
    const index = this._welfareCfg.findIndex(({ ActivityID }) => mWelfareConst.WELFARE_CONFIG[ActivityID] === page);
    // An unknown or absent page gives -1, which becomes 0, the first tab. With no tabs at all
    // nothing opens.
    if (this._welfareCfg.length) this.onPageStateChange(Math.max(0, index));
  }

  override onHide(): void {
    this.hidePage();
  }

  private hidePage(): void {
    if (this._curSelPage) mmodule.hideModule(this._curSelPage);
    // Must be cleared on hiding: onPageStateChange ignores the current page, so the same page
    // could not be opened next time.
    this._curSelPage = undefined;
    this._curSelIndex = -1;
  }

  private onPageStateChange(index: number): void {
    const { ActivityID } = this._welfareCfg[index]!;
    const activityInfo = ActivityLogic.instance.getActivityBusinessID(ActivityID);
    const page = mWelfareConst.WELFARE_CONFIG[ActivityID];
    // Checked before hidePage, so a tab without a running activity or a page leaves the present
    // page open, and a second click on the selected tab does nothing.
    if (!activityInfo || !page || page === this._curSelPage) return;
    this.hidePage();
    this._curSelPage = page;
    this._curSelIndex = index;
    mmodule.showGuiModule(page, { activityInfo });
    // Comes after the index is set, as drawTab compares each row with it.
    this.guiComp.m_list.refresh();
  }

  private onRedPointUpdate(): void {
    this.guiComp.m_list.refresh();
  }

  private drawTab(tab: WelfareListItemGui, index: number): void {
    const { m_btnComp, m_sp3d1, m_sp3d2 } = tab;
    const row = this._welfareCfg[index]!;
    const selected = index === this._curSelIndex;
    tab.m_isSelect.selectedPage = yesNo(selected);
    m_btnComp.icon = `ui://Icon/${row.Button[selected ? 0 : 1]}`;
    setRed(m_btnComp, WelfareLogic.instance.isTabRed(row));
    // Set in both cases, because a virtual list reuses its widgets and a tab may still carry the
    // lights of another row.
    m_sp3d1.visible = m_sp3d2.visible = selected;
    if (!selected) return;
    mspineUtil.setSpine(BundleName.Common, SELECTED_LIGHT, m_sp3d1, 'play2');
    mspineUtil.setSpine(BundleName.Common, SELECTED_LIGHT, m_sp3d2, 'play1');
  }
}
