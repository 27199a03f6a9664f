// Ways into offers, as they stand at the edges of the town: a small picture over its name.
import { T, svg } from './lib/svg.mjs';
import { glyphs } from './lib/glyph.mjs';
import { feature } from './make-icon.mjs';

/** 112 x 104; the picture lies where the round ground of the button is. */
export function entrance(text, glyph = text, stuff) {
  const picture = feature(glyph, 56, stuff)
    .replace(/^[^\n]*\n/, '')
    .replace(/<\/svg>\s*$/, '');
  const { d } = glyphs(text, { face: 'text', size: 21, x: 56, y: 88 });
  return svg(
    112,
    104,
    `<g transform="translate(28 11)">\n${picture}</g>\n<path d="${d}" fill="#fff3d6" stroke="${T.ink[900]}" stroke-width="5" stroke-linejoin="round" paint-order="stroke"/>`,
  );
}
