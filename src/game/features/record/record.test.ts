/*
 * Plays fights, result screens, statistics and line-up editors in a simulated game with a server,
 * and checks what the player sees and what the modes and the server receive. Each test starts its
 * own `PlayedGame`, then taps by component path or visible text and lets game time pass with
 * `run`. `play` starts a fight with spies in place of the mode and skips to the result, while
 * `showBattleResult` opens a result with no fight before it. The waits matter, because results
 * count down and server answers can be delayed.
 */
import { expect, test, vi } from 'vitest';
import { storeFight } from '#server/base/fights/replays';
import { heroesOf } from '#server/base/heroes';
import { saveTeams, strongestTeams, teamsOf } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { mevent, mmodule } from '#src/framework';
import type { ADRecord, BattleADRecordModule } from '#src/game/bases/BattleADRecordModule';
import { ModuleName } from '#src/game/config/ModuleName';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { ArenaLogic } from '#src/game/features/arena/ArenaLogic';
import { type BattlePrepareData, mbattleConst } from '#src/game/features/battle/BattleConst';
import { mbattleEvent } from '#src/game/features/battle/BattleEvent';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { KnightFormationLogic } from '#src/game/features/knight/KnightFormationLogic';
import { mlevelPriConst } from '#src/game/features/vip/LevelPrivilegeConst';
import { mwujiEvent } from '#src/game/features/wuji/WujiEvent';
import { WujiLogic } from '#src/game/features/wuji/WujiLogic';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import type { CompFSRoleCardB3Gui } from '#src/gen/gui/Common';
import type { FightSC, RoleInfoSC, StarChallengeChapterSC } from '#src/gen/messages';
import type { UiProgress } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { duel, unfinishedFight } from '#test/fights/sampleFights';
import { tapAt } from '#test/touch';

const { FIGHT_TYPE, FIGHT_MODE } = mbattleConst;
const { BattleWinModule, BattleFailModule, BattleMTResultModule, BattleRecordModule, BattleModule, MainSceneModule } =
  ModuleName;
/** No result screen has anything there. */
const BARE = { x: 720, y: 1300 };
/**
 * A tap here has to leave the result just as one at `BARE` does; the second case below expects the
 * same calls for both.
 */
const BESIDE_REWARD = { x: 120, y: 900 };
/**
 * Owner of the event subscriptions, in place of a real screen or logic.
 */
const LISTENER = { fClassName: 'Mode', isValid: true };
const COINS = { itemId: 3010001, num: 500 };

/** Skips the running fight to its result. */
async function skipTo(game: PlayedGame, screen: string): Promise<void> {
  // The skip has to meet a fight that is under way, so this waits for the fight to run and gives
  // it half a second first.
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
  await game.run(0.5);
  BattleLogic.instance.setSkip(true);
  await game.shown(screen);
}

/** Plays the fight for a mode, and counts what the mode hears of it. */
async function play(
  game: PlayedGame,
  fightInfo: FightSC,
  screen: string,
  more: Partial<BattlePrepareData> = {},
  from?: number,
) {
  // One spy for each way a fight reports back: `battleEndFunc`, `nextFunc`, the exit event and
  // `nextChange`. Their calls tell which way out was taken, and how often.
  const mode = { ended: vi.fn(), next: vi.fn(), exit: vi.fn(), autoNext: vi.fn() };
  mevent.addEvent(LISTENER, mbattleEvent.BATTLE_EVENT.FIGHT_EXIT, mode.exit);
  const data = { fightType: FIGHT_TYPE.NORMAL, fightMode: FIGHT_MODE.SERVER_PUSH, fightInfo, missionId: 1 };
  const calls = { nextFunc: mode.next, nextChange: mode.autoNext };
  // `more` is spread last, so a test can replace a default such as `fightType`. `from` is passed
  // on as it is; the auto-next test gives a privilege there.
  BattleLogic.instance.doBattle({ ...data, ...calls, ...more }, { battleEndFunc: mode.ended }, from);
  await skipTo(game, screen);
  return mode;
}

