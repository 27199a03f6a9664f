/*
 * Plays the tournament through its panels while the server's own records are at hand to compare.
 * PlayedGame starts a game for a kind of player; taps find nodes by path or by label, and `run`
 * lets time pass so that answers and events arrive. skipTo moves the clock to a named moment of
 * the season. The tests that need a fresh sign-up go to scoreMatchEndTime first and then to
 * actOpenTime, in that order. Each test starts its own game, so none depends on what another has
 * done.
 */
import { expect, test, vi } from 'vitest';
import { reportScore, standings } from '#server/base/boards';
import { cardOf } from '#server/base/cards';
import { setLevel, setRoadNode } from '#server/base/character';
import { heroesOf, heroItem } from '#server/base/heroes';
import { setAmount } from '#server/base/wallet';
import { stageFight } from '#server/features/sword/matches';
import { boardOf, entrant, groupById, rankOf, reports, scoreOf } from '#server/features/sword/season';
import { countFight } from '#server/features/sword/tasks';
import { tables } from '#server/core/Tables';
import { PlayedGame } from '#test/playedGame';
import { mlang, mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { mbattleProto } from '#src/game/features/battle/BattleProto';
import { PacketID } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import type { CompSwordSignItemGui, SwordMainUIGui } from '#src/gen/gui/Sword';
import type { UiList } from '#src/uikit';
import { SwordLogic } from '#src/game/features/sword/SwordLogic';
import { mswordProto } from '#src/game/features/sword/SwordProto';
import { mswordRPUtil } from '#src/game/features/sword/SwordRPUtil';
import { close, findOpponent, hasDot, leaveResult, lineup, page, skipTo, top } from '#test/swordSeason';

const [MAIN, VS, RECORDS] = ['SwordMainModule', 'SwordPreVSModule', 'SwordADRecordModule'];
const { SWORD_ATTACK, SWORD_DEFEND } = FORMATION_FID;
const COIN = ITEM_ID.SWORD_COIN;

test('the sign-up and the gift for coming greet once a day, and not who has been there that day', async () => {
  const game = await PlayedGame.as('veteran');
  // Both records are deleted before the reconnect, so a name found afterwards can only come from
  // this login.
  const greetings = async () => {
    delete game.data.SwordNoticeSignModule;
    delete game.data.ActivityLoginModule;
    await game.reconnect();
    await game.run(1);
    return ['SwordNoticeSignModule', 'ActivityLoginModule'].filter(name => name in game.data);
  };
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  // The first login of the day brings both greetings, the second on the same day neither.
  expect((await greetings()).length).toBe(2);
  expect(await greetings()).toEqual([]);
  // A day later both would be due again. Opening the login gifts and the main screen counts as
  // having been there, so the last reconnect must stay quiet.
  await game.skip(24 * 3600);
  for (const day of [0, 1, 2]) {
    await game.open('ActivityLoginModule');
    await game.tap(`ActivityLoginModule.m_item${day}`);
    await game.arrive();
  }
  await game.open(MAIN);
  expect(await greetings()).toEqual([]);
});

// One game runs through all the stages, and each builds on the last: the score, the coins, the
// line-ups and the clock carry over. A step that is moved or dropped changes the numbers expected
// further down.
test('a whole season: sign-up, a match of three bouts, a lost defence avenged, tasks, and the final reward', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  await skipTo(game, 'scoreMatchEndTime');
  await game.run(2);
  // The season's end already counts as sign time, yet the entry has no dot until actOpenTime has
  // come.
  expect([SwordLogic.instance.isSignTime(), mswordRPUtil.entryRed()]).toEqual([true, false]);

  // The town calls once a day.
  await skipTo(game, 'actOpenTime');
  expect(mswordRPUtil.entryRed()).toBe(true);
  await game.reconnect();
  expect(game.data.SwordNoticeSignModule).toMatchObject({ showType: 0 });
  await game.open('SwordNoticeSignModule', { showType: 0 });
  await game.tap('上山');
  // Counted before the sign-up, so that the difference below is the fee alone.
  const ingots = player.count(ITEM_ID.INGOT);
  // Row 0 is the highest group, here 3, because the page lists the groups in reverse.
  await game.tap(`${page()}.m_listTeam.0.m_btnSign`);
  await game.tap('SwordSignModule.m_btnSign');
  await game.tap('SwordSignConfirmModule.m_btnSure');
  // Group and fee are checked together: the server has entered the player and taken 100 ingots.
  expect([entrant.of(player).groupId, ingots - player.count(ITEM_ID.INGOT)]).toEqual([3, 100]);
  // Both sign-up panels have closed by themselves, which leaves the main screen on top.
  expect([top(game), mswordRPUtil.hasSignRed()]).toEqual([MAIN, false]);

  // The score page turns by itself when the matches open.
  await game.tap(`${MAIN}.m_btnScore`);
  // Opening the score tab before the matches must not ask for a leaderboard.
  expect(game.sent).not.toContain(PacketID.WS_MSG_RANKID_LIST_INFO);
  await skipTo(game, 'scoreMatchOpenTime');
  await game.run(2);
  // A new entrant starts with 1000 points, and the place shown must equal the one the server works
  // out.
  expect(game.texts(`${page(1)}.m_rankSelf`)).toEqual(expect.arrayContaining([String(rankOf(player)), '1000']));

  // The teams are noted before the drag, as the order of the bouts is compared with them.
  const [coins, [first, second, third]] = [player.count(COIN), lineup(game, SWORD_ATTACK)];
  await findOpponent(game, page(1));
  const ownTeam = (row: number) => `${VS}.m_listFidCompare.${row}.m_fidInfo1.m_fidDetail`;
  // Dropping the third team on the first swaps the two, so the bouts run third, second, first.
  await game.drag(ownTeam(2), ownTeam(0));
  // Two taps with no time between them may start only one fight; the single coin spent, checked
  // below, shows it.
  await game.tap(`${VS}.m_btnStartFight`, 0);
  await game.tap(`${VS}.m_btnStartFight`, 0);
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
  const bouts = BattleLogic.instance.fightInfo!.processList;
  expect(bouts.map(({ rolesA }) => rolesA.map(role => role.roleId))).toEqual([third, second, first]);
  // Heroes fight at the level of the copies that SwordLogic holds.
  for (const { roleId, level } of bouts[0]!.rolesA)
    expect(level).toBe(SwordLogic.instance.getRoleInfoByRoleId(roleId)!.lv);
  await leaveResult(game);
  const score = scoreOf(player, 3);
  // The score has moved from 1000 by exactly what the newest report of an attack says, and one
  // coin is gone.
  expect([coins - player.count(COIN), score - 1000]).toEqual([1, reports.reports(player, 1)[0]!.addSocre]);
  expect(game.texts(`${page(1)}.m_rankSelf`)).toContain(String(score));

  // Two of three defending teams are sent home, and a bot comes by in the evening.
  await game.tap(`${page(1)}.m_btnDefence`);
  // The first two teams are chosen in turn and emptied, and the third keeps its five heroes.
  for (const team of [0, 1]) {
    await game.tap(`SwordFSRoleModule.m_team.m_list.${team}`);
    await game.tap('全部下阵');
  }
  await game.tap('保存');
  // Emptied teams are saved in their places, so the full one stays third and does not move up.
  expect(lineup(game, SWORD_DEFEND).map(team => team.length)).toEqual([0, 0, 5]);
  await close(game, MAIN);
  reportScore(game.server, boardOf(3), player.id, 1400); // into the middle of the field
  await game.skip(16 * 3600);
  // Reports of type 2 are those of defences, while type 1 was read for the player's own attack
  // above.
  const [defeat] = reports.reports(player, 2);
  // The defence was lost, and the score differs from the 1400 set above by just the reported
  // amount.
  expect([defeat!.win, scoreOf(player, 3)]).toEqual([0, 1400 + defeat!.addSocre]);
  await game.open(MAIN);
  expect(game.data.SwordRankCModule).toMatchObject({ curRank: rankOf(player) });
  mmodule.hideModule('PeakCurrentNoticeModule'); // it is the contest's hour
  await game.tap('查看战报');

  await game.tap(`${RECORDS}.m_list.0.m_btnRecord`);
  await close(game, 'BattleRecordModule');
  // The replay is started through the callback in the panel's data, which stays readable after the
  // panel has closed.
  (game.data.BattleRecordModule as { playFunc: () => void }).playFunc();
  await game.until('the replay', () => BattleLogic.instance.isFightIng);
  await game.run(1);
  // Once skipped, the replay must lead back to the reports and not to the main screen.
  BattleLogic.instance.setSkip(true);
  await game.until('the reports again', () => top(game) === RECORDS);

  // The revenge goes through the battle editor.
  await game.tap(`${RECORDS}.m_list.0.m_btnRevenge`);
  await game.tap(`${VS}.m_btnChangeFid`);
  // Three teams take two steps forward before the fight can start from the last.
  for (let i = 0; i < 2; i++) await game.tap('BattleModule.m_btnNextTeam');
  await game.tap('BattleModule.m_btnStartFight');
  await leaveResult(game);
  // The revenge is filed as an attack on the same opponent who won before, and this time it is
  // won.
  expect(reports.reports(player, 1)[0]).toMatchObject({ targetId: defeat!.targetId, win: 1 });
  // One revenge is counted, and the result leads back to the reports from which it began.
  expect([SwordLogic.instance.getSwordScenceInfo()!.revengeCount, top(game)]).toEqual([1, RECORDS]);
  await close(game, RECORDS);
  await close(game, 'SwordRankCModule');

  // Silver is counted before the claim, so that the 2000 below are the task's reward alone.
  const silver = player.count(ITEM_ID.SILVER);
  await game.tap(`${page(1)}.m_btnTask`);
  await game.tap('SwordTaskModule.m_list.0.m_btnGet');
  expect(player.count(ITEM_ID.SILVER) - silver).toBe(2000);
  // A claimed task gets state 3 and moves to the end of its list.
  expect(SwordLogic.instance.getSwordTaskInfo().get(1)!.at(-1)).toMatchObject({ taskId: 101, state: 3 });
  // The popup with the reward lies above the tasks and has to go first.
  await close(game, 'PropModule');
  await close(game, 'SwordTaskModule');

  await skipTo(game, 'scoreMatchCloseTime');
  // The nights of the peak contest have left their popups.
  for (let i = 0; i < 4 && top(game) !== MAIN; i++) await close(game, top(game)!);
  // After the close the button is grey but still takes taps, and answers them with a toast.
  expect(game.find(`${page(1)}.m_btnStartMatch`).grayed).toBe(true);
  await game.tap(`${page(1)}.m_btnStartMatch`);
  await game.until('the refusal', () => game.toasts.includes('积分赛已经结束'));
  // Enough points for the first place, which the letter at the end has to name.
  reportScore(game.server, boardOf(3), player.id, 5000);
  // The spy must be in place before the clock moves, as the letter is sent on the way.
  const did = vi.spyOn(player, 'did');
  await skipTo(game, 'scoreMatchEndTime');
  await game.run(3);
  // The season's end clears the group and keeps it as the last one.
  expect(SwordLogic.instance.getSwordScenceInfo()).toMatchObject({ groupId: 0, lastGroupId: 3 });
  // Whoever stays is offered a group as soon as the next sign-up begins.
  expect(game.texts(`${page()}.m_listTeam.0`)).not.toContain('报名');
  // Between seasons the page counts the four hours to the next sign-up, and the row offers no
  // button for it.
  expect(game.texts(`${page()}.m_richTime`).join('')).toBe('04小时 后开始报名');
  await skipTo(game, 'actOpenTime');
  expect(game.texts(`${page()}.m_listTeam.0`)).toContain('报名');
  expect(hasDot(game, `${MAIN}.m_btnSign`)).toBe(true);
  // Ten for the first place and five of the group's own.
  const goods = expect.arrayContaining([{ itemId: 3010034, num: 15 }]);
  expect(did).toHaveBeenCalledWith(
    'mailSent',
    expect.objectContaining({ content: expect.stringContaining('第1。'), goods }),
  );
});

