import type { TickList } from '#src/engine';
import { buildItem, isInside, itemOf, type Ready } from './build';
import type { UiObject } from '../objects/UiObject';
import type { UiItem } from './UiPackage';

/** The number of component children built per frame. */
const SHARE = 60;

interface Step {
  /** null for what cannot be built. */
  item: UiItem | null;
  /** How many of the results before it are its own component children. */
  parts: number;
}

const running = new Set<BuildJob>();

/** Builds a component over several frames: its innermost components first, each ready for the one that holds it. */
export class BuildJob {
  private readonly steps: Step[] = [];
  private readonly results: (UiObject | null)[] = [];
  private next = 0;
  private ticks: TickList | null = null;

  constructor(
    item: UiItem | undefined,
    private readonly done: (object: UiObject | null) => void,
  ) {
    this.plan(item, []);
  }

  start(ticks: TickList): void {
    running.add(this);
    this.ticks = ticks;
    ticks.add(this.tick);
  }

  /** Cancels all jobs and drops what they have built, without calling their callbacks. */
  static cancelAll(): void {
    for (const job of running) {
      job.end();
      for (const object of job.results) object?.dispose();
    }
  }

  private readonly tick = (): void => {
    let left = SHARE;
    while (left > 0 && this.next < this.steps.length) {
      const { item, parts } = this.steps[this.next++]!;
      const ready: Ready = parts ? this.results.splice(-parts) : [];
      this.results.push(item && buildItem(item, ready));
      left -= 1 + (item?.data.component?.children.length ?? 0);
    }
    if (this.next < this.steps.length) return;
    this.end();
    this.done(this.results[0] ?? null);
  };

  private end(): void {
    running.delete(this);
    this.ticks?.remove(this.tick);
  }

  private plan(item: UiItem | undefined, outer: readonly UiItem[]): void {
    if (!item || isInside(item, outer)) {
      this.steps.push({ item: null, parts: 0 });
      return;
    }
    const inner = [...outer, item];
    const parts = item.data.component?.children.filter(c => c.kind === 'component') ?? [];
    for (const part of parts) this.plan(itemOf(part.src ?? '', item), inner);
    this.steps.push({ item, parts: parts.length });
  }
}
