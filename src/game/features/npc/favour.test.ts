/*
 * Checks the favour arithmetic with small made-up tables, one for the level track and one for the
 * moral bands.
 */
import { expect, test } from 'vitest';
import { favourAfter, moralBonus } from './favour';

const TRACK = [50, 80, -1].map((IntimacyCost, i) => ({ IntimacyLevel: i + 2, IntimacyCost }));

// Level 2 costs 50, so 30 + 19 stays at 49 and 30 + 20 lands exactly on level 3 with 0. With 120
// the pool of 150 pays 50 and 80, and 20 stays at the top level.
test.each([
  [19, 2, 49],
  [20, 3, 0],
  [120, 4, 20],
])('%i favour on top of level 2 with 30 gives level %i with %i', (gained, favLv, favExp) => {
  expect(favourAfter(TRACK, { favLv: 2, favExp: 30 }, gained)).toEqual({ favLv, favExp });
});

const BANDS = [
  { Order: 3, JusticeValMin: 0, JusticeValMax: 99 },
  { Order: 6, JusticeValMin: -99, JusticeValMax: -1 },
];

// The value 0 lies in band 3, two away from 5, which gives 98. The value 100 lies in no band and
// counts as the character's own, which gives 100.
test.each([
  [0, 98],
  [-1, 99],
  [100, 100],
])('the moral value %i earns %i percent with a character of the fifth band', (moral, percent) => {
  expect(moralBonus(BANDS, moral, 5)).toBe(percent);
});
