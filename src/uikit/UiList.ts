import { log, type Rect, type Size } from '../engine';
import { ListPool } from './ListPool';
import type { ChildData, ListData } from './PackageData';
import { RowWindow } from './RowWindow';
import { type ScrollMotion, ScrollPane } from './ScrollPane';
import { uiSlots } from './slots';
import { UiButton } from './UiButton';
import { UiComponent } from './UiComponent';
import { UI_EVENT, type UiEvent } from './UiEvent';
import type { UiObject } from './UiObject';
import { UiPackage } from './UiPackage';
import { UiTween } from './UiTween';

/**
 * Rows in a column, a row or a grid, that scroll. Give it `itemRenderer` and then `numItems`: the rows in view are
 * built and told what they show inside that call. After `setVirtual` only rows in view exist, however many items
 * there are. Fires `clickItem` with the row and its item's index, the selection already changed.
 */
export class UiList<Row extends UiObject = UiObject> extends UiComponent {
  override scrollPane: ScrollPane = new ScrollPane(this, 'down', { measure: () => this.measure(), scrolled: () => this.onScrolled() });
  /** Tells a row what to show. It may change the row's size. */
  itemRenderer: ((index: number, row: Row) => void) | null = null;
  /** Address of the row for an item, where not all are of the default kind. */
  itemProvider: ((index: number) => string) | null = null;
  readonly pool = new ListPool();

  private rows: RowWindow | null = null;
  private plan: ListData = { item: '' };
  private kind = '';
  private rowSize: Size | null = null;
  private selection = -1;
  private readonly content: Size = { width: 0, height: 0 };
  private placing = false;
  /** Lengths the lines have by their kinds, before the renderer changes them. */
  private guesses: number[] = [];

  // ---- layout ----

  override setupChild(data: ChildData): void {
    super.setupChild(data);
    if (!data.list) return;
    this.arrange(data.list);
    for (const { item, name, pages, ...props } of data.list.rows ?? []) {
      const row = this.pool.take(UiPackage.normalizeUrl(item ?? data.list.item));
      row.setupChild({ kind: 'component', ...props, ...(pages && { pages }) });
      if (name) row.name = row.node.name = name;
      this.addChild(row);
    }
  }

  /** Changes what is named and lays the rows out anew. */
  arrange(data: Partial<ListData>): void {
    Object.assign(this.plan, data);
    if (data.item !== undefined) this.kind = UiPackage.normalizeUrl(data.item);
    this.scrollPane.setDirection(this.sideways ? 'right' : 'down');
    if (data.over) this.scrollPane.setOverscroll(...data.over);
    this.forgetSizes();
    if (this.rows) this.rows.count = this.numItems; // in as many lines as there are now
    this.layout(true);
  }

  /** Address of the rows where no provider says otherwise. */
  get defaultItem(): string {
    return this.plan.item;
  }
  set defaultItem(url: string) {
    if (url !== this.plan.item) this.arrange({ item: url });
  }

  /** Rows side by side; where the list runs sideways, one above the other. */
  get columns(): number {
    return this.lanes;
  }
  set columns(value: number) {
    if (value !== this.lanes) this.arrange({ columns: value });
  }

  /** From here on only rows in view exist. */
  setVirtual(): void {
    if (this.rows) return;
    this.clearRows();
    this.rows = new RowWindow(this as unknown as UiList);
    this.forgetSizes();
  }

  // ---- items ----

  get numItems(): number {
    return this.rows ? this.rows.count : this.numChildren;
  }
  set numItems(value: number) {
    const count = Math.max(0, Math.floor(value) || 0);
    this.scrollPane.kill();
    if (UiTween.isTweening(this)) {
      UiTween.killOf(this);
      log.error('list is tween ing ,set numItems may be error###', this.name);
    }
    if (this.rows) {
      this.rows.count = count;
      if (this.itemProvider) this.guessSizes();
    } else this.fitChildren(count);
    this.layout(true);
  }

  /** Has the built rows told again what they show, or only the one of an item. */
  refresh(index?: number): void {
    if (index === undefined) return this.layout(true);
    const row = this.children[this.itemIndexToChildIndex(index)];
    if (row) this.renderItem(index, row);
  }

  /** An empty list again, at its start and without motion; its rows wait in the pool. */
  reset(): void {
    this.scrollPane.kill();
    UiTween.killOf(this);
    this.selection = -1;
    if (this.rows) this.rows.count = 0;
    this.clearRows();
    this.forgetSizes();
    this.scrollPane.posX = this.scrollPane.posY = 0;
  }

