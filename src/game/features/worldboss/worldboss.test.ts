/*
 * Plays the world boss event through the real screens against a test server, and checks what the
 * screens show against what the server holds. Most tests start from the helper that moves the
 * clock to a minute of the evening window, reconnects and opens the main screen; time then
 * advances by skip and run. Some set the server's state directly to reach a case without playing
 * up to it. The last test leaves the screens out and sends packets, to prove that the server
 * enforces the rules itself.
 */
import { expect, test, vi } from 'vitest';
import { placeOf, standings } from '#server/base/boards';
import { character } from '#server/base/character';
import { guildOf } from '#server/base/guilds';
import { mailbox } from '#server/features/mail';
import { addScore, GUILDS, PERSONAL, scoreOf, settleSnatch, turns } from '#server/features/worldboss/session';
import { mmodule } from '#src/framework';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mauctionConst } from '#src/game/features/auction/AuctionConst';
import { AuctionLogic } from '#src/game/features/auction/AuctionLogic';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { MailLogic } from '#src/game/features/mail/MailLogic';
import { PacketID } from '#src/game/net/PacketID';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { closeTop, skipToResult } from '#test/fights/ladders';
import { PlayedGame } from '#test/playedGame';
import type { UiList } from '#src/uikit';
import { difficultyOn } from '#src/game/features/worldboss/WorldBossConst';
import { WorldBossLogic } from '#src/game/features/worldboss/WorldBossLogic';
import { mworldBossProto } from '#src/game/features/worldboss/WorldBossProto';

const MAIN = 'WorldBossMainModule';
const SNATCH = 'WorldBossSnatchModule';
const LOTS = 'AuctionMainModule.m_list';
const data = { activityId: 101 };
/** Seconds from noon. */
const START = 8.5 * 3600;
const logic = () => WorldBossLogic.instance;

/**
 * Opens the main screen at the given minute of the window: 12 skips 30600 + 720 seconds, and a
 * negative minute lands before the start. The reconnect comes after the skip so that the client
 * loads its data at the new time.
 */
async function during(minute: number): Promise<PlayedGame> {
  const game = await PlayedGame.as('veteran');
  await game.skip(START + minute * 60);
  await game.reconnect();
  await game.arrive();
  await game.open(MAIN, data);
  await game.run(0.5);
  return game;
}

// A difficulty holds up to and including its day, so 7 still gives 7 and 8 gives 21. Past the last
// day the highest one stays. The rows are passed out of order to show that the result does not
// depend on their order.
test.each([
  [0, 7],
  [7, 7],
  [8, 21],
  [99, 45],
])('on day %i the difficulty is that up to day %i', (day, OpeningDay) => {
  expect(difficultyOn([{ OpeningDay: 21 }, { OpeningDay: 45 }, { OpeningDay: 7 }], day)).toEqual({ OpeningDay });
});

test('a box that was earned and not opened comes by mail the next day', async () => {
  const game = await during(5);
  // Sets the count on the server instead of fighting three times; the box is earned and left
  // unopened.
  turns.of(game.player).battleCount = 3;
  await game.skip(2 * 24 * 3600);
  const letters = mailbox.of(game.player).letters.filter(({ title }) => title === '没领的奖励');
  // Other unclaimed rewards may come under the same title, so the sender picks out the right
  // letter.
  expect(letters.find(({ sender }) => sender === '武馆')?.goods).toEqual([
    { itemId: ITEM_ID.INGOT, num: 50 },
    { itemId: 3020212, num: 3 },
    { itemId: ITEM_ID.SILVER, num: 10_000 },
  ]);
});

test('before the window one signs up, and who waits on the screen sees it open', async () => {
  const game = await PlayedGame.as('veteran');
  const ingots = game.player.count(ITEM_ID.INGOT);
  await game.open(MAIN, data);
  await game.tap(`${MAIN}.m_btnHelper`);
  await game.tap('报名');
  await closeTop(game);
  // The button now carries the signed label, and a second tap must not pay again: the count below
  // is still up by just 20.
  await game.tap('已报名');
  expect(game.player.count(ITEM_ID.INGOT)).toBe(ingots + 20);
  mmodule.hideModule('WorldBossSignUpModule');
  await game.run(3);
  await game.tap(`${MAIN}.m_btnBox`);
  // No fight has been fought, so the box answers with its condition of three fights.
  expect(game.toasts.at(-1)).toContain('三场');

  // Stops about 40 seconds short of the start. The info is requested once here, and the change of
  // the multiplier has to arrive on its own after that.
  await game.skip(START - 40);
  mworldBossProto.toWorldBossInfoReq(data.activityId);
  await game.until('the multiplier arrives', () => logic().getWorldBossInfo()?.actInfo.scoreRate === 1, 60);
  expect(scoreOf(game.player)).toBe(0);
});

