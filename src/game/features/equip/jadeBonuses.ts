// Which suits and resonances a set of jades switches on. The local server uses the same rules.
import { JADE_SLOTS } from './KnightSoulJadeConst';

export type SuitDic = Record<number, { isActive: boolean; SuitNum: number }>;
export type ResonanceDic = Record<number, { isActive: boolean; resonanceNum: number }>;

type Suit = Readonly<{ SuitID: number; ItemQuality: number; ExquisiteNum: number }>;
type Resonance = Readonly<{ ResonateID: number; StrongLv: number }>;

/** A better jade counts for a lesser suit. Of the suits that ask for the same number, only the best one met works. */
export function suitStates(rows: readonly Suit[], qualities: readonly number[]): SuitDic {
  const count = (row: Suit) => qualities.filter(quality => quality >= row.ItemQuality).length;
  const best = new Map<number, Suit>();
  for (const row of rows)
    if (count(row) >= row.ExquisiteNum && row.ItemQuality > (best.get(row.ExquisiteNum)?.ItemQuality ?? -1))
      best.set(row.ExquisiteNum, row);
  return Object.fromEntries(
    rows.map(row => [row.SuitID, { isActive: best.get(row.ExquisiteNum) === row, SuitNum: count(row) }]),
  );
}

export function resonanceStates(rows: readonly Resonance[], jades: readonly { slv: number }[]): ResonanceDic {
  return Object.fromEntries(
    rows.map(({ ResonateID, StrongLv }) => {
      const resonanceNum = jades.filter(({ slv }) => slv >= StrongLv).length;
      return [ResonateID, { isActive: resonanceNum >= JADE_SLOTS.length, resonanceNum }];
    }),
  );
}