  /** The item a built row shows. */
  childIndexToItemIndex(index: number): number {
    return (this.rows?.first ?? 0) + index;
  }
  /** -1 where the item has no row now. */
  itemIndexToChildIndex(index: number): number {
    const child = index - (this.rows?.first ?? 0);
    return child >= 0 && child < this.numChildren ? child : -1;
  }

  /** -1 for none. Where the layout says that rows are to be selected, their buttons follow. */
  get selectedIndex(): number {
    return this.selection;
  }
  set selectedIndex(index: number) {
    this.selection = index;
    for (let i = 0; i < this.numChildren; i++) this.showSelected(this.childIndexToItemIndex(i), this.children[i]!);
  }

  // ---- pool ----

  /** A row nobody uses now, or a new one; of the default kind where none is named. */
  getFromPool(url?: string): UiObject {
    return this.pool.take(url ? UiPackage.normalizeUrl(url) : this.kind);
  }
  /** Takes a row off its parent and keeps it for later, with all its looks. */
  returnToPool(row: UiObject): void {
    this.pool.give(row);
  }

  // ---- scrolling ----

  /** Scrolls no further than needed, or with `first` until the item stands at the start. */
  scrollToView(index: number, motion?: ScrollMotion, first = false): void {
    if (index < 0 || index >= this.numItems) return;
    const row = this.rows ? null : this.children[index]!;
    if (row) this.scrollPane.scrollToView(row, motion, first);
    else this.scrollPane.showPart(() => this.place(index), motion, first);
  }

  /** Makes the list as long as all its items are. */
  resizeToFit(): void {
    if (this.sideways) this.width = this.scrollPane.contentWidth;
    else this.height = this.scrollPane.contentHeight;
  }

  // ---- for the rows in view ----

  get lanes(): number {
    return Math.max(1, this.plan.columns ?? 1);
  }

  /** The part of the lines that is seen, counted from the first line. */
  get viewStart(): number {
    return (this.sideways ? this.scrollPane.posX : this.scrollPane.posY) - this.padStart;
  }
  get viewEnd(): number {
    return this.viewStart + (this.sideways ? this.width : this.height);
  }

  shiftView(by: number): void {
    if (by) this.scrollPane.shift(this.sideways ? by : 0, this.sideways ? 0 : by);
  }

  kindAt(index: number): string {
    return this.itemProvider ? UiPackage.normalizeUrl(this.itemProvider(index)) : this.kind;
  }

  lengthOf(row: UiObject): number {
    return this.sideways ? row.width : row.height;
  }

  renderItem(index: number, row: UiObject): void {
    this.showSelected(index, row);
    try {
      this.itemRenderer?.(index, row as Row);
    } catch (error) {
      log.error(`${this.name || this.node.name}: row ${index} failed`, error);
    }
  }

  placeRow(row: UiObject, offset: number, lane: number): void {
    const [top, , , left] = this.pad;
    const across = lane * (this.breadth + this.gapAcross);
    const x = left + (this.sideways ? offset : across);
    const y = top + (this.sideways ? across : offset);
    row.setXY(x + (row.pivotAsAnchor ? row.pivotX * row.width : 0), y + (row.pivotAsAnchor ? row.pivotY * row.height : 0));
  }

  // ---- what happens to it ----

  override receive(event: UiEvent): void {
    super.receive(event);
    if (event.type !== UI_EVENT.CLICK || event.stopped) return;
    let row: UiObject | null = event.initiator;
    while (row && row.parent !== (this as UiComponent)) row = row.parent;
    if (!row) return;
    this.selectedIndex = this.childIndexToItemIndex(this.getChildIndex(row));
    this.emit(UI_EVENT.CLICK_ITEM, row, this.selection);
  }

  override addChildAt<T extends UiObject>(child: T, index: number): T {
    if (child.parent !== (this as UiComponent)) child.on(UI_EVENT.SIZE_CHANGED, this.onRowSized, this);
    return super.addChildAt(child, index);
  }

  override removeChildAt(index: number, dispose = false): UiObject | undefined {
    this.children[index]?.off(UI_EVENT.SIZE_CHANGED, this.onRowSized, this);
    return super.removeChildAt(index, dispose);
  }

  protected override onChildrenChanged(): void {
    super.onChildrenChanged();
    if (!this.rows) this.layout();
  }

  protected override onSizeChanged(): void {
    super.onSizeChanged();
    this.rows?.fill();
  }

  override dispose(): void {
    if (this.disposed) return;
    this.placing = true; // no layout for the ones that remain
    super.dispose();
    this.pool.dispose();
  }

  private onRowSized(): void {
    if (this.rows) this.rows.measureAll();
    else this.layout();
  }

