/*
 * Plays the travel road through a PlayedGame: a test starts from a named save, sets the player's
 * place on the road on the server side, then taps screens and compares the server's record with
 * what the client shows. Server state is written directly, so the client learns of it by opening a
 * screen, by asking or through its own updates. Several tests delay the answers with
 * game.server.trouble.late to see that the order of screens holds. Some expectations are read from
 * the game tables and follow them, while fixed ids, texts and amounts have to be edited when the
 * data changes.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { character, roadEnd, setLevel, setRoadNode } from '#server/base/character';
import { setAmount } from '#server/base/wallet';
import { rewardGoods } from '#server/core/goods';
import type { Player } from '#server/core/Player';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { meetings } from '#server/features/travel/meetings';
import { road } from '#server/features/travel/road';
import { mmodule } from '#src/framework';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import { mspineUtil } from '#src/game/widgets/motion/SpineUtil';
import type { TraveBottonViewGui, TravelComeAcroesUIGui } from '#src/gen/gui/Travel';
import type { UiComponent, UiList, UiObject } from '#src/uikit';
import { MAZE, ROAD, rooms, shownStep, tapUntil, TOWN } from '#test/newcomer';
import { PlayedGame } from '#test/playedGame';
import { tapInStory, tapThrough, topScreen } from '#test/story';
import { middleOf, tapAt } from '#test/touch';
import { toPoint } from '#src/game/features/travel/screens/TravelModel';
import { mtravelConst } from '#src/game/features/travel/TravelConst';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { LevelPrivilegeLogic } from '#src/game/features/vip/LevelPrivilegeLogic';

/** The step that shows the first new door in the town. It leads nobody back there. */
const FIRST_DOOR = 1401;

/**
 * The first call fixes node and finished rooms, the second applies them to a player. That makes it
 * fit both as the setup callback of PlayedGame.as and, as in at(5)(game.player), for moving a
 * player in mid-game.
 */
const at =
  (node: number, done: number[] = []) =>
  (player: Player) => {
    // The rooms are written after the node, so the list given here is the one that stands.
    setRoadNode(player, node);
    road.of(player).rooms = done;
  };

// Each row pairs the words for the test's name with the disturbance that is run once at every
// newly shown guide step.
test.each([
  [
    'whose line is cut',
    async (game: PlayedGame) => {
      game.server.cut(game.player);
      await game.run(8);
    },
  ],
  [
    'who skips',
    async (game: PlayedGame) => {
      await game.tap('跳过');
    },
  ],
])(
  'a new player %s at every step of a guide gets through the first chapter',
  async (_, disturb) => {
    const game = await PlayedGame.guided();
    // Remembers steps by number, because a guide may show the same step again after a cut or a
    // skip.
    const disturbed = new Set<number>();
    await game.shown('FirstCartoonModule');
    const isPassed = () => character.of(game.player).travelId > 5;
    // Leaving node 5 is not enough. The guide goes on in the town, so the loop also waits until
    // the step of the first door has been disturbed.
    const isOver = () => isPassed() && disturbed.has(FIRST_DOOR);
    const isNewStep = () => shownStep(game) && !disturbed.has(shownStep(game));
    while (!isOver()) {
      // Once the chapter is passed, isPassed() would end the wait at once and the loop would turn
      // without a tap. From then on only a new step ends it.
      if (isPassed()) await tapUntil(game, isNewStep, TOWN);
      else await tapUntil(game, () => isPassed() || isNewStep());
      // The wait may have ended because the chapter was passed, with no step to disturb.
      if (!isNewStep()) continue;
      // Noted before the disturbance, so that the same step coming back afterwards counts as old
      // and the loop moves on.
      disturbed.add(shownStep(game));
      await disturb(game);
    }
    // Guards against a run that reaches the end without having met the guides. Order and
    // additional steps don't matter here.
    expect([...disturbed]).toEqual(expect.arrayContaining([11, 21, 703, 32, 1001, 1101]));
  },
  180_000,
);

