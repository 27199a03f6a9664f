/*
 * Presents the first skill of the tree that a hero's new stage has opened. The panel is given only
 * the hero's roleUId; the binder reads the present stage from the user data, finds the slot for
 * it, then that slot's tree, and draws the tree's start skill.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { drawNamedSkill } from '#src/game/bases/heroes/drawNamedSkill';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { muser } from '#src/game/player/UserData';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { KnightSkillSlotUpSuccUIGui } from '#src/gen/gui/Knight';
import { KnightSkillCfg } from '../../KnightSkillCfg';

/** A higher stage has opened a tree: its first skill. */
@fClass('SkillSlotUpSuccModule')
export class SkillSlotUpSuccModule extends CompPanelUIBase<
  KnightSkillSlotUpSuccUIGui,
  OpenData<'SkillSlotUpSuccModule'>
> {
  override guiCls = KnightSkillSlotUpSuccUIGui;
  override binderCls = SkillSlotUpSuccBinder;
  override isMoment = true;
  override depLogic = KnightDetailLogic;
  override defData: PanelOptions = { emptyClose: true, bgAlpha: 0.85 };
}

@fClass('SkillSlotUpSuccBinder')
class SkillSlotUpSuccBinder extends FViewBinder<SkillSlotUpSuccModule> {
  override beforeShow(): void {
    const { roleId, breakLv } = muser.myData.getRoleInfoByRoleUId(this.moduleData.roleUId)!;
    // A stage need not open a slot, and a slot need not yield a tree; in either case nothing is
    // drawn. The hero's data must already hold the new breakLv when the panel is shown.
    const slot = KnightSkillCfg.getSlotUnlockLayer(breakLv);
    const tree = slot && KnightSkillCfg.getSkillTreeMapBySlotId(roleId, slot.SlotID);
    if (tree) drawNamedSkill(this.guiComp.m_itemSlotSkill, KnightSkillCfg.getSkillCfg(tree.startSkillId)!);
  }
}
