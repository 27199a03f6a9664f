/*
 * Plays whole brackets in which the lower number always wins, from a full field of 32 down to
 * nobody, and checks the first-stage line-up, the byes and the podium.
 */
import { expect, test } from 'vitest';
import { playBracket, podiumOf } from './bracket';

test.each([
  { entrants: 32, byes: 0, podium: ['1', '2', '3'] },
  { entrants: 29, byes: 3, podium: ['1', '2', '3'] },
  { entrants: 3, byes: 11, podium: ['1', '2', '3'] },
  { entrants: 1, byes: 5, podium: ['1'] },
  { entrants: 0, byes: 0, podium: [] },
])('a bracket of $entrants in which the better seed always wins', ({ entrants, byes, podium }) => {
  const ids = Array.from({ length: entrants }, (_, i) => String(i + 1));
  const matches = playBracket(ids, true, ({ attacker, defender }) => Number(attacker) < Number(defender));
  const first = matches.filter(({ stage }) => stage === 1).flatMap(({ attacker, defender }) => [attacker, defender]);
  expect(first.filter(Boolean).toSorted()).toEqual(ids.toSorted());
  // Three entrants make 11 byes: three in each of stages 1 to 3, one in the semi-finals, and one
  // in the match for third place, since the other semi-final had no loser.
  expect(matches.filter(({ defender }) => !defender)).toHaveLength(byes);
  expect(podiumOf(matches)).toEqual(podium);
});
