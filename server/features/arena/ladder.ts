// Scores and tiers of the ranked duel. The score is kept on the arena's leaderboard.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { toNumbers } from '#src/game/config/ItemNum';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { placeOf, reportScore, standings } from '../../base/boards';
import { announce } from '../../base/chat';
import { DAY, weekStart } from '../../core/calendar';
import type { Player } from '../../core/Player';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

export const LADDER = mrankConst.RANK_ID.ARENA;
const SEASON_WEEKS = 2;
const BASE_STAKE = 4;
const NEW_LEADER_MESSAGE = 1102;

export const duelist = new PlayerState('arena', () => ({
  streak: 0,
  bestStreak: 0,
  bestTier: 0,
  /** Only who has duelled in the season gets its daily and final rewards. */
  hasDuelled: false,
  /** A defence was lost while the player was away. */
  hasUnseenLoss: false,
}));

export const scoreOf = ({ game, id }: Player): number => standings(game, LADDER).find(one => one.id === id)?.score ?? 0;

export const tierAt = (score: number): Row<'arena_rank'> =>
  tables.rows('arena_rank').findLast(row => row.RankScore <= score)!;

export const tierOf = (player: Player): Row<'arena_rank'> => tierAt(scoreOf(player));

export function setScore(player: Player, score: number): void {
  const own = duelist.of(player);
  const level = tierAt(score).RankID;
  own.bestTier = Math.max(own.bestTier, level);
  reportScore(player.game, LADDER, player.id, score, { level });
}

/** A score never falls below 0. Returns the change that was made. */
export function changeScore(player: Player, by: number): number {
  const { game, id } = player;
  const [before, place] = [scoreOf(player), placeOf(game, LADDER, id)];
  const after = Math.max(0, before + by);
  setScore(player, after);
  if (place !== 1 && placeOf(game, LADDER, id) === 1) announce(game, NEW_LEADER_MESSAGE, { values: [player.name] });
  return after - before;
}

/** The score for a win and the streak's bonus on top, as the list of opponents shows them beforehand. */
export function gainFor(ownTier: number, foeTier: number, streak: number): { amount: number; bonus: number } {
  const amount = toNumbers(tables.global(GLOBAL_ID.ARENA_CHALLENGE_WIN)[0]!)[1 + Math.sign(ownTier - foeTier)]!;
  const steps = tables.global(GLOBAL_ID.ARENA_WINSTREAK_CFG).map(toNumbers);
  const bonuses = steps.flatMap(([from, bonus]) => (streak > 1 && streak >= from! ? bonus! : []));
  return { amount, bonus: Math.max(0, ...bonuses) };
}

/** What a defeat costs, and what a defence that holds brings. */
export const stakeOf = (player: Player): number => BASE_STAKE + tierOf(player).RankID;

/** Seasons end at every second weekly reset. */
export function seasonEnd(after: number): number {
  const week = Math.round(weekStart(after) / (7 * DAY));
  return weekStart(after, SEASON_WEEKS - (week % SEASON_WEEKS));
}
