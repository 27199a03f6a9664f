/*
 * Plays the cloud dungeon through the real client against a game server that the tests can reach
 * into. A test arranges the player's run on the server, taps its way through the screens, then
 * compares what is shown, what CloudSpaceLogic holds and what the server has counted. Many cases
 * delay the server's answers through `trouble.late`, which has to be set before the request it
 * should hold up. The helpers at the top open the floor, turn positions into element paths and
 * play one fight to its end.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { standings } from '#server/base/boards';
import { setLevel, setRoadNode } from '#server/base/character';
import { heroesOf } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { startCycle } from '#server/features/cloudspace/index';
import { duel } from '#server/features/cloudspace/duels';
import { beat, enterFloor, setTopFloor } from '#server/features/cloudspace/floors';
import { cloud, DRUM, POISON, SALVE } from '#server/features/cloudspace/run';
import { mailbox } from '#server/features/mail';
import { mload, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import type { RewardPopupData } from '#src/game/features/reward/RewardConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { PropToastEntry } from '#src/game/shell/toasts/PropToastLogic';
import type { CloudSpaceMainUIGui, CloudSpaceMapItemGui } from '#src/gen/gui/CloudSpace';
import type { UiList } from '#src/uikit';
import { knowSpeeds } from '#test/fights/battleScenes';
import { enfeeble } from '#test/fights/enfeeble';
import { closeTop } from '#test/fights/ladders';
import { PlayedGame } from '#test/playedGame';
import { topScreen } from '#test/story';
import { CloudSpaceCfg } from '#src/game/features/cloudspace/CloudSpaceCfg';
import { mcloudSpaceConst } from '#src/game/features/cloudspace/CloudSpaceConst';
import { CloudSpaceLogic } from '#src/game/features/cloudspace/CloudSpaceLogic';
import { mcloudSpaceProto } from '#src/game/features/cloudspace/CloudSpaceProto';

const { AFFAIR_ID, GRID_STATE } = mcloudSpaceConst;
const FLOOR = 'CloudSpaceMainModule';
const PREPARE = 'CloudSpacePreBModule';
const DOOR = 'MainSceneModule.m_bg.m_layer2.m_btnCloudSpace';
const DAY = 86_400;

/**
 * A function, so that the singleton is read once a game runs and not while the tests load.
 */
const logic = () => CloudSpaceLogic.instance;
/**
 * One page name per cell, in list order, row after row. A standing guard shows 'monster', while
 * the boss has pages of its own, so counts of 'monster' leave him out.
 */
const pages = (game: PlayedGame): string[] =>
  game.find<UiList>(`${FLOOR}.m_mapList`).children.map(cell => (cell as CloudSpaceMapItemGui).m_state.selectedPage);

/**
 * Worked out at each call because the grid belongs to the current floor's mode and may change on
 * the way up. It needs the record to have arrived.
 */
function layout() {
  const floor = CloudSpaceCfg.getSingledoutFloorCfgByFloor(logic().cloudSpaceAllData!.curFloor)!;
  return CloudSpaceCfg.getSingledoutModeCfgById(floor.Mode)!;
}
/**
 * Rows and columns count from 1, children of the list from 0. On a grid of 5 columns [2, 3]
 * becomes (2 - 1) * 5 + 3 - 1 = 7.
 */
const cellAt = ([row, column]: readonly number[]): string =>
  `${FLOOR}.m_mapList.${(row! - 1) * layout().Floor[1]! + column! - 1}`;
/**
 * `Axis1` lists the guards' cells by slot. A slot past its end falls back to `Axis2`, the cell of
 * the boss, which is how slot 4 reaches him.
 */
const monsterAt = (slot: number): string => `${cellAt(layout().Axis1[slot] ?? layout().Axis2)}.m_monster`;

/**
 * `arrange` shapes the player before the door is tapped. After a bare startCycle there is no
 * roster yet, so the door leads to the roster panel instead of the floor.
 */
async function onFloor(arrange?: (player: Player) => void): Promise<PlayedGame> {
  const game = await PlayedGame.as('veteran', arrange);
  knowSpeeds();
  await game.tap(DOOR);
  return game;
}

async function fight(game: PlayedGame, slot: number): Promise<void> {
  await game.tap(monsterAt(slot));
  await game.tap(`${PREPARE}.m_compBtn`);
  // There is a replay to skip only if one was started. With fights set not to be replayed, the
  // floor returns by itself.
  if (BattleLogic.instance.isFightIng) BattleLogic.instance.setSkip(true);
  await game.until('the floor shows again', () => topScreen(game) === FLOOR);
  // Leaves the floor a moment to take in the result before the caller looks.
  await game.run(1);
}

/** The item of the last floating line about a gain. */
const told = (game: PlayedGame) => (game.data.PropToasttModule as PropToastEntry).itemData?.itemId;

