import type { HeroFields } from './TeamPosInfo';

/** Whoever an editor can place: one of the player's heroes, or one that a mode lends him. */
export interface LineupHero extends HeroFields {
  roleUId: string;
  fight?: number;
}
