// Turns layers into a skeleton file (src/engine/skeleton/SkeletonData.ts): every layer is sampled over time, and the
// samples are thinned out to straight pieces.
import { group } from './layers.mjs';

const SAMPLES_A_SECOND = 120;
/** How far a track may stray from its samples. */
const TOLERANCE = { x: 0.4, y: 0.4, angle: 0.25, scaleX: 0.005, scaleY: 0.005, alpha: 0.02 };
const REST = { x: 0, y: 0, angle: 0, scaleX: 1, scaleY: 1, alpha: 1 };
const BONE_PROPS = ['x', 'y', 'angle', 'scaleX', 'scaleY'];

const round = (value, digits = 3) => +value.toFixed(digits);

/**
 * Takes layers by animation name, and perhaps `box`: left, top, width and height of what layouts fit and taps hit.
 * Gives {skeleton, pictures}, the pictures as {drawing, pixels} by frame name.
 */
export function bake({ box, ...animations }) {
  const rig = { bones: [], slots: [], frames: new Map(), reach: [0, 0, 0, 0] };
  const baked = Object.entries(animations).map(([name, layers]) => ({
    name,
    one: animation(rig, name, group({}, layers)),
  }));
  const index = track => (track.slot ? { ...track, slot: rig.slots.indexOf(track.slot) } : track);
  const [left, top, right, bottom] = rig.reach.map(Math.round);
  const [x, y, w, h] = box ?? [left, top, right - left, bottom - top];
  return {
    skeleton: {
      box: [x, 0 - y - h, w, h],
      bones: rig.bones,
      slots: rig.slots.map(({ name, light, ...slot }, i) => ({
        name: name ?? `s${i}`,
        ...slot,
        ...(light && { add: 1 }),
      })),
      animations: Object.fromEntries(baked.map(({ name, one }) => [name, { ...one, tracks: one.tracks.map(index) }])),
    },
    pictures: Object.fromEntries([...rig.frames].map(([drawing, { name, pixels }]) => [name, { drawing, pixels }])),
  };
}

function animation(rig, name, root) {
  const seconds = root.end;
  if (!seconds) throw new Error(`the animation ${name} has no length; give a layer seconds, or write loop(seconds, …)`);
  const steps = Math.ceil(seconds * SAMPLES_A_SECOND);
  const times = Array.from({ length: steps + 1 }, (_, i) => (seconds * i) / steps);
  const tracks = [];
  const events = [];
  const drawn = [];

  const move = (bone, poses) => {
    // The file's y runs up and its angles against the clock.
    const inFile = (pose, prop) => (prop === 'y' || prop === 'angle' ? -pose[prop] : pose[prop]);
    for (const prop of BONE_PROPS)
      tracks.push(
        ...track(
          { bone },
          prop,
          times,
          poses.map(pose => inFile(pose, prop)),
        ),
      );
  };

  /** `above` holds, for each sample, the clock and the placement of the layer that carries these. */
  const visit = (layers, parent, above, start) => {
    for (const [i, layer] of layers.entries()) {
      if (layer.event && start !== null) events.push([round(start + layer.at), layer.event]);
      const samples = above.map(outer => sample(layer, outer));
      if (layer.event || samples.every(s => s.world.alpha <= 0)) continue;
      const bone = boneOf(rig, `${rig.bones[parent]?.name ?? 'b'}.${i}`, parent);
      move(
        bone,
        samples.map(s => s.pose),
      );
      if (layer.picture) drawn.push({ layer, bone, placed: samples.map(s => s.world) });
      visit(layer.children, bone, samples, layer.pass || start === null ? null : start + layer.at);
    }
  };
  visit(
    root.children,
    undefined,
    times.map(time => ({ time, length: seconds, world: REST })),
    0,
  );

  let next = 0;
  for (const [i, { layer, bone, placed }] of drawn.entries()) {
    // Code knows a named slot in every animation, so it hangs on a bone of its own, wherever it was written.
    const carrier = layer.name ? boneOf(rig, layer.name) : bone;
    if (layer.name) move(carrier, placed);
    const frame = frameOf(rig, layer.picture);
    const slot = slotOf(rig, layer, carrier, frame, next, drawn.slice(i + 1));
    next = Math.max(next, rig.slots.indexOf(slot) + 1);
    const alphas = placed.map(p => Math.max(0, Math.min(1, p.alpha)));
    const [first, last] = [alphas.findIndex(Boolean), alphas.findLastIndex(Boolean)];
    const keys = [[round(times[Math.max(0, first - 1)]), frame]];
    if (last < steps) keys.push([Math.floor(times[last + 1] * 1000) / 1000, null]);
    tracks.push({ slot, prop: 'picture', keys }, ...track({ slot }, 'alpha', times, alphas));
    if (!layer.picture.light) reach(rig, layer.picture, placed);
  }
  if (!rig.reach.some(Boolean)) for (const { layer, placed } of drawn) reach(rig, layer.picture, placed);
  events.sort((a, b) => a[0] - b[0]);
  return { seconds: round(seconds), tracks, ...(events.length && { events }) };
}