test('three floors, from the roster on, with every kind of event', async () => {
  // The new cycle has no roster, and with a top floor of 0 there is nothing to sweep, so the floor
  // itself ends up on top and not the window of swept rewards.
  const game = await onFloor(player => {
    startCycle(player);
    setTopFloor(player, 0);
  });
  const run = cloud.of(game.player);
  // Going up with nobody chosen must be refused with a message; the same button works once the
  // roster is filled.
  await game.tap('上云');
  expect(game.toasts).toContain('请上阵侠客');
  await game.tap('一键上阵');
  await game.tap('上云');
  expect(topScreen(game)).toBe(FLOOR);

  const met = new Set<number>();
  for (const floor of [1, 2, 3]) {
    expect(game.texts(`${FLOOR}.m_mainTitle`)).toEqual([`第${floor}层`]);
    expect(pages(game)).toContain('bossClose');
    // The guards in slots 0 to 3 have to fall first, since the boss in slot 4 stays closed until
    // then.
    for (const slot of [0, 1, 2, 3, 4]) await fight(game, slot);
    await game.run(2);
    for (const cell of run.foes.flatMap(foe => foe.cells)) {
      met.add(cell.eventId);
      // Buffs, potions and poisons were granted when the cell was revealed. What is still
      // unclaimed needs a tap: wheels, boxes and the trader.
      if (cell.state !== GRID_STATE.UNRECEVIE) continue;
      // Undoes gridIdOf: cell 23 is row 2, column 3.
      await game.tap(`${cellAt([Math.floor(cell.id / 10), cell.id % 10])}.m_eventItem`);
      if (cell.eventId === AFFAIR_ID.TRADER) expect(topScreen(game)).toBe('CloudSpaceDisShopModule');
      if (cell.eventId === AFFAIR_ID.TURNTABLE) {
        await game.tap('CloudSpaceTurntableModule.m_roratyBtn');
        if (floor > 1) await game.tap('CloudSpaceTurntableModule.m_roratyBtn');
        await game.shown('PropModule');
      }
      // Whatever the event has opened would cover the next cell.
      if (topScreen(game) !== FLOOR) await closeTop(game);
    }
    expect(new Set(pages(game))).toEqual(new Set(['open', 'bossOpen']));
    expect(game.texts(`${FLOOR}.m_healthPotionNum`)).toEqual([`X${game.player.count(SALVE)}`]);
    await game.tap(`${FLOOR}.m_nextDoor`);
    // One lies on every third floor.
    if (floor === 2) await game.until('the drum', () => told(game) === DRUM);
  }
  // The nine kinds of event must all have turned up within three floors; other ids in `met` do no
  // harm.
  expect([...met]).toEqual(expect.arrayContaining(Object.values(AFFAIR_ID)));
  // Keys that look like integers are listed in ascending order, so the expected order doesn't
  // depend on which buff came first.
  expect(Object.keys(logic().cloudSpaceAllData!.buff)).toEqual(['532', '541', '551']);
  expect(logic().getLocalSetByKey('SET_QUICK_FIGHT')).toBe(true);
  // The score is the floor reached, not the last one beaten: leaving floor 3 has brought the
  // player to floor 4.
  expect(standings(game.server, 209)).toContainEqual({ id: game.player.id, score: 4 });

  await game.tap(`${FLOOR}.m_rewardPreViewBtn`);
  await game.tap('一键领取');
  // Three floors of five monsters make 15 kills, which reach tasks 1 and 2 but not 3. With both
  // claimed the button has nothing left to offer.
  expect(logic().cloudSpaceAllData!.gotList).toEqual([1, 2]);
  expect(game.find('CloudSpaceRewardModule.m_btnGetAll').touchable).toBe(false);
});

test('on a slow line the floor replaces a roster panel that was opened again', async () => {
  const game = await onFloor(startCycle);
  await game.tap('一键上阵');
  // The delay starts after the roster is filled. The door can then be tapped while the answer is
  // still on its way, which opens the panel a second time; onChooseRoleUpdate has to hide it
  // again.
  game.server.trouble.late = 2;
  await game.tap('上云');
  await game.tap(DOOR);
  expect(topScreen(game)).toBe('CloudSpaceSelRoleModule');
  await game.shown(FLOOR);
  expect(game.screens).not.toContain('CloudSpaceSelRoleModule');
});

test('whoever went elsewhere before the answer finds the floor behind the door', async () => {
  const game = await onFloor(startCycle);
  await game.tap('一键上阵');
  game.server.trouble.late = 2;
  await game.tap('上云');
  await game.open('BagMainModule');
  // With the bag in front, the floor isn't opened by the answer. The rewards are shown on the spot
  // and the full record is requested, so the door later finds a run in progress.
  await game.shown('PropModule');
  await closeTop(game);
  await game.tap((mmodule.getManager().getTopModule() as CompUIBase).btnBack!);
  await game.tap(DOOR);
  expect(topScreen(game)).toBe(FLOOR);
});

