/*
 * Checks the grouping and filtering of heroes against a small table of three roles in two
 * factions, each faction in a camp of its own. The player data is created once and serves the
 * filter that reads the player's own heroes.
 */
import { beforeAll, beforeEach, expect, test } from 'vitest';
import { muser } from '#src/game/player/UserData';
import { heroLimits } from '#src/game/widgets/heroes/heroLimits';
import type { RoleInfoSC } from '#src/gen/messages';
import { useTables } from '#test/config';

beforeAll(() => {
  muser.myData = new muser.UserData();
  // Vitest runs the returned function after the last test.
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
  // The fourth has roleId 0, so its RoleID 1 is used, and without breakLv it stands under
  // "undefined".
  const [a, b, c, d] = heroes;
  const groups = heroLimits.classifyRoleByC_F_L_L(heroes);
  expect(groups).toEqual({
    camp: { 1: [a, b, d], 2: [c] },
    faction: { 1: [a, b, d], 7: [c] },
    location: { 101: [a, c, d], 103: [b] },
    breakLv: { 12: [a], 13: [c], 21: [b], undefined: [d] },
  });
  // Keys 13 and 21 pass, giving roles 3 and 2; "undefined" becomes NaN, which fails the
  // comparison.
  expect(heroLimits.filterRoleListByQuality(groups.breakLv, 13)).toEqual([3, 2]);
  expect(heroLimits.classifyRoleByC_F_L_L([])).toEqual({ camp: {}, faction: {}, location: {}, breakLv: {} });
});

test('the player has heroes from a stage up', () => {
  // Roles 1, 2 and 3 get stages 12, 21 and 13, so from 13 up roles 3 and 2 remain, ordered by
  // stage.
  muser.myData.setRoleInfoList(
    [12, 21, 13].map((breakLv, i) => ({ roleUId: `h${i}`, roleId: i + 1, breakLv })) as RoleInfoSC[],
  );
  expect(heroLimits.filterRoleListByLayer(13)).toEqual([3, 2]);
});
