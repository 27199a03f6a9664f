/*
 * Plays the arena through the client's screens against a server in the same process. The callback
 * given to `PlayedGame.as` prepares the player on the server, taps then drive the client, and the
 * checks compare screens, client logic and server state. Other players join as bare connections
 * that send packets without screens. Time moves only as the tests ask for it, so waits are part of
 * each scenario and their order matters.
 */
import { expect, test } from 'vitest';
import { setRoadNode } from '#server/base/character';
import { saveTeams, strongestTeams } from '#server/base/lineups';
import type { Player } from '#server/core/Player';
import { PROGRESS, progressOf } from '#server/core/progress';
import { duelist, scoreOf, seasonEnd, setScore } from '#server/features/arena/ladder';
import { offers } from '#server/features/arena/opponents';
import { mailbox } from '#server/features/mail';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { machievementConst } from '#src/game/features/achievement/AchievementConst';
import { AchievementLogic } from '#src/game/features/achievement/AchievementLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { PacketID } from '#src/game/net/PacketID';
import type { CombatMatchItemGui, CompCombatMainGui, EntryItem0Gui } from '#src/gen/gui/Arena';
import type { BattleADRecordItemGui } from '#src/gen/gui/Lobby';
import { closeTop, skipToResult } from '#test/fights/ladders';
import { PlayedGame } from '#test/playedGame';
import { topScreen } from '#test/story';
import { tapAt } from '#test/touch';
import { ArenaCfg } from '#src/game/features/arena/ArenaCfg';
import { marenaConst } from '#src/game/features/arena/ArenaConst';
import { ArenaLogic } from '#src/game/features/arena/ArenaLogic';
import { marenaProto } from '#src/game/features/arena/ArenaProto';
import { ArenaRedLogic } from '#src/game/features/arena/ArenaRedLogic';

/**
 * The score currency earned by duels, and the ticket that a duel costs.
 */
const { CombatScoreID, TicketID } = marenaConst;
const DUEL = 'CombatMainModule';
/**
 * In seconds, as `skip` and the server clock's `forward` take them.
 */
const HOUR = 3600;
/**
 * A point beside the pop-ups' buttons: a tap there closes a result, a tier change or the reports.
 */
const BESIDE = { x: 740, y: 20 };

/**
 * The client's own view of the duels, not the server's. It is there only once the duel screen has
 * had its answer, so call it after `openDuels`.
 */
const standing = () => ArenaLogic.instance.getBattleInfo('Combat')!;
/** One weak hero holds the line-up. */
const weaken = (player: Player, fid: number) => saveTeams(player, fid, [strongestTeams(player, 4)[3]!.slice(-1)]);
/**
 * Takes a player so that it can be handed straight to `PlayedGame.as`, though it changes the bots
 * of that player's whole game. Their defences then fall to the veteran's normal line-up.
 */
const weakenBots = ({ game }: Player) => game.bots.forEach(bot => weaken(bot, FORMATION_FID.ARENA_DEFEND));

/**
 * Goes by way of the hub, which therefore stays open below the duels.
 */
async function openDuels(game: PlayedGame): Promise<void> {
  await game.tap('MainSceneModule.m_bg.m_layer2.m_btnArena');
  await game.tap('ArenaMainModule.m_items.m_item0');
}

/** From the editor to the result screen, whose texts it returns, and out again. */
async function fightThrough(game: PlayedGame, result: string): Promise<string[]> {
  // A full line-up starts at once, while one with gaps asks first, so the alert is answered only
  // if it came up.
  await game.tap('BattleModule.m_btnStartFight');
  if (game.screens.includes('AlertModule')) await game.tap('AlertModule.m_btnYes'); // places are left empty
  await game.run(1);
  // Skipping is switched on only when the fight has had a second to begin.
  BattleLogic.instance.setSkip(true);
  await game.shown(result);
  // The result gets time to settle before its texts are read, and they must be read before the tap
  // that closes it.
  await game.run(3);
  const texts = game.texts(result);
  tapAt(BESIDE);
  await game.until('the battle is left', () => !game.screens.includes('BattleModule'));
  await game.run(0.5);
  return texts;
}

