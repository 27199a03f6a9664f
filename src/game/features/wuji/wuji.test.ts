/*
 * Plays the star challenge through its real screens against the game's own server code, then
 * compares what the screens show, what the client's logic holds and what the server has stored.
 * Most tests start from the 'veteran' player, sometimes altered by a setup function before play
 * begins. Taps name either a path into a screen or a text on it, and their order matters, as each
 * acts on the screen that the one before left open. The last test skips the screens and sends
 * requests straight to the server.
 */
import { expect, test, vi } from 'vitest';
import { setLevel } from '#server/base/character';
import { heroesOf } from '#server/base/heroes';
import { saveTeams, strongestTeams } from '#server/base/lineups';
import { setAmount } from '#server/base/wallet';
import type { Player } from '#server/core/Player';
import { PROGRESS, progressOf } from '#server/core/progress';
import { tables } from '#server/core/Tables';
import { setStars, stars } from '#server/features/wuji';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { WujizhenLevelItemGui } from '#src/gen/gui/Wuji';
import type { UiComponent } from '#src/uikit';
import { closeTop, skipToResult } from '#test/fights/ladders';
import { PlayedGame } from '#test/playedGame';
import { filterRoleListByLimit } from '#src/game/features/wuji/starRule';
import { WujiCfg } from '#src/game/features/wuji/WujiCfg';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';
import { mwujiProto } from '#src/game/features/wuji/WujiProto';
import { mwujiUtil } from '#src/game/features/wuji/WujiUtil';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';

const DOOR = 'MainSceneModule.m_bg.m_layer1.m_btnWuji';
const MAIN = 'WujiMainModule';
const QUICK = 'WujiQuickWinsModule';
const ATTACKER = 103;
const logic = () => WujiLogic.instance;

/** The first levels have all their stars, the others none. */
function clearLevels(player: Player, count: number): void {
  // Overwrites just these three fields of the server's record; others, such as `fastNum`, keep
  // their values.
  Object.assign(stars.of(player), { met: {}, claimed: [], chapters: 1 });
  // Level ids of the first chapter are 100 plus the position, so a count of 9 fills 101 to 109 and
  // leaves 110 as the next. Counts above 10 would leave the chapter.
  for (let i = 1; i <= count; i++) setStars(player, 100 + i, [0, 1, 2]);
}

/** The strongest attackers and nobody else. */
function sendAttackers(player: Player): void {
  // `ids` holds the hero objects themselves, so `includes` below compares by reference and not by
  // id.
  const ids = heroesOf(player).filter(({ roleId }) => tables.row('role', 'RoleID', roleId).RoleLocation === ATTACKER);
  const teams = strongestTeams(player, 1, hero => ids.includes(hero));
  saveTeams(player, FORMATION_FID.WUJI, teams);
}

