/*
 * Plays the auction through the real screens against a test server, with a second player as the
 * rival where one is needed. Most steps tap a button or send a packet, then compare the client's
 * lots, the purse and the mail. The clock is moved by hand: `skip` jumps across the hours of the
 * evening, while `run` lets short delays, polls and late messages take place. Rows are addressed
 * by their index in the list, so the sort order of `AuctionLogic` decides which lot a tap hits.
 */
import { expect, test } from 'vitest';
import { foundGuild, leaveGuild } from '#server/base/guilds';
import type { Player } from '#server/core/Player';
import { PROGRESS, progressOf } from '#server/core/progress';
import { setAmount } from '#server/base/wallet';
import { auctions, type Lot } from '#server/features/auction/lots';
import { mailbox } from '#server/features/mail';
import { ITEM_ID } from '#src/game/config/ItemId';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { PacketID } from '#src/game/net/PacketID';
import type { AuctionListItemGui } from '#src/gen/gui/Auction';
import type { ChatSysItemFullGui } from '#src/gen/gui/Chat';
import type { LeftBtnGui } from '#src/gen/gui/Lobby';
import { PlayedGame } from '#test/playedGame';
import type { UiList } from '#src/uikit';
import { AuctionLogic } from '#src/game/features/auction/AuctionLogic';

const { INGOT } = ITEM_ID;
const [GUILD, WORLD] = [0, 1];
const [MINUTE, HOUR] = [60, 3600];
const LIST = 'AuctionMainModule.m_list';

const shownLots = (type: number) => AuctionLogic.instance.getAuctionLotDataByType(type);
/**
 * The server's own lot object, not the client's copy, so it shows later changes by the server.
 */
const lotOf = (game: PlayedGame, lotId: number): Lot => auctions.of(game.server).lots.find(lot => lot.lotId === lotId)!;
/**
 * Goods of all letters with that title, in one flat list; an empty list means no such goods came.
 */
const mailed = (player: Player, title: string) =>
  mailbox
    .of(player)
    .letters.filter(letter => letter.title === title)
    .flatMap(letter => letter.goods);

/**
 * Bids and buyouts both ask first, so a tap on the row's button alone spends nothing.
 */
async function confirm(game: PlayedGame, button: string): Promise<void> {
  await game.tap(button);
  await game.tap('AlertModule.m_btnYes');
}

test('two players bid on one lot: the loser gets every stake back, the winner the goods', async () => {
  const game = await PlayedGame.as('veteran');
  const rival = await game.join('rival');
  const players = [game.player, rival.player];
  // Spent ingots are tracked apart from the purse, since a returned stake must not count as spent.
  const spent = () => players.map(player => progressOf(player, PROGRESS.INGOTS_SPENT));
  const [purses, spentBefore] = [players.map(player => player.count(INGOT)), spent()];
  await game.tap('MainSceneModule.m_bg.m_layer1.m_btnAuction');
  await game.tap('世界拍卖');
  // Nobody leads a lot yet, so index 0 here and row 0 on the screen are the same lot.
  const { lotId, itemId, num, nextBid: first, finalBid } = shownLots(WORLD)[0]!;
  const rivalBids = (bid: number) => rival.ask(PacketID.WS_MSG_AUCTION_LOT, { type: WORLD, lotId, bid });

  await confirm(game, `${LIST}.0.m_btnBidding`);
  // The second tap needs no confirmation: a leader gets the toast before any question is asked.
  await game.tap(`${LIST}.0.m_btnBidding`);
  expect(game.toasts).toEqual(['当前您的出价最高，无需竞价！']);
  // The player's bid took this price, so the same amount from the rival comes too late.
  expect(() => rivalBids(first)).toThrow('有人先出了价');
  // Read anew, because the first bid has raised the next price.
  const second = shownLots(WORLD)[0]!.nextBid;
  rivalBids(second);
  await game.run(0.5);
  expect(game.find<AuctionListItemGui>(`${LIST}.0`).m_isHighest.selectedPage).toBe('no');

  // The lots must come back from the server after a new connection, including who leads them.
  await game.reconnect();
  await game.open(ModuleName.AuctionMainModule, { index: WORLD });
  // Without the lead the lot has no claim to the top row, so its place is looked up.
  const row = shownLots(WORLD).findIndex(lot => lot.lotId === lotId);
  await confirm(game, `${LIST}.${row}.m_btnBidding`);
  // The bid just made puts the lot back at row 0, where the buyout now finds it.
  await confirm(game, `${LIST}.0.m_btnFixed`);
  expect(shownLots(WORLD).map(lot => lot.lotId)).not.toContain(lotId);
  expect(() => rival.ask(PacketID.WS_MSG_AUCTION_DIRECTLY_LOT, { type: WORLD, lotId })).toThrow('已经落槌');

  // Say the bids are 100, 110 and 120 and the fixed price is 500. The player pays 100, then 120,
  // then the missing 380: 600 in all, which is `first + finalBid`. The returned stakes still lie
  // in the mail, so they do not show in the purse.
  expect(players.map((player, i) => purses[i]! - player.count(INGOT))).toEqual([first + finalBid, second]);
  expect(players.map(player => mailed(player, '被人抬走了'))).toEqual([
    [{ itemId: INGOT, num: first }],
    [{ itemId: INGOT, num: second }],
  ]);
  expect(players.map(player => mailed(player, '拍到了'))).toEqual([[{ itemId, num }], []]);
  // Only the price of the won lot counts; both lost stakes leave the progress as it was.
  expect(spent()).toEqual([spentBefore[0]! + finalBid, spentBefore[1]]);
});

