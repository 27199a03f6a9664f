// How the arcs around a faction's sign light up: play1 to play3 one of three, play4 to play10 one of seven; play11
// when the bonus is won, play12 as long as it lasts.
import { arcs, glow, wave } from '../../art/make-arcs.mjs';
import { pack } from '../lib/atlas.mjs';

const PATH = 'Spine/Jiban/ui_jiban';
const [ARC, LIGHT] = [72, 100];
/**
 * The order counts: figure numbers the animations by place in marks, so the three arcs of the
 * first ring must come before the seven of the second.
 */
const RINGS = [3, 7];
/**
 * Names count from 0 but arcs counts from 1: arc3_0 is drawn by arcs(3, 1).
 */
const marks = RINGS.flatMap(count =>
  Array.from({ length: count }, (_, i) => ({ name: `arc${count}_${i}`, svg: arcs(count, i + 1) })),
);

/**
 * Packs the pictures under the path of the skeleton, each by the short name that the slots in
 * figure use for it.
 */
export async function make(output) {
  const lights = [
    { name: 'glow', svg: glow() },
    { name: 'wave', svg: wave() },
  ];
  await pack(
    output,
    'Battle',
    'bonus',
    [...marks, ...lights].map(({ name, svg }) => ({ path: `${PATH}/${name}`, svg })),
  );
  output.put('Battle', PATH, 'skeleton', 'json', JSON.stringify(figure()));
}

function figure() {
  const pictures = Object.fromEntries(marks.map(({ name }) => [name, { w: ARC, h: ARC }]));
  const light = { w: LIGHT, h: LIGHT };
  const slots = [
    { name: 'glow', bone: 0, pictures: { glow: light }, add: 1 },
    { name: 'wave', bone: 1, pictures: { wave: light }, add: 1 },
    { name: 'arc', bone: 2, pictures },
  ];
  // Slots and bones stand in the same order, so one index serves show, which takes a slot, and
  // size, which takes a bone.
  const [GLOW, WAVE, MARK] = [0, 1, 2];
  // No slot names a picture of its own, so an animation has to set one at 0 before its alpha can
  // show anything.
  const show = (slot, picture, alpha) => [
    { slot, prop: 'picture', keys: [[0, picture]] },
    { slot, prop: 'alpha', keys: alpha },
  ];
  const size = (bone, keys, ease) => ['scaleX', 'scaleY'].map(prop => ({ bone, prop, keys, ease }));
  const light1 = name => ({
    seconds: 0.3,
    tracks: [
      ...show(MARK, name, [
        [0, 0],
        [0.1, 1],
      ]),
      ...size(
        MARK,
        [
          [0, 1.4],
          [0.3, 1],
        ],
        'backOut',
      ),
    ],
  });
  // Index 2 is arc3_2 and gives play3; index 3 is arc7_0 and gives play4.
  const animations = Object.fromEntries(marks.map(({ name }, i) => [`play${i + 1}`, light1(name)]));
  animations.play11 = {
    seconds: 0.5,
    tracks: [
      ...show(GLOW, 'glow', [
        [0, 0],
        [0.12, 1],
        [0.5, 0],
      ]),
      ...show(WAVE, 'wave', [
        [0, 1],
        [0.5, 0],
      ]),
      ...size(
        WAVE,
        [
          [0, 0.5],
          [0.5, 1.15],
        ],
        'quadOut',
      ),
    ],
  };
  // Starts and ends at 0.15, so that it can repeat without a jump.
  animations.play12 = {
    seconds: 2.4,
    tracks: show(GLOW, 'glow', [
      [0, 0.15],
      [1.2, 0.55],
      [2.4, 0.15],
    ]),
  };
  // The box is that of the arcs, 72 wide from -36 to 36; the lights are 100 wide and reach 14 past
  // it on each side.
  return {
    box: [-ARC / 2, -ARC / 2, ARC, ARC],
    bones: [{ name: 'glow' }, { name: 'wave' }, { name: 'arc' }],
    slots,
    animations,
  };
}
