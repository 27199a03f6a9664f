/*
 * Checks the lobby's entrance lists, the popup for today's events and the signs under the
 * entrances, using real components in a simulated world. Tests feed their own rows in through
 * useTables, create a component with add() and compare positions, counts and pages. World,
 * packages and clock are shared, so time moves through world.run or setNowTime, and the clock is
 * set back at the end. Several tests finish by expecting an empty world.faults, which catches
 * errors that no other expectation would show.
 */
import { afterAll, beforeAll, expect, onTestFinished, test } from 'vitest';
import { FutureTimeManager, FViewModule, mmodule, mtime } from '#src/framework';
import { ActivityLimitLogic } from '#src/game/features/activity/ActivityLimitLogic';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { ModuleName } from '#src/game/config/ModuleName';
import { UnlockLogic } from '#src/game/features/guide/UnlockLogic';
import type { CompLeftExt } from '#src/game/features/lobby/screens/CompLeftExt';
import type { CompRightExt } from '#src/game/features/lobby/screens/CompRightExt';
import { MainScenePoisitionCfg } from '#src/game/features/lobby/MainScenePoisitionCfg';
import { SignsBelowEntrances } from '#src/game/features/lobby/screens/SignsBelowEntrances';
import type { LeftBtnGui, LobbyMainUIGui } from '#src/gen/gui/Lobby';
import type { ActivityInfo } from '#src/gen/messages';
import { type UiList, UiPackage, UiRoot } from '#src/uikit';
import { useTables } from '#test/config';
import { loadPackages } from '#test/loadPackages';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

/**
 * Defaults describe a plain entrance without offer or lock; `more` is spread last and so overrides
 * them.
 */
const row = (PositionID: number, Menu: number, Rank: number, more: object = {}) => ({
  PositionID,
  Menu,
  Rank,
  RANK: 0,
  Business: 0,
  BusinessID: 0,
  Batch: 0,
  Menurecall: 0,
  IfEntrance: 1,
  ActivityIcon: 'Entr_Bank',
  UnlockType: 0,
  UnlockProgress: 1,
  UnlockParam: '',
  ...more,
});
const offer = (BusinessID: number, Batch = 0) => ({ Business: 1, BusinessID, Batch });
const activity = (id: number, businessID: number, batch: number, endTime = 0): ActivityInfo =>
  ({ id, businessID, batch, startTime: 0, endTime, hint: 0, dailyGiftList: [] }) as unknown as ActivityInfo;
const ids = (menu: number) => MainScenePoisitionCfg.getScenePositionData(menu).map(({ PositionID }) => PositionID);
/**
 * Puts the component on a screen of its own under the root and disposes of that screen when the
 * test ends, so nothing is left for the next one. The type is the caller's claim and is not
 * checked.
 */
const add = <T>(name: string) => {
  const screen = UiRoot.inst.addChild(new FViewModule());
  const made = screen.addChild(UiPackage.create(`ui://Lobby/${name}`)!);
  onTestFinished(() => screen.dispose());
  return made as unknown as T;
};
const xs = (list: UiList<LeftBtnGui>) => list.children.map(({ x }) => Math.round(x));
const ys = (list: UiList<LeftBtnGui>) => list.children.map(({ y }) => Math.round(y));

let world: World;
beforeAll(async () => {
  world = await openShell();
  // The load is started, the world runs for a second, and only then is the promise awaited.
  const loading = loadPackages('Lobby');
  await world.run(1);
  await loading;
  UnlockLogic.instance.setAllUnlock(true);
});
afterAll(() => {
  // Tests move the clock, one of them to 2030, so it is set back to real time before the world
  // closes.
  FutureTimeManager.instance.setNowTime(Date.now());
  world.close();
});

