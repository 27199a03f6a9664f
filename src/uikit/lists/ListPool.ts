import { uiSlots } from '../slots';
import { UiObject } from '../objects/UiObject';
import { UiPackage } from '../packages/UiPackage';
import { UiTween } from '../motion/UiTween';

/** The size of the placeholder for a row that cannot be built. At size 0 an unlimited number would be in view. */
export const EMPTY_ROW = { width: 100, height: 100 };

/**
 * A list's unused rows, by address. They keep their appearance, pages and texts; only the parent and click listeners
 * are removed.
 */
export class ListPool {
  private readonly free = new Map<string, UiObject[]>();
  /** The address that each row was requested under, including placeholders for unknown addresses. */
  private readonly empty = new WeakMap<UiObject, string>();

  /** Rows made in advance that were never shown. A shown row may carry its screen's listeners, so it is never passed on. */
  private readonly unused = new Set<UiObject>();

  get count(): number {
    let sum = 0;
    for (const rows of this.free.values()) sum += rows.length;
    return sum;
  }

  /** Address of a row, in the form that `take` compares. */
  kindOf(row: UiObject): string {
    return row.url || this.empty.get(row) || '';
  }

  take(url: string): UiObject {
    const row = this.free.get(url)?.pop() ?? uiSlots.readyRow?.(url) ?? UiPackage.create(url);
    if (row) {
      this.unused.delete(row);
      return row;
    }
    const none = new UiObject();
    none.setSize(EMPTY_ROW.width, EMPTY_ROW.height);
    this.empty.set(none, url);
    return none;
  }

  give(row: UiObject): void {
    if (row.disposed) return;
    row.removeFromParent();
    row.clearClick();
    const kind = this.kindOf(row);
    const rows = this.free.get(kind);
    if (!rows) this.free.set(kind, [row]);
    else if (!rows.includes(row)) rows.push(row);
  }

  /** Takes a row that was made in advance. */
  stock(row: UiObject): void {
    this.give(row);
    this.unused.add(row);
  }

  /** For a row that shows another item without leaving the list. */
  clean(row: UiObject): void {
    UiTween.killOf(row);
    row.clearClick();
  }

  dispose(): void {
    for (const row of [...this.free.values()].flat()) {
      if (uiSlots.spareRow && this.unused.has(row)) uiSlots.spareRow(row);
      else row.dispose();
    }
    this.unused.clear();
    this.free.clear();
  }
}
