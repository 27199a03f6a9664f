/*
 * Answers whether a hero's skill can gain a level, and what it is called at its present one. Each
 * check reads the hero's skill from KnightSkillLogic, its limits and costs from KnightSkillCfg and
 * the held books from BagLogic, and changes nothing. The small checks for mastery, materials and
 * layer cap feed checkSkillCanLvUp, which the hero-wide and tree-wide checks then ask for one
 * skill after another. Many methods reach their siblings through `this`, so call them on the
 * object.
 */
import { ITEM_TYPE } from '#src/game/config/ItemId';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { SkillInfo } from '#src/gen/messages';
import { KnightSkillCfg } from './KnightSkillCfg';
import { KnightSkillLogic } from './KnightSkillLogic';
import { KnightSkillSlotGridUtil } from './KnightSkillSlotGridUtil';

/**
 * The three fields are all that the name and the cap depend on, so a level the hero doesn't hold
 * can be passed as a plain object.
 */
type Growth = Pick<SkillInfo, 'skillId' | 'level' | 'breakLvl'>;

const skillOf = (roleUId: string, skillId: number) => KnightSkillLogic.instance.getSkillInfo(roleUId, skillId);

/**
 * Lowest quality first. The spread gives sort an array of its own, since sorting in place would
 * reorder the one that goodListBack returned.
 */
const booksOfType = (type: number): BagStack[] =>
  [...BagLogic.instance.goodListBack(type)].sort((a, b) => a.ItemQuality - b.ItemQuality);

/** Books fill a skill's mastery; a full mastery and a material raise its level. */
export const KnightSkillLvUtil = {
  /** In the order in which they are best spent. */
  getExpAndSkillBooks: (excludeSkillBooks = false): BagStack[] => [
    ...booksOfType(ITEM_TYPE.EXP_BOOKS),
    ...(excludeSkillBooks ? [] : booksOfType(ITEM_TYPE.SKILL_BOOKS)),
  ],

  /** The last level of a layer has another name once the layer is broken. */
  getLevelName({ skillId, level, breakLvl }: Growth): string {
    const row = KnightSkillCfg.getSkillUpgradeLevelCfg(skillId, level);
    if (!row) return '';
    // Only the layer straight after the break changes the name: with BeforeLayer 2, a breakLvl of
    // 3 gives LevelDesAfter, while 2 gives LevelDes.
    return row.isBreak && breakLvl === row.BeforeLayer + 1 ? row.LevelDesAfter : row.LevelDes;
  },

  /** The layer that the last break reaches has no levels. */
  isAtLayerCap: ({ skillId, level, breakLvl }: Growth): boolean =>
    level >= (KnightSkillCfg.getSkillMaxLevelByLayerId(skillId, breakLvl) ?? 0),

  checkSkillLvUpExpEnough(roleUId: string, skillId: number): boolean {
    const skill = skillOf(roleUId, skillId);
    return !!skill && skill.upgradeExp >= KnightSkillCfg.getSkillCurUpGradeNeedExp(skillId, skill.level);
  },

  // Takes a bare level, so it needs no hero. A level without cost items passes, as `every` is true
  // for an empty list.
  checkSkillLvUpCostEnoughByLevel: (skillId: number, level: number): boolean =>
    KnightSkillCfg.getSkillUpGradeCostItem(skillId, level).every(({ has, need }) => has >= need),

  checkSkillLvUpCostEnough(roleUId: string, skillId: number): boolean {
    const skill = skillOf(roleUId, skillId);
    return !!skill && this.checkSkillLvUpCostEnoughByLevel(skillId, skill.level);
  },

  checkSkillLvUpExpAndCostEnough(roleUId: string, skillId: number): boolean {
    return this.checkSkillLvUpExpEnough(roleUId, skillId) && this.checkSkillLvUpCostEnough(roleUId, skillId);
  },

  /** Whether the bag's experience books would fill the mastery. Skill books don't count. */
  checkSkillLvUpMasteryCostEnough(roleUId: string, skillId: number): boolean {
    const skill = skillOf(roleUId, skillId);
    // Already full mastery answers false here, because no book is needed then; checkSkillCanLvUp
    // covers that case with its second test.
    if (!skill || this.checkSkillLvUpExpEnough(roleUId, skillId) || this.isAtLayerCap(skill)) return false;
    // The sum starts from the mastery already gained: with upgradeExp 30 and two books worth 50
    // each, held is 130.
    const held = this.getExpAndSkillBooks(true).reduce(
      (sum, { itemId, num }) => sum + ItemCfg.getItemExpByItemId(itemId) * num,
      skill.upgradeExp,
    );
    return held >= KnightSkillCfg.getSkillUpgradeNeedExp(skillId, skill.level, skill.level + 1);
  },

  checkSkillCanLvUp(roleUId: string, skillId: number): boolean {
    const skill = skillOf(roleUId, skillId);
    // Mastery left over from a large book raises no level while a break is due.
    if (!skill || skill.level >= KnightSkillCfg.getSkillMaxLevel(skillId) || this.isAtLayerCap(skill)) return false;
    // Either is enough: books that would fill the mastery, or full mastery together with the
    // materials. The first test ignores the materials, so true doesn't promise that the level
    // itself can be paid for.
    return (
      this.checkSkillLvUpMasteryCostEnough(roleUId, skillId) || this.checkSkillLvUpExpAndCostEnough(roleUId, skillId)
    );
  },

  checkHasSkillCanLvUp(roleUId: string): boolean {
    return KnightSkillLogic.instance.getRoleSkill(roleUId).list.some(id => this.checkSkillCanLvUp(roleUId, id));
  },

  checkTreeHasSkillCanLvUpByTreeId(roleUId: string, treeId: number | null): boolean {
    return KnightSkillSlotGridUtil.getStudiedSkills(roleUId, treeId).some(id => this.checkSkillCanLvUp(roleUId, id));
  },

  checkTreeHasSkillCanLvUpByTreePos(roleUId: string, treePos: number): boolean {
    return this.checkTreeHasSkillCanLvUpByTreeId(
      roleUId,
      RoleCfg.getRoleSkillTreeIdByRoleUIdTreePos(roleUId, treePos, true),
    );
  },
};
