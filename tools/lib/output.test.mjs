/*
 * Joins two outputs that both fill the bundle Common. Page numbers count within one output, so the
 * second output's page 0 must become 2 after the first one's two pages, while the first one's
 * numbers stay.
 */
import { expect, test } from 'vitest';
import { join, Output } from './output.mjs';

test('pictures of several makers in one bundle find their own pages', () => {
  const [a, b] = [new Output(), new Output()];
  Object.assign(a.bundle('Common'), { pages: [{ file: 'a1' }, { file: 'a2' }], frames: { sword: { page: 1 } } });
  Object.assign(b.bundle('Common'), { pages: [{ file: 'b1' }], frames: { hero: { page: 0 } } });
  b.bundle('Common').assets.hero = [{ type: 'skeleton', file: 'hero.json' }];
  expect(join([a, b]).Common).toMatchObject({
    assets: { hero: [{ file: 'hero.json' }] },
    pages: [{ file: 'a1' }, { file: 'a2' }, { file: 'b1' }],
    frames: { sword: { page: 1 }, hero: { page: 2 } },
  });
});