test('a newcomer is let in after the eighteenth node, and meets a first guard within reach', async () => {
  // Builds the weakest player who should get in: node 19 means that the eighteenth is done. It
  // doesn't use onFloor because that starts as the veteran.
  const game = await PlayedGame.as('newcomer', player => {
    setLevel(player, 22);
    setRoadNode(player, 19);
    for (const hero of heroesOf(player)) hero.level = 19;
  });
  knowSpeeds();
  await game.tap(DOOR);
  await game.tap('一键上阵');
  await game.tap('上云');
  // The newcomer has to confirm an alert here, which the veteran's tests don't meet.
  await game.tap('AlertModule.m_btnYes');
  expect(topScreen(game)).toBe(FLOOR);
  expect(game.find(`${FLOOR}.m_fastFightting`).visible).toBe(false);
  await fight(game, 0);
  expect(logic().kills).toBe(1);
  expect(standings(game.server, 209)).toContainEqual({ id: game.player.id, score: 1 });
});

test("the leaderboard's dot goes out with its last reward", async () => {
  const game = await onFloor();
  const dot = () => game.find<CloudSpaceMainUIGui['m_rankBtn']>(`${FLOOR}.m_rankBtn`).m_redState.selectedPage;
  expect(dot()).toBe('yes');
  // Sent directly, without opening the leaderboard. The empty list names no single reward and
  // claims what is open, so one request is enough to put the dot out.
  GameProxy.sendMessage(PacketID.WS_MSG_RANK_PROGRESS_REW, { rankId: 209, progressIds: [] });
  await game.run(1);
  expect(dot()).toBe('no');
});

test('a reconnect in mid-floor finds cells, wounds and buffs as they were', async () => {
  const game = await onFloor();
  await fight(game, 3);
  await game.run(2);
  // Makes sure there is a wound to preserve; with an unhurt hero the comparison below would prove
  // nothing about hp.
  expect(logic().roster[0]!.hp).toBeLessThan(logic().roster[0]!.hpMax);
  // Taken as a string because the record is changed in place. An object kept from before could
  // change along with it and would then match anything.
  const state = () => {
    const { roleList, monsterList, buff, itemList } = logic().cloudSpaceAllData!;
    return JSON.stringify([pages(game), roleList, monsterList, buff, itemList]);
  };
  const before = state();
  expect(pages(game)).toContain('open');
  await game.reconnect();
  // The pages are read from the floor's list, so the floor has to be open again before the second
  // snapshot.
  await game.tap(DOOR);
  expect(state()).toBe(before);
});

test('a fallen roster can do nothing until the reset, which sweeps the lower floors', async () => {
  // Leaves two heroes, so that two lost fights bring down the whole roster.
  const game = await onFloor(player => void cloud.of(player).roster.splice(2));
  enfeeble(game.server);
  await fight(game, 1);
  expect(game.toasts).toContain('战斗失败!!');
  // The first hero has fallen and resetBatKnight has moved on to the next living one. After the
  // second defeat findIndex meets nobody and gives -1.
  expect(logic().batKnightIndex).toBe(1);
  // The salve is for the living, and the first hero was ticked.
  await game.tap(`${FLOOR}.m_healthPotionBtn`);
  const canHeal = () => game.find('CloudSpaceReviveModule.m_btnOk').touchable;
  expect(canHeal()).toBe(false);
  await game.tap('CloudSpaceReviveModule.m_myRole.1');
  expect(canHeal()).toBe(true);
  await closeTop(game);
  await fight(game, 1);
  expect(logic().batKnightIndex).toBe(-1);
  await game.run(3);
  const allFallen = '侠客都倒下了。有药下药，没药等云散';
  expect(game.texts(FLOOR)).toContain(allFallen);
  await game.tap(monsterAt(1));
  expect(game.toasts).toContain('未选择侠客');
  await game.tap('快速战斗', 3);
  expect(game.toasts).toContain(allFallen);

  // Seven days bring the next cycle, which ends the run and takes the floor off the screen.
  await game.skip(7 * DAY);
  await game.arrive();
  expect(game.screens).not.toContain(FLOOR);
  // Whoever is sent to the floor now is asked for a roster.
  mmodule.showGuiModule(FLOOR);
  await game.tap('一键上阵');
  // A short delay makes the gap visible between the reward window and the record it needs: its
  // floor text is empty at first and filled half a second later.
  game.server.trouble.late = 0.3;
  await game.tap('上云');
  expect(game.texts('CloudSpaceSDRewModule.m_ms').join()).toBe('');
  await game.run(0.5);
  game.server.trouble.late = 0;
  expect(game.texts('CloudSpaceSDRewModule.m_ms')).toEqual(['扫荡层数:3层']);
  await closeTop(game);
  await game.tap('快速战斗');
  await closeTop(game);
  expect(pages(game)).toContain('bossOpen');
  // Three swept floors of five monsters give 15 kills, and the quick fight adds the five of this
  // floor.
  expect(logic().kills).toBe(20);
  await game.tap(`${FLOOR}.m_deadlyPoisonBtn`);
  // Nobody is left standing, so the poison has no target.
  expect(game.find('CloudSpaceUsePoisonModule.m_btnOk').touchable).toBe(false);
});

