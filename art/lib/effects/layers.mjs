// The layers that effects are made of. Space is that of layouts and SVG: x right, y down, degrees with the clock.
import { sizeOf, svg } from '../svg.mjs';

const BACK = 1.70158;
export const EASES = {
  linear: t => t,
  smooth: t => t * t * (3 - 2 * t),
  in: t => t * t * t,
  out: t => 1 - (1 - t) ** 3,
  /** Most of the way at once, then a long glide. */
  snap: t => 1 - (1 - t) ** 6,
  /** Overshoots and settles. */
  back: t => 1 + (BACK + 1) * (t - 1) ** 3 + BACK * (t - 1) ** 2,
};

/** Swings from one value to the other and back, `times` in a round. A whole number of times loops without a seam. */
export const wave =
  (from, to, times = 1, phase = 0) =>
  u =>
    from + ((to - from) * (1 - Math.cos((u * times + phase) * 2 * Math.PI))) / 2;

/**
 * A value as a function of the share of time gone. Takes a number, such a function, a list of evenly spaced values, or
 * values by share: { 0: 2, 0.3: [1, 'back'] }. An ease beside a value is that of the way to it.
 */
export function curve(value, ease = 'smooth') {
  if (typeof value === 'function') return value;
  if (typeof value === 'number') return () => value;
  const given = Array.isArray(value) ? value.map((v, i) => [i / (value.length - 1), v]) : Object.entries(value);
  const keys = given
    .map(([share, key]) => {
      const [to, name = ease] = [key].flat();
      if (!EASES[name]) throw new Error(`no ease ${name}; there are ${Object.keys(EASES).join(', ')}`);
      return { share: +share, to, ease: EASES[name] };
    })
    .sort((a, b) => a.share - b.share);
  return u => {
    const next = keys.findIndex(key => key.share > u);
    if (next <= 0) return keys.at(next).to;
    const [a, b] = [keys[next - 1], keys[next]];
    return a.to + (b.to - a.to) * b.ease((u - a.share) / (b.share - a.share));
  };
}

const REST = { x: 0, y: 0, angle: 0, scale: 1, scaleX: 1, scaleY: 1, alpha: 1 };
/** Sums of seconds are not exact. */
const SLACK = 1e-6;

/**
 * Layers that move together, the first at the back. Each key of REST takes what `curve` takes.
 * `at`: when it begins, in seconds. `seconds`: how long it lasts; without, until the end of what it is in.
 * `stay`: it remains as it ended, instead of vanishing.
 * @param {{at?: number, seconds?: number, stay?: boolean, ease?: any, [move: string]: any}} options
 */
export function group({ at = 0, seconds, stay = false, ease, ...moves }, ...layers) {
  const unknown = Object.keys(moves).find(key => !(key in REST));
  if (unknown) throw new Error(`a layer has no option ${unknown}`);
  const curves = Object.entries(REST).map(([key, rest]) => [key, curve(moves[key] ?? rest, ease)]);
  const children = layers.flat(Infinity).filter(Boolean);
  return {
    children,
    at,
    end: at + (seconds ?? Math.max(0, ...children.map(child => child.end))),
    /** Its own time and length at a time of what it is in, and whether it shows then. */
    clock(time, outer) {
      const length = seconds ?? outer - at;
      const over = seconds !== undefined && !stay && time - at >= seconds - SLACK;
      return { time: Math.max(0, Math.min(length, time - at)), length, shown: time >= at - SLACK && !over };
    },
    pose: share => Object.fromEntries(curves.map(([key, value]) => [key, value(share)])),
  };
}

/**
 * A drawing (SVG text) as a layer; it takes the options of `group` and carries its children.
 * `w`, `h`: its size, where one follows the other. `pivot`: the point that stands at x, y, in shares of the size.
 * `light`: added to what lies below. `pixels`: pixels to a unit of the drawing. `name`: the slot's name for code.
 * @param {string} drawing
 * @param {{w?: number, h?: number, pivot?: number[], light?: boolean, pixels?: number, name?: string, [move: string]: any}} [options]
 */
export function sprite(drawing, { w, h, pivot = [0.5, 0.5], light = false, pixels, name, ...moves } = {}, ...children) {
  const [ownW, ownH] = sizeOf(drawing);
  w ??= h ? (h * ownW) / ownH : ownW;
  h ??= (w * ownH) / ownW;
  pixels ??= (w / ownW) * (Math.max(w, h) > 700 ? 1 : 1.5);
  return { ...group(moves, children), picture: { drawing, w, h, pivot, light, pixels }, name };
}

/** An empty place where code hangs a node, or puts a picture that is fitted into w x h. */
export const slot = (name, { w = 100, h = 100, ...moves } = {}) =>
  sprite(svg(4, 4, ''), { w, h, name, pixels: 1, ...moves });

/** Tells the code that plays the effect this name at this second. */
export const event = (at, name) => ({ ...group({ at }), event: name });

/** An animation of a set length, in which layers without `seconds` make one seamless round. */
export const loop = (seconds, ...layers) => group({ seconds, stay: true }, layers);

/** Fades a loop in, timed so that the animation ends on the loop's first frame. */
export function into(round, { at = 0, seconds = 0.3 } = {}) {
  const fade = group({ at, seconds, stay: true, alpha: [0, 1] });
  const length = round.end;
  return { ...fade, children: [round], pass: (time, outer) => [length - ((outer - time) % length), length] };
}

/** Layers frozen as they ended: what stays of an entrance, for the loop that follows it. */
export function held(...layers) {
  const all = group({}, layers);
  return { ...all, end: 0, pass: () => [all.end, all.end || 1] };
}
