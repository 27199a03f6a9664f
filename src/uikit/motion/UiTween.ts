import { Color, type Ease, type EaseName, eases, mix, reportCaught } from '#src/engine';
import { Motion } from './Motion';
import type { Path } from './smoothPath';

/** Sets the values for a progress from 0 to 1. */
type Course = (tween: UiTween, share: number) => void;

/** Called on the target with as many values as are tweened, or with the colour. */
// oxlint-disable-next-line typescript/no-explicit-any -- setters of all objects fit here
type Setter<T> = (this: T, ...values: any[]) => unknown;

/**
 * Moves one to four values over time:
 * `UiTween.to(0, 1, 0.3).setTarget(item, 'alpha').setOwner(list).onComplete(() => …)`.
 * It starts by itself in the frame's next step. A tween serves once: one kept past its end does nothing any more.
 */
export class UiTween extends Motion {
  /** The values now; where one value is tweened it is x. */
  x = 0;
  y = 0;
  z = 0;
  w = 0;
  /** Free for the caller's own data. */
  nTag: unknown = undefined;
  /**
   * Code that overrides `callCompleteCallback` or `kill` on one tween saves the original here; it is restored when the
   * tween ends.
   */
  srcCallCompleteCallback: (() => void) | null = null;
  srcKill: ((complete?: boolean) => void) | null = null;

  /** All tweens of one owner can be killed together. */
  owner: unknown = null;

  private target: object | null = null;
  private setter: string | Setter<never> | null = null;
  private course: Course | null = null;
  private size = 0;
  private length: number;
  private wait = 0;
  private time = 0;
  private curve: Ease = eases.quadOut;
  private whenMoved: ((tween: UiTween) => void) | null = null;
  private whenDone: ((tween: UiTween) => void) | null = null;

  private constructor(seconds: number, size: number, course: Course | null) {
    super();
    this.length = seconds > 0 ? seconds : 0.01;
    this.size = size;
    this.course = course;
    this.begin();
  }

  // ---- making ----

  static to(start: number, end: number, seconds: number): UiTween {
    return UiTween.values(seconds, [start], [end]);
  }
  static to2(startX: number, startY: number, endX: number, endY: number, seconds: number): UiTween {
    return UiTween.values(seconds, [startX, startY], [endX, endY]);
  }
  static to3(
    startX: number,
    startY: number,
    startZ: number,
    endX: number,
    endY: number,
    endZ: number,
    seconds: number,
  ): UiTween {
    return UiTween.values(seconds, [startX, startY, startZ], [endX, endY, endZ]);
  }
  static to4(start: [number, number, number, number], end: [number, number, number, number], seconds: number): UiTween {
    return UiTween.values(seconds, start, end);
  }
  /** The setter gets a colour. */
  static toColor(start: Color, end: Color, seconds: number): UiTween {
    return UiTween.values(seconds, [start.r, start.g, start.b, start.a], [end.r, end.g, end.b, end.a], COLOR);
  }
  /** Moves x and y along a path, as `smoothPath` makes them. */
  static along(path: Path, seconds: number): UiTween {
    return new UiTween(seconds, 2, (tween, share) => path(share, tween));
  }
  /** Shakes x and y around a point with decreasing amplitude, ending on that point. */
  static shake(x: number, y: number, amplitude: number, seconds: number): UiTween {
    const course: Course = (tween, share) => {
      const reach = amplitude * (1 - share);
      tween.x = x + (Math.random() * 2 - 1) * reach;
      tween.y = y + (Math.random() * 2 - 1) * reach;
    };
    return new UiTween(seconds, 2, course).setEase('linear');
  }
  /** A tween without values that only calls its completion; it follows its group's speed. */
  static delayedCall(seconds: number, done: () => void): UiTween {
    return new UiTween(seconds, 0, null).onComplete(done);
  }

  private static values(
    seconds: number,
    start: readonly number[],
    end: readonly number[],
    size = start.length,
  ): UiTween {
    const tween = new UiTween(seconds, size, (t, share) => {
      t.x = mix(start[0] ?? 0, end[0] ?? 0, share);
      t.y = mix(start[1] ?? 0, end[1] ?? 0, share);
      t.z = mix(start[2] ?? 0, end[2] ?? 0, share);
      t.w = mix(start[3] ?? 0, end[3] ?? 0, share);
    });
    tween.course!(tween, 0);
    return tween;
  }

