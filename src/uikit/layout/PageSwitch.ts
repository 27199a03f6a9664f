import type { ChildData, ChildProps, Condition } from '../packages/PackageData';
import type { UiController } from './UiController';
import type { UiObject } from '../objects/UiObject';

const PLACE = ['x', 'y', 'w', 'h'] as const;

/**
 * Applies a component's controller pages to one of its children. A page change writes only the properties that differ
 * between the two pages, so other values set by code are kept.
 */
export class PageSwitch {
  private readonly base: ChildProps = {};
  private now: ChildProps;
  /** The offset that relations have added since the object was built; pages store the original layout positions. */
  private readonly moved = { x: 0, y: 0, w: 0, h: 0 };

  constructor(
    private readonly object: UiObject,
    private readonly data: ChildData,
    private readonly controllers: readonly UiController[],
  ) {
    if (data.when) {
      const props = object.readProps();
      for (const { set } of data.when)
        for (const key of Object.keys(set) as (keyof ChildProps)[]) copy(this.base, props, key);
    }
    this.now = this.base;
  }

  refresh(): void {
    const { object, data } = this;
    if (data.show) object.showByPages(this.holds(data.show));
    if (!data.when) return;
    const next: ChildProps = { ...this.base };
    for (const { if: conditions, set } of data.when) if (this.holds(conditions)) Object.assign(next, set);
    const change: ChildProps = {};
    let changed = false;
    for (const key of Object.keys(next) as (keyof ChildProps)[]) {
      if (same(next[key], this.now[key])) continue;
      copy(change, next, key);
      changed = true;
    }
    this.now = next;
    if (!changed) return;
    for (const key of PLACE) if (change[key] !== undefined) change[key] += this.moved[key];
    object.applyProps(change);
  }

  follow(dx: number, dy: number, dw: number, dh: number): void {
    this.moved.x += dx;
    this.moved.y += dy;
    this.moved.w += dw;
    this.moved.h += dh;
  }

  private holds(conditions: readonly Condition[]): boolean {
    return conditions.every(([controller, pages]) => {
      const index = this.controllers[controller]?.selectedIndex ?? -1;
      return index >= 0 && Math.floor(pages / 2 ** index) % 2 === 1; // a controller may have more than 32 pages
    });
  }
}

function copy<K extends keyof ChildProps>(to: ChildProps, from: ChildProps, key: K): void {
  to[key] = from[key];
}

function same(a: unknown, b: unknown): boolean {
  return a === b || (Array.isArray(a) && Array.isArray(b) && a[0] === b[0] && a[1] === b[1]);
}
