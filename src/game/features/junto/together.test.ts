// What two members do at the same moment.
import { expect, test } from 'vitest';
import { allGuilds, guildOf, joinGuild, leaveGuild, setPost } from '#server/base/guilds';
import { addTask, bounties } from '#server/features/junto/bounties';
import { coffersRow, isFull, recordOf } from '#server/features/junto/records';
import { ITEM_ID } from '#src/game/config/ItemId';
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { PacketID as P } from '#src/game/net/PacketID';
import { PlayedGame } from '#test/playedGame';
import { middleOf, tapAt } from '#test/touch';

const DEPUTY = 2;
const { STORE } = BUILD_ID;

/** The player leads the guild; the two others are his deputies. */
async function withDeputies() {
  const game = await PlayedGame.as('veteran');
  const guild = guildOf(game.player)!;
  const [first, second] = [await game.join('first'), await game.join('second')];
  for (const { player } of [first, second]) {
    joinGuild(player, guild);
    setPost(guild, player.id, DEPUTY);
  }
  const record = recordOf(game.server, guild);
  record.buildings[BUILD_ID.JUYI] = 5;
  // Posts and building levels are written straight into the server's data, so the reconnect comes
  // last and lets the game start from them.
  await game.reconnect();
  return { game, guild, record, first, second };
}

test.each([0.3, 2.5])('two officers raise a building at once, %f s late: the guild pays once', async late => {
  const { game, record, first } = await withDeputies();
  await game.open('JuntoBuildUpModule', { buildId: STORE });
  const shown = () => game.texts('JuntoBuildUpModule').join(' ');
  const before = shown();
  game.server.trouble.late = late;
  first.send(P.WS_MSG_JUNTO_LV_UP_BUILDING, { buildingId: STORE });
  // Read after the first officer's order has been carried out, not before: the fund already lacks
  // that price, so an unchanged sum in the check below means that the player's own taps have cost
  // nothing.
  const { fund } = record;
  await game.tap('升级');
  await game.run(late);
  await game.tap('升级', 0);
  expect([record.buildings[STORE], record.fund]).toEqual([3, fund]);
  await game.run(6);
  expect(game.toasts.at(-1)).toBe('帮派铺已经修到3级，看清价再来');
  expect([before, shown()]).toEqual([expect.stringContaining('2级'), expect.stringContaining('3级')]);
  await game.tap('升级'); // he has seen it now
  await game.run(6);
  expect(record.buildings[STORE]).toBe(4);
  // Unlike the first order, this one names the level it was given for. The store has gone from 2
  // to 3 to 4 by now, so an order that still says 3 is refused and does not pay for level 5.
  const heldBack = () => first.send(P.WS_MSG_JUNTO_LV_UP_BUILDING, { buildingId: STORE, level: 3 });
  await game.skip(11);
  // toThrow sees only what is thrown during the call, so the refusal must not be delayed.
  game.server.trouble.late = 0;
  expect(heldBack).toThrow('帮派铺已经修到4级');
});

test.each([
  { built: 1, button: 'm_btnUpLevel' },
  { built: 0, button: 'm_btnUnLock' },
] as const)('a tap on $button just after another officer’s does not pay for the next level', async row => {
  const { built, button } = row;
  const { game, record, first } = await withDeputies();
  record.buildings[STORE] = built;
  // With too little in the fund a second level would fail for want of money, and the test would
  // pass without proving anything.
  record.fund = 1_000_000;
  await game.reconnect();
  await game.open('JuntoBuildUpModule', { buildId: STORE });
  await game.run(1);
  // The place is measured before the other officer acts. The later tap then lands where the button
  // stood, whatever the screen shows there by that time.
  const place = middleOf(game.find(`JuntoBuildUpModule.${button}`));
  first.send(built ? P.WS_MSG_JUNTO_LV_UP_BUILDING : P.WS_MSG_JUNTO_UNLOCK_BUILDING, { buildingId: STORE });
  await game.run(0.2);
  tapAt(place);
  await game.run(2);
  // One level for two orders: from 1 the store reaches 2, where a tap that counted would have made
  // it 3.
  expect(record.buildings[STORE]).toBe(built + 1);
});

test('who is told of another officer’s upgrade, and goes on tapping once a second, has the next level built', async () => {
  const { game, record, first } = await withDeputies();
  const { fund } = record;
  // The empty fund makes the player's first tap fail. The old sum is put back before the other
  // officer's order, which has to be paid from it.
  record.fund = 0;
  await game.open('JuntoBuildUpModule', { buildId: STORE });
  await game.run(1);
  const place = middleOf(game.find('JuntoBuildUpModule.m_btnUpLevel'));
  tapAt(place); // in vain
  await game.run(5);
  record.fund = fund;
  first.send(P.WS_MSG_JUNTO_LV_UP_BUILDING, { buildingId: STORE });
  await game.run(0.6);
  const levels = [];
  // Counted from the other officer's order, the taps fall at 0.6, 1.6 and 2.6 seconds, and each
  // level is read one second after its tap. The order itself has raised the store from 2 to 3; the
  // first two taps add nothing and the third builds level 4.
  for (let i = 0; i < 3; i++) {
    tapAt(place);
    await game.run(1);
    levels.push(record.buildings[STORE]);
  }
  expect(levels).toEqual([3, 3, 4]);
});

