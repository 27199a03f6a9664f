/*
 * Plays the soul jade screens in a running game against a server whose player can be altered. A
 * test logs in as the veteran, often after changing that player in the callback, opens the hub for
 * a hero, taps buttons, and compares what the client shows or holds with the tables or with a
 * count taken earlier. Several tests set `trouble.late` to delay the server's answers, and do so
 * after the screen has opened, so that just the taps under test meet the delay.
 */
import { expect, test } from 'vitest';
import { findHero } from '#server/base/heroes';
import { stacksOf, takeFromStack } from '#server/base/stacks';
import { tables } from '#server/core/Tables';
import { fillSlots } from '#server/features/equip/soulJade';
import { ITEM_ID, ITEM_TYPE } from '#src/game/config/ItemId';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { JADE_SLOTS } from '#src/game/features/equip/KnightSoulJadeConst';
import { KnightSoulJadeLogic } from '#src/game/features/equip/KnightSoulJadeLogic';
import { KnightDetailLogic } from '#src/game/features/knight/KnightDetailLogic';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type {
  KnightSoulJadeDressItemGui,
  KnightSoulJadeMainUIGui,
  KnightSoulJadeSuitItemGui,
} from '#src/gen/gui/Knight';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { setCount } from '#test/setCount';
import { held, hero, openHub } from '#test/heroHub';
import { reach, tapAt } from '#test/touch';

const [ZHAN, BELL] = [1021304, 1020101];
const MARROW = 3230001;
const HUB = 'KnightDetailModule';
const SMELT = 'SoulJadeSmeltModule';
const inBag = (type: number) => BagLogic.instance.goodListBack(type);

/** The item ids of all jades, wherever the client sees them. */
const allJades = (): number[] =>
  [
    ...inBag(ITEM_TYPE.SOUL_JADE).flatMap(({ itemId, num }) => Array<number>(num).fill(itemId)),
    ...muser.myData.roleInfoList.flatMap(one => one.exquisiteList.map(jade => jade.itemId)),
  ].sort();

test('a suit that begins to work after the player has turned to another hero names its wearer', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('KnightModule');
  await game.tap('KnightModule.m_knight.m_list.0');
  // Read before the hub turns to the next hero, since the popup has to name this one.
  const [wearer] = KnightDetailLogic.instance.roleList;
  await game.tap(`${HUB}.m_btnSoulJade`);
  // The answer to the dressing comes 2 s late, which leaves time to turn to the next hero before
  // the suit begins to work.
  game.server.trouble.late = 2;
  await game.tap('一键穿戴', 0);
  await game.tap(game.find<KnightSoulJadeMainUIGui>(`${HUB}.m_compSoulJade.0`).m_btnNext);
  await game.shown('SoulJadeActiveModule');
  expect(game.texts('SoulJadeActiveModule')).toContain(tables.row('role', 'RoleID', wearer!.roleId).RoleName);
});

test.each([0.3, 2.5])('taps that have put jades on go on and take none off, %s s late', async late => {
  const game = await PlayedGame.as('veteran');
  await openHub(game, BELL, `${HUB}.m_btnSoulJade`);
  // Fetched once, so that all later taps go to the same place, whatever the button there does by
  // then.
  const at = reach(game.find<KnightSoulJadeMainUIGui>(`${HUB}.m_compSoulJade.0`).m_btnOneKeyOn);
  const tapOn = async (taps: number) => {
    for (let tap = 0; tap < taps; tap++) {
      tapAt(at);
      await game.run(0.7);
    }
    // Waits one second longer than the delay, so that the last answer has arrived before the
    // packets are counted.
    await game.run(late + 1);
    return game.timesSent(PacketID.WS_MSG_SOUL_JADE_DRESS_OFF);
  };
  game.server.trouble.late = late;
  // The elements are evaluated in order: twelve quick taps send no request to take jades off, and
  // a single tap after the pause sends one. The second number shows that the button still works
  // for that.
  expect([await tapOn(12), await tapOn(1)]).toEqual([0, 1]);
});

