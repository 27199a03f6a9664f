// A treasure chest that waits, opens, and stands open. It stands on x, y and is `size` wide.
import { lin, mix, path, placed, stroke, svg, T, times } from '../svg.mjs';
import { group, sprite } from './layers.mjs';
import { beam, burst, dust, glint, glow, motes, rays, sparks } from './stock.mjs';

/** Lacquer and fittings, light to dark, and the colour of what shines out. */
const KINDS = {
  gold: { wood: ['#c4472e', '#8f2a1a', '#56150d'], metal: ['#fff0bd', '#dfb354', '#8f6420'], color: 'gold' },
  silver: { wood: ['#4f7389', '#2f4a5e', '#182936'], metal: ['#f4f8f7', '#b4c2c4', '#5d7076'], color: 'blue' },
  jade: { wood: ['#4f8d7a', '#2f5f52', '#16302a'], metal: ['#fff0bd', '#dfb354', '#8f6420'], color: 'jade' },
  wood: { wood: ['#a97243', '#7a4d28', '#452a14'], metal: ['#f0c79a', '#b37a45', '#6a3f1e'], color: 'gold' },
};
const WIDTH = 260;
/** Where the lid lies on the box, from the ground. */
const SEAM = -112;
const INK = T.ink[900];
const EDGE = `stroke="${INK}" stroke-width="4" stroke-linejoin="round"`;
const FINE = `stroke="${INK}" stroke-width="2.5" stroke-linejoin="round"`;

function parts(kind) {
  if (!KINDS[kind]) throw new Error(`no chest of ${kind}; there are ${Object.keys(KINDS).join(', ')}`);
  const { wood, metal } = KINDS[kind];
  const defs =
    lin('wood', [
      [0, wood[0]],
      [0.55, wood[1]],
      [1, wood[2]],
    ]) +
    lin(
      'metal',
      [
        [0, metal[0]],
        [0.5, metal[1]],
        [1, metal[2]],
      ],
      'd',
    ) +
    lin('coin', [
      [0, '#fff6d0'],
      [1, '#dfa93c'],
    ]);
  const part = (h, body) => svg(WIDTH, h, body, defs);
  const both = half => `${half}<g transform="translate(${WIDTH} 0) scale(-1 1)">${half}</g>`;
  const fitting = d => path(d, 'url(#metal)', FINE);
  const studs = (x, ys) =>
    ys
      .map(y => `<circle cx="${x}" cy="${y}" r="3.2" fill="${metal[0]}" stroke="${metal[2]}" stroke-width="1.5"/>`)
      .join('');
  const cloud = (x, y) =>
    stroke(`M${x} ${y}q-2 -11 9 -11q3 -10 13 -6q8 4 4 12q-4 5 -9 1M${x - 4} ${y + 5}h30`, metal[1], 2, 'opacity=".75"');
  const ingot = (x, y, turn) =>
    `<g transform="translate(${x} ${y}) rotate(${turn})">${path('M-11 -2Q0 -22 11 -2Z', '#fff6d0', FINE)}${path('M-24 -10Q0 4 24 -10Q20 14 0 14Q-20 14 -24 -10Z', 'url(#coin)', FINE)}</g>`;
  return {
    box: part(
      120,
      both(path('M22 104H62L56 117H26Z', wood[2], EDGE)) +
        path('M12 4H248L242 106H18Z', 'url(#wood)', EDGE) +
        path('M14 14H246V24H14Z', INK, 'opacity=".3"') +
        both(
          fitting('M52 4H70V106H54Z') +
            studs(61.5, [30, 55, 80]) +
            fitting('M16 70Q30 70 30 82Q44 84 44 106H18Z') +
            cloud(78, 84),
        ) +
        fitting('M10 3H250V15H10Z') +
        fitting('M130 66Q116 66 112 56Q96 56 96 40Q96 28 106 25V3H154V25Q164 28 164 40Q164 56 148 56Q144 66 130 66Z') +
        path('M130 26a7 7 0 0 1 4 13l2 12h-12l2 -12a7 7 0 0 1 4 -13Z', INK),
    ),
    lid: part(
      92,
      path('M9 78Q6 14 48 6H212Q254 14 251 78Z', 'url(#wood)', EDGE) +
        path('M24 34Q30 18 52 15H208Q230 18 236 34Q130 22 24 34Z', '#fff', 'opacity=".2"') +
        both(fitting('M51 78Q48 22 64 5H81Q67 24 70 78Z') + studs(62, [34, 54]) + cloud(82, 50)) +
        fitting('M6 66H254V79H6Z') +
        fitting('M116 52Q130 38 144 52V80Q130 98 116 80Z') +
        `<circle cx="130" cy="66" r="7" fill="${T.celadon[300]}" ${FINE}/>`,
    ),
    raised: part(
      124,
      path('M22 120L8 24Q10 6 40 4H220Q250 6 252 24L238 120Z', 'url(#wood)', EDGE) +
        fitting('M22 120L8 24H252L238 120Z') +
        path('M34 120L23 36H237L226 120Z', 'url(#lining)', FINE) +
        lin('lining', [
          [0, mix(wood[2], INK, 0.4)],
          [1, mix(wood[0], '#ffd98a', 0.55)],
        ]) +
        fitting('M117 30V12Q130 -4 143 12V30Z'),
    ),
    hoard: part(
      70,
      path('M14 68L24 46H236L246 68Z', wood[2], EDGE) +
        path('M24 68Q60 30 130 22Q200 30 236 68Z', 'url(#coin)', FINE) +
        times(
          9,
          i =>
            `<ellipse cx="${44 + i * 21.5}" cy="${60 - (i % 2) * 7}" rx="11" ry="6" fill="url(#coin)" stroke="#8f6420" stroke-width="2"/>`,
        ).join('') +
        ingot(84, 38, -16) +
        ingot(178, 39, 14) +
        ingot(130, 24, 0),
    ),
  };
}

