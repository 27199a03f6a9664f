import { log, reportCaught, type Size } from '#src/engine';
import { ListPlan } from './ListPlan';
import { ListPool } from './ListPool';
import type { ChildData, ListData } from '../packages/PackageData';
import { RowWindow } from './RowWindow';
import { type ScrollMotion, ScrollPane } from './ScrollPane';
import { soundOnce, uiSlots } from '../slots';
import { UiButton } from '../objects/UiButton';
import { UiComponent } from '../objects/UiComponent';
import { UI_EVENT, type UiEvent } from '../UiEvent';
import type { UiObject } from '../objects/UiObject';
import { UiPackage } from '../packages/UiPackage';
import { UiTween } from '../motion/UiTween';

/**
 * A scrolling column, row or grid. Set `itemRenderer`, then `numItems`: the rows in view are built and rendered
 * synchronously. After `setVirtual` only the rows in view exist. Fires `clickItem` with the row and its item's index,
 * after the selection has changed.
 */
export class UiList<Row extends UiObject = UiObject> extends UiComponent {
  override scrollPane: ScrollPane = new ScrollPane(this, 'down', {
    measure: () => this.measure(),
    scrolled: () => this.onScrolled(),
  });
  /** Fills a row for an item. It may change the row's size. */
  itemRenderer: ((index: number, row: Row) => void) | null = null;
  /** Address of the row for an item, where not all are of the default kind. */
  itemProvider: ((index: number) => string) | null = null;

  /** Items that are over: their rows stay, greyed and without taps. */
  overItems: ReadonlySet<number> | null = null;

  readonly pool = new ListPool();
  readonly plan = new ListPlan();
  /** Set only for a virtual list. */
  private window: RowWindow | null = null;
  private defaultKind = '';
  private selection = -1;
  private readonly content: Size = { width: 0, height: 0 };
  /** Rows are being changed; they will be laid out afterwards. */
  private busy = false;

  // ---- layout ----

  override setupChild(data: ChildData): void {
    super.setupChild(data);
    if (!data.list) return;
    this.arrange(data.list);
    for (const { item, name, pages, ...props } of data.list.rows ?? []) {
      const row = this.getFromPool(item);
      row.setupChild({ kind: 'component', ...props, ...(pages && { pages }) });
      if (name) row.name = row.node.name = name;
      this.addChild(row);
    }
  }

  /** Changes what is named and lays the rows out anew. */
  arrange(data: Partial<ListData>): void {
    this.plan.data = { ...this.plan.data, ...data };
    if (data.item !== undefined) this.defaultKind = UiPackage.normalizeUrl(data.item);
    this.scrollPane.direction = this.plan.sideways ? 'right' : 'down';
    if (data.over) this.scrollPane.setOverscroll(...data.over);
    this.window?.forget();
    this.layout(true);
  }

  /** Address of the rows where no provider says otherwise. */
  get defaultItem(): string {
    return this.plan.data.item;
  }
  set defaultItem(url: string) {
    if (url !== this.defaultItem) this.arrange({ item: url });
  }

  /** Rows side by side; where the list runs sideways, one above the other. */
  get columns(): number {
    return this.plan.lanes;
  }
  set columns(value: number) {
    if (value !== this.columns) this.arrange({ columns: value });
  }

  /** From here on only rows in view exist. */
  setVirtual(): void {
    if (this.window) return;
    this.poolRows();
    this.window = new RowWindow(this as unknown as UiList);
  }

  // ---- items ----

  get numItems(): number {
    return this.window ? this.window.count : this.numChildren;
  }
  set numItems(value: number) {
    this.scrollPane.kill();
    if (UiTween.isTweening(this)) {
      UiTween.killOf(this);
      log.error('list is tween ing ,set numItems may be error###', this.name);
    }
    this.renew(value);
  }

  /** For items that come by themselves: unlike `numItems`, it lets a list glide on. */
  renew(value: number): void {
    const count = Math.max(0, Math.floor(value) || 0);
    if (this.window) this.window.count = count;
    else this.fitChildren(count);
    this.layout(true);
  }

