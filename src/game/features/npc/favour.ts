// Shared by the screens and the local server.
import { TOP_LEVEL_COST } from './WorldNpcConst';

export interface Favour {
  favLv: number;
  /** Within the level. */
  favExp: number;
}

/** What is left over at the highest level stays in `favExp`. */
export function favourAfter(
  track: readonly { IntimacyLevel: number; IntimacyCost: number }[],
  { favLv, favExp }: Favour,
  gained: number,
): Favour {
  const cost = track.find(row => row.IntimacyLevel === favLv)?.IntimacyCost ?? TOP_LEVEL_COST;
  const pool = favExp + gained;
  if (cost === TOP_LEVEL_COST || pool < cost) return { favLv, favExp: pool };
  return favourAfter(track, { favLv: favLv + 1, favExp: 0 }, pool - cost);
}

/** In percent: 100, less one for each band between the player's moral value and the character's. */
export function moralBonus(
  bands: readonly { Order: number; JusticeValMin: number; JusticeValMax: number }[],
  moral: number,
  npcBand: number,
): number {
  const own = bands.find(band => band.JusticeValMin <= moral && moral <= band.JusticeValMax)?.Order ?? npcBand;
  return 100 - Math.abs(npcBand - own);
}

/** What the bonus adds to the favour of the gifts that are given at once. */
export const bonusOf = (gained: number, percent: number): number => Math.floor((gained * percent) / 100);