test("a newcomer's season, entered by the hub's card", async () => {
  // The amounts are tight on purpose: 2000 silver is exactly the fee of group 1, as the 0 after
  // the sign-up shows, and one coin pays for one match.
  const game = await PlayedGame.as('newcomer', player => {
    setLevel(player, 25);
    setRoadNode(player, 12);
    setAmount(player, ITEM_ID.SILVER, 2000);
    setAmount(player, COIN, 1);
  });
  const { player } = game;
  const CARD = 'ArenaMainModule.m_items.m_item2';
  const signButton = (row: number) => `${page()}.m_listTeam.${row}.m_btnSign`;
  await skipTo(game, 'scoreMatchEndTime');
  await game.reconnect();
  await game.tap('MainSceneModule.m_bg.m_layer2.m_btnArena');
  await game.tap(CARD);
  // Before the sign-up opens the card has no dot, and a tap on it leaves the player in the arena.
  expect([top(game), hasDot(game, CARD)]).toEqual(['ArenaMainModule', false]);
  await skipTo(game, 'actOpenTime');
  await game.run(1);
  expect(hasDot(game, CARD)).toBe(true);

  await game.tap(CARD);
  const states = [0, 1, 2].map(row => game.find<CompSwordSignItemGui>(`${page()}.m_listTeam.${row}`).m_ctrlSign);
  // The rows run from the highest group down, so only the last, group 1, is unlocked for this
  // player.
  expect(states.map(state => state.selectedPage)).toEqual(['no', 'no', 'can']);
  await game.tap(signButton(0));
  // A locked row opens no panel.
  expect(top(game)).toBe(MAIN);
  await game.tap(signButton(2));
  await game.tap('SwordSignModule.m_btnSign');
  // The panel could not deal a full team from the heroes at hand, so it refuses before any price
  // is asked.
  await game.until('the refusal', () => game.toasts.includes(mlang.text('SWORD').SIGN.ROLE_LESS));
  await close(game, 'SwordSignModule');

  // Only roles the player lacks are taken, so that each of the four items brings a new hero.
  const recruits = tables.rows('role').filter(({ RoleID }) => !heroesOf(player).some(hero => hero.roleId === RoleID));
  player.give(recruits.slice(0, 4).map(({ RoleID }) => heroItem(RoleID)));
  await game.run(1);
  // Reopening matters: the panel deals at its update, and only now are there heroes enough for a
  // full team.
  await game.tap(signButton(2));
  await game.tap('SwordSignModule.m_btnSign');
  await game.tap('SwordSignConfirmModule.m_btnSure');
  expect([entrant.of(player).groupId, player.count(ITEM_ID.SILVER)]).toEqual([1, 0]);

  // The four have joined since the main screen asked for the copies, which the editor needs.
  await skipTo(game, 'scoreMatchOpenTime');
  await game.tap(`${MAIN}.m_btnScore`);
  await findOpponent(game, page(1));
  // The opponent's id is read after the search, which chooses it, and before the fight.
  const [finished, { foeId }] = [vi.spyOn(mthinkUtil, 'battleFinish'), entrant.of(player)];
  await game.tap(`${VS}.m_btnChangeFid`);
  await game.tap('BattleModule.m_btnStartFight');
  await game.until('the fight', () => BattleLogic.instance.isFightIng);
  expect(BattleLogic.instance.fightInfo!.processList[0]!.rolesA).toHaveLength(5);
  await leaveResult(game);
  const result = reports.reports(player, 1)[0]!.win ? 'win' : 'lose';
  // The whole list of calls is compared, so a second report of the same battle would fail here.
  expect(finished.mock.calls).toEqual([
    [{ battle_type: '华山论剑对战', stage_chapter: foeId, stage_id: '', mission_id: '0', result }],
  ]);
  // The fight has completed something to claim, which the dot on the tasks shows.
  expect([top(game), hasDot(game, `${page(1)}.m_btnTask`)]).toEqual([MAIN, true]);

  // Set before the season ends, when the letter with the final reward goes out.
  const did = vi.spyOn(player, 'did');
  await skipTo(game, 'scoreMatchEndTime');
  const goods = expect.arrayContaining([expect.objectContaining({ itemId: 3061003 })]);
  expect(did).toHaveBeenCalledWith('mailSent', expect.objectContaining({ goods }));
});

