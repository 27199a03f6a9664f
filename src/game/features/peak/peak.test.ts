/*
 * Plays the peak contest from both ends: a played client taps through the real screens while the
 * tests look into the server's contest, mailboxes and ingots. Nearly everything hangs on the
 * clock. The contest starts 9.5 hours after a game begins, and each of its five stages lasts 12
 * minutes, 8 for cheering and 4 for the fight, so the skips between steps decide what a screen may
 * show. Delays, refusals and cut lines are switched on through the server where a test needs them.
 * Some tests ask the server directly, without a screen.
 */
import { expect, test, vi } from 'vitest';
import { looks, ownsLook } from '#server/base/looks';
import { mailbox } from '#server/features/mail';
import { podiumOf } from '#server/features/peak/bracket';
import { battleIdOf, constantList, contestOf, oddsOf, peak } from '#server/features/peak/contest';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { SoundId } from '#src/game/config/SoundConst';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { mpeakConst } from '#src/game/features/peak/PeakConst';
import { mpeakProto } from '#src/game/features/peak/PeakProto';
import { PacketID } from '#src/game/net/PacketID';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import type { CompPeakItemGui, CompPvpItemGui, PeakBattleResultGui, peakGpSingleBtnGui } from '#src/gen/gui/Peak';
import type { UiList } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { tapAt } from '#test/touch';
import { PeakLogic } from '#src/game/features/peak/PeakLogic';

/**
 * Times are given in seconds, so the way from noon to the start is 9.5 * 60 * 60 = 34200, which is
 * half past nine in the evening.
 */
const MINUTE = 60;
/** From noon. */
const TO_START = 9.5 * 60 * MINUTE;
/**
 * A point outside the panels: a tap here closes the bets panel or leaves a finished battle.
 */
const BESIDE = { x: 740, y: 20 };
const LIST = 'PeakDetailModule.m_list';

/**
 * The tower shows its stages from the top down, so stage 1 is row 4 and the final is row 0.
 */
const stageRow = (stage: number) => `PeakGroupModule.m_groupList.${5 - stage}`;
/**
 * In order of the stages, not of the rows.
 */
const stageStates = (game: PlayedGame) => [1, 2, 3, 4, 5].flatMap(stage => game.texts(`${stageRow(stage)}.m_stateLab`));
/**
 * Read from the server's mailbox, so no mail screen has to be open.
 */
const mails = (game: PlayedGame, title: string) => mailbox.of(game.player).letters.filter(one => one.title === title);

/**
 * Moves the clock and then lets the game run on, so that the screens can ask and get their
 * answers. Where the moment before the answer matters, game.skip is called by itself.
 */
async function skip(game: PlayedGame, seconds: number): Promise<void> {
  await game.skip(seconds);
  await game.run(2.5);
}

/** Closes the invitation, and whatever else the hour has brought up. */
async function closeNotices(game: PlayedGame): Promise<void> {
  // The open screens are searched again after each closing, since one notice may make room for the
  // next. The loop ends when no name matches.
  for (let name; (name = game.screens.find(one => /Notice|Limit|Alert/.test(one))); await game.run(1))
    mmodule.hideModule(name);
}