test('a level is won with some stars and then with all; its boxes open, and the next chapter', async () => {
  // Nine full levels put the player before 110, the last level of the chapter. The team of
  // attackers is strong enough to win there but misses the target at position 0, which leaves a
  // star for the second fight.
  const game = await PlayedGame.as('veteran', player => {
    clearLevels(player, 9);
    sendAttackers(player);
  });
  await game.tap(DOOR);
  await game.tap('挑战');
  await game.tap('开战');
  expect(await skipToResult(game)).toBe(true);
  const first = logic().getBattleResult();
  expect(first.limitIds).toContain(1);
  expect(first.limitIds).not.toContain(0);
  expect(first.rewardList).not.toEqual([]);

  await game.tap('再战一场', 1);
  // The line-up changes while the list of targets is folding.
  await game.tap('BattleModule.m_btnWujiLimit', 0);
  await game.tap('一键上阵');
  await game.tap('开战');
  await skipToResult(game);
  // The second win completes the stars but pays nothing, because the first-clear reward was
  // already given.
  expect(logic().getBattleResult()).toMatchObject({ levelId: 110, limitIds: [0, 1, 2], rewardList: [] });
  // With no star left to win, the result screen no longer offers another fight.
  expect(game.texts('BattleWinModule')).not.toContain('再战一场');
  await closeTop(game);
  await game.shown('PropModule');
  // The two popups come one after the other: the new chapter is announced only once the rewards
  // are closed.
  expect(game.screens).not.toContain('WujiNewChapterModule');
  // No box was tapped, yet all three are drawn once the chapter has its 30 stars.
  expect(logic().getChaterInfoById(1)?.drawRewards).toHaveLength(3);
  await closeTop(game);
  expect(game.texts('WujiNewChapterModule.m_lblChapterNum')).toEqual(['2']);
  await closeTop(game);
  await game.tap(`${MAIN}.m_map2.m_map.m_level2`);
  // Level 202 is tapped while 201 is uncleared. The tap gives a hint and leaves the selection
  // alone, so the challenge below still goes to 201.
  expect(game.toasts.at(-1)).toContain('前一关');
  await game.tap('挑战');
  expect(BattleLogic.instance.prepareData?.extData).toEqual({ chapterId: 2, levelId: 201 });
  // Ten levels with three stars each make 30 stars and 10 perfect levels.
  expect([PROGRESS.STARS, PROGRESS.STAR_LEVELS_PERFECT].map(type => progressOf(game.player, type))).toEqual([30, 10]);
  BattleLogic.instance.exitBattle(true);
  await game.tap(`${MAIN}.m_btnRank`, 1);
  expect(RankLogic.instance.getListByRankId(mrankConst.RANK_ID.WUJI, 0).myRank).toMatchObject({
    score: 30,
    extendData: { level: 110 },
  });
});

test('after a new clear, a fight for stars in an earlier chapter leaves the player there, and the newest its marker', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await game.tap('挑战');
  await game.tap('开战');
  await skipToResult(game);
  await closeTop(game);

  await game.tap('速胜');
  await game.tap('补星');
  await game.tap(`${QUICK}.m_chapterList.0`);
  await game.tap(`${QUICK}.m_chapterList.0.m_list.0.m_compBtn`);
  await game.tap('挑战');
  await game.tap('一键上阵');
  await game.tap('开战');
  await skipToResult(game);
  // Level 105 lies in chapter 1, behind the newest level, which is in chapter 2.
  expect(logic().getBattleResult()).toMatchObject({ levelId: 105, limitIds: [0, 1, 2] });
  await closeTop(game);

  await game.tap('记录');
  // The record list opens for the selected level, which shows that the page stayed at 105 and did
  // not jump to the newest one.
  expect(game.data.WujiRecordListModule).toMatchObject({ chapterId: 1, levelId: 105 });
  await closeTop(game);
  await game.tap(`${MAIN}.m_btnChapter`);
  await game.tap(`${MAIN}.m_chapterList.1.m_bg`);
  // The first fight cleared 205, so 206 carries the marker even though another level was fought
  // since.
  expect(game.find<WujizhenLevelItemGui>(`${MAIN}.m_map2.m_map.m_level6`).m_new.selectedPage).toBe('yes');
  await game.tap(`${MAIN}.m_map2.m_map.m_level6`);
  await game.tap('记录');
  expect(game.data.WujiRecordListModule).toMatchObject({ chapterId: 2, levelId: 206 });
  await game.tap('WujiRecordListModule.m_listRecord.0.m_btnData');
  await game.tap('BattleRecordModule.m_btnPlay', 1);
  expect(BattleLogic.instance).toMatchObject({ isRecord: true, missionId: 9000235 });
});

