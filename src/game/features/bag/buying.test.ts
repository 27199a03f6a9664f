/*
 * Plays purchases in a game run by the local server, and checks what is shown, what is called back
 * and what is spent. The tests share `offer`, which builds the data of a buy dialog and records
 * every count sold, and `withMoney`, which gives a new player a known purse. From there they tap
 * as a player would: raise the count, read the price, pay. The last test skips the dialogs and
 * calls `costOrConvert` directly, to see which screen follows when ingots are short.
 */
import { expect, test } from 'vitest';
import { setAmount } from '#server/base/wallet';
import { dayStart } from '#server/core/calendar';
import { mtime } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { ModuleName } from '#src/game/config/ModuleName';
import { type ItemDetailData, mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { mbagUtil } from '#src/game/features/bag/BagUtil';
import { mstoreConst } from '#src/game/features/store/StoreConst';
import { muser } from '#src/game/player/UserData';
import type { BagRewardItemGui } from '#src/gen/gui/Bag';
import { UiPackage } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';

const { SILVER, INGOT, INGOT_NEW, COMBAT_COIN: TICKET } = ITEM_ID;

const withMoney = (amounts: Record<number, number>) =>
  PlayedGame.as('newcomer', player => {
    for (const [itemId, num] of Object.entries(amounts)) setAmount(player, Number(itemId), num);
  });

/**
 * The defaults offer up to three at 20 silver each. `more` is spread last, so a case can replace
 * any of them.
 */
function offer(itemId: number, more: Partial<ItemDetailData> = {}) {
  const bought: number[] = [];
  const clickCallback = (count: number) => void bought.push(count);
  const data = {
    itemId,
    type: mbagConst.BAG_TYPE.STORE,
    payMaxNum: 3,
    moneyId: SILVER,
    price: 20,
    clickCallback,
    ...more,
  };
  return { bought, data };
}

test.each([
  [ModuleName.BagDetailModule, 3020001, '<color=#ff0000>铜币</color> 数量不足！', false],
  [ModuleName.BagEquipModule, 3312101, '<color=#ff0000>铜币</color> 数量不足！', false],
  [ModuleName.BagSoulJadeModule, 3230601, '【铜币】数量不足', true],
] as const)('%s calls back once, and never when the player cannot pay', async (panel, itemId, toast, staysOpen) => {
  const game = await withMoney({ [SILVER]: 50 });
  const { bought, data } = offer(itemId);
  await game.open(panel, data);
  // From a count of 1 with a maximum of 3, the third tap has nothing left to add. 3 × 20 = 60 is
  // more than the 50 silver held, so the purchase must fail.
  for (let i = 0; i < 3; i++) await game.tap(`${panel}.m_sliderView.m_btnAdd`);
  expect(game.texts(`${panel}.m_rewardList`)).toEqual(['60']);
  await game.tap('购买');
  expect([bought, game.toasts, game.screens.includes(panel)]).toEqual([[], [toast], staysOpen]);

  await game.open(panel, data);
  await game.tap(`${panel}.m_sliderView.m_btnAdd`);
  // The spot is taken before the first tap, because the panel may be gone by the next. Two pieces
  // cost 40 of the 50 silver, and three quick taps there must still give a single call.
  const button = middleOf(game.find(`${panel}.m_playBtn`));
  for (let i = 0; i < 3; i++) {
    tapAt(button);
    await game.run(0.04);
  }
  await game.run(1);
  expect([bought, game.screens.includes(panel)]).toEqual([[2], false]);
});

test.each([
  [ModuleName.BagDetailModule, 3020001],
  [ModuleName.BagEquipModule, 3312101],
  [ModuleName.BagSoulJadeModule, 3230601],
] as const)("%s sells nothing at yesterday's terms", async (panel, itemId) => {
  const game = await withMoney({ [SILVER]: 50 });
  await game.open(panel, offer(itemId).data);
  const now = game.server.clock.now();
  // The clock counts in milliseconds and `skip` takes seconds.
  await game.skip((dayStart(now, 1) - now) / 1000);
  await game.run(2);
  expect(game.screens).not.toContain(panel);
});

// Each case has 35 silver and taps add once. The guild shop starts at its maximum of 3, so the tap
// changes nothing and 3 × 5 = 15. Tickets follow their daily steps and ignore `price`: two cost 30
// from step 1, but 40 from step 4, which is beyond the purse. With `itemData`, a ticket costs its
// row's price, 2 × 7 = 14.
test.each<[string, number, Partial<ItemDetailData>, string, number[]]>([
  ['a free item', 3020001, { price: 0 }, '免费', [2]],
  ['the guild shop, from its maximum', 3020001, { itemData: { Price: 5, ShopType: 301 } }, '15', [3]],
  ['tickets, by the steps of the day', TICKET, { price: 99, limit: { min: 1, max: 10 } }, '30', [2]],
  ['tickets beyond the purse', TICKET, { price: 1, limit: { min: 4, max: 10 } }, '40', []],
  ['tickets in a shop, by its row', TICKET, { itemData: { Price: 7 } }, '14', [2]],
])('the price shown is the price checked: %s', async (_, itemId, more, shown, calls) => {
  const game = await withMoney({ [SILVER]: 35 });
  const { bought, data } = offer(itemId, more);
  await game.open(ModuleName.BagDetailModule, data);
  await game.tap('BagDetailModule.m_sliderView.m_btnAdd');
  expect(game.texts('BagDetailModule.m_rewardList')).toEqual([shown]);
  // A free item, too, has its shop's money beside the price.
  const money = game.find<BagRewardItemGui>('BagDetailModule.m_rewardList.0').m_icon1.src;
  expect(money).toBe(UiPackage.get(PkgBundleName.Icon)!.item(ItemCfg.getItemCfgById(SILVER)!.ItemIcon)!.url);
  await game.tap('购买');
  expect(bought).toEqual(calls);
});

// 20 ingots are lacking. A spare of 30 covers them and leaves 10, while 10 or 0 does not. In the
// last case the silver is short too, so nothing may be converted and the spare stays at 30.
test.each([
  ['converts what is lacking', 30, 100, true, null, 10],
  ['asks first', 30, 100, false, ModuleName.ItemConvertModule, 30],
  ['leads to the mall', 10, 100, true, ModuleName.ActivitySpecialMallModule, 10],
  ['shows the sources', 0, 100, true, ModuleName.BagItemSourceModule, 0],
  ['only toasts where more is short', 30, 10, true, ModuleName.ToastModule, 30],
])('with 80 of 100 ingots it %s', async (_, spare, silver, skipsDialog, screen, spareLeft) => {
  const game = await withMoney({ [INGOT]: 80, [INGOT_NEW]: spare, [SILVER]: silver });
  // The stored time makes the conversion go ahead without its dialog.
  if (skipsDialog) muser.myData.localStorage!.setItem(mstoreConst.ITEM_CONVERT_NOT_OPEN_AGAIN, mtime.getTime());
  const ingotsAtSuccess: number[] = [];
  mbagUtil.costOrConvert({
    itemArray: [
      { itemId: INGOT, num: 100 },
      { itemId: SILVER, num: 50 },
    ],
    succCb: () => void ingotsAtSuccess.push(BagLogic.instance.getItemNumById(INGOT)),
  });
  await game.run(1);
  expect(game.wanted[0] ?? null).toBe(screen);
  // At success the ingots stand at 100: the conversion is done by then, and the cost itself is not
  // yet taken.
  expect([ingotsAtSuccess, game.player.count(INGOT_NEW)]).toEqual([screen ? [] : [100], spareLeft]);
});
