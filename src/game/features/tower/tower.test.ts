/*
 * Plays the towers from end to end: a client with real screens is tapped by caption or path, while
 * the tests arrange and read the player on the server side directly. They cover climbing,
 * sweeping, side panels, open days, gifts and the refusals of the server. Many depend on timing,
 * so they delay answers, skip days or let time run to see that nothing more happens. The helpers
 * at the top set a floor, open a tower and find the row of a floor on the screen.
 */
import { expect, test } from 'vitest';
import { standings } from '#server/base/boards';
import { heroesOf, refreshHeroes } from '#server/base/heroes';
import { saveTeams, strongestTeams } from '#server/base/lineups';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { PROGRESS, progressOf } from '#server/core/progress';
import { climbOf, reachFloor } from '#server/features/tower';
import { vip } from '#server/features/vip';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { AHIEVEMENT_TYPE } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { CompLockBtnExt } from '#src/game/widgets/components/CompLockBtnExt';
import type { TowerListItemGui } from '#src/gen/gui/Tower';
import type { UiList } from '#src/uikit';
import { knowSpeeds } from '#test/fights/battleScenes';
import { closeTop, skipToResult } from '#test/fights/ladders';
import { PlayedGame } from '#test/playedGame';
import { touchPoint } from '#test/touch';
import { mtowerConst, SUB_TOWERS } from '#src/game/features/tower/TowerConst';
import { TowerLogic } from '#src/game/features/tower/TowerLogic';
import { mtowerProto } from '#src/game/features/tower/TowerProto';

const { MAIN, DRAGON, TIGER } = mtowerConst.TOWER_ID;
const FLOORS = 'TowerUIModule';
const AUTO_NEXT_VIP = 4;
const DAY = 86_400;

/**
 * Returns a function for arranging the player: main tower at this floor, with the claimed stages
 * replaced by the list given, so by default none is taken.
 */
const at =
  (floor: number, claimed: number[] = []) =>
  (player: Player) => {
    reachFloor(player, MAIN, floor);
    climbOf(player, MAIN).claimed = claimed;
  };

/**
 * Opens a tower directly, without the way through the main scene. Without an arrangement the
 * player is the plain veteran.
 */
async function inTower(arrange?: (player: Player) => void, towerId: number = MAIN): Promise<PlayedGame> {
  const game = await PlayedGame.as('veteran', arrange);
  await game.open(FLOORS, { towerId });
  return game;
}

const list = (game: PlayedGame) => game.find<UiList<TowerListItemGui>>(`${FLOORS}.m_listTier`);
/**
 * A row counts only if it is on page 'yes' and carries the floor's caption. A floor without such a
 * row gives undefined, in spite of the assertion at the end.
 */
const rowOf = (game: PlayedGame, floor: number) =>
  (list(game).children as TowerListItemGui[]).find(
    row => row.m_ctxState.selectedPage === 'yes' && row.m_lblTier.text === `第${floor}层`,
  )!;

test('auto-next climbs ten floors and more, until a defeat stops it', async () => {
  const start = 18;
  const game = await PlayedGame.as('veteran', player => {
    at(start)(player);
    vip.of(player).level = AUTO_NEXT_VIP;
  });
  // The progress before the climb is kept, because the checks below count only the fights added to
  // it.
  const fights = progressOf(game.player, PROGRESS.TOWER_FIGHTS);
  await game.tap('MainSceneModule.m_bg.m_layer3.m_btnSwordTomb');
  await game.tap('TowerMainModule.m_mainTower');
  knowSpeeds();
  await game.tap('挑战');
  await game.tap('开战');
  // The player stands on 18, so the fight is for 19, and the title holds the number with the
  // font's sign for a floor.
  expect(game.texts('TowerFightInfoModule')).toEqual([`${start + 1}c`]);
  expect(await skipToResult(game)).toBe(true);
  await game.tap('BattleWinModule.m_win.m_btnCheckNext');
  expect(muser.myData.localStorage!.getItem(`auto_${MAIN}`)).toBe('1');

  // No tap from here on.
  while (await skipToResult(game));
  const { floor } = climbOf(game.player, MAIN);
  expect(floor - start).toBeGreaterThanOrEqual(10);
  // Each floor won is one fight, and the defeat that ends the climb is one more. From 18 to 28
  // that makes 10 wins and 11 fights.
  expect(progressOf(game.player, PROGRESS.TOWER_FIGHTS)).toBe(fights + floor - start + 1);
  // Time passes after the defeat, and the unchanged count shows that no further fight was begun.
  await game.run(10);
  expect(progressOf(game.player, PROGRESS.TOWER_FIGHTS)).toBe(fights + floor - start + 1);

  await closeTop(game);
  expect(game.screens).not.toContain('TowerFightInfoModule');
  expect(touchPoint(rowOf(game, floor + 1).m_btnChallenge)).toBeTruthy();
  expect(standings(game.player.game, 202).find(({ id }) => id === game.player.id)?.score).toBe(floor);
  // Both the setting and its being kept for each tower apart have to survive a new connection: on
  // for the main tower, off for the other.
  await game.reconnect();
  expect([MAIN, DRAGON].map(id => TowerLogic.instance.isAutoNext(id))).toEqual([true, false]);
});

