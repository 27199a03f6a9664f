// Pictures of the offers. Each shows a landscape in a mood with a subject before it: a hero's id, a glyph, or ingots.
import { barTab } from '../lib/barTab.mjs';
import { glint, glow, loop, motes, rays } from '../lib/effects.mjs';
import { glyphs } from '../lib/glyph.mjs';
import { item, treasure } from '../lib/icons.mjs';
import { person } from '../lib/people.mjs';
import { hero } from '../lib/portrait.mjs';
import { cloud, garland, hall, join, lampDef, MOOD, mountains } from '../lib/scenery.mjs';
import { outlined } from '../lib/shapes.mjs';
import { lin, notch, path, placed, rad, svg, T, times } from '../lib/svg.mjs';

const { ink, paper, gold, cinnabar } = T;
const box = (w, h) => `M0 0h${w}v${h}h${-w}Z`;

/** A heap of so many rows. */
function ingots(rows) {
  const one = item({ name: '元宝', quality: 5 });
  const w = [170, 120, 92][rows - 1];
  const step = w * 0.56;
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

/** `size` high, with its middle at x and its top at y. */
function subject(name, x, y, size) {
  if (/^\d+$/.test(name))
    return placed(hero({ ...person(name), seal: false }), { x: x - size * 0.47, y: y - size * 0.06, w: size * 0.94 });
  const drawing = name === 'ingots' ? ingots(3) : treasure({ name, glyph: name, stuff: 'gold' });
  return placed(drawing, { x: x - size / 2, y, w: size });
}

/** Darkened at the left, where the words stand. */
function landscape(mood, w, h, seed) {
  const m = MOOD[mood];
  const sky = lin('sky', [
    [0, m.sky[1]],
    [0.55, m.sky[2]],
    [1, m.sky[3]],
  ]);
  const shade = lin(
    'shade',
    [
      [0, ink[900], 0.86],
      [0.42, ink[900], 0.55],
      [0.72, ink[900], 0],
    ],
    'h',
  );
  return join(
    { body: path(box(w, h), 'url(#sky)'), defs: sky + shade + lampDef(m) },
    `<circle cx="${w * 0.78}" cy="${h * 0.42}" r="${h * 0.36}" fill="${m.sun}" opacity=".55"/>`,
    mountains('far', seed, w, h * 0.62, h * 0.4, m.far, m.haze),
    mountains('near', `${seed}2`, w, h * 0.92, h * 0.3, m.near, m.far),
    hall(w * 0.5, h, h * 0.62, m, { floors: 2, t: 0.25 }),
    cloud(w * 0.93, h * 0.86, h / 380, paper[100], 0.5),
    path(box(w, h), 'url(#shade)'),
  );
}

const framed = (w, h) => (mood, name) => {
  const { body, defs } = landscape(mood, w, h, name ?? mood);
  const edge = notch(3, 3, w - 6, h - 6, 14);
  const front = name ? subject(name, w - 116, 0, Math.min(h * 1.04, 236)) : '';
  const frame =
    path(edge, 'none', `stroke="${ink[900]}" stroke-width="6"`) +
    path(edge, 'none', `stroke="${gold[400]}" stroke-width="2.4"`);
  return svg(
    w,
    h,
    `<g clip-path="url(#in)">${body}${front}</g>${frame}`,
    `${defs}<clipPath id="in">${path(edge, '#000')}</clipPath>`,
  );
};

/** The top of a screen; its foot fades into the ink ground. */
function header(mood, name) {
  const { body, defs } = landscape(mood, 750, 460, name);
  const fade = lin('fade', [
    [0.82, '#fff'],
    [1, '#000'],
  ]);
  const mask = `<mask id="foot">${path(box(750, 460), 'url(#fade)')}</mask>`;
  return svg(
    750,
    460,
    `<g mask="url(#foot)">${body}${garland(-10, 70, 760, 40, 50, 7, 0.55)}${subject(name, 580, 96, 320)}</g>`,
    defs + fade + mask,
  );
}

/** A moon gate with clouds, behind figures. */
function halo() {
  const disc = rad('disc', [
    [0, gold[200], 0.85],
    [0.6, cinnabar[400], 0.8],
    [1, cinnabar[600], 0.9],
  ]);
  const ring = r =>
    `<circle cx="350" cy="320" r="${r}" fill="none" stroke="${gold[300]}" stroke-width="${r > 280 ? 6 : 2}"/>`;
  const clouds =
    cloud(130, 470, 1, paper[200]) + cloud(570, 430, 0.95, paper[200]) + cloud(560, 130, 0.6, paper[200], 0.7);
  return svg(700, 640, '<circle cx="350" cy="320" r="290" fill="url(#disc)"/>' + ring(290) + ring(272) + clouds, disc);
}

/** Gilt brush letters from the left edge. */
function title(text) {
  const size = Math.min(62, 340 / [...text].length);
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

/** A whole tab, `on` or `off`; `bare` is its name alone. */
const tab = (text, state) => barTab({ w: 140, h: 84, text, state });

/** The mark of a page below a row of offers. */
const page = () =>
  svg(16, 16, `<circle cx="8" cy="8" r="6" fill="${gold[300]}" stroke="${ink[900]}" stroke-width="2"/>`);

export const pictures = {
  'offer-tile': { size: [690, 200], scale: 1, draw: framed(690, 200) },
  'offer-card': { size: [710, 340], scale: 1, draw: framed(710, 340) },
  'offer-header': { size: [750, 460], scale: 1, large: true, draw: header },
  'offer-halo': { size: [700, 640], scale: 0.7, draw: halo },
  'offer-title': { size: [360, 84], scale: 1.3, draw: title },
  'offer-tab': { size: [140, 84], scale: 1.5, draw: tab },
  'offer-tab-ground': { size: [140, 84], scale: 1.5, draw: state => barTab({ w: 140, h: 84, state }) },
  'offer-page': { size: [16, 16], scale: 2, draw: page },
  'offer-ingots': { size: [220, 200], scale: 1.2, draw: rows => ingots(+rows) },
};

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
