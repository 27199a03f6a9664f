import { expect, test } from 'vitest';
import { character, levelOf, roadEnd, setLevel, setRoadNode } from '#server/base/character';
import { heroesOf, refreshHeroes } from '#server/base/heroes';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { meetings } from '#server/features/travel/meetings';
import { road } from '#server/features/travel/road';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID } from '#src/game/net/PacketID';
import type { CompUIBase } from '#src/game/shell/CompUIBase';
import type { TravelMazeItemBtnGui } from '#src/gen/gui/Travel';
import type { UiComponent } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapFirstOf, tapInStory, topScreen } from '#test/story';
import { middleOf, tapAt, touchPoint } from '#test/touch';
import { mguideConst } from '#src/game/features/guide/GuideConst';
import { UNLOCK_TYPE } from '#src/game/features/guide/UnlockConst';
import type { GuideMainGui } from '#src/gen/gui/Guide';
import { GuideLogic } from '#src/game/features/guide/GuideLogic';
import { toPoint } from '#src/game/features/travel/screens/TravelModel';
import { TravelLogic } from '#src/game/features/travel/TravelLogic';

const MAIN = 'TravelMainViewModule';
const GUIDE = 'GuideMainModule';
const FIELD = 'BattleModule.m_center';
const MAZE = 'TravelMazeModule';

const rooms = (game: PlayedGame) =>
  game.find<UiComponent>(`${MAZE}.m_map.m_itemView`).children as TravelMazeItemBtnGui[];

const overlay = (game: PlayedGame) => (game.screens.includes(GUIDE) ? game.find<GuideMainGui>(GUIDE) : null);

/** The step whose hole is open; 0 for a lead-back, a pointer or none. */
const shownStep = (game: PlayedGame): number =>
  overlay(game)?.m_layer.visible && GuideLogic.instance.isGuideIng() ? GuideLogic.instance.getCurPosId() : 0;

/** Does what the overlay shows; false where it lets touches through. */
async function followGuide(game: PlayedGame): Promise<boolean> {
  const view = overlay(game);
  if (!view?.m_bg.visible && !view?.m_layer.visible) return false;
  if (shownStep(game) === mguideConst.GUIDE_POS_UI.GUIDE_POS_703)
    await game.drag(`${FIELD}.m_m_card2_3`, `${FIELD}.m_m_card5_3`);
  else if (view.m_layer.visible) tapAt(middleOf(view.m_layer.m_window));
  await game.run(1);
  return true;
}

/** Training is another feature's; here the heroes keep up with the player's level. */
function train(player: Player): void {
  const behind = heroesOf(player).filter(hero => hero.level < levelOf(player));
  for (const hero of behind) hero.level = levelOf(player);
  if (behind.length) refreshHeroes(player);
}

/** Taps what a player would on the topmost screen; returns that screen's name. */
async function tapOn(game: PlayedGame): Promise<string> {
  if (await followGuide(game)) return GUIDE;
  const top = topScreen(game);
  const tapFirst = (...members: string[]) => tapFirstOf(game, ...members);
  if (top === MAIN) {
    const hasGift = game.texts(`${MAIN}.m_travelRewardHero`).includes('已完成点击领取');
    tapFirst(hasGift ? 'm_travelRewardHero' : 'm_traveBottonView.m_travelBtn');
    await game.run(2.2);
  } else if (top === 'TravelTipModule') {
    await game.skip(3600);
    tapFirst('m_toTraveRewardBtn');
  } else if (top === 'TraveRewardModule') tapFirst('m_rewardBtn');
  else if (top === 'AccompanyGiftModule') tapFirst('m_selectItemsLsit');
  else if (top === 'AccpGifRedModule') tapFirst('m_boxBtn');
  else if (top === 'AccpRewardModule') tapFirst('m_getRewardBtn');
  else if (top === MAZE) {
    await game.run(0.2); // the popup of a new level comes with a delay
    const room = topScreen(game) === MAZE && rooms(game).find(one => one.m_ani.visible);
    if (room) await game.tap(room.m_bg, 1.5);
  } else if (top === 'NewNameModule') {
    game.type(`${top}.m_inputName`, '灯下客');
    tapFirst('m_btnConfirm');
  } else if (top === 'TravelResultAniModule') tapFirst('m_chestArea');
  else await tapInStory(game);
  await game.run(0.4);
  return top;
}

async function tapUntil(game: PlayedGame, done: () => unknown, most = 100): Promise<string[]> {
  const seen: string[] = [];
  while (!done() && seen.length < most) seen.push(await tapOn(game));
  expect(done(), `stuck on ${game.screens.join(', ')}; ${game.toasts.slice(-2).join(' ')}`).toBeTruthy();
  return seen;
}

