/*
 * Plays the bag through its screens against a server in the same process, so that a tap, the
 * request, the server's bookkeeping and the push back to the client are tested together. Most
 * tests set up a bag with `holding`, open a panel from the grid or directly with a stack, tap
 * controls by path or by label, and then compare texts, toasts and counts. The server's side is
 * reached through `game.player`, the client's through `BagLogic.instance`. Toasts add up over a
 * test, so the expected lists name them in order from its start.
 */
import { expect, test } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { allGuilds } from '#server/base/guilds';
import { addPiece, stacksOf, takeFromStack } from '#server/base/stacks';
import type { Player } from '#server/core/Player';
import { tables } from '#server/core/Tables';
import { admit } from '#server/features/junto/joining';
import { mmodule, type OpenData } from '#src/framework';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { PacketID } from '#src/game/net/PacketID';
import { StoreLogic } from '#src/game/features/store/StoreLogic';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { CompItemInfoGui } from '#src/gen/gui/Common';
import { UI_EVENT, type UiList } from '#src/uikit';
import { tapAt, touchPoint } from '#test/touch';
import { PlayedGame } from '#test/playedGame';

const GRID = 'BagMainModule.m_list_ItemInfo';
const [IDLE_BOX, LONG_IDLE_BOX, RANDOM_BOX] = [3080001, 3080002, 3080012];
const [OPTIONAL_BOX, FRAGMENTS, RAGS] = [3080013, 3080015, 3080016];
const [JADE_PIECE, JADE, HEAD, BOOK] = [3231601, 3230601, 3120097, 3040001];
/** The item type of pills. */
const MEDICINE = 9;
/**
 * SWORD evolves into NEXT_SWORD, with GLOVES and IRON as the materials.
 */
const [SWORD, NEXT_SWORD, GLOVES, IRON] = [3325102, 3326102, 3325101, 3020212];

/**
 * Reads what the client believes it holds, so a count is right only once the server's push has
 * arrived.
 */
const count = (itemId: number) => BagLogic.instance.getItemNumById(itemId);
/**
 * The first stack of the item, copied into the form that the panels take as their opening data. If
 * the client holds none, this gives an empty object and no error.
 */
const stackOf = (itemId: number) => ({ ...BagLogic.instance.getItemInfoByItemId(itemId)[0]! });

/** A veteran whose bag holds only these. */
const holding = (counts: Record<number, number>, more?: (player: Player) => void) =>
  PlayedGame.as('veteran', player => {
    // Loops over a copy, because emptying a stack may remove it from the list that is being
    // walked.
    for (const { uuid, num } of stacksOf(player).slice()) takeFromStack(player, uuid, num);
    // Object keys are strings, hence `Number`. Keys like these also come out in ascending order,
    // so the items are given by id and not in the order a test writes them.
    player.give(Object.entries(counts).map(([itemId, num]) => ({ itemId: Number(itemId), num })));
    more?.(player);
  });

/**
 * Compares stack by stack, in any order, since both sides are sorted. Equal totals are not enough:
 * one stack of 10 does not match two stacks of 5.
 */
function expectSameAsServer(game: PlayedGame): void {
  const summary = ({ uuid, itemId, num }: { uuid: string; itemId: number; num: number }) => `${uuid} ${itemId} ${num}`;
  expect([...BagLogic.instance.itemUuids.values()].map(summary).sort()).toEqual(
    stacksOf(game.player).map(summary).sort(),
  );
}

/**
 * Hides the reward panel directly instead of tapping it, then lets the game run on, so that the
 * next tap reaches the screen below.
 */
async function closeReward(game: PlayedGame): Promise<void> {
  await game.shown(ModuleName.PropModule);
  mmodule.hideModule(ModuleName.PropModule);
  await game.run(1);
}