test('an evening: three fights, the box, a snatch, and the rewards after the end', async () => {
  const game = await during(12);
  const { player } = game;
  mmodule.hideModule(MAIN);
  await game.open('JuntoMainModule');
  await closeTop(game); // the guild's notice
  // Enters by the guild's button this time, so that this way to the screen is covered too.
  await game.tap('JuntoMainModule.m_bg.m_layer3.m_btnBoss', 1);
  let total = 0;
  for (let fights = 1; fights <= 3; fights++) {
    await game.tap(`${MAIN}.m_btnChallenge`);
    await game.tap('开战');
    expect(await skipToResult(game)).toBe(true);
    const { score, harmTotal } = logic().getWorldBossBattleInfo()!;
    // Two points for each started hundred of damage: 12345 gives 2 * 124 = 248.
    expect(score).toBe(2 * Math.ceil(harmTotal / 100));
    expect(game.texts('BattleWinModule').join()).toContain(String(harmTotal));
    total += score;
    await closeTop(game);
    await game.tap(`${MAIN}.m_btnChallenge`);
    // The next challenge is refused while the cool-down runs; the skip of 60 seconds lets it pass
    // before the next round of the loop.
    expect(game.toasts.at(-1)).toContain('再等一会儿');
    await game.skip(60);
  }
  expect(game.texts(MAIN)).toContain('踢馆3/3');
  await game.tap(`${MAIN}.m_btnBox`);
  await game.shown('PropModule');
  await closeTop(game);
  await game.tap(`${MAIN}.m_btnBox`);
  // The box opens once, and the second tap gives a toast.
  expect(game.toasts.at(-1)).toContain('开过了');
  // A lower bound and not an exact sum, because the player's score can also fall to snatches while
  // time passes. One takes a tenth, so even three in a row would leave about 72.9 percent.
  expect(scoreOf(player)).toBeGreaterThan(total * 0.7);

  await game.tap(`${MAIN}.m_btnSnatch`);
  const targets = logic().getWorldBossSnatchList();
  // Scores of 100 or less are protected, so such players must not be offered as targets.
  expect(Math.min(...targets.map(({ score }) => score))).toBeGreaterThan(100);
  // The weakest target that is out of its cool-down, so that the fight can start and be won.
  const [weakest] = targets.filter(one => one.canLootTime < Date.now()).sort((a, b) => a.power - b.power);
  const victim = game.server.playerById(weakest!.playerId)!;
  // The list is virtual, so the row has to be scrolled into view before it can be tapped.
  game.find<UiList>(`${SNATCH}.m_listSnatchRank`).scrollToView(targets.indexOf(weakest!));
  await game.tap(`${SNATCH}.m_listSnatchRank.${targets.indexOf(weakest!)}.m_btnSnatch`, 1);
  expect(BattleLogic.instance.enemyTeams!.teams.map(({ power }) => power)).toEqual([weakest!.power]);
  // Read after the editor has opened and just before the fight, so that the difference is the
  // snatch alone.
  const [own, theirs] = [scoreOf(player), scoreOf(victim)];
  await game.tap('开战');
  // A tenth of the victim's score, rounded up: 1234 gives 124. The points move from one to the
  // other, so their sum stays the same, and they have moved before the fight has been watched to
  // its end.
  const taken = Math.ceil(theirs / 10);
  expect([scoreOf(player), scoreOf(victim)]).toEqual([own + taken, theirs - taken]);
  expect(await skipToResult(game)).toBe(true);
  await closeTop(game);
  expect(game.texts(`${MAIN}.m_listLog`)).toContain(`你从${victim.name}那里抢来${taken}分。`);
  // The shown place and score as numbers, read from whichever rank tab is open.
  const standing = () => ['lblRank', 'lblScore'].flatMap(name => game.texts(`${MAIN}.m_${name}`)).map(Number);
  expect(standing()).toEqual([placeOf(game.server, PERSONAL, player.id), scoreOf(player)]);
  await game.tap('帮派榜');
  const { id, memberIds } = guildOf(player)!;
  // The guild's score is the sum of its members' scores, so the snatched points must show here as
  // well.
  const guildScore = memberIds.reduce((sum, member) => sum + scoreOf(game.server.playerById(member)!), 0);
  expect(standing()).toEqual([placeOf(game.server, GUILDS, String(id)), guildScore]);

  await game.skip(20 * 60);
  // The evening is over by now; reconnecting loads the mails with the rewards.
  await game.reconnect();
  await game.arrive();
  const mails = JSON.stringify(MailLogic.instance.getMailListByMold(1));
  expect(mails).toContain('踢馆的彩头');
  expect(mails).toContain('帮里的彩头');
  // Emptied so that the next check sees just what opening the screen causes.
  game.toasts.length = 0;
  await game.open(MAIN, data);
  expect(game.toasts).toEqual([]); // the screen says it, and nobody has asked
  await game.tap(`${MAIN}.m_btnSnatch`);
  expect([game.toasts.at(-1), game.screens.includes(SNATCH)]).toEqual(['今天散场了，明晚再来', false]);

  await game.open('AuctionMainModule');
  const lots = AuctionLogic.instance.getAuctionLotDataByType(mauctionConst.AUCTION_TYPE.AUCTION_BP);
  // The guild's auction offers the item in lots, and the one of 15 is bought at its fixed price.
  // The goods come by mail.
  const lot = lots.findIndex(({ itemId, num }) => itemId === 3020212 && num === 15);
  game.find<UiList>(LOTS).scrollToView(lot);
  await game.tap(`${LOTS}.${lot}.m_btnFixed`);
  await game.tap('AlertModule.m_btnYes');
  expect(mailbox.of(player).letters.map(({ goods }) => goods)).toContainEqual([{ itemId: 3020212, num: 15 }]);
});