// Each row names the amount whose plus is tapped and the screen that must then lie on top.
test.each([
  ['m_gold', 'BagItemSourceModule'],
  ['m_ingot', 'GoldColumnModule'],
])('the plus of %s above the duels leads to more', async (amount, screen) => {
  const game = await PlayedGame.as('veteran');
  await game.open(DUEL);
  await game.tap(`${DUEL}.m_topItem.${amount}`);
  expect(game.screens.at(-1)).toBe(screen);
});

test('a duel pays what its row showed, and a new tier is announced once with new opponents', async () => {
  const game = await PlayedGame.as('veteran', weakenBots);
  const { player } = game;
  // Taken before the duel, since the checks below compare gains and not totals.
  const [score, pay] = [scoreOf(player), player.count(CombatScoreID)];
  const deeds = () => [PROGRESS.ARENA_FIGHTS, PROGRESS.ARENA_WINS].map(type => progressOf(player, type));
  const [counted, passScore] = [deeds(), player.count(ITEM_ID.BP_ARENA)];
  await openDuels(game);
  // The list shows the highest tier first, so the same order turns a target into its row number.
  // `toSorted` leaves the logic's own array as it is.
  const sorted = standing().targets.toSorted((a, b) => b.rankId - a.rankId);
  const path = `${DUEL}.m_listPlayers.${sorted.findIndex(({ robot }) => !robot)}`;
  const row = game.find<CombatMatchItemGui>(path);
  // Drops the markup and adds up the numbers that remain: a title with 30 and a bonus of 4 gives
  // 34.
  const sum = (title: string) =>
    (title.replace(/<.*?>/g, '').match(/\d+/g) ?? []).reduce((all, n) => all + Number(n), 0);
  const shown = { score: sum(row.m_score1.title), pay: sum(row.m_score2.title) };

  await game.tap(`${path}.m_btnGo`);
  // The result shows base and bonus apart, so a row's sum of 34 has to appear as +30 followed by
  // (+4).
  expect((await fightThrough(game, 'BattleWinModule')).join()).toMatch(new RegExp(`\\+${shown.score - 4}.*\\(\\+4\\)`));
  expect({ pay: player.count(CombatScoreID) - pay, score: scoreOf(player) - score }).toEqual(shown);
  // One won duel counts once as a fight and once as a win.
  expect(deeds()).toEqual(counted.map(count => count + 1));
  expect(player.count(ITEM_ID.BP_ARENA)).toBeGreaterThan(passScore);
  expect(game.texts('CombatRankChangeModule')).toEqual(expect.arrayContaining(['5', '6']));
  // This tap comes too early: the announcement must still be there three seconds later, and only
  // the next tap closes it.
  tapAt(BESIDE);
  await game.run(3);
  expect(game.screens).toContain('CombatRankChangeModule');
  tapAt(BESIDE);
  await game.run(1);
  expect(game.screens).not.toContain('CombatRankChangeModule');
  // The veteran starts with six tickets and the duel took one.
  expect(game.texts(`${DUEL}.m_richTickets`)).toEqual(['5/10']);
  expect(standing()).toMatchObject({ rankId: 6, winStreak: 4 });
  // Keeps whoever is beaten or a guard. A single unbeaten guard of tier 6 shows that the list was
  // renewed for the new tier and that nobody on it has been beaten.
  expect(standing().targets.filter(({ robot, win }) => win || robot)).toMatchObject([{ rankId: 6, win: 0 }]);
});

