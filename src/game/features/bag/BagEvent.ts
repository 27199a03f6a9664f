import { withData } from '#src/framework';
import type { ItemListInfo } from '#src/gen/messages';

export const BAG_EVENT = {
  /** The stacks that were added or changed. */
  UPDATE_PACKAGE_ITEM: withData<ItemListInfo[]>('UPDATE_PACKAGE_ITEM'),
  DELETE_PACKAGE_ITEM: withData<ItemListInfo[]>('DELETE_PACKAGE_ITEM'),
  /** With the item's id. */
  RED_DOT_DATA: withData<number>('RED_DOT_DATA'),
} as const;
