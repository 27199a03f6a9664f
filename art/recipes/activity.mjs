// Pictures of the offers. Each has a place of its own (places/offers.mjs), with somebody who stands there or without.
import { barTab } from '../lib/barTab.mjs';
import { glint, glow, loop, motes, rays } from '../lib/effects.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { item } from '../lib/icons.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import { cloud } from '../lib/scenery.mjs';
import { outlined } from '../lib/shapes.mjs';
import { lin, notch, path, placed, rad, svg, T, times } from '../lib/svg.mjs';
import { fadedFoot } from '../lib/wash.mjs';
import { offerPlace } from './places/offers.mjs';
import { PLACE } from './places/parts.mjs';

/**
 * Draws the pictures and looping lights of the offers. Three of the drawers (framed, header and
 * gateTo) take a place's name, get its body and defs from offerPlace, and lay shade, figure or
 * frame over that body. The place's defs must travel with its body into the finished svg, next to
 * the gradients and clips added here, because everything is linked by id. The two exported tables
 * tie names to drawers: pictures holds sizes and draw functions, effects holds functions that
 * build their animations when called.
 */
const { ink, paper, gold } = T;
const box = (w, h) => `M0 0h${w}v${h}h${-w}Z`;

/** A heap of so many rows. */
function ingots(rows) {
  // Drawn once and placed again for each ingot of the heap.
  const one = item({ name: '元宝', quality: 5 });
  // Width of one ingot, shrinking as the heap grows: 170 for one row, 120 for two, 92 for three.
  // Any other count finds no width and the positions become NaN.
  const w = [170, 120, 92][rows - 1];
  // Less than the full width, so neighbours overlap.
  const step = w * 0.56;
  // Row i holds i + 1 ingots centred on x = 110. With three rows, w is 92 and step 51.52, so the
  // bottom row has its left edges at 12.48, 64 and 115.52. Lower rows are painted later and
  // overlap those above.
  const row = i =>
    times(i + 1, k =>
      placed(one, { x: 110 - w / 2 + (k - i / 2) * step, y: 104 - w / 2 + (i - (rows - 1) / 2) * w * 0.34, w }),
    ).join('');
  const light = rad('light', [
    [0, gold[200], 0.8],
    [1, gold[200], 0],
  ]);
  return svg(220, 200, '<circle cx="110" cy="100" r="100" fill="url(#light)"/>' + times(rows, row).join(''), light);
}

/** Somebody from the waist up, `size` high, with his middle at x and his top at y. */
const host = (id, x, y, size) =>
  id
    ? placed(hero({ ...person(id), seal: false, back: false }), {
        x: x - size * 0.47,
        y: y - size * 0.06,
        w: size * 0.94,
      })
    : '';

/** Darkened at the left, where the words stand. */
const shade = lin(
  'shade',
  [
    [0, ink[900], 0.74],
    [0.4, ink[900], 0.5],
    [0.68, ink[900], 0],
  ],
  'h',
);

/**
 * Takes the size first and returns the draw function, so one body serves the tile, the row and the
 * card.
 */
const framed = (w, h) => (name, id) => {
  const k = w / PLACE.w;
  // Chosen so that the ground line of the place lands at 98% of the height: (ground - top) * k =
  // 0.98 * h.
  const top = PLACE.ground - (0.98 * h) / k;
  // Slightly taller than the picture, but capped: 200 gives 208, while 340 would give 353.6 and
  // gets 290.
  const size = Math.min(h * 1.04, 290);
  const { body, defs } = offerPlace(name);
  // Inset by 3, half of the dark stroke's width of 6, so the stroke just reaches the picture's
  // edge.
  const edge = notch(3, 3, w - 6, h - 6, 14);
  const frame =
    path(edge, 'none', `stroke="${ink[900]}" stroke-width="6"`) +
    path(edge, 'none', `stroke="${gold[400]}" stroke-width="2.4"`);
  // The figure comes after the shade and so stays bright, in a second group with the same clip.
  // The frame is outside both groups, or the clip would cut off its outer half.
  return svg(
    w,
    h,
    `<g clip-path="url(#in)"><g transform="scale(${k}) translate(0 ${-top})">\n${body}</g>` +
      `${path(box(w, h), 'url(#shade)')}</g><g clip-path="url(#in)">${host(id, w - Math.max(116, size * 0.47), 0, size)}</g>${frame}`,
    `${defs}${shade}<clipPath id="in">${path(edge, '#000')}</clipPath>`,
  );
};

/**
 * The shade joins the place's body here, while the figure is handed to fadedFoot separately and so
 * isn't covered by it.
 */