// The two delays stand for a line quicker and slower than the pause between steps; the row must
// end up the same on both.
test.each([0.3, 2.5])('the row of a lot that another has bought says so, on a line %s s late', async late => {
  const game = await PlayedGame.as('veteran');
  const rival = await game.join('rival');
  await game.open(ModuleName.AuctionMainModule, { index: WORLD });
  const row = () => game.find<AuctionListItemGui>(`${LIST}.0`);
  const { lotId, finalBid } = shownLots(WORLD)[0]!;
  await confirm(game, `${LIST}.0.m_btnBidding`);
  await game.run(1);
  expect([row().m_isHighest.selectedPage, row().m_timeLabel.text]).toEqual(['yes', '竞拍中']);
  game.server.trouble.late = late;
  // Sent without waiting for the answer, since on a late line the news has to reach the player
  // while time runs.
  rival.send(PacketID.WS_MSG_AUCTION_DIRECTLY_LOT, { type: WORLD, lotId });
  await game.run(late + 1);
  const { m_isHighest, m_timeLabel, m_time, m_curOfferLabel, grayed } = row();
  // The lead is lost, the countdown is empty, and the offer shown is the fixed price the rival
  // paid. The row can say so because the update changes the very lot object it was drawn from.
  expect([m_isHighest.selectedPage, m_timeLabel.text, m_time.text, m_curOfferLabel.text, grayed]).toEqual([
    'no',
    '已落槌',
    '',
    String(finalBid),
    true,
  ]);
});

test('who is outbid, or loses a lot to a buyout, hears of it at once, wherever he is', async () => {
  const game = await PlayedGame.as('veteran');
  const rival = await game.join('rival');
  await game.open(ModuleName.AuctionMainModule, { index: WORLD });
  // The last lot is taken on purpose: the bid moves it from the end of the list to the top, which
  // is why index 0 is read afterwards.
  const { lotId } = shownLots(WORLD).at(-1)!;
  await confirm(game, `${LIST}.${shownLots(WORLD).length - 1}.m_btnBidding`);
  const lot = shownLots(WORLD)[0]!;
  // Another screen is opened over the auction, so the news cannot depend on the auction's own
  // polling.
  await game.open('RecruitMainModule', { type: 2 });
  game.server.trouble.late = 2.5;
  rival.send(PacketID.WS_MSG_AUCTION_LOT, { type: WORLD, lotId, bid: lot.nextBid });
  await game.run(4);
  expect(game.texts('MarqueeModule').join()).toContain(`有人出${lot.nextBid}元宝，抬走了你的`);
  // The one who made the higher bid gets no such message himself.
  expect(rival.got(PacketID.WS_MSG_CHAT_MARQUEE)).toEqual([]);

  await game.open('ChatFullUIModule');
  await game.tap('ChatFullUIModule.m_btnSys');
  // Links in the system chat are handlers named by a number; the last one found belongs to the
  // newest line with that link.
  const follow = (id: number) => {
    const rows = game.find<UiList>('ChatFullUIModule.m_listSys').children as ChatSysItemFullGui[];
    rows.flatMap(row => row.m_lblContent.label?.handlers.get(`func_${id}`) ?? []).at(-1)!('');
  };
  follow(2110);
  await game.run(3);
  // Outbid, the lot has dropped down the list again, so its index is searched.
  const at = shownLots(WORLD).findIndex(one => one.lotId === lotId);
  // In a virtual list only items near the view have a child, so an index of 0 or more shows that
  // the link scrolled to the lot.
  expect(game.find<UiList>(LIST).itemIndexToChildIndex(at)).toBeGreaterThanOrEqual(0);

  await confirm(game, `${LIST}.${at}.m_btnBidding`);
  await game.run(3);
  rival.send(PacketID.WS_MSG_AUCTION_DIRECTLY_LOT, { type: WORLD, lotId });
  await game.run(3);
  await game.open('ChatFullUIModule');
  // After a buyout the link leads to the mail, where the stake has been returned.
  follow(2003);
  await game.shown('MailModule');
});

