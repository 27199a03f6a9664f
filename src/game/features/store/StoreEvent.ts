import { withData } from '#src/framework';
import type { ShopBuyListSC, ShopBuySC } from '#src/gen/messages';
import type { StoreTypeData } from './StoreType';

/** Fired on `StoreLogic`, except `AUTO_BUY_RESP`. */
export const mstoreEvent = {
  STORE_EVENT_ID: {
    /** The full list has arrived. */
    UPDATE_SHOP: 'UPDATE_SHOP',
    /** Purchase counts of that shop have changed. */
    UPDATE_SHOP_ITEMS: withData<StoreTypeData | undefined>('UPDATE_SHOP_ITEMS'),
    /** That shop was restocked. */
    UPDATE_REPL_REPS: withData<StoreTypeData | undefined>('UPDATE_REPL_REPS'),
    /** The market may have gained a free refresh. */
    UPDATE_REFRESH_SHOP_NUM: 'UPDATE_REFRESH_SHOP_NUM',
    UPDATE_SHOP_BUY: withData<ShopBuySC>('UPDATE_SHOP_BUY'),
    UPDATE_SHOP_BUY_MORE: withData<ShopBuyListSC>('UPDATE_SHOP_BUY_MORE'),
    /** On the event bus; not 0 if the lacking material was bought. */
    AUTO_BUY_RESP: withData<number>('AUTO_BUY_RESP'),
    UPDATE_PAY_REPS: 'UPDATE_PAY_REPS',
    UPDATE_ORDER_RESP: 'UPDATE_ORDER_RESP',
  },
} as const;
