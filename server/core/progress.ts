// How far a player is, by the condition types that tasks, achievements and unlock rules name in their tables.
import type { Player } from './Player';
import { PlayerState } from './State';

export const PROGRESS = {
  // Measured from the state of a feature, which answers in its `measures`.
  SERVER_DAY: 1000,
  LEVEL: 1001,
  ROAD_NODE: 1002,
  TOWER_FLOOR: 1003,
  HERO_LEVEL: 1004,
  BRANCH_LINE: 1005,
  AFFAIR_DONE: 1008,
  NPC_FAVOUR: 1021,
  HERO_STAGE: 1027,
  GUILD_LEVEL: 1081,
  ARENA_TIER: 1216,
  CLOUD_FLOOR: 1217,
  ARENA_STREAK: 20093,
  GUILD_JOINED: 20064,

  // Counted with `countDeed` by the feature in which it happens.
  TREASURE_DRAWS_OF_ANY_KIND: 1055,
  LOGIN_DAYS: 1125,
  RECRUITS: 20041,
  SHOP_PURCHASES: 20051,
  INGOTS_SPENT: 20052,
  GUILD_DONATIONS: 20061,
  BOUNTIES: 20062,
  RED_PACKETS: 20063,
  TRIAL_FIGHTS: 20071,
  TRIAL_WINS: 20072,
  TRIAL_LOSSES: 20073,
  TRIAL_SWEEPS: 20074,
  ARENA_FIGHTS: 20091,
  ARENA_WINS: 20092,
  ARENA_LOSSES: 20094,
  ARENA_REVENGES: 20095,
  HERO_LEVEL_UPS: 20111,
  TREASURE_DRAWS: 21021,
  ROAD_EVENTS: 30011,
  GOOD_DEEDS: 30012,
  BAD_DEEDS: 30013,
  HERO_LEVEL_BREAKS: 30022,
  HERO_STAGE_UPS: 30023,
  TREASURES_ACTIVATED: 30041,
  TREASURE_STAR_UPS: 30042,
  TREASURES_AWAKENED: 30043,
  WORLD_EVENTS: 40011,
  WORLD_PLACES_OPENED: 40012,
  NPC_GIFTS: 40013,
  MAZES_FINISHED: 40014,
  MEETINGS: 40031,
  CLUES_READ: 40032,
  MEETINGS_SOUGHT: 40033,
  IDLE_COLLECTIONS: 40061,
  TOWER_FIGHTS: 40111,
  TOWER_SWEEPS: 40112,
  STARS: 50041,
  STAR_LEVELS: 50042,
  STAR_LEVELS_PERFECT: 50043,
} as const;

/** Pairs of an id and a value that it must reach; the id 0 stands for any. */
export type ProgressParam = readonly (readonly number[])[];

declare module './Feature' {
  interface Feature {
    /** How far a player is, for the types of `PROGRESS` that follow from this feature's state. */
    measures?: Readonly<Partial<Record<number, (player: Player, param: ProgressParam) => number>>>;
  }
  interface Deeds {
    /** For whoever counts within a day, a week or a season. */
    counted: { type: number; by: number };
  }
}

const counters = new PlayerState('progress', () => ({ totals: {} as Record<number, number> }));

/** Adds to the player's total of a type of `PROGRESS`, and announces it. */
export function countDeed(player: Player, type: number, by = 1): void {
  const { totals } = counters.of(player);
  totals[type] = (totals[type] ?? 0) + by;
  player.did('counted', { type, by });
}

/** What a feature measures for the type, or else the total of all time. */
export function progressOf(player: Player, type: number, param: ProgressParam = []): number {
  const measure = player.game.features.findLast(feature => feature.measures?.[type])?.measures?.[type];
  return measure ? measure(player, param) : (counters.of(player).totals[type] ?? 0);
}

/** Whether a table's condition holds. The type 0 always does. */
export function isReached(player: Player, type: number, progress: number, param?: ProgressParam): boolean {
  return !type || progressOf(player, type, param) >= progress;
}
