import { expect, test } from 'vitest';
import { favourAfter } from './favour';

const TRACK = [50, 80, -1].map((IntimacyCost, i) => ({ IntimacyLevel: i + 2, IntimacyCost }));

test.each([
  [19, 2, 49],
  [20, 3, 0],
  [120, 4, 20],
])('%i favour on top of level 2 with 30 gives level %i with %i', (gained, favLv, favExp) => {
  expect(favourAfter(TRACK, { favLv: 2, favExp: 30 }, gained)).toEqual({ favLv, favExp });
});
