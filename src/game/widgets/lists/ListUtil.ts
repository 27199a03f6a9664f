import { mtrace } from '#src/framework';
import type { UiList, UiObject } from '#src/uikit';

export const mlist = {
  /**
   * Enables touch scrolling only if the content overflows. With `fit` the list is first resized to its content plus
   * `extra`.
   */
  setListScrollByCtxOutView<Row extends UiObject>(list: UiList<Row>, fit = false, extra = 0): void {
    const { scrollPane: pane, plan } = list;
    if (plan.sideways) {
      if (fit) list.width = pane.contentWidth;
      pane.touchEffect = list.width < pane.contentWidth;
    } else {
      if (fit) list.height = pane.contentHeight + extra;
      pane.touchEffect = list.height < pane.contentHeight;
    }
  },

  /** Draws the row of one record again, if it has one now. */
  updateListByData<T, Row extends UiObject>(
    data: T,
    dataList: readonly T[] | null | undefined,
    list: UiList<Row>,
  ): void {
    if (!dataList?.length) return mtrace.warn('update list by data dataList error###', dataList, 'data:', data);
    const index = dataList.indexOf(data);
    if (index < 0) return mtrace.warn('update list by data not find data###', data, 'list:', dataList);
    const row = list.getChildAt(list.itemIndexToChildIndex(index));
    if (row) list.itemRenderer?.(index, row as Row);
  },
};
