import { engine, log, reportCaught } from '#src/engine';
import { Motion } from './Motion';
import type { TrackData, TransitionData } from '../packages/PackageData';
import { RestPlace, TransitionTrack } from './TransitionTrack';
import type { UiComponent } from '../objects/UiComponent';
import type { UiObject } from '../objects/UiObject';

export interface PlayOptions {
  /** Cycles, -1 for ever; where absent, what the package says. */
  times?: number;
  delay?: number;
  /** Second at which the first cycle is entered; later ones run whole. */
  from?: number;
  reverse?: boolean;
  /** Called after the last cycle; not when the transition is stopped. */
  done?: () => void;
}

const restPlaces = new WeakMap<UiComponent, Map<string, RestPlace>>();

function restPlace(owner: UiComponent, { of, prop }: TrackData): RestPlace {
  const places = restPlaces.get(owner) ?? new Map<string, RestPlace>();
  const key = `${of} ${prop}`;
  const place = places.get(key) ?? new RestPlace();
  restPlaces.set(owner, places.set(key, place));
  return place;
}

/** An action triggered at a point in time: a label's hook or a nested transition. */
interface Mark {
  at: number;
  reach: (late: number) => void;
}

/**
 * A timeline made in the package. Playing shows its first state at once; speed and pause may change at any time.
 * An endless one stands still while its component is hidden.
 */
export class Transition extends Motion {
  readonly name: string;
  private readonly tracks: TransitionTrack[];
  private hooks = new Map<string, () => void>();
  private marks: Mark[] = [];
  private nextMark = 0;
  private cycles = 0;
  private wait = 0;
  private time = 0;
  private length = 0;
  private backwards = false;
  private done: (() => void) | null = null;
  private inner = new Set<Transition>();
  /** Incremented on each start and stop, so that `advance` can detect a hook that restarted or stopped it. */
  private plays = 0;

  constructor(
    readonly owner: UiComponent,
    private readonly data: TransitionData,
  ) {
    super();
    this.name = data.name;
    this.tracks = data.tracks.map(
      track => new TransitionTrack(track, track.of < 0 ? owner : owner.getChildAt(track.of), restPlace(owner, track)),
    );
  }

  get playing(): boolean {
    return this.running;
  }

  /** Seconds of one cycle, transitions inside included unless they are endless. */
  get duration(): number {
    let end = 0;
    for (const track of this.tracks) {
      end = Math.max(end, track.end);
      for (const [transition, at] of inside(track))
        if (transition.data.loop !== -1) end = Math.max(end, at + transition.total);
    }
    return end;
  }

  /** Seconds of all cycles the package asks for. */
  get total(): number {
    return this.duration * (this.data.loop ?? 1);
  }

  play({ times = this.data.loop ?? 1, delay = 0, from = 0, reverse = false, done }: PlayOptions = {}): void {
    this.plays++;
    this.stopInner();
    this.length = Math.max(this.duration, 0.01);
    this.backwards = reverse;
    this.cycles = times < 0 ? Infinity : Math.max(1, times);
    this.wait = delay;
    this.done = done ?? null;
    this.paused = false;
    this.time = from % this.length;
    this.setMarks();
    for (const track of this.tracks) track.begin();
    if (!delay) this.show();
    this.begin();
  }

  /** Without `toEnd` everything stays as it stands. The completion is not called. */
  stop(toEnd = true): void {
    if (!this.running) return;
    this.plays++;
    this.end();
    this.done = null;
    if (toEnd) {
      this.time = this.length;
      this.show();
    }
    this.stopInner(toEnd);
  }

  override kill(): void {
    this.stop();
  }

  /** Called whenever the time passes the start of the tracks with this label. It may pause the transition. */
  setHook(label: string, hook: () => void): void {
    if (this.labelled(label).length) this.hooks.set(label, hook);
  }
  clearHooks(): void {
    this.hooks.clear();
  }

