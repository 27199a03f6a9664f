import type { ItemNum } from '#src/game/config/ItemNum';
import { mstoreConst } from './StoreConst';
import { StoreLogic } from './StoreLogic';

/** Offers what is lacking of a cost, as far as the shop sells it. True when it opened something. */
export function offerQuickBuy(costs: readonly ItemNum[]): boolean {
  const { NORMAL } = mstoreConst.SHOP_TYPE;
  const store = StoreLogic.instance;
  return store.openQuickBuy(store.getItemCanBuyArray(NORMAL, costs), NORMAL);
}