test('a list shows what is open, and locked offers with their lock', () => {
  const locked = { UnlockType: 1001, UnlockProgress: 99 };
  useTables({
    scene_position: [
      row(1, 1, 2, { RANK: 5 }),
      row(2, 1, 1),
      row(3, 1, 2, { RANK: 9 }),
      row(11, 2, 1, offer(801, 3)),
      row(12, 2, 1, offer(801, 2)),
      row(13, 2, 1, { ...offer(801), ...locked }),
      row(14, 2, 1, offer(901)),
      row(303, 3, 1, locked),
      row(401, 3, 1),
      row(101, 3, 1, locked),
    ],
    business_config: [
      [801, 2],
      [802, 3],
    ].map(([BusinessID, Batch]) => ({ BusinessID, Batch, Position: '', Priority: '', ActivityDay: 0 })),
    scene_entrance: [
      ['A', 0],
      ['B', 0],
      ['C', 1001],
    ].map(([ActivityIcon, UnlockType], i) => ({
      EntranceID: i,
      PositionID: 5,
      ActivityIcon,
      UnlockType: `${UnlockType}`,
      UnlockProgress: '99',
      UnlockParam: '',
    })),
  });
  ActivityLogic.instance.setActivityListInfo([activity(1, 801, 2), activity(2, 802, 3)]);
  // In menu 1, Rank 2 comes before Rank 1, and between equal ranks RANK 9 comes before 5. In menu
  // 2, row 11 drops out because batch 2 of 801 is running and not 3, and row 14 because 901 has no
  // activity; row 13 stays despite its lock.
  expect([ids(1), ids(2), ids(3)]).toEqual([[3, 1, 2], [12, 13], []]);
  // A and B are both without a lock, and the later one is expected; C has a lock and is passed
  // over.
  expect(MainScenePoisitionCfg.getSceneEntranceIcon(5)).toBe('B');
  expect(world.faults).toEqual([]);
});

test('those on top stand in two rows from the right, and fold onto the first', async () => {
  // Menurecall is 1 for rows 1 and 3 only, which accounts for the two items of the shrink list.
  useTables({ scene_position: [1, 2, 3, 4, 5, 6].map(i => row(i, 2, i, { Menurecall: i % 2 && i < 4 ? 1 : 0 })) });
  const top = add<CompRightExt>('CompRight');
  top.updateRightData();
  // An item takes 140: four in the first row make 560, two in the second 280.
  expect([top.m_optionList, top.m_optionList2, top.m_shrinkList].map(list => [list.numItems, list.width])).toEqual([
    [4, 560],
    [2, 280],
    [2, 280],
  ]);
  expect(top.m_optionList.x + top.m_optionList.width).toBe(top.m_shrinkList.x + top.m_shrinkList.width);
  const before = xs(top.m_optionList);
  top._onClickArrow();
  await world.run(0.4);
  // Folded, all four items lie on the rightmost place, 3 times 140 = 420. The run of 0.4 seconds
  // before this lets the movement end.
  expect([before, xs(top.m_optionList), top.m_showAll.selectedPage]).toEqual([
    [0, 140, 280, 420],
    [420, 420, 420, 420],
    'no',
  ]);
  top._onClickArrow();
  await world.run(0.4);
  expect([xs(top.m_optionList), top.m_showAll.selectedPage]).toEqual([before, 'yes']);
});

test('those on the right fold to the few that stay; times run out', async () => {
  // Two and a half seconds ahead, so the countdown reads 00:00:02 with the fraction dropped.
  const soon = mtime.getTime() + 2500;
  useTables({
    scene_position: [1, 2, 3, 4, 5].map(i =>
      row(i, 1, i, { Menurecall: i < 3 ? 1 : 0, ...(i === 5 ? offer(1001, 0) : {}) }),
    ),
    business_config: [{ BusinessID: 1001, Batch: 1, Position: '', Priority: '', ActivityDay: 7 }],
  });
  ActivityLogic.instance.setActivityListInfo([activity(1, 1001, 1, soon)]);
  const side = add<CompLeftExt>('CompLeft');
  side.updateLeftData(null, 'right');
  const list = side.m_optionListRight;
  expect([
    list.numItems,
    list.height,
    side.m_shrinkListRight.numItems,
    (list.children[4] as LeftBtnGui).m_text.text,
  ]).toEqual([5, 595, 2, '00:00:02']);
  side._onClickArrow();
  side._onClickArrow(); // too soon
  await world.run(0.3);
  // Rows 1 and 2 stay, so two places remain, at 0 and 119, and the other items share the second.
  // The page 'no' shows that just one of the two clicks took effect; a second would have unfolded
  // the list again.
  expect([ys(list), side.m_showAll.selectedPage]).toEqual([[0, 119, 119, 119, 119], 'no']);
  FutureTimeManager.instance.setNowTime(soon + 1000); // after a while in the background
  await world.run(0.1);
  // The clock has jumped past the end of the offer, so its entrance is gone and four of five
  // remain.
  expect([list.numItems, world.faults]).toEqual([4, []]);
});