test('salve, poison and purchases are paid and counted', async () => {
  const game = await onFloor();
  const { player } = game;
  // Counted beforehand, because the veteran's stock is set elsewhere and the checks below compare
  // differences.
  const [salves, poisons, drums, ingots] = [SALVE, POISON, DRUM, ITEM_ID.INGOT].map(id => player.count(id));
  await game.tap(`${FLOOR}.m_healthPotionBtn`);
  await game.tap('CloudSpaceReviveModule.m_myRole.0');
  await game.tap('敷药');
  // The first hero is unhurt: the client answers with a message, and the salve is kept for the
  // second hero.
  expect(game.toasts).toEqual(['这位侠客没有受伤']);
  await game.tap('CloudSpaceReviveModule.m_myRole.1');
  await game.tap('敷药');
  expect(logic().roster[1]!.hp / logic().roster[1]!.hpMax).toBeCloseTo(0.95);
  expect(game.texts('CloudSpaceReviveModule.m_txtRemain')).toEqual(['9']);
  await game.tap('取消');

  await game.tap(`${FLOOR}.m_deadlyPoisonBtn`);
  await game.tap('CloudSpaceUsePoisonModule.m_btnBuy');
  // One step up from the slider's start makes it two poisons. One is used below, which leaves a
  // net gain of one.
  await game.tap('CloudSpaceBuyPoisonModule.m_sliderView.m_btnAdd');
  await game.tap('CloudSpaceBuyPoisonModule.m_btnBuy');
  await closeTop(game);
  expect(game.texts('CloudSpaceBuyPoisonModule.m_sliderView')).toEqual(['2/3']);
  await closeTop(game);
  await game.tap('CloudSpaceUsePoisonModule.m_btnOk');
  await game.run(1);
  // 1 stands for fallen. The first guard was down when the test began and the fourth falls to the
  // poison; the two guards between them account for the two 'monster' pages.
  expect(logic().monsters.map(({ state }) => state)).toEqual([1, 0, 0, 1, 0]);
  expect(pages(game).filter(page => page === 'monster')).toHaveLength(2);

  await game.tap(`${FLOOR}.m_businessmanBtn`);
  await game.tap('确定');
  await closeTop(game);
  await game.tap(`${FLOOR}.m_spaceShopBtn`);
  expect(game.texts('CloudSpaceShopModule.m_compNum')).toEqual(['10']);
  // The price of the two poisons. It is checked before anything is bought in the shop, as that
  // could cost ingots as well.
  expect(player.count(ITEM_ID.INGOT)).toBe(ingots! - 100);
  await game.tap('CloudSpaceShopModule.m_list.0');
  await game.tap('购买');
  expect(cloud.of(player).shop.filter(entry => entry.buyTimes)).toHaveLength(1);
  // The poisoned guard's fall reveals his cells, and potions or poisons among them are granted at
  // once. They are added to the expected stock because their number varies.
  const found = (eventId: number) => cloud.of(player).foes[3]!.cells.filter(cell => cell.eventId === eventId).length;
  expect([SALVE, POISON, DRUM].map(id => logic().getItemCnt(id))).toEqual([
    salves! - 1 + found(AFFAIR_ID.POTION),
    poisons! + 1 + found(AFFAIR_ID.POISON),
    drums! - 1,
  ]);
});

test('a second tap on the salve spends none on another hero', async () => {
  // The first hero is hurt worst and the others slightly. If the panel moved on to another wounded
  // hero after the first salve, the second tap would heal him and spend one more.
  const game = await onFloor(player => cloud.of(player).roster.forEach((walker, i) => (walker.health = i ? 0.9 : 0.6)));
  const salves = game.player.count(SALVE);
  await game.tap(`${FLOOR}.m_healthPotionBtn`);
  for (let taps = 0; taps < 2; taps++) await game.tap('敷药');
  expect(game.player.count(SALVE)).toBe(salves - 1);
  expect(cloud.of(game.player).roster.map(({ health }) => health)).toEqual([1, 0.9, 0.9, 0.9, 0.9]);
});

