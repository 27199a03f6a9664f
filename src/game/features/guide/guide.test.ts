/*
 * Plays the guides, their unlocks and the screens around them in a running game with its server at
 * hand. A test first prepares the player's record on the server, then acts through taps or
 * requests, waits for a tip, and compares screens, texts and the server's list of finished guides.
 * Changes made straight on the server's player are followed by a request such as the heartbeat,
 * after which the test waits for the game to show them. Most tests start from withGuides, which
 * leaves only the named guides undone.
 */
import { expect, test, vi } from 'vitest';
import { passPrologue, setLevel, setRoadNode } from '#server/base/character';
import { runTyped } from '#server/base/gm';
import { tables } from '#server/core/Tables';
import { guides } from '#server/features/guide';
import { mload, mmodule, mtrace } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import { mbattleConst } from '#src/game/features/battle/BattleConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mloginProto } from '#src/game/features/login/LoginProto';
import { WorldMazeLogic } from '#src/game/features/maze/WorldMazeLogic';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { PacketID } from '#src/game/net/PacketID';
import { Platform } from '#src/game/platform/Platform';
import { muser } from '#src/game/player/UserData';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { LeftBtnGui, LobbyMainUIGui } from '#src/gen/gui/Lobby';
import type { TravelGuideBtnGui } from '#src/gen/gui/Travel';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { revealConsole } from '#test/revealConsole';
import { middleOf, tapAt, textsOf, touchPoint } from '#test/touch';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { LogLogic } from '#src/game/features/guide/LogLogic';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';

const { GuideMainModule, MainSceneModule, MailModule } = ModuleName;
/**
 * These are guide ids. Steps have ids of their own: guide 11 runs through 1101, 1102 and 1103.
 */
const RECRUIT_GUIDE = 10;
const HERO_GUIDE = 11;
/**
 * Paths start with the module's name and go down through the names of the children.
 */
const HEROES = 'MainSceneModule.m_bottom.m_btnKnight';
const FIRST_FIGHT = {
  fightType: mbattleConst.FIGHT_TYPE.EVENT,
  fightMode: mbattleConst.FIGHT_MODE.EDITOR,
  missionId: 100102,
};

/** In the town with the road finished up to the node, and every guide done but these. */
async function withGuides(node: number, ...open: number[]): Promise<PlayedGame> {
  const game = await PlayedGame.guided(player => {
    passPrologue(player);
    setLevel(player, 30);
    // The number set is the node the player stands at, one past the last finished: withGuides(2)
    // puts the player at node 3.
    setRoadNode(player, node + 1);
    // Replaces the whole list, so nothing from the prepared player's earlier state remains in it.
    guides.of(player).done = tables
      .rows('functionguide')
      .flatMap(row => (open.includes(row.GuideID) ? [] : row.GuideID));
  });
  await game.shown(MainSceneModule);
  return game;
}

/**
 * The text must equal one of the overlay's texts in full; a part of it is not enough.
 */
const tip = (game: PlayedGame, text: string) =>
  game.until(
    `the tip "${text}"`,
    () => game.screens.includes(GuideMainModule) && game.texts(GuideMainModule).includes(text),
  );
/**
 * The wording comes from the tables, so a changed text needs no change in the tests.
 */
const stepText = (posId: number) => tables.row('guide_pos', 'NodeID', posId).Text;
/**
 * Asks the server's record, so it also proves that the game's report has arrived.
 */
const isDone = (game: PlayedGame, guideId: number) => guides.of(game.player).done.includes(guideId);

test('a node opens its function and its guide, which leads back to the town, blocks other taps and outlasts a cut line', async () => {
  const game = await withGuides(2, HERO_GUIDE);
  await game.arrive();
  await game.open(MailModule);
  // The player stood at 3, so this finishes node 3 while the mail screen covers the town.
  setRoadNode(game.player, 4);
  mloginProto.loginHeartBeatReq();
  await tip(game, '点此返回');
  // The function is open at once, although its guide still waits for the way back to the town.
  expect(UnlockLogic.instance.isUnlockByFunctionId(4006)).toBe(true);
  tapAt({ x: 60, y: 1270 });
  await tip(game, stepText(1101));
  // Null means that a touch there doesn't reach the button, as the overlay is in front.
  expect(touchPoint(game.find('MainSceneModule.m_btnStrate'))).toBeNull();

  game.server.cut(game.player);
  // The toast tells that the line is back. Only then does the same step count as having outlasted
  // the cut.
  await game.until('the cut', () => game.toasts.includes('重连成功'));
  await tip(game, stepText(1101));
  await game.tap(HEROES);
  await tip(game, stepText(1102));
  await game.tap('KnightModule.m_knight.m_list.0');
  await tip(game, stepText(1103));
  await game.tap('KnightDetailModule.m_btnUpgrade');
  // The last tap must close the overlay, end the guide in the logic and reach the server's record.
  expect([game.screens.includes(GuideMainModule), GuideLogic.instance.isShowGuide(), isDone(game, HERO_GUIDE)]).toEqual(
    [false, false, true],
  );
});