async function tapBare(game: PlayedGame, spot = BARE): Promise<void> {
  // Two taps with no time between them: if each were handled, the mode would hear `ended` twice.
  tapAt(spot);
  tapAt(spot);
  await game.run(1);
}

/**
 * Offers the auto-next box already ticked, so a win moves on by itself unless something stops it.
 */
const TOWER = { showAutoNext: true, selAutoNext: true };

// Each case names the way out, whether the fight was won, the action and the calls expected.
// Tapping a win away gives `ended(true, false)`, one exit and `nextChange(false)`. Going on gives
// `ended(true)` and one `nextFunc`, with no exit. The link leads to another screen and calls none
// of the four.
test.each([
  ['a tap beside it', true, tapBare, { ended: [[true, false]], next: 0, exit: 1, autoNext: [[false]] }],
  [
    'a tap beside its reward',
    true,
    (game: PlayedGame) => tapBare(game, BESIDE_REWARD),
    { ended: [[true, false]], next: 0, exit: 1, autoNext: [[false]] },
  ],
  [
    'the next-stage button',
    true,
    (game: PlayedGame) => game.tap('下一关'),
    { ended: [[true]], next: 1, exit: 0, autoNext: [] },
  ],
  ['the countdown', true, (game: PlayedGame) => game.run(5), { ended: [[true]], next: 1, exit: 0, autoNext: [] }],
  ['a tap beside a defeat', false, tapBare, { ended: [[false, false]], next: 0, exit: 1, autoNext: [] }],
  ['a link', false, (game: PlayedGame) => game.tap('侠客升级'), { ended: [], next: 0, exit: 0, autoNext: [] }],
])('leaving a result by %s hands control back once', async (way, won, leave, heard) => {
  const game = await PlayedGame.as('veteran');
  const mode = await play(
    game,
    duel(game.player, [won], { rewardList: [COINS] }),
    won ? BattleWinModule : BattleFailModule,
    TOWER,
  );
  await leave(game);
  // Longer than the five seconds in which the countdown case moves on, so a countdown left running
  // after the screen closed would show up as an extra call.
  await game.run(7);
  expect({
    ended: mode.ended.mock.calls,
    next: mode.next.mock.calls.length,
    exit: mode.exit.mock.calls.length,
    autoNext: mode.autoNext.mock.calls,
  }).toEqual(heard);
  expect(game.screens.filter(name => name.startsWith('Battle'))).toEqual([]);
  // The prefix matches both 'a tap beside it' and 'a tap beside its reward', but not 'a tap beside
  // a defeat': goods are collected only in the two wins that are tapped away.
  expect(game.wanted.includes(ModuleName.PropCollectAnimModule)).toBe(way.startsWith('a tap beside it'));
  expect(game.wanted.includes(ModuleName.KnightModule)).toBe(way === 'a link');
});

test('skill upgrades come one by one up to the first faulty one, and no next stage starts behind them', async () => {
  const game = await PlayedGame.as('veteran');
  const { roleUId } = heroesOf(game.player)[0]!;
  // Four upgrades, from level 1 to 2 up to level 4 to 5. The third has a `breakLvl` of 0 and ends
  // the row, so two popups are expected and the valid fourth one never appears.
  const skillUpList = [1, 1, 0, 1].map((breakLvl, i) => ({ roleUId, skillId: 101, oLv: i + 1, nLv: i + 2, breakLvl }));
  const mode = await play(game, duel(game.player, [true], { skillUpList }), BattleWinModule, TOWER);
  const popups = () => game.wanted.filter(name => name === ModuleName.SkillUpgradeSuccessModule).length;
  await tapBare(game);
  for (const shown of [1, 2]) {
    // Six seconds are enough for the ticked countdown to run out, so a next stage that did not
    // wait for the popups would have started by the end of the test.
    await game.run(6);
    expect([popups(), mode.ended.mock.calls.length]).toEqual([shown, 0]);
    const popup = game.data[ModuleName.SkillUpgradeSuccessModule]!;
    // `wanted` also counts a popup that was asked for but is not open. Such a popup cannot be
    // hidden, so its close callback is called directly to let the next one come.
    if (mmodule.isModuleShow(ModuleName.SkillUpgradeSuccessModule))
      mmodule.hideModule(ModuleName.SkillUpgradeSuccessModule);
    else popup.closeCallback!();
  }
  await game.run(1);
  // The mode hears of the end only after the second popup has closed, and `next` stays at 0
  // although auto-next was ticked.
  expect([popups(), mode.ended.mock.calls.length, mode.next.mock.calls.length]).toEqual([2, 1, 0]);
});

