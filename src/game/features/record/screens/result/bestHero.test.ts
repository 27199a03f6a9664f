/*
 * Checks bestHero on two sides, "foe" and "me", where the hurts given for "me" become heroes with
 * roleCfgId 1, 2 and so on.
 */
import { expect, test } from 'vitest';
import type { FightRecordBaseInfo } from '#src/gen/messages';
import { bestHero } from './bestHero';

const side = (playerId: string, hurts: number[]) =>
  ({
    playerId,
    teamRecountDataList: [{ recountDataList: hurts.map((hurt, i) => ({ roleCfgId: i + 1, hurt })) }],
  }) as FightRecordBaseInfo;

test.each([
  ['all the damage', [0, 70], { roleId: 2, hurt: 70, share: '100' }],
  ['a third, the first of equals', [50, 50, 50], { roleId: 1, hurt: 50, share: '33.33' }],
  ['a round share', [20, 60], { roleId: 2, hurt: 60, share: '75.00' }],
  ['no damage at all', [0, 0], { roleId: 1, hurt: 0, share: '0' }],
  ['no heroes', [], null],
])('the best hero with %s', (_, hurts, best) => {
  // The foe's 999 is larger than every hurt in the table, so a case would fail if the other side
  // were counted.
  expect(bestHero([side('foe', [999]), side('me', hurts)], 'me')).toEqual(best);
});