test("the tasks of the score follow the leaderboard's, from the sign-up on and after defences that hold", async () => {
  const game = await PlayedGame.as('veteran');
  const { player, server } = game;
  // Looks the task up anew at each call, since the list may be replaced when the server reports.
  const progress = () =>
    SwordLogic.instance
      .getSwordTaskInfo()
      .get(2)!
      .find(task => task.taskId === 206)!.progress;
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  // Sent without the panels, as only the tasks matter here; the second that follows lets the
  // answer arrive.
  mswordProto.toSginReq({ groupId: 3 });
  await game.run(1);
  // Signing up alone brings both the score and the task to 1000.
  expect([progress(), scoreOf(player, 3)]).toEqual([1000, 1000]);

  // The last of the bots attacks. stageFight tells whether the attacker won, so its negation means
  // that the defence held.
  const weakest = server.bots.at(-1)!;
  const [held, gain] = [!stageFight(weakest, player, groupById(3)!), scoreOf(player, 3) - 1000];
  await game.run(1);
  // The player did nothing, yet the task has followed the score: a gain of 12 would have to read
  // 1012.
  expect([held, gain > 0, progress()]).toEqual([true, true, 1000 + gain]);
});

// The sign-up itself is due, but the dot at the entry also depends on the tournament being
// unlocked.
test('a player to whom the tournament is locked is not called by a dot', async () => {
  const game = await PlayedGame.as('newcomer', player => setRoadNode(player, 12));
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  expect([mswordRPUtil.hasSignRed(), mswordRPUtil.entryRed()]).toEqual([true, false]);
});