test('on a slow line the hub never says that duels are closed', async () => {
  const game = await PlayedGame.as('veteran');
  // Answers now come 2.5 seconds late, so the hub is drawn before it knows about the season.
  game.server.trouble.late = 2.5;
  await game.open('ArenaMainModule');
  // The text means "not open yet". It may not stand in for an answer that is still on its way.
  expect(game.texts('ArenaMainModule.m_items.m_item0')).not.toContain('暂未开放');
  await game.tap('ArenaMainModule.m_items.m_item0');
  expect(game.screens).toContain(DUEL);
});

test('on a slow line no duel begins over another screen, or against an opponent who has been exchanged', async () => {
  const game = await PlayedGame.as('veteran');
  await openDuels(game);
  await game.run(5); // until others can be asked for
  game.server.trouble.late = 2.5;
  for (const button of ['m_btnRefresh', 'm_btnShop']) {
    // The pauses of 0.1 seconds are far shorter than the delay, so the second button is pressed
    // while the fight's answer is still out.
    await game.tap(`${DUEL}.m_listPlayers.0.m_btnGo`, 0.1);
    await game.tap(`${DUEL}.${button}`, 0.1);
    // In this round a duel is asked for once more while the new list is still awaited.
    if (button === 'm_btnRefresh') await game.tap(`${DUEL}.m_listPlayers.0.m_btnGo`, 0.1);
    // Longer than the delay of 2.5 seconds, so that the late answers have arrived before the
    // check.
    await game.run(4);
    expect(game.wanted).not.toContain('BattleModule');
  }
  // Both rounds together may show just one toast, "refreshing".
  expect(game.toasts).toEqual(['刷新中']);
});

test("a newcomer's first defeat costs no score, pays a little and earns an achievement", async () => {
  const game = await PlayedGame.as('newcomer', player => {
    // The newcomer is moved along the road first, and then gets one team only, which is too little
    // to win with.
    setRoadNode(player, 12);
    saveTeams(player, FORMATION_FID.ARENA_COMBAT, strongestTeams(player, 1));
  });
  await openDuels(game);
  expect(game.texts(`${DUEL}.m_richTickets`)).toEqual(['10/10']);
  await game.tap(`${DUEL}.m_listPlayers.0.m_btnGo`);
  // The texts are joined with commas, so this reads as the score's label followed by a change of
  // exactly 0.
  expect((await fightThrough(game, 'BattleFailModule')).join()).toContain('演武积分, 0,');
  expect(game.player.count(CombatScoreID)).toBeGreaterThan(0);
  // The score stays at 0 rather than going below it, though the defeat still paid some of the
  // currency.
  expect(game.texts(`${DUEL}.m_myScore`)).toEqual(['0/200']);
  expect(AchievementLogic.instance.achieventDot(machievementConst.AHIEVEMENT_TYPE.ARENA)).toBe(true);
});

test('a lost duel against a guard costs score and the streak, and leaves the guard to be tried again', async () => {
  const game = await PlayedGame.as('veteran', player => {
    // High enough for a defeat to cost something: 3100 falls by 14 to 3086.
    setScore(player, 3100);
    weaken(player, FORMATION_FID.ARENA_COMBAT);
  });
  await openDuels(game);
  // Finds the row of a guard, which is a target marked `robot`, in the order in which the list
  // shows them.
  const index = standing()
    .targets.toSorted((a, b) => b.rankId - a.rankId)
    .findIndex(({ robot }) => robot);
  await game.tap(`${DUEL}.m_listPlayers.${index}.m_player.m_head`);
  // The toast says that a guard can't be looked at. The client decides this alone, which is why no
  // request for the line-up may be among the packets sent further down.
  expect(game.toasts).toContain('无法查看演武守卫');
  await game.tap(`${DUEL}.m_listPlayers.${index}.m_btnGo`);
  await fightThrough(game, 'BattleFailModule');
  expect(game.sent).not.toContain(PacketID.WS_MSG_LOOK_PLAYER_FORMATION);
  // No upper bound follows the score here, unlike the 0/200 of a newcomer.
  expect(game.texts(`${DUEL}.m_myScore`)).toEqual(['3086']);
  expect(progressOf(game.player, PROGRESS.ARENA_LOSSES)).toBe(19);
  expect(game.find(`${DUEL}.m_lblWin`).visible).toBe(false);
  // Page 0 is that of an opponent not yet beaten, so the guard can be challenged again.
  expect(game.find<CombatMatchItemGui>(`${DUEL}.m_listPlayers.${index}`).m_achieveState.selectedIndex).toBe(0);
});

