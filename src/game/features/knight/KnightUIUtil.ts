/*
 * Writes costs as "held/needed" and fills cost items with the icon and that text.
 */
import { mcommonConst } from '#src/game/config/CommonConst';
import { BagLogic, type Cost } from '#src/game/features/bag/BagLogic';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { KnightCostItemExt } from '#src/game/bases/heroes/KnightCostItemExt';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';

export const KnightUIUtil = {
  /** Held over needed, as markup; what is held is red when it falls short. */
  costText({ itemId, num, hasNum = 0 }: Cost): string {
    const bag = BagLogic.instance;
    const [held, needed] = mcommonUtil.numPair(hasNum > 0 ? hasNum : bag.getPayableNum(itemId), num);
    // Both counts must fall short. With 5 needed, `hasNum` 3 and 4 payable turn the number red,
    // while `hasNum` 6 does not. Without `hasNum` the bag alone decides.
    const isShort = hasNum < num && bag.getPayableNum(itemId) < num;
    return `${isShort ? `<color=#FF0101>${held}</c>` : held}/${needed}`;
  },

  setKinghtCost(item: KnightCostItemExt, cost: Cost, color: string = mcommonConst.PROP_NUM_COLOR.BLACK): void {
    item.setItemId(cost.itemId);
    mitemUtil.setItemInfo(item.m_btnItem, cost.itemId, 0, false, true);
    // The red tag is nested in this one, so `color` applies to the rest of the text.
    item.m_content.text = `<color=${color}>${KnightUIUtil.costText(cost)}</c>`;
  },
};
