/*
 * Plays the task screens from end to end, with a client and a server running in the test. Each
 * case starts a named player, often changes the player's state on the server, then taps, lets game
 * time run and compares what the client holds and shows. Several cases slow the server's answers
 * or call the protocol directly, to reach moments and refusals that plain tapping would not.
 */
import { expect, test } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { isFunctionOpen } from '#server/base/functions';
import { setAmount } from '#server/base/wallet';
import { countDeed, PROGRESS } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { mailbox } from '#server/features/mail';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { munlockUIUtil } from '#src/game/features/guide/UnlockUIUtil';
import { TaskLogic } from '#src/game/features/task/TaskLogic';
import { mtaskProto } from '#src/game/features/task/TaskProto';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { CompBarTabExt } from '#src/game/widgets/components/CompBarTabExt';
import type { TaskTitItemGui } from '#src/gen/gui/Task';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';

/**
 * In seconds, the unit that skip and run take.
 */
const DAY = 86_400;
const TASKS = 'TaskMainModule';
/**
 * The values of a task record's status, in the order a task passes through them.
 */
const [UNDER_WAY, DONE, CLAIMED] = [1, 2, 3];
const [SHOPPING, IDLING_WEEKLY] = [1005, 2001];

/**
 * Undefined for a task without a record, which is a different thing from one under way.
 */
const statusOf = (taskId: number) => TaskLogic.instance.taskMap.get(taskId)?.status;
/**
 * Closes what lies above the task screen. The slice is a copy, so hiding screens cannot upset the
 * loop. If the task screen is not open, indexOf gives -1 and the slice starts at 0, so all screens
 * are closed.
 */
const closeRewards = (game: PlayedGame) =>
  game.screens.slice(game.screens.indexOf(TASKS) + 1).forEach(screen => mmodule.hideModule(screen));

test('a task is done by playing and claimed once, its box opens, and all is fresh on the next day and week', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(TASKS);
  // The row is looked up, since the place of a task in the list depends on the state of the
  // others.
  const row = TaskLogic.instance.getTaskListByType(1).findIndex(({ TaskID }) => TaskID === SHOPPING);
  await game.tap(`${TASKS}.m_listDay.${row}.m_btnDo`);
  await game.tap('StoreMainModule.m_itemList.0');
  await game.tap('BagDetailModule.m_playBtn', 2.5);
  expect([statusOf(SHOPPING), game.wanted.includes('TaskTipsModule')]).toEqual([DONE, true]);

  await game.arrive();
  await game.tap('MainSceneModule.m_btnTask');
  // No waiting here, so that the next tap falls within the 0.3 seconds before the first claim is
  // sent.
  await game.tap(`${TASKS}.m_listDay.0.m_btnGet`, 0);
  await game.tap(`${TASKS}.m_listDay.1.m_btnGet`, 1.5); // pressed again before the first claim has left
  // Both tasks are claimed by either button. The empty toasts show that the second press did not
  // make the client ask for a task twice.
  expect([statusOf(SHOPPING), statusOf(1003), game.toasts]).toEqual([CLAIMED, CLAIMED, []]);
  closeRewards(game);
  expect(game.texts(`${TASKS}.m_dayRewPro.m_lblLveNess`)).toEqual(['40']);

  // Counted before and after, so that the result does not depend on the points the player starts
  // with.
  const points = game.player.count(ITEM_ID.BP_DAILY);
  // The fifth box is pressed although 40 points are what gets picked: while a box is due, any of
  // them claims.
  await game.tap(`${TASKS}.m_dayRewPro.m_listRew.4`);
  expect([TaskLogic.instance.taskInfo.dailyPickValue, game.player.count(ITEM_ID.BP_DAILY) - points]).toEqual([40, 20]);
  expect(TaskLogic.instance.dayShowRed()).toBe(false);
  closeRewards(game);
  // With nothing left to claim, the same kind of press opens a preview, here of a box already
  // taken.
  await game.tap(`${TASKS}.m_dayRewPro.m_listRew.0`);
  expect(game.data.BoxPreviewModule).toMatchObject({ select: true });
  closeRewards(game);

  // A function, because the record has to be read afresh after each skip.
  const weekly = () => TaskLogic.instance.taskMap.get(IDLING_WEEKLY)?.progress;
  await game.skip(DAY);
  // The first midnight clears the daily task and its liveness, while the weekly progress of 2
  // stays.
  expect([statusOf(SHOPPING), game.texts(`${TASKS}.m_dayRewPro.m_lblLveNess`), weekly()]).toEqual([
    UNDER_WAY,
    ['0'],
    2,
  ]);
  // One day and six make seven, so a change of week has been passed whichever day the game began
  // on.
  await game.skip(6 * DAY);
  expect(weekly()).toBe(0);
});