test('a whole night: invitation, a cheer won and one lost, a replay, the podium', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  await game.open('ArenaMainModule');
  await game.tap('ArenaMainModule.m_items.m_item1');
  // The start is 09:30:00 away at noon, and a few seconds have gone by with opening the screens.
  expect(game.texts('PeakMainModule.m_disTimeLab').join()).toMatch(/09:29:\d\d/);
  // The grayed button still takes a tap and answers it with a toast.
  expect(game.find('PeakMainModule.m_historyBtn').grayed).toBe(true);
  await game.tap('PeakMainModule.m_historyBtn');
  expect(game.toasts.join()).toContain('还没有可看的');

  // The open screen finds out by itself that the contest has begun.
  await skip(game, TO_START);
  await game.shown('PeakCurrentNoticeModule');
  await closeNotices(game);
  // The server's own contest already knows the winners, which lets the test back a winner and a
  // loser on purpose.
  const contest = contestOf(game.server)!;
  // A sure winner would bring his backers nothing.
  peak.of(game.server).trialsWon[battleIdOf(contest.matches[0]!)] = 3;
  await game.tap('PeakMainModule.m_toGameBtn');
  // Only the first stage takes cheers now; the other four have not begun.
  expect(stageStates(game)).toEqual(['助威中', '未开始', '未开始', '未开始', '未开始']);
  await game.tap('PeakGroupModule.m_btnList.2');
  expect(game.toasts.join()).toContain('没有人');
  await game.tap(stageRow(1));
  // The 32 players of the first stage make 16 matches.
  expect(game.find<UiList>(LIST).numItems).toBe(16);

  // Gives the side that wins the match, or with false the side that loses it: if the attacking
  // side wins, true gives atk and false gives def.
  const sideOf = (index: number, winning: boolean) =>
    (contest.matches[index]!.winner === contest.matches[index]!.attacker) === winning ? 'atk' : 'def';
  const ingots = player.count(ITEM_ID.INGOT);
  await game.tap(`${LIST}.0.m_${sideOf(0, true)}_bets`);
  await game.tap('PeakBetsModule.m_item_4');
  // The promised reward is noted here, to be compared later with what the mail brings and what the
  // statistics say.
  const prize = Number(game.texts('PeakBetsModule.m_reward_num')[0]);
  await game.tap('PeakBetsModule.m_btnConfirm');
  // The panel opens with the winner's side chosen, and the next tap changes to the loser, so this
  // also checks that the change of side is what gets sent.
  await game.tap(`${LIST}.1.m_${sideOf(1, true)}_bets`);
  await game.tap(`PeakBetsModule.m_ckb_${sideOf(1, false)}`);
  await game.tap('PeakBetsModule.m_item_3');
  await game.tap('PeakBetsModule.m_btnConfirm');
  const row = (index: number) => game.find<CompPeakItemGui>(`${LIST}.${index}`);
  // Both stakes together, paid at once and not when the matches end.
  expect(ingots - player.count(ITEM_ID.INGOT)).toBe(150);
  expect([0, 1, 2].map(i => row(i).m_betState.selectedPage)).toEqual([sideOf(0, true), sideOf(1, false), 'no']);

  // This panel is left open on purpose: the end of cheering, 8 minutes on, has to close it.
  await game.tap(`${LIST}.2.m_atk_bets`);
  await skip(game, 8 * MINUTE);
  expect(game.screens).not.toContain('PeakBetsModule');
  expect([row(2).m_allowBets.selectedPage, row(2).m_item.m_status.selectedPage]).toEqual(['beted', 'process']);

  // Until the reply after the end, no side may be shown as the winner.
  game.server.trouble.late = 2;
  // The last 4 minutes of the stage pass without the extra run of skip, so the clock says the
  // match is over while its result is still on the way.
  await game.skip(4 * MINUTE);
  game.server.trouble.late = 0;
  // Draws the rows again from the old data, which is the very moment in which a wrong winner could
  // show.
  game.find<UiList>(LIST).refresh();
  expect(row(0).m_result.selectedPage).toBe('none');
  await game.run(2.5);
  expect(row(0).m_result.selectedPage).toBe(sideOf(0, true));
  // The mail pays exactly what the panel promised, and the lost cheer brings a single letter of
  // its own.
  expect(mails(game, '押中了')[0]!.goods).toContainEqual({ itemId: ITEM_ID.INGOT, num: prize });
  expect(mails(game, '没押中')).toHaveLength(1);

  await game.tap(`${LIST}.0.m_item.m_vs_touch`);
  await game.shown('BattleModule');
  await game.run(1);
  // Jumps to the end of the replay, as only its result card is of interest.
  BattleLogic.instance.setSkip(true);
  await game.shown('BattleResultModule');
  await game.run(2);
  const card = game.find<CompPvpItemGui>('BattleResultModule.m_mainCtx.0.m_item');
  expect(card.m_result.selectedPage).toBe(sideOf(0, true));
  tapAt(BESIDE);
  await game.until('the battle is left', () => !game.screens.includes('BattleModule'));
  await game.run(1);
  // The battle is gone by now, so this tap falls on the screens beneath it.
  tapAt(BESIDE);
  await game.run(1);
  // Twelve minutes have passed: the first stage is over and the second takes cheers.
  expect(stageStates(game).slice(0, 3)).toEqual(['已结束', '助威中', '未开始']);
  await game.tap('PeakGroupModule.m_cheerInfoBtn');
  expect(PeakLogic.instance.peakCheerInfo).toMatchObject({ totalCheerBet: 150, totalWinNum: 1, totalWinBet: prize });

  // The four stages that are left take 12 minutes each.
  await skip(game, 48 * MINUTE);
  expect(new Set(stageStates(game))).toEqual(new Set(['已结束']));
  expect(game.texts('PeakGroupModule.m_bonusLab')).toEqual(['60']);
  expect(mails(game, '巅峰会散场')).toHaveLength(1);
  // The place is -1 for a player off the podium, and then none of the three titles may be owned.
  // For place 1 the expected list is false, true, false.
  const place = podiumOf(contest.matches).indexOf(player.id);
  const titles = [101, 102, 103].map(id => ownsLook(player, UserInfoConst.PersonalSetType.HONORARY_TITILE, id));
  expect(titles).toEqual([0, 1, 2].map(i => i === place));
  // The notice about the last contest comes with a login, so the line is cut to force one.
  game.server.cut(player);
  await game.shown('PeakPreviousNoticeModule');
  const champion = contest.matches.find(({ stage }) => stage === 5)!.winner;
  expect(game.texts('PeakPreviousNoticeModule.m_rank1')).toContain(contest.entrants[champion]!.name);
  await game.tap('PeakPreviousNoticeModule.m_btnGoto');
  expect([game.screens.includes('PeakMainModule'), game.screens.includes('PeakPreviousNoticeModule')]).toEqual([
    true,
    false,
  ]);
});

