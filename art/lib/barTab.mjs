// Tabs of the bottom bar whose names are part of their pictures. They look like those of layouts, which lie on a pill.
import { glyphs } from './glyph.mjs';
import { outlined } from './shapes.mjs';
import { lin, path, svg, T } from './svg.mjs';

const { ink, paper, gold } = T;
const HEIGHT = 72;
const RADIUS = 24;

/** `state` is on or off, or bare-on or bare-off for the name alone; without a text there is only the pill. */
export function barTab({ w, h, text = '', state }) {
  const isOn = state.endsWith('on');
  const [color, edge] = isOn ? [ink[800], paper[100]] : ['#fff3d6', ink[900]];
  const name =
    text && path(glyphs(text, { size: text.length > 3 ? 28 : 32, x: w / 2, y: h / 2 }).d, color, outlined(edge, 4));
  if (state.startsWith('bare')) return svg(w, h, name);
  const pill =
    `<rect x="1" y="${(h - HEIGHT) / 2 + 1}" width="${w - 2}" height="${HEIGHT - 2}" rx="${RADIUS}" ` +
    `fill="${isOn ? 'url(#gilt)' : ink[900]}" stroke="${isOn ? gold[200] : gold[400]}" stroke-width="1.5" ` +
    `${isOn ? '' : 'fill-opacity=".55" stroke-opacity=".5"'}/>`;
  const gilt = lin('gilt', [
    [0, gold[300]],
    [1, gold[400]],
  ]);
  return svg(w, h, pill + name, gilt);
}