test('an attack by another player is seen, replayed and avenged once', async () => {
  // The player's weak defence lets the attack succeed, and the attacker's, weakened below, lets
  // the revenge succeed.
  const game = await PlayedGame.as('veteran', player => weaken(player, FORMATION_FID.ARENA_DEFEND));
  const other = await game.join('other');
  const attacker = game.server.players.get('other')!;
  weaken(attacker, FORMATION_FID.ARENA_DEFEND);
  await openDuels(game);
  const recordDot = () => game.find<CompCombatMainGui>(DUEL).m_btnRecord.m_redState.selectedPage;
  const before = scoreOf(game.player);
  // The server accepts a fight only against somebody it has offered, so the opponents have to be
  // asked for first.
  other.ask(PacketID.WS_MSG_ARENA_CHALLENGE_INFO);
  other.ask(PacketID.WS_MSG_ARENA_FIGHT, { targetId: game.player.id });
  // The same offer can't be fought twice: the error says "already challenged".
  expect(() => other.ask(PacketID.WS_MSG_ARENA_FIGHT, { targetId: game.player.id })).toThrow('已挑战');
  await game.run(0.5);
  // The lost defence costs 9 points and lights the dot on the reports, without the player doing
  // anything.
  expect([recordDot(), ...game.texts(`${DUEL}.m_myScore`)]).toEqual(['yes', `${before - 9}/1500`]);

  await game.tap(`${DUEL}.m_btnRecord`);
  const newest = 'CombatRecordModule.m_list.0';
  expect(game.texts(newest)).toContain(attacker.name);
  await game.tap(`${newest}.m_btnRecord`);
  await game.tap('BattleRecordModule.m_btnPlay');
  await game.shown('BattleModule');
  await game.run(1);
  // The replay runs in the battle screen too, so it is skipped like a fight, but it ends without a
  // result to close.
  BattleLogic.instance.setSkip(true);
  await game.until('the replay ends', () => !game.screens.includes('BattleModule'));

  const costColor = () => game.find<BattleADRecordItemGui>(newest).m_btnRevenge.titleColor;
  // The same list is spent and then given back, so the player ends with as many tickets as before.
  // The price on the revenge button must change colour with them while the reports stay open.
  const [affordable, tickets] = [costColor(), [{ itemId: TicketID, num: game.player.count(TicketID) }]];
  game.player.spend(tickets);
  await game.run(0.5);
  expect(costColor()).not.toEqual(affordable);
  game.player.give(tickets);
  await game.run(0.5);
  expect(costColor()).toEqual(affordable);

  await game.tap(`${newest}.m_btnRevenge`);
  await fightThrough(game, 'BattleWinModule');
  // For example, 1400 would become 1391 by the attack and 1425 by the revenge.
  expect(scoreOf(game.player)).toBe(before - 9 + 30 + 4); // the attacker is a tier higher now
  expect(progressOf(game.player, PROGRESS.ARENA_REVENGES)).toBe(5);
  // The attacker hears of the revenge once, as a defence that was lost.
  expect(other.got(PacketID.WS_MSG_ARENA_SYNC_SCORE)).toMatchObject([{ defendWin: 0 }]);
  await game.run(3);
  tapAt(BESIDE); // the new tier
  await game.run(1);
  // The avenged attack no longer heads the list, so it can't be avenged again.
  expect(game.texts(newest)).not.toContain(attacker.name);
  tapAt(BESIDE);
  await game.run(1);
  expect(recordDot()).toBe('no');
});

