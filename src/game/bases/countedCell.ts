import type { CompUniqueItemGui } from '#src/gen/gui/Common';
import { mcommonConst } from '#src/game/config/CommonConst';
import type { Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';

/** An item of which the player picks some. */
export interface Counted {
  cfg: Row<'item'>;
  /** How many are owned, and how many picked. */
  maxNum: number;
  current: number;
  /** What one of them gives. */
  attrStr: string;
}

/** `change` gets 1 for a tap on the item, and -1 for one on its minus. */
export function drawCountedCell(cell: CompUniqueItemGui, entry: Counted, change: (by: 1 | -1) => void): void {
  const { m_item, m_reduceBtn, m_uiType } = cell;
  const { cfg, current, maxNum, attrStr } = entry;
  m_item.m_attrLabel.text = attrStr;
  m_item.m_attrLabel.color = mcommonConst.QUALITY_COLOR[cfg.ItemQuality]!;
  mitemUtil.setItemIcon(cfg.ItemID, m_item.m_itemIcon);
  mitemUtil.setItemQualityBg(m_item.m_bg, cfg.ItemQuality);
  m_item.m_num.text = current ? `${current}/${maxNum}` : String(maxNum);
  m_uiType.selectedPage = current ? 'haveBg' : maxNum ? 'notBg' : 'lock';
  m_item.setClick(() => change(1));
  m_reduceBtn.setClick(() => change(-1));
}

export const pickedOf = (entries: readonly Counted[]): ItemNum[] =>
  entries.flatMap(({ cfg, current }) => (current ? { itemId: cfg.ItemID, num: current } : []));

export const pickedCount = (entries: readonly Counted[]): number =>
  entries.reduce((sum, { current }) => sum + current, 0);