test('an open screen sees the contest end, and tells who is ranked too low how many are seated', async () => {
  const game = await PlayedGame.as('veteran');
  // One minute into the contest, so that 60 more lead past its end.
  await skip(game, TO_START + MINUTE);
  await closeNotices(game);
  await game.open('PeakMainModule');
  expect(game.texts('PeakMainModule.m_disTimeLab')).toEqual(['正打着呢，快上楼']);
  await skip(game, 60 * MINUTE);
  await game.run(3);
  expect(game.texts('PeakMainModule.m_disTimeLab')).toEqual(['今晚散场了，明晚再来']);
  // The standing is handed straight to PeakLogic with a rank one below the last seat, which spares
  // the test a player who is really placed there.
  PeakLogic.instance.enrollRes({ ...PeakLogic.instance.peakEnrollData!, curRank: 97 });
  expect(game.texts('PeakMainModule.m_rankLab')).toEqual(['演武第97名，前96名才有座位']);
});

test("until the next evening last night's contest can be watched", async () => {
  const game = await PlayedGame.as('veteran');
  // The contest is over after 60 minutes. These 70 and the 10 hours after them lead to 08:40 the
  // next morning, from where the next start is 12:50 away, as the countdown below has to show.
  await skip(game, TO_START + 70 * MINUTE);
  await skip(game, 10 * 60 * MINUTE);
  await game.arrive();
  await closeNotices(game);
  await game.open('PeakMainModule');
  expect(game.texts('PeakMainModule.m_disTimeLab').join()).toMatch(/12:[45]\d:\d\d/);
  await game.tap('PeakMainModule.m_historyBtn');
  expect(new Set(stageStates(game))).toEqual(new Set(['已结束']));
  await game.tap(stageRow(5));
  await game.tap(`${LIST}.0.m_item.m_vs_touch`);
  await game.shown('BattleModule');
});

test('the floor of the present stage stands open with its players, and leaves the list of another stage alone', async () => {
  const game = await PlayedGame.as('veteran');
  // Minute 13 lies in the cheering time of the second stage, which began at minute 12.
  await skip(game, TO_START + 13 * MINUTE);
  await closeNotices(game);
  await game.open('PeakMainModule');
  await game.tap('PeakMainModule.m_toGameBtn');
  const playersOn = (stage: number) => game.texts(`${stageRow(stage)}.m_matches`).length;
  // Only the row of the present stage lists players, and the second stage has 16 of them.
  expect([1, 2, 3].map(playersOn)).toEqual([0, 16, 0]);
  await game.tap(stageRow(1));
  expect(game.find<UiList>(LIST).numItems).toBe(16);
  // Cheering closes: the tower below asks for the second stage's matches again.
  await skip(game, 8 * MINUTE);
  // This is minute 21, one minute into the second stage's fights.
  expect(stageStates(game).slice(0, 2)).toEqual(['已结束', '比武中']);
  // The second stage has 8 matches, so a count of 8 here would mean that its answer had been drawn
  // into the first stage's list.
  expect(game.find<UiList>(LIST).numItems).toBe(16);
});

