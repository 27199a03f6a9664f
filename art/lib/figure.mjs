// Turns paper puppets into jointed figures (src/engine/skeleton/SkeletonData.ts).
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
  const parts = puppet(who, small);
  const rig = Object.fromEntries(
    Object.entries(RIG).map(([name, joint]) => [name, { ...joint, ...(small && SMALL[name]) }]),
  );
  const scaleOf = name => (name ? (rig[name].scale ?? 1) * scaleOf(rig[name].parent) : 1);
  const pictures = Object.entries(parts).map(([name, { svg }]) => [
    name,
    { drawing: svg, pixels: pixels * scaleOf(name) },
  ]);
  return { skeleton: skeleton(parts, height / HEIGHT, rig), pictures: Object.fromEntries(pictures) };
}

const round = value => Math.round(value * 100) / 100;

function skeleton(parts, unit, rig) {
  const names = Object.keys(RIG).sort((a, b) => depth(a) - depth(b)); // parents come before their children
  const bones = names.map(name => {
    const { parent, at, scale, turn = 0 } = rig[name];
    const [x, y] = parent ? [at[0], -at[1]] : [at[0], HIP * (scale ?? 1) - at[1]];
    return {
      name,
      ...(parent ? { parent: names.indexOf(parent) } : {}),
      x: round(x * unit),
      y: round(y * unit),
      angle: -rest(name) - turn,
      scale,
    };
  });
  const slots = names
    .filter(name => parts[name])
    .sort((a, b) => rig[a].z - rig[b].z)
    .map(name => {
      const { size, pivot } = parts[name];
      const [w, h] = size;
      const picture = {
        x: round((w / 2 - pivot[0]) * unit),
        y: round((pivot[1] - h / 2) * unit),
        w: round(w * unit),
        h: round(h * unit),
      };
      return { name, bone: names.indexOf(name), picture: name, pictures: { [name]: picture } };
    });
  const animations = Object.fromEntries(
    Object.entries(ANIMATIONS).map(([name, one]) => [name, animation(names, unit, one)]),
  );
  return { box: [-60, 0, 120, HEIGHT].map(v => round(v * unit)), bones, slots, animations };
}

/** Joints that a movement leaves alone stay as they are when standing idle. */
const rest = name => MOVES.idle[name]?.[0][1] ?? 0;
const depth = name => (RIG[name].parent ? depth(RIG[name].parent) + 1 : 0);

function animation(names, unit, { move, more, slower = 1, events }) {
  const { time, step, lift, ...joints } = { ...MOVES[move], ...more };
  const seconds = time * slower;
  const keys = (list, scale, from = 0) =>
    list.map(([at, value]) => [round(at * seconds), round((value - from) * scale)]);
  const tracks = [];
  if (step) tracks.push({ bone: names.indexOf('hip'), prop: 'x', keys: keys(step, unit) });
  if (lift) tracks.push({ bone: names.indexOf('hip'), prop: 'y', keys: keys(lift, unit) });
  for (const [name, list] of Object.entries(joints))
    tracks.push({ bone: names.indexOf(name), prop: 'angle', keys: keys(list, -1, rest(name)) });
  return {
    seconds: round(seconds),
    tracks,
    ...(events ? { events: events.map(([at, name]) => [round(at * seconds), name]) } : {}),
  };
}