test('from the town: idle income, boxes and pieces are used up as the server counts them', async () => {
  const game = await holding({ [IDLE_BOX]: 3, [RANDOM_BOX]: 2, [JADE_PIECE]: 12 });
  await game.tap('MainSceneModule.m_bottom.m_btnPackage');
  await game.tap(`${GRID}.0`); // the better quality first
  await game.tap('BagBoxDetailModule.m_sliderView.m_btnAdd');
  // The amount starts at everything held, here 2, so one more is refused with a toast. Opening
  // then uses both boxes, which is why none is left.
  expect(game.toasts).toEqual(['已达上限']);
  await game.tap('打开');
  await closeReward(game);
  expect(count(RANDOM_BOX)).toBe(0);

  // Taken only now, so that whatever the random boxes brought is not counted as idle income.
  const coins = count(ITEM_ID.SILVER);
  // The random boxes are gone, so the idle boxes have moved up to the first cell.
  await game.tap(`${GRID}.0`);
  await game.tap('BagDetailModule.m_sliderView.m_btnSub');
  const [promised] = game.texts('BagDetailModule.m_rewardList.0');
  await game.tap('BagDetailModule.m_btnOp1');
  await closeReward(game);
  // One tap on minus lowers 3 to 2, so one box stays. The silver gained must equal the number that
  // the panel showed beforehand, compared as text.
  expect([count(IDLE_BOX), String(count(ITEM_ID.SILVER) - coins)]).toEqual([1, promised]);

  await game.tap('玲珑');
  // A function, so that each call finds the cell again and reads its present state.
  const dot = () => game.find<CompItemInfoGui>(`${GRID}.0`).m_btnItem.m_redState.selectedPage;
  expect(dot()).toBe('yes');
  await game.tap(`${GRID}.0`);
  await game.tap('合成');
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: JADE, num: 2 }] });
  await closeReward(game);
  // Five pieces make one jade: 12 pieces give 2 jades and leave 2, too few for another, so the red
  // dot goes out.
  expect([count(JADE_PIECE), count(JADE), dot()]).toEqual([2, 2, 'no']);
  expectSameAsServer(game);
  await game.reconnect();
  expectSameAsServer(game);
});

test.each([
  [IDLE_BOX, '一个时辰', 120],
  [LONG_IDLE_BOX, '四个时辰', 480],
])('box %i of %s brings the idle income of %i minutes', async (box, name, minutes) => {
  // With the road node at 19, the income is that of `TravelID` 18, the row used for the expected
  // sum.
  const game = await holding({ [box]: 1 }, player => setRoadNode(player, 19));
  const before = count(ITEM_ID.SILVER);
  await game.open('BagMainModule');
  await game.tap(`${GRID}.0`);
  expect(game.texts('BagDetailModule').join()).toContain(name);
  await game.tap('使用');
  // `Reward3[1]` counts as the silver for one minute, so the box of 120 minutes must bring 120
  // times that number.
  expect(count(ITEM_ID.SILVER) - before).toBe(minutes * tables.row('afk_reward', 'TravelID', 18).Reward3[1]!);
});

test('every item of a full bag opens its own panel', async () => {
  const game = await PlayedGame.as('veteran');
  // Only the item types with a panel of their own are listed. Any other type is expected to open
  // `BagDetailModule`.
  const panels: Record<number, string> = { 3: 'BagEquipModule', 81: 'BagSoulJadeModule', 6: 'BagSkillBookModule' };
  for (const type of [25, 26, 27, 34]) panels[type] = 'BagBoxDetailModule';
  const seen = new Set<number>();
  await game.open(ModuleName.BagMainModule);
  for (const tab of ['道具', '材料', '装备', '玲珑', '功法', '奇珍']) {
    await game.tap(tab, 1);
    const grid = game.find<UiList>(GRID);
    for (let i = 0; i < grid.numItems; i++) {
      // Emptied before each click, so that the first name found afterwards is the panel which this
      // click asked for.
      game.wanted.length = 0;
      // The event is emitted on the list itself, so cells that are scrolled out of view are
      // covered too.
      grid.emit(UI_EVENT.CLICK_ITEM, grid, i);
      const [panel] = game.wanted;
      // A cell that opens nothing is passed over here. If it held an item, the comparison of
      // `seen` at the end fails.
      if (!panel) continue;
      const { ItemID, ItemType, ItemName, UseDescribe } = tables.row(
        'item',
        'ItemID',
        (game.data[panel] as { itemId: number }).itemId,
      );
      expect(panel).toBe(panels[ItemType] ?? 'BagDetailModule');
      await game.shown(panel);
      expect(game.texts(`${panel}.m_lblName`)).toEqual([ItemName]);
      expect(game.texts(panel), ItemName).toContain(`用途:${UseDescribe}`);
      // Catches missing values and placeholders such as {0} that were never filled in.
      expect(game.texts(panel).join()).not.toMatch(/undefined|NaN|\{\d\}/);
      seen.add(ItemID);
    }
    // Closes whatever lies above the first screen, so the next tab can be tapped. `slice` gives a
    // copy, which hiding the panels cannot disturb.
    for (const panel of game.screens.slice(1)) mmodule.hideModule(panel);
  }
  expect(seen).toEqual(new Set(stacksOf(game.player).map(({ itemId }) => itemId)));
});

