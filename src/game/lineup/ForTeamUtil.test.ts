/*
 * Checks the conversions between line-ups as messages carry them, as the player's data holds them,
 * and as editors and fights use them. Each test gets new user data with heroes h1 to h3, which the
 * conversions look up by roleUId or roleId. A place whose hero is not found is left out and a
 * fault is logged, while its team remains.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { mtrace } from '#src/framework';
import type { PlayerAttr } from '#src/game/player/PlayerAttr';
import { muser } from '#src/game/player/UserData';
import type { FightFormation, FormationPosInfo, PosRoleInfo, RoleInfoSC } from '#src/gen/messages';
import { mforTeamUtil } from '#src/game/lineup/ForTeamUtil';

const hero = (n: number, level = n): RoleInfoSC =>
  ({ roleUId: `h${n}`, roleId: n, breakLv: 30, potential: 1, level, quality: 3 }) as RoleInfoSC;
const fields = ({ roleUId, roleId, breakLv, potential, level, quality }: RoleInfoSC) => ({
  roleUId,
  roleId,
  breakLv,
  potential,
  level,
  quality,
});
const other = (roleId: number): PosRoleInfo => ({ roleId, breakLv: 40, potential: 0, level: 9, quality: 4 });
const looked = (teamId: number, posMap: Record<number, PosRoleInfo>): FormationPosInfo => ({
  teamId,
  power: teamId * 100,
  posMap,
});
const FORMATION = {
  id: 102,
  subId: 0,
  teamCount: 2,
  teamList: [
    { posList: [{ pos: 4, roleUId: 'h1' }] },
    {
      posList: [
        { pos: 1, roleUId: 'gone' },
        { pos: 2, roleUId: 'h2' },
      ],
    },
  ],
} as FightFormation;

beforeEach(() => {
  muser.myData = new muser.UserData();
  muser.myData.setRoleInfoList([hero(1), hero(2), hero(3)]);
  // Gives h1 a fight of 10 and h2 one of 20, from which the power of the saved teams is summed
  // below.
  for (const role of muser.myData.roleInfoList) role.fight = role.roleId * 10;
  mtrace.takeFaults();
});
afterEach(() => muser.myData.dispose());

test('what others line up becomes a side of a fight', () => {
  // The places are written out of order on purpose: whole-number keys are walked ascending, giving
  // 1, 3, 5. Team ids 2 and 3 become indexes 1 and 2.
  const side = mforTeamUtil.formatPosMap2Teams([
    looked(2, { 5: other(50), 1: other(10), 3: other(30) }),
    looked(3, {}),
  ]);
  expect([
    side.teamIdxList,
    side.teams.map(team => [team.power, team.infos.map(({ pos, roleId }) => [pos, roleId])]),
  ]).toEqual([
    [1, 2],
    [
      [
        200,
        [
          [1, 10],
          [3, 30],
          [5, 50],
        ],
      ],
      [300, []],
    ],
  ]);
  // Padding adds two teams without power, but the index list still names only the team that was
  // given.
  const filled = mforTeamUtil.formatPos2TeamsAndFill([looked(1, {})], 3);
  expect([filled.teamIdxList, filled.teams.map(team => team.power)]).toEqual([[0], [100, 0, 0]]);
  // With a hero table, the fields come from it and not from the place: hero 1 has level 1 instead
  // of 9. Hero 9 is not in it, so his place is dropped.
  const lent = mforTeamUtil.formatPosMap2Teams([looked(1, { 1: other(1), 2: other(9) })], { 1: hero(1) });
  expect(lent.teams[0]!.infos).toEqual([{ pos: 1, ...fields(hero(1)) }]);
  expect(mtrace.takeFaults().join()).toContain('not find role info by roleId!!! 9');
});

test('a saved line-up leaves out heroes that have gone, and its teams keep their numbers', () => {
  const saved = mforTeamUtil.formatFightFormation2Teams(FORMATION);
  expect([saved.teamIdxs, saved.posList]).toEqual([
    [0, 1],
    [[{ pos: 4, ...fields(hero(1)) }], [{ pos: 2, ...fields(hero(2)) }]],
  ]);
  // Both views share the same arrays, so a change to a team through one shows in the other.
  expect(saved.teamMap[1]).toBe(saved.posList[1]);
  expect(mforTeamUtil.teamPosList2FightTeam([[], ...saved.posList])).toEqual([
    { posList: [] },
    { posList: [{ pos: 4, roleUId: 'h1' }] },
    { posList: [{ pos: 2, roleUId: 'h2' }] },
  ]);
  // The conversion reads the player's id from here, so it has to be set first.
  muser.myData.attrInfo = { playerId: '7' } as PlayerAttr;
  muser.myData.setFormation(FORMATION, false);
  const { infos } = mforTeamUtil.formatFomation2Team(102, 0, 2);
  expect(infos.map(({ teamId, power, posMap }) => [teamId, power, Object.keys(posMap)])).toEqual([
    [1, 10, ['4']],
    [2, 20, ['2']],
  ]);
});

test('old records take what the heroes are now', () => {
  const [team] = mforTeamUtil.formatFightFormation2Teams(FORMATION).posList;
  muser.myData.updateOneRole(hero(1, 50));
  // Hero 8 is not among the player's heroes, so the refresh leaves this record at level 8. For
  // hero 1 it overwrites the level but not the place, which is no hero field.
  const gone = { pos: 7, ...fields(hero(8)) };
  mforTeamUtil.teamPosNewRoleInfo([team!, [gone]]);
  expect([team![0]!.level, team![0]!.pos, gone.level]).toEqual([50, 4, 8]);
});
