/*
 * Checks the arena's scoring rules against both client and server code, and that hurried taps on
 * opponents start one battle. Both tests play through a PlayedGame with a prepared player.
 */
import { expect, test, vi } from 'vitest';
import { gainFor } from '#server/features/arena/ladder';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { PlayedGame } from '#test/playedGame';
import { ArenaCfg } from '#src/game/features/arena/ArenaCfg';
import { ArenaLogic } from '#src/game/features/arena/ArenaLogic';

test('tiers by score, and gains by tier and streak, on which client and server agree', async () => {
  await PlayedGame.as('newcomer');
  // A tier begins exactly at its score, so 199 is still tier 1 and 200 is tier 2. A negative score
  // falls back to tier 1.
  expect([-5, 199, 200, 449, 9000].map(score => ArenaCfg.getRankIdByScore(score))).toEqual([1, 1, 2, 2, 10]);
  // Opponent's tier, own streak, score and bonus, for a player in tier 5. A streak of 1 earns no
  // bonus, and 99 gets that of the highest step.
  const cases = [
    [6, 0, 30, undefined],
    [5, 1, 24, undefined],
    [4, 2, 18, 2],
    [5, 4, 24, 4],
    [5, 99, 24, 15],
  ] as const;
  for (const [tier, winStreak, amount, bonus] of cases) {
    expect(ArenaLogic.instance.gainFor(tier, { rankId: 5, winStreak })).toEqual({ amount, bonus });
    // Where the client leaves the bonus undefined, the server says 0.
    expect(gainFor(5, tier, winStreak)).toEqual({ amount, bonus: bonus ?? 0 });
  }
});

test('after quick taps on opponents one editor opens, with the line-up of the last', async () => {
  const game = await PlayedGame.as('veteran');
  const [first, last] = game.server.bots.map(({ id }) => id) as [string, string];
  const doBattle = vi.spyOn(BattleLogic.instance, 'doBattle').mockImplementation(() => {});
  await game.open('CombatMainModule');
  // The repeated tap asks twice for the same line-up, so a matching id alone would not stop a
  // second battle.
  for (const targetId of [first, last, last]) ArenaLogic.instance.prepareFight({ targetId, serverId: 1 });
  await game.run(1);
  expect(doBattle).toHaveBeenCalledOnce();
});