test('an item adds as much as its text says', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const { SKILL_BOOKS, EXP_BOOKS, EQUIP_STRONG, ITEM_GIFT, VICE_MATERIAL } = ITEM_TYPE;
  // These types keep the amount in `Param2`, the others in `Param1`. `getItemExpByItemId` in
  // `ItemCfg` likewise reads `Param1` for experience books and equipment strengthening.
  const inSecondParam: readonly number[] = [SKILL_BOOKS, ITEM_GIFT, VICE_MATERIAL];
  const amounts = tables.rows('item').flatMap(({ ItemName, ItemType, UseDescribe, Param1, Param2 }) => {
    // Takes a signed number at the very end of the text: "+500" gives 500. Texts without one are
    // left out.
    const [told] = /[+-]\d+$/.exec(UseDescribe) ?? [];
    return told
      ? [{ ItemName, ItemType, told: Number(told), adds: inSecondParam.includes(ItemType) ? Param2 : Param1 }]
      : [];
  });
  // Keeps the last check from passing on an empty list, and fails when a further item type starts
  // to state an amount, so that its parameter has to be settled here.
  expect(new Set(amounts.map(({ ItemType }) => ItemType))).toEqual(
    new Set([...inSecondParam, EXP_BOOKS, EQUIP_STRONG, MEDICINE]),
  );
  // Filtering first makes a failure list the items concerned, with both numbers.
  expect(amounts.filter(({ told, adds }) => told !== adds)).toEqual([]);
});

test('a bag of 999 stacks builds only the cells in view, and a push keeps its place', async () => {
  const game = await holding({ [SWORD]: 999 });
  await game.open(ModuleName.BagMainModule);
  await game.tap('装备', 1);
  const grid = game.find<UiList>(GRID);
  grid.scrollPane.posY = 5000;
  game.player.give([{ itemId: GLOVES, num: 2 }]);
  await game.run(0.5);
  // There are 1001 pieces but 1005 cells, so `numItems` is not the number of stacks. The scroll
  // position must still be the 5000 set before the push.
  expect([grid.numItems, grid.scrollPane.posY]).toEqual([1005, 5000]);
  // The icons are a second list, which has to stay at the same position as the grid or the two
  // drift apart.
  expect(game.find<UiList>('BagMainModule.m_list_ItemIcon').scrollPane.posY).toBe(5000);
  expect(grid.numChildren).toBeLessThan(60);
});

test('on the way back the bag shows the same tab, and the count of what was bought meanwhile', async () => {
  const game = await holding({ [IRON]: 5 });
  await game.open(ModuleName.BagMainModule);
  await game.tap('材料', 1);
  await game.tap(`${GRID}.0`);
  await game.tap('来源');
  // Reads the label anew at each call, as the number has to change from 5 to 8 on the same panel.
  const held = () => game.texts('BagItemSourceModule.m_lblHas').join();
  expect(held()).toContain('5');
  await game.tap('前往');
  game.player.give([{ itemId: IRON, num: 3 }]);
  await game.run(0.5);
  // The button is taken from whichever screen is on top, so the test does not depend on where the
  // source leads.
  await game.tap((mmodule.getManager().getTopModule() as CompUIBase).btnBack!, 1);
  expect(held()).toContain('8');
  await game.dismiss('BagItemSourceModule');
  expect(game.find<UiList>(GRID).numItems).toBeGreaterThan(0);
  expect(BagLogic.instance.getItemInfoByItemId(IRON)[0]!.cfg.BagType).toBe(2);
});

