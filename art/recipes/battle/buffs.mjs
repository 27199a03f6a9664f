// Healing, blessings, curses and what buffs leave on a card. The origin is the middle of the card.
import {
  beam,
  burst,
  drawings,
  event,
  flame,
  gather,
  glint,
  glow,
  group,
  loop,
  motes,
  ring,
  slash,
  slot,
  splash,
  sprite,
  tone,
  wave,
} from '../../lib/effects.mjs';
import { notch, path, rad, svg, T, times } from '../../lib/svg.mjs';
import { bothSides, named } from './weapons.mjs';

/**
 * Makes the effects that play over a card, from short hits to lasting states, and the small SVG
 * drawings they use. Entries of the table are functions that build their parts when called. Cast
 * skills share one frame, to which each adds its own parts as functions, and pass through
 * `bothSides`; the other entries return their clips directly. Lasting states wrap their parts in
 * `loop`, so whatever moves in them has to finish or come full circle within the loop's seconds.
 */
const TURN = Math.PI * 2;
/**
 * Raw SVG attributes, handed to `path` as extras and also written straight into a circle's tag
 * further down, so this must stay a valid attribute string.
 */
const outlined = `stroke="${T.ink[900]}" stroke-width="2.5" stroke-linejoin="round"`;

/**
 * The two outlines mirror each other about y = 16. The battle signs import this drawing too, so a
 * change of shape shows there as well.
 */
export const trend = (color, up) =>
  svg(28, 32, path(up ? 'M14 2L26 16H19V30H9V16H2Z' : 'M14 30L26 16H19V2H9V16H2Z', tone(color).main, outlined));
const bubble = () =>
  svg(
    32,
    32,
    `<circle cx="16" cy="16" r="13" fill="#5fae3a" fill-opacity=".75" stroke="#d6f59a" stroke-width="2"/><circle cx="11" cy="11" r="3.5" fill="#f4ffe0"/>`,
  );
const blood = () => svg(24, 34, path('M12 2Q22 18 21 23A9 9 0 0 1 3 23Q2 18 12 2Z', '#d42a20', outlined));
const daze = () => svg(36, 36, path('M18 2L23 13L34 14L26 22L28 34L18 28L8 34L10 22L2 14L13 13Z', '#ffd95a', outlined));
/**
 * The gradient is clear out to 0.55 of its radius and then thickens to 0.6 opacity, which keeps
 * the middle of the card readable beneath the shell.
 */
const shell = () => {
  const { light, main } = tone('blue');
  const body = path(notch(4, 4, 172, 228, 16), 'url(#s)', `stroke="${light}" stroke-width="3"`);
  return svg(
    180,
    236,
    body,
    rad(
      's',
      [
        [0.55, main, 0],
        [1, main, 0.6],
      ],
      0.5,
      0.5,
      0.7,
    ),
  );
};

/** A skill that is cast, not struck. */
const cast =
  (color, ...own) =>
  () =>
    bothSides([
      group({ seconds: 0.95 }),
      gather({ size: 340, color, count: 8, seconds: 0.32 }),
      sprite(drawings.circle(color), {
        w: 300,
        pixels: 1,
        seconds: 0.8,
        // `u` runs from 0 to 1 over the circle's 0.8 seconds, so it turns 300 degrees in that
        // time.
        angle: u => u * 300,
        scale: [0.4, [1, 'snap']],
        alpha: [0, 1, 1, 0],
      }),
      ring({ size: 620, color, at: 0.28, seconds: 0.5 }),
      own.map(make => make()),
      event(0.38, 'hit'),
    ]);

/**
 * Five arrows stand 31 apart, from -62 to 62. Those with an odd index start 0.12 seconds late and
 * end at 0.58, just before the glow does at 0.6.
 */
const arrows = (color, up) => () => ({
  play: [
    glow({ size: 250, color, seconds: 0.6 }),
    times(5, i =>
      sprite(trend(color, up), {
        w: 34,
        x: (i - 2) * 31,
        at: (i % 2) * 0.12,
        seconds: 0.46,
        y: up ? [80, -70] : [-80, 70],
        alpha: [0, 1, 1, 0],
      }),
    ),
  ],
});

/**
 * Shared by two entries that differ in clip name, `play` and `play1`; each call builds a fresh
 * list.
 */
const mending = () => [
  beam({ size: 150, h: 260, color: 'green', y: 100, seconds: 0.7 }),
  motes({ w: 130, h: 150, color: 'green', bit: 'leaf', count: 6, rounds: 1, seconds: 0.7 }),
];