test('a new door in the town calls nobody back from the road, and is shown at the next visit', async () => {
  const game = await withGuides(5, 15);
  await game.arrive();
  await game.open(ModuleName.TravelMainViewModule);
  setRoadNode(game.player, 7);
  mloginProto.loginHeartBeatReq();
  // Leaves time for a call back to the town to appear, since its absence is what is tested.
  await game.run(6);
  // The full list of screens is compared, so an overlay on top would fail here, while the function
  // must be open already.
  expect([game.screens, UnlockLogic.instance.isUnlockByFunctionId(2005)]).toEqual([
    [ModuleName.TravelMainViewModule],
    true,
  ]);
  tapAt({ x: 60, y: 1270 });
  await tip(game, stepText(1501));
});

test('what has opened is announced over the town, and not while the town still loads', async () => {
  const game = await withGuides(1, RECRUIT_GUIDE);
  await game.arrive();
  await game.open(MailModule);
  setRoadNode(game.player, 3);
  mloginProto.loginHeartBeatReq();
  await tip(game, '点此返回');
  // Holds the loads back, so that the town stays unfinished for as long as the test wants.
  const held: (() => void)[] = [];
  // Taken before the spy is set; the held calls need the real function.
  const load = mload.getBundleElseLoad;
  const slow = vi
    .spyOn(mload, 'getBundleElseLoad')
    .mockImplementation((...args) => void held.push(() => load(...args)));
  // The town must be gone, or showing it again would need no load to hold back.
  mmodule.disposeModule(MainSceneModule);
  tapAt({ x: 60, y: 1270 });
  mmodule.showGuiModule(MainSceneModule);
  await game.run(3);
  // The town was asked for three seconds ago and can't have loaded, so nothing may be announced
  // yet.
  expect(game.texts(GuideMainModule)).toEqual([]);
  // Restored before the held loads are released, so that loads which follow from them aren't held
  // as well.
  slow.mockRestore();
  for (const go of held) go();
  await tip(game, '开启功能:招募');
  expect(game.find(`${GuideMainModule}.m_bg`).visible).toBe(true);
});

test('what opens along the road stands in the town as it does after the next login', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 6));
  // Gathers what the town shows in a plain object, so that two moments can be compared as a whole.
  const look = () => {
    const { m_bg, m_right } = game.find<LobbyMainUIGui>(MainSceneModule);
    return {
      dots: [m_bg.m_layer2.m_btnArena, m_bg.m_layer3.m_btnSwordTomb, m_bg.m_layer3.m_btnKnightTrial].map(
        door => door.m_redState.selectedPage,
      ),
      locks: (m_right.m_optionListRight.children as LeftBtnGui[]).map(entrance => entrance.m_isDefUnlock.selectedPage),
      canHunt: WorldMazeLogic.instance.isLowRed(),
    };
  };
  // Jumps from node 6 to 17 in one go, while the game is running.
  setRoadNode(game.player, 17);
  mtravelProto.affairInfoReq();
  await game.run(1);
  const live = look();
  // Without this, the comparison below would also pass if the dots were missing both times.
  expect(live.dots).toEqual(['yes', 'yes', 'yes']);
  await game.reconnect();
  // The second look is taken after the new login, the first one before it.
  expect(live).toEqual(look());
});

