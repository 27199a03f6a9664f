/*
 * Plays the shop screens together with the server's code through `PlayedGame`: a test opens a
 * screen, taps captions or cell paths, lets time run, and compares texts, purses, toasts or sent
 * packets. Some tests go past the screens, sending requests with `mstoreProto`, firing reply
 * events or setting the server's records, to reach a state directly. Replies and redraws need
 * time, which is why `run` so often stands between an action and what is expected of it.
 */
import { expect, test } from 'vitest';
import { shopInfo, shops } from '#server/base/shops';
import { setAmount } from '#server/base/wallet';
import { tables } from '#server/core/Tables';
import { mmodule, mstring } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { recoverFreeRefreshes } from '#src/game/features/store/freeRefreshes';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import { mstoreProto } from '#src/game/features/store/StoreProto';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import type { NPCDataSC, ShopInfo } from '#src/gen/messages';
import type { CompLayer1Gui } from '#src/gen/gui/Lobby';
import { muser } from '#src/game/player/UserData';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapAt, touchPoint } from '#test/touch';

const { SILVER, INGOT } = ITEM_ID;
/**
 * The units differ: `MINUTE` is in milliseconds, like the clock's times, and `DAY` in seconds, as
 * `skip` takes them.
 */
const MINUTE = 60_000;
const DAY = 86_400;
const SCREEN = 'StoreMainModule';

/**
 * Read off the cell's label, so it is the stock the player sees and not the server's count.
 */
const left = (game: PlayedGame, cell: string) => Number(game.texts(`${cell}.m_currentLabel`)[0]);

/** Leaves something to restock. */
async function sellOne(game: PlayedGame, shopId: number): Promise<void> {
  mstoreProto.pay(shopId, 1);
  await game.run(1);
}

/**
 * The dialog starts at a count of one, so the plus button is tapped once less than the stock: four
 * times for a stock of 5, and not at all for 1.
 */
async function buyAll(game: PlayedGame, cell: string): Promise<void> {
  const count = left(game, cell);
  await game.tap(cell);
  for (let i = 1; i < count; i++) await game.tap('BagDetailModule.m_sliderView.m_btnAdd', 0.1);
  await game.tap('BagDetailModule.m_playBtn');
}

// The cap is 5, the interval 30 minutes, and now is 0. At 95 minutes late, refreshes fall at -95,
// -65, -35 and -5, which makes 4, with the next 25 minutes ahead. Starting from 3, two reach the
// cap and the time stays at -95, as it does for a player who is already full.
test.each([
  [0, 95, 4, 25],
  [3, 95, 5, -95],
  [0, -1, 0, 1],
  [5, 500, 5, -500],
])('%i free refreshes, %i minutes after the recovery time, become %i', (free, late, gained, next) => {
  const held = { freeRefreshTimes: free, replenishmentTime: -late * MINUTE };
  recoverFreeRefreshes(held, 5, 30, 0);
  expect(held).toEqual({ freeRefreshTimes: gained, replenishmentTime: next * MINUTE });
});

