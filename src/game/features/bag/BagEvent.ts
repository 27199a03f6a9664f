import { withData } from '#src/framework';
import type { ComposeItemInfoSC, ItemListInfo } from '#src/gen/messages';
import type { BagStack } from './BagConst';

export const BAG_EVENT = {
  /** The stacks that were added or changed. */
  UPDATE_PACKAGE_ITEM: withData<BagStack[]>('UPDATE_PACKAGE_ITEM'),
  DELETE_PACKAGE_ITEM: withData<ItemListInfo[]>('DELETE_PACKAGE_ITEM'),
  /** The reply, whatever its `retCode`. */
  COMPOSE_ITEM: withData<ComposeItemInfoSC>('COMPOSE_ITEM'),
  /** With the item's id. */
  RED_DOT_DATA: withData<number>('RED_DOT_DATA'),
} as const;