test('what the trader has sold out stays sold out when the next goods are paid', async () => {
  const game = await onFloor(player => player.give([{ itemId: ITEM_ID.SILVER, num: 100_000 }]));
  vi.spyOn(game.player.random, 'shuffled').mockImplementation(rows => [...rows].reverse()); // salves, then a coat
  await game.tap(`${FLOOR}.m_businessmanBtn`);
  await game.tap('确定');
  // The stock still to be had of the trader's two goods, as the labels show it.
  const left = () => [1, 2].map(n => game.texts(`CloudSpaceDisShopModule.m_item${n}.m_currentLabel`)[0]);
  expect(left()).toEqual(['3', '1']);
  const coat = game.texts('CloudSpaceDisShopModule.m_item2');
  expect([coat.includes('7折'), coat.includes('初锻')]).toEqual([true, false]); // the badge would cover it
  // Buys up the first goods before the second. The reply to the last purchase is about the coat
  // alone and must not bring back the three salves.
  for (const item of [1, 1, 1, 2]) {
    await game.tap(`CloudSpaceDisShopModule.m_item${item}`);
    await game.tap('购买');
    await game.until('the reward', () => topScreen(game) === 'PropModule');
    await closeTop(game);
  }
  expect(left()).toEqual(['0', '0']);
});

test('who taps on while the trader is on his way is not asked for another drum', async () => {
  const game = await onFloor();
  game.server.trouble.late = 2.5;
  await game.tap(`${FLOOR}.m_businessmanBtn`);
  await game.tap('确定');
  // Tapped while the first call is unanswered. A second question about a drum would remain on the
  // screen after the shop closes, and the last check would find it there.
  await game.tap(`${FLOOR}.m_businessmanBtn`);
  await game.shown('CloudSpaceDisShopModule');
  await closeTop(game);
  expect(topScreen(game)).toBe(FLOOR);
});

test('the first poison counts where the record lists none, and a monster falls where its fall has no picture', async () => {
  const game = await onFloor(player => enterFloor(player, 1));
  const all = logic().cloudSpaceAllData!;
  // Takes the poison out of the client's record only. The reply is then fed in by hand, and
  // onBuyData has to add an entry since there is none to update.
  all.itemList = all.itemList.filter(({ itemId }) => itemId !== POISON);
  mcloudSpaceProto.onBuyShopResp({ id: POISON, num: 1, lastNum: 1 });
  expect([logic().getItemCnt(POISON), game.texts(`${FLOOR}.m_deadlyPoisonNum`)]).toEqual([1, ['X1']]);

  // The animation never finishes loading, as the stub doesn't call back. The fall must go through
  // regardless.
  const load = vi.spyOn(mload, 'loadSpine').mockImplementation(() => {});
  onTestFinished(() => load.mockRestore());
  mcloudSpaceProto.toUseItemForMonsterReq(POISON, 1, [logic().monsters[0]!.id]);
  await game.run(4);
  // A fresh floor has four guards; one was poisoned.
  expect(pages(game).filter(page => page === 'monster')).toHaveLength(3);
});

test('on a slow line no panel opens about a guard whom the quick fight has beaten', async () => {
  // The quick fight is on offer here on floor 1, well below the top floor of 5.
  const game = await onFloor(player => {
    setTopFloor(player, 5);
    enterFloor(player, 1);
  });
  game.server.trouble.late = 2.5;
  // 0.2 seconds are far less than the delay, so the guard is tapped while he still seems to stand.
  // The next tap then runs for 4 seconds, long enough for the answer to come in.
  await game.tap(`${FLOOR}.m_fastFightting`, 0.2);
  await game.tap(monsterAt(0), 4);
  expect([logic().isMonsterAllDied(), game.wanted.includes(PREPARE)]).toEqual([true, false]);
});

test('with both toggles guards fall at a tap and wheels spin unseen; the boss counts once', async () => {
  const game = await onFloor(player => enterFloor(player, 1));
  await game.tap(`${FLOOR}.m_autoReciveBtn`);
  await game.tap(`${FLOOR}.m_quickFightMonsterBtn`);
  // With the toggle on, a tap is the whole fight for a guard: no panel opens and there is nothing
  // to confirm.
  for (const slot of [0, 1, 2, 3]) await game.tap(monsterAt(slot));
  await game.run(6);
  expect(logic().isOnlyBoss()).toBe(true);
  const wheel = Object.values(logic().cloudSpaceGridMap).find(grid => grid.eventId === AFFAIR_ID.TURNTABLE);
  // The state alone shows that the server spun the wheel, as no cell has been tapped.
  expect(wheel!.state).toBe(GRID_STATE.RECEVIE);
  let ends = 0;
  // Listens from here on, after the guards, so that the count is about the boss alone. He still
  // goes through the pre-battle panel.
  logic().addEvent(logic(), 'CLOUD_SPACE_BATTLE_END', () => ends++);
  await fight(game, 4);
  expect(ends).toBe(1);
  expect(pages(game)).toContain('bossOpen');
});

