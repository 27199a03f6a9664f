// Attacks and hits by weapon. An attack plays on the attacker's card and points up; the enemy's is mirrored by code.
// Each event of an attack is one hit.
import {
  arc,
  burst,
  drawings,
  dust,
  event,
  gather,
  glint,
  group,
  ring,
  slash,
  sparks,
  splash,
  sprite,
  tone,
} from '../../lib/effects.mjs';
import { pen } from '../../lib/shapes.mjs';
import { lin, stroke, svg, T, times } from '../../lib/svg.mjs';

const INK = T.ink[900];
const shape = pen(3);
const shining = (w, h, color, body) => {
  const { core, main } = tone(color);
  return svg(
    w,
    h,
    body('url(#s)'),
    lin('s', [
      [0, core],
      [0.55, main],
      [1, main, 0.15],
    ]),
  );
};

// All of these point up.
const palm = color =>
  shining(130, 170, color, fill =>
    shape(
      'M38 166Q30 130 8 98Q0 80 14 80Q24 82 34 100V30Q42 12 51 30V74V14Q61-4 70 14V74V22Q80 6 89 22V80V44Q99 28 107 44V112Q106 142 94 166Z',
      fill,
    ),
  );
const sword = color =>
  shining(
    56,
    260,
    color,
    fill => shape('M28 2L39 34V190H52V202H33V252H23V202H4V190H17V34Z', fill) + stroke('M28 22V186', '#ffffff', 2),
  );
const moon = color =>
  shining(300, 130, color, fill => shape('M4 126Q40 4 150 4Q260 4 296 126Q236 52 150 52Q64 52 4 126Z', fill));
const staff = color =>
  svg(
    30,
    280,
    shape('M8 4H22V276H8Z', tone(color).main) +
      [4, 236].map(y => shape(`M4 ${y}H26V${y + 40}H4Z`, tone(color).core)).join(''),
  );
const lash = color => {
  const d = 'M70 476C-10 400 150 340 70 270S0 150 70 100S92 30 70 6';
  return svg(140, 480, stroke(d, INK, 13) + stroke(d, tone(color).main, 8) + stroke(d, tone(color).core, 3));
};
const arrow = color =>
  svg(
    40,
    200,
    shape('M17 30H23V196H17Z', tone(color).light) +
      shape('M20 2L35 44L20 35L5 44Z', tone(color).core) +
      shape('M17 146L3 164V196L17 180ZM23 146L37 164V196L23 180Z', tone(color).main),
  );
const bow = color =>
  svg(
    240,
    110,
    shape('M6 78Q60 70 84 26Q120-10 156 26Q180 70 234 78Q172 86 146 40Q120 16 94 40Q68 86 6 78Z', tone(color).main) +
      stroke('M8 79L120 106L232 79', '#fff8e0', 2),
  );

/** From the release of a blow until it lands. */
export const FLIGHT = 0.16;

/** Shoots a drawing upwards, with a trail of light behind it. */
const shot = (drawing, color, w, moves = {}) =>
  group(
    {
      seconds: FLIGHT + 0.12,
      y: { 0: -30, 0.6: [-400, 'linear'], 1: [-500, 'out'] },
      alpha: { 0: 0.4, 0.1: 1, 0.65: 1, 1: 0 },
    },
    sprite(drawings.streak(color), { light: true, pixels: 0.5, w: 380, h: 30 + w * 0.4, angle: 90, y: 110 }),
    sprite(drawing, { w, pixels: 1, ...moves }),
  );

