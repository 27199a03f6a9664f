import type { Answer, Asked, PacketId } from '#src/game/net/PacketID';
import type { Fields } from '#src/gen/fields';
import type { GameServer } from './GameServer';
import type { Goods } from './goods';
import type { Player } from './Player';

/** Returning nothing sends no reply; a `Refusal` thrown on the way is shown to the player. */
export type Answers = { readonly [Id in PacketId]?: (player: Player, asked: Asked<Id>) => Answer<Id> | void };

/** What can be announced with `player.did`, by name. The file that announces a deed adds it by declaration merging. */
export interface Deeds {
  gained: Goods;
  spent: Goods;
  /** All that one gift brought, as it arrived. */
  received: readonly Goods[];
}

/** Holds some kinds of goods for players. A feature's keeper goes before those of the base. */
export interface Keeper {
  /** Left out by the bag, which takes whatever nobody else keeps. */
  keeps?(itemId: number): boolean;
  count(player: Player, itemId: number): number;
  /** Also pushes the change. Never asked to take more than there is. Returns what was given instead, if anything. */
  change(player: Player, itemId: number, by: number): readonly Goods[] | void;
}

/** Something that happens at a set time. After a pause all missed alarms ring in order, each with the clock at its time. */
export interface Alarm {
  /** Its first time later than `after`, or `Infinity`. Asked again after every request and every alarm. */
  next(game: GameServer, after: number): number;
  ring(game: GameServer): void;
}

/** What a file in server/features exports as `feature`. Files in server/base add hooks by declaration merging. */
export interface Feature {
  /** File names of the features whose hooks must run before this one's. The base always does. */
  after?: readonly string[];
  answers?: Answers;
  /** Listeners to deeds. */
  on?: { readonly [Name in keyof Deeds]?: (player: Player, deed: Deeds[Name]) => void };
  keeper?: Keeper;
  alarms?: readonly Alarm[];

  // The next four run once each, also in a saved world that is older than the hook.
  /** For each bot, whose level and heroes are set. */
  bot?(bot: Player): void;
  /** For the world, after the bots. */
  world?(game: GameServer): void;
  /** For every new player, veterans included. */
  newcomer?(player: Player): void;
  /** The feature's share of a veteran, after all `newcomer` hooks. */
  veteran?(player: Player): void;

  /** Its fields of the login reply. Pushes don't reach the client yet. `replacesLine`: the last line lasted until now. */
  atLogin?(player: Player, replacesLine: boolean): Partial<Fields['LoginSC']> | void;
  /** When the player's connection has ended. */
  atLeave?(player: Player): void;
  /** After each of the player's requests has been answered: the place to push what follows from others' changes. */
  afterRequest?(player: Player, packetId?: number): void;
  /**
   * At each reset, for every player but the bots, online or not. The week's comes before that day's. They only count anew:
   * the clients ask again for whatever changes with the day.
   */
  onNewDay?(player: Player): void;
  onNewWeek?(player: Player): void;
  /** After all players': for guilds, bots and whatever else players share. */
  onWorldsNewDay?(game: GameServer): void;
  onWorldsNewWeek?(game: GameServer): void;
}
