/*
 * Plays the idle income of the travel feature through the real client screens against a test
 * server. Each test prepares a veteran player in the callback of PlayedGame.as or changes the
 * server's state directly, then opens popups by name, taps them and compares the shown texts with
 * what the player owns on the server. Time passes only as the tests ask, through the clock, skip
 * or run, so the amounts can be exact. The cases run from claims and the greeting in town to quick
 * hang-ups, privilege cards and special items, and end with an hour of the idle scene.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { levelOf, setLevel, setRoadNode } from '#server/base/character';
import { privilegeGifts } from '#server/base/privileges';
import { setAmount } from '#server/base/wallet';
import { idle } from '#server/features/travel/idle';
import { vip } from '#server/features/vip';
import type { SceneNode } from '#src/engine';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import { Motion, type UiComponent } from '#src/uikit';
import type { CompBtnExt } from '#src/game/widgets/components/CompBtnExt';
import { dropTreasures } from '#test/dropTreasures';
import { PlayedGame } from '#test/playedGame';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { Platform } from '#src/game/platform/Platform';
import { FuncIsOpenConst } from '#src/game/platform/PlatformConst';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';

const MAIN = 'TravelMainViewModule';
const CHEST = `${MAIN}.m_traveHangUp.m_rewardBtn`;
const { RECHARGE_CARD } = mbagConst;
const HOUR = 3600;
/** From here a minute pays 100 铜币 and 60 侠客经验. */
const NODE = 19;
const HOURLY_STONE = 3061001;
const { PROFIT_NPC, CHAT_NPC, BATTLE_NPC, PET_PLAYER } = mtravelConst.MONSTER_NAME;

/**
 * Counts the node itself and everything below it, so a node without children gives 1.
 */
const countNodes = (node: SceneNode): number => node.children.reduce((sum, child) => sum + countNodes(child), 1);

// The veteran starts with 20 minutes of income, so 8 hours away make 500 minutes, shown as 08:20,
// and pay 500 * 100 = 50000 copper and 500 * 60 = 30000 experience. The 30 hours stop at the limit
// of 720 minutes. VIP 3 raises copper to 110 a minute and leaves experience alone.
test.each([
  { away: 8, vipLevel: 0, time: '08:20', copper: 500 * 100, exp: 500 * 60 },
  { away: 30, vipLevel: 0, time: '12:00', copper: 720 * 100, exp: 720 * 60 },
  { away: 8, vipLevel: 3, time: '08:20', copper: 500 * 110, exp: 500 * 60 },
])('$away hours away at VIP $vipLevel pay what the popup says', async ({ away, vipLevel, time, copper, exp }) => {
  const game = await PlayedGame.as('veteran', player => {
    // Treasures add to the rates, so they have to go for the round figures of the table to hold.
    dropTreasures(player);
    vip.of(player).level = vipLevel;
    setRoadNode(player, NODE);
    player.game.clock.forward(away * HOUR);
  });
  const wallet = () => [ITEM_ID.SILVER, ITEM_ID.KNIGHT_EXP].map(id => game.player.count(id));
  await game.open(MAIN);
  await game.tap(CHEST, 1);
  // Checks hours and minutes only; the seconds after the last colon are left open.
  expect(game.texts('TraveRewardModule.m_timeLabel')[0]).toContain(`：${time}:`);
  expect(game.texts('TraveRewardModule.m_list')).toEqual(expect.arrayContaining([String(copper), String(exp)]));
  const [copperBefore, expBefore] = wallet();
  await game.tap('TraveRewardModule.m_rewardBtn');
  expect(wallet()).toEqual([copperBefore! + copper, expBefore! + exp]);
  // The popup's time is in milliseconds. Dividing the experience by its rate of 60 gives the
  // minutes back: 30000 / 60 = 500, hence 30000000.
  expect(game.data.CompHangupRewardModule).toMatchObject({ sunTime: (exp / 60) * 60_000 });
  // The claim has to start the count anew, so hardly any time may be left on the client.
  expect(TravelLogic.instance.getTimestampDisparity()).toBeLessThan(60);
});