test('a shop that comes up again leaves no dialog behind', async () => {
  const game = await PlayedGame.as('veteran');
  StoreLogic.instance.showModule(1);
  await game.shown('StoreMainModule');
  await game.tap('StoreMainModule.m_itemList.1');
  // Source 5 leads to the shop, which is already open beneath with a dialog of its own. Going
  // there brings up the same screen again.
  await game.open(ModuleName.BagItemSourceModule, { itemId: HEAD, num: 0, source: [5] });
  await game.tap('前往', 1);
  await game.tap((mmodule.getManager().getTopModule() as CompUIBase).btnBack!, 1);
  expect(game.screens).toEqual(['MainSceneModule']);
});

test('pieces that are too few to be joined say so', async () => {
  const game = await holding({ [JADE_PIECE]: 2 });
  await game.open(ModuleName.BagDetailModule, stackOf(JADE_PIECE));
  await game.tap('合成');
  expect(game.toasts).toEqual(['材料不足!']);
});

test('a compose reply that reports a failure shows no reward', async () => {
  const game = await holding({});
  await game.open(ModuleName.BagMainModule);
  // Sent without a request, with a `retCode` that reports failure although item and number are
  // filled in. The client must judge by the code.
  game.player.push(PacketID.WS_MSG_ITEM_COMPOSE, { retCode: 1, itemId: JADE, num: 1 });
  game.takeFaults(); // this server sends it only as an answer
  await game.run(1);
  // `wanted` also holds panels that were merely asked for, so this is stricter than looking at the
  // open screens.
  expect(game.wanted).not.toContain(ModuleName.PropModule);
});

test('fragments buy picks, and the picks arrive', async () => {
  const game = await holding({ [FRAGMENTS]: 45 });
  const pick = (row: number) => game.tap(`BagBoxDetailModule.m_rewardList1.${row}.m_subItem.m_btnAdd`);
  await game.open(ModuleName.BagBoxDetailModule, stackOf(FRAGMENTS));
  await game.tap('打开');
  // Each pick costs 20 fragments. Rows 2 and 0 use 40 of the 45, and row 1 would need 60, so it is
  // refused with the second toast. The first toast came from opening with nothing picked.
  for (const row of [2, 0, 1]) await pick(row);
  await game.run(2);
  expect(game.toasts).toEqual(['未选择奖励', '碎片数量不足']);
  expect(game.texts('BagBoxDetailModule.m_txtCount')).toEqual(['已选奖励：2/2  消耗碎片：40/45']);
  await game.tap('打开');
  expect([FRAGMENTS, 3170102, 3170202, 3170402].map(count)).toEqual([5, 1, 0, 1]);
  expectSameAsServer(game);
});

test('what is bought at a source counts in the panel that led there', async () => {
  const game = await holding({ [FRAGMENTS]: 25, [BOOK]: 1 });
  for (const [itemId, panel] of [
    [FRAGMENTS, ModuleName.BagBoxDetailModule],
    [BOOK, ModuleName.BagSkillBookModule],
  ] as const) {
    await game.open(panel, stackOf(itemId));
    // The pick is made while 25 fragments allow only one. It has to survive the push that raises
    // the limit to two.
    if (itemId === FRAGMENTS) await game.tap(`${panel}.m_rewardList1.2.m_subItem.m_btnAdd`);
    await game.tap('来源');
    game.player.give([{ itemId, num: 20 }]);
    await game.run(1);
    expect(game.texts(panel)).toContain(`拥有：${count(itemId)}`);
  }
  // The box panel is still open beneath the book panel and keeps its pick: 20 of now 45 fragments.
  expect(game.texts('BagBoxDetailModule.m_txtCount')).toEqual(['已选奖励：1/2  消耗碎片：20/45']);
});

test('a panel that was opened before the answer to a use offers only what is left', async () => {
  const game = await holding({ [IDLE_BOX]: 3 });
  await game.open('BagMainModule');
  // Delays the server's answers, so the taps below reach a panel that still shows the old count.
  game.server.trouble.late = 2.5;
  await game.tap(`${GRID}.0`);
  await game.tap('BagDetailModule.m_sliderView.m_btnSub');
  await game.tap('使用');
  await game.tap(`${GRID}.0`);
  expect(game.texts('BagDetailModule')).toContain('拥有：3');
  await closeReward(game);
  // Two of the three boxes were used, so the open panel must drop from 3 to 1 and its amount to
  // 1/1.
  expect(game.texts('BagDetailModule')).toEqual(expect.arrayContaining(['拥有：1', '数量：1/1']));
  await game.tap('使用');
  await game.tap(`${GRID}.0`);
  await closeReward(game);
  // After the last box is used nothing is left to offer, so the reopened panel has to close by
  // itself, without a toast.
  expect(game.screens).not.toContain('BagDetailModule');
  expect(game.toasts).toEqual([]);
});

