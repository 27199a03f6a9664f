// The season's calendar, and who stands where in it.
import { mrankConst } from '#src/game/features/rank/RankConst';
import { DuelBook, noReports } from '../../base/fights/duels';
import { placeOf, standings } from '../../base/boards';
import { dayStart, HOUR, timeOfDay, weekday } from '../../core/calendar';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { PlayerState } from '../../core/State';
import { type Row, tables } from '../../core/Tables';

export type Group = Row<'swordfight_group'>;

export const FIRST_SCORE = 1000;
const FRIDAY = 5;

/**
 * A week from Friday's reset: sign-up from ten o'clock, matches from Sunday up to the last hour. Whatever counts to the
 * season's end speaks of the matches, so they last nearly as long.
 */
export function seasonAt(time: number) {
  const start = dayStart(time, -((weekday(time) - FRIDAY + 7) % 7));
  return {
    actOpenTime: timeOfDay(start, '10:00'),
    scoreMatchOpenTime: dayStart(start, 2),
    scoreMatchCloseTime: dayStart(start, 7) - HOUR,
    scoreMatchEndTime: dayStart(start, 7),
  };
}

export function phaseOf({ clock }: GameServer): 'closed' | 'signUp' | 'matches' | 'settlement' {
  const now = clock.now();
  const season = seasonAt(now);
  if (now < season.actOpenTime) return 'closed';
  if (now < season.scoreMatchOpenTime) return 'signUp';
  return now < season.scoreMatchCloseTime ? 'matches' : 'settlement';
}

export const entrant = new PlayerState('sword', () => ({
  groupId: 0,
  lastGroupId: 0,
  /** The place that the player has last been shown. */
  seenRank: 0,
  /** Of all seasons. */
  battleCount: 0,
  /** The groups for which a defence has been saved. */
  defended: [] as number[],
  /** The matched opponent, until the fight. */
  foeId: '',
}));

const saved = new PlayerState('swordReports', noReports);
export const reports = new DuelBook(saved);

export const groupById = (groupId: number): Group | undefined => tables.find('swordfight_group', 'GroupID', groupId);

/** Each group has a board of its own behind the tournament's leaderboard. */
export const boardOf = (groupId: number): number => mrankConst.RANK_ID.SWORD * 100 + groupId;

export const scoreOf = ({ game, id }: Player, groupId: number): number =>
  standings(game, boardOf(groupId)).find(entry => entry.id === id)?.score ?? 0;

/** 0 for a player who has not signed up. */
export const rankOf = (player: Player): number => placeOf(player.game, boardOf(entrant.of(player).groupId), player.id);
