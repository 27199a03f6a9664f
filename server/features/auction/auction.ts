// The auction's day: the guilds' lots go on show, take bids during the event, and what is left moves to the server's
// house, which stays open until the next day's show begins.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mauctionConst } from '#src/game/features/auction/AuctionConst';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { PacketID } from '#src/game/net/PacketID';
import { announce } from '../../base/chat';
import { requireFunction } from '../../base/functions';
import { allGuilds, type Guild, guildOf, membersOf } from '../../base/guilds';
import { eventAlarm, eventWindow, LIMITED_EVENT } from '../../base/limitedEvents';
import { sendMail } from '../../base/mail';
import { DAY, HOUR, MINUTE } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import { type Goods, pairGoods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { Random } from '../../core/Random';
import { refuse } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import {
  addLot,
  auctions,
  buyOut,
  consign,
  EVERYBODY,
  finalBidOf,
  knockDown,
  type Lot,
  lotInfo,
  lotsOf,
  nameOf,
  nextBidOf,
  placeBid,
  recordDeal,
  SHOW_TIME,
} from './lots';

/**
 * Alarms move the lots in `auctions` through their day, and the answers let players look, bid and
 * buy out in between. The show alarm closes lots whose time is up before it consigns new ones; the
 * end alarm closes the guild lots, pays dividends from them and restocks the server's house with
 * those that had no holder. Payments, refunds and sales are carried out in the lots module, while
 * request checks and the removal of ended lots happen here.
 */
const { AUCTION_BP, AUCTION_SJ } = mauctionConst.AUCTION_TYPE;
const { AUCTION_JUNTO, AUCTION_WORLD } = mfunctionUnlockConst.FUNC_ID;
const { AUCTION } = LIMITED_EVENT;
const MESSAGE = { GUILD_OPENS: 2101, WORLD_OPENS: 2102 };
const DIVIDEND_MAIL = 1203;
/** Proceeds are split at least so many ways; else a guild of one would get its lots for nothing. */
const LEAST_SHARES = 10;

/** What the bots bring in: so many lots a day for each guild with a player in it, and for the server's house. */
const LOTS_A_DAY = { GUILD: 6, WORLD: 12 };
/** Item id and count. */
const STOCK: readonly Goods[] = [
  [3010031, 5],
  [3010032, 2],
  [3010034, 2],
  [3010053, 3],
  [3020050, 1],
  [3020212, 2],
  [3030104, 2],
  [3040002, 1],
  [3040008, 1],
  [3040012, 1],
  [3060004, 2],
  [3090002, 2],
  [3091003, 3],
  [3230001, 1],
  [3325211, 1],
  [3325300, 1],
  [3326102, 1],
  [3326106, 1],
].map(pairGoods);
/** The factions' gold keepsakes. Heroes wait for a certain one, so some others come up every day. */
const KEEPSAKES: readonly Goods[] = Array.from({ length: 12 }, (_, i) => ({ itemId: 3020025 + i, num: 3 }));
const KEEPSAKES_A_DAY = 6;
/** At each round a bot bids on a lot by this chance, up to this multiple of the starting price. */
const BOT = { CHANCE: 0.18, LIMIT: 1.6, GUILD_ROUND: 5 * MINUTE, WORLD_ROUND: HOUR };

const visits = new PlayerState('auction', () => ({
  /** The id of the newest deal that the client has. */
  knownDeal: 0,
  /** When the player last looked at the guild's house. */
  lastVisit: 0,
}));

const randomOf = (game: GameServer): Random => new Random(auctions.of(game));
/**
 * Only 6 of the 12 keepsakes join the 18 stock entries, so a guild's 6 lots come from a pool of 24
 * and may include no keepsake at all.
 */
function drawStock(game: GameServer, count: number): Goods[] {
  const random = randomOf(game);
  const keepsakes = random.shuffled(KEEPSAKES).slice(0, KEEPSAKES_A_DAY);
  return random.shuffled([...STOCK, ...keepsakes]).slice(0, count);
}
const isTakingBids = (lot: Lot, now: number): boolean => !lot.status && lot.showTime <= now && now < lot.endTime;

/**
 * Deal ids rise as deals are recorded, so the last match is the newest. Reading marks it as known:
 * a second call returns nothing until the guild has another deal.
 */
function newDeals(player: Player) {
  const own = visits.of(player);
  const guildId = guildOf(player)?.id;
  const deals = auctions.of(player.game).deals.filter(deal => deal.guildId === guildId && deal.id > own.knownDeal);
  own.knownDeal = deals.at(-1)?.id ?? own.knownDeal;
  return deals;
}

function housesOf(player: Player) {
  // The houses go out with the full record list, so the mark is cleared before `newDeals` filters
  // by it below.
  visits.of(player).knownDeal = 0;
  const auctionHouseInfo = [AUCTION_BP, AUCTION_SJ].map(type => {
    const lots = lotsOf(player, type);
    const [startTime, endTime] = [lots[0]?.showTime ?? 0, lots[0]?.endTime ?? 0];
    return { type, startTime, endTime, lots: lots.map(lot => lotInfo(player, lot)) };
  });
  return { auctionHouseInfo, dealRecordInfos: newDeals(player) };
}

const pushHouses = (player: Player): void => player.push(PacketID.WS_MSG_AUCTION_INFO, housesOf(player));

function openLot(player: Player, type: number, lotId: number): Lot {
  requireFunction(player, type === AUCTION_SJ ? AUCTION_WORLD : AUCTION_JUNTO);
  const now = player.game.clock.now();
  const lot = lotsOf(player, type).find(one => one.lotId === lotId);
  // A sold lot stays in the list until its end time, so finding it is not enough; its `status` has
  // to be checked too.
  if (!lot || lot.status || now >= lot.endTime) return refuse('这件已经落槌了');
  return now < lot.showTime ? refuse('还在展示，稍等片刻') : lot;
}

/** Removes the lots whose time is up, and returns them. */
function closeLots(game: GameServer): Lot[] {
  const state = auctions.of(game);
  const ended = state.lots.filter(lot => lot.endTime <= game.clock.now());
  // A buy-out has already knocked its lot down; doing it again would record the deal and mail the
  // goods twice.
  for (const lot of ended) if (!lot.status) knockDown(game, lot);
  // Lots leave the list after that, because `pushLot` tells just the players whose `lotsOf` still
  // includes the lot.
  state.lots = state.lots.filter(lot => !ended.includes(lot));
  return ended;
}

function showGuildLots(game: GameServer): void {
  closeLots(game);
  for (const guild of allGuilds(game))
    if (membersOf(game, guild).some(member => !member.isBot))
      consign(game, guild.id, drawStock(game, LOTS_A_DAY.GUILD));
  game.online.forEach(pushHouses);
}

function announceGuildLots(game: GameServer): void {
  const until = eventWindow(game, AUCTION).end;
  for (const { id: guildId } of allGuilds(game)) {
    const lots = auctions.of(game).lots.filter(lot => lot.guildId === guildId);
    const [dearest] = lots.sort((a, b) => b.baseBid - a.baseBid);
    if (dearest) announce(game, MESSAGE.GUILD_OPENS, { values: [nameOf(dearest)], guildId, until });
  }
}

/** An equal share for every member; a player gets it only for having looked in. */
function payDividend(game: GameServer, guild: Guild, lots: readonly Lot[]): void {
  const proceeds = lots.reduce((sum, lot) => sum + (lot.guildId === guild.id ? lot.amount : 0), 0);
  // With 1000 ingots, 4 members are counted as 10 and the share is 100, while 25 members make it
  // 40. What rounding leaves over goes to nobody.
  const num = Math.floor(proceeds / Math.max(guild.memberIds.length, LEAST_SHARES));
  if (!num) return;
  const since = eventWindow(game, AUCTION, 'PreTime').start;
  for (const member of membersOf(game, guild))
    if (!member.isBot && visits.of(member).lastVisit >= since)
      sendMail(member, DIVIDEND_MAIL, { goods: [{ itemId: ITEM_ID.INGOT, num }] });
}

function stockWorldHouse(game: GameServer, unsold: readonly Goods[], showTime: number): void {
  // These lots last until the next show alarm, when `showGuildLots` closes them before the guilds'
  // new ones appear. An unsold lot passes on just its item and number; `addLot` gives it a new id
  // and price.
  const endTime = showAlarm.next(game, game.clock.now());
  for (const goods of [...unsold, ...drawStock(game, LOTS_A_DAY.WORLD)])
    addLot(game, EVERYBODY, goods, showTime, endTime);
}

function endGuildAuctions(game: GameServer): void {
  const ended = closeLots(game);
  for (const guild of allGuilds(game)) payDividend(game, guild, ended);
  const unsold = ended.filter(lot => !lot.holderId);
  stockWorldHouse(game, unsold, game.clock.now() + SHOW_TIME);
  announce(game, MESSAGE.WORLD_OPENS);
  game.online.forEach(pushHouses);
}

function letBotsBid(game: GameServer): void {
  const random = randomOf(game);
  for (const lot of auctions.of(game).lots) {
    // At a starting price of 100 the bids rise by 10, so bots may still bid 160 but not 170.
    // Beyond that only players raise the price.
    if (!isTakingBids(lot, game.clock.now()) || nextBidOf(lot) > lot.baseBid * BOT.LIMIT) continue;
    if (!random.chance(BOT.CHANCE)) continue;
    const guild = allGuilds(game).find(({ id }) => id === lot.guildId);
    const bots = lot.guildId === EVERYBODY ? game.bots : guild && membersOf(game, guild).filter(({ isBot }) => isBot);
    if (bots?.length) placeBid(random.pick(bots), lot);
  }
}

function nextBotRound(game: GameServer, after: number): number {
  const isGuildTime = auctions.of(game).lots.some(lot => lot.guildId !== EVERYBODY);
  const round = isGuildTime ? BOT.GUILD_ROUND : BOT.WORLD_ROUND;
  // Gives the next multiple of the round strictly after `after`: with 5 minutes, minute 12 leads
  // to 15, and 15 itself leads to 20.
  return (Math.floor(after / round) + 1) * round;
}

const showAlarm = eventAlarm(AUCTION, 'start', showGuildLots, 'PreTime');

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_AUCTION_INFO]: housesOf,

    [PacketID.WS_MSG_AUCTION_UPDATE]: (player, { type }) => {
      // This request, not the full list of houses, counts as having looked in when the dividend is
      // paid.
      if (type === AUCTION_BP) visits.of(player).lastVisit = player.game.clock.now();
      return { type, lots: lotsOf(player, type).map(lot => lotInfo(player, lot)) };
    },

    [PacketID.WS_MSG_AUCTION_RECORD_UPDATE]: player => ({ dealRecordInfos: newDeals(player) }),

    [PacketID.WS_MSG_AUCTION_LOT]: (player, { type, lotId, bid }) => {
      const lot = openLot(player, type, lotId);
      if (lot.holderId === player.id) refuse('你的出价已经最高了');
      // The client names the price it wants to pay. If another bid came in meanwhile, the next
      // price has moved, and the player is not charged an amount they did not agree to.
      if (bid !== nextBidOf(lot)) refuse('有人先出了价，再看看吧');
      // The next bid is capped at the buy-out price: from a start of 100, a bid of 240 leaves 250.
      // `placeBid` does not end a lot, so that price is left to the buy-out request.
      if (bid === finalBidOf(lot)) refuse('只剩一口价了');
      placeBid(player, lot);
      return { status: 0 };
    },

    [PacketID.WS_MSG_AUCTION_DIRECTLY_LOT]: (player, { type, lotId }) => {
      // The current holder may do this too: having bid 120 on a lot with a buy-out of 250, they
      // pay the remaining 130.
      buyOut(player, openLot(player, type, lotId));
      player.toast('拍到了，东西寄到了邮箱');
      return { status: 0 };
    },
  },

  alarms: [
    showAlarm,
    eventAlarm(AUCTION, 'start', announceGuildLots),
    eventAlarm(AUCTION, 'end', endGuildAuctions),
    { next: nextBotRound, ring: letBotsBid },
  ],

  on: { guildChanged: pushHouses },

  world(game) {
    // The lots are shown from this moment, without the usual delay, so the bots' round that
    // follows can already bid on them.
    stockWorldHouse(game, [], game.clock.now());
    letBotsBid(game);
  },

  /** Last night's deals. */
  veteran(player) {
    const { game } = player;
    const guildId = guildOf(player)?.id;
    if (!guildId || auctions.of(game).deals.some(deal => deal.guildId === guildId)) return;
    const { end } = eventWindow(game, AUCTION);
    STOCK.slice(0, 9).forEach((goods, i) => {
      const isSold = i % 3 !== 1;
      // The ninth deal falls one day before the event's end and the others precede it 83 seconds
      // apart, so times rise in the same order as ids.
      const time = end - DAY - (8 - i) * 83_000;
      recordDeal(game, { ...goods, guildId, time, status: isSold ? 0 : 1, amount: isSold ? 180 + 44 * i : 0 });
    });
  },
};