test.each([1, -1])('of all heroes, one tap lines up those for every star of a level, on the side %i', async side => {
  // The sign of the morality decides `isHonest`, and with it which of a faction target's two
  // values applies. Both sides are run because a team that fits one may fail the other.
  await PlayedGame.as('veteran', player => void setAmount(player, ITEM_ID.MORAL, 500 * side));
  // One made-up hero for each role that has a Position. `fight` equals the quality, so that rarer
  // heroes count as stronger, and the role's id serves as a unique `roleUId`.
  const everybody = tables
    .rows('role')
    .filter(({ Position }) => Position)
    .map(({ RoleID, Quality: quality }) => ({
      roleUId: String(RoleID),
      roleId: RoleID,
      quality,
      fight: quality,
      breakLv: 0,
      potential: 0,
      level: 1,
    }));
  // A level whose targets are met adds nothing; any other adds its id and targets, so a failure
  // prints exactly which levels went wrong.
  const missed = tables.rows('starchallenge_level').flatMap(({ LevelID, Target }) => {
    const team = mwujiUtil.selectLimitRole(LevelID, everybody, 5);
    const groups = mroleUtil.classifyRoleByC_F_L_L(team);
    const isMet = (id: number) => filterRoleListByLimit(WujiCfg.getStarLimitCfg(id)!, groups, muser.myData.isHonest);
    const open = logic().getOpenTargets(LevelID);
    return open.every(isMet) ? [] : [[LevelID, ...Target]];
  });
  expect(missed).toEqual([]);
});

test('on a slow line the player is not taken back from the chapter that he has turned to', async () => {
  const game = await PlayedGame.as('veteran');
  game.server.trouble.late = 2.5;
  await game.open(MAIN);
  // The star label stands in for the chapter: 26 of 30 is what this player has in the first one.
  const isFirstChapter = () => game.texts(MAIN).includes('(26/30)');
  await game.tap(`${MAIN}.m_btnChapter`, 3);
  await game.tap(`${MAIN}.m_chapterList.0.m_bg`);
  expect(isFirstChapter()).toBe(true);
  // Asks for the chapters again while an older one is on view. The run of 3 outlasts the delay of
  // 2.5, so the reply has arrived before the second check.
  mwujiProto.onWujiChapterInfoReq();
  await game.run(3);
  expect(isFirstChapter()).toBe(true);
});

test('quick wins are free, then bought, then used up until the next day', async () => {
  const game = await PlayedGame.as('veteran');
  const before = game.player.count(ITEM_ID.INGOT);
  await game.open(QUICK);
  const states = [];
  for (let i = 0; i < 5; i++) {
    // Read before the tap, as state, wins left and price, so the first entry describes an
    // untouched day.
    states.push(logic().getQuickWinsStateAndPrice().join());
    await game.tap(`${QUICK}.m_btnQuickWins`);
    if (game.screens.includes('AlertPropCostModule')) await game.tap('确定'); // the first that costs something
    await game.shown('PropModule');
    await closeTop(game);
  }
  expect(states).toEqual(['free,5,0', 'free,4,0', 'pay,3,20', 'pay,2,50', 'pay,1,100']);
  expect(logic().getQuickWinsStateAndPrice()).toEqual(['over', '0', '0']);
  // Two free wins, then 20 + 50 + 100 = 170 ingots.
  expect(game.player.count(ITEM_ID.INGOT)).toBe(before - 170);
  // A whole day in seconds; the free wins are back after the next login.
  await game.skip(86_400);
  await game.reconnect();
  expect(logic().getQuickWinsRedDot()).toBe(true);
});

test('two taps on the last free quick win do not buy another', async () => {
  // One of the two free wins is already used, so a single one is left.
  const game = await PlayedGame.as('veteran', player => void (stars.of(player).fastNum = 1));
  await game.open(QUICK);
  // Set after the screen is open, so that only the quick win is slow. The second tap comes after
  // 0.2, before the reply at 0.4, when the client still shows a free win.
  game.server.trouble.late = 0.4;
  await game.tap(`${QUICK}.m_btnQuickWins`, 0.2);
  await game.tap(`${QUICK}.m_btnQuickWins`, 2);
  expect(stars.of(game.player).fastNum).toBe(2);
});

