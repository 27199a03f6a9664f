/*
 * Tells which slots, trees and grids of a hero are open, and which skills are studied or in use.
 * Slots depend on the hero's historyBreakLv, and grids on the tree record in KnightSkillLogic,
 * where emptyGridMap holds the open grids without a skill and gridMap maps the studied ones to
 * their skill ids.
 */
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import type { RoleInfoSC } from '#src/gen/messages';
import { KnightSkillCfg } from './KnightSkillCfg';
import { KnightSkillLogic, type SkillTreeRecord } from './KnightSkillLogic';

const treeOf = (roleUId: string, treeId: number): SkillTreeRecord | undefined =>
  KnightSkillLogic.instance.getRoleSkill(roleUId).treeInfoDict[treeId];

const skillOfGrid = (gridId: number): number => KnightSkillCfg.getSkillTreeCfgByGridId(gridId)?.SkillID ?? 0;

export const KnightSkillSlotGridUtil = {
  /** A slot stays open after a reset. */
  checkSlotUnlock(hero: Pick<RoleInfoSC, 'historyBreakLv'>, slotId: number, toast = false): boolean {
    const slot = KnightSkillCfg.getSkillSoltCfg(slotId);
    if (!slot) return false;
    // With LayerID 3, a historyBreakLv of 3 or more opens the slot.
    const isOpen = hero.historyBreakLv >= slot.LayerID;
    if (!isOpen && toast) mpopupUtil.toast(slot.Tips1);
    return isOpen;
  },

  /** Whether the slot that holds the tree is open. */
  checkTreeUnlock(roleUId: string, treeId: number): boolean {
    const hero = muser.myData.getRoleInfoByRoleUId(roleUId);
    const slotId = hero && RoleCfg.getSkillTreeSlotIdByTreeId(hero.roleId, treeId);
    return !!slotId && this.checkSlotUnlock(hero, slotId);
  },

  /** Studied or not. */
  checkGridUnlock(roleUId: string, treeId: number, gridId: number): boolean {
    const tree = treeOf(roleUId, treeId);
    return !!tree && (tree.emptyGridMap.has(gridId) || gridId in tree.gridMap);
  },

  /** Not before the hero's tree has arrived, or every first grid would seem to wait. */
  checkGridCanUnlock(roleUId: string, gridId: number): boolean {
    const row = KnightSkillCfg.getSkillTreeCfgByGridId(gridId);
    const logic = KnightSkillLogic.instance;
    if (!row || !treeOf(roleUId, row.SkillTreeID) || !this.checkTreeUnlock(roleUId, row.SkillTreeID)) return false;
    // An open grid, or one whose skill is already studied, has nothing left to unlock.
    if (logic.hasStudyedSkill(roleUId, row.SkillID) || this.checkGridUnlock(roleUId, row.SkillTreeID, gridId))
      return false;
    // A grid without predecessors gets an empty list, which `every` below accepts, so first grids
    // need nothing more.
    const { prev = [] } = KnightSkillCfg.getSkillTreeMap(row.SkillTreeID).gridMap[gridId]!;
    // Every predecessor must have reached the layer. An unstudied one counts as -1 and so fails
    // even a PreSkillLayer of 0, which a studied skill with breakLvl 0 meets.
    return prev.every(id => (logic.getSkillInfo(roleUId, skillOfGrid(id))?.breakLvl ?? -1) >= row.PreSkillLayer);
  },

  checkSkillIsUseIng(roleUId: string, treeId: number, skillId: number): boolean {
    const tree = treeOf(roleUId, treeId);
    return !!tree && skillOfGrid(tree.useGridId) === skillId;
  },

  // Empty while the tree has no record. A null treeId is looked up as 0.
  getStudiedSkills: (roleUId: string, treeId: number | null): number[] =>
    Object.values(treeOf(roleUId, treeId ?? 0)?.gridMap ?? {}),
};