test('on a slow line a group that is chosen before the answer comes with it', async () => {
  const game = await PlayedGame.as('veteran');
  await skip(game, TO_START + MINUTE);
  await closeNotices(game);
  game.server.trouble.late = 2.5;
  await game.open('PeakGroupModule', { isHistory: false });
  // The group is chosen while the answer is still 2.5 seconds away; the 3 seconds outlast it.
  await game.tap('PeakGroupModule.m_btnList.1', 3);
  // A group must not be called empty merely because its players are not known yet.
  expect(game.toasts).toEqual([]);
  expect(game.find<peakGpSingleBtnGui>('PeakGroupModule.m_btnList.1').selected).toBe(true);
  expect(stageStates(game)).toHaveLength(5);
});

test('a cheer that is refused, tapped twice or followed by a broken line is paid for once', async () => {
  const game = await PlayedGame.as('veteran');
  const { player, server } = game;
  // Needed twice, because the screens have to be opened again after the line is restored.
  const openMatches = async () => {
    await closeNotices(game);
    await game.open('PeakMainModule');
    await game.tap('PeakMainModule.m_toGameBtn');
    await game.tap(stageRow(1));
  };
  await skip(game, TO_START + MINUTE);
  await game.reconnect();
  await openMatches();
  const ingots = player.count(ITEM_ID.INGOT);
  await game.tap(`${LIST}.0.m_def_bets`);
  await game.tap('PeakBetsModule.m_item_4');
  // The refused cheer must cost nothing and leave the panel open, as the next confirming tap
  // relies on it.
  server.trouble.refused.set(PacketID.WS_MSG_PEAK_CHEER, '不行');
  await game.tap('PeakBetsModule.m_btnConfirm');
  server.trouble.refused.clear();
  server.trouble.late = 1;
  await game.tap('PeakBetsModule.m_btnConfirm');
  // The second tap comes while the first one's answer is still held back, and must not buy another
  // cheer.
  await game.tap('PeakBetsModule.m_btnConfirm', 3);
  expect(game.screens).not.toContain('PeakBetsModule');
  // The panel is closed before the answer.
  await game.tap(`${LIST}.1.m_atk_bets`);
  // No time passes after this tap, so the panel is hidden before the server can answer.
  await game.tap('PeakBetsModule.m_btnConfirm', 0);
  mmodule.hideModule('PeakBetsModule');
  await game.run(3);
  server.trouble.late = 0;
  expect(game.find<CompPeakItemGui>(`${LIST}.1`).m_betState.selectedPage).toBe('atk');
  // After a new login the cheers can only come from the server, which shows that they were kept
  // there and not just on the screen.
  await game.reconnect();
  await openMatches();
  expect(game.find<CompPeakItemGui>(`${LIST}.0`).m_betState.selectedPage).toBe('def');
  // Only the single stake on the first match has been paid: the refused try, the double tap and
  // the new login add nothing.
  expect(ingots - player.count(ITEM_ID.INGOT)).toBe(100);
});

test('on a slow line a cheer shows with its answer, which leaves the panel of another match open', async () => {
  const game = await PlayedGame.as('veteran');
  await skip(game, TO_START + MINUTE);
  await closeNotices(game);
  await game.open('PeakMainModule');
  await game.tap('PeakMainModule.m_toGameBtn');
  await game.tap(stageRow(1));
  // Reads the backed side of the first two rows afresh at each call.
  const backed = () => [0, 1].map(i => game.find<CompPeakItemGui>(`${LIST}.${i}`).m_betState.selectedPage);
  game.server.trouble.late = 2.5;
  await game.tap(`${LIST}.0.m_def_bets`);
  await game.tap('PeakBetsModule.m_btnConfirm', 0);
  // Closes the first match's panel while its cheer is still under way.
  tapAt(BESIDE);
  await game.run(0.5);
  await game.tap(`${LIST}.1.m_atk_bets`);
  // By now the late answer to the first cheer has arrived, and the second match's panel is open.
  await game.run(2);
  expect(backed()).toEqual(['def', 'no']);
  // This tap works only if the first answer has left the second panel alone.
  await game.tap('PeakBetsModule.m_btnConfirm', 3);
  expect(backed()).toEqual(['def', 'atk']);
  expect(game.screens).not.toContain('PeakBetsModule');
});

