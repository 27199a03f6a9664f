/*
 * Plays the lobby against a running game server and checks what a player would notice: locked
 * doors, greetings, prompts, the scrolling town and the chat strip. One game and one character
 * serve all the tests, so they build on each other, and what one unlocks stays unlocked for the
 * next. Two records are emptied before each test: `game.wanted` holds the modules that were asked
 * for, `asked` the ids of the messages sent. Time passes through `game.run` and single engine
 * frames, which is why the seconds in the tests matter.
 */
import { afterAll, beforeAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { passPrologue } from '#server/base/character';
import { engine, type Touch } from '#src/engine';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import { LobbyLogic } from '#src/game/features/lobby/LobbyLogic';
import type { MainSceneModule } from '#src/game/features/lobby/screens/MainSceneModule';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { muser } from '#src/game/player/UserData';
import { PacketID } from '#src/game/net/PacketID';
import { GameProxy } from '#src/game/net/GameProxy';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { CompBtnChatItemExt } from '#src/game/widgets/components/CompBtnChatItemExt';
import type { ChatWinItemGui } from '#src/gen/gui/Chat';
import type { UiObject } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

let game: PlayedGame;
let asked: number[] = [];
/**
 * Kept so that the wrapper can forward to it and `afterAll` can put it back.
 */
const { sendMessage } = GameProxy;
beforeAll(async () => {
  game = await PlayedGame.start();
  passPrologue(game.server.createPlayer('lobby'));
  // Notes the id and still sends the message, so the server goes on answering. It is installed
  // before entering, while the character must already exist with the prologue behind it.
  GameProxy.sendMessage = ((id, ...fields) => {
    asked.push(id);
    sendMessage.call(GameProxy, id, ...fields);
  }) as typeof sendMessage;
  await game.enter('lobby');
  await game.shown(ModuleName.MainSceneModule);
  await game.until('all to have come', () => !mmodule.isModuleShow(ModuleName.LoadingMainModule));
});
afterAll(() => {
  GameProxy.sendMessage = sendMessage;
  game.close();
});
beforeEach(() => {
  // Emptied in place, because the array belongs to `game`; a new array would not be the one it
  // writes to.
  game.wanted.length = 0;
  asked = [];
});

const lobby = () => mmodule.getManager().getModule(ModuleName.MainSceneModule) as MainSceneModule;
/**
 * The requests sent when the lobby is opened anew, in this order, since the comparison is exact.
 */
const ARRIVAL = [
  PacketID.WS_MSG_JUNTO_OPENDINNER,
  PacketID.WS_MSG_GET_HANGUP_INFO,
  PacketID.WS_MSG_TOWER_ALL_INFO,
  PacketID.WS_MSG_WORLD_MAZE_LIST,
  PacketID.WS_MSG_UNIQUE_GETALLROOM,
  PacketID.WS_MSG_TREASURE_DETAIL,
];

test('a new player arrives without a fault, and can go where the story has led so far', async () => {
  expect(game.world.faults).toEqual([]);
  const { m_layer1: street, m_layer2: slope } = lobby().guiComp.m_bg;
  // Each door is read as a pair: unlocked by default, then red dot. Mail has both at first, the
  // other two neither.
  const doors = [street.m_btnMail, street.m_btnRecruit, slope.m_btnShu].map(door => [
    door.m_isDefUnlock.selectedPage,
    door.m_redState.selectedPage,
  ]);
  expect(doors).toEqual([
    ['yes', 'yes'],
    ['no', 'no'],
    ['no', 'no'],
  ]);
  expect(street.m_btnRecruit.alpha).toBe(1);
  expect([street.m_btnGM.visible, street.m_btnKORing.visible]).toEqual([muser.myData.isTest, false]);
  // An empty mail list must put out the red dot at once, without the lobby being shown again.
  MailLogic.instance.setMailListInfo([]);
  expect(street.m_btnMail.m_redState.selectedPage).toBe('no');

  await game.arrive();
  const tip = async (path: string) => {
    // The pause separates this tap from the one before, and the list is emptied after it so that
    // it holds just what the tap causes.
    await game.run(2);
    game.wanted.length = 0;
    game.world.tap(path);
    await game.run(0.1);
    return [
      (game.data.ToastModule as { msg?: string } | undefined)?.msg,
      ...game.wanted.filter(name => name !== ModuleName.ToastModule),
    ];
  };
  expect(await tip('MainSceneModule.m_bg.m_layer1.m_btnRecruit')).toEqual(['完成游历1-2解锁']);
  expect(await tip('MainSceneModule.m_bg.m_layer2.m_btnShu')).toEqual(['暂未开放！！！']);
});

test('coming back repeats the greetings, opening anew also the questions', async () => {
  const { m_btnTask } = lobby().guiComp;
  lobby().setBeFullCover(true);
  expect(m_btnTask.onStage).toBe(false);
  // Must come before the lobby is uncovered: `refreshArenaTicket` sends its request only if the
  // arena is unlocked. The later tests run with everything unlocked as well.
  UnlockLogic.instance.setAllUnlock(true);
  lobby().setBeFullCover(false);
  expect(asked).toEqual([PacketID.WS_MSG_ARENA_PLAY_INFO]);
  asked = [];
  mmodule.showGuiModule(ModuleName.MainSceneModule);
  expect(asked).toEqual(ARRIVAL);
});

test('the task screen waits for both lists, however often it is asked for', async () => {
  const logic = LobbyLogic.instance;
  // An answer that came before anyone asked must not count towards the two the screen waits for.
  logic.setTaskReqRet('meet');
  logic.showTaskAfterGetData();
  logic.showTaskAfterGetData();
  // Two requests for each of the two calls.
  expect(asked.length).toBe(4);
  // The same list arriving twice does not stand in for the other, so the screen stays closed. The
  // first `meet` below completes the pair, and the second must not open the screen again.
  for (const kind of ['worldMaze', 'worldMaze'] as const) logic.setTaskReqRet(kind);
  expect(game.wanted).toEqual([]);
  logic.setTaskReqRet('meet');
  logic.setTaskReqRet('meet');
  expect(game.wanted).toEqual([ModuleName.TaskMainModule]);
  await game.arrive();
});

test('fight power that goes on rising is told of once, from where it began', async () => {
  const { myData } = muser;
  // The cast lets the test pass just the fields it needs instead of a whole message.
  const set = (value: number) => myData.doUpdateAttrInfo({ attrType: 4, value: String(value) } as never);
  const told = () => game.wanted.filter(name => name === ModuleName.FightPowerUpModule).length;
  set(1000);
  await game.run(3);
  game.wanted.length = 0;
  set(1200);
  await game.run(1);
  set(1500);
  await game.run(1.5);
  // The first rise is 2.5 seconds old by now, but the second only 1.5. Each rise starts the wait
  // over, so nothing has been told yet.
  expect(told()).toBe(0);
  await game.run(1);
  // The old value is 1000, where the climb began, and not the 1200 in between.
  expect([told(), LobbyLogic.instance.fristOldFightPower]).toEqual([1, 1000]);
  // Up to 1600 and down to 1100 ends below the 1500 told before, so no second message may follow.
  set(1600);
  set(1100);
  await game.run(3);
  expect(told()).toBe(1);
});

test('finished tasks are told one after the other', async () => {
  const tips = [1, 2, 3].map(taskType => ({ taskType, taskDesc: '' }));
  const told = () => game.wanted.filter(name => name === ModuleName.TaskTipsModule).length;
  TaskLogic.instance.onTaskTips({ tips } as never);
  const seen = [];
  for (let i = 0; i < 3; i++) {
    // The steps are timed so that each ends after one more tip has appeared. Tips shown all at
    // once would give 3 from the start.
    await game.run(i ? 1.37 : 2.3);
    seen.push(told());
  }
  // The names count from 0, so the third tip is `TaskTips2`. This holds as long as no earlier test
  // finishes a task.
  expect([...seen, game.data.TaskTipsModule]).toEqual([
    1,
    2,
    3,
    expect.objectContaining({ tips: tips[2], instanceName: 'TaskTips2' }),
  ]);
});

test('the town gives way at its ends and comes back; arrows show where there is more', async () => {
  const { m_bg: bg } = lobby().guiComp;
  // How far the front layer can travel, not how wide it is. The town rests 25 inside either end of
  // this range.
  const width = bg.m_layer0.width - bg.width;
  // Subtracting from 0 avoids a negative zero, which `toBe(0)` would reject when the layer stands
  // at 0.
  const at = () => Math.round(0 - bg.m_layer0.x);
  const arrows = () => [bg.m_imgArrowLeft.visible, bg.m_imgArrowRight.visible];
  // Moves the finger in four equal steps with a frame after each, for example 375, 450, 525 and
  // 600 for a drag from 300 to 600, then holds it still before lifting. The result tells whether
  // the touch was claimed.
  const drag = (from: number, to: number, hold = 0.3) => {
    engine.input.begin(0, from, 700);
    for (let i = 1; i <= 4; i++) {
      engine.input.move(0, from + ((to - from) * i) / 4, 700);
      engine.frame.step(0.02);
    }
    for (let t = 0; t < hold; t += 0.02) engine.frame.step(0.02);
    const touch = engine.input.touches.get(0) as Touch;
    engine.input.end(0);
    return touch.claimed;
  };
  lobby().updateScrollViewOffset(-25);
  expect([at(), ...arrows()]).toEqual([25, false, true]);
  // Pulls past the resting place at 25 to the very edge at 0; after 1.1 seconds the town has come
  // back to 25.
  drag(300, 600);
  expect(at()).toBe(0);
  await game.run(1.1);
  expect(at()).toBe(25);

  expect(drag(600, 100)).toBe(true);
  expect([at() > 400, ...arrows()]).toEqual([true, false, false]);
  // Layers of different widths each cover the same share of their own range. At a share of 0.5, a
  // layer with 400 to travel stands at x -200.
  const share = at() / width;
  for (const layer of [bg.m_layer1, bg.m_layer2, bg.m_layer3, bg.m_layer4])
    expect(layer.x / (bg.width - layer.width)).toBeCloseTo(share, 1);

  // Repeated until the far end is certain to be reached; any surplus is stopped at `width`.
  for (let i = 0; i < 4; i++) drag(700, 50);
  expect(at()).toBe(width);
  await game.run(1.1);
  expect([at(), ...arrows()]).toEqual([width - 25, true, false]);
  lobby().updateScrollViewOffset(550);
  expect(at()).toBe(550);
  expect(game.wanted.filter(name => name !== ModuleName.ToastModule)).toEqual([]); // no door was meant
});

test('a tap on an arrow leads away from that end of the town', async () => {
  const { m_bg: bg } = lobby().guiComp;
  const end = bg.m_layer0.width - bg.width - 25;
  for (const [from, arrow] of [
    [25, 'm_imgArrowRight'],
    [end, 'm_imgArrowLeft'],
  ] as const) {
    // The near resting place at 25 is reached through an offset of -25, as in the test above,
    // whereas other places are passed as they are.
    lobby().updateScrollViewOffset(from === 25 ? -25 : from);
    game.world.tap(`MainSceneModule.m_bg.${arrow}`);
    await game.run(1);
    // The direction is left open here; from a resting end, a move of more than 300 can only lead
    // into the town.
    expect(Math.abs(-bg.m_layer0.x - from)).toBeGreaterThan(300);
    expect(bg[arrow].visible).toBe(false);
  }
});

test('the mouse wheel moves the town up to its resting ends, unless a panel lies over it', async () => {
  const { m_bg: bg } = lobby().guiComp;
  const turn = async (times: number, degrees: number) => {
    for (let i = 0; i < times; i++) engine.input.turnWheel(375, 700, degrees);
    await game.run(1);
    return Math.round(-bg.m_layer0.x);
  };
  lobby().updateScrollViewOffset(-25);
  // Two turns move the town by 300, from 25 to 325. Thirty turns would go far beyond either end,
  // yet the wheel stops at the resting places and not at the outer edges.
  expect([await turn(2, 15), await turn(30, 15), await turn(30, -15)]).toEqual([
    325,
    bg.m_layer0.width - bg.width - 25,
    25,
  ]);
  mmodule.showGuiModule(ModuleName.LobbyRandomBuildModule);
  await game.shown(ModuleName.LobbyRandomBuildModule);
  // The same two turns have no effect while the panel is open.
  expect(await turn(2, 15)).toBe(25);
  mmodule.hideModule(ModuleName.LobbyRandomBuildModule);
  await game.run(1);
});

test("the chat strip stays above the bottom bar, and a panel's chat button in it, when the window changes its height", async () => {
  const { frame } = engine.screen;
  const chatUnlocked = vi.spyOn(UnlockLogic.instance, 'isUnlockByGlobalId').mockReturnValue(true);
  // Runs even if an expectation fails, so neither the mock nor the changed window size leaks into
  // another test.
  onTestFinished(() => {
    chatUnlocked.mockRestore();
    engine.screen.resize(frame.width, frame.height);
  });
  // The distance from the object's lower edge to the top of the bottom bar: positive above the
  // bar, negative once the object reaches into it.
  const gap = (object: UiObject) => {
    const { y, height } = object.rectTo(null);
    return Math.round(lobby().guiComp.m_bottom.rectTo(null).y - y - height);
  };
  // The first size returns at the end, to show that growing again works as well as shrinking.
  for (const [width, height] of [
    [390, 844],
    [390, 700],
    [360, 640],
    [390, 844],
  ] as const) {
    engine.screen.resize(width, height);
    mmodule.showGuiModule(ModuleName.LobbyRandomBuildModule);
    await game.run(1);
    const panel = mmodule.getManager().getModule(ModuleName.LobbyRandomBuildModule) as CompUIBase;
    const strip = (lobby().compChatWin as ChatWinItemGui).m_compWin;
    const button = (panel.compChatBtn as CompBtnChatItemExt).m_btn;
    // The strip's lower edge must be 1 to 19 above the bar.
    expect(Math.abs(gap(strip) - 10), `${width}x${height}`).toBeLessThan(10);
    // Adding the button's own height turns the gap into the position of its top edge, which should
    // lie about 22 below the top of the bar.
    expect(Math.abs(gap(button) + button.height + 22), `${width}x${height}`).toBeLessThan(10);
  }
  mmodule.hideModule(ModuleName.LobbyRandomBuildModule);
  await game.run(1);
});
