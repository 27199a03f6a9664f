import { mstring } from '#src/framework';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import { yesNo } from '#src/game/widgets/yesNo';
import type { CompBtnItemWithSubGui } from '#src/gen/gui/Common';

/** Draws a bag stack with its picked count. `change` gets 1 for a tap on the item, and -1 for one on its minus. */
export function drawPickedStack(
  { m_item, m_reduce, m_btnReduce }: CompBtnItemWithSubGui,
  stack: BagStack,
  picked: number,
  change: (by: number) => void,
): void {
  m_item.closeItemPreview();
  mitemUtil.setItemInfo(m_item, stack.itemId, stack.num, false, false, stack.extData);
  m_item.m_lbl_title.text = `${picked}/${mstring.numFormat(stack.num)}`;
  m_reduce.selectedPage = yesNo(picked);
  m_item.setClick(() => change(1));
  m_btnReduce.setClick(() => change(-1));
}
