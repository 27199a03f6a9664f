/*
 * Checks the skill tables' derived data on small made-up tables: levels and experience, attributes
 * with their break bonus, and the shape of a skill tree. Each of the first two tests fills the
 * tables with useTables before it asks KnightSkillCfg. Faults that the code reports are compared
 * as well, so a silent gap in the tables would show.
 */
import { expect, it } from 'vitest';
import { mtrace } from '#src/framework';
import { KnightSkillCfg } from '#src/game/features/skill/KnightSkillCfg';
import { useTables } from '#test/config';

const said = () => mtrace.takeFaults().join('\n');

it('rises with experience up to the next break', () => {
  // Levels 1 to 3 come before the first break, 4 and 5 before the second.
  const level = (Level: number) => ({
    RuleID: 1,
    Level,
    BeforeLayer: Level < 4 ? 1 : 2,
    Exp: 10 * Level,
    SkillPower: 1250,
    Property1: `502_${Level}`,
    Property2: '501_50',
  });
  useTables({
    skill_main: [{ SkillID: 1, RuleID: 1, LayerRuleID: 1, SkillEffect: '威力{0}' }],
    skill_upgrade: [1, 2, 3, 4, 5].map(level),
    skilllayer: [{ LayerRuleID: 1, LayerID: 1, AddProperty1: '502_100', AddProperty2: '501_7' }],
  });
  const reach = (from: number, layer: number, exp: number) =>
    KnightSkillCfg.getSkillCanToLevelByExp(1, from, layer, exp);
  // Leaving level 1 takes 10, so 9 stays and 10 rises to 2. Ample experience stops at 3 in layer 1
  // and at 5 in layer 2. Layer 9 has no levels, so level 2 stays.
  expect([reach(1, 1, 9), reach(1, 1, 10), reach(1, 1, 9999), reach(1, 2, 9999), reach(2, 9, 9999)]).toEqual([
    1, 2, 3, 5, 2,
  ]);
  // 60 is 10 + 20 + 30, for leaving levels 1, 2 and 3.
  expect([
    KnightSkillCfg.getSkillUpgradeNeedExp(1, 1, 4),
    KnightSkillCfg.getSkillCurUpGradeNeedExp(1, 3),
    KnightSkillCfg.getSkillMaxLevel(1),
  ]).toEqual([60, 30, 5]);
  expect(KnightSkillCfg.getSkillLevelDes(1, 2)).toBe('威力12.5%');
  // 50 from the level and 7 from the break.
  expect(KnightSkillCfg.getSkillUpgradeAttrTot(1, 2, 1, [501])).toEqual({ 501: 57 });
  // 502 gives 2 + 100; 503 is not raised by the skill, and so has no key.
  expect(KnightSkillCfg.getSkillUpgradeAttrTot(1, 2, 1, [501, 502, 503])).toEqual({ 501: 57, 502: 102 });
  expect(said()).toBe('');
});

it('draws its tree from predecessors that stand above', () => {
  const grid = (SkillGrid: number, Position: string, PreSkillGrid: string) => ({
    SkillTreeID: 1,
    SkillGrid,
    SkillID: SkillGrid * 10,
    Position,
    PreSkillGrid,
  });
  // Grid 3 names grid 4, which comes later in the table.
  useTables({ skill_tree: [grid(1, '5,0', '0'), grid(2, '2,1', '1'), grid(3, '5,1', '2,1,4'), grid(4, '9,1', '3')] });
  const tree = KnightSkillCfg.getSkillTreeMap(1);
  expect(said()).toMatch(/skill tree error,not find grid cfg!!! 3 prev grid 4/);
  // Grid 1 to 2 runs to a smaller x, 1 to 3 keeps x, and the other two keep y.
  expect(tree.line).toEqual({ 1: { 2: 4, 3: 1 }, 2: { 3: 2 }, 3: { 4: 2 } });
  expect([1, 2, 3, 4].map(id => tree.gridMap[id]!.next)).toEqual([[2, 3], [3], [4], []]);
  expect([tree.startSkillId, tree.gridMap[1]!.prev]).toEqual([10, undefined]);
  expect(() => KnightSkillCfg.getSkillTreeMap(2)).toThrow();
});

it('has no tree in the first slot', () => {
  expect(KnightSkillCfg.getSkillTreeMapBySlotId(1, 1)).toBeNull();
  expect(KnightSkillCfg.getSkillLimitText(0)).toBe('通用');
});