test('what was picked before the answer to a use shrinks to what is left', async () => {
  const game = await holding({ [OPTIONAL_BOX]: 5 });
  const pick = async (row: number, times: number) => {
    await game.open(ModuleName.BagBoxDetailModule, stackOf(OPTIONAL_BOX));
    for (let i = 0; i < times; i++) await game.tap(`BagBoxDetailModule.m_rewardList1.${row}.m_subItem.m_btnAdd`, 0.1);
  };
  game.server.trouble.late = 2.5;
  await pick(0, 3);
  await game.tap('打开');
  // The answer to the first three is still on its way, so the panel lets all 5 be picked. Only 5 -
  // 3 = 2 boxes remain, and the pick must shrink to 2.
  await pick(1, 5);
  await closeReward(game);
  expect(game.texts('BagBoxDetailModule.m_txtCount')).toEqual(['已选奖励：2/2']);
  await game.tap('打开');
  await closeReward(game);
  expect([count(OPTIONAL_BOX), game.toasts]).toEqual([0, []]);
});

test('the four seals make a treasure map, never none', async () => {
  const game = await holding({ 3090003: 1, 3090004: 3, 3090005: 2, 3090006: 2 });
  await game.open(ModuleName.BagDetailModule, stackOf(3090004));
  await game.tap('BagDetailModule.m_btnOp0');
  await game.tap('TreasureMapMergeModule.m_slierView.m_btnSub');
  await game.tap('TreasureMapMergeModule.m_btnYes');
  await game.tap('TreasureMapMergeModule.m_slierView.m_btnAdd');
  await game.tap('TreasureMapMergeModule.m_btnYes');
  expect(game.screens).not.toContain(ModuleName.TreasureMapMergeModule);
  // A map takes one of each seal, so the single 3090003 limits the amount to 1, and 3090004 goes
  // from 3 to 2.
  expect([ITEM_ID.HIGH_TREASURE_MAP, 3090003, 3090004].map(count)).toEqual([1, 0, 2]);
  expect(game.data.PropModule).toMatchObject({ list: [{ itemId: ITEM_ID.HIGH_TREASURE_MAP, num: 1 }] });
  // The general merge panel is tried for the same map. With no 3090003 left, confirming gives the
  // shortage toast that ends the list.
  await game.open(ModuleName.PropMergeModule, { toItemId: ITEM_ID.HIGH_TREASURE_MAP });
  await game.tap('PropMergeModule.m_btnYes', 2);
  expect(game.toasts).toEqual(['最小合成物品数量为1', '材料不足!']);
});

test('the last seal, bought while the panel is open, makes the map', async () => {
  const game = await holding({ 3090004: 1, 3090005: 1, 3090006: 1 });
  await game.open(ModuleName.TreasureMapMergeModule, { toItemId: ITEM_ID.HIGH_TREASURE_MAP });
  // Arrives while the panel is open. Confirming must work without opening it again or touching the
  // amount.
  game.player.give([{ itemId: 3090003, num: 1 }]);
  await game.run(0.5);
  await game.tap('TreasureMapMergeModule.m_btnYes');
  expect(count(ITEM_ID.HIGH_TREASURE_MAP)).toBe(1);
});

test('a double tap composes once', async () => {
  // Enough for two maps, and minus lowers the amount to one. With seals for only one, a second
  // request would fail anyway and the test would prove nothing.
  const game = await holding({ 3090003: 2, 3090004: 2, 3090005: 2, 3090006: 2 });
  await game.open(ModuleName.TreasureMapMergeModule, { toItemId: ITEM_ID.HIGH_TREASURE_MAP });
  await game.tap('TreasureMapMergeModule.m_slierView.m_btnSub');
  // Looked up once, and the game does not run between the taps, so the second one falls before any
  // answer.
  const at = touchPoint(game.find('TreasureMapMergeModule.m_btnYes'))!;
  tapAt(at);
  tapAt(at);
  await game.run(1);
  expect(count(ITEM_ID.HIGH_TREASURE_MAP)).toBe(1);
});

