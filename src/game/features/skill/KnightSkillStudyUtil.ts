/*
 * Decides whether a hero can study a skill now, and whether a grid or skill is waiting for
 * attention. The study check joins the tree's configuration, the open slots and grids from
 * KnightSkillSlotGridUtil, the hero's level and the bag.
 */
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { muser } from '#src/game/player/UserData';
import { KnightSkillCfg } from './KnightSkillCfg';
import { KnightSkillLogic } from './KnightSkillLogic';
import { KnightSkillSlotGridUtil } from './KnightSkillSlotGridUtil';

export const KnightSkillStudyUtil = {
  checkSkillStudyCostEnough: (skillId: number): boolean =>
    BagLogic.instance.checkCfgCostEnough(KnightSkillCfg.getSkillCfg(skillId)?.Cost ?? []),

  // The order matters: checkTreeUnlock is true only for a hero that the player owns, which is what
  // allows the `!` on the role info after it. Moving the level test ahead of it could throw.
  checkSkillCanStudy(roleUId: string, treeId: number, skillId: number): boolean {
    if (KnightSkillLogic.instance.hasStudyedSkill(roleUId, skillId)) return false;
    const row = KnightSkillCfg.getSkillTreeMap(treeId).skillMap[skillId];
    return (
      !!row &&
      KnightSkillSlotGridUtil.checkTreeUnlock(roleUId, treeId) &&
      KnightSkillSlotGridUtil.checkGridUnlock(roleUId, treeId, row.SkillGrid) &&
      muser.myData.getRoleInfoByRoleUId(roleUId)!.level >= row.RoleLevel &&
      this.checkSkillStudyCostEnough(skillId)
    );
  },

  // Finds the tree from the skill itself. A skill that belongs to no tree of the hero can't be
  // studied this way.
  checkSkillCanStudyBySkillId(roleUId: string, skillId: number): boolean {
    const tree = KnightSkillCfg.getSkillTreeMapByRoleUIdSkillId(roleUId, skillId);
    return !!tree && this.checkSkillCanStudy(roleUId, tree.treeId, skillId);
  },

  // Narrower than checkGridUnlock, which also accepts studied grids. False while the tree has no
  // record.
  checkGridIsUnlockNotStudy: (roleUId: string, treeId: number, gridId: number): boolean =>
    !!KnightSkillLogic.instance.getRoleSkill(roleUId).treeInfoDict[treeId]?.emptyGridMap.has(gridId),

  checkIsNewSkill: (roleUId: string, skillId: number): boolean =>
    !!KnightSkillLogic.instance.getRoleSkill(roleUId).skillNew[skillId],
};
