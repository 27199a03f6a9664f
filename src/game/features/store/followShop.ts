import type { Listeners } from '#src/framework';
import { followGoods } from '#src/game/features/bag/followGoods';
import { mstoreEvent } from './StoreEvent';
import { StoreLogic } from './StoreLogic';

const { UPDATE_SHOP, UPDATE_REPL_REPS, UPDATE_SHOP_ITEMS } = mstoreEvent.STORE_EVENT_ID;

/**
 * For a screen that shows goods or prices of a shop: `redraw` runs at every purchase, restock and new day, and as the
 * player's money changes. Call it in `addEvents`.
 */
export function followShop(binder: { listeners: Listeners }, redraw: () => void): void {
  binder.listeners.listen(StoreLogic.instance, [UPDATE_SHOP, UPDATE_REPL_REPS, UPDATE_SHOP_ITEMS], redraw);
  followGoods(binder, redraw);
}