  // ---- by owner ----

  static isTweening(owner: unknown): boolean {
    return Motion.filter(m => m instanceof UiTween && m.owner === owner).length > 0;
  }

  /** Kills all tweens of an owner. Without `complete` they keep their current values and no callback runs. */
  static killOf(owner: unknown, complete = false): void {
    for (const tween of Motion.filter(m => m instanceof UiTween && m.owner === owner))
      (tween as UiTween).kill(complete);
  }

  // ---- settings, to be chained ----

  /**
   * Sets a property by name, or calls a function on the target: `setTarget(item, 'alpha')`,
   * `setTarget(item, item.setXY)`. The target also becomes the owner where none is set.
   */
  setTarget<T extends object>(target: T, setter: (keyof T & string) | Setter<T>): this {
    this.target = target;
    this.setter = setter as string | Setter<never>;
    this.owner ??= target;
    return this;
  }
  setOwner(owner: unknown): this {
    this.owner = owner;
    return this;
  }
  setEase(ease: EaseName | Ease): this {
    this.curve = typeof ease === 'function' ? ease : eases[ease];
    return this;
  }
  setDelay(seconds: number): this {
    this.wait = seconds;
    return this;
  }
  onUpdate(moved: (tween: UiTween) => void): this {
    this.whenMoved = moved;
    return this;
  }
  onComplete(done: (tween: UiTween) => void): this {
    this.whenDone = done;
    return this;
  }

  get duration(): number {
    return this.length;
  }
  set duration(seconds: number) {
    this.length = seconds > 0 ? seconds : 0.01;
  }

  // ---- running ----

  advance(dt: number): void {
    this.time += dt;
    const time = this.time - this.wait;
    if (time < 0) return;
    if (time < this.length) this.show(this.curve(time / this.length));
    else this.finish();
  }

  kill(complete = false): void {
    if (!this.running) return;
    if (complete) this.finish();
    else this.reset();
  }

  callCompleteCallback(): void {
    this.whenDone?.(this);
  }

  private finish(): void {
    this.show(1);
    if (!this.running) return; // killed by a disposed target or by its own setter
    this.end();
    try {
      this.callCompleteCallback();
    } catch (error) {
      reportCaught(error, 'completion of a tween failed');
    }
    this.reset();
  }

  private show(share: number): void {
    const { target, setter } = this;
    if (isGone(target) || isGone(this.owner)) return this.kill();
    this.course?.(this, share);
    if (typeof setter === 'string')
      (target as Record<string, unknown>)[setter] = this.size === COLOR ? this.color : this.x;
    else if (setter) this.pass(setter as Setter<unknown>, target);
    this.whenMoved?.(this);
  }

  private pass(setter: Setter<unknown>, target: unknown): void {
    if (this.size === COLOR) setter.call(target, this.color);
    else if (this.size === 1) setter.call(target, this.x);
    else if (this.size === 2) setter.call(target, this.x, this.y);
    else if (this.size === 3) setter.call(target, this.x, this.y, this.z);
    else setter.call(target, this.x, this.y, this.z, this.w);
  }

  private get color(): Color {
    return new Color(Math.round(this.x), Math.round(this.y), Math.round(this.z), Math.round(this.w));
  }

  /** Clears all references, so that a retained tween keeps no screen in memory. */
  private reset(): void {
    this.end();
    this.target = this.setter = this.course = this.whenMoved = this.whenDone = null;
    this.owner = null;
    this.nTag = undefined;
    if (this.srcCallCompleteCallback) this.callCompleteCallback = this.srcCallCompleteCallback;
    if (this.srcKill) this.kill = this.srcKill;
    this.srcCallCompleteCallback = this.srcKill = null;
  }
}

/** The value of `size` that marks a colour tween. */
const COLOR = 5;

/** A target may be disposed while its tween is still running. */
function isGone(target: unknown): boolean {
  const t = target as { disposed?: boolean; isValid?: boolean } | null;
  return !!t && (t.disposed === true || t.isValid === false);
}
