/*
 * Keeps a list of strings and the index of the chosen one, and shows that string as the button's
 * title. A click creates a popup from its package address, adds it to the root rather than to the
 * box, and fills the list in it. A second click, a touch outside, a chosen row or the box going
 * inactive disposes the popup again. While open, it occupies the single `uiTouch.onBegin` slot,
 * which `close` empties. Setting the index from code fires no `statusChanged`; choosing a row
 * does.
 */
import type { ComponentData } from '../packages/PackageData';
import { UiButton } from './UiButton';
import { UiComponent } from './UiComponent';
import { UI_EVENT, UiEvent } from '../UiEvent';
import { UiList } from '../lists/UiList';
import type { UiObject } from './UiObject';
import { UiPackage } from '../packages/UiPackage';
import { uiTouch } from '../touch/UiTouch';

/** A button that drops down a list to choose from. Fires `statusChanged` when the player has chosen. */
export class UiComboBox extends UiButton {
  #items: readonly string[] = [];
  #index = -1;
  private popupUrl = '';
  private popup: UiComponent | null = null;

  get items(): readonly string[] {
    return this.#items;
  }
  set items(value: readonly string[]) {
    this.#items = value;
    // Goes through the setter so that the title is refreshed too: index 4 with three new items
    // becomes 2, and an empty list gives -1.
    this.selectedIndex = Math.min(this.#index, value.length - 1);
  }

  /** -1 for none; the title then is empty. */
  get selectedIndex(): number {
    return this.#index;
  }
  set selectedIndex(index: number) {
    this.#index = index in this.#items ? index : -1;
    this.title = this.#items[this.#index] ?? '';
  }

  override setup(data: ComponentData): void {
    super.setup(data);
    this.#items = data.combo?.items ?? [];
    this.popupUrl = data.combo?.popup ?? '';
    this.selectedIndex = this.#items.length ? 0 : -1;
  }

  override receive(event: UiEvent): void {
    super.receive(event);
    if (event.type !== UI_EVENT.CLICK) return;
    if (this.popup) this.close();
    else this.open();
  }

  override onNodeActive(active: boolean): void {
    // The popup hangs on the root, so it would stay behind when the box disappears.
    if (!active) this.close();
    super.onNodeActive(active);
  }

  close(): void {
    if (!this.popup) return;
    uiTouch.changed(this.popup);
    this.popup.dispose();
    this.popup = null;
    uiTouch.onBegin = null;
  }

  /** Below the box, or above it where there is more room. */
  private open(): void {
    const { root } = uiTouch;
    const popup = this.popupUrl && root ? UiPackage.create(this.popupUrl) : null;
    if (!(popup instanceof UiComponent) || !root) return;
    this.popup = root.addChild(popup);
    this.fill(popup);
    const box = this.rectTo(root);
    const below = root.height - box.y - box.height;
    // Needs the final height from `fill`. With a root 1000 high, a box at y 700 that is 50 high
    // and a popup of 300, 250 is left below, so the popup goes to y 400.
    popup.setXY(box.x, below >= popup.height || below >= box.y ? box.y + box.height : box.y - popup.height);
    uiTouch.onBegin = targets => {
      // The box itself is excepted because its click toggles: closing here already would make that
      // click open the popup anew.
      if (!targets.includes(popup) && !targets.includes(this)) this.close();
    };
  }

  private fill(popup: UiComponent): void {
    const list = popup.getChild('list');
    if (!(list instanceof UiList)) return;
    list.arrange({ select: 'one' });
    list.itemRenderer = (index: number, row: UiObject) => (row.text = this.#items[index]!);
    list.numItems = this.#items.length;
    list.selectedIndex = this.#index;
    // Shrinks the popup to its rows but never enlarges it: popup 400, list 300 and rows 120 give
    // 220, while rows of 500 leave it at 400.
    popup.height = Math.min(popup.height, popup.height - list.height + list.scrollPane.contentHeight);
    list.on(UI_EVENT.CLICK_ITEM, (_row: UiObject, index: number) => {
      this.close();
      this.selectedIndex = index;
      this.emit(UI_EVENT.STATUS_CHANGED, new UiEvent(UI_EVENT.STATUS_CHANGED, this));
    });
  }
}
