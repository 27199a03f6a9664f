/*
 * Exercises the team editor's model on a tab list that is created in a shell world opened before
 * each test and closed after it. Each test starts from one team without heroes and none chosen,
 * then sets teams, limits and the choice through the model's methods. Results are read from the
 * tabs, the model's getters and the faults collected by the world.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { CompFSTeamModel } from '#src/game/lineup/CompFSTeamModel';
import { CompFSTeamGui } from '#src/gen/gui/Common';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';
import type { LineupHero } from './LineupHero';
import type { TeamPosInfo } from './TeamPosInfo';

const hero = (n: number): LineupHero => ({
  roleUId: `h${n}`,
  roleId: n,
  breakLv: 30,
  potential: 0,
  level: 1,
  quality: 3,
});
const team = (...heroes: number[]): TeamPosInfo[] => heroes.map((n, i) => ({ ...hero(n), pos: i + 1 }));

let world: World;
let model: CompFSTeamModel;
beforeEach(async () => {
  world = await openShell();
  model = new CompFSTeamModel(CompFSTeamGui.createInstance());
  model.initDefTeamRoles();
});
afterEach(() => world.close());

const tabs = () =>
  model.oTeam.m_list.children.map(tab => [
    tab.text,
    (tab as unknown as { m_ctrlRed: { selectedPage: string } }).m_ctrlRed.selectedPage,
  ]);

test('tabs tell which teams could take more heroes; their order is asked for only where there are several', () => {
  model.setShowChangeTeam(true);
  // Setting the limit redraws no tab by itself; the later setters of teams and team count do.
  model.setEveryTeamRoleN(2);
  expect(tabs()).toEqual([['1', 'yes']]);
  model.setMyTeams([team(1, 2), team(3)]);
  model.setTotTeamNum(3);
  // With a limit of 2, team 1 is full, team 2 holds one hero, and team 3 has no list and counts as
  // 0. The order tab is never marked.
  expect(tabs()).toEqual([
    ['1', 'no'],
    ['2', 'yes'],
    ['3', 'yes'],
    ['a', 'no'],
  ]);
});

test('there is room in a team that is chosen and not full', () => {
  expect(model.getCurTeamHasEmptyPos()).toBe(-1);
  model.setEveryTeamRoleN(2);
  model.setMyTeams([team(1, 2), team(3)]);
  model.setTotTeamNum(2);
  model.changeByTeamIdx(0);
  expect([model.getCurTeamHasEmptyPos(), model.getTeamHasEmptyPos()]).toEqual([-1, 1]);
});

test('heroes come, move and leave; each stands in one team', () => {
  model.setMyTeams([team(1, 2), team(3)]);
  model.setTotTeamNum(2);
  model.initMyRolesTeamAndPos();
  model.changeByTeamIdx(0);
  // Hero 2 is already entered, so only his place changes and the total stays 3; hero 4 is new and
  // makes it 4.
  model.addRoleToTeam(hero(2), 6);
  model.addRoleToTeam(hero(4), 7);
  expect([model.roleTotNum, model.myTeams[0]!.map(place => [place.roleId, place.pos])]).toEqual([
    4,
    [
      [1, 1],
      [2, 6],
      [4, 7],
    ],
  ]);
  expect(model.filterRolesByInOtherTeams([1, 3, 5].map(hero)).map(one => one.roleId)).toEqual([1, 5]);
  model.roleLeaveTeam('h3');
  // Leaving without being in a team changes no count and logs no fault, unlike placing such a hero
  // below.
  model.roleLeaveTeam('h9');
  expect([model.roleTotNum, model.myTeams[1], model.isRoleInOtherTeam('h3')]).toEqual([3, [], false]);
  expect(world.faults).toEqual([]);
  model.setRolePos('h3', 1);
  expect(world.faults.join()).toContain('set role team pos not find roleUId!!! h3');
});