test('the auto-next box counts down, stays off through a replay, and needs its privilege to be offered again', async () => {
  const game = await PlayedGame.as('veteran');
  const { TOWER_BATTAL_SKIP } = mlevelPriConst.LVEL_PRIVILEGE_TYPE;
  const tower = { ...TOWER, fightType: FIGHT_TYPE.TOWER_MAIN };
  const mode = await play(game, duel(game.player, [true]), BattleWinModule, tower, TOWER_BATTAL_SKIP);
  const box = game.find('BattleWinModule.m_win.m_btnCheckNext');
  // Unticking while the countdown still shows 3 proves that it was running and had not yet fired.
  await game.until('three seconds left', () => box.text.startsWith('3'));
  await game.tap(box);
  await game.tap('BattleWinModule.m_win.m_btnRecord');
  await game.tap('播放');
  await skipTo(game, BattleWinModule);
  // Outlasts the countdown once more: the result after the replay must not move on, and the box
  // must not be offered again.
  await game.run(6);
  expect([mode.autoNext.mock.calls, mode.next.mock.calls, box.visible]).toEqual([[[false]], [], false]);
});

test('a result without a played fight shows the points, can be replayed, and still ends at its mode', async () => {
  const game = await PlayedGame.as('veteran');
  const ended = vi.fn();
  const fight = duel(game.player, [true, false, true]);
  // The player defended: the statistics put the own side first, the result keeps the challenger on the left.
  const [left, right] = fight.fightRecordList;
  // With the ids exchanged, the player is the second side. `ownSideFirst` finds him at index 1 and
  // swaps entries 0 and 1 of its copy, so the statistics begin with `right`, while the fight's own
  // list keeps the challenger first.
  [left!.playerId, right!.playerId] = [right!.playerId, left!.playerId];
  BattleLogic.instance.showBattleResult(FIGHT_TYPE.SWORD_DEFEND, fight, { addSocre: 0, targetAddSocre: -12 }, ended);
  await game.shown(BattleMTResultModule);
  // Three duels won, lost and won give 2:1. A gain of 0 is still shown, as +0.
  expect(game.texts('BattleMTResultModule.m_compTop')).toEqual(expect.arrayContaining(['2:1', '+0', '-12']));
  await game.tap('BattleMTResultModule.m_btnRecord');
  expect(game.texts('BattleRecordModule.m_listRoleHurt.0.m_compRole')).toEqual([right!.name]);
  await game.tap('播放');
  await skipTo(game, BattleMTResultModule);
  const top = game.texts('BattleMTResultModule.m_compTop');
  // The replay's result is worked out from the fight again, so the score stays, but the points
  // given to the first result are gone.
  expect([top.includes('2:1'), top.includes('-12')]).toEqual([true, false]);
  await tapBare(game);
  // The end function handed to `showBattleResult` survives the replay and is called once, when the
  // second result is left.
  expect(ended.mock.calls).toEqual([[true, false]]);
});