const at =
  (node: number, done: number[] = []) =>
  (player: Player) => {
    setRoadNode(player, node);
    road.of(player).rooms = done;
  };

test('a new player walks the whole road by taps, from the opening to the last chest', async () => {
  const game = await PlayedGame.start();
  await game.enter();
  await game.shown('FirstCartoonModule');
  const { player } = game;
  await tapUntil(game, () => game.screens.includes(MAZE), 300);
  // Films need a browser; the opening goes on without its own.
  expect(game.takeFaults().filter(line => !line.includes('cannot play'))).toEqual([]);
  expect(game.find(`${MAZE}.m_closeBtn`).visible).toBe(false);

  for (let node = 1; node < roadEnd(); node++) {
    await tapUntil(game, () => character.of(player).travelId > node, 600);
    train(player);
  }
  await tapUntil(game, () => game.toasts.includes('敬请期待'));

  const times = (screen: string) => game.wanted.filter(name => name === screen).length;
  const stories = tables.rows('maze_travel').filter(room => room.AffairID);
  const fights = stories.filter(room => tables.find('affair_dialogue_mission', 'DialogueID', room.AffairID));
  expect(progressOf(player, PROGRESS.ROAD_EVENTS)).toBe(stories.length);
  expect([MAZE, 'BattleModule', 'BoxGameModule'].map(times)).toEqual([18, fights.length, 4]);
  expect(['TravelTitleTipModule', 'TravelResultAniModule', 'TravelNextUnlockModule'].map(times)).toEqual([3, 3, 3]);
  expect(player.name).toBe('灯下客');
  expect(heroesOf(player).map(hero => hero.roleId)).toContain(1020401);
  expect(game.find(`${MAIN}.m_travelRewardHero`).visible).toBe(false);

  await game.tap((game.find(MAIN).parent as CompUIBase).btnBack!);
  await game.shown('MainSceneModule');
}, 180_000);

/** Goes on along the road as the guides allow, leaving the screens that they lead to by the back button. */
async function walkGuided(
  game: PlayedGame,
  lastNode: number,
  onStep: (step: number) => Promise<boolean>,
): Promise<void> {
  await game.shown('FirstCartoonModule');
  await tapUntil(game, () => game.screens.includes(MAZE), 300);
  const { player } = game;
  const isOver = () => character.of(player).travelId > lastNode && !GuideLogic.instance.isShowGuide();
  for (let taps = 0; !isOver() && taps < 150 * lastNode; taps++) {
    const step = shownStep(game);
    if (step && (await onStep(step))) continue;
    if (await followGuide(game)) continue;
    const top = topScreen(game);
    const back = top && top !== MAIN && top !== 'BattleModule' && (game.find(top).parent as CompUIBase).btnBack;
    const point = back && touchPoint(back);
    if (point) tapAt(point);
    else if (top === 'MainSceneModule') tapFirstOf(game, 'm_bottom.m_btnPeople');
    else if (top) await tapOn(game);
    if (point || !top || top === 'MainSceneModule') await game.run(1.5);
    if (character.of(player).travelId > 4) train(player);
  }
  expect(isOver(), `stuck on ${game.screens.join(', ')} at step ${GuideLogic.instance.getCurPosId()}`).toBe(true);
}

test('a new player who follows the guides is shown each step of each', async () => {
  const game = await PlayedGame.guided();
  const shown = new Set<number>();
  await walkGuided(game, roadEnd() - 1, async step => !shown.add(step));
  const due = tables
    .rows('functionguide')
    .filter(
      ({ UnlockCondition: [type], UnlockProgress: [level] }) =>
        type !== UNLOCK_TYPE.PRESTIGE_LEVEL || level! <= levelOf(game.player),
    )
    .flatMap(guide => guide.Script);
  expect([...shown].sort()).toEqual(due.sort());
}, 180_000);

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
    const disturbed = new Set<number>();
    await walkGuided(game, 5, async step => {
      if (disturbed.has(step)) return false;
      disturbed.add(step);
      await disturb(game);
      return true;
    });
    expect([...disturbed]).toEqual(expect.arrayContaining([11, 21, 703, 32, 1001, 1101, 1401]));
  },
  180_000,
);

