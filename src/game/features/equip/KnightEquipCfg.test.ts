/*
 * Checks the equipment lookups against small tables built for each test. All rows share one kind,
 * so that the piece with id 9 finds its stars and levels, and the costs and rates are round
 * numbers that can be added up by hand.
 */
import { expect, it } from 'vitest';
import { mtrace } from '#src/framework';
import { KnightEquipCfg } from '#src/game/features/equip/KnightEquipCfg';
import { useTables } from '#test/config';

const kind = { EquipLv: 1, EquipQuality: 4, EquipPosition: 1, WeaponType: 2 };
/**
 * Star rows exist only for 1, 3 and 5, with rates 10, 20 and 30. The gaps tell the last star
 * reached apart from an exact match.
 */
const setUp = (StarLvMax = 5) => {
  useTables({
    equipment: [{ EquipID: 9, ...kind, OriginAttr: '500_0_77,502_0_5' }],
    equipment_lv: [{ ...kind, StarLvMax, StrongLvMax: 10 }],
    equipment_star: [1, 3, 5].map((StarLv, i) => ({
      ...kind,
      StarLv,
      Rate: 10 * (i + 1),
      Props: `301_${StarLv}`,
      StarAttr: `502_0_${StarLv}`,
    })),
    equipment_strength: Array.from({ length: 10 }, (_, i) => ({
      ...kind,
      StrongLv: i + 1,
      StrengthExp: 10 * (i + 1),
      StrengthAttr: '',
    })),
  });
  return KnightEquipCfg.getEquipmentCfg(9)!;
};

it('has the rate of the last star reached', () => {
  const equip = setUp();
  // Star 0 lies below the first row and gets its rate; star 4 falls back to row 3, and star 9 to
  // row 5.
  expect([0, 3, 4, 9].map(star => KnightEquipCfg.getEquipStarCfg(1, equip, star))).toEqual(
    [10, 20, 20, 30].map((Rate, i) => ({ Rate, lv: [1, 3, 3, 5][i] })),
  );
  expect(KnightEquipCfg.getEquipStarCfg(2, equip, 1)).toBe(-1);
  // The step from star 2 is paid from the row of star 3. After star 5 there is no row, so the cost
  // is empty.
  expect([KnightEquipCfg.getUpStarCost(9, 2), KnightEquipCfg.getUpStarCost(9, 5)]).toEqual([[[301, 3]], []]);
  expect([
    KnightEquipCfg.getUpStarAttr(3, 502, 9),
    KnightEquipCfg.getUpStarAttr(3, 501, 9),
    KnightEquipCfg.getUpStarAttr(0, 502, 9),
  ]).toEqual([3, 0, 0]);
});

it('gains stars up to its last', () => {
  setUp();
  expect([0, 4, 5].map(star => KnightEquipCfg.equipCanUpStar(1, star, 1, 4))).toEqual([true, true, false]);
  setUp(0);
  expect(KnightEquipCfg.equipCanUpStar(1, 0, 1, 4)).toBe(false);
});

it('adds up what strengthening needs', () => {
  setUp();
  const need = (from: number, to: number) => KnightEquipCfg.getEquipStrongLvNeedExp(9, from, to);
  // Level n costs 10 × n: 0 to 3 is 10 + 20 + 30, and 2 to 4 is 30 + 40. Going to level 1 gives
  // the cost of that first row from any start.
  expect([need(0, 3), need(0, 1), need(1, 1), need(2, 4), need(4, 4)]).toEqual([60, 10, 10, 70, 0]);
  expect([need(0, 11), need(0, 0)]).toEqual([null, null]);
  expect(mtrace.takeFaults().map(line => line.match(/toLevel error \S+/)?.[0])).toEqual([
    'toLevel error >max!!!',
    'toLevel error <min',
  ]);
  const reach = (level: number, exp: number) => KnightEquipCfg.getEquipCanToLevelByExp(9, level, exp);
  // 20 is just enough for level 2, and 19 is not. From level 8 only 90 + 100 can be spent before
  // the limit of 10.
  expect([reach(1, 20), reach(1, 19), reach(8, 9999)]).toEqual([
    { toLevel: 2, totNeedExp: 20 },
    { toLevel: 1, totNeedExp: 0 },
    { toLevel: 10, totNeedExp: 190 },
  ]);
});

it('is worth the power it starts with', () => {
  setUp();
  // 77 is the third number of the first attribute. Id 8 is not in the table and counts as 0.
  expect([KnightEquipCfg.getEquipFightByEquipID(9), KnightEquipCfg.getEquipFightByEquipID(8)]).toEqual([77, 0]);
});
