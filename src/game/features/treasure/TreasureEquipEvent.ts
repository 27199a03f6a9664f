import { withData } from '#src/framework';
import type { ItemListInfo } from '#src/gen/messages';

export const mtreasureEquipEvent = {
  TREASURE_EQUIP_EVENT: {
    TREASURE_RED_DOT_UPADTE: 'TREASURE_RED_DOT_UPADTE',
    TREASURE_RED_DOT_UPADTE_SINGLE: withData<{ itemId: number }>('TREASURE_RED_DOT_UPADTE_SINGLE'),
  },
  DRAW: { TICKETS_UPADTE: withData<Pick<ItemListInfo, 'itemId' | 'type'>>('TICKETS_UPADTE') },
} as const;
