/*
 * Checks how the aimed book is picked from the six attribute ranges, and how a percentage is split
 * among the substitute books.
 */
import { expect, test } from 'vitest';
import type { Rows } from '#src/gen/tables';
import { aimedBook, supplementaryBooks } from './comprehension';

const open = Object.fromEntries(
  [1, 2, 3, 4, 5, 6].flatMap(n => [
    [`AttributeMin${n}`, 0],
    [`AttributeMax${n}`, 99],
  ]),
);
/**
 * Book 1 needs 801 at 10 or more. Book 2 needs 801 at 20 or more and 803 at 5 or less. The bounds
 * themselves count as inside.
 */
const RANGES = {
  1: { ...open, AttributeMin1: 10 },
  2: { ...open, AttributeMin1: 20, AttributeMax3: 5 },
} as unknown as Record<number, Rows['comprehend_attribute']>;
const material = { Skills: [1, 2] } as unknown as Rows['comprehend_item'];

test.each([
  ['below every range', [[801, 9]], 0],
  [
    'on a lower bound, summed over sources',
    [
      [801, 4],
      [801, 6],
    ],
    1,
  ],
  [
    'within both: the later book',
    [
      [801, 20],
      [803, 5],
      [804, 50],
    ],
    2,
  ],
  [
    'above an upper bound',
    [
      [801, 20],
      [803, 6],
    ],
    1,
  ],
  [
    'brought back by a negative material',
    [
      [801, 20],
      [803, 10],
      [803, -5],
    ],
    2,
  ],
])('the book aimed at, %s', (_what, minds, book) => {
  expect(aimedBook(material, minds, id => RANGES[id]!)).toBe(book);
});

test('the first three other books share what is left by their weights', () => {
  // The fourth book is cut off before the weights are summed, so the sum is 4 and not 100: 65 × 1
  // / 4 = 16.25 and 65 × 2 / 4 = 32.5.
  const shares = supplementaryBooks(
    [
      [7, 1],
      [8, 1],
      [9, 2],
      [10, 96],
    ],
    65,
  ).map(({ share }) => share);
  expect(shares).toEqual([16.25, 16.25, 32.5]);
});