test.each([5, 6, 7])('the suits panel marks every suit that jades of quality %i switch on', async quality => {
  const game = await PlayedGame.as('veteran', player =>
    fillSlots(player, findHero(player, ZHAN)!, JADE_SLOTS, quality, 1),
  );
  await openHub(game, ZHAN, `${HUB}.m_btnSoulJade`, '套装');
  const { roleId, exquisiteList } = hero(ZHAN);
  const suits = Object.values(KnightSoulJadeLogic.instance.getRoleSoulJadeSuitDic(roleId, exquisiteList));
  // Two blocks with three lines each give six lines, of which those with an active suit carry the
  // green colour code.
  const blocks = [1, 2].map(i => game.find<KnightSoulJadeSuitItemGui>(`SoulJadeSuitModule.m_attrSuit${i}`));
  const lines = blocks.flatMap(({ m_richAttr1, m_richAttr2, m_richAttr3 }) => [m_richAttr1, m_richAttr2, m_richAttr3]);
  const marked = lines.filter(({ m_richAttr }) => m_richAttr.text.includes('#336d45'));
  expect(marked).toHaveLength(suits.filter(({ isActive }) => isActive).length);
});

test.each(['m_btnDress', 'm_btnExchange'])(
  'on a slow line the list of jades that is opened again follows the answer to %s',
  async button => {
    const game = await PlayedGame.as('veteran');
    const list = 'SoulJadeDressModule.m_itemList';
    const rows = () => game.find<UiList>(list).children as KnightSoulJadeDressItemGui[];
    await openHub(game, ZHAN, `${HUB}.m_btnSoulJade`, '更换');
    game.server.trouble.late = 2.5;
    // Takes the first row on which the button in question is visible, since a row need not show
    // both.
    await game.tap(`${list}.${rows().findIndex(row => row[button as 'm_btnDress'].visible)}.${button}`);
    // Opens the list again while the answer is still under way, so the text read next is the old
    // state. The 4 s that follow outlast the delay of 2.5.
    await game.tap('更换');
    const before = game.texts('SoulJadeDressModule.m_soulJadeDressOn').join();
    await game.run(4);
    expect(game.texts('SoulJadeDressModule.m_soulJadeDressOn').join()).not.toBe(before);
  },
);

test('taking a jade for an empty slot asks first, since the other hero gets none back', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Walks a copy, because taking a whole stack may change the list that is being walked. With no
    // jades left in the bag, the one on offer has to come from another hero.
    for (const { type, uuid, num } of [...stacksOf(player)])
      if (type === ITEM_TYPE.SOUL_JADE) takeFromStack(player, uuid, num);
  });
  const jades = hero(ZHAN).exquisiteList.length;
  await openHub(game, BELL, `${HUB}.m_btnSoulJade`, '穿戴', 'SoulJadeDressModule.m_itemList.0.m_btnExchange');
  // The question is open and the other hero still has all his jades; the number falls by one after
  // the confirmation.
  expect([game.screens.includes('AlertModule'), hero(ZHAN).exquisiteList.length]).toEqual([true, jades]);
  await game.tap('确定');
  expect(hero(ZHAN).exquisiteList.length).toBe(jades - 1);
});