test('whoever opens the shop during the climb is not called back by the next fight', async () => {
  const game = await inTower(at(22));
  // Auto-next is switched on, so after the win a next fight is on its way when the shop is opened.
  TowerLogic.instance.autoNextChange(MAIN, true);
  await game.tap('挑战');
  await game.tap('开战');
  expect(await skipToResult(game)).toBe(true);
  await game.until('the floors show again', () => !game.screens.includes('BattleModule'));
  // The pause after the tap gives a pending fight time to start; the shop must still be the top
  // screen afterwards.
  await game.tap(`${FLOORS}.m_btnShop`, 3);
  expect(game.screens.at(-1)).toBe('StoreMainModule');
});

test('near the top the next floor stays in view, and after the last nothing starts', async () => {
  const game = await inTower(player => {
    for (const hero of heroesOf(player)) hero.level = 150;
    refreshHeroes(player);
    reachFloor(player, DRAGON, 14);
  }, DRAGON);
  const offersNext = () => !!touchPoint(game.find('BattleWinModule.m_win.m_btnNext'));
  for (let floor = 15; floor <= 20; floor++) {
    expect(touchPoint(rowOf(game, floor).m_btnChallenge), `floor ${floor}`).toBeTruthy();
    // Auto-next stays off up to floor 19, so that each fight is started by hand, and is on for
    // floor 20, where it must find nothing to go on to.
    TowerLogic.instance.autoNextChange(DRAGON, floor === 20);
    await game.tap(rowOf(game, floor).m_btnChallenge);
    await game.tap('开战');
    expect(await skipToResult(game)).toBe(true);
    expect(offersNext(), `floor ${floor}`).toBe(floor < 20);
    if (floor < 20) await closeTop(game);
  }
  // The wait lets the climb after floor 20 run out: it ends in the toast about the top, not in a
  // battle.
  await game.run(6);
  expect(game.toasts).toContain('到顶了，上面只剩星星');
  expect(game.screens).not.toContain('BattleModule');
});

test('sweeps are free, then bought, then used up until the next day', async () => {
  const game = await inTower(player => setAmount(player, ITEM_ID.INGOT, 70));
  const offer = () => rowOf(game, 12).m_wipeState.selectedPage;
  const sweep = async (caption: string) => {
    await game.tap(caption);
    if (game.screens.includes('AlertPropCostModule')) await game.tap('确定'); // the first that costs something
    await game.shown('PropModule');
    await closeTop(game);
  };
  // Two free sweeps and two at 30 take the 70 ingots down to 10. The fifth tap below cannot be
  // paid, so the offer, the 10 ingots and the one bought sweep left stay as they are.
  for (const caption of ['免费扫荡', '免费扫荡', '30 扫荡', '30 扫荡']) await sweep(caption);
  await game.tap('30 扫荡');
  expect([offer(), game.player.count(ITEM_ID.INGOT), TowerLogic.instance.getBuyWipeLeft(MAIN)]).toEqual([
    'buyWipe',
    10,
    1,
  ]);
  await closeTop(game);
  // Exactly the price of the last sweep. After it the count is five in all: two free and three
  // bought.
  setAmount(game.player, ITEM_ID.INGOT, 30);
  await game.run(0.5);
  await sweep('30 扫荡');
  expect(offer()).toBe('wipeMax');
  expect(progressOf(game.player, PROGRESS.TOWER_SWEEPS)).toBe(5);
  await game.skip(DAY);
  await game.run(2);
  expect(offer()).toBe('freeWipe');
});