test('only full teams and an open list lead to a sign-up, which is told also after its panels have closed', async () => {
  const game = await PlayedGame.as('veteran');
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  await game.open(MAIN);
  // The full teams are noted before they are overwritten, so that they can be put back later.
  const full = muser.myData.getFormationById(SWORD_ATTACK, 3, 3)!.posList;
  // Saves the given teams for group 3 without the editor. The ids become strings, as the message
  // carries them.
  const fieldTeams = (posList: typeof full) =>
    mbattleProto.toFormationUpdateReq({
      id: SWORD_ATTACK,
      subId: 3,
      teamCount: 3,
      teamList: posList.map(team => ({ posList: team.map(({ pos, roleUId }) => ({ pos, roleUId: String(roleUId) })) })),
    });
  const askToSign = async () => {
    await game.tap(`${page()}.m_listTeam.0.m_btnSign`);
    await game.tap('SwordSignModule.m_btnSign');
  };
  // The first team is emptied and the others stay.
  fieldTeams([[], ...full.slice(1)]);
  await askToSign();
  // A line-up with a gap passes checkLineup, as something is saved, and is stopped only by the
  // count in askToSign.
  expect([top(game), game.toasts.at(-1)]).toEqual(['SwordSignModule', mlang.text('SWORD').SIGN.TEAM_NOT_FULL]);
  await close(game, 'SwordSignModule');
  fieldTeams(full);
  await askToSign();
  expect(top(game)).toBe('SwordSignConfirmModule');
  // The answer takes 2.5 seconds and the tap waits only 0.1, so both panels are hidden before it
  // comes. Three more seconds are enough for it to arrive.
  game.server.trouble.late = 2.5;
  await game.tap('SwordSignConfirmModule.m_btnSure', 0.1);
  for (const name of ['SwordSignConfirmModule', 'SwordSignModule']) mmodule.hideModule(name);
  await game.run(3);
  // The success is told although no panel of the sign-up is left, so the message cannot depend on
  // one.
  expect(game.toasts).toContain(mlang.text('SWORD').SIGN.SIGN_COMPLETE);
});

