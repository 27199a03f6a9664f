// Scores by board, for players and guilds alike. Showing them is the leaderboards' business.
import type { GameServer } from '../core/GameServer';
import type { Player } from '../core/Player';
import { SharedState } from '../core/State';
import { wasGuild } from './guilds';

/** The boards that the base fills. Boards that are shown go by their `RankID` in `ranklist`. */
export const BOARD = { POWER: 101, ROAD: 201 } as const;

type BoardId = number | string;

export interface Score {
  /** Of a player, a bot or a guild. */
  id: string;
  score: number;
  /** What the board shows beside the score, such as a hero id or a tier. */
  extra?: Record<string, number>;
}

declare module '../core/Feature' {
  interface Feature {
    /** By `RankID`, for leaderboards that are split into divisions: the board of the player's division. */
    divisions?: Readonly<Partial<Record<number, (player: Player) => number>>>;
    /** For a leaderboard on which each player sees other scores than were reported; best first. */
    seenScores?(player: Player, rankId: number): Score[] | undefined;
  }
}

export const boardSeenBy = (player: Player, rankId: number): number =>
  player.game.features.find(feature => feature.divisions?.[rankId])?.divisions?.[rankId]?.(player) ?? rankId;

export function seenScores(player: Player, rankId: number): Score[] | undefined {
  for (const feature of player.game.features) {
    const scores = feature.seenScores?.(player, rankId);
    if (scores) return scores;
  }
  return undefined;
}

/** Whether an entry names somebody. */
export const isOfSomebody = (game: GameServer, { id }: Score): boolean => !!game.playerById(id) || wasGuild(game, id);

const boards = new SharedState(
  'boards',
  () => ({ scores: {} as Partial<Record<BoardId, Score[]>> }),
  ({ scores }, game, sift) => {
    for (const list of Object.values(scores)) sift(list!, entry => isOfSomebody(game, entry));
  },
);

/** Best first; of equal scores, the one that was reached first. */
export const standings = (game: GameServer, board: BoardId): readonly Score[] => boards.of(game).scores[board] ?? [];

/** From 1; 0 where the board has no such entry. */
export const placeOf = (game: GameServer, board: BoardId, id: string): number =>
  standings(game, board).findIndex(entry => entry.id === id) + 1;

/** Replaces the entry's score, also by a lower one. */
export function reportScore(game: GameServer, board: BoardId, id: string, score: number, extra?: Score['extra']): void {
  const list = (boards.of(game).scores[board] ??= []);
  const entry = extra ? { id, score, extra } : { id, score };
  const old = placeOf(game, board, id) - 1;
  if (list[old]?.score === score) return void (list[old] = entry);
  if (old >= 0) list.splice(old, 1);
  list.splice(list.findLastIndex(other => other.score >= score) + 1, 0, entry);
}

/** Takes one entry off the board or, without an id, all. */
export function clearScores(game: GameServer, board: BoardId, id?: string): void {
  boards.of(game).scores[board] = standings(game, board).filter(entry => id !== undefined && entry.id !== id);
}