test.each([0.3, 2.5])(
  'with answers %f s late a finished event closes with its result, and is not played again',
  async late => {
    const game = await PlayedGame.as('veteran', at(2));
    await game.open(MAZE);
    game.server.trouble.late = late;
    await game.tap(rooms(game)[0]!.m_bg, 1);
    while (topScreen(game) === 'CommonEventModule') {
      await tapInStory(game);
      await game.run(0.3);
    }
    // The server's list and the client's copy are compared separately. Had the event closed ahead
    // of a result that is 2.5 s late, the client's list would still be empty here.
    expect(road.of(game.player).rooms).toEqual([201]);
    expect(TravelLogic.instance.mazeData.cmptMazeNode).toEqual([201]);
  },
);

test('who goes from a lost fight to the heroes comes back to the maze, not to the question before it', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    at(5)(player);
    setLevel(player, 6);
  });
  await game.open(MAZE);
  // The defeat is not arranged by a call: tapping on through node 5 at level 6 has to run into it.
  await tapUntil(game, () => topScreen(game) === 'BattleFailModule');
  await game.tap('BattleFailModule.m_btnLevelUp', 1);
  expect(topScreen(game)).toBe('KnightModule');
  // A bare point on the screen, not a named button. The tap has to leave KnightModule, since the
  // maze is expected on top afterwards.
  tapAt({ x: 60, y: 1270 });
  await game.run(1.5);
  expect(topScreen(game)).toBe(MAZE);
});

test('with every stop done, the back arrow passes the node too', async () => {
  const game = await PlayedGame.as('newcomer', player => {
    setLevel(player, 5);
    // A room without an AffairID is the exit, as in MazeRoom.isExit. Filtering it out leaves all
    // stops done and the exit still open, and from there the arrow must take the player from node
    // 3 to 4.
    const stops = tables.where('maze_travel', 'TravelId', 3).filter(room => room.AffairID);
    at(
      3,
      stops.map(room => room.MazeId),
    )(player);
  });
  await game.open(MAZE);
  await game.tap(`${MAZE}.m_closeBtn`, 1);
  expect(character.of(game.player).travelId).toBe(4);
});

test('an opening text is begun once, however many screens have asked for the progress', async () => {
  const game = await PlayedGame.as('veteran', at(6));
  // Set before either screen opens, so that the answers to both come late. The three seconds
  // further down are long enough for both to arrive.
  game.server.trouble.late = 1.2;
  await game.open(ROAD);
  await game.open(MAZE);
  await game.run(3);
  // game.wanted keeps repeats, so a text begun twice would give a length of 2.
  expect(game.wanted.filter(name => name === 'TypeWriterModule')).toHaveLength(1);
});

test('a passed node brings its own rates, and the second speed when its tip says so', async () => {
  const speedNode = tables.globalNumber(GLOBAL_ID.UNLOCK_TRAVEL_SKIP);
  const game = await PlayedGame.as('newcomer', at(speedNode));
  // The text as RateTips writes it into its labels, built from the table row of a passed node.
  const rate = (node: number) => `${tables.row('afk_reward', 'TravelID', node).Reward2[1]}/分`;
  const secondSpeed = () => LevelPrivilegeLogic.instance.getNextSpeed(2);
  await game.open(ROAD);
  expect(secondSpeed()).toBe(1);
  // Standing on speedNode + 1 makes speedNode the last node passed. Before this it was speedNode -
  // 1, which is where the old rate comes from.
  at(speedNode + 1)(game.player);
  await game.until('the second rate', () => game.texts(ROAD).includes(rate(speedNode)));
  // The tip shows the old rate beside the new one, so at the moment the new one appears the old
  // one must be on the road screen too.
  expect([secondSpeed(), game.texts(ROAD)]).toEqual([2, expect.arrayContaining([rate(speedNode - 1)])]);
});

test('a button that opens while the road is seen shows its dot at once', async () => {
  const game = await PlayedGame.as('newcomer', at(3));
  await game.open(ROAD);
  const bar = game.find<TraveBottonViewGui>(`${ROAD}.m_traveBottonView`);
  // Moves the player on the server, then asks for the idle income so that the open road screen
  // hears of it. The screen is not reopened in between.
  const dots = async (node: number) => {
    at(node)(game.player);
    mtravelProto.getHangUpInfo();
    await game.run(1);
    return [bar.m_speedUpBtn, bar.m_eventBtn].map(button => button.m_redState.selectedPage);
  };
  // The items are awaited from left to right, so one and the same bar is seen at nodes 3, 4 and 5
  // in turn: the first dot comes at 4, the second at 5.
  expect([await dots(3), await dots(4), await dots(5)]).toEqual([
    ['no', 'no'],
    ['yes', 'no'],
    ['yes', 'yes'],
  ]);
});