test('a stored fight is replayed without a result; one that is gone is refused', async () => {
  const game = await PlayedGame.as('veteran');
  const fight = duel(game.player, [true]);
  const dataList = fight.fightRecordList;
  // No `playFunc` is given, so the play button asks the server for the fight by the id that
  // `storeFight` returned.
  await game.open(BattleRecordModule, { dataList, fightId: storeFight(game.server, fight) });
  await game.tap('播放');
  await game.shown(BattleModule);
  // A skipped replay goes straight back to the main scene; `wanted` shows that a win screen was
  // not even asked for.
  await skipTo(game, MainSceneModule);
  await game.run(1);
  expect([game.screens.includes(BattleModule), game.wanted.includes(BattleWinModule)]).toEqual([false, false]);

  // The server has no fight under this id, so its refusal reaches the player as a toast.
  await game.open(BattleRecordModule, { dataList, fightId: 'gone' });
  await game.tap('播放');
  expect(game.toasts.at(-1)).toContain('找不到');
});

test('statistics list heroes by place, on the scales of the chosen team, and forget the last fight', async () => {
  const game = await PlayedGame.as('veteran');
  const dataList = duel(game.player, [true, true]).fightRecordList;
  const hero = dataList[0]!.teamRecountDataList[0]!.recountDataList[0]!;
  // Copies one real hero with another place and damage. Healing is 0 throughout, which also tests
  // a scale whose maximum is 0.
  const team = (...heroes: [pos: number, hurt: number][]) => ({
    recountDataList: heroes.map(([pos, hurt]) => ({ ...hero, pos, hurt, cure: 0 })),
  });
  // The hero at place 4 comes first in the data but must be listed after the one at place 1. The
  // first bar is therefore 250 of the highest damage in this team's duel, 1000, which makes 25;
  // unsorted it would be 10. In the second team, 250 of 500 makes 50.
  dataList[0]!.teamRecountDataList = [team([4, 100], [1, 250]), team([1, 250])];
  dataList[1]!.teamRecountDataList = [team([1, 1000]), team([1, 500])];
  const bar = (column: string) =>
    game.find<UiProgress>(`BattleRecordModule.m_listRoleHurt.0.m_listHurt.0.${column}.m_bar`).value;
  await game.open(BattleRecordModule, { dataList });
  expect([bar('m_compHurt'), bar('m_compTreat')]).toEqual([25, 0]);
  await game.tap('BattleRecordModule.m_compTeam.m_list.1');
  expect(bar('m_compHurt')).toBe(50);
  await game.tap('BattleRecordModule.m_btnKinght');
  await game.tap('BattleRecordModule.m_listRoleEquip.0.m_listEquip.0.m_listSkill.0');
  expect(game.screens).toContain(ModuleName.PropSkillPreviewModule);
  await game.arrive();
  // The screen was left on the second team and the equipment page. Opened again, it must be back
  // on the first team's scale, 25 and not 50.
  await game.open(BattleRecordModule, { dataList });
  expect(bar('m_compHurt')).toBe(25);
});

// A win at 968 of 1100 fills the bar to 968 / 1100 = 0.88, and the extra score stands in brackets.
// In the second case the score has no upper limit beside it and the bar is full; `addScore` is a
// positive 40, and the minus sign comes from the defeat.
test.each([
  [true, { rankId: 4, curScore: 968, addScore: 24, extraSocre: 6 }, ['968/1100', ' +24(+6)'], 0.88],
  [false, { rankId: 10, curScore: 30, addScore: 40, extraSocre: 0 }, ['30', ' -40'], 1],
])('the arena block after a duel won: %s', async (won, outcome, texts, filled) => {
  const game = await PlayedGame.as('veteran');
  ArenaLogic.instance.setRankResult({ ...outcome, winStreak: 0 });
  BattleLogic.instance.showBattleResult(FIGHT_TYPE.ARENA_COMBAT, duel(game.player, [won]));
  await game.shown(won ? BattleWinModule : BattleFailModule);
  await game.run(1.5);
  const block = won ? 'BattleWinModule.m_win.m_arenaResult' : 'BattleFailModule.m_arenaResult';
  // Colour tags are removed, so only the visible characters are compared.
  const shown = ['m_lblRankScore', 'm_lblAddNum'].map(name => game.find(`${block}.${name}`).text.replace(/<.*?>/g, ''));
  expect([shown, game.find(`${block}.m_btnHelp`).visible]).toEqual([texts, won]);
  expect(game.find<UiProgress>(`${block}.m_progressRank`).share).toBeCloseTo(filled);
});