// After the name come the data that opens the shop, the index of the cell, the goods' id and the
// days until the reset. With 0 days the goods stay sold out.
test.each([
  ['general', { storeType: 1, storeId: 1 }, 1, 1002, 1],
  ['tower', { storeType: 1, storeId: 2 }, 1, 2002, 1],
  ['recruitment', { storeType: 1, storeId: 3 }, 0, 3001, 1],
  ['trial', { storeType: 1, storeId: 5 }, 1, 5002, 1],
  ['arena', { storeType: 1, storeId: 6 }, 3, 6004, 1],
  ['guild', { storeType: 1, storeId: 301 }, 0, 301001, 1],
  ['tournament', { storeType: 1, storeId: 7 }, 4, 7005, 7],
  ['title', { storeType: 12 }, 1, 403002, 0],
])('the %s shop sells up to its limit at the price shown, until its reset', async (_, data, index, shopId, days) => {
  const game = await PlayedGame.as('veteran');
  const { Coin, Price, Limit_Num, ItemNum, ShopType } = tables.row('shop', 'ShopID', shopId);
  const wallet = () => [game.player.count(Coin), game.player.count(ItemNum[0]!)] as const;
  const [money, held] = wallet();
  // Goods of shop type 7 are drawn on a screen of their own, although the same module name opens
  // both.
  const cell = `${ShopType === 7 ? 'StoreHuaShanModule' : SCREEN}.m_itemList.${index}`;
  await game.open(ModuleName.StoreMainModule, data);
  await game.run(1);
  expect(game.texts(`${cell}.m_compPrice`)).toEqual([String(Price)]);
  await buyAll(game, cell);
  // `ItemNum` holds an item id and how many of it one purchase brings: a limit of 5 at 10 apiece
  // adds 50.
  expect(wallet()).toEqual([money - Price * Limit_Num, held + ItemNum[1]! * Limit_Num]);
  // The screen shows the payable amount, which for ingots can include the spare ones, so the plain
  // count is not compared there.
  if (Coin !== INGOT) expect(game.texts(cell.split('.')[0]!)).toContain(mstring.numFormat(wallet()[0]));
  // This tap falls on an empty stock, which must not open the purchase dialog.
  await game.tap(cell);
  expect([left(game, cell), game.screens.includes(ModuleName.BagDetailModule)]).toEqual([0, false]);

  // `Math.max` lets a day pass even for a shop without a reset, so its goods can be seen to stay
  // sold out.
  await game.skip(Math.max(days, 1) * DAY);
  await game.run(1);
  expect(left(game, cell)).toBe(days ? Limit_Num : 0);
});

test('the server refuses what no screen offers', async () => {
  const game = await PlayedGame.as('veteran');
  const STALL_GOODS = tables.where('shop', 'ShopType', 901)[0]!.ShopID;
  const cases: [ids: number[], num: number, refusal: string][] = [
    [[1001], 2, '没有这么多货了'],
    [[1004], -1, '数目不对'],
    [[1001, 1001], 1, '数目不对'],
    [[1004, 3006], 1, '道不同，这件不卖'],
    [[405001], 1, '这件货不在架上'],
    [[STALL_GOODS], 1, '这件货不在架上'],
  ];
  const coins = game.player.count(SILVER);
  for (const [ids, num, refusal] of cases) {
    // Each id of a case is sent with the same count. Naming 1001 twice is refused in the same
    // words as a negative count, not as a lack of stock.
    mstoreProto.payMore(ids.map(ShopID => ({ ShopID, num })));
    await game.run(3);
    expect(game.toasts.at(-1)).toBe(refusal);
  }
  // Compared after the last case, so silver taken by any refused batch, even in part, would show
  // here.
  expect(game.player.count(SILVER)).toBe(coins);
});

test.each([
  ['jade', 1, 0, ModuleName.BagSoulJadeModule],
  ['a fragment of jade', 3, 1, ModuleName.BagDetailModule],
])('%s is bought in the panel that suits it', async (_, counter, index, panel) => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.StoreMainModule, { storeType: 1, storeId: 7 });
  await game.tap(`StoreHuaShanModule.m_btn${counter}`);
  await game.tap(`StoreHuaShanModule.m_itemList.${index}`);
  // The screen opened last stands at the end of `screens`, so this is the purchase panel.
  expect(game.screens.at(-1)).toBe(panel);
});

test('a full shelf is not restocked; each restock costs more, up to the limit, and the open question follows a new day', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.StoreMainModule, { storeType: 1, storeId: 3 });
  // Both rounds begin with a full shelf, because the restock that ends the first one puts back
  // what `sellOne` took.
  for (const price of [50, 100]) {
    // Toasts pile up during a game; emptying the list leaves just the two of this round to
    // compare.
    game.toasts.length = 0;
    expect(game.find(`${SCREEN}.m_addStoreBtn`).grayed).toBe(true);
    await game.tap('补货');
    // The direct request gets its own toast beside that of the tap, so the refusal does not rest
    // on the greyed button alone.
    mstoreProto.updateReplenishment(3);
    await game.run(2);
    expect(game.toasts).toEqual(['货架还是满的，不用补货', '货架还是满的，不用补货']);
    await sellOne(game, 3001);
    const before = game.player.count(INGOT);
    await game.tap('补货');
    expect(game.texts('StoreTipModule.m_counsumeLabel')).toEqual([String(price)]);
    await game.tap('确定');
    expect(game.player.count(INGOT)).toBe(before - price);
  }
  // The two restocks of the day are spent by now, so the third is refused although the shelf has a
  // gap.
  await sellOne(game, 3001);
  await game.tap('补货');
  await game.tap('确定');
  expect(game.toasts.at(-1)).toBe('今天补不动了，明天再来');
  // The question stays open after the refusal. When the day turns it must go back by itself to the
  // first price of 50 and the allowance of 2.
  await game.skip(DAY);
  await game.run(1);
  expect(game.texts('StoreTipModule')).toEqual(expect.arrayContaining(['50', '2']));
});

