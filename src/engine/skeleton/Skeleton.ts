/*
 * `stepAll`, hooked into the engine's frame, calls `step` on the enabled figures. That moves the
 * current animation and a fading earlier one forward, fires events and then calls `show`. `show`
 * reads the animation into `pose` and `plates`, blends the earlier one in, turns the pose into
 * bone matrices and hands these to the mesh and the follower nodes. `pose` holds `PER_BONE`
 * numbers for each bone, then one alpha for each slot. These buffers fit one rig, so a change of
 * `data` clears everything before building anew.
 */
import type { Asset, SkeletonAsset, SpriteFrame } from '../assets/Asset';
import { Component } from '../Component';
import { engine } from '../engine';
import { reportCaught } from '../log';
import { RAD } from '../math';
import { SceneNode } from '../SceneNode';
import { type Animation, corners, PER_BONE, type Plate, Rig } from './Rig';
import { SkeletonMesh } from './SkeletonMesh';

interface Playing {
  animation: Animation;
  loop: boolean;
  time: number;
  /** Events up to this time have been fired. */
  told: number;
  ended: boolean;
}

/**
 * Filled by `onEnable` and emptied by `onDisable`, so a disabled figure gets no `step` and keeps
 * its time. A set may lose members while it is walked, so a listener may disable a figure during
 * the pass.
 */
const running = new Set<Skeleton>();
const stepAll = (dt: number) => {
  for (const skeleton of running) skeleton.step(dt);
};

/**
 * Plays a jointed figure, one animation at a time. A hidden one stands still and goes on when shown. The node takes
 * the figure's size and colours it.
 */
export class Skeleton extends Component {
  timeScale = 1;
  paused = false;
  /** At the end of an animation, and of each loop. */
  onComplete: (() => void) | null = null;
  onEvent: ((name: string) => void) | null = null;

  private asset: SkeletonAsset | null = null;
  private rig: Rig | null = null;
  private mesh: SkeletonMesh | null = null;
  private current: Playing | null = null;
  private before: Playing | null = null;
  private mixSeconds = 0;
  private mixTime = 0;
  private mixes = new Map<string, number>();
  private pose = new Float32Array();
  private otherPose = new Float32Array();
  private plates: (Plate | null)[] = [];
  private otherPlates: (Plate | null)[] = [];
  private bones = new Float32Array();
  /** Pictures that other code has put on slots. */
  private ownPlates = new Map<number, Plate>();
  private followers = new Map<number, SceneNode>();

  get data(): SkeletonAsset | null {
    return this.asset;
  }
  set data(value: SkeletonAsset | null) {
    if (value === this.asset) return;
    this.take(value);
    // `clear` lets go of the old figure through `this.asset`, so it has to run before the new one
    // is stored there.
    this.clear();
    this.asset = value;
    if (!value) return;
    const rig = (this.rig = Rig.of(value));
    this.mesh = new SkeletonMesh(this.node.view, rig);
    // Copies, since `blend` writes into `pose` in place and the rig's rest values must stay as
    // they are.
    this.pose = rig.rest.slice();
    this.otherPose = rig.rest.slice();
    this.plates = rig.restPlates.slice();
    this.otherPlates = rig.restPlates.slice();
    this.bones = new Float32Array(rig.parents.length * 6);
    this.node.setSize(rig.data.box[2], rig.data.box[3]);
    this.show();
  }

  /** Resets it for reuse: no figure, listeners or mixes, and normal speed. */
  reset(): void {
    this.data = null;
    this.onComplete = this.onEvent = null;
    this.paused = false;
    this.timeScale = 1;
    this.mixes.clear();
  }

  // ---- playing ----

  /** The animation's name, or '' after `stop`. */
  get animation(): string {
    return this.current?.animation.name ?? '';
  }

  get animations(): string[] {
    return [...(this.rig?.animations.keys() ?? [])];
  }

  /** Plays from the start. False where the figure has no such animation; it then goes on as before. */
  play(name: string, loop = false): boolean {
    const animation = this.rig?.animations.get(name);
    if (!animation) return false;
    // An ended animation stays `current` until `stop` or the next `play`, so a fade can start from
    // its last pose too. Without a mix for this pair the change is immediate.
    this.mixSeconds = this.current ? (this.mixes.get(`${this.current.animation.name}>${name}`) ?? 0) : 0;
    this.mixTime = 0;
    this.before = this.mixSeconds > 0 ? this.current : null;
    // `advance` fires events later than `told`, so it starts below zero; an event at time 0 would
    // otherwise be missed.
    this.current = { animation, loop, time: 0, told: -1, ended: false };
    this.show();
    return true;
  }

  /** Ends the animation; the figure stays as it stands. */
  stop(): void {
    // With both null, `show` neither reads nor blends, and `pose` keeps its last values.
    this.current = null;
    this.before = null;
  }

