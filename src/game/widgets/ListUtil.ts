import type { UiList } from '../../uikit';

export const mlist = {
  /** Fingers scroll only what doesn't fit. */
  setListScrollByCtxOutView(list: UiList): void {
    const { scrollPane: pane } = list;
    pane.touchEffect = pane.contentHeight > list.height || pane.contentWidth > list.width;
  },
};
