import { expect, test } from 'vitest';
import { honourFor } from '#server/features/arena/ladder';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { PlayedGame } from '#test/playedGame';
import { ArenaCfg } from '#src/game/features/arena/ArenaCfg';
import { ArenaLogic } from '#src/game/features/arena/ArenaLogic';
import { ArenaTimerLogic, TaskType } from '#src/game/features/arena/ArenaTimerLogic';

test('tiers by score, and honour by tier and streak, on which client and server agree', async () => {
  await PlayedGame.as('newcomer');
  expect([-5, 199, 200, 449, 9000].map(score => ArenaCfg.getRankIdByScore(score))).toEqual([1, 1, 2, 2, 10]);
  const cases = [
    [6, 0, 12, undefined],
    [5, 1, 8, undefined],
    [4, 2, 5, 2],
    [5, 4, 8, 4],
    [5, 99, 8, 15],
  ] as const;
  for (const [tier, winStreak, amount, bonus] of cases) {
    expect(ArenaLogic.instance.honourFor(tier, { rankId: 5, winStreak })).toEqual({ amount, bonus });
    expect(honourFor(5, tier, winStreak)).toBe(amount + (bonus ?? 0));
  }
});

test('after taps on two opponents, the line-up shown is that of the one who will be fought', async () => {
  const game = await PlayedGame.as('veteran');
  const logic = ArenaLogic.instance;
  for (const { id } of game.server.bots.slice(0, 2)) logic.prepareFight({ targetId: id, serverId: 1 });
  logic.onFormationBack({ playerId: game.server.bots[0]!.id, fid: 107, subId: 0, name: '', infos: [] });
  await game.run(1);
  expect(BattleLogic.instance.isFightIng).toBeFalsy();
});

test('a countdown of ticks can be taken over, and counts on without a screen that has closed', async () => {
  const game = await PlayedGame.as('newcomer');
  const timers = ArenaTimerLogic.instance;
  const screen = {};
  const calls: number[] = [];
  timers.add('cool', 5, TaskType.LoopNum);
  await game.run(1.5);
  timers.replace('cool', 0, 0, 0, left => calls.push(left), screen);
  await game.run(2);
  timers.release(screen);
  await game.run(1);
  expect([calls, timers.getTaskTime('cool')]).toEqual([[3, 2], 1]);
  await game.run(1);
  expect(timers.hasTask('cool')).toBe(false);
});
