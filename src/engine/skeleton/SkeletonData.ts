import type { EaseName } from '../ease';

/**
 * The file of a jointed figure. Its pictures are the frames below the file's own path.
 *
 * Space: x right, y up, angles in degrees against the clock, all in units of the screen. The figure's origin, usually
 * the ground between its feet, is its node's position.
 *
 * Bones carry one another; each stands on its parent at x, y. Slots hang on bones and are drawn in their order, the
 * first at the back. A slot shows one of its pictures, or none. Other code may hang nodes on a slot, or put a picture
 * of its own there; both by the slot's name.
 *
 * An animation moves away from the figure at rest. Each track changes one number of one bone or slot and has the
 * value of its first key until then, of its last key afterwards. What has no track rests.
 *
 *   { "box": [-20, 0, 40, 90],
 *     "bones": [{ "name": "hip", "y": 40 }, { "name": "arm", "parent": 0, "x": 12, "y": 30 }],
 *     "slots": [{ "name": "arm", "bone": 1, "picture": "arm", "pictures": { "arm": { "y": -14, "w": 10, "h": 30 } } }],
 *     "animations": { "wave": { "seconds": 1, "tracks": [{ "bone": 1, "prop": "angle", "keys": [[0, 0], [0.5, 120], [1, 0]] }] } } }
 */
export interface SkeletonData {
  /** What the figure covers at rest: left, bottom, width, height. */
  box: [number, number, number, number];
  /** Parents before their children. */
  bones: BoneData[];
  slots: SlotData[];
  animations: Record<string, AnimationData>;
}

export interface BoneData {
  name: string;
  /** Index of the bone that carries it. */
  parent?: number;
  x?: number;
  y?: number;
  angle?: number;
  scale?: number;
}

export interface SlotData {
  name: string;
  bone: number;
  /** What it shows at rest; nothing where absent. */
  picture?: string;
  /** By the names of their frames. */
  pictures?: Record<string, PictureData>;
  /** Drawn with additive blending. */
  add?: 1;
}

/** Where the middle of a picture lies on the bone, and its full size. */
export interface PictureData {
  x?: number;
  y?: number;
  angle?: number;
  w: number;
  h: number;
}

export interface AnimationData {
  seconds: number;
  tracks: TrackData[];
  /** Events fired during playback: time and name, in order. */
  events?: [time: number, name: string][];
}

/** x, y and angle are added to those at rest, scales multiply them; alpha is from 0 to 1. */
export type TrackData =
  | {
      bone: number;
      prop: 'x' | 'y' | 'angle' | 'scaleX' | 'scaleY';
      keys: [time: number, value: number][];
      ease?: EaseName;
    }
  | { slot: number; prop: 'alpha'; keys: [time: number, value: number][]; ease?: EaseName }
  | { slot: number; prop: 'picture'; keys: [time: number, value: string | null][] };
