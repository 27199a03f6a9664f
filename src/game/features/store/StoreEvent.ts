import { withData } from '#src/framework';

export const mstoreEvent = {
  STORE_EVENT_ID: {
    UPDATE_SHOP: 'UPDATE_SHOP',
    /** A shop has new goods. */
    UPDATE_REPL_REPS: 'UPDATE_REPL_REPS',
    /** How often the market can be renewed for nothing. */
    UPDATE_REFRESH_SHOP_NUM: 'UPDATE_REFRESH_SHOP_NUM',
    /** On the event bus; 0 where the automatic purchase failed. */
    AUTO_BUY_RESP: withData<number>('AUTO_BUY_RESP'),
  },
} as const;