  /** The tracks with this label move another object from now on. */
  setTarget(label: string, target: UiObject): void {
    for (const track of this.labelled(label)) track.aim(target);
  }

  /** The component became visible or hidden. */
  onShown(shown: boolean): void {
    if (!this.data.auto) return;
    if (shown) this.play({ from: this.data.auto === 2 ? engine.frame.time : 0 });
    else if (this.cycles === Infinity) this.stop(false);
  }

  advance(dt: number): void {
    if (this.cycles === Infinity && !this.owner.onStage) return;
    if (this.wait > 0) {
      this.wait -= dt;
      if (this.wait > 0) return;
      dt = -this.wait;
    }
    const play = this.plays;
    for (;;) {
      const to = this.time + dt;
      const mark = this.marks[this.nextMark];
      if (mark && mark.at <= Math.min(to, this.length)) {
        this.nextMark++;
        this.time = Math.max(this.time, mark.at);
        this.show(); // a hook sees the state at its own time
        dt = to - this.time;
        mark.reach(dt);
        if (play !== this.plays || this.paused) return;
      } else if (to < this.length) {
        this.time = to;
        return this.show();
      } else if (this.cycles > 1) {
        this.cycles--;
        dt = to - this.length;
        this.time = this.nextMark = 0;
      } else return this.finish();
    }
  }

  private finish(): void {
    const { done, clock } = this;
    this.time = this.length;
    this.show();
    this.plays++;
    this.end();
    this.done = null;
    for (const transition of this.inner) if (transition.clock === this) transition.clock = clock; // endless ones go on
    this.inner.clear();
    done?.();
  }

  private show(): void {
    const time = this.backwards ? this.length - this.time : this.time;
    for (const track of this.tracks) track.show(time);
  }

  private labelled(label: string): TransitionTrack[] {
    const found = this.tracks.filter(track => track.data.label === label);
    if (!found.length) log.error(`${this.owner.item?.name ?? this.owner.name}: ${this.name} has no label ${label}`);
    return found;
  }

  /** In playback order, without those before the start time. */
  private setMarks(): void {
    this.marks = [];
    this.nextMark = 0;
    const labels = new Map<string, number>();
    for (const track of this.tracks) {
      const { label } = track.data;
      if (label) labels.set(label, Math.min(track.start, labels.get(label) ?? Infinity));
      for (const [transition, at] of inside(track)) {
        const start = this.backwards ? this.length - at - (transition.data.loop === -1 ? 0 : transition.total) : at;
        this.marks.push({ at: start, reach: late => this.playInner(transition, late) });
      }
    }
    for (const [label, at] of labels) {
      this.marks.push({ at: this.backwards ? this.length - at : at, reach: () => this.callHook(label) });
    }
    this.marks.sort((a, b) => a.at - b.at);
    while (this.nextMark < this.marks.length && this.marks[this.nextMark]!.at < this.time) this.nextMark++;
  }

  private callHook(label: string): void {
    try {
      this.hooks.get(label)?.();
    } catch (error) {
      reportCaught(error, `hook ${label} of ${this.name} failed`); // the completion callback must still run
    }
  }

  private playInner(transition: Transition, late: number): void {
    transition.play({ reverse: this.backwards });
    transition.clock = this;
    this.inner.add(transition);
    if (late > 0) transition.advance(late);
  }

  private stopInner(toEnd = true): void {
    for (const transition of this.inner) if (transition.clock === this) transition.stop(toEnd);
    this.inner.clear();
  }
}

/** The transitions a track starts, with their times. */
function inside(track: TransitionTrack): [Transition, number][] {
  const { target, data } = track;
  if (data.prop !== 'transition' || !target) return [];
  return data.keys.flatMap(([at, name]) => {
    const found = (target as UiComponent).getTransition?.(String(name));
    return found ? [[found, at] as [Transition, number]] : [];
  });
}
