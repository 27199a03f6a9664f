// The lots of both houses, and what happens to them: bids, sales, and the move from a guild's house to the server's.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mauctionConst } from '#src/game/features/auction/AuctionConst';
import { PacketID } from '#src/game/net/PacketID';
import { announce } from '../../base/chat';
import { guildOf } from '../../base/guilds';
import { eventWindow, LIMITED_EVENT } from '../../base/limitedEvents';
import { sendMail } from '../../base/mail';
import { MINUTE } from '../../core/calendar';
import type { GameServer } from '../../core/GameServer';
import type { Goods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { freeId, SharedState } from '../../core/State';
import { tables } from '../../core/Tables';

const { AUCTION_BP, AUCTION_SJ } = mauctionConst.AUCTION_TYPE;
const { INGOT } = ITEM_ID;

/** The `guildId` of the lots in the server's house. */
export const EVERYBODY = 0;
const MAIL = { WON: 1201, OUTBID: 1202 };
const SOLD_MESSAGE = 2103;
/** For whoever held the highest bid. */
const LOST_MESSAGE = { GUILD: 2104, WORLD: 2105, SOLD: 2106 };
/** The least time for which a lot is on show. */
export const SHOW_TIME = 3 * MINUTE;
/** As a share of the worth. */
const START = 0.6;
/** As shares of the starting price. */
const [STEP, BUY_OUT] = [0.1, 2.5];

export interface Lot extends Goods {
  lotId: number;
  guildId: number;
  showTime: number;
  endTime: number;
  baseBid: number;
  /** The highest bid, which the house holds; 0 before the first. */
  amount: number;
  holderId: string;
  /** 1 once it is sold. It stays until its end time, so that every client hears of the sale. */
  status: number;
}

export interface Deal extends Goods {
  id: number;
  guildId: number;
  /** 0 sold, 1 passed on. */
  status: number;
  amount: number;
  time: number;
}

export const auctions = new SharedState(
  'auctions',
  () => ({ seed: 1, nextId: 1, lots: [] as Lot[], deals: [] as Deal[] }),
  (saved, _game, sift) => {
    for (const list of [saved.lots, saved.deals])
      sift<Goods>(list, ({ itemId }) => !!tables.find('item', 'ItemID', itemId));
    saved.nextId = freeId(saved.nextId, [...saved.lots.map(({ lotId }) => lotId), ...saved.deals.map(({ id }) => id)]);
  },
);

export const finalBidOf = (lot: Lot): number => Math.round(lot.baseBid * BUY_OUT);
export const nextBidOf = (lot: Lot): number =>
  Math.min(lot.amount ? lot.amount + Math.ceil(lot.baseBid * STEP) : lot.baseBid, finalBidOf(lot));
export const nameOf = ({ itemId }: Goods): string => tables.row('item', 'ItemID', itemId).ItemName;

/** Of the player's guild, or of the server's house. */
export function lotsOf(player: Player, type: number): Lot[] {
  const guildId = type === AUCTION_SJ ? EVERYBODY : guildOf(player)?.id;
  return auctions.of(player.game).lots.filter(lot => lot.guildId === guildId);
}

export const lotInfo = (player: Player, lot: Lot) => ({
  ...lot,
  nextBid: nextBidOf(lot),
  finalBid: finalBidOf(lot),
  mine: Number(lot.holderId === player.id),
});

function pushLot(game: GameServer, lot: Lot): void {
  const type = lot.guildId === EVERYBODY ? AUCTION_SJ : AUCTION_BP;
  for (const player of game.online)
    if (lotsOf(player, type).includes(lot))
      player.push(PacketID.WS_MSG_AUCTION_UPDATE, { type, lots: [lotInfo(player, lot)] });
}

export function addLot(game: GameServer, guildId: number, goods: Goods, showTime: number, endTime: number): Lot {
  const state = auctions.of(game);
  const { itemId, num } = goods;
  const baseBid = Math.ceil(START * num * tables.row('item_worth', 'ItemID', itemId).Worth);
  const lot = {
    lotId: state.nextId++,
    guildId,
    itemId,
    num,
    showTime,
    endTime,
    baseBid,
    amount: 0,
    holderId: '',
    status: 0,
  };
  state.lots.push(lot);
  pushLot(game, lot);
  return lot;
}

/** Puts what a guild won into its house, for today's auction. Call it before that auction ends. */
export function consign(game: GameServer, guildId: number, goods: readonly Goods[]): void {
  const { start, end } = eventWindow(game, LIMITED_EVENT.AUCTION);
  for (const one of goods) addLot(game, guildId, one, Math.max(start, game.clock.now() + SHOW_TIME), end);
}

export function recordDeal(game: GameServer, deal: Omit<Deal, 'id'>): void {
  const state = auctions.of(game);
  state.deals.push({ ...deal, id: state.nextId++ });
  const ofGuild = state.deals.filter(({ guildId }) => guildId === deal.guildId);
  if (ofGuild.length > mauctionConst.MOST_RECORDS) state.deals.splice(state.deals.indexOf(ofGuild[0]!), 1);
}

/** Takes the bid and refunds the previous bidder by mail. A bid counts as spent only once it has won. */
function takeStake(bidder: Player, lot: Lot, amount: number): void {
  const { game } = bidder;
  const holder = game.playerById(lot.holderId);
  const due = amount - (holder === bidder ? lot.amount : 0);
  if (!bidder.isBot) {
    if (!bidder.canPay([{ itemId: INGOT, num: due }])) refuse('元宝不够');
    game.keeperOf(INGOT).change(bidder, INGOT, -due);
  }
  if (holder && holder !== bidder) {
    sendMail(holder, MAIL.OUTBID, { values: [nameOf(lot)], goods: [{ itemId: INGOT, num: lot.amount }] });
    if (!holder.isBot) tellOutbid(holder, lot, amount);
  }
  Object.assign(lot, { amount, holderId: bidder.id });
}

function tellOutbid(holder: Player, lot: Lot, amount: number): void {
  const { GUILD, WORLD, SOLD } = LOST_MESSAGE;
  const isSold = amount === finalBidOf(lot);
  const messageId = isSold ? SOLD : lot.guildId === EVERYBODY ? WORLD : GUILD;
  const values = [nameOf(lot), amount];
  const link = isSold ? [] : [lot.lotId];
  announce(holder.game, messageId, { to: holder, values, link, until: lot.endTime, marquee: true });
}

export function placeBid(bidder: Player, lot: Lot): void {
  takeStake(bidder, lot, nextBidOf(lot));
  pushLot(bidder.game, lot);
}

export function buyOut(buyer: Player, lot: Lot): void {
  takeStake(buyer, lot, finalBidOf(lot));
  knockDown(buyer.game, lot);
}

/** Ends a lot: its holder gets it, if there is one. */
export function knockDown(game: GameServer, lot: Lot): void {
  const { guildId, itemId, num, amount } = lot;
  const winner = game.playerById(lot.holderId);
  if (guildId !== EVERYBODY)
    recordDeal(game, { guildId, itemId, num, amount, status: winner ? 0 : 1, time: game.clock.now() });
  lot.status = 1;
  pushLot(game, lot);
  if (!winner || winner.isBot) return;
  winner.did('spent', { itemId: INGOT, num: amount });
  sendMail(winner, MAIL.WON, { values: [nameOf(lot)], goods: [{ itemId, num }] });
  announce(game, SOLD_MESSAGE, { values: [winner.name, amount, nameOf(lot)], ...(guildId && { guildId }) });
}
