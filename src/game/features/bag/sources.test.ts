/*
 * Checks the item source data against the tables that sell, pay out or consume items, then plays
 * through the source panel to see that its buttons lead where they should. Several checks gather
 * the offending items and expect an empty list of names, so a failure prints which ones are wrong.
 * `sourcesOf` and `placeOf` turn an item into source ids and a source into its place. A game is
 * started first in each test, because that loads the tables.
 */
import { expect, test } from 'vitest';
import { character, setRoadNode } from '#server/base/character';
import { type TableName, tables } from '#server/core/Tables';
import { reachFloor } from '#server/features/tower';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mtowerConst } from '#src/game/features/tower/TowerConst';
import { mtreasureEquipConst } from '#src/game/features/treasure/TreasureEquipConst';
import type { TreasureDrawUIGui } from '#src/gen/gui/TreasureEquip';
import { PlayedGame } from '#test/playedGame';

/**
 * `7_20` becomes [7, 20]. An empty column would split into one empty string and turn into source
 * 0, hence the filter.
 */
const sourcesOf = (itemId: number): number[] =>
  String(tables.row('item', 'ItemID', itemId).itemsource)
    .split('_')
    .filter(Boolean)
    .map(Number);
/**
 * Two lookups: the source row names a function, and the function's row holds the module to open
 * and its `args`.
 */
const placeOf = (source: number) =>
  tables.row('scene_function', 'FunctionID', tables.row('itemsource', 'ButtonID', source).FunctionID);

test('a shop that an item names as its source sells it', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const sells = (shopType: number, itemId: number) =>
    tables.where('shop', 'ShopType', shopType).some(({ ItemNum }) => ItemNum[0] === itemId);
  // The title shop is one source for all its tiers.
  const tiers = tables.where('shop_type', 'Type', 12).map(({ ShopType }) => ShopType);
  // Each source that opens the store has its shop type in `args`, and every one of them must sell
  // the item. For a tier of the title shop it is enough that any tier does.
  const wrong = tables.rows('item').filter(({ ItemID }) =>
    sourcesOf(ItemID)
      .map(placeOf)
      .filter(({ TaskModule }) => TaskModule === ModuleName.StoreMainModule)
      .map(({ args }) => Number(args))
      .some(type => !(tiers.includes(type) ? tiers : [type]).some(one => sells(one, ItemID))),
  );
  expect(wrong.map(({ ItemName }) => ItemName)).toEqual([]);
});

test('a look that can be bought names its shop', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const { PERSONAL_TITLE, PERSONAL_IMAGE } = ITEM_TYPE;
  const isLook = ({ ItemNum }: { ItemNum: readonly number[] }) => {
    const { ItemType } = tables.row('item', 'ItemID', ItemNum[0]!);
    return ItemType >= PERSONAL_TITLE && ItemType <= PERSONAL_IMAGE;
  };
  const shops = tables.rows('shop').filter(isLook);
  // All condition texts of the five look tables in one string: a shop name counts as told when it
  // occurs in any of them.
  const told = (['head', 'headframe', 'salutation', 'chatbubble', 'surface'] as const)
    .flatMap(kind => tables.rows(`personal_${kind}`).map(({ ConditionDes }) => ConditionDes))
    .join();
  const names = shops.map(({ ShopType }) => tables.row('shop_type', 'ShopType', ShopType).ShopName);
  // Without any shop row for looks the next check would pass on an empty list.
  expect(names.length).toBeGreaterThan(0);
  expect(names.filter(name => !told.includes(name))).toEqual([]);
});