function header(name, id) {
  const { body, defs } = offerPlace(name);
  const darkened = { body: body + path(box(PLACE.w, PLACE.h), 'url(#shade)'), defs: defs + shade };
  return fadedFoot(PLACE.w, PLACE.h, 0.82, darkened, host(id, 590, 96, 320));
}

/** A moon gate behind figures, through which a place is seen. */
function gateTo(name) {
  const { body, defs } = offerPlace(name);
  const ring = (radius, width) =>
    `<circle cx="350" cy="320" r="${radius}" fill="none" stroke="${gold[300]}" stroke-width="${width}"/>`;
  const clouds =
    cloud(130, 470, 1, paper[200]) + cloud(570, 430, 0.95, paper[200]) + cloud(560, 130, 0.6, paper[200], 0.7);
  // The scale of 1.42 and shift of -424 bring x = 545 of the place to the gate's centre at 350.
  // The clip has the radius of the outer ring, whose stroke hides the cut edge.
  return svg(
    700,
    640,
    `<g clip-path="url(#gate-to)"><g transform="translate(-424 0) scale(1.42)">\n${body}</g></g>` +
      `<circle cx="350" cy="320" r="290" fill="url(#dim)"/>${ring(290, 6)}${ring(272, 2)}${clouds}`,
    `${defs}<clipPath id="gate-to"><circle cx="350" cy="320" r="290"/></clipPath>` +
      rad('dim', [
        [0, ink[900], 0.1],
        [1, ink[900], 0.5],
      ]),
  );
}

/** Gilt brush letters from the left edge. */
function title(text) {
  // Up to five letters keep the full size of 62; six get 340 / 6 = 56.7. Spreading the text counts
  // whole characters, not UTF-16 units.
  const size = Math.min(62, 340 / [...text].length);
  // The first call to glyphs measures the width, since x is the middle of the text: 8 plus half
  // the width starts the letters at 8.
  const { d } = glyphs(text, { size, x: 8 + glyphs(text, { size }).width / 2, y: 42 });
  return svg(
    360,
    84,
    path(d, 'url(#gilt)', outlined(ink[900], 7)),
    lin('gilt', [
      [0, '#fffbe6'],
      [1, gold[300]],
    ]),
  );
}

/** A whole tab, `on` or `off`, or its name alone. */
const tab = (text, state) => barTab({ w: 140, h: 84, text, state });

/** The mark of a page below a row of offers. */
const page = () =>
  svg(16, 16, `<circle cx="8" cy="8" r="6" fill="${gold[300]}" stroke="${ink[900]}" stroke-width="2"/>`);

/**
 * The numbers given to framed repeat the size beside them and must change together with it.
 */
export const pictures = {
  'offer-tile': { size: [690, 200], scale: 1, draw: framed(690, 200) },
  'offer-row': { size: [710, 166], scale: 1, draw: framed(710, 166) },
  'offer-card': { size: [710, 340], scale: 1, draw: framed(710, 340) },
  'offer-header': { size: [750, 460], scale: 1, large: true, draw: header },
  'offer-halo': { size: [700, 640], scale: 0.7, draw: gateTo },
  'offer-title': { size: [360, 84], scale: 1.3, draw: title },
  'offer-tab': { size: [140, 84], scale: 1.5, draw: tab },
  'offer-tab-ground': { size: [140, 84], scale: 1.5, draw: state => barTab({ w: 140, h: 84, state }) },
  'offer-page': { size: [16, 16], scale: 2, draw: page },
  'offer-ingots': { size: [220, 200], scale: 1.2, draw: rows => ingots(+rows) },
};

/**
 * Callers pass a seed of their own along with the colour.
 */
const twinkle = (color, seed) =>
  loop(4, motes({ w: 240, h: 160, color, seed }), glint({ x: -50, y: -30, at: 1, color }));

export const effects = {
  'Common/Ani/shanghao/ui_sh_zztq': () => ({
    play1: loop(8, rays({ size: 220 })),
    play2: loop(5, motes({ w: 700, h: 220 })),
  }),
  'Common/Ani/shanghao/wanbao': () => ({
    p1: twinkle('gold', 'tile'),
    p2: loop(3, glow({ size: 200 }), motes({ w: 200, h: 170 }), glint({ y: -30, at: 1 })),
  }),
  'Common/Ani/shanghao/yuekarukou': () => ({ animation: twinkle('white', 'cards') }),
  'Common/Ani/shanghao/zhouqilibao': () => ({ animation: twinkle('fire', 'cycles') }),
  'Common/Ani/shanghao/bibeitequan': () => ({
    play1: twinkle('violet', 'privileges'),
    play2: loop(3, glow({ size: 180, color: 'violet' })),
  }),
};
