// What the shop screen and the tournament's page draw alike.
import { mstring } from '#src/framework';
import { showBuyDialog } from '#src/game/bases/shopGoods';
import type { Row } from '#src/game/config/GameCfg';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { itemIconUrl } from '#src/game/widgets/items/itemIconUrl';
import type { StoreTopItemGui } from '#src/gen/gui/Store';
import type { StoreItemData, StoreTypeData } from '../StoreType';

/** Without a currency the slot is hidden. */
export function drawAmount(slot: StoreTopItemGui, coin: number | undefined): void {
  slot.visible = !!coin;
  if (!coin) return;
  slot.title = mstring.numFormat(BagLogic.instance.getPayableNum(coin));
  slot.icon = itemIconUrl(coin);
}

/** What the keeper says: how to get more goods, for as long as there are more to get. */
export function titleLine({ TextCondition, TextPara, FixedText, VariableText }: Row<'shop_type'>): string {
  const denied = TextPara.find(threshold => !UnlockLogic.instance.isUnlock(TextCondition, threshold));
  if (!VariableText || denied === undefined) return FixedText;
  if (TextCondition !== UNLOCK_TYPE.TRAVEL_NODE) return mstring.replaceString(VariableText, denied);
  const { section, travelIndex } = TravelLogic.instance.getTravelProgress();
  return mstring.replaceString(VariableText, `${section}-${travelIndex}`);
}

/** There is nothing to restock. */
export const isFull = ({ itemArray }: StoreTypeData): boolean =>
  itemArray.every(({ currentNumber, Limit_Num }) => currentNumber >= Limit_Num);

/** Goods that are sold out open nothing. */
export function openBuyDialog(goods: StoreItemData, clickCallback: (count: number) => void): void {
  if (goods.currentNumber > 0) showBuyDialog(goods, goods.currentNumber, clickCallback);
}
