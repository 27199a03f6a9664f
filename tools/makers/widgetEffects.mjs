// Lights on widgets: around precious items, behind the seals of the highest qualities, and the flash out of which a
// reward comes.
import { notch, rad, svg, T } from '../../art/lib/svg.mjs';
import { draw } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';

/**
 * The edge picture is 132 wide, so it overhangs this cell by 6 on each side to leave room for the
 * glow.
 */
const CELL = 120;
/**
 * Two decimals keep the tails of floating point products out of the JSON.
 */
const round = value => Math.round(value * 100) / 100;

/**
 * The colour fades to nothing at the rim, so no outline of the circle shows. The id "h" ties the
 * fill to its gradient.
 */
const halo = (size, color) =>
  svg(
    size,
    size,
    `<circle cx="${size / 2}" cy="${size / 2}" r="${size / 2}" fill="url(#h)"/>`,
    rad('h', [
      [0, '#ffffff', 1],
      [0.18, color, 0.8],
      [1, color, 0],
    ]),
  );
const star = color =>
  svg(
    32,
    32,
    `<path d="M16 0Q17 15 32 16Q17 17 16 32Q15 17 0 16Q15 15 16 0Z" fill="#ffffff"/><path d="M16 6Q16.8 15.2 26 16Q16.8 16.8 16 26Q15.2 16.8 6 16Q15.2 15.2 16 6Z" fill="${color}" opacity=".5"/>`,
  );
/**
 * The same outline three times, the widest the faintest, so that the strokes add up to a glow
 * around a thin line. At inset 7 the stroke of 9 reaches out to 2.5, still inside the picture.
 */
const edge = color => {
  const line = (inset, width, alpha) =>
    `<path d="${notch(inset, inset, 132 - inset * 2, 132 - inset * 2, 9)}" fill="none" stroke="${color}" stroke-width="${width}" stroke-opacity="${alpha}"/>`;
  return svg(132, 132, line(7, 9, 0.12) + line(7, 5, 0.2) + line(7, 2, 0.7));
};

/** One animated number; keys count in shares of `seconds`. */
const track = (on, prop, keys, seconds, ease) => ({
  ...on,
  prop,
  keys: keys.map(([at, value]) => [round(at * seconds), value]),
  ...(ease ? { ease } : {}),
});
/**
 * Gives two tracks with the same keys, so that the bone keeps its proportions; callers spread them
 * into their list.
 */
const grow = (bone, keys, seconds, ease) =>
  ['scaleX', 'scaleY'].map(prop => track({ bone }, prop, keys, seconds, ease));

export async function make(output) {
  await light(output, 'guajijiangli_huang', T.quality[5].text);
  await light(output, 'guajijiangli_hong', T.quality[7].text);
  await seals(output);
  await flash(output);
}

/** The edge of an item's cell breathes, two sparks run around it. */
async function light(output, name, color) {
  // Slots name a picture by the last part of its path in the atlas: "edge" is `${path}/edge`.
  const path = `Ani/${name}_fx`;
  const seconds = 2.4;
  await pack(output, 'Lobby', name, [
    { path: `${path}/edge`, svg: edge(color) },
    { path: `${path}/spark`, svg: halo(44, color) },
  ]);
  // 59, just where the line of the edge runs: half of 132, less its inset of 7.
  const half = CELL / 2 - 1;
  // The first corner comes again at the end, which closes the round.
  const way = [
    [-half, half],
    [half, half],
    [half, -half],
    [-half, -half],
    [-half, half],
  ];
  // `from` is the corner to start at. With 2, the keys take corners 2, 3, 0, 1, 2, so this spark
  // stays opposite the one that starts at 0 and also ends where it began. Each side takes a
  // quarter of 2.4 s, that is 0.6 s.
  const spark = (bone, from) =>
    ['x', 'y'].map((prop, i) =>
      track(
        { bone },
        prop,
        way.map((_, k) => [k / 4, way[(k + from) % 4][i]]),
        seconds,
      ),
    );
  // A slot's place in the list is also the index of its bone, and the bones below are made from
  // this list in the same order. Both sparks share one picture.
  const slots = ['edge', 'spark', 'spark2'].map((slot, bone) => {
    const [picture, size] = bone ? ['spark', 26] : ['edge', 132];
    return { name: slot, bone, picture, pictures: { [picture]: { w: size, h: size } }, add: 1 };
  });
  const tracks = [
    track(
      { slot: 0 },
      'alpha',
      [
        [0, 0.2],
        [0.5, 0.8],
        [1, 0.2],
      ],
      seconds,
      'sineInOut',
    ),
    ...spark(1, 0),
    ...spark(2, 2),
  ];
  const box = [-CELL / 2, -CELL / 2, CELL, CELL];
  output.put(
    'Lobby',
    path,
    'skeleton',
    'json',
    JSON.stringify({
      box,
      bones: slots.map(s => ({ name: s.name })),
      slots,
      animations: { [name]: { seconds, tracks } },
    }),
  );
}