test('on a slow line the fight just fought counts, and its cool-down runs, as soon as the screen shows again', async () => {
  const game = await during(12);
  // Delays the server's answers, so the screen comes back while the record may still be under way.
  game.server.trouble.late = 2.5;
  await game.tap(`${MAIN}.m_btnChallenge`);
  await game.tap('开战');
  await skipToResult(game);
  await closeTop(game);
  expect(game.texts(MAIN)).toContain('踢馆1/3');
  await game.tap(`${MAIN}.m_btnChallenge`);
  // The cool-down must already be known to the client, so this tap opens no battle.
  expect(game.screens).not.toContain('BattleModule');
  await game.tap('帮派榜');
  expect(game.texts(MAIN)).toContain('帮派名次');
});

test('the rank list is fetched page by page, down and up again, and names in the log are no markup', async () => {
  const game = await during(25);
  const list = game.find<UiList>(`${MAIN}.m_listRankPersonal`);
  const counts = [list.numItems];
  // A page has 12 rows. Reaching row 11, the last of the first page, adds the second; row 23 adds
  // the third; going back up to 11 drops the third again, hence 12, 24, 36, 24.
  for (const row of [11, 23, 11]) {
    list.scrollToView(row);
    await game.run(0.5);
    counts.push(list.numItems);
  }
  expect(counts).toEqual([12, 24, 36, 24]);
  // Rows whose data has not come show this placeholder, so none may be left.
  expect(game.texts(`${MAIN}.m_listRankPersonal`)).not.toContain('…');

  const [bot] = game.server.bots;
  // A name made of markup must reach the log escaped, as plain characters.
  bot!.data.name = '<b>大</b>';
  settleSnatch(bot!, game.player, false);
  await game.run(0.5);
  expect(
    game.find<UiList>(`${MAIN}.m_listLog`).children.map(row => (row as UiList).getChild('richContent')?.text),
  ).toContain('&lt;b&gt;大&lt;/b&gt;来抢你，被请了出去。');
});

