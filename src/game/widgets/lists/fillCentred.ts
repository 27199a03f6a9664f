import type { UiList, UiObject } from '#src/uikit';

/** The width that the layout gave each list. */
const fullWidths = new WeakMap<object, number>();

/** Fills a sideways list. Rows that fit stand in its middle, and let taps between them through; more than that scroll. */
export function fillCentred<Row extends UiObject>(list: UiList<Row>, count: number): void {
  const full = fullWidths.get(list) ?? list.width;
  const middle = list.x + list.width / 2;
  fullWidths.set(list, full);
  list.reset();
  list.numItems = count;
  const { contentWidth } = list.scrollPane;
  list.width = count ? Math.min(full, contentWidth) : full;
  list.x = middle - list.width / 2;
  list.opaque = list.scrollPane.touchEffect = contentWidth > full;
}
