/*
 * Checks the easing curves by value and the lookup of their names by identity.
 */
import { expect, test } from 'vitest';
import { easeByName, eases } from '#src/engine/ease';

test('every easing leads from 0 to 1, and the two halves of an in-out mirror each other', () => {
  for (const [name, ease] of Object.entries(eases)) {
    expect(ease(0), name).toBeCloseTo(0);
    expect(ease(1), name).toBeCloseTo(1);
    // quadInOut, for example, gives 0.18 at 0.3 and 0.82 at 0.7.
    if (name.endsWith('InOut')) expect(ease(0.3) + ease(0.7), name).toBeCloseTo(1);
  }
});

test('directions: in starts slowly, out ends slowly, back overshoots', () => {
  expect(eases.quadIn(0.5)).toBe(0.25);
  expect(eases.quadOut(0.5)).toBe(0.75);
  expect(eases.backOut(0.7)).toBeGreaterThan(1);
  expect(eases.backIn(0.3)).toBeLessThan(0);
  // The curve first touches 1 here, at about 0.36, long before its end.
  expect(eases.bounceOut(1 / 2.75)).toBeCloseTo(1);
});

// The lookup drops a leading "ease" and takes either word order; a bare "sine" is found only once
// "inout" is added.
test.each([
  ['backOut', 'backOut'],
  ['easeOutSine', 'sineOut'],
  ['easeInOutQuad', 'quadInOut'],
  ['sine', 'sineInOut'],
  ['linear', 'linear'],
  ['smooth', 'smooth'],
] as const)('the text "%s" names %s', (text, name) => expect(easeByName(text)).toBe(eases[name]));

test('other words name nothing', () => expect(easeByName('wobble')).toBeUndefined());
