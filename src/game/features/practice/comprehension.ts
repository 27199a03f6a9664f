// The rules that the room's preview and the local server share.
import type { Rows } from '#src/gen/tables';
import { muniqueConst } from './UniqueConst';

type Material = Readonly<Rows['comprehend_item']>;
type Ranges = Readonly<Rows['comprehend_attribute']>;
/** Pairs of an id and a value. Those of one id add up. */
export type Pairs = readonly (readonly number[])[];

const { ATTRIBUTE_800, NOT_SKILL } = muniqueConst;
const RANGE_NUMBERS = [1, 2, 3, 4, 5, 6] as const;
const SUPPLEMENTARY_BOOKS = 3;

export const totalOf = (pairs: Pairs, id: number): number =>
  pairs.reduce((sum, [key, value]) => sum + (key === id ? Number(value) || 0 : 0), 0);

export const heroFits = (
  { Layer, SkillSeries }: Pick<Material, 'Layer' | 'SkillSeries'>,
  breakLv: number,
  seriesId = 0,
) => breakLv >= Layer && (!SkillSeries || SkillSeries === seriesId);

/** The material's last skill book whose six ranges all hold. */
export function aimedBook(material: Material, minds: Pairs, rangesOf: (book: number) => Ranges | null): number {
  const holds = (ranges: Ranges | null) =>
    !!ranges &&
    RANGE_NUMBERS.every(n => {
      const total = totalOf(minds, ATTRIBUTE_800 + n);
      return total >= ranges[`AttributeMin${n}`] && total <= ranges[`AttributeMax${n}`];
    });
  return material.Skills.findLast(book => holds(rangesOf(book))) ?? NOT_SKILL;
}

/** The books that come instead of the one aimed at, each with its part of `percent`. */
export function supplementaryBooks(library: Pairs, percent: number): { itemId: number; share: number }[] {
  const books = library.slice(0, SUPPLEMENTARY_BOOKS);
  const weights = books.reduce((sum, [, weight = 0]) => sum + weight, 0);
  return books.map(([itemId = 0, weight = 0]) => ({ itemId, share: weights && (percent * weight) / weights }));
}