  /** Sets the cross-fade time between two animations. */
  setMix(from: string, to: string, seconds: number): void {
    this.mixes.set(`${from}>${to}`, seconds);
  }

  /** The number of events in an animation; -1 if it has no event list or does not exist. */
  eventCount(name: string): number {
    const animation = this.rig?.animations.get(name);
    return animation?.tells ? animation.events.length : -1;
  }

  // ---- slots ----

  /** A node that follows the slot. Nodes attached to it survive a change of figure. */
  slotNode(name: string): SceneNode | null {
    const slot = this.slot(name);
    if (slot < 0) return null;
    let node = this.followers.get(slot);
    if (!node) {
      node = new SceneNode(name);
      this.node.addChild(node);
      this.followers.set(slot, node);
      this.placeFollower(slot, node);
    }
    return node;
  }

  /** Replaces the slot's picture, scaled to fit; null restores the original. */
  setSlotFrame(name: string, frame: SpriteFrame | null): boolean {
    const slot = this.slot(name);
    if (slot < 0) return false;
    // Taken before the old frame is let go, so that setting the same frame again does not drop its
    // count to zero in between.
    this.take(frame);
    this.letGo(this.ownPlates.get(slot)?.frame);
    this.ownPlates.delete(slot);
    if (frame) {
      const [own] = Object.values(this.rig!.data.slots[slot]!.pictures ?? {});
      // Fits the frame inside the slot's first picture and keeps its proportions: 20 by 20 in
      // place of 10 by 30 gives min(0.5, 1.5) = 0.5, so 10 by 10. A slot without pictures shows
      // the frame at its own size.
      const scale = own ? Math.min(own.w / frame.width, own.h / frame.height) : 1;
      this.ownPlates.set(slot, {
        frame,
        corners: corners(frame, { ...own, w: frame.width * scale, h: frame.height * scale }),
      });
    }
    this.show();
    return true;
  }

  private slot(name: string): number {
    return this.rig?.data.slots.findIndex(s => s.name === name) ?? -1;
  }

  // ---- life ----

  override onEnable(): void {
    for (const asset of this.drawn()) asset?.addViewer();
    running.add(this);
    engine.frame.skeleton.add(stepAll);
  }

  override onDisable(): void {
    for (const asset of this.drawn()) asset?.removeViewer();
    running.delete(this);
  }

  override onDestroy(): void {
    this.clear();
    this.asset = null;
  }

  private clear(): void {
    this.stop();
    for (const { frame } of this.ownPlates.values()) this.letGo(frame);
    this.ownPlates.clear();
    for (const node of this.followers.values()) {
      // What other code has hung here is taken off before the follower is destroyed.
      node.removeAllChildren();
      node.destroy();
    }
    this.followers.clear();
    if (this.node.isValid) this.node.view.setParts([]);
    this.rig = null;
    this.mesh = null;
    this.letGo(this.asset);
  }

  private drawn(): (Asset | null)[] {
    return [this.asset, ...[...this.ownPlates.values()].map(plate => plate.frame)];
  }

  /**
   * Must mirror `letGo`. A viewer is counted only while the component runs; `onEnable` and
   * `onDisable` add and remove the viewers of all that is held at that moment, so the counts stay
   * even.
   */
  private take(asset: Asset | null): void {
    asset?.addRef();
    if (this.running) asset?.addViewer();
  }

  private letGo(asset?: Asset | null): void {
    if (this.running) asset?.removeViewer();
    asset?.decRef();
  }

  // ---- frames ----

  step(dt: number): void {
    if (!this.current || this.paused) return;
    const time = dt * this.timeScale;
    if (this.before) {
      this.mixTime += time;
      if (this.mixTime >= this.mixSeconds) this.before = null;
      else this.before.time = wrap(this.before, this.before.time + time);
    }
    // Read before `advance`, so the step in which the animation ends still shows its last pose.
    const still = this.current.ended && !this.before;
    try {
      this.advance(this.current, time);
    } catch (error) {
      reportCaught(error, `a listener of ${this.asset?.path} failed`);
    }
    if (!still) this.show();
  }

  /** Fires the events that were passed. Stops if a listener starts another animation. */
  private advance(playing: Playing, dt: number): void {
    const { animation, loop } = playing;
    if (playing.ended) return;
    let to = playing.time + dt;
    // One turn for each end reached. In a loop of 1 second at 0.9, a step of 0.3 gives `to` = 1.2:
    // the events after 0.9 up to 1 fire, then `onComplete`, then `to` becomes 0.2 and the events
    // from 0 to 0.2 fire.
    for (;;) {
      const end = Math.min(to, animation.seconds);
      const from = playing.told;
      // Moved on before the listeners run, so an event whose listener throws is not fired again on
      // the next step.
      playing.time = playing.told = end;
      for (const [time, name] of animation.events) {
        if (time > from && time <= end) this.onEvent?.(name);
        if (this.current !== playing) return;
      }
      if (to < animation.seconds) return;
      // A looped animation without length ends as well; `to` would not shrink and the loop would
      // not finish.
      playing.ended = !loop || animation.seconds <= 0;
      this.onComplete?.();
      if (this.current !== playing || playing.ended) return;
      to -= animation.seconds;
      playing.told = -1;
    }
  }