// The duel carries no rewards in any of the cases, so the type alone decides whether the line
// about winning nothing appears.
test.each([
  [FIGHT_TYPE.NORMAL, true],
  [FIGHT_TYPE.KNIGHT_SKILL_BREAK, false],
  [FIGHT_TYPE.WORLD_NPC, false],
])('a win of type %i without goods says that it brought nothing: %s', async (type, says) => {
  const game = await PlayedGame.as('veteran');
  BattleLogic.instance.showBattleResult(type, duel(game.player, [true]));
  await game.shown(BattleWinModule);
  await game.run(2);
  expect(game.texts(BattleWinModule).includes('没捡着东西，赢个痛快')).toBe(says);
});

// Both fights are lost by the challenger, but only the one that ended without a winner gives the
// round limit as its reason.
test.each([
  ['out of rounds', true, unfinishedFight],
  ['with the whole team fallen', false, (player: Player) => duel(player, [false])],
])('a defeat %s names the rounds as its reason: %s', async (_, says, fight) => {
  const game = await PlayedGame.as('veteran');
  BattleLogic.instance.showBattleResult(FIGHT_TYPE.NORMAL, fight(game.player));
  await game.shown(BattleFailModule);
  expect(game.texts(BattleFailModule).includes('打满1回合没分出胜负，算挑战的一方输')).toBe(says);
});

test("the star challenge's page leads to the next level without ending at the mode", async () => {
  const game = await PlayedGame.as('veteran');
  const wuji = WujiLogic.instance;
  const levels = [101, 102].map(levelId => ({ levelId, limitIds: [0] }));
  // Level 101 has just been fought and 102 is the chapter's current level, so the next-level
  // button has a target.
  const chapter = { chapterId: 1, star: 2, drawRewards: [], curLevelId: 102, levels };
  wuji.setChapterListInfo({ chapterList: [chapter], totalStar: 2, fastNum: 0 } as unknown as StarChallengeChapterSC);
  wuji.updateBattleData(1, 101, [0], []);
  const challenged: unknown[] = [];
  wuji.addEvent(LISTENER, mwujiEvent.CHALLENGE_LEVEL, ({ data }) => void challenged.push(data));
  const mode = await play(game, duel(game.player, [true]), BattleWinModule, {
    fightType: FIGHT_TYPE.WUJI,
    extData: { levelId: 101 },
  });
  await game.run(1);
  await game.tap('下一关');
  // The button raises the challenge event for level 102 itself, and `battleEndFunc` is not called.
  expect([challenged, mode.ended.mock.calls]).toEqual([[{ chapterId: 1, levelId: 102 }], []]);
  expect(game.screens).not.toContain(BattleModule);
});

const { ARENA_DEFEND: fid } = FORMATION_FID;
/**
 * The hero ids of each team as the server holds them, sorted, so comparisons ignore the places
 * within a team.
 */
const stored = (player: Player, teamCount: number) =>
  teamsOf(player, fid, 0, teamCount).map(team => team.map(({ hero }) => hero.roleUId).sort());

test('a stored line-up is edited and saved', async () => {
  const game = await PlayedGame.as('veteran');
  // Changes the levels in the player's data after the line-up was stored. A card that shows 77
  // therefore takes its level from there.
  for (const role of muser.myData.roleInfoList) muser.myData.updateOneRole({ ...role, level: 77 } as RoleInfoSC);
  const callBack = vi.fn();
  await game.open(ModuleName.FormationFSRoleModule, { fid, callBack });
  expect(game.find('FormationFSRoleModule.m_m_card1_3.m_lblLevel').text).toBe('77级');
  await game.tap('全部下阵');
  expect(game.find('FormationFSRoleModule.m_fightPower').text).toBe('0');
  await game.tap('FormationFSRoleModule.m_compHead.m_listHead.1');
  await game.tap('保存');
  expect(stored(game.player, 1)[0]).toHaveLength(1);
  // One call with one argument, a list that holds a single team of one hero.
  expect(callBack.mock.calls).toEqual([[[expect.objectContaining({ length: 1 })]]]);
});

