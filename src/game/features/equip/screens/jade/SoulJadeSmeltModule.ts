/*
 * Hosts the furnace screen, which switches between smelting jades and resetting one. Both modes
 * are built on the same view and share one item list, so the binder forwards its drawing and
 * clicks to whichever mode the view's page names. The binder also keeps the type filter and passes
 * it to the mode on each change. A switch of page clears filter and selection, while a reply from
 * the server clears only the selection.
 */
import { fClass, FViewBinder } from '#src/framework';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { CompFullUIBase, type FullScreenOptions } from '#src/game/shell/CompFullUIBase';
import { mspriteUtil } from '#src/game/widgets/SpriteUtil';
import { KnightSoulJadeSmeltUIGui } from '#src/gen/gui/Knight';
import { ANY_TYPE, JADE_HELP } from '../../KnightSoulJadeConst';
import { KnightSoulJadeLogic } from '../../KnightSoulJadeLogic';
import { showJadeHelp } from './jadeDrawing';
import { SoulJadeResetMode } from './SoulJadeResetMode';
import { SoulJadeSmeltMode } from './SoulJadeSmeltMode';

const { SMELT, RESET_BAG, RESET_DRESS } = mknightEvent.KNIGHT_SOUL_JADE_EVENT;
/**
 * In tab order: the tab index picks the entry, page is the name set on the view, and title is the
 * key of its text.
 */
const PAGES = [
  { page: 'smelt', title: 'PAGE_SMELT' },
  { page: 'reset', title: 'PAGE_RESET' },
] as const;
/** By the type that the button lets through. */
const TYPE_PICTURES = ['X_ty_qun', 'X_ty_jin', 'X_ty_mu', 'X_ty_shui', 'X_ty_huo', 'X_ty_tu', 'X_ty_ling'];

/** The furnace: melts spare jades down, or takes one back to its first level. */
@fClass('SoulJadeSmeltModule')
export class SoulJadeSmeltModule extends CompFullUIBase<KnightSoulJadeSmeltUIGui> {
  override guiCls = KnightSoulJadeSmeltUIGui;
  override binderCls = SoulJadeSmeltBinder;
  override depLogic = KnightSoulJadeLogic;
  override langKey = 'KNIGHT' as const;
  override defData: FullScreenOptions = { showBack: true, showLobbyTop: true, notShowHead: true };
}

@fClass('SoulJadeSmeltBinder')
class SoulJadeSmeltBinder extends FViewBinder<SoulJadeSmeltModule> {
  private smelt!: SoulJadeSmeltMode;
  private reset!: SoulJadeResetMode;
  private type = ANY_TYPE;

  /**
   * The view's page is the sole record of the current mode, so no separate flag can drift from it.
   */
  private get isSmelting(): boolean {
    return this.guiComp.m_pageType.selectedPage === 'smelt';
  }
  private get mode(): SoulJadeSmeltMode | SoulJadeResetMode {
    return this.isSmelting ? this.smelt : this.reset;
  }

  override initViews(): void {
    const { m_list_ItemInfo, m_listBtnPage, m_listBtnSoulJadeType } = this.guiComp;
    this.smelt = new SoulJadeSmeltMode(this.guiComp);
    this.reset = new SoulJadeResetMode(this.guiComp);
    // The mode is looked up for each cell, so this one renderer serves both pages.
    m_list_ItemInfo.itemRenderer = (i, cell) => this.mode.drawCell(i, cell);
    m_list_ItemInfo.setVirtual();
    m_listBtnPage.itemRenderer = (i, tab) => (tab.title = this.mLang.SOUL_JADE[PAGES[i]!.title]);
    m_listBtnSoulJadeType.itemRenderer = (i, button) =>
      mspriteUtil.setSpriteFrameFromPkg(PkgBundleName.Knight, TYPE_PICTURES[i]!, button.m_iconBg);
    m_listBtnSoulJadeType.numItems = TYPE_PICTURES.length;
  }

  override updateLang(): void {
    const { SMELT_TIP, SMELT_TIP2 } = this.mLang.SOUL_JADE;
    this.guiComp.m_richTip.text = SMELT_TIP + SMELT_TIP2;
    // Setting the count redraws the tabs, whose titles come from the language texts.
    this.guiComp.m_listBtnPage.numItems = PAGES.length;
  }

  override addEvents(): void {
    const { m_list_ItemInfo, m_listBtnPage, m_listBtnSoulJadeType, m_btnHelp } = this.guiComp;
    m_list_ItemInfo.onClickItem(i => this.mode.onClickCell(i));
    m_listBtnPage.onClickItem(i => this.showPage(i));
    // The button index is used directly as the type, so the order of TYPE_PICTURES matters. This
    // path keeps the mode's selection.
    m_listBtnSoulJadeType.onClickItem(type => {
      this.type = type;
      m_list_ItemInfo.reset();
      if (this.isSmelting) this.smelt.updateSmeltInfoByType(type);
      else this.reset.updateResetInfoByType(type);
    });
    m_btnHelp.onClick(() => showJadeHelp(this.isSmelting ? JADE_HELP.SMELT : JADE_HELP.RESET));
    // After a smelt or a reset the old selection may name jades that are gone or changed, so it is
    // dropped, while the type filter stays.
    this.listen(KnightSoulJadeLogic.instance, [SMELT, RESET_BAG, RESET_DRESS], () => this.showModeInfo(false));
  }

  override update(): void {
    this.showPage(0);
  }

  /**
   * Redraws the reset page from the jades and selection it already has; neither is fetched again.
   */
  override onBeVisible(): void {
    if (!this.isSmelting) this.reset.refreshListInfo();
  }

  /**
   * The page has to be set before showModeInfo, which reads it to decide which mode to fill.
   */
  private showPage(index: number): void {
    const { m_pageType, m_listBtnPage, m_list_ItemInfo } = this.guiComp;
    m_list_ItemInfo.reset();
    m_listBtnPage.selectedIndex = index;
    m_pageType.selectedPage = PAGES[index]!.page;
    this.showModeInfo();
  }

  /**
   * Restarts the current mode with an empty selection. By default the filter goes back to all
   * types; passing false keeps the one in use.
   */
  private showModeInfo(allTypes = true): void {
    if (allTypes) this.type = ANY_TYPE;
    this.guiComp.m_listBtnSoulJadeType.selectedIndex = this.type;
    if (this.isSmelting) this.smelt.showSmeltInfo(this.type);
    else this.reset.showRestInfo(this.type);
  }
}