test.each([
  ['on', 'event'],
  ['off', 'open'],
])('a wheel follows what the server did with it, though the toggle goes %s before it shows', async (to, page) => {
  const game = await onFloor(player => {
    enterFloor(player, 1);
    // Puts a wheel into the first guard's first cell, so the test doesn't depend on what the floor
    // happened to hold.
    cloud.of(player).foes[0]!.cells[0]!.eventId = AFFAIR_ID.TURNTABLE;
  });
  const toggle = `${FLOOR}.m_autoReciveBtn`;
  // For 'off' the toggle is switched on first, and the server spins the wheel as the guard falls.
  // For 'on' it is still off at that moment and the wheel stays unspun.
  if (to === 'off') await game.tap(toggle);
  const [foe] = cloud.of(game.player).foes;
  const { id } = foe!.cells[0]!;
  const cell = cellAt([Math.floor(id / 10), id % 10]);
  mcloudSpaceProto.toUseItemForMonsterReq(POISON, 1, [foe!.id]);
  // Flips the toggle after the poison was sent but before the cell is shown. The page has to
  // follow the state in the server's answer, not the toggle.
  await game.tap(toggle, 5);
  expect(game.find<CloudSpaceMapItemGui>(cell).m_state.selectedPage).toBe(page);
  if (to === 'off') return;
  // The wheel left unspun can still be tapped, and is spun then.
  await game.tap(`${cell}.m_eventItem`, 1);
  expect(foe!.cells[0]!.state).toBe(GRID_STATE.RECEVIE);
});

test.each([true, false])('a wheel that is tapped just before the toggle is spun as it was asked (%s)', async byHand => {
  const game = await onFloor(player => {
    enterFloor(player, 3);
    // All the monsters are beaten, so the wheel lies open and can be requested right away.
    for (const foe of cloud.of(player).foes) beat(player, foe);
  });
  const toggle = `${FLOOR}.m_autoReciveBtn`;
  if (!byHand) await game.tap(toggle);
  const wheel = Object.values(logic().cloudSpaceGridMap).find(grid => grid.eventId === AFFAIR_ID.TURNTABLE)!;
  // Watches from here, after the arranging, so the first recorded call is the wheel's prize.
  const given = vi.spyOn(game.player, 'give');
  game.server.trouble.late = 1;
  mcloudSpaceProto.chooseGridEvtReq(wheel.id);
  // Flips the toggle while the answer is out. The panel may appear only if the wheel was asked for
  // by hand; otherwise a floating line tells the prize.
  await game.tap(toggle, 2);
  expect(game.screens.includes('CloudSpaceTurntableModule')).toBe(byHand);
  if (!byHand) expect(told(game)).toBe(given.mock.results[0]!.value[0].itemId);
});

test('what was left on a floor comes along on the way up, or by mail when the clouds part', async () => {
  const leaveBoxes = (player: Player) => {
    enterFloor(player, 3);
    const run = cloud.of(player);
    for (const foe of run.foes) Object.assign(foe, { health: 0, cells: [] });
    // One low box, one high box and the trader are unclaimed. The fourth cell is a low box already
    // taken, so a second low box in the totals would mean it was paid twice.
    run.foes[0]!.cells = [AFFAIR_ID.LOW_BOX, AFFAIR_ID.HIGH_BOX, AFFAIR_ID.TRADER, AFFAIR_ID.LOW_BOX].map(
      (eventId, i) => ({ id: 11 + i, state: i < 3 ? GRID_STATE.UNRECEVIE : GRID_STATE.RECEVIE, eventId }),
    );
    // With all six tasks claimed, no task reward can mix with the boxes' contents.
    run.claimed = [1, 2, 3, 4, 5, 6];
  };
  const game = await onFloor(leaveBoxes);
  // Keyed by item: if one item came in two entries, only the last amount would remain. The
  // comparison therefore also shows that both boxes were added up.
  const amounts = (goods: readonly { itemId: number; num: number }[]) =>
    Object.fromEntries(goods.map(one => [one.itemId, one.num]));
  const inBoth = { 3010001: 11_000, 3060002: 2, 3010002: 15, 3061002: 3 };
  const drums = game.player.count(DRUM);
  await game.tap(`${FLOOR}.m_nextDoor`);
  await game.shown('PropModule');
  expect(amounts((game.data.PropModule as RewardPopupData).list)).toEqual(inBoth);
  await closeTop(game);
  // The trader who wasn't visited is made good with a drum, hence one more than before. The letter
  // below carries the same drum.
  expect(['m_mainTitle', 'm_businessmanNum'].flatMap(name => game.texts(`${FLOOR}.${name}`))).toEqual([
    '第4层',
    `X${drums + 1}`,
  ]);

  // Sets the same floor up again, this time to be cut off by the new cycle instead of the stairs.
  // Exactly one letter is expected.
  leaveBoxes(game.player);
  await game.skip(7 * DAY);
  const letters = mailbox.of(game.player).letters.filter(one => one.sender === '云间客' && one.title === '没领的奖励');
  expect(letters.map(({ goods }) => amounts(goods))).toEqual([{ ...inBoth, [DRUM]: 1 }]);
});