test('a half-played node is rebuilt, and its exit asks while a room is open', async () => {
  const game = await PlayedGame.as('veteran', at(5, [501, 502]));
  await game.open(MAZE);
  // Completed rooms hide their marker, so the two finished ones come first as false, followed by
  // the two they have led to. Four rooms hang together by three roads.
  expect(rooms(game).map(room => room.m_ani.visible)).toEqual([false, false, true, true]);
  expect(game.find<UiComponent>(`${MAZE}.m_map.m_lineView`).numChildren).toBe(3);
  // The fourth room is the exit. The third still has an open story, so leaving must be confirmed:
  // No keeps the player on node 5, Yes empties the room list and leaves the chest of node 5 to be
  // claimed.
  await game.tap(rooms(game)[3]!.m_bg, 1);
  await game.tap('AlertModule.m_btnNo');
  expect(character.of(game.player).travelId).toBe(5);
  await game.tap(rooms(game)[3]!.m_bg, 1);
  await game.tap('AlertModule.m_btnYes');
  expect(road.of(game.player)).toMatchObject({ rooms: [], boxes: [5] });

  // The chest is still unclaimed on the server, so a client that starts anew must offer it when
  // the road opens.
  await game.reconnect();
  await game.open(ROAD);
  expect(game.screens).toContain('TravelResultAniModule');
});

test('a room whose result came after its dialogue reveals the next one once the maze is seen again', async () => {
  const game = await PlayedGame.as('veteran', at(2));
  await game.open(MAZE);
  // Puts the result straight into the client's data, without a dialogue. The map alone does not
  // react, hence still one room on the next line.
  TravelLogic.instance.updateMazeNodeData(201);
  expect(rooms(game)).toHaveLength(1);
  // Covering the maze and uncovering it again is what makes it catch up: the first marker is
  // hidden and the next room appears.
  await game.open('ComeAcroesModule');
  mmodule.hideModule('ComeAcroesModule');
  await game.run(1);
  expect(rooms(game).map(room => room.m_ani.visible)).toEqual([false, true]);
});

test.each([0.3, 2.5])('with answers %s s late, too, a chapter ends before the next begins', async late => {
  const game = await PlayedGame.as('veteran', at(5, [501, 502]));
  await game.open(ROAD);
  await game.open(MAZE);
  game.server.trouble.late = late;
  // The title of the new chapter is the last of the four screens, so the record is complete once
  // it has been asked for.
  await tapUntil(game, () => game.wanted.includes('TravelTitleTipModule'));
  const shown = game.wanted.filter(name => /^Travel(Maze|ResultAni|NextUnlock|TitleTip)Module$/.test(name));
  // Neighbouring repeats are folded into one, so asking twice in a row is allowed. A screen that
  // comes back after another one would remain in the list and fail the test.
  expect(shown.filter((name, i) => name !== shown[i - 1])).toEqual([
    MAZE,
    'TravelResultAniModule',
    'TravelNextUnlockModule',
    'TravelTitleTipModule',
  ]);
});

test("a chapter's title is not played again after a reconnect", async () => {
  const game = await PlayedGame.as('veteran', at(6));
  // Sets out from the road until the maze is on top, and tells whether the title was asked for on
  // the way. For the second answer to be false, game.wanted has to begin afresh with the
  // reconnect.
  const setOut = async () => {
    await game.open(ROAD);
    await tapUntil(game, () => topScreen(game) === MAZE);
    return game.wanted.includes('TravelTitleTipModule');
  };
  const first = await setOut();
  await game.reconnect();
  expect([first, await setOut()]).toEqual([true, false]);
});

// Levels 29 and 30 lie on either side of the threshold, so the requirement must give way to the
// open state exactly at 30.
test.each([
  [29, '声望等级达到30级解锁'],
  [30, '已开启'],
])('at level %i the next chapter announces the fifth line-up as "%s"', async (level, text) => {
  const game = await PlayedGame.as('veteran', player => setLevel(player, level));
  await game.open('TravelNextUnlockModule', { travelId: 24 });
  expect(game.texts('TravelNextUnlockModule.m_unlockList')).toEqual(['第五编队', text]);
});

