/*
 * Checks the walk of the hub's arrows, the summed price of hero levels and the cutting of stories
 * into pages. The walk and the price run on small tables laid down in each test, on a new logic
 * object whose walk starts at index 0. The last test reads the game's real biographies instead.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import type { RoleInfo } from '#src/game/player/RoleInfo';
import { useTables } from '#test/config';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { storyPages } from '#src/game/features/knight/storyPages';

test.each([
  { stages: [6, 2, 7], isStagePage: true, walk: ['2', undefined, '0'] },
  { stages: [6, 2], isStagePage: true, walk: [undefined, undefined, undefined] },
  { stages: [6, 2, 7], isStagePage: false, walk: ['1', '2', '1'] },
])('next, next, previous over the stages $stages (stage page: $isStagePage)', ({ stages, isStagePage, walk }) => {
  // The stage page needs a breakLv of 5, so the hero at 2 is skipped there. A step that finds
  // nobody leaves the position alone, which is why going back from index 2 gives '0'.
  useTables({ globalid: [{ ID: 1026, Value: '5' }] });
  const logic = new KnightDetailLogic();
  logic.setRoleList(stages.map((breakLv, i) => ({ roleUId: String(i), breakLv }) as RoleInfo));
  logic.doNextHeroInfo(false, isStagePage); // a look ahead moves nothing
  const next = () => logic.doNextHeroInfo(true, isStagePage);
  expect([next(), next(), logic.doLastHeroInfo(true, isStagePage)]).toEqual(walk);
});

test('what a hero of any level has cost ends with the table', () => {
  useTables({
    role: [{ RoleID: 1, UpgradeExpID: 1 }],
    role_upgradeexp: [1, 2, 3].map(level => ({ RoleLevel: level, UpgradeExp1: '7_10' })),
  });
  // Levels are picked from the table's rows, not counted up, so even 2 ** 40 ends at three rows of
  // 10.
  const cost = (level: number, from?: number) => new KnightDetailLogic().getRoleLevelItemCost(1, level, from)[0]?.num;
  expect([cost(2), cost(3, 2), cost(2 ** 40)]).toEqual([10, 10, 30]);
});

test.each([
  { story: '字'.repeat(45), lines: [[20, 20, 5]] },
  { story: '甲 乙\n\n\n丙', lines: [[2, 1]] },
  { story: `${'字'.repeat(20)}\n字`, lines: [[20, 1]] },
  { story: '字'.repeat(300), lines: [Array(14).fill(20), [20]] },
  { story: ' \n', lines: [] },
])('a story is cut into lines of $lines', ({ story, lines }) => {
  // Spaces and empty lines vanish, and a page holds 14 lines: 300 characters make 15 lines, the
  // last on a second page.
  expect(storyPages(story).map(page => page.map(line => line.length))).toEqual(lines);
});

// The pages are cut by count, so the texts have to see to it.
test('no line of a biography begins with a punctuation mark', () => {
  // The path is relative, so the tests must run from the project's root.
  const rows = JSON.parse(readFileSync('assets/JsonConfig/tables/rolestory.json', 'utf8')) as { Story: string }[];
  const lines = rows.flatMap(({ Story }) => storyPages(Story).flat());
  expect(lines.filter(line => /^[，。、；：！？…—”’》）]/.test(line))).toEqual([]);
});
