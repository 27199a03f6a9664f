/*
 * Sends one analytics event for a step of a skill, made from the hero's present id and level, the
 * items chosen and, if given, the skill's state after the step.
 */
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { muploadEvent } from '#src/game/shell/analytics/UploadEvent';
import type { ItemAttrInfo, SkillInfo } from '#src/gen/messages';
import type { SkillPlace } from '../SkillConst';

/** The analytics event of a step of a skill, with the items chosen for it. */
export function reportSkill(
  { roleUId, skillId }: SkillPlace,
  oper: keyof typeof muploadEvent.SKILL,
  items: readonly ItemAttrInfo[],
  after?: SkillInfo,
): void {
  // The hero must be among the player's own, as a missing record would throw here.
  const { roleId, level } = muser.myData.getRoleInfoByRoleUId(roleUId)!;
  // Two parallel lists in the same order: 2 of item 101 and 5 of item 102 give 101|102 and 2|5.
  const [ids, nums] = [items.map(item => item.itemId).join('|'), items.map(item => item.itemNum).join('|')];
  mthinkUtil.skill(
    String(skillId),
    muploadEvent.SKILL[oper],
    ids,
    nums,
    String(roleId),
    level,
    after?.level,
    after?.breakLvl,
  );
}
