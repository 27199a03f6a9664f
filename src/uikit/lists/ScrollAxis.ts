import { clamp, eases } from '#src/engine';
import { scrollDefaults } from './scrollDefaults';

/** The stiffness of the spring at the ends, and the speed and distance below which motion stops. */
const SPRING = 13;
const REST_SPEED = 12;
const REST_DISTANCE = 0.5;
/** Seconds moved at once at most, so that a slow frame does not throw the content far past an end. */
const STEP = 0.01;
/** Past the edge the content follows the finger by this much at first, then less and less. */
const GIVE = 0.55;

/** One direction of a scroll pane: how it follows the finger, glides, and springs back from its ends. */
export class ScrollAxis {
  enabled = false;
  bounces = true;
  pos = 0;
  /** How far the ends can be passed, as shares of the view. */
  over: [start: number, end: number] = [1, 1];

  private view = 0;
  private content = 0;
  /** Units a second. */
  private speed = 0;
  /** The position that the drag would give without resistance at the ends. */
  private wanted = 0;
  private sampled = 0;
  private timed: { to: () => number; time: number; length: number } | null = null;

  get max(): number {
    return Math.max(0, this.content - this.view);
  }

  /** Returns whether the position changed. An overscroll keeps its distance from the end. */
  resize(view: number, content: number): boolean {
    if (view === this.view && content === this.content) return false;
    const { pos, beyond } = this;
    this.view = view;
    this.content = content;
    this.stand(pos - beyond, beyond);
    if (this.pos === pos) return false;
    this.speed = 0;
    return true;
  }

  /**
   * Compensates for a change in length before the view, so that visible content stays in place as far as the ends
   * allow.
   */
  grow(by: number): void {
    const { pos, beyond } = this;
    this.content += by;
    this.stand(pos - beyond + by, beyond);
  }

  private stand(inside: number, beyond: number): void {
    this.shift(clamp(inside, 0, this.max) + beyond - this.pos);
  }

  private shift(by: number): void {
    this.pos += by;
    this.wanted += by;
    this.sampled += by;
  }

  /** The position that brings a part of the content into view; `first` aligns it with the start. */
  toShow(start: number, size: number, first: boolean): number {
    if (first || start < this.pos || size > this.view) return start;
    return Math.max(this.pos, start + size - this.view);
  }

  /** Past the start (below 0) or past the end (above 0). */
  get beyond(): number {
    return this.pos - clamp(this.pos, 0, this.max);
  }

  get moving(): boolean {
    return !!this.speed || !!this.timed || this.beyond !== 0;
  }

  /** Whether it glides fast enough to be noticed. */
  get fast(): boolean {
    return Math.abs(this.speed) > 100 || !!this.timed;
  }

  /** Whether there is something left to see when the finger moves this way. */
  canFollow(finger: number): boolean {
    return this.enabled && (finger > 0 ? this.pos > 0 : this.pos < this.max);
  }

  stop(): void {
    this.speed = 0;
    this.timed = null;
  }

  /** The target is re-evaluated while scrolling, because rows may be larger than estimated. */
  scrollTo(to: () => number, seconds: number): void {
    this.stop();
    const target = clamp(to(), 0, this.max);
    if (seconds > 0 && target !== this.pos) this.timed = { to, time: 0, length: seconds };
    else this.shift(target - this.pos);
  }

  // ---- under the finger ----

  grab(): void {
    this.stop();
    this.sampled = this.pos;
    const { beyond } = this;
    this.wanted = this.pos - beyond + this.loosen(beyond);
  }

  pull(finger: number): void {
    if (!this.enabled) return;
    this.wanted -= finger;
    const inside = clamp(this.wanted, 0, this.max);
    this.pos = inside + this.tighten(this.wanted - inside);
  }

  /** Called every frame while it is held, so that letting go knows the speed. */
  sample(dt: number): void {
    this.speed += ((this.pos - this.sampled) / dt - this.speed) * Math.min(1, dt * 20);
    this.sampled = this.pos;
  }

  // ---- by itself ----

  /** Returns whether it is still moving. */
  advance(dt: number): boolean {
    if (this.timed) return this.advanceTimed(dt);
    for (let left = dt; left > 0 && this.moving; left -= STEP) {
      if (this.beyond && this.bounces) this.springBack(Math.min(left, STEP));
      else this.glide(Math.min(left, STEP));
    }
    return this.moving;
  }

  private glide(dt: number): void {
    const drag = scrollDefaults.drag;
    const left = Math.exp(-drag * dt);
    this.pos += (this.speed / drag) * (1 - left);
    this.speed *= left;
    if (this.beyond) this.limit();
    else if (Math.abs(this.speed) < REST_SPEED) this.speed = 0;
  }

  private advanceTimed(dt: number): boolean {
    const t = this.timed!;
    const before = 1 - eases.cubicOut(t.time / t.length);
    t.time = Math.min(t.length, t.time + dt);
    const left = 1 - eases.cubicOut(t.time / t.length);
    const to = clamp(t.to(), 0, this.max);
    this.pos = left ? to + ((this.pos - to) * left) / before : to;
    if (t.time < t.length) return true;
    this.timed = null;
    return false;
  }

  private springBack(dt: number): void {
    const { beyond } = this;
    const edge = this.pos - beyond;
    const left = Math.exp(-SPRING * dt);
    const push = this.speed + SPRING * beyond;
    this.pos = edge + (beyond + push * dt) * left;
    this.speed = (this.speed - SPRING * push * dt) * left;
    if (Math.abs(this.pos - edge) < REST_DISTANCE && Math.abs(this.speed) < REST_SPEED * 2) {
      this.pos = edge;
      this.speed = 0;
    } else this.limit();
  }

  private limit(): void {
    const { beyond } = this;
    const far = this.reach(beyond);
    if (Math.abs(beyond) <= far) return;
    this.pos += Math.sign(beyond) * far - beyond;
    this.speed = 0;
  }

  private reach(beyond: number): number {
    if (!this.bounces) return 0;
    return (beyond < 0 ? this.over[0] : this.over[1]) * this.view;
  }

  /** Converts between the finger's overscroll distance and the content's. */
  private tighten(way: number): number {
    const far = this.reach(way);
    if (!way || !far) return 0;
    return Math.sign(way) * far * (1 - 1 / ((GIVE * Math.abs(way)) / far + 1));
  }
  private loosen(beyond: number): number {
    const far = this.reach(beyond);
    if (!beyond || !far) return 0;
    const share = Math.min(0.99, Math.abs(beyond) / far);
    return ((Math.sign(beyond) * far) / GIVE) * (1 / (1 - share) - 1);
  }
}
