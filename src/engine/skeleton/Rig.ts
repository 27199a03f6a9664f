import type { SkeletonAsset, SpriteFrame } from '../assets/Asset';
import { type Ease, easeByName, eases } from '../ease';
import type { PictureData, SkeletonData, TrackData } from './SkeletonData';

/** A picture's four corners in its bone's space, as x, y pairs, clockwise from the upper left. */
export interface Plate {
  frame: SpriteFrame;
  corners: Float32Array;
}

/** Numbers of a pose: five for each bone (x, y, angle, scale x, scale y), then an alpha for each slot. */
export const PER_BONE = 5;
const PLACE = { x: 0, y: 1, angle: 2, scaleX: 3, scaleY: 4 };

interface Track {
  /** Index in the pose. */
  at: number;
  multiplies: boolean;
  times: Float32Array;
  values: Float32Array;
  ease: Ease;
}

interface Switch {
  slot: number;
  times: Float32Array;
  plates: (Plate | null)[];
}

export interface Animation {
  name: string;
  seconds: number;
  tracks: Track[];
  switches: Switch[];
  events: [number, string][];
  /** Whether its file has a list of events at all. */
  tells: boolean;
}

const rigs = new WeakMap<SkeletonAsset, Rig>();

/** A figure's data prepared for playback, shared by all skeletons that show it. */
export class Rig {
  readonly data: SkeletonData;
  readonly parents: Int16Array;
  readonly slotBones: Int16Array;
  /** The pose at rest. */
  readonly rest: Float32Array;
  readonly restPlates: (Plate | null)[];
  readonly plates: Record<string, Plate>[];
  readonly animations = new Map<string, Animation>();
  /** Whether any animation changes a slot's alpha. */
  readonly fades: boolean;

  static of(asset: SkeletonAsset): Rig {
    const known = rigs.get(asset) ?? new Rig(asset);
    rigs.set(asset, known);
    return known;
  }

  private constructor({ json, frames }: SkeletonAsset) {
    const data = json as SkeletonData;
    const { bones, slots, animations } = data;
    this.data = data;
    this.parents = Int16Array.from(bones, b => b.parent ?? -1);
    this.slotBones = Int16Array.from(slots, s => s.bone);
    this.rest = new Float32Array(bones.length * PER_BONE + slots.length).fill(1, bones.length * PER_BONE);
    for (const [i, b] of bones.entries())
      this.rest.set([b.x ?? 0, b.y ?? 0, b.angle ?? 0, b.scale ?? 1, b.scale ?? 1], i * PER_BONE);
    this.plates = slots.map(slot => {
      const known = Object.entries(slot.pictures ?? {}).filter(([name]) => frames[name]);
      return Object.fromEntries(
        known.map(([name, picture]) => [name, { frame: frames[name]!, corners: corners(frames[name]!, picture) }]),
      );
    });
    this.restPlates = slots.map((slot, i) => this.plates[i]![slot.picture ?? ''] ?? null);
    for (const [name, { seconds, tracks, events }] of Object.entries(animations)) {
      this.animations.set(name, {
        name,
        seconds,
        tracks: tracks.flatMap(t => this.track(t)),
        switches: tracks.flatMap(t => this.switch(t)),
        events: events ?? [],
        tells: !!events,
      });
    }
    this.fades = Object.values(animations).some(a => a.tracks.some(t => t.prop === 'alpha'));
  }

  /** The pose of an animation at a moment, into `pose` and `plates`. */
  read(animation: Animation, time: number, pose: Float32Array, plates: (Plate | null)[]): void {
    pose.set(this.rest);
    for (const { at, multiplies, times, values, ease } of animation.tracks) {
      const i = keyAt(times, time);
      const from = values[i]!;
      const next = times[i + 1];
      const value =
        next === undefined || time <= times[i]!
          ? from
          : from + (values[i + 1]! - from) * ease((time - times[i]!) / (next - times[i]!));
      pose[at] = multiplies ? pose[at]! * value : pose[at]! + value;
    }
    for (let i = 0; i < plates.length; i++) plates[i] = this.restPlates[i]!;
    for (const { slot, times, plates: shown } of animation.switches)
      if (time >= times[0]!) plates[slot] = shown[keyAt(times, time)]!;
  }

  private track(data: TrackData): Track[] {
    if (data.prop === 'picture' || !data.keys.length) return [];
    const at = 'bone' in data ? data.bone * PER_BONE + PLACE[data.prop] : this.parents.length * PER_BONE + data.slot;
    return [
      {
        at,
        multiplies: data.prop === 'alpha' || data.prop === 'scaleX' || data.prop === 'scaleY',
        times: Float32Array.from(data.keys, k => k[0]),
        values: Float32Array.from(data.keys, k => k[1]),
        ease: easeByName(data.ease ?? 'smooth') ?? eases.smooth,
      },
    ];
  }

  private switch(data: TrackData): Switch[] {
    if (data.prop !== 'picture' || !data.keys.length) return [];
    const { slot, keys } = data;
    return [
      {
        slot,
        times: Float32Array.from(keys, k => k[0]),
        plates: keys.map(k => this.plates[slot]![k[1] ?? ''] ?? null),
      },
    ];
  }
}

/** The index of the last key at or before the time. */
function keyAt(times: Float32Array, time: number): number {
  let i = times.length - 1;
  while (i > 0 && times[i]! > time) i--;
  return i;
}

/** Corners of what is left of a frame after its empty margin was cut. */
export function corners({ data }: SpriteFrame, { x = 0, y = 0, angle = 0, w, h }: PictureData): Float32Array {
  const [cutLeft, cutTop, fullWidth, fullHeight] = data?.trim ?? [0, 0, 1, 1];
  const [, , width, height] = data?.trim ? data.at : [0, 0, 1, 1];
  const left = (cutLeft / fullWidth - 0.5) * w;
  const top = (0.5 - cutTop / fullHeight) * h;
  const right = left + (width / fullWidth) * w;
  const bottom = top - (height / fullHeight) * h;
  const turn = (angle * Math.PI) / 180;
  const cos = Math.cos(turn);
  const sin = Math.sin(turn);
  const points = [left, top, right, top, right, bottom, left, bottom];
  return Float32Array.from(points, (_, i) => {
    const px = points[i & ~1]!;
    const py = points[i | 1]!;
    return i & 1 ? y + px * sin + py * cos : x + px * cos - py * sin;
  });
}