// Each row gives a label, the source id, the tables whose rows may pay the item, and the shop
// types that may sell it.
test.each<[string, number, readonly TableName[], readonly number[]]>([
  [
    'the world map',
    7,
    ['reward_world', 'world_npcconsultId', 'treasure_entry_profit', 'comprehend_skill', 'comprehend_item'],
    [901, 902, 903],
  ],
  ['the hero trial', 20, ['reward_herochallenge'], []],
  ['the treasure hunt', 26, ['reward_maze', 'item_compose', 'battle_pass'], [1001, 1002]],
  ['the pass for treasure hunts', 28, ['battlepass_maze'], []],
  ['the pass for guilds', 33, ['battlepass_club'], []],
])('%s gives what names it as a source', async (_, source, paidBy, shops) => {
  await PlayedGame.as('veteran'); // loads the tables
  // Serialised whole, so an item id can be found at any depth and in any column.
  const paid = JSON.stringify([
    ...paidBy.map(name => tables.rows(name)),
    ...shops.map(type => tables.where('shop', 'ShopType', type).map(({ ItemNum }) => ItemNum)),
  ]);
  const named = tables.rows('item').filter(({ ItemID }) => sourcesOf(ItemID).includes(source));
  // Story events pay morality without a reward row.
  const wrong = named.filter(({ ItemID }) => ItemID !== ITEM_ID.MORAL && !paid.includes(String(ItemID)));
  expect(wrong.map(({ ItemName }) => ItemName)).toEqual([]);
});

test.each<[string, number, readonly TableName[]]>([
  ['the main tower', 4, ['main_tower']],
  ['the sub-towers', 34, ['subone_tower', 'subtwo_tower', 'subthree_tower', 'subfour_tower', 'subtower_progress']],
])('%s: the floors pay what names them as a source', async (_, source, floors) => {
  await PlayedGame.as('veteran'); // loads the tables
  // Two steps, as floors name only a reward: reward rows are kept if their `RewardID` occurs in
  // the floor tables, and the items are looked for in those rows.
  const ids = JSON.stringify(floors.map(name => tables.rows(name)));
  const paid = JSON.stringify(tables.rows('reward_infinitytower').filter(row => ids.includes(String(row.RewardID))));
  const named = tables.rows('item').filter(({ ItemID }) => sourcesOf(ItemID).includes(source));
  expect(named.filter(({ ItemID }) => !paid.includes(String(ItemID))).map(({ ItemName }) => ItemName)).toEqual([]);
});

test('every token that is sold or paid out is good for a promotion', async () => {
  const game = await PlayedGame.as('veteran');
  const costs = new Set(tables.rows('role_promote').flatMap(row => row.ConsumeID.map(([itemId]) => itemId)));
  // Tokens that no promotion consumes are allowed to exist; they fail only once a shop sells them,
  // a reward table pays them or the played character owns some.
  const idle = tables.rows('item').filter(row => row.ItemTypeName === '信物' && !costs.has(row.ItemID));
  const sold = new Set(tables.rows('shop').map(row => row.ItemNum[0]));
  const paid = JSON.stringify(
    (['reward_infinitytower', 'reward_maintrip', 'reward_base'] as const).map(name => tables.rows(name)),
  );
  const met = ({ ItemID }: { ItemID: number }) =>
    sold.has(ItemID) || paid.includes(String(ItemID)) || game.player.count(ItemID) > 0;
  expect(idle.filter(met).map(row => row.ItemName)).toEqual([]);
});

test('what a finished stage of the cross-server unlock leaves over can still be exchanged', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const handedIn = tables.rows('cross_serveractivity').map(({ HandInCost: [itemId] }) => itemId!);
  // Every exchange list must hold all the handed-in items, in any order and beside others.
  for (const { Exchange } of tables.rows('world_npc')) expect(Exchange).toEqual(expect.arrayContaining(handedIn));
});

test('whatever a promotion or an awakening costs has a source', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const costs = [...tables.rows('role_promote'), ...tables.rows('role_awake')].flatMap(row => row.ConsumeID);
  expect(costs.map(([itemId]) => itemId!).filter(itemId => !sourcesOf(itemId).length)).toEqual([]);
});

test('an item has the button to its sources only where it names one', async () => {
  await PlayedGame.as('veteran'); // loads the tables
  const empty = tables
    .rows('item')
    .filter(({ ItemID, ButtonLabel }) => ButtonLabel.includes(7) && !sourcesOf(ItemID).length);
  expect(empty.map(({ ItemName }) => ItemName)).toEqual([]);
});