/** A still drawing of the chest, 320 x 320; it stands 40 above the lower edge. */
export function chestDrawing(kind = 'gold', open = false) {
  const { box, lid, raised, hoard } = parts(kind);
  const at = (part, y) => placed(part, { x: 30, y });
  return svg(320, 320, open ? at(raised, 30) + at(hoard, 102) + at(box, 164) : at(box, 164) + at(lid, 90));
}

function build({ kind = 'gold', size = WIDTH, ...place }, layers) {
  const drawn = parts(kind);
  const pixels = (1.5 * size) / WIDTH;
  const piece = (name, y, foot) => moves => sprite(drawn[name], { pivot: [0.5, foot], y, pixels, ...moves });
  const pieces = {
    box: piece('box', 0, 0.97),
    lid: piece('lid', SEAM, 0.85),
    raised: piece('raised', SEAM - 18, 0.97),
    hoard: piece('hoard', SEAM, 0.95),
  };
  const shadow = sprite(svg(64, 16, `<ellipse cx="32" cy="8" rx="31" ry="7" fill="${INK}" opacity=".4"/>`), {
    w: 290,
    h: 34,
    pixels: 3,
  });
  return group(place, group({ scale: size / WIDTH }, layers({ ...pieces, shadow, color: KINDS[kind].color })));
}

/** For a loop: it hops once in each round, asking to be opened. */
export const closedChest = (options = {}) =>
  build(options, ({ box, lid, shadow, color }) => [
    glow({ size: 520, color, y: -95, alpha: 0.55 }),
    shadow,
    group(
      {
        y: { 0.56: 0, 0.63: [-16, 'out'], 0.7: [0, 'in'] },
        scaleY: { 0.48: 1, 0.56: 0.94, 0.62: 1.04, 0.7: 1, 0.73: 0.96, 0.8: 1 },
        angle: { 0.56: 0, 0.61: -3, 0.67: 2.5, 0.72: 0 },
      },
      box(),
      lid({ y: { 0.6: SEAM, 0.66: SEAM - 7, 0.72: [SEAM, 'in'] } }),
    ),
    glint({ x: -74, y: -168, size: 90, color, at: 0.2 }),
  ]);

/** When the lid flies open, in seconds from the start. */
export const CHEST_OPENS = 0.55;
const SECONDS = 1.4;

/** It shakes, bursts open and stays open. */
export const openingChest = (options = {}) =>
  build({ seconds: SECONDS, stay: true, ...options }, ({ box, lid, raised, hoard, shadow, color }) => {
    const opens = CHEST_OPENS / SECONDS;
    const open = { at: CHEST_OPENS };
    return [
      glow({ size: 520, color, y: -95, alpha: 0.55 }),
      rays({ size: 720, color, y: -130, ...open, scale: { 0: 0.2, 0.4: [1, 'out'] } }),
      shadow,
      dust({ size: 520, ...open, alpha: 0.8 }),
      group(
        {
          angle: u => (u < opens ? Math.sin((u / opens) * 8 * Math.PI) * 4.5 * (u / opens) : 0),
          scaleY: { 0.22: 1, [opens - 0.03]: 0.86, [opens + 0.05]: [1.12, 'out'], 0.62: [1, 'back'] },
          scaleX: { 0.22: 1, [opens - 0.03]: 1.08, [opens + 0.05]: [0.95, 'out'], 0.62: [1, 'back'] },
        },
        raised({ ...open, scaleY: { 0: 0.3, 0.3: [1, 'back'] } }),
        hoard(open),
        beam({ size: 330, h: 440, color, y: SEAM, ...open, seconds: 0.8, alpha: 0.8 }),
        box(),
        lid({ seconds: CHEST_OPENS + 0.03, y: { 0.9: SEAM, 1: SEAM - 26 }, scaleY: { 0.9: 1, 1: 0.6 } }),
      ),
      glow({ size: 300, color, y: -140, ...open, alpha: 0.7 }),
      burst({ size: 480, color, y: -140, ...open }),
      sparks({
        size: 620,
        bit: 'coin',
        bitSize: 40,
        count: 12,
        spread: 100,
        gravity: 230,
        y: -130,
        ...open,
        seconds: SECONDS - CHEST_OPENS,
      }),
    ];
  });

/** For a loop after `openingChest`. */
export const openChest = (options = {}) =>
  build(options, ({ box, raised, hoard, shadow, color }) => [
    glow({ size: 520, color, y: -95, alpha: 0.55 }),
    rays({ size: 720, color, y: -130 }),
    shadow,
    raised(),
    hoard(),
    box(),
    glow({ size: 300, color, y: -140, alpha: 0.7 }),
    motes({ w: 260, h: 120, y: -210, color, count: 10 }),
  ]);