// Five minutes are too short for an offer and an hour is enough, at VIP 0 as well as at higher
// levels.
test.each([
  { vipLevel: 0, minutes: 5, isOffered: false },
  { vipLevel: 0, minutes: 60, isOffered: true },
  { vipLevel: 1, minutes: 60, isOffered: true },
  { vipLevel: 12, minutes: 600, isOffered: true },
])('after $minutes minutes away at VIP $vipLevel the town offers the income: $isOffered', async row => {
  const game = await PlayedGame.as('veteran', player => {
    vip.of(player).level = row.vipLevel;
    idle.of(player).since = player.game.clock.now() - row.minutes * 60_000;
  });
  // The offer counts as made when the tip's entry exists in the game's data, whatever its value.
  expect('TravelHangUpRwTip' in game.data).toBe(row.isOffered);
});

test('who comes back after a moment is not greeted as if he had been away', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // An hour back is long enough for the first login to bring the offer, as the table above
    // shows.
    idle.of(player).since = player.game.clock.now() - 3_600_000;
  });
  await game.skip(60);
  // Removes what the first login left behind, so that only the reconnect could bring the entry
  // back.
  delete game.data.TravelHangUpRwTip;
  await game.reconnect();
  await game.arrive();
  expect(game.data).not.toHaveProperty('TravelHangUpRwTip');
});

// Treasures are kept here, so the rates lie above the plain ones of the node. The popup's totals
// must equal its own rates times the 500 minutes that have come in, for example 500 * 118 = 59000.
test('the popup names the rates of the income, with what treasures add, and counts down to no level after the last', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setLevel(player, 60);
    setRoadNode(player, NODE);
    player.game.clock.forward(8 * HOUR);
  });
  await game.open('TraveRewardModule');
  await game.run(1);
  const rates = [1, 2, 3].map(n => parseInt(game.texts(`TraveRewardModule.m_reward${n}.m_lab`)[0]!));
  expect(rates[2]).toBe(118);
  expect(game.texts('TraveRewardModule.m_list')).toEqual(expect.arrayContaining(rates.map(rate => String(500 * rate))));
  // Level 60 is the last one, so there is no next level to count down to.
  expect(game.find('TraveRewardModule.m_remainingLabel').visible).toBe(false);
});

// Runs once with a prompt line and once with a late one, since the countdown must agree with the
// server in both cases.
test.each([0, 2.5])('the countdown ends when a claim brings the next level, on a line %s s late', async late => {
  const game = await PlayedGame.as('veteran', player => {
    setLevel(player, 20);
    setAmount(player, ITEM_ID.POPULARITY, 16_000);
    setRoadNode(player, NODE);
  });
  await game.run(4.5 * 60); // the list of the last login is old by now
  game.server.trouble.late = late;
  await game.open('TraveRewardModule');
  await game.run(3);
  const [hours, minutes, seconds] = game.texts('TraveRewardModule.m_remainingLabel')[0]!.match(/\d+/g)!.map(Number);
  // A label of 01:20:30, for instance, gives (60 + 20 + 1) * 60 + 30 = 4890 seconds.
  await game.skip((hours! * 60 + minutes! + 1) * 60 + seconds!); // the minute in which it ends still has to pass
  await game.tap('TraveRewardModule.m_rewardBtn', 3);
  expect(levelOf(game.player)).toBe(21);
  // Less than two minutes' worth may remain after the level is paid, which shows that the
  // countdown did not end much too late.
  expect(game.player.count(ITEM_ID.POPULARITY)).toBeLessThan(2 * TravelLogic.instance.getIdleRates()![0]!.num);
});

// The server has to carry the unfinished part of an hour over from claim to claim. The claims come
// at 20, 45, 70, 95 and 120 minutes in total, which hold 0, 0, 1, 1 and 2 full hours. The gains
// are running totals, because the count before is taken only once.
test('collecting before the hour is full loses nothing of its hourly reward', async () => {
  const game = await PlayedGame.as('veteran');
  const stones = () => game.player.count(HOURLY_STONE);
  const before = stones();
  const gains = [];
  // 20 minutes have come in at the start.
  for (const minutes of [0, 25, 25, 25, 25]) {
    await game.skip(minutes * 60);
    await game.open('TraveRewardModule');
    await game.run(0.5);
    await game.tap('TraveRewardModule.m_rewardBtn');
    await game.arrive();
    gains.push(stones() - before);
  }
  expect(gains).toEqual([0, 0, 1, 1, 2]);
});

