// Small things that several skill screens draw alike.
import type { Skeleton } from '#src/engine';
import { BundleName } from '#src/game/config/BundleName';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { KnightSkillBookItemGui, KnightSkillProgressCompGui } from '#src/gen/gui/Knight';
import type { SkillInfo } from '#src/gen/messages';
import type { UiEvent, UiSkeleton } from '#src/uikit';
import { KnightSkillCfg } from '../KnightSkillCfg';
import { KnightSkillLvUtil } from '../KnightSkillLvUtil';
import { mskillConst } from '../SkillConst';

/** The bar is full while a break is due, and at the layer's last level. */
export function drawLevelBar(view: KnightSkillProgressCompGui, skill: SkillInfo): void {
  const isFull = skill.isBreak !== mskillConst.SKILL_IS_BREAK_TYPE.UPGRADE || KnightSkillLvUtil.isAtLayerCap(skill);
  view.m_skillLevel.text = KnightSkillLvUtil.getLevelName(skill);
  view.m_progress.max = isFull ? 1 : KnightSkillCfg.getSkillCurUpGradeNeedExp(skill.skillId, skill.level);
  view.m_progress.value = isFull ? 1 : skill.upgradeExp;
}

/** A stack of which `sel` are chosen. */
export function drawChoice(
  cell: KnightSkillBookItemGui,
  { itemId, num, sel }: { itemId: number; num: number; sel: number },
  onReduce: () => void,
): void {
  mitemUtil.setItemInfo(
    cell.m_btnItem,
    itemId,
    sel ? `${sel}/${num}` : num,
    false,
    false,
    undefined,
    undefined,
    'middle',
  );
  cell.m_btnItem.closeItemPreview();
  cell.m_btnReduce.visible = sel > 0;
  cell.m_btnReduce.setClick((event: UiEvent) => {
    event.stop();
    onReduce();
  });
}

/** Plays one animation of an effect once, and then loops another. */
export function playIntoLoop(
  holder: UiSkeleton,
  path: string,
  [start, idle]: readonly [string, string],
  onLoaded?: (figure: Skeleton) => void,
): void {
  mspineUtil.setSpine(BundleName.Common, path, holder, start, false, onLoaded, 1, null, false, () => {
    holder.content.onComplete = null;
    holder.loop = true;
    holder.animationName = idle;
  });
}
