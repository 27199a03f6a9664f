import type { ItemNum } from './ItemNum';

export interface OwnedHero {
  roleId: number;
  breakLv: number;
}

/**
 * Hooks through which accessors query what the player owns. The player's data and the bag set them on import; until
 * then the player owns nothing.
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