/** For each weapon: its colour, what is seen before the blow, the blow, and the mark that it leaves. */
export const WEAPONS = {
  quan: {
    color: 'gold',
    windUp: color => gather({ size: 260, color, count: 8, seconds: 0.24 }),
    blow: color => [
      times(3, i => ring({ size: 200 + i * 50, color, flat: 0.4, y: -110 - i * 110, at: i * 0.05, seconds: 0.3 })),
      shot(palm(color), color, 130, { scale: [0.6, 1.4] }),
    ],
    mark: color => [
      ring({ size: 250, color, seconds: 0.35 }),
      sprite(palm(color), {
        w: 100,
        pixels: 1,
        seconds: 0.35,
        angle: -12,
        scale: [1.6, [1, 'snap']],
        alpha: { 0.4: 1, 1: 0 },
      }),
    ],
  },
  jian: {
    color: 'blue',
    windUp: color => [
      sprite(sword(color), {
        w: 44,
        pixels: 1,
        seconds: 0.22,
        y: [-30, 10],
        angle: [-160, [0, 'out']],
        alpha: [0, 1, 1],
      }),
      glint({ size: 150, color, y: -90, at: 0.08, seconds: 0.2 }),
    ],
    blow: color => shot(sword(color), color, 52),
    mark: color => [
      slash({ size: 300, color, angle: -55, seconds: 0.32 }),
      slash({ size: 260, color, angle: 35, at: 0.05, seconds: 0.32 }),
    ],
  },
  dao: {
    color: 'red',
    windUp: color => arc({ size: 340, color, angle: -90, flat: 0.9, at: 0.04, seconds: 0.34 }),
    blow: color => shot(moon(color), color, 240, { scale: [0.6, 1.3], angle: -14 }),
    mark: color => [
      splash({ size: 170, color: 'cinnabar', seconds: 0.4, alpha: 0.8 }),
      slash({ size: 360, color, angle: 58, seconds: 0.38 }),
    ],
  },
  gun: {
    color: 'fire',
    windUp: color => [
      sprite(staff(color), { w: 26, pixels: 1, seconds: 0.22, angle: u => u * 400, alpha: [0, 1, 1] }),
      ring({ size: 300, color, brush: true, seconds: 0.3 }),
    ],
    blow: color => [
      dust({ size: 320, y: 100, count: 4, seconds: 0.4 }),
      shot(staff(color), color, 28, { angle: u => 40 + u * 560 }),
    ],
    mark: color => [
      dust({ size: 260, y: 80, count: 4, seconds: 0.42 }),
      sprite(staff(color), {
        w: 24,
        pixels: 1,
        seconds: 0.28,
        pivot: [0.5, 1],
        x: -110,
        y: 40,
        angle: [0, [76, 'snap']],
        alpha: { 0.5: 1, 1: 0 },
      }),
      ring({ size: 280, color, flat: 0.4, seconds: 0.35 }),
    ],
  },
  bian: {
    color: 'violet',
    windUp: color => arc({ size: 280, color, flat: 0.4, y: -50, scaleX: -1, seconds: 0.28 }),
    blow: color => [
      sprite(lash(color), {
        pixels: 1,
        pivot: [0.5, 1],
        seconds: 0.36,
        scaleY: { 0: 0.1, 0.44: [1, 'out'], 1: [0.5, 'in'] },
        scaleX: [1.4, -1, 0.3, -0.8],
        alpha: { 0.7: 1, 1: 0 },
      }),
      glint({ size: 170, color, y: -470, at: FLIGHT - 0.04, seconds: 0.22 }),
    ],
    mark: color =>
      [-1, 1].map(side =>
        arc({
          size: 230,
          color,
          flat: 0.35,
          angle: side * 25,
          scaleX: side,
          y: side * 20,
          at: side > 0 ? 0.06 : 0,
          seconds: 0.32,
        }),
      ),
  },
  gong: {
    color: 'jade',
    windUp: color => [
      sprite(bow(color), {
        pixels: 1,
        seconds: 0.42,
        y: -70,
        scaleY: { 0: 0.6, 0.45: 1.2, 0.55: 0.6, 0.7: 0.8 },
        alpha: { 0: 0, 0.15: 1, 0.7: 1, 1: 0 },
      }),
      sprite(arrow(color), { pixels: 1, seconds: 0.2, y: [-130, -80], alpha: [0, 1, 1] }),
    ],
    blow: color => shot(arrow(color), color, 40),
    mark: color => [
      ring({ size: 170, color, seconds: 0.3 }),
      sprite(arrow(color), {
        w: 30,
        pixels: 1,
        pivot: [0.5, 0.1],
        seconds: 0.42,
        angle: [200, 222, 204, 216, 210],
        alpha: { 0.6: 1, 1: 0 },
      }),
    ],
  },
};

const RELEASE = 0.2;

function plainAttack({ color, windUp, blow }) {
  return [group({ seconds: 0.78 }), windUp(color), group({ at: RELEASE }, blow(color)), event(RELEASE + FLIGHT, 'hit')];
}

/** Three blows in a fan. */
function skillAttack({ color, windUp, blow }) {
  const releases = [0.28, 0.44, 0.64];
  return [
    group({ seconds: 1.25 }),
    gather({ size: 440, color, count: 10, seconds: 0.3 }),
    ring({ size: 420, color, flat: 0.35, y: 100, at: 0.22 }),
    group({ at: 0.08, scale: 1.2 }, windUp(color)),
    releases.map((at, i) => [
      group({ at, angle: [-14, 14, 0][i], scale: i < 2 ? 1 : 1.3 }, blow(color)),
      event(at + FLIGHT, 'hit'),
    ]),
  ];
}

function hits({ color, mark }) {
  const flash = size => glint({ size, color, seconds: 0.2 });
  return {
    play1: [mark(color), flash(200), sparks({ size: 240, color, count: 6, seconds: 0.35 })],
    play2: [group({ scale: 1.2 }, mark(color)), burst({ size: 280, color, count: 6, seconds: 0.42 })],
  };
}

/** The path of an effect that the tables name. */
export const named = folder => `EffectAni/${folder}/${folder}`;
/** The second animation is for skills that play full screen, where the enemy's is not mirrored by code. */
export const bothSides = layers => ({ play1: layers, play2: group({ scaleY: -1 }, layers) });

export const effects = Object.fromEntries(
  Object.entries(WEAPONS).flatMap(([name, weapon]) => [
    [named(`atk_${name}`), () => bothSides(plainAttack(weapon))],
    [named(`ult_${name}`), () => bothSides(skillAttack(weapon))],
    [named(`hit_${name}`), () => hits(weapon)],
  ]),
);