test('quick hang-ups are free once, then cost more each time, and return the next day', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setRoadNode(player, NODE);
    privilegeGifts.of(player).until[3] = player.game.clock.now() + 30 * 86_400_000;
  });
  dropTreasures(game.player);
  const paid: number[] = [];
  const copper = game.player.count(ITEM_ID.SILVER);
  // The first quick hang-up has a button of its own because it is free; the other four go through
  // the pay button.
  for (const button of ['m_speedUpBtn', 'm_payBtn', 'm_payBtn', 'm_payBtn', 'm_payBtn']) {
    const before = game.player.count(ITEM_ID.INGOT);
    await game.open('SpeedUpModule');
    await game.run(2); // taps that go on would be asked about each price
    await game.tap(`SpeedUpModule.m_view.${button}`);
    // The price is pushed after the tap, so a length of 1 means the second round. Only that one
    // asks for confirmation; the later ones pay straight away.
    if (paid.length === 1) await game.tap('确定'); // the first that costs something
    paid.push(before - game.player.count(ITEM_ID.INGOT));
    await game.arrive();
  }
  expect(paid).toEqual([0, 50, 80, 120, 200]);
  // Each of the five pays 120 minutes at 110 copper, 66000 in all.
  expect(game.player.count(ITEM_ID.SILVER) - copper).toBe(5 * 120 * 110);

  await game.open(MAIN);
  const dot = () => game.find<CompBtnExt>(`${MAIN}.m_traveBottonView.m_speedUpBtn`).m_redState.selectedPage;
  expect(dot()).toBe('no');
  await game.open('SpeedUpModule');
  expect(game.texts('SpeedUpModule')).toContain('获取更多');
  // The popup stays open from here on, so the texts below must change in place: first when this
  // push arrives, then when the next day brings the free one back.
  game.player.push(PacketID.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO, {
    privilegeGiftInfos: [{ privilegeId: 5, status: 2 }],
  });
  await game.run(0.5);
  expect(game.texts('SpeedUpModule')).toContain('冷却中');
  await game.skip(24 * HOUR);
  expect(game.texts('SpeedUpModule')).toContain('免费加速');
  expect(dot()).toBe('yes');
});

test('the privilege cards of both popups can be bought, and serve at once', async () => {
  const game = await PlayedGame.as('veteran', player => {
    setRoadNode(player, NODE);
    // Uses up the recharge cards, so that the purchase cannot be paid with them.
    player.spend([{ itemId: RECHARGE_CARD, num: player.count(RECHARGE_CARD) }]);
  });
  dropTreasures(game.player);
  // With this switch the test server delivers an order without a shop in between.
  const isOpen = vi.spyOn(Platform, 'checkFuncIsOpen').mockImplementation(id => id === FuncIsOpenConst.H5_LOGIN);
  // Restores the platform switch even when the test fails, so that it does not leak into the tests
  // after it.
  onTestFinished(() => isOpen.mockRestore());
  const buy = async (popup: string) => {
    await game.open(popup);
    await game.tap(`${popup}.m_privilegeItem.m_rechargeBtn`);
    await game.tap('ActivityAlertModule.m_btnYes', 2);
    // A card that is owned no longer shows its buy button.
    expect(game.find(`${popup}.m_privilegeItem.m_rechargeBtn`).onStage).toBe(false);
  };
  await buy('SpeedUpModule');
  expect(game.texts('SpeedUpModule.m_view.m_numLabel')).toEqual(['7']);
  await game.arrive();
  await buy('TraveRewardModule');
  // The 20 minutes of the start at 10 a minute make 200, without reopening the popup.
  expect(game.texts('TraveRewardModule.m_list.0')).toContain(String(20 * 10));
});

