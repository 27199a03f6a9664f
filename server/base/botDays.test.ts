/*
 * Builds a game for each test and checks how strong its bots are. Two tests take figures first,
 * move the clock and compare: power after a week, climbing scores after sixty days. The third
 * leaves the clock alone and holds the bots' arena teams against the guards of their tier.
 */
import { expect, test } from 'vitest';
import { BOARD, standings } from '#server/base/boards';
import { heroPower, powerOf } from '#server/base/heroes';
import { teamsOf } from '#server/base/lineups';
import { tables } from '#server/core/Tables';
import { tierOf } from '#server/features/arena/ladder';
import { guardCard } from '#server/features/arena/opponents';
import { feature as rank } from '#server/features/rank';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { mrankConst, TOWER_BOARDS, TRIAL_BOARDS } from '#src/game/features/rank/RankConst';
import { serverFeatures } from '#src/gen/serverFeatures';
import { customGame } from '#test/customGame';

const { RANK_ID } = mrankConst;
const DAY = 86_400;

test('bots grow every day, some faster than others', () => {
  const { game, clock } = customGame();
  const before = game.bots.map(powerOf);
  clock.advance(7 * DAY);
  const growth = game.bots.map((bot, i) => powerOf(bot) / before[i]!);
  // Practice alone brings the least zealous bot 7 × 0.045 × 0.5 = 0.1575 of its heroes'
  // level-and-stage power.
  expect(Math.min(...growth)).toBeGreaterThan(1.1);
  expect(Math.max(...growth)).toBeGreaterThan(1.2 * Math.min(...growth));
});

test('bots get further on every climb, and nobody beyond its end', () => {
  const { game, clock } = customGame({ rank });
  const climbs = [BOARD.ROAD, RANK_ID.WUJI, RANK_ID.CLOUD_SPACE, ...TOWER_BOARDS, ...TRIAL_BOARDS];
  const scores = () => climbs.map(board => standings(game, board).map(({ score }) => score));
  const before = scores();
  clock.advance(60 * DAY);
  scores().forEach((now, i) => {
    const end = tables.rows('rank_rate_reward').findLast(({ RankID }) => RankID === climbs[i])!.Rate;
    // Standings are best first: the tenth place must have risen, while the leader may not pass the
    // board's last rate.
    expect(now[9], `board ${climbs[i]}`).toBeGreaterThan(before[i]![9]!);
    expect(now[0], `board ${climbs[i]}`).toBeLessThanOrEqual(end);
  });
});

test('the guards of an arena tier are about as strong as who stands there', () => {
  const { game } = customGame(serverFeatures);
  const powers: Record<number, number[]> = {};
  for (const bot of game.bots) {
    const [team] = teamsOf(bot, FORMATION_FID.ARENA_DEFEND);
    // Tiers where no bot stands get no entry, so their guards go unchecked.
    (powers[tierOf(bot).RankID] ??= []).push(team!.reduce((sum, { hero }) => sum + heroPower(bot, hero), 0));
  }
  const guards = tables.rows('robot_cfg').map(({ RobotID }) => guardCard(String(RobotID)).power);
  for (const [tier, all] of Object.entries(powers)) {
    const mean = all.reduce((sum, one) => sum + one, 0) / all.length;
    // The first tier's guards wait for players who have never duelled.
    if (Number(tier) === 1) continue;
    // Guards are taken in table order, two to a tier: tier 2 gives slice(2, 4), the third and
    // fourth rows.
    for (const guard of guards.slice(2 * Number(tier) - 2, 2 * Number(tier))) {
      expect(guard / mean, `tier ${tier}`).toBeGreaterThan(0.6);
      expect(guard / mean, `tier ${tier}`).toBeLessThan(1.6);
    }
  }
});
