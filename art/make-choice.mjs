// Written lines of the opening story: what is asked, and what may be chosen.
import { T, svg } from './lib/svg.mjs';
import { glyphs } from './lib/glyph.mjs';

const { ink, paper } = T;
const WIDTH = 380,
  HEIGHT = 60;

/** One choice, 380 x 60: in ink for paper, or in paper for a coloured ground. */
export function choice(text, tone) {
  const size = Math.min(36, (WIDTH - 16) / [...text].length);
  const { d } = glyphs(text, { size, x: WIDTH / 2, y: HEIGHT / 2 });
  const [fill, edge] = tone === 'ink' ? [ink[800], 'none'] : [paper[50], ink[900]];
  return svg(
    WIDTH,
    HEIGHT,
    `<path d="${d}" fill="${fill}" stroke="${edge}" stroke-width="3" stroke-linejoin="round" paint-order="stroke"/>`,
  );
}

/** A question on a stroke of ink, 700 x 120. Long ones take two lines, parted at the comma. */
export function question(text) {
  const [first, rest] = text.split(/(?<=，)/);
  const lines = rest ? [first, rest] : [first];
  const d = lines
    .map((line, i) => glyphs(line, { size: rest ? 34 : 38, x: 350, y: 60 + (i - (lines.length - 1) / 2) * 42 }).d)
    .join('');
  return svg(
    700,
    120,
    `<path d="M40 16Q200 2 360 12T680 18Q694 60 660 104Q480 118 330 108T30 110Q6 58 40 16Z" fill="${ink[900]}" opacity=".9"/>\n<path d="${d}" fill="${paper[100]}"/>`,
  );
}
