// What lives in the town beside its pictures: people in the street, the hand that points to the road, and the light
// around an offer.
import { rad, svg, T } from '../../art/lib/svg.mjs';
import { draw } from '../lib/art.mjs';
import { pack } from '../lib/atlas.mjs';
import { figures } from '../lib/figures.mjs';
import { person } from '../lib/people.mjs';

const WALKERS = ['1021304', '1020401', '1020302'];
/** They stand small in the street, so small pictures do. */
const WALKER_PIXELS = 1.2;

/**
 * A point on a circle of radius 47 around 48, 48, with the angle in radians from the top and
 * clockwise: at(0) is "48.0 1.0". The first ray spans -0.1 to 0.1, from "43.3 1.2" to "52.7 1.2".
 */
const at = angle => `${(48 + 47 * Math.sin(angle)).toFixed(1)} ${(48 - 47 * Math.cos(angle)).toFixed(1)}`;
const halo = svg(
  96,
  96,
  '<circle cx="48" cy="48" r="48" fill="url(#h)"/>',
  rad('h', [
    [0, T.gold[200], 0.9],
    [0.5, T.gold[300], 0.35],
    [1, T.gold[300], 0],
  ]),
);
/** Eight of them, gone before they end. */
const ray = svg(
  96,
  96,
  `<path d="${Array.from({ length: 8 }, (_, i) => [-0.1, 0.1].map(by => at((i * Math.PI) / 4 + by)).join('L'))
    .map(end => `M48 48L${end}Z`)
    .join('')}" fill="url(#r)"/>`,
  rad('r', [
    [0, T.gold[200], 0.8],
    [0.6, T.gold[200], 0.5],
    [1, T.gold[200], 0],
  ]),
);

/** The finger comes from the right. */
const mirrored = picture =>
  picture.replace(/<svg ([^>]*)>([^]*)<\/svg>/, '<svg $1><g transform="translate(84 0) scale(-1 1)">$2</g></svg>');

/**
 * Here on is { bone } or { slot } and says by index what the track moves. The easing is soft
 * unless another is given, as for the turning rays.
 */
const track = (on, prop, keys, ease = 'sineInOut') => ({ ...on, prop, keys, ease });
/**
 * Two tracks with the same keys, one for each axis, so that the picture keeps its shape.
 */
const grow = (bone, keys) => ['scaleX', 'scaleY'].map(prop => track({ bone }, prop, keys));

/**
 * The walkers go into Lobby, the hand into Guide and the light of an offer into Common. They are
 * made one after another.
 */
export async function make(output) {
  await figures(
    output,
    'Lobby',
    await Promise.all(WALKERS.map(async id => ({ path: `Ani/walker/${id}`, ...(await person(id)) }))),
    WALKER_PIXELS,
  );
  await hand(output);
  await offer(output);
}

/**
 * Packs the mirrored hand and the halo under "skeleton/", the name of the skeleton that uses them.
 * The mirroring moves the drawing by 84, the width that the hand has in its slot.
 */
async function hand(output) {
  await pack(output, 'Guide', 'hand', [
    { path: 'skeleton/hand', svg: mirrored(await draw('feature/pointing/gold')) },
    { path: 'skeleton/halo', svg: halo },
  ]);
  // Each track is back at its first value after this time, so the hand can point again and again
  // without a jump. The keys at 0.6 are the middle and are written out, so they have to change
  // along with this number.
  const seconds = 1.2;
  // The halo is widest and faintest at the moment when the hand is farthest out, 14 to the side
  // and 14 in height; both return together.
  output.put(
    'Guide',
    'skeleton',
    'skeleton',
    'json',
    JSON.stringify({
      box: [-50, -50, 100, 100],
      bones: [{ name: 'spot' }, { name: 'hand', x: 36, y: 28 }],
      slots: [
        { name: 'spot', bone: 0, picture: 'halo', pictures: { halo: { w: 96, h: 96 } }, add: 1 },
        { name: 'hand', bone: 1, picture: 'hand', pictures: { hand: { w: 84, h: 84 } } },
      ],
      animations: {
        hand_texiao: {
          seconds,
          tracks: [
            ...grow(0, [
              [0, 0.5],
              [0.6, 1.2],
              [seconds, 0.5],
            ]),
            track({ slot: 0 }, 'alpha', [
              [0, 1],
              [0.6, 0.2],
              [seconds, 1],
            ]),
            track({ bone: 1 }, 'x', [
              [0, 0],
              [0.6, 14],
              [seconds, 0],
            ]),
            track({ bone: 1 }, 'y', [
              [0, 0],
              [0.6, 14],
              [seconds, 0],
            ]),
          ],
        },
      },
    }),
  );
}

/**
 * Uses the same halo as the hand, packed a second time because this skeleton is in another bundle,
 * and lays the rays over it in a slot of their own.
 */
async function offer(output) {
  const path = 'Ani/ActivityBtnAnim/tongyonghuodong';
  await pack(output, 'Common', 'offer', [
    { path: `${path}/halo`, svg: halo },
    { path: `${path}/ray`, svg: ray },
  ]);
  // In this time the rays turn by 90 degrees. Eight rays stand 45 degrees apart, so the picture at
  // the end equals that at the start and the turning can repeat unseen; the linear easing keeps
  // its speed even across the join. The halo goes from 0.4 up to 0.9 at 2, the middle, and back.
  const seconds = 4;
  output.put(
    'Common',
    path,
    'skeleton',
    'json',
    JSON.stringify({
      box: [-48, -48, 96, 96],
      bones: [{ name: 'halo' }, { name: 'ray' }],
      slots: ['halo', 'ray'].map((name, bone) => ({
        name,
        bone,
        picture: name,
        pictures: { [name]: { w: 92, h: 92 } },
        add: 1,
      })),
      animations: {
        play: {
          seconds,
          tracks: [
            track(
              { bone: 1 },
              'angle',
              [
                [0, 0],
                [seconds, 90],
              ],
              'linear',
            ),
            track({ slot: 0 }, 'alpha', [
              [0, 0.4],
              [2, 0.9],
              [seconds, 0.4],
            ]),
          ],
        },
      },
    }),
  );
}