test('on a slow line the prize of a wheel is told to a player who has left the floor', async () => {
  const game = await onFloor(player => {
    enterFloor(player, 3);
    for (const foe of cloud.of(player).foes.slice(0, 5)) beat(player, foe);
  });
  const given = vi.spyOn(game.player, 'give');
  // Here `told` is a spy that hides the helper of the same name.
  const told = vi.spyOn(logic(), 'showSpacePropTips');
  const wheel = Object.values(logic().cloudSpaceGridMap).find(grid => grid.eventId === AFFAIR_ID.TURNTABLE)!;
  game.server.trouble.late = 2.5;
  mcloudSpaceProto.chooseGridEvtReq(wheel.id);
  await game.run(0.5);
  // Leaves the floor half a second into a delay of 2.5 seconds. With the floor hidden,
  // onGetEvtReward must show the gain itself, and gainsOf must first turn the wheel's row into the
  // item that the server gave.
  mmodule.hideModule(FLOOR);
  await game.run(3);
  const [{ itemId, num }] = given.mock.results[0]!.value;
  expect(told.mock.calls).toEqual([[itemId, num]]);
});

test('a result that arrives after the pre-battle panel has closed is applied', async () => {
  const game = await onFloor();
  // Sends the fight without the panel, so no replay starts and the result is applied on arrival.
  // Of the four guards one was down already, which leaves two.
  mcloudSpaceProto.toDoBattleReq(logic().monsters[1]!.id, logic().roster[0]!.roleUId);
  await game.run(2);
  expect(pages(game).filter(page => page === 'monster')).toHaveLength(2);
});

test.each([
  { name: 'watched to its end', late: 0.3 },
  { name: 'watched to its end', late: 2.5 },
  { name: 'answered after the panel was closed', late: 2.5, closes: true },
  { name: 'cut by a new cycle', late: 0.3, resets: true },
])('a fight $name ($late s late) counts once, and its pay is shown', async ({ late, closes, resets }) => {
  const game = await onFloor(player => enterFloor(player, 1));
  const { kills } = logic();
  let ends = 0;
  logic().addEvent(logic(), 'CLOUD_SPACE_BATTLE_END', () => ends++);
  const gains = vi.spyOn(logic(), 'showSpacePropTips');
  // Read from the tables before the fight, to find this pay among whatever other gains are shown.
  const [pay] = logic().rewardsOf(logic().monsters[1]!.id);
  await game.tap(monsterAt(1));
  game.server.trouble.late = late;
  // Runs no time after the tap, so the panel can be closed while the answer is still out.
  await game.tap(`${PREPARE}.m_compBtn`, 0);
  if (closes) mmodule.hideModule(PREPARE);
  else {
    await game.until('the fight', () => BattleLogic.instance.isFightIng);
    if (resets) {
      // A new record during the replay clears the pending result. When the replay ends,
      // onBattleEnd finds no match and leaves the new cycle's counts at 0.
      startCycle(game.player);
      mcloudSpaceProto.toGetCloudSpaceAllDataReq();
    }
    await game.run(1);
    // While the fight is being watched, nothing may be applied or given away.
    expect(ends).toBe(0);
    BattleLogic.instance.setSkip(true);
  }
  await game.run(late + 1);
  expect([ends, logic().kills]).toEqual(resets ? [0, 0] : [1, kills + 1]);
  // The pay is shown as often as the fight was applied: once, or not at all after the reset.
  expect(gains.mock.calls.filter(([itemId, num]) => itemId === pay!.itemId && num === pay!.num)).toHaveLength(ends);
});

test('results out of turn are kept: one about another monster, and one that comes during a replay', async () => {
  const game = await onFloor(player => enterFloor(player, 3));
  const attack = (slot: number) =>
    mcloudSpaceProto.toDoBattleReq(logic().monsters[slot]!.id, logic().roster[0]!.roleUId);
  await game.tap(monsterAt(1));
  attack(0);
  await game.run(1);
  // The result about the first guard is applied, yet the panel that is open for the second stays.
  expect([topScreen(game), logic().monsters[0]!.state]).toEqual([PREPARE, 1]);

  await game.tap(`${PREPARE}.m_compBtn`);
  // Comes in while the second guard's fight is being replayed. onBattleRes applies the earlier
  // result first; the other way round, its lower kill count would overwrite the newer one.
  attack(2);
  await game.run(0.5);
  BattleLogic.instance.setSkip(true);
  await game.until('the floor shows again', () => topScreen(game) === FLOOR);
  expect(logic().cloudSpaceAllData!.killMonsterNum).toBe(cloud.of(game.player).guardsBeaten);
});

