import { fClass, mmodule, mtrace } from '#src/framework';
import { SkillTreeMainUIGui, type SkillTreeSlotBtnGui } from '#src/gen/gui/Knight';
import type { RoleInfoSC, RoleSkillInfoSC, SkillInfo, SkillTreeInfo } from '#src/gen/messages';
import { SkillTreeCanvas } from '#src/game/bases/SkillTreeCanvas';
import { BundleName } from '#src/game/config/BundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import { SharedPage } from './SharedPage';

/** Of the skill slots 2 to 4. */
const TAB_TITLES = ['壹', '贰', '叁'];
const TAB_ICON = { NORMAL: 'ui://Common/T_yj_pmh_btn2', SELECTED: 'ui://Common/T_yj_pmh_btn1' };

/** The skill trees of another player's hero. */
@fClass('ShareSkillTreeModel')
export class ShareSkillTreeModel extends SharedPage<SkillTreeMainUIGui> {
  private canvas!: SkillTreeCanvas;
  /** By tab. */
  private treeIds: readonly number[] = [];
  private trees = new Map<number, SkillTreeInfo>();
  private learned = new Map<number, SkillInfo>();
  private selected = 0;

  constructor() {
    super(SkillTreeMainUIGui);
  }

  protected initViews(): void {
    const { m_skillCtx, m_listSlot, m_btnReset, m_btnHelp, m_3dLoadAni } = this.gui;
    this.canvas = new SkillTreeCanvas(m_skillCtx, ({ skillId }) => this.showSkill(skillId));
    m_listSlot.itemRenderer = (i, tab) => this.drawTab(i, tab);
    m_listSlot.onClickItem(i => this.selectTab(i));
    m_btnReset.visible = false;
    m_btnHelp.onClick(() => mmodule.showGuiModule(ModuleName.SkillTreeDescModule));
    mspineUtil.setSpine(BundleName.Knight, 'Ani/Tree/Unlock/jinengjiesuo', m_3dLoadAni, 'play2');
  }

  updateByRole(hero: RoleInfoSC, { skillTreeList }: RoleSkillInfoSC): void {
    const role = RoleCfg.getRole(hero.roleId);
    if (!role) return;
    this.trees = new Map(skillTreeList.map(tree => [tree.skillTreeId, tree]));
    this.learned = new Map(
      skillTreeList.flatMap(tree => Object.values(tree.treeMap)).map(skill => [skill.skillId, skill]),
    );
    this.gui.m_title.text = role.RoleName;
    if (!role.SkillTree.length || role.SkillTree.length > TAB_TITLES.length)
      return mtrace.error('skillTree length error!!!!');
    this.treeIds = role.SkillTree;
    this.gui.m_listSlot.numItems = this.treeIds.length;
    // Even a closed first tree is drawn, all locked: the page must not keep the tree of the hero before.
    this.showTree(this.isOpen(this.selected) ? this.selected : 0);
  }

  private isOpen(index: number): boolean {
    return this.trees.has(this.treeIds[index] ?? 0);
  }

  private drawTab(index: number, tab: SkillTreeSlotBtnGui): void {
    tab.title = TAB_TITLES[index]!;
    tab.icon = index === this.selected ? TAB_ICON.SELECTED : TAB_ICON.NORMAL;
    tab.m_blockIcon.src = TAB_ICON.NORMAL;
    tab.m_isDefUnlock.selectedPage = this.isOpen(index) ? 'yes' : 'no';
  }

  private selectTab(index: number): void {
    if (this.isOpen(index)) return this.showTree(index);
    mtrace.warn('slot not unlock!!!');
    this.gui.m_listSlot.selectedIndex = this.selected;
  }

  private showTree(index: number): void {
    const treeId = this.treeIds[index]!;
    this.gui.m_listSlot.selectedIndex = this.selected = index;
    this.gui.m_listSlot.refresh();
    this.canvas.draw(KnightSkillCfg.getSkillTreeMap(treeId), { tree: this.trees.get(treeId), learned: this.learned });
  }

  private showSkill(cfgId: number): void {
    const skill = this.learned.get(cfgId);
    mmodule.showGuiModule(ModuleName.ShareSkillModule, {
      info: { cfgId, lv: skill?.level || 1, breakLv: skill?.breakLvl || 1 },
    });
  }
}
