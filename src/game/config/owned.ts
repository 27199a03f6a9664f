import type { ItemNum } from './ItemNum';

export interface OwnedHero {
  roleId: number;
  breakLv: number;
}

/**
 * What some accessors ask about the player. The player's data store and the bag put their answers here where they are
 * defined; until then the player owns nothing.
 */
export const owned = {
  heroByUId: (_roleUId: string): OwnedHero | null => null,
  heroByRoleId: (_roleId: number): OwnedHero | null => null,
  isHonest: (): boolean => true,
  itemNum: (_itemId: number): number => 0,
  /** May ask the server whether its count is newer. */
  itemEnough: (_itemId: number, _num: number): boolean => false,
  heroSigns: (_camps: number[]): ItemNum[] => [],
};
