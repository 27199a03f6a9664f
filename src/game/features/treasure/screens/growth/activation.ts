// The activation of a treasure, on the growth panel and on the detail panel.
import { mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { showAnswer } from '#src/game/shell/showAnswer';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mitemUtil } from '#src/game/widgets/items/ItemUtil';
import type { TreasureEquipDetailUIGui } from '#src/gen/gui/TreasureEquip';
import type { TreasureRow } from '../../TreasureEquipCfg';
import { mtreasureEquipConst } from '../../TreasureEquipConst';
import { drawCost } from '../drawing';

/**
 * Just the parts that drawing the activation needs, so panels with different layouts can pass
 * their own view.
 */
type View = Pick<TreasureEquipDetailUIGui, 'm_cost' | 'm_btnMeterial'>;

/**
 * A treasure that costs no coin turns to the 'free' page, though the amount is written all the
 * same. The slot gets ItemNum as its need and null in place of a count.
 */
export function drawActivation({ m_cost, m_btnMeterial }: View, { Coin, ActivateItem, ItemNum }: TreasureRow): void {
  m_cost.m_costState.selectedPage = Coin > 0 ? 'item' : 'free';
  drawCost(m_cost.m_costIcon, m_cost.m_costNums, [ITEM_ID.SILVER, Coin], 'paper');
  mitemUtil.setItemInfo(m_btnMeterial, ActivateItem, null, false, false, undefined, ItemNum);
}

/** Shows where to get the first thing that is lacking. */
export const canPayActivation = ({ Coin, ActivateItem, ItemNum }: TreasureRow): boolean =>
  BagLogic.instance.checkItemEnough(ActivateItem, ItemNum, true) &&
  BagLogic.instance.checkItemEnough(ITEM_ID.SILVER, Coin, true);

/** `tip` has {0} for the name. */
export function announceActivation(tip: string, name: string, treasureId: number): void {
  mpopupUtil.toast(mstring.replaceString(tip, name));
  const subPageIndex = mtreasureEquipConst.TREASURE_ACTIVE_PAGES.ACTIVE;
  // Unlike celebrate() in the growth panel, this does not ask whether a panel is still active.
  showAnswer(ModuleName.TreasureEquipActivePreviewModule, { treasureId, subPageIndex });
}
