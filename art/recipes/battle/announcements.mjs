// What the battle screen announces: the start, a bout, a skill's name, a heart skill, gained buffs.
import {
  burst,
  drawings,
  event,
  glint,
  glow,
  group,
  held,
  motes,
  ring,
  slash,
  slot,
  sparks,
  sprite,
  title,
} from '../../lib/effects.mjs';
import { notch, path, svg, times } from '../../lib/svg.mjs';

/**
 * Builds the announcements as timelines of sprites, text slots and events, and registers each
 * under the path of the animation it stands for. The table holds functions, so nothing is drawn
 * until an entry is called, and each call returns an object from clip names to parts. Numbered
 * clips such as `play1` come from zero-based loops that add one to the index.
 */
const spine = name => `Battle/Spine/${name}/${name}`;
/**
 * Indexed from zero, so 0 gives 一. Each character is one UTF-16 unit, which is what makes plain
 * indexing and `length` (9) work here.
 */
const NUMERALS = '一二三四五六七八九';

/** `idle` ends on the two characters; `show` cuts them apart once the bout is ready. */
function start() {
  const stroke = moves => sprite(drawings.band(900, 230), { pixels: 0.8, y: -23, ...moves });
  const letter = (i, moves) => sprite(drawings.lettering('开战'[i], 170), { pixels: 1.2, y: -23, ...moves });
  const x = i => (i ? 95 : -95);
  // The first character lands at 0.1 + 0.16 = 0.26 seconds and the second at 0.40. The rings in
  // `idle` start at 0.26 + i * 0.14, the same moments, so a change here must be made there too.
  const lands = i => ({
    at: 0.1 + i * 0.14,
    seconds: 0.16,
    stay: true,
    x: x(i),
    scale: [2.8, [1, 'in']],
    alpha: [0, 1],
  });
  // `show` takes over where `idle` stops: both place the characters with `x(i)`, at -95 and 95.
  // They rest there for the first 0.3 of their half second, then fly out to four times that
  // distance.
  return {
    idle: [
      stroke({ seconds: 0.2, stay: true, x: [-800, [0, 'out']] }),
      times(2, i => ring({ size: 420, x: x(i), y: -23, at: 0.26 + i * 0.14, seconds: 0.22 })),
      times(2, i => letter(i, lands(i))),
    ],
    show: [
      stroke({ seconds: 0.5, scaleY: { 0.3: 1, 1: [0, 'in'] } }),
      times(2, i => letter(i, { seconds: 0.5, x: { 0.3: x(i), 1: [x(i) * 4, 'in'] }, alpha: { 0.6: 1, 1: 0 } })),
      slash({ size: 900, color: 'gold', angle: -68, y: -23 }),
      burst({ size: 620, y: -23, at: 0.05, seconds: 0.5 }),
    ],
  };
}

function bout(number) {
  const heading = title(`第${NUMERALS[number]}场`);
  // The same heading is used twice: played for 0.9 seconds, then held while it fades for another
  // 0.3.
  return [group({ seconds: 0.9 }, heading), group({ at: 0.9, seconds: 0.3, alpha: [1, 0] }, held(heading))];
}

/** The player's banner comes from the left, the enemy's from the right. */
function banner(color, from) {
  const seconds = 0.8;
  const fade = { 0: 0, 0.1: 1, 0.82: 1, 1: 0 };
  // For the player `from` is -1, so a layer with `far` 620 enters at -620, reaches 0 after a fifth
  // of the time, creeps to 14 and leaves at 310 on the other side. Layers with a smaller `far`
  // cover less ground in the same time and so seem to lie at another depth.
  const ride = far => ({ 0: far * from, 0.2: [0, 'out'], 0.8: [-14 * from, 'linear'], 1: [-far * from * 0.5, 'in'] });
  return {
    main: [
      sprite(drawings.band(620, 118, color), { pixels: 1, seconds, x: ride(620), y: 7, scaleX: -from, alpha: fade }),
      sprite(drawings.band(580, 104), { pixels: 1, seconds, x: ride(520), scaleX: -from, alpha: fade }),
      slot('bn_text', { seconds, x: ride(260), scale: { 0: 1.6, 0.25: [1, 'out'] }, alpha: fade }),
    ],
    light: [
      [-56, 58].map(y =>
        sprite(drawings.streak(color), {
          light: true,
          w: 700,
          h: 22,
          pixels: 0.5,
          y,
          seconds: 0.6,
          x: [500 * from, -400 * from],
          alpha: [0, 1, 0],
        }),
      ),
      glint({ size: 150, color, x: -200 * from, y: -40, at: 0.2 }),
    ],
  };
}