test('a half-played node is rebuilt, and its exit asks while a room is open', async () => {
  const game = await PlayedGame.as('veteran', at(5, [501, 502]));
  await game.open(MAZE);
  expect(rooms(game).map(room => room.m_ani.visible)).toEqual([false, false, true, true]);
  expect(game.find<UiComponent>(`${MAZE}.m_map.m_lineView`).numChildren).toBe(3);
  await game.tap(rooms(game)[3]!.m_bg, 1);
  await game.tap('AlertModule.m_btnNo');
  expect(character.of(game.player).travelId).toBe(5);
  await game.tap(rooms(game)[3]!.m_bg, 1);
  await game.tap('AlertModule.m_btnYes');
  expect(road.of(game.player)).toMatchObject({ rooms: [], boxes: [5] });

  await game.reconnect();
  await game.open(MAIN);
  expect(game.screens).toContain('TravelResultAniModule');
});

test('from the node before, the figure follows a curved stretch to its end, and the maze opens', async () => {
  const game = await PlayedGame.as('veteran', at(8));
  const [from, node] = [7, 8].map(id => tables.row('travel', 'TravelID', id));
  const [start, end] = [from!, node!].map(({ Position1 }) => toPoint(Position1));
  await game.open(MAIN);
  const figure = TravelLogic.instance.selfPlayerModel!.node;
  figure.setXY(start!.x, start!.y);
  await game.tap(`${MAIN}.m_traveBottonView.m_travelBtn`, 1);
  const [dx, dy] = [end!.x - start!.x, end!.y - start!.y];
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
  await game.skip(24 * 3600);
  await game.tap(rooms(game)[0]!.m_bg, 1);
  expect(game.screens).toContain('CommonEventModule');
});

test('the server refuses what the road does not allow', async () => {
  const game = await PlayedGame.as('newcomer');
  const other = await game.join('other', 'newcomer');
  const step = (nodeId: number) => () =>
    other.ask(PacketID.WS_MSG_GET_MAZE_EVENT, { nodeId, dlgId: 0, option: 0, para: '' });
  const claim = (type: number, travelId: number) => () =>
    other.ask(PacketID.WS_MSG_TRAVEL_GET_STAGE_REWARD, { type, travelId });
  expect(step(103)).toThrow('路还没通');
  expect(step(203)).toThrow('还没走到');
  expect(claim(2, 1)).toThrow('还没走到');
  at(4, [401, 402])(other.player);
  expect(step(403)).toThrow('声望等级');
  setLevel(other.player, 4);
  expect(step(401)).toThrow('已经了了');
  claim(2, 1)();
  expect(claim(2, 1)).toThrow('已经领过');
  expect(claim(2, 2)).toThrow('没有奖励');
  expect(claim(3, 1)).toThrow('没有这种');
  expect(() => other.ask(PacketID.WS_MSG_OPT_GET_REWAVE_BOX, { traveId: 5 })).toThrow('没有宝箱');
});

test('the rewards of the last node can be claimed, and a claimed row moves down', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await game.tap(`${MAIN}.m_travelRewardItem`);
  const before = game.player.count(ITEM_ID.INGOT);
  expect(game.texts('TravelStageRewardModule.m_mlist.1')[0]).toBe('完成游历3-7 (18/18)');
  await game.tap('TravelStageRewardModule.m_mlist.1.m_btnGet');
  expect(game.player.count(ITEM_ID.INGOT)).toBe(before + 500);
  expect(game.texts('TravelStageRewardModule.m_mlist.1')[0]).toBe('完成游历1-1 (18/1)');
});

test('a meeting is drawn by hand, played, and leaves a clue to read', async () => {
  const game = await PlayedGame.as('newcomer', at(5));
  await game.open(MAIN);
  await game.tap('偶遇');
  await game.tap('ComeAcroesModule.m_addComeBtn');
  expect(game.texts('ComeAcroesModule.m_addComeBtn')).toContain('(2/3)');
  const [title] = game.texts('ComeAcroesModule.m_mlist.0');
  await game.tap('ComeAcroesModule.m_mlist.0');
  await tapUntil(game, () => game.wanted.includes('PropModule') && game.screens.at(-1) === 'ComeAcroesModule');
  expect(meetings.of(game.player).list).toHaveLength(2);
  expect(game.texts('ComeAcroesModule.m_mlist')).not.toContain(title);

  expect(game.find('ComeAcroesModule.m_clueDot').visible).toBe(true);
  await game.tap('ComeAcroesModule.m_clueBtn');
  await game.tap(title!);
  expect(game.texts('MeetCommentModule.m_richRext')[0]).toContain('[阿盏]:');
  expect(TravelLogic.instance.clueDot()).toBe(false);
  expect(
    [PROGRESS.MEETINGS, PROGRESS.MEETINGS_SOUGHT, PROGRESS.CLUES_READ].map(type => progressOf(game.player, type)),
  ).toEqual([1, 1, 1]);
});
