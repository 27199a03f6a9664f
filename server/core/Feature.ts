import type { Answer, Asked, PacketId } from '#src/game/net/PacketID';
import type { Fields } from '#src/gen/fields';
import type { Player } from './Player';

/** What a feature answers. Returning nothing sends nothing; a `Refusal` thrown on the way is shown to the player. */
export type Answers = { readonly [Id in PacketId]?: (player: Player, asked: Asked<Id>) => Answer<Id> | void };

/** Who keeps which goods for players. */
export interface Keeper {
  /** Without it: all that nobody else keeps. */
  keeps?(player: Player, itemId: number): boolean;
  count(player: Player, itemId: number): number;
  /** Tells the player, too. Never asked to go below nothing. */
  change(player: Player, itemId: number, by: number): void;
}

/** One file in server/features gives one of these as `feature`. */
export interface Feature {
  answers: Answers;
  keeper?: Keeper;
  /** Its part of the login reply. */
  atLogin?(player: Player): Partial<Fields['LoginSC']>;
}

/** A feature's share of the player's object: plain data, made when first asked for. */
export class Part<Data extends object> {
  constructor(
    private name: string,
    private start: (player: Player) => Data,
  ) {}

  of(player: Player): Data {
    return (player.data.parts[this.name] ??= this.start(player)) as Data;
  }
}

/** Tells the player why not. */
export class Refusal extends Error {}