test('the preview of a chapter has room for all that it opens', async () => {
  const game = await PlayedGame.as('veteran');
  // Nodes with a reward are the ones that close a chapter.
  for (const { TravelID, NextTravelID } of tables.rows('travel').filter(node => node.RewardID > 0)) {
    // The last chapter has no row after it. The lookup then falls back to section 0, and the round
    // is skipped below, as it is for a chapter that opens nothing.
    const next = tables.find('travel', 'TravelID', NextTravelID);
    const names = tables.where('scene_function', 'Section', next?.Section ?? 0).map(row => row.FunctionName);
    if (!next || !names.length) continue;
    await game.open('TravelNextUnlockModule', { travelId: TravelID });
    expect(game.texts('TravelNextUnlockModule.m_unlockList')).toEqual(expect.arrayContaining(names));
    const { scrollPane } = game.find<UiList>('TravelNextUnlockModule.m_unlockList');
    // Content no higher than the view means that nobody has to scroll to see an entry.
    expect(scrollPane.contentHeight).toBeLessThanOrEqual(scrollPane.viewHeight);
    mmodule.hideModule('TravelNextUnlockModule');
    await game.run(1);
  }
});

test('a chapter ends and begins even if the figures of its chest and title do not load', async () => {
  const game = await PlayedGame.as('veteran', player => {
    at(6)(player);
    road.of(player).boxes = [5];
  });
  // With both functions doing nothing no figure gets loaded, so a step that waits for the end of
  // an animation has to get by without one.
  const spies = (['setSpine', 'updateSpine'] as const).map(name =>
    vi.spyOn(mspineUtil, name).mockImplementation(() => {}),
  );
  // Registered before the first expectation, so the shared module gets its functions back even if
  // the test fails halfway.
  onTestFinished(() => spies.forEach(spy => spy.mockRestore()));
  await game.open(ROAD);
  await game.tap('TravelResultAniModule.m_chestArea', 6);
  expect(road.of(game.player).boxes).toEqual([]);
  await game.open('TravelTitleTipModule', { titlePic: tables.row('travel', 'TravelID', 6).TitlePic });
  await game.run(9);
  expect(game.screens).not.toContain('TravelTitleTipModule');
});

test('what a chapter adds to the idle income is told after its chest', async () => {
  const game = await PlayedGame.as('veteran', at(5));
  await game.open(ROAD);
  // Both changes are made on the server while the road is open, and the client has five seconds to
  // notice. The chest must be opened next, because RateTips holds its tips back while one is
  // waiting.
  road.of(game.player).boxes = [5];
  setRoadNode(game.player, 6);
  await game.run(5);
  await game.tap('TravelResultAniModule.m_chestArea', 3);
  // RateTips gives its tip this name when it adds it to the screen.
  const isTold = () => game.find<UiComponent>(ROAD).children.some(({ name }) => name === 'transitionNode');
  // Looks every 0.4 s, at most 20 times, because a tip removes itself when its animation ends.
  // Whatever lies over the road is tapped away, as popups hold the tips back too.
  for (let i = 0; i < 20 && !isTold(); i++) {
    if (topScreen(game) !== ROAD) await tapInStory(game);
    await game.run(0.4);
  }
  expect(isTold()).toBe(true);
});

test('from the node before, the figure follows a curved stretch to its end, and the maze opens', async () => {
  const game = await PlayedGame.as('veteran', at(8));
  const [from, node] = [7, 8].map(id => tables.row('travel', 'TravelID', id));
  const [start, end] = [from!, node!].map(({ Position1 }) => toPoint(Position1));
  await game.open(ROAD);
  const figure = TravelLogic.instance.selfPlayerModel!.node;
  // The player stands at node 8 already, so the figure is put back to node 7 by hand to give it a
  // stretch to walk.
  figure.setXY(start!.x, start!.y);
  await game.tap(`${ROAD}.m_traveBottonView.m_travelBtn`, 1);
  const [dx, dy] = [end!.x - start!.x, end!.y - start!.y];
  // The distance of the figure from the straight line between the nodes, with a sign for the side.
  // From (0, 0) to (100, 0) with the figure at (50, 8) it is (50 * 0 - 8 * 100) / 100 = -8. A
  // figure that has not moved gives 0, so the check also proves that it is under way.
  const offLine = ((figure.x - start!.x) * dy - (figure.y - start!.y) * dx) / Math.hypot(dx, dy);
  expect(Math.abs(offLine)).toBeGreaterThan(5);
  await game.shown(MAZE);
  expect({ x: figure.x, y: figure.y }).toEqual(end);
});

