/*
 * Asks whether a hero's skill tree is to be reset, and shows what comes back and what the reset
 * costs. The binder gathers the numbers, the refund from the skill logic and the price from a
 * global setting, and hands them to ResetSheet. The sheet draws them and handles the buttons, so
 * it must exist before the first beforeShow.
 */
import { fClass, FViewBinder, type OpenData } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { toNumbers } from '#src/game/config/ItemNum';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { CompPanelUIBase } from '#src/game/shell/CompPanelUIBase';
import { KnightResetSkillTreeUIGui } from '#src/gen/gui/Knight';
import { mknightConst } from '../../KnightConst';
import { ResetSheet } from './ResetSheet';

const EXPLANATION = 2;

/** Takes back what a hero's skills have cost. */
@fClass('KnightResetSkillTreeModule')
export class KnightResetSkillTreeModule extends CompPanelUIBase<
  KnightResetSkillTreeUIGui,
  OpenData<'KnightResetSkillTreeModule'>
> {
  override guiCls = KnightResetSkillTreeUIGui;
  override binderCls = KnightResetSkillTreeBinder;
  override depLogic = KnightSkillLogic;
}

@fClass('KnightResetSkillTreeBinder')
class KnightResetSkillTreeBinder extends FViewBinder<KnightResetSkillTreeModule> {
  private sheet!: ResetSheet;

  override initViews(): void {
    this.sheet = new ResetSheet(this.module, EXPLANATION);
  }

  override beforeShow(): void {
    const price = String(CommonCfg.getGlobalId(GLOBAL_ID.SKILL_TREE_RESET_COST)?.Value[0]);
    // The first number is the item and the second its count. Either one counts as 0 when the text
    // has too few numbers, and a count of 0 makes the sheet hide the price.
    const [itemId = 0, num = 0] = toNumbers(price);
    const refund = KnightSkillLogic.instance.getAllSkillLevelCost(this.moduleData.roleUId);
    this.sheet.draw(mknightConst.KNIGHT_RESET_TYPE.SKILL, refund, { itemId, num });
  }

  override onBeVisible(): void {
    // The payable amount may have changed while the screen was covered, so refund and price are
    // drawn again.
    this.beforeShow();
  }
}