test('the panels of a sign-up close when it ends', async () => {
  const game = await PlayedGame.as('veteran');
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  await game.open(MAIN);
  await game.tap(`${page()}.m_listTeam.0.m_btnSign`);
  await game.tap('SwordSignModule.m_btnSign');
  // The start of the matches ends the sign-up. Both panels are open at this moment, and each must
  // close without a completed sign-up.
  await skipTo(game, 'scoreMatchOpenTime');
  await game.run(1);
  expect(top(game)).toBe(MAIN);
});

// The main screen stays open throughout, so the dot has to go out by an update and not by a new
// opening.
test("the sign tab's dot goes out when sign-up ends", async () => {
  const game = await PlayedGame.as('veteran');
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  await game.open(MAIN);
  expect(hasDot(game, `${MAIN}.m_btnSign`)).toBe(true);
  await skipTo(game, 'scoreMatchOpenTime');
  await game.run(1);
  expect(hasDot(game, `${MAIN}.m_btnSign`)).toBe(false);
});

test('a tab that is tapped before the season is told stays chosen', async () => {
  const game = await PlayedGame.as('veteran');
  // With late answers the tab is tapped before the season is known. Its arrival must not switch
  // the page back to one chosen by default.
  game.server.trouble.late = 2.5;
  await game.open(MAIN);
  await game.tap(`${MAIN}.m_btnSign`);
  await game.run(3);
  expect(game.find<SwordMainUIGui>(MAIN).m_showType.selectedPage).toBe('sign');
  expect(game.texts(`${page()}.m_listTeam`)).not.toEqual([]);
});