test('the open reports list an attack that happens meanwhile', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other');
  await openDuels(game);
  await game.tap(`${DUEL}.m_btnRecord`);
  // The reports are already open here, and they must take in the new attack without being opened
  // again.
  other.ask(PacketID.WS_MSG_ARENA_CHALLENGE_INFO);
  other.ask(PacketID.WS_MSG_ARENA_FIGHT, { targetId: game.player.id });
  await game.run(0.5);
  expect(game.texts('CombatRecordModule.m_list.0')).toContain(game.server.players.get('other')!.name);
});

test('an attack during a duel neither interrupts it nor hides its new tier', async () => {
  const game = await PlayedGame.as('veteran', weakenBots);
  const { player } = game;
  // Sends the message of an attack without fighting one: the score stays the real one and only the
  // tier is made up.
  const attack = (rankId: number) =>
    player.push(PacketID.WS_MSG_ARENA_SYNC_SCORE, { score: scoreOf(player), rankId, defendWin: 1 });
  await openDuels(game);
  await game.tap(`${DUEL}.m_listPlayers.0.m_btnGo`);
  await game.shown('BattleModule');
  // Arrives while the battle screen is up, where a tier change may not be announced.
  attack(4);
  await game.run(1);
  expect(game.screens).not.toContain('CombatRankChangeModule');
  await game.tap('BattleModule.m_btnStartFight');
  expect(await skipToResult(game)).toBe(true);
  // Names the tier that the duel itself has just reached. If the client took it as already known,
  // the step from 5 to 6 would never be shown.
  attack(6);
  await closeTop(game);
  await game.shown('CombatRankChangeModule');
  expect(game.texts('CombatRankChangeModule')).toEqual(expect.arrayContaining(['5', '6']));
});

test('a tier lost while the duel screen was closed is told above it, and at each time holds until it is read', async () => {
  const game = await PlayedGame.as('veteran');
  await openDuels(game);
  // Two steps down, from 5 to 4 and from 4 to 3, so that the second shows that the first has left
  // nothing behind.
  for (const rankId of [4, 3]) {
    mmodule.hideModule(DUEL);
    await game.run(1);
    // The first number of the tier's range, so that the pushed score and the pushed tier agree.
    setScore(game.player, ArenaCfg.getRankScoreRange(rankId)[0]);
    game.player.push(PacketID.WS_MSG_ARENA_SYNC_SCORE, { score: scoreOf(game.player), rankId, defendWin: 0 });
    await game.run(0.5);
    await game.tap('ArenaMainModule.m_items.m_item0');
    // Tapped at once, before the announcement can have been read. It must survive this and still
    // lie on top three seconds later.
    tapAt(BESIDE);
    await game.run(3);
    expect(topScreen(game)).toBe('CombatRankChangeModule');
    await closeTop(game);
    expect(topScreen(game)).toBe(DUEL);
  }
});

test("the season's end and its reward are told at the next visit", async () => {
  // Only somebody who has duelled in the season gets its reward. `void` keeps the callback from
  // returning the assigned value.
  const game = await PlayedGame.as('veteran', player => void (duelist.of(player).hasDuelled = true));
  await openDuels(game);
  const tier = standing().rankId;
  mmodule.hideModule(DUEL);
  const now = game.server.clock.now();
  // The clock counts milliseconds and `skip` takes seconds. The extra 60 lead safely past the end
  // of the season.
  await game.skip((seasonEnd(now) - now) / 1000 + 60);
  await game.run(2);
  await game.open(DUEL);
  await game.shown('CombatRankChangeModule');
  const texts = game.texts('CombatRankChangeModule');
  // The old tier and the one two below it, with a line saying that last season's reward has gone
  // to the mailbox.
  expect(texts).toEqual(expect.arrayContaining([`${tier}`, `${tier - 2}`, '上赛季的奖励，已经寄到邮箱']));
});

