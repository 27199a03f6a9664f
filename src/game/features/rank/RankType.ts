import type { ProgressInfo, RankGangInfo, RankPlayerInfo } from '#src/gen/messages';

/** A decoded entry of any board. An empty place has only its `rank`. */
export interface RankEntry {
  /** From 1; the own entry has 0 or less while it is not on the board. */
  rank: number;
  score?: number;
  like?: number;
  /** A player or a guild, by the board. */
  info?: (Partial<RankPlayerInfo & RankGangInfo> & { name: string }) | null;
  extendData?: { level?: number; roleId?: number; fight?: number } | null;
  gangName?: string;
  memberNum?: number;
}

export interface RankIdList {
  rankId: number;
  myRank: RankEntry | null;
  /** Place r stands at r - 1; places that no reply filled are gaps. */
  ranks: (RankEntry | undefined)[];
  /** Set on the stand-in for a list that has not come. */
  empty?: boolean;
}

/** The first places of a group, by board. */
export type RankFirsts = Partial<Record<number, { rankId: number; rank: RankEntry | null }>>;

export interface RankProgressRecord {
  rankId: number;
  list: ProgressInfo[];
  map: Partial<Record<number, ProgressInfo>>;
}