test('every guide that starts in the town reaches its door, in the order of their ids, and can be skipped', async () => {
  // Chosen from the table, so a guide added to the town is tested without a change here.
  const inTown = tables.rows('functionguide').filter(row => row.Panel === MainSceneModule);
  const game = await withGuides(17, ...inTown.map(row => row.GuideID));
  for (const { GuideID, Script } of inTown) {
    // Each guide's first step must come up after the one before was skipped; another guide in
    // between would keep this waiting.
    await tip(game, stepText(Script[0]!));
    const door = tables.row('guide_pos', 'NodeID', Script[0]!).layer.join('.');
    // The door's path goes along as the message, so a failure names the door.
    expect(touchPoint(game.find(`${MainSceneModule}.${door}`)), door).not.toBeNull();
    await game.tap('跳过');
    // Skipping at the first step finishes the whole guide, also on the server.
    expect(isDone(game, GuideID)).toBe(true);
  }
  expect(game.screens).not.toContain(GuideMainModule);
});

test('the door to the world opens before the next guide begins', async () => {
  const game = await withGuides(10, 16, 18);
  await tip(game, stepText(1601));
  await game.tap('MainSceneModule.m_bottom.m_btnWorld');
  // Both screens have to be closed before the tip of guide 18 is awaited.
  await game.dismiss(ModuleName.WorldMainModule, ModuleName.ActivityLoginModule);
  await tip(game, stepText(1801));
});

test.each([0, 2.5])(
  'all that several nodes at once have opened is shown, also after a cut line, on a line %s s late',
  async late => {
    // The order in which they are expected, which is not that of their ids: 19 comes before 18.
    const opened = [19, 18, 20, 21, 22];
    const game = await withGuides(9, ...opened);
    await game.arrive();
    // Set after the arrival, so that only what follows is delayed.
    game.server.trouble.late = late;
    game.player.push(PacketID.WS_MSG_GUIDE_UPDATE, { guideId: 19 }); // of a chapter's end that is not told yet
    runTyped(game.server, 'node 15');
    for (const guideId of opened) {
      const [posId] = tables.row('functionguide', 'GuideID', guideId).Script;
      await tip(game, stepText(posId!));
      // The line is cut at the third of five guides, so some are already done and others still
      // wait when it returns.
      if (guideId === 20) {
        game.server.cut(game.player);
        await game.until('the cut', () => game.toasts.includes('重连成功'));
        await tip(game, stepText(posId!));
      }
      await game.tap('跳过');
    }
    // The report of the last skip may still be under way for as long as the line is late.
    await game.run(late);
    // Compares the ids that are not done, so a failure shows which ones are missing.
    expect(opened.filter(guideId => !isDone(game, guideId))).toEqual([]);
  },
);

// Three ways to lose a target: it is still there but invisible, it lies outside the stage, or it
// has left the tree.
test.each([
  ['hidden', (game: PlayedGame) => (game.find(HEROES).visible = false)],
  ['off the stage', (game: PlayedGame) => (game.find(HEROES).x = 3000)],
  ['gone', (game: PlayedGame) => game.find(HEROES).removeFromParent()],
])('a target that is %s ends the guide', async (_, spoil) => {
  const game = await withGuides(3, HERO_GUIDE);
  // The step must be showing before its target is spoilt, since the test is about a guide already
  // under way.
  await tip(game, stepText(1101));
  spoil(game);
  await game.run(3);
  // The guide also counts as done on the server and doesn't stay open there.
  expect([game.screens.includes(GuideMainModule), isDone(game, HERO_GUIDE)]).toEqual([false, true]);
});

test('the overlay lets touches through while another screen covers the step, or the next screen does not open', async () => {
  const game = await withGuides(3, HERO_GUIDE);
  await tip(game, stepText(1101));
  await game.open(MailModule);
  await game.run(3);
  // The tap has to get through to the mail screen; the step comes back once the town is free
  // again.
  tapAt({ x: 60, y: 1270 });
  await tip(game, stepText(1101));
  // Refuses only the heroes' screen, so the tap on their button is accepted but nothing opens.
  mmodule.getManager().setCanShowHook(name => name !== ModuleName.KnightModule);
  await game.tap(HEROES);
  // With the next screen missing, the town's other buttons must be within reach again.
  expect(touchPoint(game.find('MainSceneModule.m_btnStrate'))).not.toBeNull();
});

test('the guide to passing power on ends with a tap beside its panel', async () => {
  const game = await withGuides(17, 27);
  for (const [posId, target] of [
    [2701, HEROES],
    [2702, 'KnightModule.m_knight.m_btnPassOn'],
  ] as const) {
    await tip(game, stepText(posId));
    await game.tap(target);
  }
  await tip(game, stepText(320));
  // This step has no target to tap; its end is a tap on the free area beside the panel.
  tapAt(middleOf(game.find(`${GuideMainModule}.m_emptyClosePos2`)));
  await game.run(1);
  expect([game.screens.at(-1), GuideLogic.instance.isShowGuide()]).toEqual([ModuleName.KnightModule, false]);
});

