// The privileges and the gift of a VIP level, as both screens list them.
import type { Color } from '#src/engine';
import { toItemNums } from '#src/game/config/ItemNum';
import type { ItemCell } from '#src/game/widgets/items/ItemUtil';
import type { VipTIpsItemGui } from '#src/gen/gui/SupremeVip';
import type { UiList } from '#src/uikit';
import { VipCfg } from '../VipCfg';
import { listItems } from '#src/game/widgets/items/listItems';

export const levelName = (level: number): string => `至尊${level}`;

/**
 * An id without a config row adds nothing to the list, so each entry here can be drawn.
 */
const privilegesAt = (level: number) =>
  VipCfg.getVipLevelCfg(level)?.PrivilegeAll.flatMap(id => VipCfg.getVipPrivilegeCfg(id) ?? []) ?? [];

/** Kinds that the level below lacks are marked as new, and scrolled into view. */
export function listPrivileges(list: UiList<VipTIpsItemGui>, level: number, color?: Color): void {
  const privileges = privilegesAt(level);
  // Level 0 is compared with itself, so nothing is new there. The comparison goes by `FunctionID`:
  // a stronger privilege of a known kind is not marked as new.
  const known = privilegesAt(Math.max(0, level - 1)).map(row => row.FunctionID);
  list.itemRenderer = (i, row) => {
    const { FunctionID, PrivilegeDes } = privileges[i]!;
    // For 'Hunts:3' the cut is 6, giving 'Hunts:' and '3'. Without a colon, `indexOf` returns -1
    // and the cut is 0: the whole text stays in one piece and the number is hidden.
    const cut = PrivilegeDes.indexOf(':') + 1;
    row.m_isNew.visible = !known.includes(FunctionID);
    row.m_content.text = cut ? PrivilegeDes.slice(0, cut) : PrivilegeDes;
    row.m_paremNum.visible = cut > 0;
    row.m_paremNum.text = PrivilegeDes.slice(cut);
    if (color) row.m_content.color = color;
  };
  list.reset();
  list.numItems = privileges.length;
  // -1 when nothing is new, and the list is then not scrolled.
  const lastNew = privileges.findLastIndex(row => !known.includes(row.FunctionID));
  if (lastNew >= 0) list.scrollToView(lastNew);
}

export function listGift<Cell extends ItemCell>(list: UiList<Cell>, level: number): void {
  listItems(list, toItemNums(VipCfg.getVipLevelCfg(level)?.LevelGift), cell => cell.m_btnItem);
}
