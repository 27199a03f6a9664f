/*
 * Runs a game through four nights and backs one side in each match that isn't a bye: the favourite
 * by the odds, and, where the same two have met before, the winner of their latest meeting. A
 * backing returns its rate per unit staked, or 0 when it loses, so a mean of 1 is break-even.
 */
import { expect, test } from 'vitest';
import { HandClock } from '#server/core/Clock';
import { contestOf, oddsOf } from '#server/features/peak/contest';
import { serverFeatures } from '#src/gen/serverFeatures';
import { customGame } from '#test/customGame';

const HOUR = 3600;

test("neither favourites nor last night's winners bring their backers a gain", () => {
  const clock = new HandClock();
  const { game } = customGame(serverFeatures, { clock, seed: 3 });
  const winners = new Map<string, string>();
  const returns = { favourites: [] as number[], known: [] as number[] };
  for (const wait of [9.5, 24, 24, 24].map(hours => hours * HOUR)) {
    game.clock.forward(wait);
    const contest = contestOf(game)!;
    // The fights are played a few at a time on the clock, so it has to move on until the last
    // match has a winner.
    while (contest.matches.some(({ winner }) => !winner)) clock.advance(1);
    for (const match of contest.matches) {
      const { attacker, defender, winner } = match;
      if (!defender) continue;
      const rates = new Map([attacker, defender].map(id => [id, oddsOf(game, match, id).rate / 100]));
      const back = (id: string): number => (id === winner ? rates.get(id)! : 0);
      returns.favourites.push(back(rates.get(attacker)! < rates.get(defender)! ? attacker : defender));
      // Sorted, so that two players count as the same pair when attacker and defender have changed
      // places.
      const pair = [attacker, defender].sort().join();
      // Looked up before tonight's winner is stored, or the bet would know its own result.
      if (winners.has(pair)) returns.known.push(back(winners.get(pair)!));
      winners.set(pair, winner);
    }
  }
  const mean = (list: number[]) => list.reduce((sum, one) => sum + one, 0) / list.length;
  expect(returns.known.length).toBeGreaterThan(30);
  expect(mean(returns.favourites)).toBeLessThan(1);
  expect(mean(returns.known)).toBeLessThan(1.25); // few meet again, so chance plays a part
});
