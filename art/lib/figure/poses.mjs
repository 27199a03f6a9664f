// How people stand when nothing happens: by what they carry and what they are good for, some in a way of their own.

const SHOULDER = { F: [22, -58], B: [-22, -58] };
const [UPPER, FORE] = [32, 36];
const DEGREES = 180 / Math.PI;

/**
 * The angles of an arm, `F` in front or `B` behind, whose hand is at x, y on the torso, right and down from the belt.
 * `out` bends the elbow the other way.
 */
function reach(side, x, y, out = false) {
  const [dx, dy] = [x - SHOULDER[side][0], y - SHOULDER[side][1]];
  const far = Math.min(UPPER + FORE - 0.1, Math.hypot(dx, dy));
  const bend = Math.acos((UPPER ** 2 + far ** 2 - FORE ** 2) / (2 * UPPER * far));
  const arm = Math.atan2(-dx, dy) + (out ? -bend : bend);
  const fore = Math.atan2(-dx - UPPER * Math.sin(arm), dy - UPPER * Math.cos(arm)) - arm;
  return { [`arm${side}`]: arm * DEGREES, [`fore${side}`]: ((((fore * DEGREES + 540) % 360) + 360) % 360) - 180 };
}

/** Feet apart. */
const FIRM = { thighF: -15, shinF: 15, thighB: 13, shinB: -13, lift: -1.5 };
/** One foot forward. */
const LOOSE = { thighF: -12, shinF: 12 };
const HIP_F = reach('F', 25, -2, true);
const HIP_B = reach('B', -25, -2);
const HANGING_B = reach('B', -27, 4);
const BEHIND_B = reach('B', -10, 0);
/** The hand behind brought before the body. */
const FRONT_B = { armB: { z: 9.6 }, foreB: { z: 11.8 } };
const CROSSED = { ...reach('F', -12, -32, true), ...reach('B', 15, -25), ...FIRM };
const SITTING = { thighF: -66, shinF: 66, thighB: -40, shinB: 40, lift: -10, skirtF: -12 };

const ON_BACK = { on: 'torso', at: [-27, -74], turn: 154, z: 0.7 };
const BEHIND = { on: 'torso', at: [-34, -14], turn: -9, z: 0.7 };
const GROUNDED = { at: [47, -70], z: 11 };
const BOX = { at: [-4, 0], z: 0.4 };

const inHand = (thing, z) => ({ [thing]: { on: 'foreF', at: [1, 36], z } });
/** Holds something out, with the weapon on the back. */
const offering = (thing, x = 42, y = -36, z = 12.5) => ({
  turn: { ...reach('F', x, y), ...HANGING_B, ...LOOSE, head: -3 },
  laid: { weapon: ON_BACK },
  things: inHand(thing, z),
});

/**
 * `turn` has the angles of the joints at rest, and `lift` of the hip. `laid` tells which parts lie elsewhere
 * meanwhile, or at another depth, and `things` what is there besides. Both hang `on` a joint, or stand on the
 * ground, and `turn` is then the angle they are seen at.
 */