test('jades are set, levelled, taken over, reset and smelted, and none is lost or doubled', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setCount(player, MARROW, 100);
    // Weaker than a new one of the best quality.
    Object.assign(stacksOf(player).find(({ extData }) => extData?.slv === '4')!.extData!, { slv: '2', fight: '160' });
  });
  // A sorted list of ids over bag and heroes, so it stays equal when jades merely change places
  // and differs when one is lost or doubled.
  const jades = allJades();
  await openHub(game, BELL, `${HUB}.m_btnSoulJade`, '一键穿戴');
  await game.dismiss('SoulJadeActiveModule');
  expect(hero(BELL).exquisiteList.map(({ itemId }) => itemId % 1000)).toEqual([701, 702, 703, 704, 705, 707]);
  const { fight } = hero(BELL);
  await game.tap('升级玲珑');
  const first = hero(BELL).exquisiteList[0]!;
  // One level costs 6 marrow, 100 to 94, and adds 240 to the hero's fight.
  expect([first.slv, held(MARROW), hero(BELL).fight]).toEqual([2, 94, fight + 240]);

  const former = hero(ZHAN).exquisiteList[0]!;
  await game.dismiss(HUB);
  await openHub(game, ZHAN, `${HUB}.m_btnSoulJade`, '更换', 'SoulJadeDressModule.m_itemList.0.m_btnExchange');
  // Between two filled slots the jades are swapped: each hero now has the one that the other wore.
  expect([ZHAN, BELL].map(id => hero(id).exquisiteList[0]!.uuid)).toEqual([first.uuid, former.uuid]);
  expect(allJades()).toEqual(jades);

  // The strongest jade, which is worn; then the only one with levels in the bag.
  await game.open(SMELT);
  await game.tap(`${SMELT}.m_listBtnPage.1`);
  await game.tap(`${SMELT}.m_listBtnSoulJadeType.1`);
  const ingots = held(ITEM_ID.INGOT);
  for (const row of [2, 1]) {
    await game.tap(`${SMELT}.m_list_ItemInfo.${row}`);
    await game.tap(`${SMELT}.m_btnReset`);
    await game.dismiss('PropModule');
  }
  // The two resets together return 8 marrow, 94 to 102, and cost 250 ingots. The worn jade is back
  // at level 1 and stays on its hero.
  expect([hero(ZHAN).exquisiteList[0]!.slv, held(MARROW), held(ITEM_ID.INGOT)]).toEqual([1, 102, ingots - 250]);
  expect(allJades()).toEqual(jades);

  await game.tap(`${SMELT}.m_listBtnPage.0`);
  for (const target of ['一键选择', '确定', `${SMELT}.m_list_ItemInfo.0`]) await game.tap(target);
  // The automatic choice has filled the furnace, so one more jade is refused with a toast. Tapping
  // a chosen one then takes it out, which leaves 11 to smelt.
  expect(game.toasts).toContain('已达最大选择数量!');
  for (const target of [`${SMELT}.m_listItemSmelt.0`, `${SMELT}.m_btnSmelt`]) await game.tap(target);
  expect(game.texts('SoulJadeSmeltRebackModule.m_listItemReback')).toEqual(['22']);
  await game.tap('SoulJadeSmeltRebackModule.m_btnYes');
  expect([allJades().length, held(MARROW)]).toEqual([jades.length - 11, 102 + 22]);
  const left = allJades();
  // Logging in anew compares the client's list with what the server has kept.
  await game.reconnect();
  expect(allJades()).toEqual(left);
});

test('every suit of jades that can work for a hero is listed among the suits', async () => {
  const game = await PlayedGame.as('veteran');
  // Keeps one hero for each `RoleLocation`; where several share one, the last in the list stays.
  const heroes = new Map(muser.myData.roleInfoList.map(one => [RoleCfg.getRole(one.roleId)!.RoleLocation, one]));
  const listed = [];
  for (const [location, roleInfo] of heroes) {
    await game.open('SoulJadeSuitModule', { roleInfo });
    const text = game.texts('SoulJadeSuitModule').join();
    listed.push(...tables.where('exquisite_suit', 'RoleLocation', location).filter(({ Desc }) => text.includes(Desc)));
  }
  // Reaching the size of the whole table takes a hero for each location that has suits, with each
  // description found in the panel.
  expect(listed).toHaveLength(tables.rows('exquisite_suit').length);
});

test('on a slow line a jade in the furnace does not melt again with the next one', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // With nine in each stack, the first row still has jades to offer after one has gone into the
    // furnace.
    for (const stack of stacksOf(player)) if (stack.type === ITEM_TYPE.SOUL_JADE) stack.num = 9;
  });
  const jades = allJades().length;
  await game.open(SMELT);
  game.server.trouble.late = 2;
  // The second round starts while the first answer is still out. One jade fewer at the end shows
  // that the first was not melted twice.
  for (let i = 0; i < 2; i++)
    for (const target of [`${SMELT}.m_list_ItemInfo.0`, `${SMELT}.m_btnSmelt`, 'SoulJadeSmeltRebackModule.m_btnYes'])
      await game.tap(target, 0.2);
  await game.run(5);
  expect(allJades()).toHaveLength(jades - 1);
});

test('a hero whose level falls hands back the jades of the slots that close', async () => {
  const game = await PlayedGame.as('veteran');
  const jades = allJades();
  // Changed directly on the server's player, so the client learns of it later, through the game's
  // own messages. At level 25 two jades stay on.
  findHero(game.player, ZHAN)!.level = 25;
  await openHub(game, BELL);
  await game.until('the jades to return', () => hero(ZHAN).exquisiteList.length === 2);
  expect(allJades()).toEqual(jades);
});