test("reports, revenges and opponents are only the player's own", async () => {
  const game = await PlayedGame.as('veteran');
  const [one, two] = [await game.join('one'), await game.join('two')];
  const { infos } = one.ask(PacketID.WS_MSG_ARENA_RECOREDS, {});
  // The reports come grouped by type. Flattened, each keeps its type, since a revenge has to name
  // it along with the id.
  const reports = infos!.flatMap(({ type, infos: list }) => list!.map(({ info }) => ({ type, ...info })));
  const [won, lost] = [reports.find(({ win }) => win)!, reports.find(({ win }) => !win)!];
  // Bound but not yet called, because `toThrow` needs a function. In turn they try to avenge a
  // defence that was won, to avenge and to replay a report of somebody else, to fight an opponent
  // who was never offered, and to buy 11 tickets at once.
  const refusals = [
    one.ask.bind(one, PacketID.WS_MSG_ARENA_REVENGE, { type: won.type, reportId: won.uuid }),
    two.ask.bind(two, PacketID.WS_MSG_ARENA_REVENGE, { type: lost.type, reportId: lost.uuid }),
    two.ask.bind(two, PacketID.WS_MSG_ARENA_FIGHT_BACK, { reportId: lost.uuid }),
    two.ask.bind(two, PacketID.WS_MSG_ARENA_FIGHT, { targetId: game.player.id }),
    two.ask.bind(two, PacketID.WS_MSG_ARENA_BUY_TICKET, { count: 11 }),
  ];
  for (const ask of refusals) expect(ask).toThrow(/赢了|找不到|走了|卖完/);
  // A refused request neither takes nor gives tickets.
  expect(game.server.players.get('two')!.count(TicketID)).toBe(6);
});

test('tickets are offered to who has none, cost more with each, and come back by the server clock', async () => {
  // Six tickets are all that the veteran has, so none is left.
  const game = await PlayedGame.as('veteran', player => player.spend([{ itemId: TicketID, num: 6 }]));
  const { player } = game;
  const ingots = player.count(ITEM_ID.INGOT);
  // The device's clock is now half an hour behind the server's.
  game.server.clock.forward(HOUR / 2);
  await openDuels(game);
  await game.tap(`${DUEL}.m_imgTicketIcon`);
  // A ticket comes back in ten minutes, and just under that is left. Reckoned by the device's
  // clock, the countdown would be wrong by half an hour.
  expect(game.texts(`${DUEL}.m_richNumLocal`).join()).toContain('00:09');
  await game.tap(`${DUEL}.m_clickMask`);
  await game.tap(`${DUEL}.m_listPlayers.0.m_btnGo`);
  expect(game.screens).toEqual(expect.arrayContaining(['BagItemSourceModule', 'BagDetailModule']));

  marenaProto.arenaBuyTicketReq(3);
  await game.run(1);
  // Three tickets cost 40 in all, which three equal whole prices could not add up to.
  expect([ingots - player.count(ITEM_ID.INGOT), player.count(TicketID)]).toEqual([40, 3]);
  // Ten minutes, which bring exactly one ticket.
  await game.skip(HOUR / 6);
  await game.run(2);
  expect(player.count(TicketID)).toBe(4);
  // More than a day: the stock fills up, which ends the recovery, and the count of tickets bought
  // starts again at 0.
  await game.skip(HOUR * 30);
  await game.run(2);
  expect(ArenaRedLogic.instance.getTicketRed()).toBe(true);
  expect(ArenaLogic.instance.getArenaInfoByType()).toMatchObject({ buyCount: 0, allRecoverTime: 0 });
});