test('the market refreshes for free, then for ingots, and recovers while the player is in the town', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = game.player.count(INGOT);
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnShop');
  await game.tap('刷新');
  // Ticking this before confirming switches the question off, so the refreshes that follow need
  // one tap each.
  await game.tap('StoreValuableItemTipModule.m_singleBtn');
  await game.tap('确定');
  // With the one confirmed above, these four use up the five free refreshes. The ingots are
  // untouched so far, and the next refresh costs 20.
  for (let i = 0; i < 4; i++) await game.tap('刷新');
  expect(game.player.count(INGOT)).toBe(ingots);
  // The first paid refresh asks a question of its own, which the tick has not switched off.
  for (const caption of ['刷新', '确定']) await game.tap(caption);
  expect([game.player.count(INGOT), game.texts(`${SCREEN}.m_refreshNum`)]).toEqual([ingots - 20, ['今日可刷:19/20']]);

  await game.arrive();
  // Two hours are enough for one free refresh to come back, and too short for a second.
  await game.skip(2 * 3600);
  await game.run(1);
  expect(StoreLogic.instance.getStoreArray()[0]!.freeRefreshTimes).toBe(1);
});

test('auto-buy takes the whole stock of what was chosen, and nothing if the coins only reach for one', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = game.player.count(INGOT);
  const coins = game.player.count(SILVER);
  StoreLogic.instance.setIsValuableItemTip(false);
  await game.open(ModuleName.StoreMainModule);
  await game.tap('挑选');
  // All goods of one booth, so that each refresh brings one of them.
  for (const i of [1, 2, 3]) await game.tap(`StoreAutoBuySetModule.m_itemList.${i}`);
  mmodule.hideModule(ModuleName.StoreAutoBuySetModule);
  await game.tap(`${SCREEN}.m_autoBuyBtn`);
  await game.tap('刷新');
  // The server's record of shop 0 tells what was bought: `buyTimes` is above zero just for goods
  // that have been sold.
  const sold = Object.values(shopInfo(game.player, 0).shopItems!).filter(goods => goods.buyTimes);
  const { Booth, Price, Limit_Num } = tables.row('shop', 'ShopID', sold[0]!.ShopID);
  expect([sold.length, Booth]).toEqual([1, 3]);
  // Unchanged ingots show that the refresh itself was free, so the silver went on the goods alone.
  expect([game.player.count(SILVER), game.player.count(INGOT)]).toEqual([coins - Price * Limit_Num, ingots]);

  // This reaches for one of the goods but not for the whole stock, so auto-buy has to raise the
  // alert and leave the purse as it was.
  setAmount(game.player, SILVER, 6000);
  await game.tap('刷新');
  expect(game.data.AlertModule).toMatchObject({ msg: expect.stringContaining('铜币不够') });
  expect(game.player.count(SILVER)).toBe(6000);
});

test('quick buy offers what is left of the stock, and can be switched off for the day', async () => {
  const game = await PlayedGame.as('veteran');
  const TICKET = 3010031;
  const [held, ingots] = [game.player.count(TICKET), game.player.count(INGOT)];
  // Asking for 50 more than are held makes the shortage independent of what the player starts
  // with. Buying brings 10, which is all the stock there is.
  const offer = () => StoreLogic.instance.openQuickBuy([{ itemId: TICKET, num: held + 50 }], 1);
  expect(offer()).toBe(true);
  // The tick silences later offers, but the panel that is already open can still buy.
  await game.tap('StoreFastBuyModule.m_checkBoxTip');
  expect(offer()).toBe(false);
  await game.tap('购买');
  expect([game.player.count(TICKET), game.player.count(INGOT)]).toEqual([held + 10, ingots - 1000]);
  await game.skip(DAY);
  await game.run(1);
  expect(offer()).toBe(true);
  const limit = () => game.texts('StoreFastBuyModule.m_lblLimitTip').join();
  await game.run(1);
  const stock = limit();
  // Bought past the open panel, which must still bring its limit text up to date; after another
  // day the text returns to what it was.
  mstoreProto.pay(StoreLogic.instance.getShopItemInfo(1, TICKET)!.ShopID, 4);
  await game.run(1);
  expect(limit()).not.toBe(stock);
  await game.skip(DAY);
  await game.run(1);
  expect(limit()).toBe(stock);
});

