import type { ItemNum } from '#src/game/config/ItemNum';
import type { UiList, UiObject } from '#src/uikit';
import type { CompBtnItemExt } from '../components/CompBtnItemExt';
import { mitemUtil } from './ItemUtil';

/** Fills a list with items and their counts. `itemIn` names the item's widget in a cell. */
export function listItems<Cell extends UiObject>(
  list: UiList<Cell>,
  items: readonly ItemNum[],
  itemIn: (cell: Cell) => CompBtnItemExt,
): void {
  list.itemRenderer = (i, cell) => mitemUtil.setItemInfo(itemIn(cell), items[i]!.itemId, items[i]!.num);
  list.numItems = items.length;
}
