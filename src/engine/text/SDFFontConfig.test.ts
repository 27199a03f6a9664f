/*
 * Checks how a font finds letters and measures text, using a small font with a single page whose
 * picture is missing.
 */
import { expect, test } from 'vitest';
import { type LetterData, SDFFontConfig } from '#src/engine';

const letter = (id: number, xadvance: number): LetterData => ({
  id,
  x: 0,
  y: 0,
  width: 8,
  height: 9,
  xoffset: 0,
  yoffset: 0,
  xadvance,
  page: 0,
});
const font = (charData: LetterData[]) =>
  new SDFFontConfig({ size: 20, padding: [1, 2, 3, 4], pageData: [{ id: 0, file: 'page.webp' }], charData }, [null]);

test('letters are found by code and by character; the later of two wins', () => {
  const it = font([letter(65, 5), letter(65, 6)]);
  expect(it.getLetter('65')).toMatchObject({ w: 8, h: 9, xAdvance: 6, valid: true });
  expect(it.getLetterDefinitionForChar('AB')).toBe(it.getLetter(65));
  // With no fallback and no device letters, an empty text, an unknown letter and a missing page
  // each give null.
  expect([it.getLetterDefinitionForChar(''), it.getLetterDefinitionForChar('B'), it.getTexture(0)]).toEqual([
    null,
    null,
    null,
  ]);
  expect([it.padLeft, it.padBottom, it.padRight]).toEqual([2, 3, 4]);
});

test('a clone of the letters is independent', () => {
  const it = font([letter(65, 5)]);
  it.cloneLetterDefinition().get('65')!.xAdvance = 9;
  // Two advances of 5 at twice the font's size of 20 make 20; the 9 set in the clone must not
  // count.
  expect(it.measure('AA', 40)).toBe(20);
  it.clear();
  expect(it.measure('AA', 40)).toBe(0);
});
