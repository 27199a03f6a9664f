/*
 * Checks the arithmetic of strengthening and the rules for suits and resonances on small made-up
 * tables, without a game or a server. `planOf` installs its tables anew at each call, so its cases
 * do not depend on each other.
 */
import { expect, test } from 'vitest';
import { useTables } from '#test/config';
import { resonanceStates, suitStates } from '#src/game/features/equip/jadeBonuses';
import { StrongPlan } from '#src/game/features/equip/StrongPlan';

const KIND = { EquipLv: 1, EquipQuality: 2, EquipPosition: 1, WeaponType: 1 };

/** A piece without a level, of three that take 100, 200 and 300. Stacks are given as worth, count and picked units. */
function planOf(exp: number, ...stacks: (readonly [number, number, number])[]): StrongPlan {
  useTables({
    equipment: [{ ...KIND, EquipID: 1, OriginAttr: '500_0_60' }],
    equipment_lv: [{ ...KIND, StrongLvMax: 3 }],
    equipment_strength: [1, 2, 3].map(StrongLv => ({
      ...KIND,
      StrongLv,
      StrengthExp: StrongLv * 100,
      StrengthAttr: '500_0_8',
    })),
  });
  const entries = stacks.map(([worth, num, sel], i) => ({ itemId: i, uuid: String(i), exp: worth, num, sel }));
  return new StrongPlan({ equipId: 1, sLv: 0, exp }, entries);
}

// With 150 picked, level 1 takes 100 and the bar shows the other 50 of 200. With 50 held and 560
// picked, the last level shows 610 - 300 = 310, but only the 550 that still fit are charged.
test.each([
  // held, picked: reached level, the bar's level, its numbers, charged
  [0, 0, 1, 1, '0/100', 0],
  [0, 100, 1, 1, '100/100', 100],
  [0, 150, 1, 2, '50/200', 150],
  [0, 700, 3, 3, '400/300', 600],
  [50, 20, 1, 1, '70/100', 20],
  [50, 560, 3, 3, '310/300', 550],
  [50, 600, 3, 3, '350/300', 550],
])('with %i experience held and %i picked', (held, picked, ...expected) => {
  // A single stack worth 1 a unit makes the picked units equal to the experience.
  const { reachedLv, nToLv, progress, chargedExp } = planOf(held, [1, 999, picked]);
  expect([reachedLv, nToLv, `${progress.before + progress.picked}/${progress.whole}`, chargedExp]).toEqual(expected);
});

test('a piece takes no more than its last level asks, less what it holds', () => {
  expect([0, 50, 599].map(exp => planOf(exp).room)).toEqual([600, 550, 1]);
});

test('each one-key press picks just enough for one more level, and nothing worthless', () => {
  const plan = planOf(0, [0, 5, 0], [30, 5, 0], [100, 5, 0]);
  const press = () => {
    for (const [entry, units] of plan.calculateSelByNeedExp()) entry.sel += units;
    return plan.aCostItemList.map(({ sel }) => sel);
  };
  // The first press needs 100, so four units of 30 bring 120. The second lacks 180: the last 30
  // and two of 100 make 350. The third lacks 250 and takes three more.
  expect([press(), press(), press()]).toEqual([
    [0, 4, 0],
    [0, 5, 2],
    [0, 5, 5],
  ]);
});

// In the third case four sevens meet 72 and 74, which displace 62 and 64, while all six jades
// count for 66.
test.each([
  [[7], []],
  [[7, 6], [62]],
  [
    [7, 7, 7, 7, 6, 6],
    [66, 72, 74],
  ],
  [[5, 5, 5, 5, 5, 7], []],
])('jades of the qualities %j switch on the suits %j', (qualities, active) => {
  const rows = [6, 7].flatMap(ItemQuality =>
    [2, 4, 6].map(ExquisiteNum => ({ SuitID: ItemQuality * 10 + ExquisiteNum, ItemQuality, ExquisiteNum })),
  );
  const states = suitStates(rows, qualities);
  expect(rows.map(row => row.SuitID).filter(id => states[id]!.isActive)).toEqual(active);
});

test('a resonance needs all six jades at its level', () => {
  const rows = [9, 10].map(StrongLv => ({ ResonateID: StrongLv, StrongLv }));
  expect(
    resonanceStates(
      rows,
      [10, 10, 10, 10, 10, 9].map(slv => ({ slv })),
    ),
  ).toEqual({ 9: { isActive: true, resonanceNum: 6 }, 10: { isActive: false, resonanceNum: 5 } });
});