test('a mission whose guide has to wait still releases the battle screen, and is triggered once', async () => {
  await withGuides(1);
  const release = vi.fn();
  // The same mission is asked twice. Only the first call triggers the guide, but both must call
  // release, or the battle screen would stay held.
  const triggered = [1, 2].map(() => GuideLogic.instance.checkBattleGuide(100102, release));
  expect([triggered, release.mock.calls.length]).toEqual([[true, false], 2]);
});

test('a pointer closes on any tap and reports no guide', async () => {
  const game = await PlayedGame.as('veteran');
  const closeCallback = vi.fn();
  muiUtil.showGuideView({ nodeArray: [game.find(HEROES)], isTouchNext: true, curPosId: 905, closeCallback });
  await tip(game, stepText(905));
  // Emptied just before the tap, so that only what the tap sends is compared.
  game.sent.length = 0;
  // Away from the button pointed at, as any place should do.
  tapAt({ x: 375, y: 400 });
  expect([closeCallback.mock.calls.length, game.sent]).toEqual([1, []]);
});

test("functions' rewards wait on the road, and are claimed once", async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = game.player.count(ITEM_ID.INGOT);
  const door = 'TravelMainViewModule.m_guideBtn';
  // Finds the dot anew each time, so it tells the state at that moment.
  const isRed = () => game.find<TravelGuideBtnGui>(door).m_red.visible;
  await game.open(ModuleName.TravelMainViewModule);
  expect(isRed()).toBe(true);
  await game.tap(door);
  await game.tap('一键领取');
  // Only asks for more than before, as the sum depends on the tables.
  expect(game.player.count(ITEM_ID.INGOT)).toBeGreaterThan(ingots);
  // With the button off the stage and the dot gone, nothing is left to claim a second time.
  expect([game.find('GuidePreviewModule.m_receiveAllBtn').onStage, isRed()]).toEqual([false, false]);
});

test.each([
  ['the first journey', 3, () => mmodule.showGuiModule(ModuleName.TravelMainViewModule)],
  ['the first line-up', 4, () => BattleLogic.instance.doBattle(FIRST_FIGHT)],
] as const)('the guide of %s does not come again after the next login', async (_, guideId, start) => {
  const game = await withGuides(1);
  const isGuided = () => GuideLogic.instance.getCurGuideId() === guideId;
  // The same action is repeated after the new login, which is why the cases carry it as a
  // function.
  start();
  await game.until('the guide', isGuided);
  GuideLogic.instance.skipGuideSkip();
  game.server.cut(game.player);
  game.wanted.length = 0;
  await game.opens(MainSceneModule);
  start();
  // The guide could come with a delay, so its absence counts only after two seconds.
  await game.run(2);
  expect(isGuided()).toBe(false);
});

test('advice unfolds, hides what is locked, and starts anew at each opening', async () => {
  const game = await PlayedGame.as('newcomer');
  await game.open(ModuleName.StrateMainModule);
  await game.tap('StrateMainModule.m_list.1');
  const cards = game.find<UiList>('StrateMainModule.m_msList2').children;
  // The list holds cards for locked things too, but hidden.
  expect(cards.some(card => !card.visible)).toBe(true);
  await game.tap(cards[0]!);
  expect(game.texts('StrateMainModule.m_msList2.0').join()).toMatch(/前往.*解锁/);
  mmodule.hideModule(ModuleName.StrateMainModule);
  await game.run(0.5);
  await game.open(ModuleName.StrateMainModule);
  // Nothing has been tapped since the reopening, so the text must be there from the start.
  expect(game.texts(ModuleName.StrateMainModule)).toContain('半山小店');
});

test('recommended line-ups have their guards in the front row', () => {
  const guards = tables
    .rows('role')
    .filter(({ RoleLocation }) => RoleLocation === mknightConst.KNIGHT_LOCATION_ID.DEFENSE);
  // The first three places are the front row. Of a line-up of six, the last three are kept here.
  const behind = tables.rows('strategy_lineup').flatMap(({ Lineup }) => Lineup.slice(3));
  // Compares names, so a failure tells which guards stand behind.
  expect(guards.filter(({ RoleID }) => behind.includes(RoleID)).map(({ RoleName }) => RoleName)).toEqual([]);
});

