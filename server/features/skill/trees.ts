// The skill trees of heroes: what is unlocked, studied and in use, and what it is worth.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mskillConst } from '#src/game/features/skill/SkillConst';
import type { LvUpSkillCS, RoleSkillInfoSC, SkillDataSC, SkillInfo, SkillTreeInfo } from '#src/gen/fields';
import { ATTR, type Attrs, attrsFrom } from '../../base/attributes';
import { innateLayer } from '../../base/fights/skills';
import { type Hero, heroesOf, heroOf } from '../../base/heroes';
import { type Goods, merged, toGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { nearest, PlayerState, type Sift } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

const { SLOT_1, SLOT_2 } = mskillConst.SKILL_SLOT_ID;
/** Fight power. A skill that came with its tree is worth none until it is raised. */
const POWER = { STUDY: 60, LEVEL: 12, LAYER: 80 };

export type Skill = Required<Omit<SkillInfo, 'pos' | 'isDefault'>>;

export interface Tree {
  skillTreeId: number;
  treePos: number;
  useGride: number;
  emptyGrideList: number[];
  treeMap: Record<number, Skill>;
}

/** A grid of one of a hero's open trees. */
export interface Grid {
  hero: Hero;
  tree: Tree;
  row: Row<'skill_tree'>;
}

export type Studied = Grid & { skill: Skill };

/** By hero, in slot order. */
const state = new PlayerState(
  'skills',
  () => ({ trees: {} as Record<string, Tree[]> }),
  ({ trees }, player, sift) => {
    for (const hero of heroesOf(player)) {
      const treeIds = tables.row('role', 'RoleID', hero.roleId).SkillTree;
      // Trees are matched to the role's table by index. Extra ones are cut off, and each remaining
      // tree takes its skillTreeId from its position, so the order of the stored list must not
      // change.
      const own = (trees[hero.roleUId] ?? []).slice(0, treeIds.length);
      for (const [i, tree] of own.entries()) mend(Object.assign(tree, { skillTreeId: treeIds[i]! }), sift);
    }
  },
);

/** The tables know which skill a grid has. */
function mend(tree: Tree, sift: Sift): void {
  const rows = tables.where('skill_tree', 'SkillTreeID', tree.skillTreeId);
  // Keys of treeMap are strings, hence the conversion. This runs before the loop below, which
  // looks up a table row for each grid.
  sift(tree.treeMap, (_skill, gridId) => rows.some(row => String(row.SkillGrid) === gridId));
  for (const [gridId, skill] of Object.entries(tree.treeMap)) {
    const { skillId } = Object.assign(skill, { skillId: tables.row('skill_tree', 'SkillGrid', gridId).SkillID });
    // The upper bound is the Level of the last row, so the rows must be in rising order.
    skill.level = nearest(skill.level, 1, levelRows(skillId).at(-1)!.Level);
    // Other code asserts that the layer's row exists, so an unknown layer falls back to the first.
    if (!layerRow(skillId, skill.breakLvl)) skill.breakLvl = 1;
  }
  const { SkillGrid, SkillID } = rows[0]!;
  // Has to come before the check of useGride, which may fall back on this first grid. skillInUse
  // asserts that the grid in use has a skill.
  tree.treeMap[SkillGrid] ??= newSkill(SkillID);
  if (!tree.treeMap[tree.useGride]) tree.useGride = SkillGrid;
}

const mainRow = (skillId: number) => tables.row('skill_main', 'SkillID', skillId);
const levelRows = (skillId: number) => tables.where('skill_upgrade', 'RuleID', mainRow(skillId).RuleID);
const firstGrid = (treeId: number) => tables.where('skill_tree', 'SkillTreeID', treeId)[0]!;
/**
 * The skill on a tree's first grid comes with the tree. It earns no study power and has no study
 * cost to refund.
 */
const isGranted = (tree: Tree, skill: Skill): boolean => firstGrid(tree.skillTreeId).SkillID === skill.skillId;

/**
 * Asserts that the level has a row, so a level outside the skill's table breaks the callers.
 */
export const levelRow = ({ skillId, level }: Skill) => levelRows(skillId).find(row => row.Level === level)!;

/**
 * Gives undefined for a layer that does not exist. setSkillLevel uses that to ask whether there
 * are further layers.
 */
export const layerRow = (skillId: number, layer: number) =>
  tables.where('skilllayer', 'LayerRuleID', mainRow(skillId).LayerRuleID).find(row => row.LayerID === layer);

export const studyCost = (skillId: number): Goods[] => toGoods(mainRow(skillId).Cost);

/**
 * A row without an item or a count costs nothing.
 */
export const levelCost = ({ Mater: [itemId, num] }: Row<'skill_upgrade'>): Goods[] =>
  itemId && num ? [{ itemId, num }] : [];

export function newSkill(skillId: number): Skill {
  const quality = mainRow(skillId).Quality;
  return { skillId, quality, level: 1, upgradeExp: 0, breakLvl: 1, isBreak: 0, breakTime: 0, challengeTime: 0 };
}

/**
 * The tree at index i belongs to slot SLOT_2 + i. Callers use the index in the filtered list as
 * the slot, so the slots must open in order, without a gap.
 */
export const openTreeIds = ({ roleId, historyBreakLv }: Hero): number[] =>
  tables
    .row('role', 'RoleID', roleId)
    .SkillTree.filter((_, i) => tables.row('skill_slot', 'SlotID', SLOT_2 + i).LayerID <= historyBreakLv);

/** A tree that nobody has worked on is not stored: it has its first skill, in use. */
export function treesOf(player: Player, hero: Hero): Tree[] {
  // A tree missing from the store is built anew on each call, so a change to it is lost unless it
  // was fetched through storedTrees.
  const stored = state.of(player).trees[hero.roleUId];
  return openTreeIds(hero).map((skillTreeId, i) => {
    if (stored?.[i]) return stored[i];
    const { SkillGrid, SkillID } = firstGrid(skillTreeId);
    const treeMap = { [SkillGrid]: newSkill(SkillID) };
    return { skillTreeId, treePos: SLOT_2 + i, useGride: SkillGrid, emptyGrideList: [], treeMap };
  });
}

/** The hero's trees, to be changed in place. */
export const storedTrees = (player: Player, hero: Hero): Tree[] =>
  (state.of(player).trees[hero.roleUId] = treesOf(player, hero));

/**
 * Afterwards treesOf again gives each open tree with only its first skill, at level 1.
 */
export const clearTrees = (player: Player, hero: Hero): void => void delete state.of(player).trees[hero.roleUId];

export function gridOf(player: Player, { roleUId, treePos, gridId }: LvUpSkillCS): Grid {
  const hero = heroOf(player, roleUId);
  if (treePos === SLOT_1) refuse('绝技随侠客的等级精进');
  // Slot SLOT_2 is index 0. A position outside the open trees finds nothing and is refused.
  const tree = storedTrees(player, hero)[treePos - SLOT_2] ?? refuse('这一路功法还没开启');
  const row = tables.find('skill_tree', 'SkillGrid', gridId);
  // The grid is looked up among the rows of all trees, so this comparison turns away a grid that
  // belongs to another tree.
  return row?.SkillTreeID === tree.skillTreeId ? { hero, tree, row } : refuse('没有这一招');
}

/**
 * Adds the learned skill to what gridOf found. The skill is the stored object itself, so changes
 * to it last.
 */
export function studiedOf(player: Player, asked: LvUpSkillCS): Studied {
  const grid = gridOf(player, asked);
  return { ...grid, skill: grid.tree.treeMap[asked.gridId] ?? refuse('这一招还没学会') };
}

export const skillInUse = (tree: Tree): Skill => tree.treeMap[tree.useGride]!;

// ---- messages

const infoOf = (tree: Tree, skill: Skill): SkillInfo => ({
  ...skill,
  pos: skill === skillInUse(tree) ? tree.treePos : 0,
  isDefault: Number(isGranted(tree, skill)),
});

/**
 * infoOf copies each skill, so pos and isDefault go into the message and not into the stored tree.
 */
export const treeInfo = (tree: Tree): SkillTreeInfo => ({
  ...tree,
  treeMap: Object.fromEntries(Object.entries(tree.treeMap).map(([gridId, skill]) => [gridId, infoOf(tree, skill)])),
});

export function skillData({ hero: { roleUId }, tree, row, skill }: Studied): SkillDataSC {
  const { skillTreeId, treePos } = tree;
  return { roleUId, skillTreeId, treePos, gridId: row.SkillGrid, skill: infoOf(tree, skill) };
}

/** The hero's ultimate fills slot 1. It and the heart skill grow with the hero's level. */
export function skillsOf(player: Player, hero: Hero): RoleSkillInfoSC {
  // These skills are not stored. They are built on each call at level 1, with a layer that
  // innateLayer derives from the hero's level.
  const own = tables.row('skill_role', 'ConfigID', tables.row('role', 'RoleID', hero.roleId).SkillConfigID);
  const skillList = [own.SkillID2, own.SkillID3]
    .filter(Boolean)
    .map((skillId, i) => ({
      ...newSkill(skillId),
      breakLvl: innateLayer(skillId, hero.level),
      pos: i ? 0 : SLOT_1,
      isDefault: 1,
    }));
  return { roleUId: hero.roleUId, skillList, skillTreeList: treesOf(player, hero).map(treeInfo) };
}

// ---- worth

const studiedSkills = (player: Player, hero: Hero) =>
  treesOf(player, hero).flatMap(tree => Object.values(tree.treeMap).map(skill => ({ tree, skill })));

/** Every studied skill counts, in use or not. */
export const skillAttrs = (player: Player, hero: Hero): Attrs =>
  attrsFrom(
    studiedSkills(player, hero).flatMap(({ tree, skill }) => {
      const { Property1, Property2 } = levelRow(skill);
      const { AddProperty1, AddProperty2 } = layerRow(skill.skillId, skill.breakLvl)!;
      // A studied skill at level 5 and layer 2 is worth 4 × 12 + 1 × 80 = 128, plus 60 for the
      // study, so 188. A granted one is worth 128, or 0 at level 1 and layer 1.
      const raised = (skill.level - 1) * POWER.LEVEL + (skill.breakLvl - 1) * POWER.LAYER;
      const power = raised + (isGranted(tree, skill) ? 0 : POWER.STUDY);
      return [Property1, Property2, AddProperty1, AddProperty2, [ATTR.FIGHT, power]];
    }),
  );

/** What the client's preview lists. That leaves out the cost of a timed break, so none may be under way. */
export function refundOf(player: Player, hero: Hero): Goods[] {
  const goods: Goods[] = [];
  let exp = 0;
  for (const { tree, skill } of studiedSkills(player, hero)) {
    if (skill.breakTime) refuse('有功法正在突破，完成后再散功');
    // The levels already passed are the ones that were paid for. The current level's need has not
    // been deducted yet, so its mastery is still in upgradeExp.
    const passed = levelRows(skill.skillId).filter(row => row.Level < skill.level);
    // At level 3, with needs of 100 and 200 behind it and 30 mastery left, a skill returns 330.
    exp += passed.reduce((sum, row) => sum + row.Exp, skill.upgradeExp);
    // ReturnItem is read from the current layer alone, not added up over the layers passed.
    goods.push(...passed.flatMap(levelCost), ...toGoods(layerRow(skill.skillId, skill.breakLvl)!.ReturnItem));
    if (!isGranted(tree, skill)) goods.push(...studyCost(skill.skillId));
  }
  // Mastery is paid back in books, in the order of the global list. With books worth 100 and 10,
  // 330 gives three of each. What is less than the last book's worth is dropped.
  for (const itemId of tables.global(GLOBAL_ID.SKILL_EXP_BOOK).map(Number)) {
    const each = tables.row('item', 'ItemID', itemId).Param1;
    goods.push({ itemId, num: Math.floor(exp / each) });
    exp %= each;
  }
  return merged(goods);
}
