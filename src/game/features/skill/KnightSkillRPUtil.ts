/*
 * Decides where the skill pages show a red dot, from the single skill up to the whole hero. Each
 * level asks the one below it and stops at the first hit: hero, trees, grids, then the skill's own
 * checks for study, level and break. Nothing is stored, so a dot reflects the state at the moment
 * of the call.
 */
import { pageRedPoints } from '#src/game/features/knight/KnightPages';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { KnightSkillBreakUtil } from './KnightSkillBreakUtil';
import { KnightSkillCfg } from './KnightSkillCfg';
import { KnightSkillLvUtil } from './KnightSkillLvUtil';
import { KnightSkillSlotGridUtil } from './KnightSkillSlotGridUtil';
import { KnightSkillStudyUtil } from './KnightSkillStudyUtil';

/** Red dots of a skill, a grid, a tree and a hero. */
export const KnightSkillRPUtil = {
  checkKnightSkillRP: (roleUId: string, skillId: number): boolean =>
    KnightSkillStudyUtil.checkIsNewSkill(roleUId, skillId) ||
    KnightSkillStudyUtil.checkSkillCanStudyBySkillId(roleUId, skillId) ||
    KnightSkillLvUtil.checkSkillCanLvUp(roleUId, skillId) ||
    KnightSkillBreakUtil.checkSkillCanBreak(roleUId, skillId),

  checkSkillTreeGridRP(roleUId: string, treeId: number, gridId: number): boolean {
    // A grid id that the tree doesn't contain gives no dot.
    const grid = KnightSkillCfg.getSkillTreeMap(treeId).gridMap[gridId];
    if (!grid) return false;
    return (
      KnightSkillSlotGridUtil.checkGridCanUnlock(roleUId, gridId) || this.checkKnightSkillRP(roleUId, grid.skillId)
    );
  },

  checkSkillTreeRP(roleUId: string, treeId: number): boolean {
    // This guard matters because the new-skill and level checks further down don't look at the
    // slot, so they could light a dot on a closed tree.
    if (!KnightSkillSlotGridUtil.checkTreeUnlock(roleUId, treeId)) return false;
    const rows = KnightSkillCfg.getSkillTreeCfgByTreeId(treeId) ?? [];
    return rows.some(row => this.checkSkillTreeGridRP(roleUId, treeId, row.SkillGrid));
  },

  /** The skill of slot 1 takes no part. */
  checkHasSkillTreeGridRP(roleUId: string): boolean {
    return !!RoleCfg.getRoleCfgByRoleUId(roleUId)?.SkillTree.some(treeId => this.checkSkillTreeRP(roleUId, treeId));
  },
};

// Runs on load and fills the hook that the hero pages call. The arrow goes through the object,
// which keeps `this` intact inside the method.
pageRedPoints.checkHasSkillTreeGridRP = roleUId => KnightSkillRPUtil.checkHasSkillTreeGridRP(roleUId);