/** A layer at one moment: its pose on what carries it, its placement in the effect, and the clock of its children. */
function sample(layer, outer) {
  const own = layer.clock(outer.time, outer.length);
  const { scale, ...pose } = layer.pose(own.length ? own.time / own.length : 1);
  pose.scaleX *= scale;
  pose.scaleY *= scale;
  const [time, length] = layer.pass?.(outer.time, outer.length) ?? [own.time, own.length];
  const up = outer.world;
  const [x, y] = carry(up, pose.x, pose.y);
  const world = {
    x,
    y,
    angle: up.angle + pose.angle,
    scaleX: up.scaleX * pose.scaleX,
    scaleY: up.scaleY * pose.scaleY,
    alpha: own.shown ? up.alpha * Math.max(0, pose.alpha) : 0,
  };
  return { time, length, pose, world };
}

function carry({ x, y, angle, scaleX, scaleY }, px, py) {
  const [cos, sin] = [Math.cos((angle * Math.PI) / 180), Math.sin((angle * Math.PI) / 180)];
  return [x + px * scaleX * cos - py * scaleY * sin, y + px * scaleX * sin + py * scaleY * cos];
}

/** Bones are named by their place in the tree, so animations of the same build share them. */
function boneOf({ bones }, name, parent) {
  const known = bones.findIndex(bone => bone.name === name);
  return known >= 0 ? known : bones.push({ name, parent }) - 1;
}

function frameOf({ frames }, { drawing, pixels }) {
  if (!frames.has(drawing)) frames.set(drawing, { name: `p${frames.size}`, pixels });
  const frame = frames.get(drawing);
  frame.pixels = Math.max(frame.pixels, pixels);
  return frame.name;
}

/** A slot of an earlier animation that fits and keeps the order of drawing, or a new one at `next`. */
function slotOf({ slots }, { name, picture: { w, h, pivot, light } }, bone, frame, next, later) {
  const place = {
    x: round((0.5 - pivot[0]) * w, 1),
    y: round((pivot[1] - 0.5) * h, 1),
    w: round(w, 1),
    h: round(h, 1),
  };
  const fits = s =>
    s.bone === bone && s.light === light && JSON.stringify(s.pictures[frame] ?? place) === JSON.stringify(place);
  const inFront = slots.findIndex((s, i) => i >= next && s.name && later.some(({ layer }) => layer.name === s.name));
  let slot = name ? slots.find(s => s.name === name) : slots.slice(next, inFront < 0 ? undefined : inFront).find(fits);
  if (!slot) slots.splice(next, 0, (slot = { name, bone, light, pictures: {} }));
  slot.pictures[frame] = place;
  return slot;
}

/** Widens the effect's box to a picture's corners, wherever it is well seen. */
function reach(rig, { w, h, pivot }, placed) {
  for (const world of placed.filter(p => p.alpha > 0.5))
    for (const corner of [0, 1, 2, 3]) {
      const [x, y] = carry(world, ((corner & 1) - pivot[0]) * w, ((corner >> 1) - pivot[1]) * h);
      const [left, top, right, bottom] = rig.reach;
      rig.reach = [Math.min(left, x), Math.min(top, y), Math.max(right, x), Math.max(bottom, y)];
    }
}

/** No track where the value rests. */
function track(on, prop, times, values) {
  if (!values.every(Number.isFinite)) throw new Error(`a layer's ${prop} is not a number`);
  const digits = TOLERANCE[prop] > 0.1 ? 1 : 3;
  const keys = thin(values, TOLERANCE[prop], 0, values.length - 1).map(i => [
    round(times[i]),
    round(values[i], digits) + 0,
  ]);
  keys.push([round(times.at(-1)), round(values.at(-1), digits) + 0]);
  const steady = keys.every(([, value]) => value === keys[0][1]);
  if (steady && keys[0][1] === REST[prop]) return [];
  return [steady ? { ...on, prop, keys: [keys[0]] } : { ...on, prop, keys, ease: 'linear' }];
}

/** The indices from `from` on, without `to`, between which straight lines stay near the values. */
function thin(values, tolerance, from, to) {
  let [worst, at] = [tolerance, -1];
  for (let i = from + 1; i < to; i++) {
    const off = Math.abs(values[from] + ((values[to] - values[from]) * (i - from)) / (to - from) - values[i]);
    if (off > worst) [worst, at] = [off, i];
  }
  return at < 0 ? [from] : [...thin(values, tolerance, from, at), ...thin(values, tolerance, at, to)];
}