test('every open source leads to its place', async () => {
  const game = await PlayedGame.as('veteran');
  const PANEL = ModuleName.BagItemSourceModule;
  const closed: string[] = [];
  for (const { ButtonID, ButtonDes } of tables.rows('itemsource')) {
    await game.open(PANEL, { itemId: 3010031, num: 0, source: [ButtonID] });
    if (game.texts(PANEL).includes('前往')) {
      // Noted before the tap, so that whichever screen is new afterwards counts as the place
      // reached.
      const before = [...game.screens];
      await game.tap('前往');
      await game.until(ButtonDes, () => game.screens.some(name => !before.includes(name)));
    } else closed.push(ButtonDes);
    await game.reconnect();
  }
  // Exact on both sides: a further source that is closed fails here, and so does this one once it
  // opens.
  expect(closed).toEqual(['踢馆大会']);
});

test.each([
  [4, '摘星楼主楼达到5层解锁'],
  [5, '前往'],
])('who has climbed %i floors finds at the sub-towers as a source: %s', async (floor, told) => {
  // Both cases share the road node, so the floor alone decides between the lock text at 4 and the
  // button at 5.
  const game = await PlayedGame.as('newcomer', player => {
    setRoadNode(player, 14);
    reachFloor(player, mtowerConst.TOWER_ID.MAIN, floor);
  });
  await game.open(ModuleName.BagItemSourceModule, { itemId: 3020001, num: 0, source: [34] });
  expect(game.texts('BagItemSourceModule.m_listSource.0')).toContain(told);
});

test.each([
  ['长明剑', '装备'],
  ['澈金玲珑', '玲珑'],
])('the pavilion as a source of %s opens at the draw that gives it', async (name, page) => {
  const game = await PlayedGame.as('veteran');
  const { ItemID } = tables.rows('item').find(({ ItemName }) => ItemName === name)!;
  const source = sourcesOf(ItemID).filter(id => placeOf(id).TaskModule === ModuleName.TreasureDrawMainModule);
  await game.open(ModuleName.BagItemSourceModule, { itemId: ItemID, num: 0, source });
  await game.tap('前往');
  await game.shown(ModuleName.TreasureDrawMainModule);
  const { m_drawType, m_btnEquip, m_btnExquisite } = game.find<TreasureDrawUIGui>(ModuleName.TreasureDrawMainModule);
  // Maps the selected type to its button: `EQUIP` itself gives index 0, the next type index 1, and
  // anything else undefined, which fails the title check.
  const button = [m_btnEquip, m_btnExquisite][m_drawType.selectedIndex - mtreasureEquipConst.DRAW_TYPE.EQUIP];
  expect(button?.title).toBe(page);
});

/**
 * The order matters: 28 is the treasure hunt track and 33 the guild one, and both tests below
 * expect their texts in this order.
 */
const PASS_SOURCES = [28, 33];

test('the battle pass as a source opens at the track that gives the item', async () => {
  const game = await PlayedGame.as('veteran');
  const seen = [];
  for (const source of PASS_SOURCES) {
    await game.open(ModuleName.BagItemSourceModule, { itemId: 3020301, num: 0, source: [source] });
    await game.tap('前往');
    await game.shown(ModuleName.ActBPModule);
    seen.push(...game.texts('ActBPModule.m_txtTask'));
    await game.dismiss(ModuleName.ActBPModule);
  }
  expect(seen).toEqual([expect.stringContaining('探宝'), expect.stringContaining('帮派')]);
});

test('a track of the battle pass is no source before it runs', async () => {
  // `void` drops the value of the assignment, so the callback returns nothing. At this `travelId`
  // the first track runs and the second does not yet.
  const game = await PlayedGame.as('newcomer', player => void (character.of(player).travelId = 13));
  await game.open(ModuleName.BagItemSourceModule, { itemId: 3020301, num: 0, source: PASS_SOURCES });
  const row = (index: number) => game.texts(`BagItemSourceModule.m_listSource.${index}`);
  expect([row(0), row(1)]).toEqual([
    ['战令·探宝', '前往'],
    ['战令·帮派', '未开启'],
  ]);
});