test.each([
  { editor: ModuleName.FormationFSRoleModule, data: { fid }, late: 0.3 },
  { editor: ModuleName.FormationFSRoleModule, data: { fid }, late: 2.5 },
  { editor: ModuleName.KnightFSRoleModule, data: { fid: 1 }, late: 2.5 },
])('$editor starts from the last save, and an answer $late s late undoes no edit', async ({ editor, data, late }) => {
  // The two editors keep their line-ups in different places: knight presets in
  // `KnightFormationLogic`, the others in the player's data.
  const game = await PlayedGame.as('veteran');
  const presets = () => KnightFormationLogic.instance.getBattleFormationByFid(1)!.posMap.length;
  const placed = () =>
    editor === ModuleName.KnightFSRoleModule ? presets() : muser.myData.getFormationById(fid, 0)!.posList[0]!.length;
  // Counts the cards that show a hero, which is the editor's state and may be ahead of what was
  // saved.
  const shown = () =>
    [1, 2, 3, 4, 5, 6, 7].filter(
      n => game.find<CompFSRoleCardB3Gui>(`${editor}.m_m_card${n}_3`).m_hasRole.selectedPage === 'yes',
    ).length;
  game.server.trouble.late = late;
  await game.open(editor, data);
  await game.tap(`${editor}.m_btnDown`);
  await game.tap(`${editor}.m_compHead.m_listHead.0`, 0.1);
  // Waits only 0.05 s, less than the server's delay, so the editor is opened again before its own
  // save has been confirmed. It must still start from that save, with one hero.
  await game.tap(`${editor}.m_btnSave`, 0.05);
  await game.open(editor, data);
  expect(shown()).toBe(1);
  await game.tap(`${editor}.m_compHead.m_listHead.1`, 0.1);
  // The wait outlasts the delay, so the answer to the first save, which knows one hero, is in
  // before the count. The two heroes added since then must remain.
  await game.tap(`${editor}.m_compHead.m_listHead.2`, late + 1);
  expect(shown()).toBe(3);
  await game.tap(`${editor}.m_btnSave`, 0.05);
  // The save counts at once, before the server's answer, and the answer must not change it.
  expect(placed()).toBe(3);
  await game.run(late + 1);
  expect(placed()).toBe(3);
});

test('a refused save leaves the line-up as the server has it', async () => {
  const game = await PlayedGame.as('veteran');
  const before = muser.myData.getFormationById(fid, 0)!.info.teamList;
  game.server.trouble.refused.set(PacketID.WS_MSG_FACTION_INFO_UPDATE, '不行');
  await game.open(ModuleName.FormationFSRoleModule, { fid });
  await game.tap('FormationFSRoleModule.m_compHead.m_listHead.0');
  // The second of waiting lets the refusal arrive, after which the line-up must equal the one
  // before the edit.
  await game.tap('保存', 1);
  expect(muser.myData.getFormationById(fid, 0)!.info.teamList).toEqual(before);
});

test('a hero who grows while his line-up is edited has grown in every team', async () => {
  const game = await PlayedGame.as('veteran', player => saveTeams(player, fid, strongestTeams(player, 3)));
  await game.open(ModuleName.FormationFSRoleModule, { fid, teamCount: 3 });
  // The heroes change while the editor is already open, so it has to follow the player's data and
  // not the copies it started with.
  for (const role of muser.myData.roleInfoList) muser.myData.updateOneRole({ ...role, level: 77 } as RoleInfoSC);
  // Visits the second team and then the first, so each has to show the new level after a change of
  // tab.
  for (const team of [1, 0]) {
    await game.tap(`FormationFSRoleModule.m_team.m_list.${team}`);
    expect(game.find('FormationFSRoleModule.m_m_card1_3.m_lblLevel').text).toBe('77级');
  }
});