test('a look is used at once, and a second one only after a question', async () => {
  const game = await PlayedGame.as('newcomer', player => void player.give([{ itemId: 3120098, num: 2 }]));
  // The first use takes 2 down to 1 at once. The second leaves 1, because it only opens the
  // question, whose callback is then called below.
  for (const left of [1, 1]) {
    await game.open(ModuleName.BagDetailModule, stackOf(3120098));
    await game.tap('BagDetailModule.m_useBtn');
    await game.arrive();
    expect(count(3120098)).toBe(left);
  }
  (game.data.PersonalItemTipModule as OpenData<'PersonalItemTipModule'>).sureCallback();
  await game.run(0.5);
  expect(count(3120098)).toBe(0);
});

test('a source leads where it says, and a closed one says why', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.BagItemSourceModule, { itemId: HEAD, num: 0, source: [5, 6] });
  // With no time to run, the check sees the data the shop is opened with, before the player
  // arrives there.
  await game.tap('BagItemSourceModule.m_listSource.0.m_btnGo', 0);
  expect(game.data.StoreMainModule).toMatchObject({ storeType: 1, storeId: 1 });
  await game.arrive();
  await game.open(ModuleName.BagItemSourceModule, { itemId: HEAD, num: 0, source: [6] });
  await game.tap('前往', 0);
  expect(game.data.TaskMainModule).toMatchObject({ showPage: 'day', isJump: true });

  const fresh = await PlayedGame.as('newcomer');
  await fresh.open(ModuleName.BagItemSourceModule, { itemId: HEAD, num: 0, source: [5] });
  expect(fresh.texts('BagItemSourceModule.m_listSource.0')).toEqual(['杂货铺', expect.stringContaining('解锁')]);
});

test('a source that opens while the player is at another one can be gone to', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 60));
  const guildShop = () => game.texts('BagItemSourceModule.m_listSource.1');
  await game.open(ModuleName.BagItemSourceModule, { itemId: FRAGMENTS, num: 0, source: [12, 18] });
  expect(guildShop()).toEqual(['帮派铺', '未加入帮派']);
  await game.tap('前往');
  // Joins the guild on the server while the player is in the shop, so the source list has to be
  // brought up to date by the time it shows again.
  admit(game.player, allGuilds(game.server)[0]!);
  await game.run(1);
  await game.tap((mmodule.getManager().getModule('StoreMainModule') as CompUIBase).btnBack!);
  expect(guildShop()).toEqual(['帮派铺', '前往']);
});

test.each([
  ['watched to its end', 3],
  ['closed half-way', 0.2],
])('an evolution that is %s keeps the level and shows its success once', async (_, seconds) => {
  const game = await holding({ [GLOVES]: 2, [IRON]: 20 }, player => {
    // The server keeps these values as strings. The client is expected to show them as numbers
    // after the evolution, with level and stars unchanged.
    addPiece(player, SWORD, { slv: '8', sExp: '0', star: '3', fight: '900', tExp: '0' });
  });
  await game.open(ModuleName.BagEquipModule, stackOf(SWORD));
  await game.tap('BagEquipModule.m_sjBtn');
  await game.tap('TreasureMapEquipModule.m_btnYes');
  expect(game.toasts).toEqual(['请选择装备']);
  const [promised] = game.texts('TreasureMapEquipModule.m_zdtext2');
  await game.tap(game.find('TreasureMapEquipModule.m_btnYes').parent!.getChild('mergeItem_1')!);
  await game.tap('EquipUpSelectModule.m_allSelectBtn');
  await game.tap('TreasureMapEquipModule.m_btnYes', seconds);
  // After 0.2 seconds the panel is still open and is hidden by the next line, cutting the
  // evolution short. After 3 seconds it has already closed by itself.
  expect(game.screens.includes(ModuleName.TreasureMapEquipModule)).toBe(seconds < 1);
  mmodule.hideModule(ModuleName.TreasureMapEquipModule);
  await game.run(3);
  // Counts every request for the success panel, so showing it both at the end and on closing would
  // fail.
  expect(game.wanted.filter(name => name === ModuleName.EquipUpStarSuccessModule)).toHaveLength(1);
  expect(stackOf(NEXT_SWORD).extData).toMatchObject({ slv: 8, star: 3, fight: Number(promised) });
  expect([SWORD, GLOVES, IRON].map(count)).toEqual([0, 0, 0]);
});

