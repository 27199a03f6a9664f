// Practice rooms: the quiet room with its moon window, the discs of the six minds, the manual, the incense.
import { glow, loop, motes, rays, rim } from '../../lib/effects.mjs';
import { bamboo, birds, fog, join, lantern, MOOD, mountains, room, scene } from '../../lib/scenery.mjs';
import { disc, pen, rimmed, word } from '../../lib/shapes.mjs';
import { lin, mix, path, rad, stroke, svg, T, times } from '../../lib/svg.mjs';
import { at, jar, shelf } from './props.mjs';

const { ink, paper, gold, cinnabar, celadon, mist } = T;
const shape = pen(3);
/**
 * Looked up by the index given to mindDisc, from 0 to 5, so the order is part of the data.
 */
const MIND_COLORS = ['#8a6a4a', cinnabar[500], '#3f5f8a', celadon[400], mist[500], '#8a5a86'];

function quietRoom(m) {
  // Listed from far to near, since later parts cover earlier ones. The square from 150 to 600 has
  // to contain the window, a circle from 171 to 579 across and 166 to 574 down.
  const view = join(
    path('M150 150H600V600H150Z', 'url(#outside)'),
    disc(452, 268, 40, paper[50]),
    mountains('far', 'quiet3', 750, 470, 130, mist[400], mist[200], { len: 120 }),
    fog('mist', 375, 470, 300, 36, mist[100], 0.8),
    bamboo(196, 290, 600, 420, celadon[600], 3),
  );
  const outside = lin('outside', [
    [0, mist[600]],
    [0.7, mist[200]],
  ]);
  // The list mixes drawings with an object that carries the gradient and clip path, which the
  // group below refers to by id. The wooden ring, 20 wide at radius 214, begins at 204, just where
  // the clip ends, and so frames the cut edge of the view.
  return [
    room(m, 660),
    { defs: `${view.defs}${outside}<clipPath id="window"><circle cx="375" cy="370" r="204"/></clipPath>` },
    disc(375, 370, 226, ink[900]),
    `<g clip-path="url(#window)">${view.body}</g>`,
    rimmed(375, 370, 214, 'none', '#5a3a26', 20) + rimmed(375, 370, 203, 'none', gold[400], 3),
    rimmed(375, 370, 225, 'none', gold[500], 2),
    at(76, 668, 1.5, shelf(4)) + at(680, 664, 1.7, jar(celadon[400])),
    lantern(72, 170, 1.2) + lantern(678, 170, 1.2),
  ];
}

/**
 * The gradient darkens the mind's colour towards the rim; the three circles are stacked from the
 * largest to the smallest.
 */
const mindDisc = index =>
  svg(
    108,
    108,
    disc(54, 54, 53, ink[900]) +
      rimmed(54, 54, 49, 'url(#face)', gold[400], 3) +
      rimmed(54, 54, 43, 'none', gold[600], 1),
    rad('face', [
      [0, MIND_COLORS[index]],
      [1, mix(MIND_COLORS[index], ink[900], 0.65)],
    ]),
  );

/** 240 x 170: an open book, with a figure's stances on one page. */
function openManual() {
  // Draws the left page, with the spine at x 0. The right one is the same path mirrored, while
  // text and figure are added outside the mirrored group so that they stay readable.
  const page = shape('M0 -52Q-46 -76 -104 -58V52Q-46 36 0 60Z', paper[100]);
  // The point is the centre of the head; trunk and legs hang from 6 below it, and the second
  // subpath is the arms.
  const stance = (x, y) =>
    disc(x, y, 6, ink[700]) +
    stroke(`M${x} ${y + 6}v18l-13 18m13 -18l15 7v11M${x - 18} ${y + 6}l18 6l20 -10`, ink[700], 3.5);
  return svg(
    240,
    170,
    at(
      120,
      88,
      1,
      shape('M-114 -46H114V66Q50 54 0 74Q-50 54 -114 66Z', '#3f5f7a') +
        `${page}<g transform="scale(-1 1)">${page}</g>` +
        times(3, i =>
          stroke(`M${-24 - i * 15} ${-42 - i * 3}v${70 - i * 14}`, ink[500], 3, 'stroke-dasharray="9 5"'),
        ).join('') +
        word('悟', -80, -24, 34, cinnabar[500]) +
        stance(54, -30),
    ),
  );
}

/** 580 x 290: pale hills behind a building. */
function doorWash() {
  const { body, defs } = join(
    disc(440, 76, 34, cinnabar[300]),
    mountains('far', 'door1', 580, 200, 130, mist[300], paper[100], { len: 110 }),
    mountains('near', 'door6', 580, 250, 80, mist[500], paper[100], { len: 140 }),
    birds(80, 80, mist[600], 0.7),
  );
  // Serves as a mask, where white keeps and black hides: the hills stay whole up to 0.65 of the
  // radius and dissolve towards the edge, so no border shows.
  const fade = rad('fade', [
    [0.65, '#fff'],
    [1, '#000'],
  ]);
  const mask = '<mask id="oval"><path d="M0 0H580V290H0Z" fill="url(#fade)"/></mask>';
  return svg(580, 290, `<g mask="url(#oval)" opacity=".8">${body}</g>`, defs + fade + mask);
}

export const pictures = {
  'scene/quiet-room': scene(MOOD.night, quietRoom),
  'mind-disc': { size: [108, 108], draw: mindDisc },
  'open-manual': { size: [240, 170], scale: 1.5, draw: openManual },
  'door-wash': { size: [580, 290], scale: 1, draw: doorWash },
};

/**
 * The box is centred on 0, 0, and all three states loop over the same 6 seconds.
 */
export const effects = {
  'Unique/Ani/incense': () => ({
    box: [-200, -200, 400, 400],
    idle: loop(6, motes({ w: 320, h: 240, color: 'paper', count: 8 })),
    busy: loop(6, glow({ size: 380, color: 'jade', beats: 2 }), rim({ w: 400, round: true, color: 'jade' })),
    done: loop(6, glow({ size: 420 }), rays({ size: 620 }), motes({ w: 420, h: 360 })),
  }),
};
