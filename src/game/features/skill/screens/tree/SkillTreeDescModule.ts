/*
 * Shows a fixed help text about skill trees, looked up by its id in the config and set once when
 * the views are made, since it depends on no hero or skill.
 */
import { fClass } from '#src/framework';
import { CompPanelUIBase, type PanelOptions } from '#src/game/shell/CompPanelUIBase';
import { SkillTreeDescUIGui } from '#src/gen/gui/Knight';
import { KnightSkillCfg } from '../../KnightSkillCfg';
import { mskillConst } from '../../SkillConst';

/** The help of the skill trees. */
@fClass('SkillTreeDescModule')
export class SkillTreeDescModule extends CompPanelUIBase<SkillTreeDescUIGui> {
  override guiCls = SkillTreeDescUIGui;
  override defData: PanelOptions = { emptyClose: true };

  protected override initViews(): void {
    this.guiComp.m_lblDesc.text = KnightSkillCfg.getSkillTreeText(mskillConst.SKILL_TREE_TEXT_ID.HELP);
  }
}