test('without stamina a room stays shut, until the next day restores it', async () => {
  const game = await PlayedGame.as('veteran', player => {
    at(7)(player);
    setAmount(player, ITEM_ID.HEALTH, 0);
  });
  await game.open(MAZE);
  await game.tap(rooms(game)[0]!.m_bg, 1);
  expect(game.texts('AlertModule')).toContain('体力不足，无法游历迷宫');
  await game.tap('AlertModule.m_btnYes');
  // A full day crosses the change of date whatever the hour at which the test began.
  await game.skip(24 * 3600);
  await game.tap(rooms(game)[0]!.m_bg, 1);
  expect(game.screens).toContain('CommonEventModule');
});

test('a room opens also while it is tapped on and on', async () => {
  const game = await PlayedGame.as('veteran', at(7));
  await game.open(MAZE);
  // The taps come 0.25 s apart. If each began the marker's animation anew, its end would be put
  // off again and again and the event would not open in time.
  for (let taps = 0; taps < 4; taps++) {
    tapAt(middleOf(rooms(game)[0]!.m_bg));
    await game.run(0.25);
  }
  expect(game.screens).toContain('CommonEventModule');
});

test('a new level is celebrated before the next story begins, also when its room has been tapped already', async () => {
  const game = await PlayedGame.as('veteran', at(7));
  await game.open(MAZE);
  // Enough popularity for a new level, given just before the tap so that the celebration and the
  // story compete.
  game.player.give([{ itemId: ITEM_ID.POPULARITY, num: 1e7 }]);
  await game.tap(rooms(game)[0]!.m_bg, 2);
  // The celebration must stand directly over the maze, with no event between them or above.
  expect(game.screens.slice(-2)).toEqual([MAZE, 'UserLvUpgradeModule']);
  while (topScreen(game) !== MAZE) await tapInStory(game).then(() => game.run(0.5));
  await game.tap(rooms(game)[0]!.m_bg, 1);
  expect(game.screens.at(-1)).toBe('CommonEventModule');
});

test('the server refuses what the road does not allow', async () => {
  const game = await PlayedGame.as('newcomer');
  const other = await game.join('other', 'newcomer');
  // Returns a function, since toThrow has to make the call itself to catch the refusal. The
  // requests go to the server directly, past any check in the client.
  const step = (nodeId: number) => () =>
    other.ask(PacketID.WS_MSG_GET_MAZE_EVENT, { nodeId, dlgId: 0, option: 0, para: '' });
  const claim = (type: number, travelId: number) => () =>
    other.ask(PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD, { type, travelId });
  expect(step(103)).toThrow('路还没通');
  // Room ids hold their node in the hundreds: 203 belongs to node 2, while the player still stands
  // on node 1.
  expect(step(203)).toThrow('还没走到');
  expect(claim(2, 1)).toThrow('还没走到');
  at(4, [401, 402])(other.player);
  expect(step(403)).toThrow('声望等级');
  setLevel(other.player, 4);
  expect(step(401)).toThrow('已经了了');
  // The first claim has to succeed, so it is called outright. It also sets up the refusal of the
  // second.
  claim(2, 1)();
  expect(claim(2, 1)).toThrow('已经领过');
  expect(claim(2, 2)).toThrow('没有奖励');
  expect(claim(3, 1)).toThrow('没有这种');
  expect(() => other.ask(PacketID.WS_MSG_OPT_GET_REWAVE_BOX, { traveId: 5 })).toThrow('没有宝箱');
});