test("a maze merchant's goods come with the reply, and are bought through the opener", async () => {
  const game = await PlayedGame.as('veteran');
  const maze = WorldMazeLogic.instance;
  const place = { mazeId: 1, mazeRoomId: 1, optionId: 1, dlgId: 1 };
  const shop = shopInfo(game.player, 1001) as ShopInfo;
  await game.open(ModuleName.StoreMainModule, {
    storeType: 10,
    shopType: 1001,
    // Buying here goes through the opener's function. It answers at once with the event that a
    // reply would fire, handing back the count it was given.
    buyFunc: (ShopID, buyTimes) =>
      maze.dispatchEventWith(mworldEvent.UPDATE_SHOP_BUY_INFO, { ...place, shopItem: { ShopID, buyTimes, isLock: 0 } }),
  });
  // The goods arrive when the screen is already open, so it has to draw them from this event.
  maze.dispatchEventWith(mworldEvent.UPDATE_SHOP_INFO, { ...place, shop });
  await game.run(1);
  await buyAll(game, `${SCREEN}.m_itemList.0`);
  expect(left(game, `${SCREEN}.m_itemList.0`)).toBe(0);
});

test("an NPC's stall shows the NPC's record and takes the count of the reply", async () => {
  const game = await PlayedGame.as('veteran');
  const [world, npcId] = [WorldLogic.instance, 1021301];
  const { ShopID, Limit_Num } = tables.where('shop', 'ShopType', 901)[0]!;
  // The record has to be there before the screen opens, for nothing later in the test brings the
  // goods.
  world.initNpcData({ npcId, favLv: 1, shop: shopInfo(game.player, 901) } as NPCDataSC);
  await game.open(ModuleName.StoreMainModule, { storeType: 9, npcId, optionId: 2 });
  expect(left(game, `${SCREEN}.m_itemList.0`)).toBe(Limit_Num);
  // No purchase was made, so the label can fall by one only because of the count in this event.
  world.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_PAY, { npcId, shopItem: { ShopID, buyTimes: 1, isLock: 0 } });
  expect(left(game, `${SCREEN}.m_itemList.0`)).toBe(Limit_Num - 1);
});

test.each([
  ['a purchase', `${SCREEN}.m_itemList.1`, 'BagDetailModule.m_playBtn', PacketID.WS_MSG_STOP_PAY],
  ['a restock', '补货', 'StoreTipModule.m_compBtn', PacketID.WS_MSG_STOP_REP],
])('a double tap sends %s once', async (_, opener, confirm, packet) => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.StoreMainModule, { storeType: 1, storeId: 2 });
  // A restock needs a gap on the shelf; with full stock the restock button would bring a toast and
  // no question.
  await sellOne(game, 2002);
  await game.tap(opener);
  // Counted after `sellOne`, so that its purchase stays out of the difference.
  const before = game.timesSent(packet);
  // The point is taken once, so the second tap lands on the same spot even if the first has
  // already closed the dialog.
  const point = touchPoint(game.find(confirm))!;
  for (let i = 0; i < 2; i++) {
    tapAt(point);
    await game.run(0.05);
  }
  await game.run(1);
  expect(game.timesSent(packet) - before).toBe(1);
});