test("a chapter's list claims one box, and leads from a locked one to a level that has stars left", async () => {
  // With 110 full, the locked box leads to 105, checked at the end.
  const game = await PlayedGame.as('veteran', player => setStars(player, 110, [0, 1, 2]));
  const rows = 'WujiChapterRewardModule.m_rewardList';
  const states = () =>
    logic()
      .getChapterBoxes(1)
      .map(({ getState }) => getState);
  await game.open(MAIN);
  await game.tap('章节');
  await game.tap(`${MAIN}.m_chapterList.2.m_bg`);
  expect(game.toasts.at(-1)).toContain('30级');
  await game.tap(`${MAIN}.m_chapterList.0.m_starIcon`);
  // As the claim below turns 2 into 0, 2 is a box that waits, 0 one that was claimed and 1 one
  // still locked.
  expect(states()).toEqual([0, 2, 1]);
  // The rows are not in box order: row 0 is the waiting second box now, and the locked third one
  // after the claim.
  await game.tap(`${rows}.0.m_receiveBtn`);
  await closeTop(game);
  expect(states()).toEqual([0, 0, 1]);
  await game.tap(`${rows}.0.m_receiveBtn`);
  await game.tap('挑战');
  expect(BattleLogic.instance.prepareData?.extData).toEqual({ chapterId: 1, levelId: 105 });
});

test("the town's dot goes out with the last box", async () => {
  // Using up both free wins, and silencing achievements and ranks below, leaves the boxes as the
  // only reason for the dot.
  const game = await PlayedGame.as('veteran', player => void (stars.of(player).fastNum = 2));
  vi.spyOn(AchievementLogic.instance, 'achieventDot').mockReturnValue(false);
  RankLogic.instance.setRankRed([]);
  const dot = () => game.find<UiComponent>(DOOR).getController('redState')!.selectedPage;
  await game.tap(DOOR);
  await game.tap(`${MAIN}.m_box1`);
  await closeTop(game);
  // The first tap emptied only the chapter on view; a box of chapter 1 still waits and keeps the
  // dot lit.
  expect(dot()).toBe('yes');
  await game.tap('章节');
  await game.tap(`${MAIN}.m_chapterList.0.m_bg`);
  await game.tap(`${MAIN}.m_box2`);
  await closeTop(game);
  mmodule.hideModule(MAIN);
  await game.run(1);
  expect(dot()).toBe('no');
});

test('the server refuses what is locked, done or not due, and opens a chapter that waited for a level', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other', 'veteran');
  // Returns a function, because `toThrow` has to make the call itself to catch the refusal.
  const fight = (chapterId: number, levelId: number) => () =>
    other.ask(PacketID.WS_MSG_WUJI_BATTLE, { chapterId, levelId });
  expect(fight(2, 206)).toThrow('先过前一关');
  expect(fight(1, 205)).toThrow('先过前一关');
  expect(fight(3, 301)).toThrow('还没有开');
  expect(fight(1, 101)).toThrow('摘完了');
  for (const rewardId of [11000140, 11000142, 11000240])
    expect(() => other.ask(PacketID.WS_MSG_WUJI_GET_REWARD_BOX, { chapterId: 1, rewardId })).toThrow('没有可开');
  stars.of(other.player).fastNum = 5;
  expect(() => other.ask(PacketID.WS_MSG_WUJI_QUICK_WINS)).toThrow('用完了');
  // `fastNum` is still 5 here, yet the refusal is now about stars, so the server checks for a full
  // level before it counts the wins.
  clearLevels(other.player, 0);
  expect(() => other.ask(PacketID.WS_MSG_WUJI_QUICK_WINS)).toThrow('三颗星');

  setLevel(other.player, 23);
  // All ten levels are done, but at level 23 the second chapter stays shut, even after its info is
  // requested.
  clearLevels(other.player, 10);
  other.ask(PacketID.WS_MSG_WUJI_CHAPTER_INFO);
  expect(fight(2, 201)).toThrow('还没有开');
  setLevel(other.player, 24);
  // Reaching level 24 is noticed with this request, and the server then pushes the opened chapter
  // without being asked for it.
  other.ask(PacketID.WS_MSG_PLAYER_ATTR);
  expect(other.got(PacketID.WS_MSG_WUJI_CHAPTER_UPDATE)).toMatchObject([{ type: 1, chapter: { chapterId: 2 } }]);
});