const POSES = {
  guard: { turn: {} },
  planted: { turn: { ...reach('F', 46, -38), ...HIP_B, ...FIRM }, laid: { weapon: GROUNDED } },
  leaning: {
    turn: { ...reach('F', 40, -44), ...reach('B', 36, -34), torso: 5, head: 4, ...LOOSE },
    laid: { weapon: GROUNDED, ...FRONT_B },
  },
  propped: {
    turn: { ...reach('F', 18, -6, true), ...reach('B', 12, -9), ...FIRM },
    laid: { weapon: { at: [15, -95], turn: 180, z: 11 }, ...FRONT_B },
  },
  behind: { turn: { ...reach('F', 26, 6), ...BEHIND_B, torso: -2, head: 3 }, laid: { weapon: BEHIND } },
  shoulder: {
    turn: { ...reach('F', 37, -32), ...HIP_B, torso: -3, head: 3, ...FIRM },
    laid: { weapon: { on: 'foreF', at: [0, 34], turn: 16, z: 8.5 } },
  },
  slung: { turn: { ...HIP_F, ...HANGING_B, ...LOOSE }, laid: { weapon: ON_BACK } },
  coiled: {
    turn: { ...reach('F', 30, 8), ...HIP_B, ...LOOSE, head: 2 },
    laid: { weapon: { as: 'coil', on: 'foreF', at: [0, 36], z: 12.5 } },
  },
  fanning: {
    turn: { ...reach('F', 34, -30), ...BEHIND_B, head: -4 },
    laid: { weapon: { on: 'foreF', at: [0, 34], turn: 12, z: 12.5 } },
  },
  crossed: { turn: CROSSED, laid: { weapon: ON_BACK, ...FRONT_B } },
  akimbo: { turn: { ...HIP_F, ...HIP_B, ...FIRM, torso: -2 }, laid: { weapon: ON_BACK } },
  sleeves: {
    turn: { ...reach('F', 6, -20, true), ...reach('B', 0, -19), torso: 2, head: 4 },
    laid: { weapon: ON_BACK, ...FRONT_B },
  },

  hugging: {
    turn: { ...CROSSED, head: -3 },
    laid: { weapon: { on: 'torso', at: [12, -12], turn: 22, z: 11 }, ...FRONT_B },
  },
  explaining: { turn: { ...reach('F', 42, -60), ...BEHIND_B, head: -4, ...LOOSE }, laid: { weapon: BEHIND } },
  pointing: { turn: { ...reach('F', 84, -56), ...HIP_B, torso: 4, ...FIRM }, laid: { weapon: ON_BACK } },
  waving: { turn: { ...reach('F', 56, -94), ...HIP_B, head: 5, ...LOOSE }, laid: { weapon: ON_BACK } },
  hatted: {
    turn: { ...reach('F', 48, -104), ...HANGING_B, head: 5, ...LOOSE },
    laid: { weapon: { on: 'foreB', at: [0, 36], turn: 196, z: 1.2 } },
  },
  toasting: {
    turn: { ...reach('F', 58, -74), ...HIP_B, torso: -4, head: -5, ...LOOSE },
    laid: { weapon: { on: 'foreF', at: [0, 36], turn: -24, z: 13.5 } },
  },
  writing: {
    turn: { ...reach('F', 48, -60), ...BEHIND_B, ...LOOSE },
    laid: { weapon: { on: 'foreF', at: [0, 36], turn: 150, z: 12.5 } },
  },
  carrying: {
    turn: { ...reach('F', 58, -64), ...reach('B', -56, -64, true), ...FIRM },
    laid: { weapon: { on: 'torso', at: [16, -68], turn: 90, z: 0.8 } },
    things: { pails: { at: [0, -160], z: 0.6 } },
  },
  sitting: {
    turn: { ...SITTING, ...reach('F', 34, -2), ...reach('B', -34, 0, true) },
    laid: { weapon: ON_BACK },
    things: { box: BOX },
  },
  worrying: {
    turn: { ...SITTING, ...reach('F', 18, -62, true), ...reach('B', 6, -14), torso: 5, head: 5 },
    laid: { weapon: ON_BACK, ...FRONT_B },
    things: { box: BOX },
  },
  reading: {
    turn: { ...reach('F', 32, -34), ...reach('B', 14, -32), head: 6 },
    laid: { weapon: ON_BACK, ...FRONT_B },
    things: inHand('book', 12.5),
  },
  accounts: {
    turn: { ...reach('F', 54, -50), ...reach('B', 4, -20), head: 4 },
    laid: { weapon: { on: 'foreF', at: [0, 36], turn: 214, z: 12.5 }, ...FRONT_B },
    things: { book: { on: 'foreB', at: [0, 36], turn: -8, z: 13.5 } },
  },
  kites: {
    turn: { ...reach('F', 30, 8), ...HIP_B, ...LOOSE },
    laid: { weapon: { as: 'coil', on: 'foreF', at: [0, 36], z: 12.5 } },
    things: { kite: { on: 'torso', at: [-34, -80], turn: -30, z: 0.3 } },
  },
  anchored: {
    turn: { ...reach('F', 56, -18), ...HIP_B, ...LOOSE },
    laid: { weapon: { as: 'coil', on: 'torso', at: [-20, 6], z: 11 } },
    things: { anchor: { at: [58, 0], z: 11 } },
  },
  porridge: offering('porridge'),
  medicine: offering('medicine', 44, -50),
  potato: offering('potato', 52, -40),
  letter: offering('letter', 46, -44),
  lamp: offering('lamp', 78, -62, 13.5),
  moth: offering('moth', 48, -56),
  scales: offering('scales', 74, -74, 13.5),
  glass: offering('glass', 36, -42),
  candy: offering('candy', 54, -46),
};

/** By weapon; where three are named, for who guards, helps and attacks. */
const USUAL = {
  staff: ['planted', 'leaning', 'planted'],
  blade: ['propped', 'shoulder', 'shoulder'],
  sword: ['propped', 'behind', 'guard'],
  none: ['crossed', 'sleeves', 'akimbo'],
  twin: 'crossed',
  bow: 'slung',
  whip: 'coiled',
  fan: 'fanning',
  gourd: 'toasting',
  axe: 'shoulder',
  hook: 'shoulder',
};

/** A pose of his own, or what suits his weapon and his duty in a fight. */
export function poseOf({ duty = 103, look = {} }) {
  const usual = USUAL[look.weapon] ?? 'guard';
  return POSES[look.pose ?? (typeof usual === 'string' ? usual : usual[duty - 101])];
}
export const GUARD = POSES.guard;