test('a replay ends as a victory when the player has won, in either place, and for others when the attacker has', async () => {
  const game = await PlayedGame.as('veteran');
  await skip(game, TO_START + 70 * MINUTE);
  await closeNotices(game);
  await game.open('PeakMainModule');
  await game.tap('PeakMainModule.m_historyBtn');
  // The spy only records; the sounds are still played as usual.
  const played = vi.spyOn(AudioLogic.instance, 'playById');
  const replayWonDefence = async (isOwn: boolean) => {
    // Only matches won by the defending side tell the two rules apart: as the player's own such a
    // match is a victory, as someone else's it is a defeat. Without a fitting match the test fails
    // here.
    const { stage, index } = contestOf(game.server)!.matches.find(
      ({ defender, winner }) => winner === defender && (defender === game.player.id) === isOwn,
    )!;
    await game.tap(stageRow(stage));
    // A match's index counts from 1 within its stage, the rows of the list from 0.
    await game.tap(`${LIST}.${index - 1}.m_item.m_vs_touch`);
    await game.shown('BattleModule');
    await game.run(1);
    // Forgets the sounds made before, so that only those around the result are counted.
    played.mockClear();
    BattleLogic.instance.setSkip(true);
    await game.shown('BattleResultModule');
    await game.run(2);
    const { aniPath } = game.find<PeakBattleResultGui>('BattleResultModule.m_mainCtx.0').m_titleAni;
    // Both end sounds are let through, so a wrong or a doubled one would show in the returned
    // list.
    const sounds = played.mock.calls
      .map(([id]) => id)
      .filter(id => id === SoundId.FIGHT_WIN || id === SoundId.FIGHT_FAIL);
    tapAt(BESIDE);
    await game.until('the battle is left', () => !game.screens.includes('BattleModule'));
    await game.run(1);
    // Closes the list of matches, since the next call starts again from a row of the tower.
    mmodule.hideModule('PeakDetailModule');
    await game.run(1);
    return [aniPath, ...sounds];
  };
  expect(await replayWonDefence(true)).toEqual(['Spine/Win/wansheng_fx', SoundId.FIGHT_WIN]);
  expect(await replayWonDefence(false)).toEqual(['Spine/Fail/shibai_fx', SoundId.FIGHT_FAIL]);
});

