/*
 * Buys the same silver-priced shop entry twice: first with the toast working, so nothing is left
 * untold, then with it stubbed out, so that the item's name has to turn up in the watcher's
 * report.
 */
import { expect, test, vi } from 'vitest';
import { tables } from '#server/core/Tables';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mstoreProto } from '#src/game/features/store/StoreProto';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { PlayedGame } from '#test/playedGame';
import { watchGains } from '#test/watchGains';

test('a gain is reported if no list, line or item tells it', async () => {
  const game = await PlayedGame.as('veteran');
  const gains = watchGains(game);
  const { ShopID, ItemNum } = tables
    .where('shop', 'ShopType', 1)
    .find(({ Coin, Price }) => Price && Coin === ITEM_ID.SILVER)!;
  const buy = async () => {
    mstoreProto.pay(ShopID, 1);
    // The watcher reports only gains older than 3 seconds, so a shorter run would return an empty
    // list.
    await game.run(4);
    return gains.untold();
  };
  expect(await buy()).toEqual([]);
  vi.spyOn(mpopupUtil, 'propToast').mockImplementation(() => {});
  const { ItemName } = tables.row('item', 'ItemID', ItemNum[0]!);
  expect(await buy()).toEqual([expect.stringContaining(ItemName)]);
});
