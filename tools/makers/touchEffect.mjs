// What shows where a finger comes down: a ring of gold that spreads, and drops of ink that fly out of it.
import { T, svg } from '../../art/lib/svg.mjs';
import { pack } from '../lib/atlas.mjs';

const PATH = 'Spine/dianji_fx/dianji_fx';
const RING = 96;
const DROP = 12;
/**
 * The drops share the circle evenly: six stand 60 degrees apart.
 */
const DROPS = 6;
const SECONDS = 0.4;

// Thicker on one side, as a brush leaves it.
const ring = svg(
  RING,
  RING,
  `<path fill-rule="evenodd" d="M48 3a45 45 0 1 0 .1 0zM50 9a39 40 0 1 1-.1 0z" fill="${T.ink[800]}" opacity=".55"/>
<path fill-rule="evenodd" d="M48 5a43 43 0 1 0 .1 0zM49.5 9a39.5 40 0 1 1-.1 0z" fill="${T.gold[200]}"/>`,
);
const drop = svg(
  DROP,
  DROP,
  `<circle cx="6" cy="6" r="5" fill="${T.ink[800]}" opacity=".7"/><circle cx="6" cy="6" r="3.5" fill="${T.gold[300]}"/>`,
);

export async function make(output) {
  await pack(output, 'Loading', 'touch', [
    { path: `${PATH}/ring`, svg: ring },
    { path: `${PATH}/drop`, svg: drop },
  ]);
  output.put('Loading', PATH, 'skeleton', 'json', JSON.stringify(figure()));
}

/**
 * The ring is bone 0 and slot 0, and drop i has bone and slot i + 1. The tracks go by these
 * numbers, so bones and slots must keep the same order.
 */
function figure() {
  // The angles are 20, 80, 140 and so on. Drops with an even number fly 48 far, which is half the
  // ring's width; the odd ones fly 62 and so pass its edge.
  const drops = Array.from({ length: DROPS }, (_, i) => ({
    name: `drop${i}`,
    angle: (360 / DROPS) * i + 20,
    far: i % 2 ? 62 : 48,
  }));
  const bones = [{ name: 'ring' }, ...drops.map(({ name }) => ({ name }))];
  // The slots of the drops differ in name but all use the one picture "drop".
  const slots = [
    { name: 'ring', bone: 0, pictures: { ring: { w: RING, h: RING } } },
    ...drops.map(({ name }, i) => ({ name, bone: i + 1, pictures: { drop: { w: DROP, h: DROP } } })),
  ];
  const grow = (bone, from, to) =>
    ['scaleX', 'scaleY'].map(prop => ({
      bone,
      prop,
      keys: [
        [0, from],
        [SECONDS, to],
      ],
      ease: 'quadOut',
    }));
  // Still at 0.8 after 0.16 seconds, then fading to 0. The null at the end empties the slot, so
  // nothing stays behind once the touch is over.
  const show = (slot, picture) => [
    {
      slot,
      prop: 'picture',
      keys: [
        [0, picture],
        [SECONDS, null],
      ],
    },
    {
      slot,
      prop: 'alpha',
      keys: [
        [0, 0.9],
        [SECONDS * 0.4, 0.8],
        [SECONDS, 0],
      ],
    },
  ];
  // Turns angle and distance into an end point: drop 0, at 20 degrees and 48 far, ends at x 45.1
  // and y 16.4. On the way it shrinks to 0.4 of its size.
  const fly = ({ angle, far }, i) => [
    {
      bone: i + 1,
      prop: 'x',
      keys: [
        [0, 0],
        [SECONDS, round(Math.cos((angle / 180) * Math.PI) * far)],
      ],
      ease: 'quadOut',
    },
    {
      bone: i + 1,
      prop: 'y',
      keys: [
        [0, 0],
        [SECONDS, round(Math.sin((angle / 180) * Math.PI) * far)],
      ],
      ease: 'quadOut',
    },
    ...grow(i + 1, 1, 0.4),
  ];
  const tracks = [
    ...grow(0, 0.25, 1),
    ...show(0, 'ring'),
    ...drops.flatMap((one, i) => [...fly(one, i), ...show(i + 1, 'drop')]),
  ];
  // The box holds the full-grown ring, 48 to each side; the far drops leave it.
  return {
    box: [-RING / 2, -RING / 2, RING, RING],
    bones,
    slots,
    animations: { dianji: { seconds: SECONDS, tracks } },
  };
}

/**
 * May stand below figure, which uses it, because figure runs only when make is called, after the
 * whole module has loaded.
 */
const round = value => Math.round(value * 10) / 10;