test('who goes on tapping after his own upgrade has the next level built', async () => {
  const { game, record } = await withDeputies();
  await game.open('JuntoBuildUpModule', { buildId: STORE });
  await game.run(1);
  const button = middleOf(game.find('JuntoBuildUpModule.m_btnUpLevel'));
  // Three taps make two levels, 2 to 3 and 3 to 4, because the middle one is spent on closing.
  for (let i = 0; i < 3; i++) {
    tapAt(button); // the second closes what the first has opened
    await game.run(1);
  }
  expect(record.buildings[STORE]).toBe(4);
});

test.each([0, 2.5])('a donation, %f s late, brings the guild what the donor has seen, or takes nothing', async late => {
  const { game, guild, record, first } = await withDeputies();
  // Leaves room for 100. A donation brings 120, the difference between the two losses asked about
  // in the bounty test below, so a single one fills the coffers.
  record.fund = coffersRow(game.server, guild).CapitalHoldMax - 100;
  await game.open('JuntoDonateModule');
  await game.run(1);
  const { player, toasts } = game;
  const silver = player.count(ITEM_ID.SILVER);
  game.server.trouble.late = late;
  first.send(P.WS_MSG_JUNTO_DONATE);
  // Without delay the player gets a second to see the other's donation, so his own counts as
  // informed. With a delay he taps on the old figures.
  if (!late) await game.run(1);
  await game.tap('捐献');
  await game.run(6);
  const hasPaid = player.count(ITEM_ID.SILVER) < silver;
  // Exactly one of the two happens: at 0 he pays and hears nothing, at 2.5 he keeps his silver and
  // is told.
  expect([hasPaid, toasts.some(text => text.includes('库房又满了些'))]).toEqual([!late, !!late]);
  await game.tap('捐献'); // told, he gives all the same
  await game.run(6);
  // Measured against the silver before both taps. Only in the delayed case does this depend on the
  // second tap, as otherwise the first has paid already.
  expect(player.count(ITEM_ID.SILVER)).toBeLessThan(silver);
});

test('a tap on 捐献 just after another member has filled the coffers gives nothing', async () => {
  const { game, guild, record, first } = await withDeputies();
  record.fund = coffersRow(game.server, guild).CapitalHoldMax - 100;
  await game.reconnect();
  await game.open('JuntoDonateModule');
  await game.run(1);
  const silver = game.player.count(ITEM_ID.SILVER);
  const place = middleOf(game.find('JuntoDonateModule.m_btnDonate'));
  first.send(P.WS_MSG_JUNTO_DONATE);
  // Much shorter than the full second in the test above, after which a tap on the same full
  // coffers does pay.
  await game.run(0.2);
  tapAt(place);
  await game.run(1);
  expect(game.player.count(ITEM_ID.SILVER)).toBe(silver);
});

test('two officers change different settings at once: both changes hold', async () => {
  const { game, guild, record, first } = await withDeputies();
  const { name, badge } = guild;
  const { fightNeed, newPlayerNotice } = record;
  await game.open('JuntoSetModule');
  game.type('JuntoSetModule.m_inputFight', '7000');
  game.server.trouble.late = 2.5;
  // The message carries all the settings, so it repeats the old fightNeed beside the new examine.
  // Likewise the player's form was opened before this change, and saving its old examine would
  // undo it.
  first.send(P.WS_MSG_JUNTO_SET, { name, badge, examine: 0, fightNeed, newPlayerNotice });
  await game.tap('就这样');
  await game.run(6);
  expect([record.examine, record.fightNeed]).toEqual([0, 7000]);
});

test('who finds the last seat taken is told, and sees the guild as it is now', async () => {
  const game = await PlayedGame.as('veteran', leaveGuild);
  const guild = allGuilds(game.server)[2]!;
  await game.open('JuntoListModule');
  await game.run(1);
  await game.tap(guild.name);
  const seats = () => game.texts('JuntoDetailModule').filter(text => text.includes('/'));
  const before = seats();
  // Fullness is asked again for each bot, so the joining stops at the last seat: 22 bots bring the
  // guild from 6 to 28.
  for (const bot of game.server.bots) if (!isFull(game.server, guild)) joinGuild(bot, guild);
  await game.tap('申请加入');
  await game.run(1);
  expect([game.toasts.at(-1), before, seats()]).toEqual(['这张长桌坐满了', ['6/28'], ['28/28']]);
});

test('who agrees to lose a part of a bounty’s fund does not lose more of it', async () => {
  const { game, guild, record, first } = await withDeputies();
  const task = addTask(game.player, 2202); // brings 250
  task.trip = { start: 0, roleUIds: [] };
  // With room for 150, a bounty of 250 loses 100. The other's donation of 120 leaves room for 30,
  // and the loss grows to 220.
  record.fund = coffersRow(game.server, guild).CapitalHoldMax - 150;
  await game.reconnect();
  await game.open('JuntoOfferRewardModule', { offerType: 2 });
  await game.run(1);
  // Reads the screen at each call, so the open question can be compared before and after the
  // donation.
  const question = () => game.texts('AlertModule').join();
  await game.tap('领赏');
  const seen = [question()];
  first.send(P.WS_MSG_JUNTO_DONATE);
  await game.run(1);
  seen.push(question());
  expect(seen).toEqual([expect.stringContaining('装不下100'), expect.stringContaining('装不下220')]);
  game.server.trouble.late = 2.5;
  // This fills the last 30, so the whole 250 would now be lost while the player agrees to losing
  // 220.
  first.send(P.WS_MSG_JUNTO_DONATE); // he hears of it too late
  await game.tap('照领');
  await game.run(6);
  // The refusal must leave the bounty itself untouched: the very same task is still in his list.
  expect([game.toasts.at(-1), bounties.of(game.player).tasks.includes(task)]).toEqual([
    '库房又满了些，看一眼再领',
    true,
  ]);
});