test('two more quick hang-ups, bought on the screen to which 获取更多 leads, can be used at once', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // Five is the number after which the popup offers 获取更多 instead of another hang-up.
    idle.of(player).speedUps = 5;
    player.spend([{ itemId: RECHARGE_CARD, num: player.count(RECHARGE_CARD) }]);
  });
  const isOpen = vi.spyOn(Platform, 'checkFuncIsOpen').mockImplementation(id => id === FuncIsOpenConst.H5_LOGIN);
  onTestFinished(() => isOpen.mockRestore());
  await game.open('SpeedUpModule');
  await game.tap('获取更多', 1);
  await game.tap('ActivityPrivilegeGiftModule.m_activityList.3.m_rechargeBtn');
  await game.tap('ActivityAlertModule.m_btnYes', 2);
  await game.arrive();
  await game.open('SpeedUpModule');
  // Two more are available, and the price stays at the 200 of the fifth.
  expect(game.texts('SpeedUpModule.m_view')).toEqual(expect.arrayContaining(['2', '200加速']));
});

test('a quick hang-up that the server refuses offers one more, once a day', async () => {
  const game = await PlayedGame.as('veteran');
  // Sets the count on the server alone and sends the request without the popup, so the client does
  // not stop it first. The refusal raises the alert, and the tap on yes sends the purchase.
  const refusedAndBought = async (speedUps: number) => {
    idle.of(game.player).speedUps = speedUps;
    mtravelProto.setOptSpeedUp();
    await game.run(1);
    await game.tap('AlertModule.m_btnYes', 1);
  };
  await refusedAndBought(5);
  expect(TravelLogic.instance.hangUpInfo).toMatchObject({ speedNumber: 1, costNum: 200 });
  await game.arrive();
  // The sixth is the one just bought. It is used up, and a second purchase on the same day fails.
  await refusedAndBought(6);
  expect(game.texts('AlertModule')).toContain('购买失败');
});

test('a pet fetches a special item, and the income stays', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await game.tap(`${MAIN}.m_traveHangUp.m_prop1`);
  await game.tap('SpecialEventModule.m_items.0');
  // One special item remains on the server after the pet has fetched the other.
  expect(idle.of(game.player).specials).toHaveLength(1);
  expect(game.find(`${MAIN}.m_traveHangUp.m_prop1`).visible).toBe(false);
  expect(game.screens).toContain('PropModule');
  expect(TravelLogic.instance.hangUpInfo!.HangUpList[0]!.itemList).not.toEqual([]);
});

test('an hour of the idle scene grows nothing, and covered it stands still', async () => {
  const game = await PlayedGame.as('veteran', player => setRoadNode(player, 8));
  const screen = await game.open(MAIN);
  const layer = game.find<UiComponent>(`${MAIN}.m_playerView`);
  const hero = () => TravelLogic.instance.selfPlayerModel!.node;
  // Looks the events up anew at each call, since they come and go while the scene runs.
  const events = () => layer.children.filter(({ name }) => [PROFIT_NPC, CHAT_NPC, BATTLE_NPC].includes(name));
  expect(layer.children.filter(({ name }) => name === PET_PLAYER)).toHaveLength(1);

  /** The most that is alive at once in ten minutes, and how many events the player got through. */
  const watch = async () => {
    const most = { nodes: 0, motions: 0 };
    // Holds the nodes themselves, so an event seen in several samples counts once.
    const seen = new Set();
    for (let second = 0; second < 600; second += 2) {
      await game.run(2);
      most.nodes = Math.max(most.nodes, countNodes(screen.node));
      most.motions = Math.max(most.motions, Motion.count);
      for (const event of events()) seen.add(event);
      expect(events().length).toBeLessThanOrEqual(4);
      expect(hero().y).toBeLessThanOrEqual(1010);
    }
    return { ...most, events: seen.size };
  };
  const first = await watch();
  // With the first and the last watch these four make six times ten minutes, the hour of the
  // title. Comparing only the two ends lets counts vary in between but shows a steady growth.
  for (let round = 0; round < 4; round++) await watch();
  const last = await watch();
  expect(last.events).toBeGreaterThan(15);
  // Allows a tenth more nodes and, below, up to five more motions, since the number alive depends
  // on the moment.
  expect(last.nodes).toBeLessThan(first.nodes * 1.1);
  expect(last.motions).toBeLessThan(first.motions + 6);

  await game.tap('偶遇', 2);
  // Taken once the other screen covers the scene. After 20 more seconds the hero must still stand
  // there, and the events must be gone.
  const place = [hero().x, hero().y];
  await game.run(20);
  expect(screen.onStage).toBe(false);
  expect([events(), [hero().x, hero().y]]).toEqual([[], place]);
});
