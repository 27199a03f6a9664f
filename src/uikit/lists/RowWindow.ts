import type { Rect, Size } from '#src/engine';
import { LineSizes } from './LineSizes';
import { gapThatCuts } from './gapThatCuts';
import { EMPTY_ROW } from './ListPool';
import type { UiList } from './UiList';
import type { UiObject } from '../objects/UiObject';
import { UiPackage } from '../packages/UiPackage';

/**
 * Of a virtual list, the rows in view: its children are always the items from `first` on, without a gap. A row that
 * leaves on one side comes in again on the other.
 */
export class RowWindow {
  first = 0;
  private items = 0;
  private busy = false;
  private readonly lines = new LineSizes();
  /** Size of a row of the default kind as it is built; null where that has to be looked up. */
  private usual: Size | null = null;
  /** The default length of each line by its row kind, before the item renderer changes it. */
  private guesses: number[] = [];

  constructor(private readonly list: UiList) {}

  get count(): number {
    return this.items;
  }
  set count(value: number) {
    this.items = value;
    this.lines.count = Math.ceil(value / this.list.plan.lanes);
    if (!value) return;
    if (!this.usual) this.findUsual();
    if (this.list.itemProvider) this.guess();
  }

  /** Called when the row kind or the layout changes. */
  forget(): void {
    this.usual = null;
    this.guesses = [];
    this.count = this.items;
  }

  /** Size of all items, built or not. */
  measure(size: Size): Size {
    const { plan } = this.list;
    if (!this.usual || !this.items) return plan.measure(size, 0, 0);
    const lanes = Math.min(plan.lanes, this.items);
    return plan.measure(size, this.lines.total, lanes * this.laneWidth - plan.gapAcross);
  }

  /** The part of the content that an item's line takes; the first one shows the margin before it too. */
  partOf(item: number): Rect {
    const { plan } = this.list;
    const line = this.lineOf(item);
    const start = line ? plan.start + this.lines.offset(line) : 0;
    const length = this.lines.size(line) + (line ? 0 : plan.start);
    return plan.sideways ? { x: start, y: 0, width: length, height: 0 } : { x: 0, y: start, width: 0, height: length };
  }

  /** Builds the rows that came into view and recycles those that left. With `anew`, every row is rendered again. */
  fill(anew = false): void {
    if (this.busy) return; // a row resized while it was being rendered
    const { scrollPane: pane } = this.list;
    this.busy = true;
    try {
      const moves = this.fitGap();
      pane.refresh();
      if (moves) this.place();
      // Rows may turn out smaller than thought and leave room for more, on either side.
      for (let again = true, tries = 0; again && tries < 10; tries++) again = this.pass(anew && !tries);
    } finally {
      this.busy = false;
    }
    pane.refresh();
  }

  /** Rows have changed their size by themselves. */
  measureRows(): void {
    if (this.busy) return;
    let changed = false;
    for (let line = this.lineOf(this.first); line <= this.lineOf(this.next - 1); line++)
      changed = this.measureLine(line) !== 0 || changed;
    if (!changed) return;
    this.place();
    this.fill();
  }

  private get next(): number {
    return this.first + this.list.numChildren;
  }
  private get laneWidth(): number {
    return this.list.plan.across(this.usual!) + this.list.plan.gapAcross;
  }
  /** Where the view begins, counted from the first line. */
  private get viewStart(): number {
    const { plan, scrollPane: pane } = this.list;
    return (plan.sideways ? pane.posX : pane.posY) - plan.start;
  }

  private lineOf(item: number): number {
    return Math.floor(item / this.list.plan.lanes);
  }

  /** Whether an item's line begins before the view ends. */
  private inView(item: number): boolean {
    return this.lines.offset(this.lineOf(item)) < this.viewStart + this.list.plan.along(this.list);
  }

  /** Returns whether more rows need building. */
  private pass(anew: boolean): boolean {
    const { list } = this;
    const from = this.lines.at(this.viewStart) * list.plan.lanes;
    const apart = !list.numChildren || this.next <= from || !this.inView(this.first);
    let changed = anew || apart;
    if (changed) this.tellAll(from);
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
    const start = this.lines.at(this.viewStart) * list.plan.lanes;
    return start < this.first || (this.next < this.items && this.inView(this.next));
  }

