import type { Component } from './Component';
import { reportCaught } from './log';

export type Tick = (dt: number) => void;

/** In seconds. A frame that took longer came late. */
const LATE = 0.1;

/** Functions called once a frame. One added while the list runs is first called in the next frame. */
export class TickList {
  private ticks: (Tick | null)[] = [];
  private running = false;
  private holes = false;

  get size(): number {
    return this.ticks.length;
  }

  add(tick: Tick): void {
    if (!this.ticks.includes(tick)) this.ticks.push(tick);
  }

  remove(tick: Tick): void {
    const i = this.ticks.indexOf(tick);
    if (i < 0) return;
    if (this.running) {
      this.ticks[i] = null;
      this.holes = true;
    } else this.ticks.splice(i, 1);
  }

  run(dt: number): void {
    this.running = true;
    const count = this.ticks.length;
    for (let i = 0; i < count; i++) {
      try {
        this.ticks[i]?.(dt);
      } catch (error) {
        reportCaught(error, 'frame step failed'); // one broken step must not stop the others
      }
    }
    this.running = false;
    if (this.holes) this.ticks = this.ticks.filter(tick => tick);
    this.holes = false;
  }

  clear(): void {
    this.ticks = this.running ? this.ticks.map(() => null) : [];
    this.holes = this.running;
  }
}

/**
 * One frame in its order: scheduler and component updates, tweens and transitions, skeletons, pending layout,
 * late updates. Input arrives between frames; drawing follows the frame. Time may be moved by hand.
 */
export class Frame {
  /** The engine's own work, such as loading; a restart leaves it alone. */
  readonly service = new TickList();
  readonly update = new TickList();
  readonly tween = new TickList();
  readonly skeleton = new TickList();
  readonly layout = new TickList();
  readonly late = new TickList();
  /** Frames since start. */
  count = 0;
  /** Seconds that frames have taken since start. */
  time = 0;
  /** The same, with late frames cut short: while the next one is on its way, the player sees nothing new. */
  seenTime = 0;

  private components = new Set<Component>();
  private lateComponents = new Set<Component>();
  private starting: Component[] = [];

  step(dt: number): void {
    this.count++;
    this.time += dt;
    this.seenTime += Math.min(dt, LATE);
    this.service.run(dt);
    this.startComponents();
    this.update.run(dt);
    for (const c of this.components) this.guard(c, c.update!, dt);
    this.tween.run(dt);
    this.skeleton.run(dt);
    this.layout.run(dt);
    for (const c of this.lateComponents) this.guard(c, c.lateUpdate!, dt);
    this.late.run(dt);
  }

  watch(component: Component, running: boolean): void {
    if (running && !component.started && component.start) this.starting.push(component);
    if (component.update) this.components[running ? 'add' : 'delete'](component);
    if (component.lateUpdate) this.lateComponents[running ? 'add' : 'delete'](component);
  }

  clear(): void {
    for (const list of [this.update, this.tween, this.skeleton, this.layout, this.late]) list.clear();
    this.components.clear();
    this.lateComponents.clear();
    this.starting = [];
  }

  private startComponents(): void {
    if (!this.starting.length) return;
    const list = this.starting;
    this.starting = [];
    for (const c of list) {
      if (!c.running || c.started) continue;
      c.started = true;
      this.guard(c, c.start!, 0);
    }
  }

  private guard(component: Component, hook: Tick, dt: number): void {
    try {
      hook.call(component, dt);
    } catch (error) {
      reportCaught(error, `${component.constructor.name} on ${component.node?.name} failed`);
    }
  }
}
