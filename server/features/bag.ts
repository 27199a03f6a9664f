import { PacketID } from '#src/game/net/PacketID';
import type { ItemListInfo } from '#src/gen/fields';
import { type Feature, Part } from '../core/Feature';

/** One stack an item, by item id. */
export const bag = new Part<Record<number, ItemListInfo>>('bag', () => ({}));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_GET_PACKAGE_LIST]: player => ({
      itemlList: Object.values(bag.of(player)),
      minBagSize: 0,
      maxBagSize: 999,
    }),
    [PacketID.WS_MSG_ITEM_CHECK]: () => {}, // only a note that something was lacking
  },
  keeper: {
    count: (player, itemId) => bag.of(player)[itemId]?.num ?? 0,
    change(player, itemId, by) {
      const stacks = bag.of(player);
      const type = Number(player.server.tables.row('item', 'ItemID', itemId)?.ItemType ?? 0);
      const stack = { uuid: `${player.data.id}_${itemId}`, itemId, num: (stacks[itemId]?.num ?? 0) + by, type };
      if (stack.num) stacks[itemId] = stack;
      else delete stacks[itemId];
      player.push(PacketID.WS_MSG_PACKAGE_UPDATE_PUSH, { itemlList: [stack] });
    },
  },
};
