// Turns paper puppets into jointed figures (src/engine/skeleton/SkeletonData.ts).
import { GUARD, poseOf } from './figure/poses.mjs';
import { THINGS } from './figure/things.mjs';
import { MOVES, puppet, RIG } from './puppet.mjs';

/** From the ground to the top of a hat, in pixels of the puppet's drawing. */
const HEIGHT = 290;
/** A small figure has a large head that sits behind the collar of a short body, and holds its weapon clear of the face. */
const SMALL = { hip: { scale: 0.86 }, head: { scale: 1.75, z: 8 }, weapon: { turn: 38 } };
/** The hip's height over the ground. */
const HIP = 92;

/** What the game calls each movement. A hero's show is a swing of the weapon, held a moment longer. */
const ANIMATIONS = {
  idle: { move: 'idle' },
  run: { move: 'walk' },
  show: { move: 'attack', slower: 2.4 },
  attack: { move: 'attack', events: [[0.5, 'hit']] },
  // The blade swings out of the way of the head.
  hit: {
    move: 'hit',
    more: {
      weapon: [
        [0, 40],
        [0.4, 115],
        [1, 40],
      ],
    },
  },
  die: {
    move: 'die',
    more: {
      weapon: [
        [0, 40],
        [0.4, 125],
        [1, 150],
      ],
    },
  },
};

/**
 * A person as `hero` takes him, with the animations above, looking to the right. `height` is in units of the screen,
 * `pixels` to a pixel of the drawing; `small` gives the build of the figures on maps.
 */
export function figure(who, { height = 638, pixels = 3, small = false } = {}) {
  const pose = small ? GUARD : poseOf(who);
  const parts = puppet(who, small);
  const rig = rigOf(pose, small);
  for (const { picture } of Object.values(rig)) parts[picture] ??= THINGS[picture]?.();
  const scaleOf = name => (name ? (rig[name].scale ?? 1) * scaleOf(rig[name].parent) : 1);
  const pictures = Object.entries(rig)
    .filter(([, { picture }]) => parts[picture])
    .map(([name, { picture }]) => [picture, { drawing: parts[picture].svg, pixels: pixels * scaleOf(name) }]);
  return { skeleton: skeleton(parts, height / HEIGHT, rig, pose), pictures: Object.fromEntries(pictures) };
}

/** The joints, those of the pose included. What is laid elsewhere shows the same picture there. */
function rigOf({ turn, laid = {}, things = {} }, small) {
  const rig = Object.fromEntries(
    Object.entries(RIG).map(([name, joint]) => [
      name,
      { ...joint, picture: name, angle: turn[name] ?? neutral(name), ...(small && SMALL[name]) },
    ]),
  );
  const seen = name => (name ? rig[name].angle + seen(rig[name].parent) : 0);
  const hang = (name, picture, { on = null, at, turn = 0, z }) =>
    (rig[name] = { parent: on, at, z, picture, angle: turn - seen(on) });
  for (const [part, { as = part, ...place }] of Object.entries(laid)) {
    hang(`${part} laid`, as, place.at ? place : { on: part, at: [0, 0], turn: seen(part), ...place });
    // The hand takes it up at the angle it lies at.
    if (place.at && as === part) rig[part].angle += turned(seen(`${part} laid`) - seen(part));
  }
  for (const [name, place] of Object.entries(things)) hang(name, name, place);
  return rig;
}

const round = value => Math.round(value * 100) / 100;
/** The shorter way round. */
const turned = angle => angle - 360 * Math.round(angle / 360);