test('a list that was scrolled down recovers from a jump over its pages, and from being emptied at the start', async () => {
  // Two minutes before the start, so that the scores are still to be reset while the list is open.
  const game = await during(-2);
  const path = `${MAIN}.m_listRankPersonal`;
  const list = game.find<UiList>(path);
  const scroll = async (...rows: number[]) => {
    for (const row of rows) {
      list.scrollToView(row);
      await game.run(0.5);
    }
  };
  // Goes down page by page and then jumps from row 35 to row 2, past the pages between.
  await scroll(11, 23, 35, 2);
  expect(game.texts(path)).not.toContain('…');

  await scroll(11, 23, 35, 47);
  // Brings the clock close to the start with the list still scrolled far down; the reset then
  // takes away the rows it was showing.
  await game.skip(100);
  await game.until('the multiplier arrives', () => logic().getWorldBossInfo()?.actInfo.scoreRate === 1, 120);
  await game.run(1);
  // The list must show the new leader, not an empty stretch at the old position.
  expect(game.texts(path)).toContain(game.server.playerById(standings(game.server, PERSONAL)[0]!.id)!.name);
});

test('two taps on a target begin one snatch, and none begins over the chat', async () => {
  const game = await during(12);
  await game.tap(`${MAIN}.m_btnSnatch`);
  const row = logic()
    .getWorldBossSnatchList()
    .findIndex(({ canLootTime, score }) => canLootTime < Date.now() && score > 100);
  // This report is made once for each line-up editor that a snatch opens, so its calls count the
  // fights begun.
  const started = vi.spyOn(mthinkUtil, 'battleStart');
  // Returns without waiting, so the next action falls between the tap and the late answer.
  const snatch = () => game.tap(`${SNATCH}.m_listSnatchRank.${row}.m_btnSnatch`, 0);
  game.server.trouble.late = 0.4;
  await snatch();
  // The chat covers the list before the answer arrives, and the snatch must then be dropped, not
  // begun over it.
  await game.open('ChatFullUIModule');
  await game.run(1);
  expect(started).not.toHaveBeenCalled();
  mmodule.hideModule('ChatFullUIModule');
  await game.run(0.5);
  for (let taps = 0; taps < 2; taps++) await snatch();
  await game.shown('BattleModule');
  await game.run(1);
  expect(started).toHaveBeenCalledOnce();
});

test('the server refuses fights outside the window and snatches that the rules forbid', async () => {
  const game = await PlayedGame.as('veteran');
  const other = await game.join('other', 'veteran');
  const fight = () => other.ask(PacketID.WS_MSG_WORLD_BOSS_FIGHT);
  // Gives back a function, so that expect can call it and catch the refusal.
  const snatch = (playerId: string) => () => other.ask(PacketID.WS_MSG_WORLD_BOSS_SNATCH_FIGHT, { playerId });
  const target = game.player;
  expect(fight).toThrow('没开');
  expect(snatch(target.id)).toThrow('没开');
  await game.skip(START + 10);
  // The first fight in the window passes and starts the cool-down that refuses the next.
  fight();
  expect(fight).toThrow('歇一歇');
  expect(() => other.ask(PacketID.WS_MSG_WORLD_BOSS_BOX_REWARD)).toThrow('三场');
  expect(snatch(other.player.id)).toThrow('自己');
  // Exactly 100 points are still protected; the 900 added below lift the target over that limit.
  addScore(target, 100);
  expect(snatch(target.id)).toThrow('太少');
  addScore(target, 900);
  // Three titles above is refused. One less, set below, passes, so the later refusals have other
  // causes.
  character.of(target).title = character.of(other.player).title + 3;
  expect(snatch(target.id)).toThrow('头衔');
  character.of(target).title--;
  // A won snatch starts two cool-downs, the snatcher's and the target's. The snatcher's is refused
  // first, and clearing it brings the target's to light.
  settleSnatch(other.player, target, true);
  expect(snatch(target.id)).toThrow('刚抢过');
  turns.of(other.player).nextLootTime = 0;
  expect(snatch(target.id)).toThrow('刚被抢过');
  settleSnatch(other.player, target, true);
  // With both cool-downs cleared after two wins, what remains is the limit on snatching from the
  // same player a third time.
  turns.of(other.player).nextLootTime = turns.of(target).canLootTime = 0;
  expect(snatch(target.id)).toThrow('第三回');
  // Told before a line-up is set.
  const chosen = { playerIds: [target.id] };
  expect(() => other.ask(PacketID.WS_MSG_WORLD_BOSS_SNATCH_REFRESH, chosen)).toThrow('第三回');
});
