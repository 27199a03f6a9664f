export const BAG_EVENT = {
  /** With the stacks that were added or changed. */
  UPDATE_PACKAGE_ITEM: 'UPDATE_PACKAGE_ITEM',
  /** With what the server said of them. */
  DELETE_PACKAGE_ITEM: 'DELETE_PACKAGE_ITEM',
  /** With the item's id. */
  RED_DOT_DATA: 'RED_DOT_DATA',
} as const;