test('sweeps high up in a side tower still bring the keepsakes of each of its factions', async () => {
  const game = await PlayedGame.as('veteran', player => reachFloor(player, DRAGON, 20));
  const keepsakes = [3020025, 3020026, 3020027, 3020028];
  const before = keepsakes.map(id => game.player.count(id));
  for (let i = 0; i < 20; i++) {
    // The day's count is set back before each request, so that the daily limit does not stop the
    // twenty sweeps.
    climbOf(game.player, DRAGON).sweepsToday = 0;
    mtowerProto.towerMopupReq(DRAGON);
    await game.run(0.1);
  }
  // Collects the keepsakes whose number has not changed; an empty list means that each of them
  // dropped at least once.
  expect(keepsakes.filter((id, i) => game.player.count(id) === before[i])).toEqual([]);
});

test.each([
  [FLOORS, { towerId: MAIN }, '免费扫荡', PacketID.WS_MSG_TOWER_MOPUP],
  ['KnightTrialChallengeModule', { trialId: 100902 }, '免费扫荡', PacketID.WS_MSG_KNIGHTTRIAL_MOPUP],
])('in %s a double tap sweeps once', async (screen, data, caption, packet) => {
  const game = await PlayedGame.as('veteran');
  await game.open(screen, data);
  game.server.trouble.late = 0.3;
  // The first pause of 0.05 is shorter than the delay of 0.3, so the second tap comes before the
  // first answer. The pause of 1 then leaves room for a second request to show up.
  for (const pause of [0.05, 1]) await game.tap(caption, pause);
  expect(game.timesSent(packet)).toBe(1);
});

test('after a one-key challenge the list follows to the new floor', async () => {
  const game = await inTower(at(0));
  // One request climbs from floor 0 to 10, so the list has to be placed anew for the row of floor
  // 11 to be within reach.
  await game.tap('一键挑战');
  await closeTop(game);
  expect(climbOf(game.player, MAIN).floor).toBe(10);
  expect(touchPoint(rowOf(game, 11).m_btnChallenge)).toBeTruthy();
  expect(game.texts(`${FLOORS}.m_nextInfo`)).toContain('可领取');
});

test('a side panel opens on its answer, and only when it was asked for', async () => {
  const game = await inTower(at(22, [5]));
  const panels = () => game.screens.filter(name => /^Tower(Gift|Tier|PeriodRew)Module/.test(name));
  // Both requests are sent without a tap, so their answers find no flag and may not open a panel.
  mtowerProto.towerAllInfoReq();
  mtowerProto.towerPassRecordInfoReq(MAIN, 22);
  await game.run(1);
  expect(panels()).toEqual([]);

  // With no pause after the tap the answer is not there yet, and the panel has to wait for it.
  await game.tap(`${FLOORS}.m_nextInfo`, 0);
  expect(panels()).toEqual([]);
  await game.shown('TowerPeriodRewModule');
  const firstRow = () => game.texts('TowerPeriodRewModule.m_listItem.0.m_lblTier');
  // Stage 5 is already taken and sorted to the end, so 10 is the first that can be claimed. After
  // that claim 15 moves up.
  expect(firstRow()).toEqual(['通关第10层']);
  await game.tap('TowerPeriodRewModule.m_listItem.0.m_btnGet');
  await closeTop(game);
  expect(firstRow()).toEqual(['通关第15层']);
  await game.tap('一键领取');
  await closeTop(game);
  expect(climbOf(game.player, MAIN).claimed).toEqual([5, 10, 15, 20]);
  expect(game.find('TowerPeriodRewModule.m_btnOneKeyRew').visible).toBe(false);
  await closeTop(game);
  expect(game.texts(`${FLOORS}.m_nextInfo.m_fntNum`)).toEqual(['3']);

  // The panel was opened and closed before, so this also shows that its flag does not outlast it.
  mtowerProto.towerPeriodRewInfoReq(MAIN);
  await game.run(1);
  expect(panels()).toEqual([]);
});