function skeleton(parts, unit, rig, pose) {
  const depth = name => (rig[name].parent ? depth(rig[name].parent) + 1 : 0);
  const names = Object.keys(rig).sort((a, b) => depth(a) - depth(b)); // parents come before their children
  const bones = names.map(name => {
    const { parent, at, scale, angle, turn = 0 } = rig[name];
    const foot = name === 'hip' ? HIP * (scale ?? 1) + (pose.turn.lift ?? 0) : 0;
    return {
      name,
      ...(parent ? { parent: names.indexOf(parent) } : {}),
      x: round(at[0] * unit),
      y: round((foot - at[1]) * unit),
      angle: round(-angle - turn),
      scale,
    };
  });
  const slots = names
    .filter(name => parts[rig[name].picture])
    .sort((a, b) => rig[a].z - rig[b].z)
    .map(name => {
      const { picture } = rig[name];
      const { size, pivot } = parts[picture];
      const [w, h] = size;
      const place = {
        x: round((w / 2 - pivot[0]) * unit),
        y: round((pivot[1] - h / 2) * unit),
        w: round(w * unit),
        h: round(h * unit),
      };
      const shown = pose.laid?.[name] ? {} : { picture };
      return { name, bone: names.indexOf(name), ...shown, pictures: { [picture]: place } };
    });
  const animations = Object.fromEntries(
    Object.entries(ANIMATIONS).map(([name, one]) => [name, animation(names, slots, unit, rig, pose, one)]),
  );
  return { box: [-60, 0, 120, HEIGHT].map(v => round(v * unit)), bones, slots, animations };
}

/** How a joint is held on guard, from where all movements are told. */
const neutral = name => MOVES.idle[name]?.[0][1] ?? 0;

/** Movements that leave the pose: when it is left, and when taken up again. */
const LEAVES = { walk: [0, 2], attack: [0.1, 0.92], die: [0.1, 2] };

/** How a joint moves that stands at `rest` in the pose, counted from there. */
function keysOf(list, name, move, rest) {
  const guard = neutral(name);
  if (!LEAVES[move]) {
    const isBusy = move === 'hit' && rest !== guard && /^(arm|fore)/.test(name);
    return isBusy ? undefined : list?.map(([at, value]) => [at, value - guard]);
  }
  const [left, back] = LEAVES[move];
  const held = [0, left, Math.min(1, back), 1].map(at => [at, guard]);
  const inPose = at => (at === 0 && left > 0) || (at === 1 && back < 1);
  return (list ?? held).map(([at, value]) => [at, inPose(at) ? 0 : value - rest]);
}

function animation(names, slots, unit, rig, pose, { move, more, slower = 1, events }) {
  const { time, step, ...joints } = { ...MOVES[move], ...more };
  const seconds = time * slower;
  const scaled = (list, scale) => list.map(([at, value]) => [round(at * seconds), round(value * scale)]);
  const tracks = step ? [{ bone: names.indexOf('hip'), prop: 'x', keys: scaled(step, unit) }] : [];
  for (const name of ['lift', ...Object.keys(RIG)]) {
    const rest = name === 'lift' ? (pose.turn.lift ?? 0) : rig[name].angle;
    const keys = joints[name] || rest !== neutral(name) ? keysOf(joints[name], name, move, rest) : undefined;
    if (!keys) continue;
    if (name === 'lift') tracks.push({ bone: names.indexOf('hip'), prop: 'y', keys: scaled(keys, unit) });
    else tracks.push({ bone: names.indexOf(name), prop: 'angle', keys: scaled(keys, -1) });
  }
  if (LEAVES[move]) tracks.push(...exchanges(slots, pose, LEAVES[move], seconds));
  return {
    seconds: round(seconds),
    tracks,
    ...(events ? { events: events.map(([at, name]) => [round(at * seconds), name]) } : {}),
  };
}

/** The parts that were laid elsewhere are taken up; what a person holds besides or stands by is gone meanwhile. */
function exchanges(slots, { laid = {}, things = {} }, [left, back], seconds) {
  const switched = (before, then) =>
    [
      [0, left ? before : then],
      [left || 0.1, then],
      [back - 0.08, then],
      [back, before],
    ]
      .filter(([at]) => at <= 1)
      .map(([at, value]) => [round(at * seconds), value]);
  return slots.flatMap(({ name, pictures }, slot) => {
    const [picture] = Object.keys(pictures);
    if (laid[name]) return [{ slot, prop: 'picture', keys: switched(null, picture) }];
    if (name.endsWith(' laid')) return [{ slot, prop: 'picture', keys: switched(picture, null) }];
    if (things[name] && things[name].on !== 'torso') return [{ slot, prop: 'alpha', keys: switched(1, 0) }];
    return [];
  });
}