test.each([2, 3])('no building behind it covers the box of chapter %s', async chapter => {
  const game = await PlayedGame.as('veteran', player =>
    setRoadNode(player, tables.where('travel', 'Section', chapter)[0]!.TravelID),
  );
  await game.open(ROAD);
  await game.run(0.1);
  const layer = game.find<UiComponent>(`${ROAD}.m_playerView`);
  const { BOX_BTN, TRAVEL_BUILD_ITEM } = mtravelConst.MONSTER_NAME;
  const box = layer.children.find(({ name }) => name === BOX_BTN)!;
  // The box's rectangle in the coordinates of the layer, so that it can be compared with the feet
  // of the buildings.
  const { y, height } = box.rectTo(layer);
  // A building whose foot lies above the lower edge of the box stands behind it.
  const isBehind = ({ name, y: foot }: UiObject) => name === TRAVEL_BUILD_ITEM && foot < y + height;
  // Without this the next check would pass on a layer that has no such building, because
  // findLastIndex gives -1.
  expect(layer.children.findLastIndex(isBehind)).toBeGreaterThanOrEqual(0);
  // Later children are drawn over earlier ones, so the last building behind the box must come
  // before it.
  expect(layer.children.findLastIndex(isBehind)).toBeLessThan(layer.children.indexOf(box));
});

test('each badge along the road names what its reward holds', async () => {
  await PlayedGame.as('newcomer');
  for (const row of tables.rows('travel_reward_item'))
    for (const side of ['Justice', 'Evil'] as const) {
      // A single piece is named alone, several with their number, as in a name followed by x50.
      // The badge must equal one of these texts in full.
      const held = rewardGoods(row[`${side}RewardID`]).map(({ itemId, num }) => {
        const { ItemName } = tables.row('item', 'ItemID', itemId);
        return num > 1 ? `${ItemName}x${num}` : ItemName;
      });
      expect(held).toContain(row[`${side}RewardDes`]);
    }
});

test('the rewards of the last node can be claimed, and a claimed row moves down', async () => {
  const game = await PlayedGame.as('veteran', at(roadEnd()));
  await game.open(ROAD);
  await game.tap(`${ROAD}.m_travelRewardItem`);
  const before = game.player.count(ITEM_ID.INGOT);
  expect(game.texts('TravelStageRewardModule.m_mlist.3')[0]).toBe('完成游历5-7 (31/31)');
  await game.tap('TravelStageRewardModule.m_mlist.3.m_btnGet');
  expect(game.player.count(ITEM_ID.INGOT)).toBe(before + 800);
  // The same position now shows another row, which proves that the claimed one has moved away.
  expect(game.texts('TravelStageRewardModule.m_mlist.3')[0]).toBe('完成游历1-1 (1/1)');
});

test('a full list of meetings lights no button that would draw another', async () => {
  const game = await PlayedGame.as('veteran');
  const isRed = () => game.find<TravelComeAcroesUIGui>('ComeAcroesModule').m_addComeBtn.m_red.visible;
  await game.open('ComeAcroesModule');
  expect(isRed()).toBe(true);
  // Meetings gather as time passes, so the list is filled by skipping two hours at a time. The
  // client is then asked to fetch it, as the skips alone are not relied on.
  while (meetings.of(game.player).list.length < mtravelConst.MEET_LIST_MAX) await game.skip(2 * 3600);
  mtravelProto.getMeetInfo();
  await game.run(0.5);
  expect(isRed()).toBe(false);
});

test('on a slow line nobody is said to be missing before the answer has come', async () => {
  const game = await PlayedGame.as('veteran');
  const { list } = meetings.of(game.player);
  // splice empties the server's own array, so the client first learns of an empty list. The
  // entries then go back into that same array.
  const waiting = list.splice(0);
  mtravelProto.getMeetInfo();
  await game.run(0.5);
  list.push(...waiting);
  game.server.trouble.late = 2.5;
  await game.open('ComeAcroesModule');
  // For 2.5 s the client knows just the outdated empty list, and must not present it as the truth.
  expect(game.texts('ComeAcroesModule')).not.toContain('暂无数据');
  await game.run(2.5);
  expect(game.find<UiList>('ComeAcroesModule.m_mlist').numItems).toBe(waiting.length);
});

test('a draw is offered again when it is due, not with the next meeting', async () => {
  const game = await PlayedGame.as('newcomer', at(5));
  await game.skip(1800);
  await game.open('ComeAcroesModule');
  await game.tap('ComeAcroesModule.m_addComeBtn');
  // The draw used at the tap is still absent after 3.6 hours and back after another 0.5, so it
  // returns on its own time, some four hours after its use.
  const drawsAfter = async (hours: number) => {
    await game.skip(3600 * hours);
    await game.run(61);
    return game.texts('ComeAcroesModule.m_addComeBtn').at(-1);
  };
  expect([await drawsAfter(3.6), await drawsAfter(0.5)]).toEqual(['(2/3)', '(3/3)']);
});