test('teams change places by dragging, and the editor then knows who stands in which', async () => {
  const game = await PlayedGame.as('veteran', player => saveTeams(player, fid, strongestTeams(player, 3)));
  const [first, second, third] = stored(game.player, 3);
  const exchange = async (from: number, to: number, button: string) => {
    // The entry after the three teams opens the screen that reorders them.
    await game.tap('FormationFSRoleModule.m_team.m_list.3');
    await game.drag(`BattleMFOrderModule.m_listFormation.${from}`, `BattleMFOrderModule.m_listFormation.${to}`);
    await game.tap(`BattleMFOrderModule.${button}`);
  };
  await game.open(ModuleName.FormationFSRoleModule, { fid, teamCount: 3 });
  await exchange(0, 2, 'm_btnSure');
  // The two teams trade places and the second one stays put; moving the first to the end would
  // have given second, third, first.
  expect(stored(game.player, 3)).toEqual([third, second, first]);

  await exchange(0, 1, 'm_btnCancel');
  expect(stored(game.player, 3)).toEqual([third, second, first]);
  await game.tap('全部下阵');
  await game.tap('保存');
  // Emptying the team on screen and saving shows which order the editor holds. Had it kept the old
  // one, the last team would be `third` instead of `first`.
  expect(stored(game.player, 3)).toEqual([[], second, first]);
});

test('the six sample rows change places by dragging', async () => {
  const game = await PlayedGame.as('veteran');
  const list = 'BattleQueueOrderModule.m_listFormation';
  await game.open(ModuleName.BattleQueueOrderModule);
  await game.drag(`${list}.0`, `${list}.2`);
  const rows = [0, 1, 2].map(i => game.find(`${list}.${i}`));
  // Takes the second character of each text, the row's number. Dragging row 0 onto row 2 turns
  // 123456 into 321456.
  expect(game.texts(list).map(text => text[1])).toEqual([...'321456']);
  // The rows must also lie in their proper places again: the first two above the third, which is
  // not above itself, and none still scaled from the drag.
  expect(rows.map(row => [row.y < rows[2]!.y, row.scaleX])).toEqual([
    [true, 1],
    [true, 1],
    [false, 1],
  ]);
});

test('a report offers revenge only for a loss against a player, and tabs keep their reports', async () => {
  const game = await PlayedGame.as('veteran');
  const { binder } = await game.open<BattleADRecordModule>(ModuleName.BattleADRecordModule);
  const { personal } = duel(game.player, [true]).fightRecordList[1]!;
  // A `win` of 1 is a victory, and 2 is a defeat. A `robot` of 1 marks an opponent who is no
  // player.
  const report = (win: number, addSocre: number, robot?: number) =>
    ({ robot, info: { win, addSocre, personal, nickName: '某', time: Date.now() - 90_000 } }) as ADRecord;
  // The defence reports come first here, so the tabs must choose by `type` and not by position.
  binder!.setRecList([
    { type: 2, infos: [report(2, -12), report(2, 0, 1), report(1, 15)] },
    { type: 1, infos: [report(1, 7)] },
  ]);
  const rows = (count: number) =>
    Array.from({ length: count }, (_, i) => {
      const row = `BattleADRecordModule.m_list.${i}`;
      return [game.find(`${row}.m_compRank`).text, game.texts(row).includes('复仇')];
    });
  await game.tap('进攻');
  expect(rows(1)).toEqual([['<color=#137833>  +7</color>', false]]);
  await game.tap('防守');
  // Only the first report offers revenge: the second was lost to a robot, and the third was won.
  // The lost one at 0 points still gets a minus sign.
  expect(rows(3)).toEqual([
    ['<color=#ca2121> -12</color>', true],
    ['<color=#ca2121> -0</color>', false],
    ['<color=#137833>  +15</color>', false],
  ]);
});