test("a row opens its player's profile, but not the player's own", async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await game.tap(`${page()}.m_rankSelf.m_btnBg`);
  // The player's own row opens nothing and answers with a toast.
  expect([top(game), game.toasts.at(-1)]).toEqual([MAIN, mlang.text('RANK').RANK.LOOK_SELF_TIP]);
  // Each row is paired with its index in the server's standings. The list begins below the three
  // of the podium, so its row 1 is index 3 + 1 = 4.
  for (const [row, index] of [
    ['m_rank2', 1],
    ['m_listRank.1', 4],
  ] as const) {
    await game.tap(`${page()}.${row}.m_btnBg`);
    await game.shown('UserInfoModule');
    const other = game.server.playerById(standings(game.server, boardOf(3))[index]!.id)!;
    expect(game.texts('UserInfoModule')).toContain(cardOf(other).name);
    await close(game, 'UserInfoModule');
  }
});

test('whoever has not signed up reads the rewards of the group whose leaderboard is shown', async () => {
  const game = await PlayedGame.as('veteran');
  // A week later the player is in a season without having signed up for it, as the text below
  // confirms.
  await game.skip(7 * 24 * 3600);
  await game.arrive();
  await game.open(MAIN);
  expect(game.texts(page())).toContain('这一赛季你还没有报名');
  const ofFirst = game.texts(`${page()}.m_rank1.m_listReward`);
  await game.tap(`${page()}.m_btnReward`);
  // The first row of the rewards must contain what the page shows for the first place; rewards of
  // another group would differ.
  expect(game.texts('SwordMatchRewDescModule.m_list.0')).toEqual(expect.arrayContaining(ofFirst));
  expect(ofFirst).toContain('1500');
});

test("the prize that stands for a group is among the group's rewards", async () => {
  await PlayedGame.as('veteran');
  // Collects the groups whose ItemID1 does not occur in ItemID2. Comparing the rows themselves
  // makes a failure name the groups at fault.
  const wrong = tables
    .rows('swordfight_group')
    .filter(({ ItemID1, ItemID2 }) => !ItemID2.some(([itemId]) => itemId === ItemID1));
  expect(wrong).toEqual([]);
});

// The screens are listed from the bottom up. The popup is opened before the shop and must still
// end above it.
test('the shop page lies below a popup that came while it loaded', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  await game.open('SwordRankCModule', { groupId: 3, preRank: 5, curRank: 3 });
  await game.open('StoreHuaShanModule');
  expect(game.screens.slice(-3)).toEqual([MAIN, 'StoreHuaShanModule', 'SwordRankCModule']);
});

test('the leaderboard asks for a window once, and the next as the list is scrolled', async () => {
  const game = await PlayedGame.as(
    'veteran',
    player => void Object.assign(entrant.of(player), { groupId: 1, seenRank: 0 }),
  );
  await game.open(MAIN);
  const list = game.find<UiList>(`${page()}.m_listRank`);
  // Each scroll adds 12 rows at the cost of one request. With the three of the podium, 9, 21 and
  // 33 rows make 12, 24 and 36 places.
  for (const [rows, requests] of [
    [9, 1],
    [21, 2],
    [33, 3],
  ]) {
    await game.run(2);
    // Checked after two seconds without scrolling, so a repeated request for the same window would
    // show in the count.
    expect([list.numItems, game.timesSent(PacketID.WS_MSG_RANKID_LIST_INFO)]).toEqual([rows, requests]);
    list.scrollPane.scrollBottom();
  }
});