test('the server refuses what no screen would send, and takes nothing for it', async () => {
  const game = await holding({});
  const other = await game.join('other');
  const player = game.server.players.get('other')!;
  const uuid = (itemId: number) => stacksOf(player).find(stack => stack.itemId === itemId)!.uuid;
  // A deep copy, since changes made to the stacks later would otherwise show up in both sides of
  // the comparison.
  const before = structuredClone(stacksOf(player));
  // Among these, picks must add up to the number of boxes, and 3 with -2 does add up to 1, so the
  // sign needs its own check. One pick costs 20 fragments, so 19 are too few.
  const uses: [itemId: number, num: number, param?: string][] = [
    [RANDOM_BOX, -1],
    [RANDOM_BOX, 9999],
    [IRON, 1],
    [RAGS, 15],
    [OPTIONAL_BOX, 1, '3010002_2'],
    [OPTIONAL_BOX, 1, '3010002_3,3010031_-2'],
    [OPTIONAL_BOX, 1, `${SWORD}_1`],
    [FRAGMENTS, 19, '3171304_1'],
  ];
  for (const [itemId, num, param] of uses)
    expect(() => other.ask(PacketID.WS_MSG_ITEM_USE, { uuid: uuid(itemId), num, param })).toThrow();
  for (const num of [0, 9999]) expect(() => other.ask(PacketID.WS_MSG_ITEM_COMPOSE, { itemId: JADE, num })).toThrow();
  const silverToIngots = { sourceItemId: ITEM_ID.SILVER, targetItemId: ITEM_ID.INGOT, num: 5 };
  expect(() => other.ask(PacketID.WS_MSG_ITEM_CONVERT, silverToIngots)).toThrow();
  // `uuid` returns the first stack found, so the second case names the same gloves twice. The
  // third offers the sword as material for itself.
  for (const materials of [[GLOVES], [GLOVES, GLOVES], [GLOVES, SWORD], [GLOVES, IRON]]) {
    const consume = materials.map(itemId => ({ equipUId: uuid(itemId), num: 1 }));
    const request = { roleUId: '', equipUId: uuid(SWORD), consume };
    expect(() => other.ask(PacketID.WS_MSG_EQUIP_EVOL_EQU, request)).toThrow();
  }
  expect(stacksOf(player)).toEqual(before);

  // Uses that must succeed, which shows that the server does not simply refuse everything. Rags go
  // through by 20, while 15 were refused above.
  for (const [itemId, num] of [
    [RAGS, 20],
    [3080011, 1],
    [3080017, 1],
  ] as const) {
    const held = player.count(itemId);
    other.ask(PacketID.WS_MSG_ITEM_USE, { uuid: uuid(itemId), num });
    expect(player.count(itemId)).toBe(held - num);
  }
});

test('a held plus goes on to the bound, a held minus back to nothing, and a finger that slides off ends it', async () => {
  // Enough fragments for 60 picks at 20 each, so a short hold stays well below the bound.
  const game = await PlayedGame.as('newcomer', player => player.give([{ itemId: FRAGMENTS, num: 40 * 30 }]));
  await game.open(ModuleName.BagBoxDetailModule, stackOf(FRAGMENTS));
  const row = 'BagBoxDetailModule.m_rewardList1.1.m_subItem';
  await game.hold(`${row}.m_btnAdd`, 0.9);
  const some = game.numberOn(`${row}.m_txtNum`);
  // Held for 0.9 seconds, the button must repeat by itself, but only for 5 to 9 picks in all.
  expect(some).toBeGreaterThan(4);
  expect(some).toBeLessThan(10);
  await game.hold(`${row}.m_btnAdd`, 6);
  const most = game.numberOn(`${row}.m_txtNum`);
  expect(game.texts('BagBoxDetailModule.m_txtCount').join()).toContain(`${most}/${most}`);
  await game.hold(`${row}.m_btnSub`, 6);
  expect(game.numberOn(`${row}.m_txtNum`)).toBe(0);
  // Pressing plus and sliding off must not count even once, so the number stays at 0.
  await game.drag(`${row}.m_btnAdd`, 'BagBoxDetailModule.m_txtCount');
  expect(game.numberOn(`${row}.m_txtNum`)).toBe(0);
});
