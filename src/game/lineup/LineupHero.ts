import type { HeroFields } from './TeamPosInfo';

/** A hero that an editor can place: the player's own, or one lent by a mode. */
export interface LineupHero extends HeroFields {
  roleUId: string;
  fight?: number;
}
