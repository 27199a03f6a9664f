import { beforeAll, beforeEach, expect, test } from 'vitest';
import { muser } from '#src/game/player/UserData';
import { type HeroLimit, heroLimits } from '#src/game/widgets/heroes/heroLimits';
import type { RoleInfoSC } from '#src/gen/messages';
import { useTables } from '#test/config';

const [MORE, AT_LEAST, FEWER, AT_MOST, EXACTLY] = [1, 2, 3, 4, 5];
const limit = (Compare: number, num: number, more: Partial<HeroLimit> = {}): HeroLimit => ({
  TargetLimitType: 2,
  TargetLimit: [101],
  NumLimit: [num],
  Compare,
  ...more,
});

beforeAll(() => {
  muser.myData = new muser.UserData();
  return () => muser.myData.dispose();
});
beforeEach(() => {
  const role = (RoleID: number, FactionID: number, RoleLocation: number) => ({ RoleID, FactionID, RoleLocation });
  useTables({
    role: [role(1, 1, 101), role(2, 1, 103), role(3, 7, 101)],
    role_factions: [
      { FactionsID: 1, CampID: 1 },
      { FactionsID: 7, CampID: 2 },
    ],
  });
});

test('heroes are grouped four ways at once, rows of the table too', () => {
  const heroes = [
    { roleId: 1, breakLv: 12 },
    { roleId: 2, breakLv: 21 },
    { roleId: 3, breakLv: 13 },
    { roleId: 0, RoleID: 1 },
  ];
  const [a, b, c, d] = heroes;
  const groups = heroLimits.classifyRoleByC_F_L_L(heroes);
  expect(groups).toEqual({
    camp: { 1: [a, b, d], 2: [c] },
    faction: { 1: [a, b, d], 7: [c] },
    location: { 101: [a, c, d], 103: [b] },
    breakLv: { 12: [a], 13: [c], 21: [b], undefined: [d] },
  });
  expect(heroLimits.filterRoleListByQuality(groups.breakLv, 13)).toEqual([3, 2]);
  expect(heroLimits.classifyRoleByC_F_L_L([])).toEqual({ camp: {}, faction: {}, location: {}, breakLv: {} });
});

test.each([
  ['more', MORE, 2, 3, [1, 2, 3], []],
  ['more, not met', MORE, 3, 3, [], [1, 2, 3]],
  ['at least', AT_LEAST, 2, 3, [1, 2], [3]],
  ['at least, not met', AT_LEAST, 4, 3, [], [1, 2, 3]],
  ['fewer', FEWER, 2, 5, [], [1]],
  ['fewer than none', FEWER, 0, 2, [], []],
  ['at most', AT_MOST, 2, 3, [], [1, 2]],
  ['exactly', EXACTLY, 2, 4, [1, 2], []],
])('a limit takes heroes out of their group: %s', (_name, compare, num, size, taken, left) => {
  const group = Array.from({ length: size }, (_, i) => i + 1);
  const selection = heroLimits.filterRoleListByLimit([0], limit(compare, num), { 101: group });
  expect([selection, group]).toEqual([[0, ...taken], left]);
});

test('the two sides are asked for different factions; without such heroes nothing changes', () => {
  const factions = { TargetLimitType: 1, TargetLimit: [1, 7], NumLimit: [1, 2] };
  const groups = () => ({ 1: ['a', 'b'], 7: ['c', 'd'] });
  for (const [honest, taken] of [
    [true, ['a']],
    [false, ['c', 'd']],
  ] as const) {
    Object.defineProperty(muser.myData, 'isHonest', { value: honest, configurable: true });
    expect(heroLimits.filterRoleListByLimit([], limit(AT_LEAST, 0, factions), groups())).toEqual(taken);
  }
  const selection = ['x'];
  expect(heroLimits.filterRoleListByLimit(selection, limit(AT_LEAST, 1), groups())).toBe(selection);
});

test('the player has heroes from a stage up', () => {
  muser.myData.setRoleInfoList(
    [12, 21, 13].map((breakLv, i) => ({ roleUId: `h${i}`, roleId: i + 1, breakLv })) as RoleInfoSC[],
  );
  expect(heroLimits.filterRoleListByLayer(13)).toEqual([3, 2]);
});