export const effects = {
  [named('ult_heal')]: cast('green', () =>
    motes({ w: 300, color: 'green', bit: 'leaf', count: 10, rounds: 1, seconds: 0.9 }),
  ),
  [named('ult_buff')]: cast('gold', () => burst({ size: 340, count: 8, at: 0.28, seconds: 0.55 })),
  [named('ult_debuff')]: cast('violet', () =>
    splash({ size: 340, color: '#4a2a72', at: 0.28, seconds: 0.6, alpha: 0.8 }),
  ),
  [named('hit_heal')]: () => ({ play: mending() }),
  [named('hit_hex')]: () => ({
    play: [splash({ size: 210, color: '#4a2a72', seconds: 0.55 }), ring({ size: 240, color: 'violet', brush: true })],
  }),
  [named('skill_hit_huifu_01')]: () => ({ play1: mending() }),
  // Two strokes cross at 55 and 125 degrees, the second 0.1 seconds later. The character starts at
  // 0.16 and shrinks to full size in a fifth of its 0.68 seconds, so it lands at about 0.3, on top
  // of both cuts.
  [named('skill_hit_zhansha_01')]: () => ({
    play1: [
      splash({ size: 320, color: 'cinnabar', at: 0.1, seconds: 0.7 }),
      slash({ size: 460, color: 'red', angle: 55 }),
      slash({ size: 460, color: 'red', angle: 125, at: 0.1 }),
      sprite(drawings.lettering('斩', 130, 'red'), {
        at: 0.16,
        seconds: 0.68,
        scale: { 0: 2.4, 0.2: [1, 'in'] },
        alpha: { 0: 0, 0.15: 1, 0.75: 1, 1: 0 },
      }),
    ],
  }),

  [named('buff_up')]: arrows('gold', true),
  [named('buff_down')]: arrows('violet', false),
  [named('buff_heal')]: () => ({
    play: [glow({ size: 240, color: 'green', seconds: 0.6 }), glint({ size: 130, color: 'green', y: -30 })],
  }),
  [named('buff_du')]: () => ({
    play: loop(
      2,
      glow({ size: 200, color: 'green', y: 50, alpha: 0.5 }),
      motes({ w: 130, h: 110, y: 10, bit: bubble(), size: 26, count: 7, rounds: 1 }),
    ),
  }),
  // The drops start 0.26 seconds apart and the fourth ends at 0.78 + 0.8 = 1.58, just inside the
  // loop of 1.6. One more drop would need a longer loop and a fifth x in the list.
  [named('buff_xue')]: () => ({
    play: loop(
      1.6,
      times(4, i =>
        sprite(blood(), {
          w: 18,
          x: [-52, 20, -18, 50][i],
          at: i * 0.26,
          seconds: 0.8,
          y: [-70 + i * 10, [50, 'in']],
          alpha: [0, 1, 1, 0],
        }),
      ),
    ),
  }),
  [named('buff_huo')]: () => ({
    play: loop(
      1.5,
      [-56, 56].map(x => flame({ size: 76, x, y: 92, seed: `${x}` })),
    ),
  }),
  [named('buff_dun')]: () => ({
    play: loop(2, sprite(shell(), { light: true, pixels: 1, alpha: wave(0.55, 1), scale: wave(1, 1.02) })),
  }),
  [named('buff_yun')]: () => ({
    play: loop(
      1.2,
      times(3, i =>
        sprite(daze(), {
          w: 30,
          // Three stars a third of a turn apart circle on a flat ellipse, 50 wide and 14 high to
          // each side, around y = -70. One loop is one full turn, so the end meets the start
          // without a jump.
          x: u => Math.cos((u + i / 3) * TURN) * 50,
          y: u => Math.sin((u + i / 3) * TURN) * 14 - 70,
          // Uses the same sine as y, so a star grows as it comes down the near side: 1.1 at y =
          // -56 and 0.7 at y = -84.
          scale: u => 0.9 + Math.sin((u + i / 3) * TURN) * 0.2,
        }),
      ),
    ),
  }),
  [named('buff_chaofeng')]: () => ({
    play: loop(
      1.2,
      group(
        { x: -46, y: -26, scale: wave(0.94, 1.06) },
        sprite(svg(64, 64, `<circle cx="32" cy="32" r="29" fill="${T.cinnabar[400]}" ${outlined}/>`)),
        slot('touxiang'),
      ),
    ),
  }),
};
