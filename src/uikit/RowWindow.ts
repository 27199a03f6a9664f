import { LineSizes } from './LineSizes';
import type { UiList } from './UiList';
import type { UiObject } from './UiObject';

/**
 * Of a virtual list, the rows in view: its children are always the items from `first` on, without a gap. A row that
 * leaves on one side comes in again on the other.
 */
export class RowWindow {
  readonly lines = new LineSizes();
  first = 0;
  private items = 0;
  private busy = false;

  constructor(private readonly list: UiList) {}

  get count(): number {
    return this.items;
  }
  set count(value: number) {
    this.items = value;
    this.lines.count = Math.ceil(value / this.list.lanes);
  }

  private get next(): number {
    return this.first + this.list.numChildren;
  }

  lineOf(item: number): number {
    return Math.floor(item / this.list.lanes);
  }

  /** Builds what has come into view and takes back what has left it; with `anew` every row is told what it shows. */
  fill(anew = false): void {
    if (this.busy) return; // a row changed its size while it was told
    this.busy = true;
    try {
      this.list.scrollPane.refresh();
      // Rows may turn out smaller than thought and leave room for more, on either side.
      for (let again = true, tries = 0; again && tries < 10; tries++) again = this.pass(anew && !tries);
    } finally {
      this.busy = false;
    }
    this.list.scrollPane.refresh();
  }

  /** Rows have changed their size by themselves. */
  measureAll(): void {
    if (this.busy) return;
    let changed = false;
    for (let line = this.lineOf(this.first); line <= this.lineOf(this.next - 1); line++) changed = this.measure(line) !== 0 || changed;
    if (!changed) return;
    this.place();
    this.fill();
  }

  private pass(anew: boolean): boolean {
    const { list, lines } = this;
    const from = lines.at(list.viewStart) * list.lanes;
    let changed = false;
    if (anew || this.first >= this.items || this.next <= from || !this.inView(this.first)) {
      this.tellAll(from);
      changed = true;
    }
    while (this.next < this.items && this.inView(this.next)) {
      this.append(from);
      changed = true;
    }
    while (this.first > from) {
      this.prepend();
      changed = true;
    }
    while (list.numChildren && (this.next > this.items || !this.inView(this.next - 1))) this.drop(list.numChildren - 1);
    while (list.numChildren && this.first < from) {
      this.drop(0);
      this.first++;
    }
    if (changed) this.place();
    const start = lines.at(list.viewStart) * list.lanes;
    return start < this.first || (this.next < this.items && this.inView(this.next));
  }

  /** Whether an item's line begins before the view ends. */
  private inView(item: number): boolean {
    return this.lines.offset(this.lineOf(item)) < this.list.viewEnd;
  }

  /** The rows there are show the items from here on, as far as they are in view. */
  private tellAll(from: number): void {
    const { list } = this;
    this.first = from;
    for (let i = 0; i < list.numChildren; i++) {
      const item = from + i;
      if (item >= this.items || !this.inView(item)) return;
      const kind = list.kindAt(item);
      if (list.pool.kindOf(list.children[i]!) !== kind) {
        list.addChildAt(list.pool.take(kind), i);
        this.drop(i + 1);
      }
      this.tell(item);
    }
  }

  private append(from: number): void {
    const { list } = this;
    const item = this.next;
    const kind = list.kindAt(item);
    const spare = this.first < from ? this.spare(0, kind) : undefined;
    if (spare) {
      list.setChildIndex(spare, list.numChildren - 1);
      this.first++;
    } else list.addChild(list.pool.take(kind));
    this.tell(item);
  }

  private prepend(): void {
    const { list } = this;
    const item = this.first - 1;
    const kind = list.kindAt(item);
    const spare = this.inView(this.next - 1) ? undefined : this.spare(list.numChildren - 1, kind);
    if (spare) list.setChildIndex(spare, 0);
    else list.addChildAt(list.pool.take(kind), 0);
    this.first--;
    list.shiftView(this.tell(item));
  }

  /** The row at one end, if it can show another item of this kind. */
  private spare(index: number, kind: string): UiObject | undefined {
    const row = this.list.children[index];
    if (!row || this.list.pool.kindOf(row) !== kind) return undefined;
    this.list.pool.clean(row);
    return row;
  }

  private drop(index: number): void {
    this.list.pool.give(this.list.children[index]!);
  }

  /** Answers by how much the item's line has grown. */
  private tell(item: number): number {
    this.list.renderItem(item, this.list.children[item - this.first]!);
    return this.measure(this.lineOf(item));
  }

  /** A line is as long as its longest row, once all of them are there. */
  private measure(line: number): number {
    const { list } = this;
    const from = line * list.lanes;
    const to = Math.min(from + list.lanes, this.items);
    if (from < this.first || to > this.next) return 0;
    let size = 0;
    for (let item = from; item < to; item++) size = Math.max(size, list.lengthOf(list.children[item - this.first]!));
    return this.lines.setSize(line, size);
  }

  private place(): void {
    const { list } = this;
    for (let i = 0; i < list.numChildren; i++) {
      const item = this.first + i;
      list.placeRow(list.children[i]!, this.lines.offset(this.lineOf(item)), item % list.lanes);
    }
  }
}