test('who taps on while tasks are claimed on a slow line hears no refusal, and no row moves under the finger', async () => {
  const game = await PlayedGame.as('veteran');
  // Two more deeds finish further tasks, as the case needs several to claim one after another.
  for (const deed of [PROGRESS.GUILD_DONATIONS, PROGRESS.RECRUITS]) countDeed(game.player, deed);
  await game.open('MailModule'); // whatever is asked brings the news
  await game.open(TASKS);
  const due = TaskLogic.instance.getAllCanPickTasks(1);
  const titles = () => [0, 1, 2].map(row => game.texts(`${TASKS}.m_listDay.${row}.m_lblTaskTit`).join());
  const before = titles();
  // With a single task due there would be no row of claims to disturb.
  expect(due.length).toBeGreaterThan(1);
  // Measured once, so that each tap hits the same spot even if a row were to move.
  const at = middleOf(game.find(`${TASKS}.m_listDay.0.m_btnGet`));
  game.server.trouble.late = 2.5;
  // The taps come at 0, 0.9, 1.8 and 2.7 seconds. Claims go out 0.3 seconds apart and answers take
  // 2.5, so later taps find claims sent but not yet answered.
  for (let taps = 0; taps < 4; taps++) {
    tapAt(at);
    await game.run(0.9);
  }
  await game.run(5);
  // Equal titles before and after show that the rows kept their places while their tasks were
  // claimed.
  expect([due.map(statusOf), game.toasts, titles()]).toEqual([due.map(() => CLAIMED), [], before]);
});

test('the dot of the day goes out with its last box, also when the player has turned to another page', async () => {
  // Starting at 40 points puts a box within reach without playing for it.
  const game = await PlayedGame.as('veteran', player => void setAmount(player, ITEM_ID.SCORE_DAY, 40));
  await game.open(TASKS);
  await game.tap(`${TASKS}.m_listDay.0.m_btnGet`, 1.5);
  closeRewards(game);
  // The answer is held back a second, so that the page is turned before it arrives.
  game.server.trouble.late = 1;
  await game.tap(`${TASKS}.m_dayRewPro.m_listRew.0`);
  await game.tap(`${TASKS}.m_radioTravel`);
  const dot = () => game.find<CompBarTabExt>(`${TASKS}.m_radioDay`).m_redState.selectedPage;
  // Still lit, as the claim is under way; this also proves that the later 'no' is a change.
  expect(dot()).toBe('yes');
  await game.run(2);
  expect(dot()).toBe('no');
});

test('the server refuses a task that is not done, and a box that is not reached', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  // Asks the server directly, as the screen offers no claim button for a task that is not done.
  const claim = async (taskId: number) => other.ask(PacketID.WS_MSG_TASK_GET_REWARD, { taskId });
  await expect(claim(SHOPPING)).rejects.toThrow('还没办完');
  await expect(async () => other.ask(PacketID.WS_MSG_TASK_LIVENESS, { type: 1 })).rejects.toThrow('还没有能开');
});

test('claiming a task of the main line lists the one that follows', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 6));
  const first = () => game.texts(`${TASKS}.m_listTravel.0.m_lblTaskTit`).join();
  await game.open(TASKS);
  expect(first()).toBe('走完“后院”');
  await game.tap(`${TASKS}.m_listTravel.0.m_btnGet`);
  // Sent past the button for a task already claimed, to bring out the server's refusal as a toast.
  mtaskProto.getTaskRewReq(1);
  await game.run(1);
  expect([first(), game.toasts]).toEqual(['走完“岔路口”', ['已经领过了']]);
});

test('a task that is given while its list is shown joins it', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 11));
  const listed = () => game.texts(`${TASKS}.m_listTravel`).includes('摘星楼登到第5层');
  await game.open(TASKS, { showPage: 'travel', isJump: true });
  expect(listed()).toBe(false);
  // Changed on the server while the page is open; the minute that follows gives the news time to
  // reach the client.
  setRoadNode(game.player, 13);
  await game.run(60);
  expect([statusOf(32), listed()]).toEqual([UNDER_WAY, true]);
});