test('a free refresh that recovers while the market is open again counts once, and a refusal does not kill the button', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // No free refresh is left, and the next one is due in half a minute.
    shops.of(player).market = { freeRefreshTimes: 0, replenishmentTime: player.game.clock.now() + MINUTE / 2 };
  });
  StoreLogic.instance.setIsValuableItemTip(false);
  await game.open(ModuleName.StoreMainModule);
  await game.arrive();
  // The second visit could count the recovery twice if a timer of the first were still running;
  // the label must read 1 of 5, not 2.
  await game.open(ModuleName.StoreMainModule);
  game.server.trouble.refused.set(PacketID.WS_MSG_STOP_REP, '今天打烊');
  await game.tap('刷新');
  game.server.trouble.refused.clear();
  // Long enough to pass the half minute after which the free refresh is due.
  await game.run(32);
  expect(game.texts(`${SCREEN}.m_freeNum`)).toEqual([expect.stringContaining(':1/5')]);
  await game.tap('刷新');
  // The last tap spends the one free refresh, which proves that the button still works after the
  // refusal.
  expect(shops.of(game.player).market.freeRefreshTimes).toBe(0);
});

test('the topmost screen has the chat button, in whatever order screens close', async () => {
  const game = await PlayedGame.as('veteran');
  // Collects every open screen whose chat button is on stage, so a missing button fails the
  // comparison as surely as a second one.
  const withButton = () =>
    game.screens.filter(name => (mmodule.getManager().getModule(name) as CompUIBase).compChatBtn?.onStage);
  await game.open(ModuleName.StoreMainModule);
  await game.tap('挑选');
  await game.open(ModuleName.StoreTipModule, { ShopType: 2 });
  expect(withButton()).toEqual([ModuleName.StoreTipModule]);
  // This screen lies beneath the topmost one, so closing it must not move the button.
  mmodule.hideModule(ModuleName.StoreAutoBuySetModule);
  await game.run(1);
  expect(withButton()).toEqual([ModuleName.StoreTipModule]);
  await game.tap('取消');
  expect(withButton()).toEqual([SCREEN]);
  await game.tap('挑选');
  expect(withButton()).toEqual([ModuleName.StoreAutoBuySetModule]);
  await game.open(ModuleName.StoreTipModule, { ShopType: 2 });
  // Two screens close with no time between them, so the button must not end up on the second,
  // which is closing as well.
  mmodule.hideModule(ModuleName.StoreTipModule);
  mmodule.hideModule(ModuleName.StoreAutoBuySetModule);
  await game.run(1);
  expect(withButton()).toEqual([SCREEN]);
});

test('the chat button of a panel over the town keeps its place when what has covered it closes', async () => {
  const game = await PlayedGame.as('veteran');
  const panel = await game.open<CompUIBase>(ModuleName.GoldColumnModule);
  const place = () => {
    const { x, y } = (panel.compChatBtn as CompBtnChatItemExt).m_btn.rectTo(null);
    return [x, y];
  };
  const before = place();
  // Two covers come and go in turn, and both are compared with the first position, so a shift that
  // adds up would show.
  for (const name of [ModuleName.StoreMainModule, ModuleName.MailModule]) {
    await game.open(name);
    mmodule.hideModule(name);
    await game.run(1);
    expect([panel.compChatBtn!.onStage, place()]).toEqual([true, before]);
  }
});

test('a reply that comes after a change of tab leaves the new goods there to be bought, and brings its auto-buy', async () => {
  const game = await PlayedGame.as('veteran');
  StoreLogic.instance.setIsValuableItemTip(false);
  // Choosing all goods of shop 0 that allow auto-buy keeps the test from depending on what the
  // refresh happens to bring.
  const selectItems = tables.where('shop', 'ShopType', 0).flatMap(row => (row.AutoBuy ? row.ShopID : []));
  const settings = StoreLogic.instance.getLocalAutoBuySetByType(0);
  StoreLogic.instance.setLocalAutoBuySetByType(0, { ...settings, selectItems, isOpenAutoBuy: true });
  await game.open(ModuleName.StoreMainModule);
  // The reply is 0.6 seconds late and the tab changes after 0.4, so it arrives when another shop
  // is on show.
  game.server.trouble.late = 0.6;
  await game.tap('刷新', 0.4);
  await game.tap(`${SCREEN}.m_typeList.1`, 2);
  const list = game.find<UiList>(`${SCREEN}.m_itemList`);
  // The set folds equal alphas into one: `[true, 1]` means that the list takes touches and each
  // row is fully opaque. An empty list would fail, as it has no alpha to give.
  expect([list.touchable, ...new Set(list.children.map(row => row.alpha))]).toEqual([true, 1]);
  expect(game.timesSent(PacketID.WS_MSG_SHOP_PAY_MORE)).toBe(1);
});