test('what is on today opens beside its button, and closes when a finger comes down elsewhere', async () => {
  const day = new Date(mtime.getTime());
  const at = (minutes: number) => {
    const time = new Date(day.getTime() + minutes * 60000);
    return [time.getHours(), time.getMinutes(), '00'].join(':');
  };
  // `pre` is in minutes from now. Event 201 with -10 is in its PreTime until +10; event 101 with
  // -30 has been in its OpenTime since -10, also until +10. Both are therefore on when the list is
  // built.
  const event = (ActivityID: number, pre: number, NeedClub = 0) => ({
    ActivityID,
    ActivityType: 6,
    Name: `第${ActivityID}`,
    NeedClub,
    ChildActivityType: 0,
    SignTime: '',
    PreTime: `${at(pre)}-${at(pre + 20)}`,
    OpenTime: `${at(pre + 20)}-${at(pre + 40)}`,
  });
  useTables({ activity_limit: [event(201, -10), event(101, -30, 1)] });
  // The instance is thrown away so that a new one reads the table set just above.
  ActivityLimitLogic.destroy();
  ActivityLimitLogic.instance._initActivityLimitTime();
  const btn = add<LeftBtnGui>('LeftBtn');
  const screen = await world.open(ModuleName.DinnerMaskModule, { btn });
  const { m_dinner } = screen.guiComp as unknown as { m_dinner: { x: number; m_list: UiList } };
  expect([m_dinner.x, m_dinner.m_list.numItems]).toEqual([btn.width / 2, 2]);
  // A tap inside the popup must leave it open; the tap on the button further down counts as
  // elsewhere and closes it.
  world.tap('DinnerMaskModule.m_dinner.m_list.0.m_btnComp');
  await world.run(0.2);
  expect(mmodule.isModuleOpened(ModuleName.DinnerMaskModule)).toBe(true);
  world.tap(btn);
  await world.run(0.5);
  expect([mmodule.isModuleOpened(ModuleName.DinnerMaskModule), world.faults]).toEqual([false, []]);
});

test('the left list is hidden while it is empty, and appears when an event begins', async () => {
  const clock = FutureTimeManager.instance;
  // Two seconds before PreTime begins at 19:50:00. The list is hidden now, and the run of three
  // seconds carries the clock past the start. Months count from 0, so this is January.
  clock.setNowTime(new Date(2030, 0, 7, 19, 49, 58).getTime());
  clock.start();
  const times = { SignTime: '', PreTime: '19:50:00-20:00:00', OpenTime: '20:00:00-20:30:00' };
  useTables({
    scene_position: [row(303, 3, 1)],
    activity_limit: [{ ActivityID: 101, ActivityType: 6, ChildActivityType: 0, ...times }],
  });
  ActivityLimitLogic.destroy();
  ActivityLimitLogic.instance._initActivityLimitTime();
  const side = add<CompLeftExt>('CompLeft');
  side.updateLeftData(null, 'left');
  expect(side.visible).toBe(false);
  await world.run(3);
  expect([side.visible, side.m_optionList.numItems]).toEqual([true, 1]);
});

test('a sign steps out beside the entrances or fades below them, and comes back when they fold away', () => {
  const lobby = add<LobbyMainUIGui>('LobbyMainUI');
  const { m_left: side, m_rightTop, m_bg } = lobby;
  const secondRow = m_rightTop.m_optionList2;
  const sign = m_bg.m_layer3.m_btnSwordTomb;
  // With no height on the side and the second row hidden, nothing covers the sign, and its home
  // position can be read.
  side.height = 0;
  secondRow.visible = false;
  const signs = new SignsBelowEntrances(lobby);
  signs.update();
  const home = sign.x;
  const { x, y } = sign.rectTo(lobby);
  side.height = 300;
  // The side's right edge reaches 30 into the sign. Stepping out to the right takes 30 plus the
  // gap of 12, hence 42, which is below 80 and leaves the sign fully visible.
  side.setXY(x + 30 - side.width, y - 20);
  signs.update();
  expect([sign.x, sign.alpha]).toEqual([home + 42, 1]);
  side.width = 240;
  // Now the right edge lies 140 beyond the sign's left one. A step to the right would take 152,
  // one to the left 112 plus the sign's width; both exceed 80 + 12 = 92, where alpha reaches 0.
  side.setXY(x - 100, y - 20);
  signs.update();
  expect(sign.alpha).toBe(0);
  // No update() call follows, on purpose for this check: the change of size alone must bring the
  // sign back.
  side.height = 0;
  expect([sign.x, sign.alpha]).toEqual([home, 1]);

  const row = secondRow.rectTo(lobby);
  // Shifts the whole group by the difference, so that the second row starts 100 left of the sign
  // and level with its top.
  m_rightTop.setXY(m_rightTop.x + x - 100 - row.x, m_rightTop.y + y - row.y);
  secondRow.visible = true;
  signs.update();
  expect(sign.alpha).toBe(0);
  // Again without update(): the page change must trigger it, and on 'no' the second row no longer
  // counts as an entrance.
  m_rightTop.m_showAll.selectedPage = 'no';
  expect([sign.x, sign.alpha]).toEqual([home, 1]);
});
