import type { LoginSC, PlayerAttrSC } from '#src/gen/messages';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { routeNames } from './routeNames';

const NAMED = {
  level: GLOBAL_ID.USER_LEVEL,
  headid: GLOBAL_ID.USER_HEAD,
  fight: GLOBAL_ID.USER_FIGHT,
  knightRoleExp: ITEM_ID.KNIGHT_EXP,
  exp: ITEM_ID.POPULARITY,
  moral: ITEM_ID.MORAL,
  sliver: ITEM_ID.SILVER,
  ingot: ITEM_ID.INGOT,
  ingot_new: ITEM_ID.INGOT_NEW,
} as const;

class Attributes {
  #delta: (id: number) => number;

  constructor(delta: (id: number) => number) {
    this.#delta = delta;
  }

  /** By how much the value under this id has risen since it was last kept. */
  deltaId(id: number): number {
    return this.#delta(id);
  }
}
routeNames(Attributes, NAMED);

/**
 * The player: amounts of currencies and the attributes that have an id under their ids, all else under the names of the
 * login's messages. A few of the ids have names too. What no message has brought yet is absent.
 */
export type PlayerAttr = Attributes &
  LoginSC &
  PlayerAttrSC &
  Record<keyof typeof NAMED, number> &
  Record<number, number>;

export const newPlayerAttr = (delta: (id: number) => number): PlayerAttr => new Attributes(delta) as PlayerAttr;