test('every go button of tasks, road and pass opens the screen of its function over the one it is on', async () => {
  const game = await PlayedGame.as('veteran');
  const rows = [...tables.rows('task'), ...tables.rows('teaching_task'), ...tables.rows('battle_pass')];
  // Functions whose expected screen is given here instead of being read from the TaskModule
  // column.
  const own: Record<number, string> = { 4006: 'TravelMainViewModule', 4011: 'TowerUIModule' };
  // The map keeps one row for each function, so a function shared by ten tasks is opened once. The
  // last row with an id is the one kept.
  for (const [functionId, row] of new Map(rows.map(one => [one.FunctionID, one]))) {
    // Rows with a TargetParam start from the task screen and pass it on as the type, as a press on
    // the go button does; the others start from the pass.
    const [from, data] = 'TargetParam' in row ? [TASKS, { type: Number(row.TargetParam) }] : ['ActBPModule', {}];
    await game.arrive();
    await game.open(from);
    munlockUIUtil.showGuiModuleByFunctionId(functionId, data);
    await game.run(2);
    // Only the screens above the starting one count, so one that was open below cannot pass for
    // the result.
    expect(game.screens.slice(game.screens.indexOf(from) + 1), `function ${functionId}`).toContain(
      own[functionId] ?? tables.row('scene_function', 'FunctionID', functionId).TaskModule,
    );
  }
});

test('no task is under way while the function that it asks for is still shut', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 6));
  const held = tables.rows('task').filter(({ TaskID }) => statusOf(TaskID) === UNDER_WAY);
  expect(isFunctionOpen(game.player, 2001)).toBe(true);
  // Collects descriptions, so that a failure names the tasks concerned.
  expect(held.filter(row => !isFunctionOpen(game.player, row.FunctionID)).map(row => row.TaskDesc)).toEqual([]);
});

test('a player to whom the world is still shut stays with the tasks and is told what opens it', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 6));
  await game.open(TASKS, { showPage: 'world', isJump: true });
  // Found by its caption, which only shows on a section without entries.
  await game.tap('前往探宝');
  expect([game.screens[0], game.toasts]).toEqual([TASKS, [expect.stringContaining('解锁')]]);
});

test('the world page unfolds its clues and its mazes, and leads to them', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(TASKS, { showPage: 'world', isJump: true });
  const clues = game.find<TaskTitItemGui>(`${TASKS}.m_listMain.0`);
  // The first clue not yet read, as only such a one can show that opening it marks it read.
  const unread = TravelLogic.instance.clueList.findIndex(({ read }) => !read);
  expect([clues.m_expandState.selectedPage, clues.m_hasRedState.selectedPage]).toEqual(['yes', 'yes']);
  // Drags the page up by 400 to bring the clues within reach.
  await game.drag({ x: 375, y: 1100 }, { x: 375, y: 700 });
  await game.tap(`${TASKS}.m_listMain.0.m_list.${unread}`);
  expect([game.screens.at(-1), TravelLogic.instance.clueList[unread]!.read]).toEqual(['MeetCommentModule', 1]);
  closeRewards(game);
  await game.tap(`${TASKS}.m_listMain.0.m_iconArrow`);
  // The second title moving up to the top shows that the first row shrank along with its list.
  expect([clues.m_list.visible, game.find(`${TASKS}.m_listMain.1`).y < 120]).toEqual([false, true]);

  // Ends in 30.5 hours. The spare half hour keeps the display at 30 hours while the test runs, and
  // shows that hours are not turned into days.
  const mazeInfoData = { mazeId: 202, mapId: 2, process: 40, diffTime: game.server.clock.now() + 30.5 * 3_600_000 };
  game.player.push(PacketID.WS_MSG_WORLD_MAZE_LIST, { mazeDefList: [{ times: 1, mazeType: 1, mazeInfoData }] });
  await game.run(1);
  await game.tap(`${TASKS}.m_listMain.1.m_iconArrow`);
  expect(game.texts(`${TASKS}.m_listMain.1`).join()).toMatch(/【迷宫探宝\(1\/2\)】.*探索度:40%,30:\d\d:\d\d/);
  await game.tap(`${TASKS}.m_listMain.1.m_list.0.m_btnGo`);
  expect([game.data.WorldMazeEnterTipModule, game.screens.includes(TASKS)]).toMatchObject([{ mazeId: 202 }, false]);
});

test.each([
  [5, false],
  [6, true],
])('at node %i a finished task is announced: %s; what nobody could claim comes by mail', async (node, isTold) => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, node));
  countDeed(game.player, PROGRESS.HERO_LEVEL_UPS, 5);
  await game.open('MailModule');
  expect([statusOf(1003), TaskLogic.instance._tipsArr.length > 0]).toEqual([DONE, isTold]);
  // A day passes without a claim, so the reward has to turn up in the mailbox.
  await game.skip(DAY);
  const [letter] = mailbox.of(game.player).letters.filter(({ title }) => title === '没领的奖励');
  expect(letter?.goods.length).toBeGreaterThan(0);
});