test("a bot's clear record is replayed", async () => {
  const game = await inTower();
  await game.tap(rowOf(game, 12).m_btnInfo);
  const [name] = game.texts('TowerTierModule.m_listInfo.0.m_lblName');
  await game.tap('TowerTierModule.m_listInfo.0.m_btnData');
  await game.tap('BattleRecordModule.m_btnPlay', 1);
  expect(BattleLogic.instance).toMatchObject({ isRecord: true, isFightIng: true, missionId: 5000141 });
  // The list shows at most six characters of a name, so the full name from the fight is cut to the
  // same length.
  expect(BattleLogic.instance.fightInfo!.nameA.slice(0, 6)).toBe(name);
  expect(BattleLogic.instance.isBattleWin()).toBe(true);
  BattleLogic.instance.setSkip(true);
  await game.until('the replay is over', () => !game.screens.includes('BattleModule'));
  expect(game.screens).toContain('TowerTierModule');
});

test('sub-towers open by the day, and their progress reward needs all four', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('TowerMainModule');
  expect(game.texts('TowerMainModule.m_subTower1')).toContain('每周二、六、日开门');
  await game.tap('TowerMainModule.m_subTower1');
  expect(game.toasts).toContain('暂未开放！！！');
  // The first tap takes the reward that is ready. The bar then stands at 0/4 for the next stage,
  // and the second tap gets only the toast.
  await game.tap('TowerMainModule.m_rew');
  await closeTop(game);
  expect(game.texts('TowerMainModule.m_compProgress')).toEqual(['0/4']);
  await game.tap('TowerMainModule.m_rew');
  expect(game.toasts).toContain('还有塔没爬到，奖励先替你收着');
});

test('what a tower answers after the player has left it changes the five towers', async () => {
  const game = await PlayedGame.as('veteran', at(7, [5]));
  await game.open('TowerMainModule');
  await game.tap('TowerMainModule.m_mainTower');
  // The delay is long enough for the player to be back among the five towers before the answer
  // comes. The entry still says 7 floors at first and must change by itself later.
  game.server.trouble.late = 2.5;
  await game.tap('一键挑战', 0);
  await game.tap((game.find(FLOORS).parent as CompUIBase).btnBack!);
  expect(game.texts('TowerMainModule.m_mainTower')).toContain('已过7层');
  await game.run(3);
  expect(game.texts('TowerMainModule.m_mainTower')).toContain(`已过${climbOf(game.player, MAIN).floor}层`);
});

test('a sub-tower tells what is left of its ten floors a day, and starts no fight after the last', async () => {
  // Nine of the ten wins are used, so the one-key challenge gets a single floor. The count goes
  // from 1 to 0, the button turns grey, and a tap on it gives the toast instead of a battle.
  const game = await inTower(player => void (climbOf(player, DRAGON).winsToday = 9), DRAGON);
  const next = () => rowOf(game, climbOf(game.player, DRAGON).floor + 1);
  const offer = () => [next().m_lblTimes.text, next().m_btnChallenge.m_isAsh.selectedPage];
  expect(offer()).toEqual(['今天还能打1层', 'no']);
  await game.tap('一键挑战');
  await closeTop(game);
  expect(offer()).toEqual(['今天还能打0层', 'yes']);
  await game.tap('挑战');
  expect(game.toasts).toContain('一天最多打10层，下回开门再来');
  expect(game.screens).not.toContain('BattleModule');
});

test("a floor's name goes with its fight, though the next one begins over the result", async () => {
  const game = await inTower(at(12));
  await game.tap('挑战');
  await game.tap('开战');
  await skipToResult(game);
  // Another feature's fight is begun while the tower's result is still open, so the title must
  // have gone with its own fight and may not hang over the new one.
  await game.open('CombatMainModule');
  await game.tap('CombatMainModule.m_listPlayers.0.m_btnGo', 2);
  await game.tap('开战');
  await skipToResult(game);
  expect(mmodule.getManager().getModule('TowerFightInfoModule')?.isShow()).toBe(false);
});

test('a fight refused at closing time leaves a way back, and the closed tower offers no other', async () => {
  const game = await inTower(undefined, DRAGON);
  await game.tap('挑战');
  // The day passes between choosing the floor and starting the fight. The client let the player in
  // while the tower was open, so it is the server that refuses.
  await game.skip(DAY);
  await game.tap('开战', 2);
  expect(game.toasts).toContain('龙首塔今天不开门');
  await game.tap((game.find('BattleModule').parent as CompUIBase).btnBack!, 1);
  expect(game.screens.at(-1)).toBe(FLOORS);
  expect(game.screens).not.toContain('TowerFightInfoModule');
  // Floor 7 would offer a sweep and floor 8 a fight; in the closed tower both offer nothing.
  expect([7, 8].map(floor => rowOf(game, floor).m_wipeState.selectedPage)).toEqual(['no', 'no']);
});

