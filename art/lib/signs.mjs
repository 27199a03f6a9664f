// Small signs with a written word: seals of quality, places and duties in a fight, plates with a title, head frames.
import { glyphs } from './glyph.mjs';
import { outlined } from './shapes.mjs';
import { lin, mix, notch, path, rad, svg, T } from './svg.mjs';

const { ink, gold, paper, cinnabar, celadon, quality } = T;
const word = (text, place, fill) => path(glyphs(text, place).d, fill, outlined(ink[900], 2.5));

/** What each colour of a sign is made of: light, deep. */
const TONES = {
  red: [cinnabar[400], cinnabar[600]],
  jade: [celadon[400], celadon[600]],
  gold: [gold[500], gold[600]],
  ink: [ink[600], ink[800]],
  violet: ['#6a5596', '#33254f'],
  blue: ['#3f6f8c', '#1b3648'],
};

/** The seal of a quality, 56 px, with its word. */
export function seal(text, level) {
  const q = quality[level];
  return svg(
    56,
    56,
    path(notch(1, 1, 54, 54, 7), ink[900]) +
      path(notch(4, 4, 48, 48, 6), 'url(#s)', `stroke="${q.line}" stroke-width="2.5"`) +
      word(text, { size: 40, x: 28, y: 28 }, q.text),
    lin('s', [
      [0, q.deep],
      [1, q.dark],
    ]),
  );
}

/** A round sign, 44 px: a hero's place or duty. */
export function round(text, tone) {
  const [light, deep] = TONES[tone];
  return svg(
    44,
    44,
    `<circle cx="22" cy="22" r="21" fill="${ink[900]}"/>\n<circle cx="22" cy="22" r="18.5" fill="url(#r)" stroke="${gold[300]}" stroke-width="2"/>\n` +
      word(text, { size: 29, x: 22, y: 22 }, paper[50]),
    lin('r', [
      [0, light],
      [1, deep],
    ]),
  );
}

/** A plate with a title, 168 x 44. From five characters on it takes the whole plate, and the diamonds go. */
export function plate(text, tone) {
  const [light, deep] = TONES[tone];
  const { length } = [...text];
  const isLong = length > 4;
  const size = Math.min(27, (isLong ? 140 : 108) / length);
  return svg(
    168,
    44,
    path(notch(1, 3, 166, 38, 10), ink[900]) +
      path(notch(4, 6, 160, 32, 8), 'url(#p)', `stroke="${gold[300]}" stroke-width="1.8"`) +
      (isLong ? '' : path('M12 22L18 16L24 22L18 28ZM144 22L150 16L156 22L150 28Z', gold[300], 'opacity=".8"')) +
      word(text, { face: 'text', size, x: 84, y: 22 }, paper[50]),
    lin('p', [
      [0, light],
      [0.55, mix(light, deep, 0.5)],
      [1, deep],
    ]),
  );
}

/** The ring around a player's round head, 120 px, of wood, bamboo, gold, porcelain, cord or iron. */
export function ring(stuff) {
  const [light, middle, deep] = {
    木: ['#d9a56c', '#8a5a30', '#4a2c16'],
    竹: ['#d6e2a4', '#87a052', '#46592a'],
    金: ['#fff0bd', '#dfb354', '#8f6420'],
    瓷: ['#ffffff', '#dfe8f2', '#8fa6c4'],
    绳: ['#f08a6c', cinnabar[400], cinnabar[600]],
    铁: ['#c3cbd0', '#737f87', '#363e44'],
  }[stuff];
  const around = (n, draw) =>
    Array.from({ length: n }, (_, i) => `<g transform="rotate(${(360 / n) * i} 60 60)">${draw}</g>\n`).join('');
  const knots = {
    木: around(4, `<path d="M52 3H68L64 14H56Z" fill="${deep}" stroke="${ink[900]}" stroke-width="1.5"/>`),
    竹:
      around(12, `<path d="M60 3V15" stroke="${deep}" stroke-width="3"/>`) +
      path(
        'M20 98Q8 88 10 74Q22 80 26 92ZM24 104Q30 90 44 90Q42 104 28 108Z',
        middle,
        `stroke="${ink[900]}" stroke-width="1.5"`,
      ),
    金:
      around(8, `<circle cx="60" cy="8.5" r="3.2" fill="${cinnabar[400]}" stroke="${ink[900]}" stroke-width="1.2"/>`) +
      path('M60 0L70 9L60 18L50 9Z', cinnabar[400], `stroke="${gold[200]}" stroke-width="2"`),
    瓷: around(12, '<path d="M51 10Q55 3 60 9T69 9" fill="none" stroke="#2f5596" stroke-width="2.5"/>'),
    绳:
      around(28, `<path d="M57 4L63 14" stroke="${deep}" stroke-width="2"/>`) +
      path('M60 102L69 111L60 119L51 111Z', gold[300], `stroke="${ink[900]}" stroke-width="1.5"`),
    铁: around(10, `<circle cx="60" cy="9" r="2.8" fill="${light}" stroke="${ink[900]}" stroke-width="1.2"/>`),
  };
  return svg(
    120,
    120,
    `<circle cx="60" cy="60" r="51" fill="none" stroke="${ink[900]}" stroke-width="15"/>\n<circle cx="60" cy="60" r="51" fill="none" stroke="url(#w)" stroke-width="11"/>\n<circle cx="60" cy="60" r="46" fill="none" stroke="${light}" stroke-opacity=".55" stroke-width="1.5"/>\n` +
      knots[stuff],
    lin('w', [
      [0, light],
      [0.5, middle],
      [1, deep],
    ]),
  );
}

/** The head of an unknown player. */
export const nobody = () =>
  svg(
    120,
    120,
    `<rect width="120" height="120" fill="url(#n)"/>\n` +
      path('M60 24A21 21 0 0 1 60 66A21 21 0 0 1 60 24ZM18 120Q20 76 60 74Q100 76 102 120Z', ink[500], 'opacity=".7"'),
    rad('n', [
      [0, ink[600]],
      [1, ink[800]],
    ]),
  );
export const mystery = () =>
  svg(
    120,
    120,
    `<rect width="120" height="120" fill="url(#n)"/>\n` + word('谜', { size: 76, x: 60, y: 60 }, gold[300]),
    rad('n', [
      [0, ink[600]],
      [1, ink[800]],
    ]),
  );

/** Five sockets for stage pips, one above the other, 24 x 108, edged in the quality's colour. */
export function sockets(level) {
  const q = quality[level];
  const pip = 'M14 2L25 16L14 30L3 16Z';
  const one = i =>
    `<path transform="translate(2.5 ${2 + i * 20.7}) scale(.68)" d="${pip}" fill="${ink[900]}" fill-opacity=".85" stroke="${q.line}" stroke-opacity=".55" stroke-width="1.5"/>\n`;
  return svg(
    24,
    108,
    path(notch(0.8, 0.8, 22.4, 106.4, 5), q.dark, `fill-opacity=".82" stroke="${q.line}" stroke-width="1.2"`) +
      [0, 1, 2, 3, 4].map(one).join(''),
  );
}

/** A written word alone, 120 x 44. */
export const written = text => svg(120, 44, word(text, { size: 36, x: 60, y: 22 }, paper[50]));