  /** Reuses the existing rows for the items from this index on, as far as they are in view. */
  private tellAll(from: number): void {
    const { list } = this;
    this.first = from;
    for (let i = 0; i < list.numChildren; i++) {
      const item = from + i;
      if (item >= this.items || !this.inView(item)) return;
      list.fitKind(i, item);
      this.tell(item);
    }
  }

  private append(from: number): void {
    const { list } = this;
    const kind = list.kindOf(this.next);
    const spare = this.first < from ? this.spare(0, kind) : undefined;
    if (spare) {
      list.setChildIndex(spare, list.numChildren - 1);
      this.first++;
    } else list.addChild(list.pool.take(kind));
    this.tell(this.next - 1);
  }

  private prepend(): void {
    const { list } = this;
    const kind = list.kindOf(this.first - 1);
    const spare = this.inView(this.next - 1) ? undefined : this.spare(list.numChildren - 1, kind);
    if (spare) list.setChildIndex(spare, 0);
    else list.addChildAt(list.pool.take(kind), 0);
    this.first--;
    const grown = this.tell(this.first);
    if (grown) list.scrollPane.grow(list.plan.sideways ? grown : 0, list.plan.sideways ? 0 : grown);
  }

  /** The row at one end, if it can show another item of this kind. */
  private spare(index: number, kind: string): UiObject | undefined {
    const { children, pool } = this.list;
    const row = children[index];
    if (!row || pool.kindOf(row) !== kind) return undefined;
    pool.clean(row);
    return row;
  }

  private drop(index: number): void {
    this.list.pool.give(this.list.children[index]!);
  }

  /** Returns the change in the length of the item's line. */
  private tell(item: number): number {
    this.list.renderItem(item, this.list.children[item - this.first]!);
    return this.measureLine(this.lineOf(item));
  }

  /** A line is as long as its longest row, once all of them are there. */
  private measureLine(line: number): number {
    const { children, plan } = this.list;
    const from = line * plan.lanes;
    const to = Math.min(from + plan.lanes, this.items);
    if (from < this.first || to > this.next) return 0;
    let length = 0;
    for (let item = from; item < to; item++) length = Math.max(length, plan.along(children[item - this.first]!));
    return this.lines.setSize(line, length);
  }

  /** Of a column: how much of it shows depends on the device. Returns whether the gap has changed. */
  private fitGap(): boolean {
    const { plan, height } = this.list;
    const before = this.lines.gap;
    if (this.usual && !plan.sideways && !this.list.itemProvider)
      this.lines.gap = gapThatCuts(height - plan.start, this.usual.height, plan.gapAlong, this.lines.count);
    return this.lines.gap !== before;
  }

  private place(): void {
    const { children, plan } = this.list;
    for (let i = 0; i < children.length; i++) {
      const item = this.first + i;
      plan.place(children[i]!, this.lines.offset(this.lineOf(item)), (item % plan.lanes) * this.laneWidth);
    }
  }

  private findUsual(): void {
    const { plan } = this.list;
    this.usual = sizeOf(this.list.kindOf()) ?? EMPTY_ROW;
    this.lines.reset(plan.along(this.usual), plan.gapAlong);
  }

  /** With several row kinds, their sizes are read from the layouts before any row is built. */
  private guess(): void {
    const { list, lines } = this;
    for (let line = 0; line < lines.count; line++) {
      let length = 0;
      for (let i = line * list.plan.lanes; i < Math.min(this.items, (line + 1) * list.plan.lanes); i++) {
        const size = sizeOf(list.kindOf(i));
        if (size) length = Math.max(length, list.plan.along(size));
      }
      if (!length || length === this.guesses[line]) continue; // a measured size takes precedence
      this.guesses[line] = length;
      lines.setSize(line, length);
    }
  }
}

/** The initial size of a row of this kind. */
function sizeOf(kind: string): Size | null {
  const data = UiPackage.itemByUrl(kind)?.data.component;
  return data ? { width: data.w, height: data.h } : null;
}