test('wounds carry into the next fight, and life steal mends them', async () => {
  const { player } = await PlayedGame.as('veteran');
  const run = cloud.of(player);
  const walker = run.roster[0]!;
  // Enters the floor anew each time, so both runs meet an unhurt boss. Health and buffs are set
  // after that and differ only in the steal.
  const afterFight = (steal: number) => {
    enterFloor(player, 1);
    [walker.health, run.buffs] = [0.5, { 541: steal }];
    const { hp, hpMax } = duel(player, walker, run.foes[4]!).info.processList![0]!.rolesA![0]!;
    // The fight's first step must start from half health, which shows that the wound was carried
    // in.
    expect(Number(hp) / Number(hpMax)).toBeCloseTo(0.5);
    return walker.health;
  };
  expect(afterFight(10_000)).toBeGreaterThan(afterFight(0));
});

// Floor 10 is the last one: the portal on 9 still offers a way up, on 10 it says that the top is
// reached.
test.each([
  [9, '更上一层'],
  [10, '已到云顶'],
])('with the boss of floor %i beaten, the portal says %s', async (floor, text) => {
  const game = await onFloor(player => {
    enterFloor(player, floor);
    for (const foe of cloud.of(player).foes) beat(player, foe);
  });
  expect(game.texts(`${FLOOR}.m_nextDoor`)).toEqual([text]);
});

test('the server refuses what no screen offers', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  const run = cloud.of(other.player);
  const { roleUId } = run.roster[0]!;
  // Each row is a packet, its fields and part of the expected refusal. They rely on how this run
  // stands: guard 61 has fallen, 62 is still up, and boss 65 is shielded by his guards.
  const refusals: [Parameters<typeof other.ask>[0], object, string][] = [
    [PacketID.WS_MSG_CLOUD_CHOOSE_ROLE, { roleUIdList: [roleUId] }, '已经上云'],
    [PacketID.WS_MSG_CLOUD_SPACE_FSTART, { monsterId: 65, roleUId }, '守卫都倒了'],
    [PacketID.WS_MSG_CLOUD_SPACE_FSTART, { monsterId: 61, roleUId }, '没有人守着'],
    [PacketID.WS_MSG_CLOUD_SPACE_FSTART, { monsterId: 62, roleUId: 'x' }, '不在云上'],
    [PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR, {}, '先打倒'],
    [PacketID.WS_MSG_CLOUD_CHOOSE_GRID, { gridId: 55 }, '没有东西'],
    [PacketID.WS_MSG_CLOUD_BUY, { id: 1, num: -1 }, '数目不对'],
    [PacketID.WS_MSG_CLOUD_BUY, { id: 1, num: 6 }, '货不够'],
    [PacketID.WS_MSG_CLOUD_BUY, { id: POISON, num: 6 }, '买不了'],
    [PacketID.WS_MSG_CLOUD_GET_REWARD, { id: 6 }, '没有可领'],
    [PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_SELF, { itemId: SALVE, itemNum: 1, roleIdList: [roleUId] }, '没有受伤'],
  ];
  // The async wrapper turns an error thrown at once by `ask` into a rejection, which `rejects`
  // needs.
  for (const [id, fields, text] of refusals) await expect(async () => other.ask(id, fields)).rejects.toThrow(text);
  // Done after the table, whose monster ids belong to the floor the run was on.
  enterFloor(other.player, 10);
  for (const foe of run.foes) beat(other.player, foe);
  await expect(async () => other.ask(PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR, {})).rejects.toThrow('云顶');
});

test('the secret space is dragged up and down, and stops at its ends', async () => {
  const game = await PlayedGame.as('veteran');
  await game.tap('MainSceneModule.m_bg.m_layer3.m_btnSecretSpace');
  const map = game.find('SecretSpaceMainModule.m_levelUI.m_content');
  // Drags further than the map can go. The 300 sideways must have no effect, and the 900 downwards
  // must stop at the map's end.
  await game.drag({ x: 200, y: 200 }, { x: 500, y: 1100 });
  await game.run(1);
  expect([map.x, map.y]).toEqual([0, map.height - game.find('SecretSpaceMainModule').height]);

  // A panel without a layout says so and leaves the way back free.
  mmodule.showGuiModule('SecretSpaceHireModule');
  await game.run(1);
  expect(game.takeFaults().join()).toContain('SecretSpaceHireModule open failed');
  expect(topScreen(game)).toBe('SecretSpaceMainModule');
  // From that end the map still has to follow a drag in the other direction.
  await game.drag({ x: 500, y: 1100 }, { x: 500, y: 900 });
  expect(map.y).toBeLessThan(map.height - game.find('SecretSpaceMainModule').height);
});