test('cheers are checked, results stay secret, and who is right in every stage takes the pool', async () => {
  const game = await PlayedGame.as('newcomer');
  // A second player without screens, whose requests go straight to the server; a refusal is
  // thrown.
  const other = await game.join('other');
  game.server.clock.forward(TO_START);
  const contest = contestOf(game.server)!;
  await game.run(20); // its fights are played in turns
  // Backs the winner of the stage's first match: the orientation is 0 for the attacking side and 1
  // for the defending one, as in BETS_TYPE. Without a given stake the cheer is free.
  const cheer = (stage: number, placeBet = 0) => {
    const match = contest.matches.find(one => one.stage === stage)!;
    const fields = { groupId: 1, scheduleId: stage, battleId: battleIdOf(match), placeBet };
    return other.ask(PacketID.WS_MSG_PEAK_CHEER, { ...fields, orientation: Number(match.winner === match.defender) });
  };
  const firstStage = { groupId: 1, scheduleId: 1 };
  expect(() => cheer(1, -500)).toThrow('押法');
  // The server already holds this match, as cheer has just found it, but must deny it until its
  // stage has come.
  expect(() => cheer(2)).toThrow('没有这一场');
  expect(() => other.ask(PacketID.WS_MSG_PEAK_COMPETITION_FINAL)).toThrow('还没开始');
  const replay = { ...firstStage, battleId: battleIdOf(contest.matches[0]!) };
  expect(() => other.ask(PacketID.WS_MSG_PEAK_FIGHT_PROGRESS, replay)).toThrow('还没开打');
  other.send(PacketID.WS_MSG_PEAK_COMPETITION, firstStage);
  await game.run(0.1); // the odds are found in turns, too
  const { battleInfos } = other.got(PacketID.WS_MSG_PEAK_COMPETITION).at(-1)!;
  // While cheers are taken, neither a winner nor a fight to replay may be in the answer.
  expect(battleInfos!.filter(({ win, fightId }) => win || fightId)).toEqual([]);

  // In each round the first cheer counts, a second is refused, and 12 minutes later the stage is
  // closed. The same step of the clock opens the next stage for the next round.
  for (const stage of [1, 2, 3, 4, 5]) {
    cheer(stage);
    expect(() => cheer(stage)).toThrow('押过');
    game.server.clock.forward(12 * MINUTE);
    expect(() => cheer(stage)).toThrow('不能再押');
  }
  const { name } = game.server.players.get('other')!;
  // Five right cheers out of five put the player among the winners of the pool.
  expect(other.ask(PacketID.WS_MSG_PEAK_INFO)).toMatchObject({ cheerWin: 5, prizePlayers: [name] });
});

test('no bot wears an honour that only the podium gets', async () => {
  const game = await PlayedGame.as('newcomer');
  // A bot may wear nothing at all; such an entry is in no list of titles and drops out below.
  const honours = game.server.bots.map(bot => looks.of(bot).worn[UserInfoConst.PersonalSetType.HONORARY_TITILE]);
  const won = constantList(mpeakConst.PEAK_CONST.PEAK_SHOW_TITLE);
  expect(honours.filter(id => won.includes(id!))).toEqual([]);
});

test('a rank belongs to the first group that admits it', async () => {
  await PlayedGame.as('newcomer');
  // The ranks lie on both sides of the limits: 32 and 33 part two groups, 96 is the last seat, and
  // 0 and -1 stand for no rank.
  const groups = [-1, 0, 1, 32, 33, 96, 97].map(rank => PeakLogic.instance.getGroupByRank(rank).gruopId);
  expect(groups).toEqual([0, 0, 1, 1, 2, 3, 0]);
});

test('a stake that even the right side would only bring back is neither offered nor taken', async () => {
  const game = await PlayedGame.as('veteran');
  await skip(game, TO_START + MINUTE);
  await closeNotices(game);
  await game.open('PeakMainModule');
  await game.tap('PeakMainModule.m_toGameBtn');
  await game.tap(stageRow(1));
  // The list shows the first group's first stage, so the same number of matches from the start of
  // the contest fits it row by row.
  const matches = contestOf(game.server)!.matches.slice(0, game.find<UiList>(LIST).numItems);
  // Odds count in hundredths, so a rate of 100 pays a stake of 100 back as 100, without gain.
  const index = matches.findIndex(match => oddsOf(game.server, match, match.attacker).rate === 100);
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.tap(`${LIST}.${index}.m_atk_bets`);
  await game.tap('PeakBetsModule.m_item_4');
  await game.tap('PeakBetsModule.m_btnConfirm');
  const { group: groupId, stage: scheduleId } = matches[index]!;
  const asked = { groupId, scheduleId, battleId: battleIdOf(matches[index]!), orientation: mpeakConst.BETS_TYPE.ATK };
  // Sent past the panel, so that the server has to refuse by itself. The two equal toasts below
  // are the panel's refusal and the server's.
  mpeakProto.getPeakBetsReq({ ...asked, placeBet: 100 });
  await game.run(3);
  expect([game.toasts.slice(-2), game.player.count(ITEM_ID.INGOT)]).toEqual([
    Array(2).fill('押中也不赚，不押也罢'),
    ingots,
  ]);
  // The free cheer risks nothing, so it is still taken for this match and closes the panel.
  await game.tap('PeakBetsModule.m_item_1');
  await game.tap('PeakBetsModule.m_btnConfirm');
  expect(game.screens).not.toContain('PeakBetsModule');
});