test('a tab that is half beyond the edge comes in whole when it is chosen', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(SCREEN);
  const tabs = game.find<UiList>(`${SCREEN}.m_typeList`);
  const end = () => tabs.rectTo(null).x + tabs.width;
  // Finds the first tab whose right edge passes that of the list by more than 1, the same
  // tolerance as in the final check.
  const cut = tabs.children.findIndex(tab => tab.rectTo(null).x + tab.width > end() + 1);
  tapAt(touchPoint(tabs.children[cut]!)!);
  await game.run(1);
  const { x, width } = game.find(`${SCREEN}.m_typeList.${cut}`).rectTo(null);
  expect(x + width).toBeLessThanOrEqual(end() + 1);
});

test('a shop that was closed while its goods faded in sells them at the next visit', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(SCREEN);
  // After 0.1 seconds the goods are still fading in, so the screen is hidden halfway through.
  await game.tap(`${SCREEN}.m_typeList.1`, 0.1);
  mmodule.hideModule(SCREEN);
  await game.open(SCREEN);
  await game.tap(`${SCREEN}.m_itemList.0`);
  expect(game.screens).toContain('BagDetailModule');
});

test('both shops light the town until their free goods are had, and the market again with its next refresh', async () => {
  const game = await PlayedGame.as('veteran', player => {
    shops.of(player).market = { freeRefreshTimes: 0, replenishmentTime: player.game.clock.now() + MINUTE };
  });
  const street = game.find<CompLayer1Gui>('MainSceneModule.m_bg.m_layer1');
  const dots = () => [street.m_btnShop, street.m_btTianji].map(button => button.m_redState.selectedPage);
  const seen = [dots()];
  const free = tables.rows('shop').filter(row => row.Mark === 1 && !row.Price);
  // Type 0, the market, is left out, and so are types above 400 plus the player's title: with a
  // title of 3, goods of type 403 are bought and those of 404 are not.
  for (const { ShopID, ShopType } of free)
    if (ShopType && ShopType <= 400 + muser.myData.attrInfo.title) mstoreProto.pay(ShopID, 1);
  await game.run(1);
  seen.push(dots());
  await game.skip(MINUTE / 1000);
  await game.run(1);
  // Each pair has the market's button first. The rows are the start, the moment after the free
  // goods are bought, and the minute when the market's refresh falls due.
  expect([...seen, dots()]).toEqual([
    ['yes', 'yes'],
    ['no', 'no'],
    ['yes', 'no'],
  ]);
});

test.each([
  { shopId: 7014, name: 'a piece for 888 ingots', isListed: true },
  { shopId: 3001, name: 'a ticket', isListed: false },
])('$name is shown in the reward list: $isListed', async ({ shopId, isListed }) => {
  const game = await PlayedGame.as('veteran');
  mstoreProto.pay(shopId, 1);
  await game.run(1);
  expect(game.screens.includes('PropModule')).toBe(isListed);
});

test('spare ingots count wherever a shop asks for ingots', async () => {
  const game = await PlayedGame.as('veteran');
  setAmount(game.player, INGOT, 10);
  setAmount(game.player, ITEM_ID.INGOT_NEW, 5000);
  await game.open(ModuleName.StoreMainModule, { storeType: 1, storeId: 3 });
  await sellOne(game, 3001);
  await game.tap('补货');
  await game.tap('确定');
  await game.tap('ItemConvertModule.m_btnOk');
  // The restock costs 50 and there are 10 ingots, so 40 spare ones are converted: 5000 becomes
  // 4960 and the ingots end at 0.
  expect([game.player.count(INGOT), game.player.count(ITEM_ID.INGOT_NEW)]).toEqual([0, 4960]);
  const TICKET = 3010031;
  // One ticket more than the player holds is the smallest shortage; with no ingots left, paying
  // for it must lead to the conversion.
  StoreLogic.instance.openQuickBuy([{ itemId: TICKET, num: game.player.count(TICKET) + 1 }], 1);
  await game.tap('购买');
  expect(game.screens.at(-1)).toBe('ItemConvertModule');
});