test('the duel screen counts tickets up to what a privilege allows', async () => {
  const game = await PlayedGame.as('veteran', player => player.give([{ itemId: ITEM_ID.VIP_EXP, num: 1e6 }]));
  await openDuels(game);
  // Tops the stock up to 12 whatever it was. That is above the usual limit of 10 but below the 20
  // allowed here, so the red mark must stay off.
  game.player.give([{ itemId: TicketID, num: 12 - game.player.count(TicketID) }]);
  await game.run(1);
  expect(game.texts(`${DUEL}.m_richTickets`)).toEqual(['12/20']);
  expect(ArenaRedLogic.instance.getTicketRed()).toBe(false);
  await game.skip(HOUR * 30);
  await game.run(2);
  expect(game.texts(`${DUEL}.m_richTickets`)).toEqual(['20/20']);
  expect(ArenaRedLogic.instance.getTicketRed()).toBe(true);
});

test('who has beaten all opponents is offered others', async () => {
  const game = await PlayedGame.as('veteran', player => {
    weakenBots(player);
    setScore(player, 1540);
  });
  await openDuels(game);
  // All but the first have been beaten before.
  const [last, ...others] = standing().targets.toSorted((a, b) => b.rankId - a.rankId);
  // The server's offers and the client's targets are changed by hand in the same way, as nothing
  // is sent between them here. The duel below then beats the last one left.
  for (const offer of offers.of(game.player).list) offer.isBeaten = offer.id !== last!.targetId;
  for (const target of others) target.win = 1;
  await game.tap(`${DUEL}.m_listPlayers.0.m_btnGo`);
  await fightThrough(game, 'BattleWinModule');
  // Five unbeaten opponents can only come from a new list.
  expect(standing().targets.filter(({ win }) => !win)).toHaveLength(5);
});

test('a refresh brings a new list and then has to wait', async () => {
  const game = await PlayedGame.as('veteran');
  await openDuels(game);
  const { list } = offers.of(game.player);
  // Waits two seconds, so the second tap still falls into the pause and is met with "refreshing".
  // Four more seconds bring back the button's normal text.
  await game.tap(`${DUEL}.m_btnRefresh`, 2);
  await game.tap(`${DUEL}.m_btnRefresh`);
  expect(offers.of(game.player).list).not.toEqual(list);
  expect(game.toasts).toContain('刷新中');
  await game.run(4);
  expect(game.texts(`${DUEL}.m_btnRefresh`)).toEqual(['换一批']);
});

test('who waits in the hub for the end of the season sees the next one begin', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('ArenaMainModule');
  const now = game.server.clock.now();
  // Stops five seconds short, so that the season ends while the hub is open and running.
  await game.skip((seasonEnd(now) - now) / 1000 - 5);
  await game.run(10);
  expect(game.find<EntryItem0Gui>('ArenaMainModule.m_items.m_item0').m_openState.selectedIndex).toBe(0);
});

test('who has duelled is paid daily, and at the end of the season steps down two tiers', async () => {
  const game = await PlayedGame.as('newcomer');
  const other = await game.join('other');
  const player = game.server.players.get('other')!;
  // Above the 1500 at which tier 5 ends.
  setScore(player, 1700);
  const { targets } = other.ask(PacketID.WS_MSG_ARENA_CHALLENGE_INFO);
  other.ask(PacketID.WS_MSG_ARENA_FIGHT, { targetId: targets![0]!.targetId });
  const now = game.server.clock.now();
  // Two days beyond the end, to show that the season's letter still comes only once.
  game.server.clock.forward((seasonEnd(now) - now) / 1000 + 48 * HOUR);
  const titles = mailbox.of(player).letters.map(({ title }) => title);
  expect(titles.filter(title => title === '一季演武')).toHaveLength(1);
  expect(titles).toContain('今日演武');
  // The score has been lowered for the new season, while the recorded tier stays at the 6 that was
  // reached.
  expect([scoreOf(player), progressOf(player, PROGRESS.ARENA_TIER)]).toEqual([750, 6]);
});