/** qulity_6 to qulity_9: the seal of that quality before a halo, with a glint. */
async function seals(output) {
  const path = 'Ani/KnightStage/ui_xk_xianjie';
  const seconds = 2.4;
  // The keys are the qualities; they also index T.quality and end the names of pictures and
  // animations.
  const words = { 6: '绝', 7: '圣', 8: '仙', 9: '神' };
  const levels = Object.keys(words);
  const marks = await Promise.all(
    levels.map(async q => ({ path: `${path}/seal${q}`, svg: await draw(`seal/${words[q]}/${q}`) })),
  );
  await pack(output, 'Common', 'seals', [
    ...marks,
    ...levels.map(q => ({ path: `${path}/halo${q}`, svg: halo(96, T.quality[q].line) })),
    { path: `${path}/star`, svg: star('#ffffff') },
  ]);
  // For "halo" and 104: halo6 to halo9, each 104 x 104.
  const pictures = (name, size) => Object.fromEntries(levels.map(q => [`${name}${q}`, { w: size, h: size }]));
  // No slot has a picture of its own here; each animation must choose one by a "picture" track.
  const slots = [
    { name: 'halo', bone: 0, pictures: pictures('halo', 104), add: 1 },
    { name: 'seal', bone: 1, pictures: pictures('seal', 56) },
    { name: 'star', bone: 2, pictures: { star: { w: 30, h: 30 } }, add: 1 },
  ];
  // One skeleton serves all the qualities: the animations differ only in the pictures that they
  // switch on.
  const animations = Object.fromEntries(
    levels.map(q => {
      // `slot` is the place in this short list, so halo and seal must stay the first two slots, in
      // this order.
      const show = ['halo', 'seal'].map((name, slot) => ({ slot, prop: 'picture', keys: [[0, `${name}${q}`]] }));
      // The star is full at 0.36 s and all but gone at 0.84 s, then rests until 2.4 s. It turns
      // only while it can be seen, so the jump back to angle 0 goes unnoticed.
      const glint = [
        { slot: 2, prop: 'picture', keys: [[0, 'star']] },
        ...grow(
          2,
          [
            [0, 0.01],
            [0.15, 1],
            [0.35, 0.01],
            [1, 0.01],
          ],
          seconds,
        ),
        track(
          { bone: 2 },
          'angle',
          [
            [0, 0],
            [0.35, 70],
          ],
          seconds,
        ),
      ];
      return [
        `qulity_${q}`,
        {
          seconds,
          tracks: [
            ...show,
            ...grow(
              0,
              [
                [0, 0.9],
                [0.5, 1.12],
                [1, 0.9],
              ],
              seconds,
              'sineInOut',
            ),
            track(
              { slot: 0 },
              'alpha',
              [
                [0, 0.4],
                [0.5, 0.75],
                [1, 0.4],
              ],
              seconds,
              'sineInOut',
            ),
            ...glint,
          ],
        },
      ];
    }),
  );
  // In the order of the slots' `bone` indices. The star sits near a corner of the seal, which
  // reaches 28 from the middle.
  const bones = [{ name: 'halo' }, { name: 'seal' }, { name: 'star', x: 20, y: 20 }];
  // The box is the seal's size; the halo of 104 shines out beyond it.
  output.put('Common', path, 'skeleton', 'json', JSON.stringify({ box: [-28, -28, 56, 56], bones, slots, animations }));
}

/** A burst of light; at "chuxian" the reward stands in it. */
async function flash(output) {
  const path = 'Ani/ui_jiesuan_wphd/ui_jiesuan_wphd';
  const seconds = 0.5;
  await pack(output, 'Common', 'flash', [
    { path: `${path}/halo`, svg: halo(160, T.gold[200]) },
    { path: `${path}/star`, svg: star(T.gold[200]) },
  ]);
  const slots = [
    { name: 'halo', bone: 0, pictures: { halo: { w: 200, h: 200 } }, add: 1 },
    { name: 'star', bone: 1, pictures: { star: { w: 170, h: 170 } }, add: 1 },
  ];
  // Slot and bone share the index `i`. Both pictures burst open by 0.15 s; then the halo (0) still
  // grows while the star (1) shrinks, and both fade. The null at the end leaves the slot empty.
  const tracks = slots.flatMap((slot, i) => [
    {
      slot: i,
      prop: 'picture',
      keys: [
        [0, slot.name],
        [seconds, null],
      ],
    },
    ...grow(
      i,
      [
        [0, 0.1],
        [0.3, 1],
        [1, i ? 0.2 : 1.15],
      ],
      seconds,
      'quadOut',
    ),
    track(
      { slot: i },
      'alpha',
      [
        [0, 0.9],
        [0.3, 0.9],
        [1, 0],
      ],
      seconds,
    ),
  ]);
  // Unlike the keys given to `track`, an event's time is in seconds: 0.12 is just before the burst
  // is at its largest, at 0.15.
  const animations = { play1: { seconds, tracks, events: [[0.12, 'chuxian']] } };
  output.put(
    'Common',
    path,
    'skeleton',
    'json',
    JSON.stringify({ box: [-60, -60, 120, 120], bones: [{ name: 'halo' }, { name: 'star' }], slots, animations }),
  );
}