test('advice offers no way to a guild shop without a guild', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 40));
  await game.open(ModuleName.StrateMainModule);
  await game.tap('StrateMainModule.m_list.1');
  const cards = game.find<UiList>('StrateMainModule.m_msList2').children;
  // The card's place in the list depends on the tables, so it is found by its text.
  const card = `StrateMainModule.m_msList2.${cards.findIndex(one => textsOf(one).includes('拳法散页'))}`;
  await game.tap(card);
  const lines = game.texts(card);
  // The line right after the shop's name tells how to get there. If the name were missing, indexOf
  // would give -1 and the first line would be compared instead.
  expect(lines[lines.indexOf('帮派铺') + 1]).toBe('未加入帮派');
});

test('the console needs its whole gesture, shows no secret, and leads to the GM screen', async () => {
  const lines: unknown[] = [];
  // Kept so that the spy can pass each entry on and the log still fills as usual.
  const { addData } = LogLogic.prototype;
  const spy = vi.spyOn(LogLogic.prototype, 'addData').mockImplementation(function (this: LogLogic, type, msg) {
    lines.push(...msg.filter(value => typeof value === 'string'));
    addData.call(this, type, msg);
  });
  const game = await PlayedGame.as('veteran');
  // Adds a second login to the recorded lines, where a token could show up.
  await game.reconnect();
  spy.mockRestore();
  const { token } = muser.myData.loginInfo;
  // Makes sure that much was logged; on an empty log the next check would pass without proving
  // anything.
  expect(lines.length).toBeGreaterThan(100);
  expect(lines.join()).not.toContain(token);

  const button = game.find('LogModule.m_groupBtns.m_btnLog');
  // A gesture cut short must not reveal the button.
  revealConsole([5, 3, 6, 4]);
  expect(button.onStage).toBe(false);
  revealConsole();
  const circular: Record<string, unknown> = { login: { token, password: 'hunter2' } };
  // The object contains itself, which a plain JSON.stringify would refuse with an error.
  circular.self = circular;
  mtrace.log('mine', circular);
  await game.tap(button, 1);
  // Catches the text instead of handing it to the device.
  const copy = vi.spyOn(Platform, 'copyText').mockImplementation(() => {});
  await game.hold('LogModule.m_groupBtns.m_btnClear');
  // What the screen shows and what is copied are held to the same rule.
  for (const text of [game.texts('LogModule').join(), copy.mock.calls[0]![0]]) {
    // Shows that the entry is there at all, so the check after it has something to look at.
    expect(text).toContain('mine');
    expect(text).not.toMatch(new RegExp(`${token}|hunter2`));
  }
  copy.mockRestore();

  await game.hold(button);
  await game.tap('发送');
  // With nothing typed, sending must lead to a hint.
  expect(game.toasts).toContain('请输入命令行和ID');
  game.type('GMModule.m_inputCMD', 'level 51');
  await game.tap('发送');
  // Read from the game's own player data, so the server's answer has come back.
  expect(muser.myData.attrInfo.level).toBe(51);
});

test("the road's guides lead through the idle reward, and to quick travel and meetings", async () => {
  const follow = async (game: PlayedGame, posId: number) => {
    const { Module, layer } = tables.row('guide_pos', 'NodeID', posId);
    // The target may be tapped only once its step is showing.
    await tip(game, stepText(posId));
    await game.tap([Module, ...layer].join('.'), 2);
  };
  // Each pair is the last finished node and the guide that is left open for it.
  for (const [node, guideId] of [
    [1, 3],
    [3, 12],
    [4, 13],
  ] as const) {
    const game = await withGuides(node, guideId);
    await game.arrive();
    await game.tap('MainSceneModule.m_bottom.m_btnPeople');
    for (const posId of tables.row('functionguide', 'GuideID', guideId).Script) {
      await follow(game, posId);
      // What the step has brought is closed, as a player would.
      if (posId === 33)
        for (const name of game.screens.slice(game.screens.indexOf(ModuleName.TravelMainViewModule) + 1))
          if (name !== GuideMainModule) mmodule.hideModule(name);
    }
    // Following the steps of the table to the end must finish the guide without a skip.
    expect(isDone(game, guideId)).toBe(true);
  }
});