function banners() {
  const sides = [
    ['play', -1],
    ['enemy', 1],
  ];
  // Both `flatMap` calls strip one level, which leaves the flat list of key and value pairs that
  // `Object.fromEntries` needs. Violet becomes number 1 and gold number 2, as in `play1` and
  // `play1_eff`.
  return Object.fromEntries(
    sides.flatMap(([side, from]) =>
      ['violet', 'gold'].flatMap((color, i) => {
        const { main, light } = banner(color, from);
        return [
          [`${side}${i + 1}`, main],
          [`${side}${i + 1}_eff`, light],
        ];
      }),
    ),
  );
}

function heart(color) {
  const fade = { 0: 0, 0.15: 1, 0.8: 1, 1: 0 };
  return [
    glow({ size: 280, color, seconds: 0.75 }),
    sprite(drawings.circle(color), { w: 190, pixels: 1, seconds: 0.75, angle: u => u * 240, alpha: fade }),
    motes({ w: 140, h: 170, color, count: 6, rounds: 1, seconds: 0.75 }),
    group(
      { seconds: 0.75, y: [6, [-10, 'out']], alpha: fade },
      sprite(drawings.band(190, 48), { pixels: 1 }),
      slot('bn_text'),
    ),
  ];
}

/** `count` names, one below the other, that drift the way the buff points. Code fades them on the events. */
const buffNames = drift => () =>
  Object.fromEntries(
    times(5, n => [
      `play${n + 1}`,
      times(n + 1, i => {
        // Centres the names on y = 18 however many there are: with three (n = 2) they stand at
        // -20, 18 and 56, each starting 0.08 seconds after the one above.
        const [at, y] = [i * 0.08, 18 + (i - n / 2) * 38];
        return [
          slot(`bn_text_${i + 1}`, { at, seconds: 0.62, y: [y - drift, [y + drift, 'out']] }),
          event(at, `text${i + 1}_1`),
          event(at + 0.5, `text${i + 1}_2`),
        ];
      }),
    ]),
  );

const cardEdge = () =>
  svg(180, 236, path(notch(10, 10, 160, 216, 10), '#ffe9ae', 'fill-opacity=".35" stroke="#fff3d6" stroke-width="6"'));

export const effects = {
  'Battle/Spine/Start/fightstart': start,
  'Battle/Spine/Kuang/zhandou_kuangguang': () => ({
    baoguang: [
      sprite(cardEdge(), { light: true, pixels: 0.6, seconds: 0.35, scale: [1, [1.25, 'out']], alpha: [1, 0] }),
      sparks({ size: 320, count: 8, gravity: 0, seconds: 0.35 }),
    ],
  }),
  [spine('ui_hslj_changci')]: () => Object.fromEntries(times(NUMERALS.length, i => [`play${i + 1}`, bout(i)])),
  [spine('ui_zdxt_jnts')]: banners,
  [spine('skill_atk_xinfa_01')]: () => Object.fromEntries(times(6, i => [`play${i + 1}`, heart(`q${i + 2}`)])),
  [spine('skill_hit_zengyizi_01')]: buffNames(-14),
  [spine('skill_hit_jianyizi_01')]: buffNames(14),
};