test.each([
  ['TowerMainModule', AHIEVEMENT_TYPE.TOWER],
  ['KnightTrialMainModule', AHIEVEMENT_TYPE.KNIGHT_TRIAL],
] as const)('%s leads to its achievements, and its dot goes out once they are taken', async (screen, type) => {
  const game = await PlayedGame.as('veteran');
  await game.open(screen);
  const button = game.find<CompLockBtnExt>(`${screen}.m_btnAchievement`);
  expect(button.m_redState.selectedPage).toBe('yes');
  await game.tap(button);
  expect(game.data.AchievementModule).toMatchObject({ achievementType: type });
  // Takes rewards for as long as the dot asks for it, so the test needs no fixed number of them.
  // The paid list further down is emptied in the same way.
  while (AchievementLogic.instance.isShowAchieventDot(type)) {
    await game.tap('AchievementModule.m_rewardList.0.m_receiveBtn');
    await closeTop(game);
  }
  await game.tap('AchievementModule.m_payBtn');
  while (AchievementLogic.instance.isShowAchieventGiftDot(type)) {
    await game.tap('AchievementModule.m_payList.0.m_payBtn');
    await closeTop(game);
  }
  expect(button.m_redState.selectedPage).toBe('no');
});

test('a gift is bought once', async () => {
  const game = await inTower();
  const before = game.player.count(ITEM_ID.INGOT);
  // The tower screen hides this button at each update, so the test shows it by hand to get to the
  // panel.
  game.find(`${FLOORS}.m_btnGift`).visible = true;
  await game.tap(`${FLOORS}.m_btnGift`);
  await game.tap('购买');
  await closeTop(game);
  expect(game.player.count(ITEM_ID.INGOT)).toBe(before - 98);
  // One buy caption is left, for another gift; the bought row no longer carries it.
  expect(game.texts('TowerGiftModule').filter(text => text === '购买')).toHaveLength(1);
});

test('the server refuses what the towers do not allow', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other', 'veteran');
  // Each helper returns a function without running it, as toThrow has to make the call itself. The
  // requests go straight to the server, past the checks of the client.
  const fight = (towerId: number, currLayer: number) => () =>
    other.ask(PacketID.WS_MSG_TOWER_FIGHT, { towerId, currLayer });
  const claim = (currLayer: number) => () =>
    other.ask(PacketID.WS_MSG_TOWER_GET_PERIOD_REW, { towerId: MAIN, currLayer, status: 0 });
  const buy = (id: number) => () => other.ask(PacketID.WS_MSG_TOWER_GIFT_BUY, { id });
  const progress = (id: number) => () => other.ask(PacketID.WS_MSG_TOWER_SUB_PROGRESS_REW_GET, { id });
  expect(fight(7, 1)).toThrow('没有这座塔');
  // The player stands on floor 12, so only 13 would do: 12 is already won and 14 leaves one out.
  for (const floor of [12, 14]) expect(fight(MAIN, floor)).toThrow('一层一层');
  expect(fight(TIGER, 6)).toThrow('不开门');
  saveTeams(other.player, FORMATION_FID.TOWER, strongestTeams(other.player, 1), DRAGON);
  expect(fight(DRAGON, 8)).toThrow('排一队侠客');
  // Ten wins are the limit of the day, so the same request now fails for that reason and no longer
  // for the missing team.
  climbOf(other.player, DRAGON).winsToday = 10;
  expect(fight(DRAGON, 8)).toThrow('用完了');
  for (const floor of [5, 11, 15]) expect(claim(floor)).toThrow('没有可领');
  // The first purchase goes through; it is needed for the refusal of the second.
  buy(5)();
  expect(buy(5)).toThrow('买过');
  expect(buy(15)).toThrow('还没爬到');
  expect(progress(10)).toThrow('没有可领');
  // One sub-tower at floor 4 is enough to hold back the reward for stage 5, which all four have to
  // reach.
  reachFloor(other.player, SUB_TOWERS[3], 4);
  expect(progress(5)).toThrow('还有塔');
  expect(() =>
    other.ask(PacketID.WS_MSG_TOWER_PASS_RECORD_ID_INFO, { towerId: MAIN, layerId: 3, recordId: 9 }),
  ).toThrow('没有这条');
});