test('the guild’s evening: show, bids, the hammer, the dividend, and the move to the server’s house', async () => {
  const game = await PlayedGame.as('veteran');
  const { player } = game;
  // At 8 h 50 min the guild's lots are on show but cannot be bought yet.
  await game.skip(8 * HOUR + 50 * MINUTE);
  await game.arrive();
  await game.open(ModuleName.AuctionMainModule);
  await game.tap(`${LIST}.0.m_btnFixed`);
  expect(game.toasts).toContain('竞拍展示期不能进行购买');
  // The server's objects are kept now, because the client's list will be empty once the hammer has
  // fallen, and their holders are needed then.
  const lots = shownLots(GUILD).map(({ lotId }) => lotOf(game, lotId));
  const outsider = await game.join('outsider', 'newcomer');
  // A player from outside the guild gets an answer, but without lots.
  expect(outsider.ask(PacketID.WS_MSG_AUCTION_UPDATE, { type: GUILD }).lots).toEqual([]);

  // After the bots' last round.
  await game.skip(37 * MINUTE);
  await game.arrive();
  expect(AuctionLogic.instance.showRed(GUILD)).toBe(true);
  await game.open(ModuleName.AuctionMainModule);
  await confirm(game, `${LIST}.0.m_btnBidding`);
  const won = lotOf(game, shownLots(GUILD)[0]!.lotId);
  const oldRecords = AuctionLogic.instance.getAuctionRecord().length;

  // This makes 9 h 31 min in all, past the end of the guild's auction.
  await game.skip(4 * MINUTE);
  await game.run(6);
  expect(game.find('AuctionMainModule.m_groupNoTips').visible).toBe(true);
  expect(mailed(player, '拍到了')).toEqual([{ itemId: won.itemId, num: won.num }]);
  expect(mailed(player, '分红')).toHaveLength(1);
  expect(lots.some(lot => game.server.playerById(lot.holderId)?.isBot)).toBe(true);
  // The server's house has 12 lots of its own and takes over those nobody bid on: with 3 unsold
  // ones there would be 15.
  expect(shownLots(WORLD)).toHaveLength(12 + lots.filter(lot => !lot.holderId).length);

  mmodule.hideModule(ModuleName.PeakCurrentNoticeModule); // it is the contest's hour
  await game.tap('记录');
  // Each lot leaves one record, whether it was sold or moved on.
  expect(game.find<UiList>('AuctionRecordModule.m_mlist').numItems).toBe(oldRecords + lots.length);
});

test('the records follow the hammer while they are open', async () => {
  const game = await PlayedGame.as('veteran');
  await game.skip(9 * HOUR + 29 * MINUTE);
  await game.arrive();
  await game.open(ModuleName.AuctionRecordModule);
  // Counted before the hammer, at 9 h 29 min; two minutes later there must be one more for each
  // lot, without opening the screen again.
  const { numItems } = game.find<UiList>('AuctionRecordModule.m_mlist');
  const lots = shownLots(GUILD).length;
  await game.skip(2 * MINUTE);
  expect(game.find<UiList>('AuctionRecordModule.m_mlist').numItems).toBe(numItems + lots);
});

test("the town's dot comes and goes with the guild's evening", async () => {
  const game = await PlayedGame.as('veteran');
  const dot = () => game.find<LeftBtnGui>('MainSceneModule.m_bg.m_layer1.m_btnAuction').m_redState.selectedPage;
  const seen = [];
  // The steps add up: 8 h 50 min is before the opening, 9 h 10 min within it, and 9 h 40 min after
  // the close.
  for (const minutes of [8 * 60 + 50, 20, 30]) {
    await game.skip(minutes * MINUTE);
    seen.push(dot());
  }
  expect(seen).toEqual(['no', 'yes', 'no']);
});

test('lots are listed by the own lead, starting price, quality and item', async () => {
  await PlayedGame.as('newcomer');
  // Lot 1 comes first by its lead despite the lowest price, then lot 2 with 200. Lots 3, 4 and 5
  // tie at 100; lot 3 precedes lot 4 in spite of its higher item id, so quality outranks the id.
  // Lot 6 is the dearest but has a status, so it is not listed.
  const lots = [
    { lotId: 5, itemId: 3010053, baseBid: 100 },
    { lotId: 4, itemId: 3010031, baseBid: 100 },
    { lotId: 3, itemId: 3020050, baseBid: 100 },
    { lotId: 2, itemId: 3010053, baseBid: 200 },
    { lotId: 1, itemId: 3010053, baseBid: 10, mine: 1 },
    { lotId: 6, itemId: 3010053, baseBid: 900, status: 1 },
  ];
  // Spread before each lot, so the values above win over these defaults.
  const blank = { num: 1, status: 0, showTime: 0, endTime: 0, amount: 0, nextBid: 0, finalBid: 0, mine: 0 };
  AuctionLogic.instance.updateAuctionLotInfoByType(
    GUILD,
    lots.map(lot => ({ ...blank, ...lot })),
  );
  expect(shownLots(GUILD).map(lot => lot.lotId)).toEqual([1, 2, 3, 4, 5]);
});

