/*
 * Tells whether a skill can break through its layer now, and what stands in the way. The hero's
 * skill data comes from KnightSkillLogic, the conditions from the skill tables, and the items from
 * the bag; nothing is stored here. getBreakState sorts a skill into one of four states, and
 * checkSkillCanBreak picks the test that suits the state. The checks for a whole hero or a tree
 * ask it skill by skill and stop at the first that can.
 */
import { mtime } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';
import { KnightSkillCfg } from './KnightSkillCfg';
import { KnightSkillLogic } from './KnightSkillLogic';
import { KnightSkillSlotGridUtil } from './KnightSkillSlotGridUtil';
import { mskillConst } from './SkillConst';

/**
 * 'cd' is a wait that still runs, 'done' a timed break whose wait is over, 'fight' a break by
 * fight that may be tried, and 'can' one that has not begun.
 */
export type BreakState = 'can' | 'cd' | 'fight' | 'done';

/** A skill at the last level of its layer breaks through by items, by waiting or by a fight. */
export const KnightSkillBreakUtil = {
  /** It holds the cost and the conditions of the break out of that layer. */
  getLayerCfg(skillId: number, layer: number, logMissing = true): Row<'skilllayer'> | null {
    const skill = KnightSkillCfg.getSkillCfg(skillId);
    return skill && KnightSkillCfg.getSkillLayerRuleLevelCfg(skill.LayerRuleID, layer, logMissing);
  },

  // Makes sense for a skill that is due for a break: an unknown skill, or one that still gains
  // levels and has no breakTime, comes out as 'can' too.
  getBreakState(roleUId: string, skillId: number): BreakState {
    const logic = KnightSkillLogic.instance;
    // Asked first, since the wait also covers the pause after a lost fight; below it, a fight is
    // open to be tried.
    if (logic.isRoleSkillInCd(roleUId, skillId)) return 'cd';
    if (logic.getSkillInfo(roleUId, skillId)?.isBreak === mskillConst.SKILL_BREAK_TYPE.FIGHT) return 'fight';
    return logic.isRoleSkillBreakTime(roleUId, skillId) ? 'done' : 'can';
  },

  /** The last minutes of a timed break cost nothing. */
  isEndFree(roleUId: string, skillId: number): boolean {
    // The hero must have the skill, or this throws.
    const { breakTime, breakLvl } = KnightSkillLogic.instance.getSkillInfo(roleUId, skillId)!;
    // The difference is divided by 1000 before it is compared: with a TimeUnlock of 600, a break
    // with 600000 left is free and one with 601000 is not. Without a row the limit is 0.
    return (breakTime - mtime.getTime()) / 1000 <= (this.getLayerCfg(skillId, breakLvl)?.TimeUnlock ?? 0);
  },

  /** The series 0 stands for any. */
  getBreakAllItemByType: (itemType: number, quality: number, seriesId: number): BagStack[] =>
    BagLogic.instance
      .goodListBack(itemType)
      .filter(({ cfg }) => cfg.ItemQuality === quality && (!seriesId || cfg.Param3 === seriesId)),

  // False without a row. The stacks that fit an ItemSeries entry are added up, so stacks of 3 and
  // 4 meet a count of 7.
  checkSkillBreakCostEnough(skillId: number, layer: number): boolean {
    const row = this.getLayerCfg(skillId, layer);
    return (
      !!row &&
      BagLogic.instance.checkCfgCostEnough(row.ItemID) &&
      row.ItemSeries.every(
        ([type = 0, quality = 0, series = 0, count = 0]) =>
          this.getBreakAllItemByType(type, quality, series).reduce((sum, { num }) => sum + num, 0) >= count,
      )
    );
  },

  /** A fight asks for a hero's stage, and may ask for the awakening. */
  isStageEnough(roleUId: string, skillId: number): boolean {
    const hero = muser.myData.getRoleInfoByRoleUId(roleUId);
    const row = this.getLayerCfg(skillId, KnightSkillLogic.instance.getSkillInfo(roleUId, skillId)?.breakLvl ?? 0);
    return !!hero && !!row && hero.breakLv >= row.RoleStar && (!row.isNeedAwake || hero.potential === 1);
  },

  // Must rule out skills that are not due for a break before it asks for the state, which would
  // call them 'can'.
  checkSkillCanBreak(roleUId: string, skillId: number): boolean {
    const logic = KnightSkillLogic.instance;
    if (!logic.isRoleSkillStateBreak(roleUId, skillId)) return false;
    const state = this.getBreakState(roleUId, skillId);
    if (state === 'fight') return this.isStageEnough(roleUId, skillId);
    // Leaves 'cd' and 'done': a running wait is false, and a finished one needs no further cost
    // check.
    if (state !== 'can') return state === 'done';
    // The skill info exists here, for without it isRoleSkillStateBreak would have been false.
    return this.checkSkillBreakCostEnough(skillId, logic.getSkillInfo(roleUId, skillId)!.breakLvl);
  },

  /** A timed break is over, and waits to be completed. */
  checkSkillCanOkBreak(roleUId: string, skillId: number): boolean {
    return this.getBreakState(roleUId, skillId) === 'done';
  },

  // False for a hero whose skills have not arrived, as the list is then empty.
  checkHasSkillCanBreak(roleUId: string): boolean {
    return KnightSkillLogic.instance.getRoleSkill(roleUId).list.some(id => this.checkSkillCanBreak(roleUId, id));
  },

  checkTreeHasSkillCanBreakByTreeId(roleUId: string, treeId: number | null): boolean {
    return KnightSkillSlotGridUtil.getStudiedSkills(roleUId, treeId).some(id => this.checkSkillCanBreak(roleUId, id));
  },

  checkTreeHasSkillCanBreakByTreePos(roleUId: string, treePos: number): boolean {
    return this.checkTreeHasSkillCanBreakByTreeId(
      roleUId,
      RoleCfg.getRoleSkillTreeIdByRoleUIdTreePos(roleUId, treePos, true),
    );
  },
};