  private onScrolled(): void {
    this.rows?.fill();
    if (uiSlots.debug && this.onStage && UiTween.isTweening(this)) log.error('list is tween ing ,scrolling may be error###', this.name);
  }

  // ---- steps ----

  private get sideways(): boolean {
    return this.plan.flow === 'right';
  }
  private get pad(): NonNullable<ListData['pad']> {
    return this.plan.pad ?? [0, 0, 0, 0];
  }
  private get padStart(): number {
    return this.pad[this.sideways ? 3 : 0];
  }
  private get gapAlong(): number {
    return this.plan.gap?.[this.sideways ? 0 : 1] ?? 0;
  }
  private get gapAcross(): number {
    return this.plan.gap?.[this.sideways ? 1 : 0] ?? 0;
  }
  /** Room of a row across the lines. */
  private get breadth(): number {
    const { width, height } = this.usualSize();
    return this.sideways ? height : width;
  }

  private layout(tell = false): void {
    if (this.rows) return this.rows.fill(tell);
    if (this.placing) return;
    this.placing = true;
    if (tell && this.itemRenderer) this.children.slice().forEach((row, i) => this.renderItem(i, row));
    this.placeChildren();
    this.placing = false;
    this.scrollPane.refresh();
  }

  /** Lays out rows that all exist. */
  private placeChildren(): void {
    let offset = 0;
    for (let i = 0; i < this.numChildren; i += this.lanes) {
      let length = 0;
      for (let lane = 0; lane < this.lanes && i + lane < this.numChildren; lane++) {
        const row = this.children[i + lane]!;
        this.placeRow(row, offset, lane);
        length = Math.max(length, this.lengthOf(row));
      }
      offset += length + this.gapAlong;
    }
    this.setContent(offset - this.gapAlong);
  }

  private measure(): Size {
    if (this.rows) this.setContent(this.rows.lines.total);
    return this.content;
  }

  private setContent(length: number): void {
    const lanes = Math.min(this.lanes, this.numItems);
    const across = lanes * (this.breadth + this.gapAcross) - this.gapAcross;
    const [top, right, bottom, left] = this.pad;
    this.content.width = lanes ? left + right + (this.sideways ? length : across) : 0;
    this.content.height = lanes ? top + bottom + (this.sideways ? across : length) : 0;
  }

  private place(index: number): Rect {
    const { lines } = this.rows!;
    const line = this.rows!.lineOf(index);
    const start = line ? this.padStart + lines.offset(line) : 0; // the first line shows the edge above it too
    const size = lines.size(line) + (line ? 0 : this.padStart);
    return this.sideways ? { x: start, y: 0, width: size, height: 0 } : { x: 0, y: start, width: 0, height: size };
  }

  /** Size of a row of the default kind as it is built. */
  private usualSize(): Size {
    if (!this.rowSize) {
      const row = this.rows || !this.numChildren ? this.kind && this.pool.take(this.kind) : this.children[0];
      this.rowSize = row ? { width: row.width, height: row.height } : { width: 0, height: 0 };
      if (row && !row.parent) this.pool.give(row);
    }
    return this.rowSize;
  }

  private forgetSizes(): void {
    this.rowSize = null;
    this.guesses = [];
    if (this.rows) this.rows.lines.reset(this.sideways ? this.usualSize().width : this.usualSize().height, this.gapAlong);
  }

  /** Rows of several kinds: the layouts know their sizes before any is built. */
  private guessSizes(): void {
    const { rows, lanes } = this;
    for (let line = 0; line < rows!.lines.count; line++) {
      let size = 0;
      for (let i = line * lanes; i < Math.min(rows!.count, (line + 1) * lanes); i++) {
        const data = UiPackage.itemByUrl(this.itemProvider!(i))?.data.component;
        size = Math.max(size, (this.sideways ? data?.w : data?.h) ?? 0);
      }
      if (!size || size === this.guesses[line]) continue; // what was found since is better
      this.guesses[line] = size;
      rows!.lines.setSize(line, size);
    }
  }

  private showSelected(index: number, row: UiObject): void {
    if (this.plan.select === 'one' && row instanceof UiButton) row.selected = index === this.selection;
  }

  private fitChildren(count: number): void {
    this.placing = true;
    while (this.numChildren > count) this.pool.give(this.children[this.numChildren - 1]!);
    while (this.numChildren < count) this.addChild(this.pool.take(this.kindAt(this.numChildren)));
    this.placing = false;
  }

  private clearRows(): void {
    this.placing = true;
    for (let i = this.numChildren - 1; i >= 0; i--) this.pool.give(this.children[i]!);
    this.placing = false;
    if (!this.rows) this.placeChildren();
  }
}
