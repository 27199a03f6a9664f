/*
 * Binds a list of small item cells to an array, setting the renderer before the count because
 * assigning the count draws the rows; `isClaimed` marks every row alike.
 */
import type { ItemNum } from '#src/game/config/ItemNum';
import type { CompBtnSmallItemGui } from '#src/gen/gui/Common';
import type { UiList } from '#src/uikit';
import { mitemUtil } from './ItemUtil';

/** Fills a row's list of small item cells. */
export function listSmallItems(list: UiList<CompBtnSmallItemGui>, items: readonly ItemNum[], isClaimed = false): void {
  list.itemRenderer = (i, { m_smalItem }) => {
    mitemUtil.setItemInfo(m_smalItem, items[i]!.itemId, items[i]!.num);
    m_smalItem.m_maskState.selectedPage = isClaimed ? 'select' : 'no';
  };
  list.numItems = items.length;
}