  /** Renders the existing rows again, or only the row of one item. */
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
    this.overItems &&= new Set();
    this.poolRows();
    if (this.window) this.window.first = this.window.count = 0;
    this.window?.forget();
    this.layout();
    this.scrollPane.posX = this.scrollPane.posY = 0;
  }

  /** Calls back with the index of a tapped item, the selection already changed. */
  onClickItem(listener: (index: number) => void): void {
    this.on(UI_EVENT.CLICK_ITEM, (_row: Row, index: number) => listener(index));
  }

  /** The item a built row shows. */
  childIndexToItemIndex(index: number): number {
    return (this.window?.first ?? 0) + index;
  }
  /** -1 where the item has no row now. */
  itemIndexToChildIndex(index: number): number {
    const child = index - (this.window?.first ?? 0);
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

  /** Returns a pooled row or a new one, of the default kind if none is given. */
  getFromPool(url?: string): UiObject {
    return this.pool.take(url ? UiPackage.normalizeUrl(url) : this.defaultKind);
  }
  /** Removes a row from its parent and pools it without resetting its appearance. */
  returnToPool(row: UiObject): void {
    this.pool.give(row);
  }

  // ---- scrolling ----

  /** Scrolls no further than needed, or with `first` until the item stands at the start. */
  scrollToView(index: number, motion?: ScrollMotion, first = false): void {
    if (index < 0 || index >= this.numItems) return;
    const { window } = this;
    if (window) this.scrollPane.showPart(() => window.partOf(index), motion, first);
    else this.scrollPane.scrollToView(this.children[index]!, motion, first);
  }

  /** Makes the list as long as all its items are. */
  resizeToFit(): void {
    if (this.plan.sideways) this.width = this.scrollPane.contentWidth;
    else this.height = this.scrollPane.contentHeight;
  }

  // ---- for the rows in view ----

  /** Address of an item's row, or of the default kind, as the pool knows it. */
  kindOf(index = -1): string {
    return index >= 0 && this.itemProvider ? UiPackage.normalizeUrl(this.itemProvider(index)) : this.defaultKind;
  }

  /** Replaces a row whose kind does not match its item. */
  fitKind(child: number, index: number): void {
    const row = this.children[child]!;
    const kind = this.kindOf(index);
    if (this.pool.kindOf(row) === kind) return;
    this.addChildAt(this.pool.take(kind), child);
    this.pool.give(row);
  }

  renderItem(index: number, row: UiObject): void {
    this.showSelected(index, row);
    try {
      this.itemRenderer?.(index, row as Row);
    } catch (error) {
      reportCaught(error, `${this.name || this.node.name}: row ${index} failed`);
    }
    if (!this.overItems) return;
    row.grayed = this.overItems.has(index);
    row.touchable = !row.grayed;
  }

  // ---- what happens to it ----

  override get hasRows(): boolean {
    return true;
  }

  override receive(event: UiEvent): void {
    super.receive(event);
    if (event.type !== UI_EVENT.CLICK || event.stopped) return;
    const index = this.children.findIndex(row => event.initiator.node.isInside(row.node));
    if (index < 0) return;
    const row = this.children[index];
    this.selectedIndex = this.childIndexToItemIndex(index);
    soundOnce(event, this);
    this.emit(UI_EVENT.CLICK_ITEM, row, this.selection);
  }

  override addChildAt<T extends UiObject>(child: T, index: number): T {
    if (!this.children.includes(child)) child.on(UI_EVENT.SIZE_CHANGED, this.onRowSized, this);
    return super.addChildAt(child, index);
  }

  override removeChildAt(index: number, dispose = false): UiObject | undefined {
    this.children[index]?.off(UI_EVENT.SIZE_CHANGED, this.onRowSized, this);
    return super.removeChildAt(index, dispose);
  }

  protected override onChildrenChanged(): void {
    super.onChildrenChanged();
    if (!this.window) this.layout();
  }

  protected override onSizeChanged(): void {
    super.onSizeChanged();
    this.window?.fill();
  }

  override dispose(): void {
    if (this.disposed) return;
    this.busy = true; // no layout for the rows that remain
    super.dispose();
    this.pool.dispose();
  }

  private onRowSized(): void {
    if (this.window) this.window.measureRows();
    else this.layout();
  }

  private onScrolled(): void {
    this.window?.fill();
    if (uiSlots.isDebug() && this.onStage && UiTween.isTweening(this))
      log.error('list is tween ing ,scrolling may be error###', this.name);
  }

  // ---- steps ----

  private measure(): Size {
    return this.window ? this.window.measure(this.content) : this.content;
  }

  private layout(tell = false): void {
    if (this.window) return this.window.fill(tell);
    if (this.busy) return;
    this.busy = true;
    if (tell && this.itemRenderer) this.children.slice().forEach((row, i) => this.renderItem(i, row));
    this.placeChildren();
    this.busy = false;
    this.scrollPane.refresh();
  }

  private placeChildren(): void {
    const { plan, children } = this;
    let along = 0;
    let widest = 0;
    for (let i = 0; i < children.length; i += plan.lanes) {
      let across = 0;
      let length = 0;
      for (const row of children.slice(i, i + plan.lanes)) {
        plan.place(row, along, across);
        across += plan.across(row) + plan.gapAcross;
        length = Math.max(length, plan.along(row));
      }
      along += length + plan.gapAlong;
      widest = Math.max(widest, across);
    }
    plan.measure(this.content, along - plan.gapAlong, widest - plan.gapAcross);
  }

  private showSelected(index: number, row: UiObject): void {
    if (this.plan.data.select === 'one' && row instanceof UiButton) row.selected = index === this.selection;
  }

  private fitChildren(count: number): void {
    this.busy = true;
    while (this.numChildren > count) this.pool.give(this.children[this.numChildren - 1]!);
    if (this.itemProvider) this.children.slice().forEach((_row, i) => this.fitKind(i, i));
    while (this.numChildren < count) this.addChild(this.pool.take(this.kindOf(this.numChildren)));
    this.busy = false;
  }

  private poolRows(): void {
    this.busy = true;
    for (let i = this.numChildren - 1; i >= 0; i--) this.pool.give(this.children[i]!);
    this.busy = false;
  }
}