test('a guild of one does not get its own payment back as the dividend', async () => {
  const game = await PlayedGame.as('veteran');
  const hermit = await game.join('hermit');
  const { player } = hermit;
  leaveGuild(player);
  // As the only member, the hermit would receive the full dividend of whatever he paid himself.
  foundGuild(player, '一个人', 1);
  await game.skip(9 * HOUR + MINUTE);
  const { lotId, finalBid } = hermit.ask(PacketID.WS_MSG_AUCTION_UPDATE, { type: GUILD }).lots![0]!;
  hermit.ask(PacketID.WS_MSG_AUCTION_DIRECTLY_LOT, { type: GUILD, lotId });
  await game.skip(30 * MINUTE);
  // A tenth of the price, rounded down: 1005 would give 100.
  expect(mailed(player, '分红')).toEqual([{ itemId: INGOT, num: Math.floor(finalBid / 10) }]);
});

test('the screen asks while its house is open and it is seen, and only once when a link opens it again', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.AuctionMainModule);
  expect(game.texts('AuctionMainModule').join()).toContain('“踢馆大会”'); // where the guild's lots come from
  await game.open(ModuleName.AuctionMainModule, { index: WORLD });
  // Counts only requests within the ten seconds; the one sent on opening went out before the count
  // begins.
  const polls = async () => {
    const before = game.timesSent(PacketID.WS_MSG_AUCTION_UPDATE);
    await game.run(10);
    return game.timesSent(PacketID.WS_MSG_AUCTION_UPDATE) - before;
  };
  // One request every 5 s makes two. A second timer left over from the first opening would make
  // four.
  expect(await polls()).toBe(2);
  await game.open(ModuleName.BagMainModule);
  // The auction screen is covered by the bag, so it stays silent until the bag is closed.
  expect(await polls()).toBe(0);
  mmodule.hideModule(ModuleName.BagMainModule);
  expect(await polls()).toBe(2);
  await game.open(ModuleName.AuctionMainModule, { index: GUILD });
  // The guild's house is closed at this hour, so no regular requests follow the one sent on
  // switching.
  expect(await polls()).toBe(0);
});

test('who leads a lot buys it out for the difference', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open('AuctionMainModule', { index: WORLD });
  await confirm(game, `${LIST}.0.m_btnBidding`);
  const [lot] = shownLots(WORLD);
  // With a fixed price of 500 and an own bid of 100, 400 are due.
  const due = lot!.finalBid - lot!.amount;
  // The purse holds exactly the difference, so asking for the full price would fail here.
  setAmount(game.player, INGOT, due);
  await game.run(0.5);
  await game.tap(`${LIST}.0.m_btnFixed`);
  expect(game.texts('AlertModule').join()).toContain(`花费${due}元宝`);
  await game.tap('AlertModule.m_btnYes');
  expect(game.player.count(INGOT)).toBe(0);
  expect(lotOf(game, lot!.lotId).status).toBe(1);
});

test('who is outbid while asked about a buyout is asked anew, with the whole price', async () => {
  const game = await PlayedGame.as('veteran');
  const rival = await game.join('rival');
  await game.open(ModuleName.AuctionMainModule, { index: WORLD });
  await confirm(game, `${LIST}.0.m_btnBidding`);
  // Read after the own bid, so this is the price with which the rival takes the lead.
  const { lotId, nextBid: bid, finalBid } = shownLots(WORLD)[0]!;
  await game.tap(`${LIST}.0.m_btnFixed`);
  const purse = game.player.count(INGOT);
  rival.send(PacketID.WS_MSG_AUCTION_LOT, { type: WORLD, lotId, bid });
  await game.run(0.5);
  await game.tap('AlertModule.m_btnYes', 1);
  // The first yes has spent nothing: a new question with the full price has appeared and the purse
  // is unchanged.
  expect([game.texts('AlertModule')[1], game.player.count(INGOT)]).toEqual([
    expect.stringContaining(`花费${finalBid}元宝`),
    purse,
  ]);
  await game.tap('AlertModule.m_btnYes', 1);
  expect(game.player.count(INGOT)).toBe(purse - finalBid);
});
