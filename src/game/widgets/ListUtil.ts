/*
 * Sets whether a finger can scroll a list, by comparing its content with its size.
 */
import type { UiList, UiObject } from '../../uikit';

export const mlist = {
  /** Fingers scroll only what doesn't fit. */
  setListScrollByCtxOutView<Row extends UiObject>(list: UiList<Row>): void {
    const { scrollPane: pane } = list;
    // Content exactly as large as the list counts as fitting. This is measured once, so a later
    // change of content needs another call.
    pane.touchEffect = pane.contentHeight > list.height || pane.contentWidth > list.width;
  },
};
