/*
 * Fills the shared skill tree pages with one hero's trees, one tab for each slot from SLOT_2 on.
 * The base class does the drawing and calls back into isOpen, drawTab and progressOf, which answer
 * from the hero's data. First updateByRole must name the hero, since those answers depend on
 * roleUId. Events then either play an unlock or redraw the canvas and the tabs, and a tap on a
 * grid sends an unlock request or opens a panel.
 */
import { fClass, mlang, mmodule } from '#src/framework';
import type { TreeProgress } from '#src/game/bases/heroes/SkillTreeCanvas';
import { SkillTreePages } from '#src/game/bases/heroes/SkillTreePages';
import { ModuleName } from '#src/game/config/ModuleName';
import type { TreeSkillChange } from '#src/game/features/knight/KnightEvent';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import type { SkillTreePage } from '#src/game/features/knight/KnightPages';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { setRed } from '#src/game/widgets/setRed';
import type { SkillTreeSlotBtnGui } from '#src/gen/gui/Knight';
import type { UnlockGrideSC } from '#src/gen/messages';
import type { UiEvent } from '#src/uikit';
import type { SkillTreeGridNode } from '../../KnightSkillCfg';
import { KnightSkillLogic } from '../../KnightSkillLogic';
import { mknightSkillProto } from '../../KnightSkillProto';
import { KnightSkillRPUtil } from '../../KnightSkillRPUtil';
import { KnightSkillSlotGridUtil } from '../../KnightSkillSlotGridUtil';
import { KnightSkillUIUtil } from '../../KnightSkillUIUtil';
import { mskillConst } from '../../SkillConst';

const { SLOT_2 } = mskillConst.SKILL_SLOT_ID;

/** The hub's page of a hero's skill trees. Events that come before it is built change nothing. */
@fClass('KnightSkillTreeModel')
export class KnightSkillTreeModel extends SkillTreePages implements SkillTreePage {
  private roleId = 0;
  private roleUId = '';

  private get slotId(): number {
    // Tabs count from 0 and slots from SLOT_2, so the first tab stands for SLOT_2 and the second
    // for the number after it.
    return SLOT_2 + this.selected;
  }

  protected override initViews(): void {
    super.initViews();
    this.gui.m_btnReset.onClick(() => this.onClickReset());
    this.gui.m_btnMeridians.onClick(() =>
      mmodule.showGuiModule(ModuleName.MeridiansMainModule, { roleId: this.roleId, roleUId: this.roleUId }),
    );
  }

  /** False while the hero's details are on their way. */
  private get isKnown(): boolean {
    return KnightDetailLogic.instance.hasRoleSkillAndEquipInfo(this.roleUId);
  }

  updateByRole(roleId: number, roleUId: string): void {
    // Both ids are set before anything is drawn, because isKnown and the callbacks of the base
    // class read them.
    this.roleId = roleId;
    this.roleUId = roleUId;
    // Transparent rather than left out: the trees are laid out already and appear when this is
    // called again with the details there.
    this.gui.m_skillCtx.alpha = this.isKnown ? 1 : 0;
    this.showRole(RoleCfg.getRoleCfg(roleId)!);
  }

  // ---- events of the hub's hero ----

  onUnlockGrid({ roleUId, gridId }: UnlockGrideSC): void {
    // Plays the unlock on the one grid instead of redrawing the page.
    if (roleUId === this.roleUId) this.canvas.playUnlock(gridId);
  }

  onUseTreeSkill({ treePos }: TreeSkillChange): void {
    // A skill put to use in another slot's tree changes nothing on the tab that is shown, so there
    // is neither a redraw nor a message.
    if (treePos !== this.slotId) return;
    this.refresh();
    mpopupUtil.toast(mlang.text('KNIGHT').SKILL_TREE.USE_SUCC);
  }

  onSkillStudySucc(): void {
    this.refresh();
  }

  onSkillBreak(): void {
    this.refresh();
  }

  /** All dots, since what one skill has spent is lacking for the others. */
  updateSkillGridRed(): void {
    this.refresh();
  }

  updateGoods(): void {
    this.refresh();
  }

  private refresh(): void {
    // Events can come before updateByRole has named a hero, and there is nothing to look up then.
    if (!this.roleUId) return;
    // The canvas shows the selected tree and the list shows the tabs with their red dots; both
    // depend on the same data, so they are redrawn together.
    this.canvas.refresh();
    this.gui.m_listSlot.refresh();
  }

  // ---- tabs and grids ----

  protected isOpen(index: number, toast = false): boolean {
    const hero = muser.myData.getRoleInfoByRoleUId(this.roleUId)!;
    // The flag toast is passed on so that the same check can serve silently for drawing and with a
    // message for a tap on the lock.
    return KnightSkillSlotGridUtil.checkSlotUnlock(hero, SLOT_2 + index, toast);
  }

  protected override drawTab(index: number, tab: SkillTreeSlotBtnGui): void {
    super.drawTab(index, tab);
    setRed(tab, KnightSkillRPUtil.checkSkillTreeRP(this.roleUId, this.treeIds[index]!));
    // Stopping the event keeps the tap from reaching the tab beneath the lock. The result of
    // isOpen is not used; it is called with toast on for its message.
    tab.m_lock.setClick((event: UiEvent) => {
      event.stop();
      this.isOpen(index, true);
    });
  }

  protected progressOf(treeId: number): TreeProgress {
    // Taken once, so the functions below go on asking about this hero even if the page has moved
    // to another meanwhile.
    const { roleUId } = this;
    return {
      isUnlocked: gridId => KnightSkillSlotGridUtil.checkGridUnlock(roleUId, treeId, gridId),
      isInUse: ({ skillId }) => KnightSkillSlotGridUtil.checkSkillIsUseIng(roleUId, treeId, skillId),
      skillOf: skillId => KnightSkillLogic.instance.getSkillInfo(roleUId, skillId),
      // When a wait shown on the canvas is over, the tabs are redrawn too, since their dots may
      // have changed with it.
      onWaited: () => this.refresh(),
      isRed: gridId => KnightSkillRPUtil.checkSkillTreeGridRP(roleUId, treeId, gridId),
    };
  }

  protected onClickGrid({ gridId, skillId }: SkillTreeGridNode): void {
    const { roleId, roleUId, slotId } = this;
    const logic = KnightSkillLogic.instance;
    if (!logic.getRoleSkill(roleUId).posMap[slotId]) return; // the tree has not arrived yet
    // The order decides what a tap does: a grid that can be unlocked is unlocked first, a skill in
    // its cooldown opens the break panel, and the rest show the skill's details.
    if (KnightSkillSlotGridUtil.checkGridCanUnlock(roleUId, gridId))
      mknightSkillProto.toUnlockTreeGridReq({ roleUId, treePos: slotId, gridId });
    else if (logic.isRoleSkillInCd(roleUId, skillId)) KnightSkillUIUtil.showSkillBreak(roleId, slotId, skillId);
    else KnightSkillUIUtil.showSkillDetail(roleId, slotId, skillId);
  }

  private onClickReset(): void {
    const { roleUId } = this;
    if (!this.isKnown) return;
    // The cost of the levels bought so far tells whether there is something to reset; an empty
    // list gives a message instead of the panel.
    if (KnightSkillLogic.instance.getAllSkillLevelCost(roleUId).length)
      mmodule.showGuiModule(ModuleName.KnightResetSkillTreeModule, { roleUId });
    else mpopupUtil.toast(mlang.text('KNIGHT').SKILL_TREE.NOT_RESET);
  }
}