test('a meeting is drawn by hand, played, and leaves a clue to read', async () => {
  const game = await PlayedGame.as('newcomer', at(5));
  await game.open(ROAD);
  await game.tap('偶遇');
  await game.tap('ComeAcroesModule.m_addComeBtn');
  expect(game.texts('ComeAcroesModule.m_addComeBtn')).toContain('(2/3)');
  // Kept for later: the title must vanish from the list once the meeting is played, and then name
  // its clue.
  const [title] = game.texts('ComeAcroesModule.m_mlist.0');
  await game.tap('ComeAcroesModule.m_mlist.0');
  await game.shown('CommonEventModule');
  await tapThrough(game);
  await game.run(1);
  await tapUntil(game, () => topScreen(game) === 'ComeAcroesModule');
  expect(game.wanted).toContain('PropModule');
  expect(meetings.of(game.player).list).toHaveLength(2);
  expect(game.texts('ComeAcroesModule.m_mlist')).not.toContain(title);

  expect(game.find('ComeAcroesModule.m_clueDot').visible).toBe(true);
  await game.tap('ComeAcroesModule.m_clueBtn');
  await game.tap(title!);
  expect(game.texts('MeetCommentModule.m_richRext')[0]).toMatch(/\[.+\]:/);
  expect(TravelLogic.instance.clueDot()).toBe(false);
  // Played, drawn by hand and read: each counter goes up by one.
  expect(
    [PROGRESS.MEETINGS, PROGRESS.MEETINGS_SOUGHT, PROGRESS.CLUES_READ].map(type => progressOf(game.player, type)),
  ).toEqual([1, 1, 1]);
});

test('the last chapters lead through every room to the end, where the button says that more will come', async () => {
  const game = await PlayedGame.as('veteran', at(19));
  await tapUntil(game, () => game.toasts.includes('敬请期待'));
  const shown = (screen: string) => game.wanted.filter(name => name === screen).length;
  const last = tables.rows('travel').filter(node => node.TravelID >= 19);
  const chests = last.filter(node => node.RewardID).length;
  // The player ends one past the last row of the table, with no chest left unclaimed.
  expect([character.of(game.player).travelId, road.of(game.player).boxes]).toEqual([last.at(-1)!.TravelID + 1, []]);
  // The number of nodes with a reward is the number of chapters walked, so each must have had one
  // title and one chest.
  expect(['TravelTitleTipModule', 'TravelResultAniModule'].map(shown)).toEqual([chests, chests]);
});

test('each answer to a choice on the road moves the moral value as its ending says', async () => {
  const game = await PlayedGame.as('veteran');
  // Keeps the dialogue lines that offer a second option and belong to a room on the road.
  const choices = tables
    .rows('affair_dialogue')
    .filter(line => line.Option2 && tables.find('maze_travel', 'AffairID', line.DialogueID));
  for (const line of choices)
    for (const n of [1, 2] as const) {
      // For a DialogueID of 503 this gives node 5 with room 502 done, so that the room with the
      // choice is the next one open.
      at(Math.floor(line.DialogueID / 100), [line.DialogueID - 1])(game.player);
      await game.open(MAZE);
      // The finished room has hidden its marker, so the first visible one belongs to the room that
      // follows.
      await game.tap(rooms(game).find(room => room.m_ani.visible)!.m_bg, 1);
      while (!game.texts('CommonEventModule').includes(line[`Option${n}`])) await tapInStory(game);
      // Counted right before the answer, so that nothing earlier in the story enters the
      // difference.
      const before = game.player.count(ITEM_ID.MORAL);
      await game.tap(line[`Option${n}`]);
      await tapThrough(game);
      // The option's parameter is the DialogueOrder of the line it leads to, and that line holds
      // the expected change.
      const { Moral } = tables.row('affair_dialogue', 'DialogueOrder', Number(line[`OptionParam${n}`]));
      // The ids stand on both sides so that a failure shows which line and option it was.
      expect([line.DialogueID, n, game.player.count(ITEM_ID.MORAL) - before]).toEqual([line.DialogueID, n, Moral]);
      mmodule.hideModule(MAZE);
    }
});
