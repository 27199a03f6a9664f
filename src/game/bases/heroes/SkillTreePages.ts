/*
 * Shows a hero's skill trees behind a row of tabs, with one canvas that is redrawn when the tab or
 * the hero changes. Subclasses say which tabs are open, supply the progress of a tree and handle
 * taps on its grids. The page must have been built through initUI before showRole is called,
 * because the view and the canvas are created there. Both showRole and a tap on an open tab end in
 * showTree, which keeps the tab row and the canvas together.
 */
import { mmodule, mtrace } from '#src/framework';
import { SkillTreeMainUIGui, type SkillTreeSlotBtnGui } from '#src/gen/gui/Knight';
import { BundleName } from '#src/game/config/BundleName';
import type { Row } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';
import { KnightSkillCfg, type SkillTreeGridNode } from '#src/game/features/skill/KnightSkillCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import { SharedPage } from './SharedPage';
import { SkillTreeCanvas, type TreeProgress, UNLOCK_EFFECT } from './SkillTreeCanvas';

/** Of the skill slots 2 to 4. */
const TAB_TITLES = ['壹', '贰', '叁'];
const TAB_ICON = { NORMAL: 'ui://Common/T_yj_pmh_btn2', SELECTED: 'ui://Common/T_yj_pmh_btn1' };

/** A hero's skill trees, one to a tab. */
export abstract class SkillTreePages extends SharedPage<SkillTreeMainUIGui> {
  protected canvas!: SkillTreeCanvas;
  /** By tab. */
  protected treeIds: readonly number[] = [];
  protected selected = 0;

  constructor() {
    super(SkillTreeMainUIGui);
  }

  /**
   * Called from showRole and while tabs are drawn, so a subclass must have switched to the new
   * hero before it calls showRole.
   */
  protected abstract isOpen(index: number): boolean;
  protected abstract progressOf(treeId: number): TreeProgress;
  protected abstract onClickGrid(node: SkillTreeGridNode): void;

  protected initViews(): void {
    const { m_skillCtx, m_listSlot, m_btnHelp, m_3dLoadAni } = this.gui;
    this.canvas = new SkillTreeCanvas(m_skillCtx, node => this.onClickGrid(node));
    m_listSlot.itemRenderer = (i, tab) => this.drawTab(i, tab);
    m_listSlot.onClickItem(i => this.selectTab(i));
    m_btnHelp.onClick(() => mmodule.showGuiModule(ModuleName.SkillTreeDescModule));
    mspineUtil.setSpine(BundleName.Knight, UNLOCK_EFFECT, m_3dLoadAni, 'play2');
  }

  /** Stays on the selected tab if this hero has it open. */
  protected showRole({ RoleName, SkillTree }: Row<'role'>): void {
    this.gui.m_title.text = RoleName;
    // Each tree needs a tab title, so one to three trees are accepted.
    if (!SkillTree.length || SkillTree.length > TAB_TITLES.length)
      return mtrace.error('skillTree length error!!!!', SkillTree);
    // Must be set before showTree, which looks up the tree's id here.
    this.treeIds = SkillTree;
    this.gui.m_listSlot.numItems = SkillTree.length;
    // Even a closed first tree is drawn, all locked: the page must not keep the tree of the hero before.
    this.showTree(this.selected < SkillTree.length && this.isOpen(this.selected) ? this.selected : 0);
  }

  protected drawTab(index: number, tab: SkillTreeSlotBtnGui): void {
    tab.title = TAB_TITLES[index]!;
    tab.icon = index === this.selected ? TAB_ICON.SELECTED : TAB_ICON.NORMAL;
    // Keeps the normal picture even on the selected tab.
    tab.m_blockIcon.src = TAB_ICON.NORMAL;
    tab.m_isDefUnlock.selectedPage = yesNo(this.isOpen(index));
  }

  private selectTab(index: number): void {
    if (this.isOpen(index)) return this.showTree(index);
    mtrace.warn('slot not unlock!!!');
    // Puts the list's selection back on the tab whose tree is still drawn.
    this.gui.m_listSlot.selectedIndex = this.selected;
  }

  private showTree(index: number): void {
    const treeId = this.treeIds[index]!;
    // Set before the refresh, because drawTab compares against it to pick the tab's picture.
    this.gui.m_listSlot.selectedIndex = this.selected = index;
    this.gui.m_listSlot.refresh();
    this.canvas.draw(KnightSkillCfg.getSkillTreeMap(treeId), this.progressOf(treeId));
  }
}