test('no place of the podium is called vacant before the leaderboard has come', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  const podium = () => [1, 2, 3].flatMap(place => game.texts(`${page()}.m_rank${place}`));
  // The names are noted while the board is loaded, to compare with what returns later.
  const names = podium();
  game.server.trouble.late = 2.5;
  // Leaving for the shop and coming back loads the board anew, now with a late answer. Until it
  // comes the podium must show no text at all, not even that a place is free.
  await game.tap(`${MAIN}.m_btnShop`);
  await game.tap(`${MAIN}.m_btnScore`);
  expect(podium()).toEqual([]);
  await game.run(3);
  expect(podium()).toEqual(names);
});

test('who watches the leaderboard when the matches end sees the final places', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(MAIN);
  const place = `${page()}.m_rankSelf.m_lblRank`;
  // The player must not be first yet, or the last check would prove nothing.
  expect(game.numberOn(place)).toBeGreaterThan(1);
  // The score changes on the server only, so the screen can learn the new place just from the
  // update at the close.
  reportScore(game.server, boardOf(entrant.of(game.player).groupId), game.player.id, 9999);
  await skipTo(game, 'scoreMatchCloseTime');
  await game.run(1);
  expect(game.numberOn(place)).toBe(1);
});

test('the server checks sign-ups, revenges and claims', async () => {
  const game = await PlayedGame.as('veteran');
  // `other` sends requests as a client, and `player` is the server's record of the same person.
  // Requests go out directly, without the checks that the panels make first.
  const other = await game.join('other');
  const player = game.server.players.get('other')!;
  const claim = (taskId: number) => other.ask(PacketID.WS_MSG_SWORD_TASK_REWARD, { taskId });
  const claimAll = () => other.ask(PacketID.WS_MSG_SWORD_TASK_ATTENDANCEREWARD, { taskType: 1 });
  const sign = (groupId: number) => other.ask(PacketID.WS_MSG_SWORD_SIGN, { groupId });
  const avenge = (reportId: string) => other.ask(PacketID.WS_MSG_SWORD_AD_REC_REVENGE, { type: 2, reportId });

  expect(() => other.ask(PacketID.WS_MSG_SWORD_FIGHT_REQ)).toThrow('还没有匹配');
  expect(() => other.ask(PacketID.WS_MSG_SWORD_SHOP_ITEMBUY, { count: 11 })).toThrow('买不了');
  // The report belongs to the first player, so it cannot be found among those of the one who asks.
  expect(() => avenge(reports.reports(game.player, 2)[0]!.uuid)).toThrow('找不到');
  expect(() => claim(105)).toThrow('还没有完成');
  // The reward for the whole day is refused as long as its tasks have not been claimed.
  expect(() => claimAll()).toThrow('都领了');
  // All daily tasks can be done by a player whom nobody beats, and who so has nothing to avenge.
  for (let i = 0; i < 3; i++) countFight(player, { won: true, isRevenge: false });
  // All five are claimed one by one, which is what then opens the common reward. Either kind can
  // be taken only once.
  for (const taskId of [101, 102, 103, 104, 105]) claim(taskId);
  expect(() => claim(101)).toThrow('领过了');
  claimAll();
  expect(() => claimAll()).toThrow('领过了');
  // Five revenges use up the allowance. The attack that follows supplies a report of the player's
  // own, so the refusal is about the count and not about a missing report.
  for (let i = 0; i < 5; i++) countFight(player, { won: true, isRevenge: true });
  stageFight(game.player, player, groupById(3)!);
  expect(() => avenge(reports.reports(player, 2)[0]!.uuid)).toThrow('次数用完');

  // Tried before the clock moves, while the matches of the running season leave no sign-up open.
  expect(() => sign(3)).toThrow('不是报名的时候');
  await skipTo(game, 'scoreMatchEndTime');
  await skipTo(game, 'actOpenTime');
  // Group 2 gets a line-up without heroes, so its sign-up is refused, while group 3 is accepted
  // right after.
  const formation = { id: SWORD_ATTACK, subId: 2, teamCount: 2, teamList: [] };
  other.ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation });
  expect(() => sign(2)).toThrow('排满');
  sign(3);
  // One sign-up bars any further group in the same season.
  expect(() => sign(1)).toThrow('报过名了');
});
