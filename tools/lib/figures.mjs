// Turns paper puppets into jointed figures: packed pictures and a skeleton file (src/engine/skeleton/SkeletonData.ts).
import { MOVES, puppet, RIG } from '../../art/make-puppet.mjs';
import { pack } from './atlas.mjs';

/** Units of the screen to a pixel of the puppet's drawing: a hero stands about 640 units high. */
const SIZE = 2.2;
/** Enough for a hero who fills the screen. */
const FINE = 3;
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
 * figures: [{path, ...}], the rest as `puppet` takes it. Each gets a page of its own, to be loaded alone; `fine`: its
 * pixels to a pixel of the drawing.
 */
export async function figures(output, bundle, list, fine = FINE) {
  for (const { path, ...look } of list) {
    const parts = puppet(look);
    const pictures = Object.entries(parts).map(([name, { svg }]) => ({ path: `${path}/${name}`, svg, scale: fine }));
    await pack(output, bundle, path, pictures);
    output.put(bundle, path, 'skeleton', 'json', JSON.stringify(skeleton(parts)));
  }
}

const round = value => Math.round(value * 100) / 100;

export function skeleton(parts) {
  const names = Object.keys(RIG).sort((a, b) => depth(a) - depth(b)); // whoever carries stands before whom it carries
  const bones = names.map(name => {
    const { parent, at } = RIG[name];
    const [x, y] = parent ? [at[0], -at[1]] : [at[0], HIP - at[1]];
    return {
      name,
      ...(parent ? { parent: names.indexOf(parent) } : {}),
      x: round(x * SIZE),
      y: round(y * SIZE),
      angle: -rest(name),
    };
  });
  const slots = names
    .filter(name => parts[name])
    .sort((a, b) => RIG[a].z - RIG[b].z)
    .map(name => {
      const { size, pivot } = parts[name];
      const [w, h] = size;
      const picture = {
        x: round((w / 2 - pivot[0]) * SIZE),
        y: round((pivot[1] - h / 2) * SIZE),
        w: round(w * SIZE),
        h: round(h * SIZE),
      };
      return { name, bone: names.indexOf(name), picture: name, pictures: { [name]: picture } };
    });
  const animations = Object.fromEntries(Object.entries(ANIMATIONS).map(([name, one]) => [name, animation(names, one)]));
  return { box: [-60, 0, 120, 290].map(v => round(v * SIZE)), bones, slots, animations };
}

/** Joints that a movement leaves alone stay as they are when standing idle. */
const rest = name => MOVES.idle[name]?.[0][1] ?? 0;
const depth = name => (RIG[name].parent ? depth(RIG[name].parent) + 1 : 0);

function animation(names, { move, more, slower = 1, events }) {
  const { time, step, lift, ...joints } = { ...MOVES[move], ...more };
  const seconds = time * slower;
  const keys = (list, scale, from = 0) =>
    list.map(([at, value]) => [round(at * seconds), round((value - from) * scale)]);
  const tracks = [];
  if (step) tracks.push({ bone: names.indexOf('hip'), prop: 'x', keys: keys(step, SIZE) });
  if (lift) tracks.push({ bone: names.indexOf('hip'), prop: 'y', keys: keys(lift, SIZE) });
  for (const [name, list] of Object.entries(joints))
    tracks.push({ bone: names.indexOf(name), prop: 'angle', keys: keys(list, -1, rest(name)) });
  return {
    seconds: round(seconds),
    tracks,
    ...(events ? { events: events.map(([at, name]) => [round(at * seconds), name]) } : {}),
  };
}
