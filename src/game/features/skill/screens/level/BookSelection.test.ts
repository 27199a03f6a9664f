/*
 * Checks which books the one-key choice takes from small stacks, and that repeating it with the
 * same need adds nothing.
 */
import { expect, test } from 'vitest';
import { BookSelection } from './BookSelection';

/** Stacks as [count, mastery of one book]. */
test.each([
  [
    'goes past the need by less than a book',
    [
      [3, 20],
      [5, 30],
    ],
    100,
    [3, 2],
  ],
  [
    'stops at an exact fill',
    [
      [9, 20],
      [5, 30],
    ],
    100,
    [5, 0],
  ],
  [
    'takes all where that is too little',
    [
      [1, 20],
      [1, 30],
    ],
    100,
    [1, 1],
  ],
  [
    'takes worthless books whole',
    [
      [4, 0],
      [5, 50],
    ],
    100,
    [4, 2],
  ],
])('the one-key choice %s', (_, stacks, need, chosen) => {
  const books = new BookSelection(
    stacks.map(([num, exp], i) => ({ itemId: i, uuid: String(i), num: num!, exp: exp! })),
  );
  // In the first case 3 × 20 leaves 40 to fill, so ceil(40 / 30) = 2 more books bring it to 120.
  expect(books.calculateSelByNeedExp(need)).toBe(true);
  expect(books.aCostItemList.map(entry => entry.sel)).toEqual(chosen);
  expect(books.calculateSelByNeedExp(need)).toBe(false);
});