  private show(): void {
    const { rig, pose, plates } = this;
    if (!rig) return;
    if (this.current) rig.read(this.current.animation, this.current.time, pose, plates);
    // The share falls from 1 to 0: 0.05 seconds into a mix of 0.2 it is 0.75. `before` is set only
    // where `mixSeconds` is above zero, so the division holds.
    if (this.before) this.blend(this.before, 1 - this.mixTime / this.mixSeconds);
    this.placeBones(rig);
    // A picture of other code appears where the slot shows one of its own or has none to show.
    // Where the animation hides the slot's picture, it is hidden too.
    const shown = this.ownPlates.size
      ? plates.map((plate, i) => (plate || !rig.data.slots[i]!.pictures ? (this.ownPlates.get(i) ?? plate) : null))
      : plates;
    this.mesh!.write(shown, this.bones, pose.subarray(rig.parents.length * PER_BONE));
    for (const [slot, node] of this.followers) this.placeFollower(slot, node);
  }

  /** Blends the previous animation into the pose. */
  private blend({ animation, time }: Playing, share: number): void {
    const { pose, otherPose } = this;
    this.rig!.read(animation, time, otherPose, this.otherPlates);
    const bones = this.rig!.parents.length * PER_BONE;
    for (let i = 0; i < pose.length; i++) {
      let way = otherPose[i]! - pose[i]!;
      // Angles take the short way round. From 350 to 10 the difference of -340 becomes 20, and a
      // share of 0.75 gives 365. Pictures are not blended; they come from the current animation.
      if (i < bones && i % PER_BONE === 2) way -= Math.round(way / 360) * 360;
      pose[i] = pose[i]! + way * share;
    }
  }

  /**
   * Relies on parents standing before their children: the parent's matrix must be finished when a
   * child reads it.
   */
  private placeBones({ parents }: Rig): void {
    const { pose, bones } = this;
    for (let i = 0, p = 0, o = 0; i < parents.length; i++, p += PER_BONE, o += 6) {
      const x = pose[p]!;
      const y = pose[p + 1]!;
      const turn = pose[p + 2]! * RAD;
      const cos = Math.cos(turn);
      const sin = Math.sin(turn);
      const a = cos * pose[p + 3]!;
      const b = sin * pose[p + 3]!;
      const c = -sin * pose[p + 4]!;
      const d = cos * pose[p + 4]!;
      const up = parents[i]! * 6;
      if (up < 0) {
        bones[o] = a;
        bones[o + 1] = b;
        bones[o + 2] = c;
        bones[o + 3] = d;
        bones[o + 4] = x;
        bones[o + 5] = y;
        continue;
      }
      const pa = bones[up]!;
      const pb = bones[up + 1]!;
      const pc = bones[up + 2]!;
      const pd = bones[up + 3]!;
      bones[o] = pa * a + pc * b;
      bones[o + 1] = pb * a + pd * b;
      bones[o + 2] = pa * c + pc * d;
      bones[o + 3] = pb * c + pd * d;
      // The parent's matrix applied to the child's place. Under a parent at (0, 40) turned by 90
      // degrees, a child at (12, 30) lands at (-30, 52).
      bones[o + 4] = pa * x + pc * y + bones[up + 4]!;
      bones[o + 5] = pb * x + pd * y + bones[up + 5]!;
    }
  }

  private placeFollower(slot: number, node: SceneNode): void {
    const { bones } = this;
    const o = this.rig!.slotBones[slot]! * 6;
    const [a, b, c, d] = [bones[o]!, bones[o + 1]!, bones[o + 2]!, bones[o + 3]!];
    // A negative determinant means a flip, which lengths and an angle cannot express, so the y
    // scale takes the sign. A bone with x scale -1 becomes half a turn with y scale -1, the same
    // matrix.
    const mirrored = a * d < b * c;
    node.setPosition(bones[o + 4]!, bones[o + 5]!);
    node.angle = Math.atan2(b, a) / RAD;
    node.setScale(Math.hypot(a, b), Math.hypot(c, d) * (mirrored ? -1 : 1));
    node.opacity = this.pose[this.rig!.parents.length * PER_BONE + slot]!;
  }
}

/** A moment of an animation that goes on in the background. */
function wrap({ animation: { seconds }, loop }: Playing, time: number): number {
  // At 1.3 an animation of 1 second stands at 0.3 if looped, else at its end.
  return loop && seconds > 0 ? time % seconds : Math.min(time, seconds);
}
