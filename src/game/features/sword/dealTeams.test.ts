import { expect, test } from 'vitest';
import { dealTeams } from './dealTeams';

const GROUP = { TeamNum: 2, RoleNum: 3, LayerID: 40 };

// A hero's id is its power, and even ids are defenders. Hero 99 is below the group's stage.
test.each([
  ['the weakest are left out', [1, 2, 3, 4, 5, 6, 7, 8], ['8 6 7', '4 5 3']],
  ['the last team is short', [1, 2, 3, 4], ['4 2 3', '1']],
  ['a low stage never enters', [99, 1], ['1']],
  ['nobody', [99], []],
])('dealing teams: %s', (_, ids, expected) => {
  const heroes = ids.map(id => ({ roleId: id, fight: id, breakLv: id === 99 ? 30 : 40 }));
  const teams = dealTeams(heroes, GROUP, id => id % 2);
  expect(teams.map(team => team.map(({ hero }) => hero.roleId).join(' '))).toEqual(expected);
});
