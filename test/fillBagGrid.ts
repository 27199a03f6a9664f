/*
 * Draws each bag cell in three lists, for background, icon and info, which share one item index
 * and scroll together.
 */
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { CompBagListGui } from '#src/gen/gui/Common';
import { UI_EVENT } from '#src/uikit';

/** Draws items into the three layers of a bag's grid, and keeps the layers together. */
export function fillBagGrid(
  { m_list_ItemBg: grounds, m_list_ItemIcon: icons, m_list_ItemInfo: infos }: CompBagListGui,
  itemAt: (index: number) => number,
): void {
  // `itemAt` must give an id that ItemCfg knows, or the renderers fail on the missing row.
  const row = (index: number) => ItemCfg.getItemCfgById(itemAt(index))!;
  grounds.itemRenderer = (i, cell) => mitemUtil.setItemQualityBg(cell.m_loader_bg, row(i).ItemQuality);
  icons.itemRenderer = (i, cell) => mitemUtil.setItemSpIcon(cell, row(i));
  infos.itemRenderer = (i, cell) => {
    const { m_btnItem: item } = cell;
    mitemUtil.updateItemInfo(cell, itemAt(i), i * 37);
    // The info cell has its own background and icons, which would cover the other two lists.
    for (const below of [item.m_bg, item.m_loader_icon, item.m_spIcon, item.m_xfIcon, item.m_headIcon, item.m_headBox])
      below.visible = false;
  };
  infos.on(UI_EVENT.SCROLL, () => {
    grounds.scrollPane.posY = icons.scrollPane.posY = infos.scrollPane.posY;
  });
}
