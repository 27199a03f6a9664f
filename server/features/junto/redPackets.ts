// Red packets: given to a member or paid for, sent into the guild, drawn share by share.
import { ITEM_ID } from '#src/game/config/ItemId';
import { mjuntoConst, PACKET_UNSENT } from '#src/game/features/junto/JuntoConst';
import { PacketID } from '#src/game/net/PacketID';
import type { RedPacketInfo, RedPacketView } from '#src/gen/fields';
import { cardOf } from '../../base/cards';
import { announce } from '../../base/chat';
import { guildOf, membersOf } from '../../base/guilds';
import { sendMail } from '../../base/mail';
import { plainText } from '../../base/written';
import { DAY, HOUR, SECOND } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { refuse } from '../../core/Refusal';
import { freeId, PlayerState, SharedState } from '../../core/State';
import { tables } from '../../core/Tables';
import { vip } from '../vip';
import { findGuild, ownGuild } from './records';

/**
 * Keeps red packets from their making until they are forgotten. A packet is unsent while its
 * `guildId` is 0, then open in a guild, then expired, and at last dropped from the store. Players
 * move it on by sending and drawing; the alarm does the rest, with `nextChange` naming the time of
 * the next step and `advance` taking it. `takeShare` serves players and bots alike and only
 * records the draw, so the answer to a player's draw pays him itself. What is left is worked out
 * from `draws` and stored nowhere.
 */
const { ONE: OPEN, TWO: EMPTY, THREE: EXPIRED, FOUR: TAKEN } = mjuntoConst.REDPACKETSTATE;
const LINE = { SENT: 2005, EMPTY: 2006, GIVEN: 2007, TO_SEND: 2011 };
const REFUND_MAIL = 1105;
const TYPE = { GIVEN: 1, PAID: 2 };
const LONGEST_BLESSING = 20;
/** Until a given packet sends itself; from sending to expiry; from expiry until it is forgotten. */
const LASTS = { UNSENT: 8 * HOUR, OPEN: DAY, EXPIRED: DAY };
const BOT_PAUSE = 4 * SECOND;

export interface Packet {
  redId: string;
  redType: number;
  ownerId: string;
  /** 0 until it is sent. */
  guildId: number;
  /** Ingots. */
  amount: number;
  desc: string;
  /**
   * The number of shares in total, not of those left.
   */
  shares: number;
  draws: { playerId: string; amount: number; time: number }[];
  isExpired: boolean;
  /** When it is sent, or was. */
  sendAt: number;
  /** When the next bot draws; 0 once none will. */
  botAt: number;
}

export const redPackets = new SharedState(
  'redPackets',
  () => ({ nextId: 1, all: [] as Packet[] }),
  (saved, game, sift) => {
    // The views look up owners and drawers by id and count on finding them, so entries of players
    // who are gone are sifted out.
    sift(saved.all, ({ ownerId }) => !!game.playerById(ownerId));
    for (const { draws } of saved.all) sift(draws, ({ playerId }) => !!game.playerById(playerId));
    saved.nextId = freeId(
      saved.nextId,
      saved.all.map(({ redId }) => redId),
    );
  },
);
export const drawn = new PlayerState('redPacketDraws', () => ({ drawCount: 0 }));

const setting = (key: string): string => String(tables.row('red_packet_base', 'PacketParam', key).Value);
const sharesLeft = (packet: Packet): number => packet.shares - packet.draws.length;
const amountLeft = (packet: Packet): number => packet.draws.reduce((left, draw) => left - draw.amount, packet.amount);
const hasDrawn = (packet: Packet, { id }: Player): boolean => packet.draws.some(draw => draw.playerId === id);
/**
 * Counts from `sendAt`, which `send` sets to the actual time. For an unsent packet that is still
 * the planned time.
 */
const overdueTime = (packet: Packet): number => packet.sendAt + LASTS.OPEN;
/**
 * Needs at least one draw, as `reduce` throws on an empty list. Of equal draws the earliest wins.
 */
const luckiest = ({ draws }: Packet) => draws.reduce((best, draw) => (draw.amount > best.amount ? draw : best));

/**
 * The order decides: expiry outranks everything, and having drawn outranks emptiness, so whoever
 * took the last share sees his packet as taken.
 */
function stateFor(viewer: Player, packet: Packet): number {
  if (packet.isExpired) return EXPIRED;
  if (!packet.guildId) return PACKET_UNSENT;
  if (hasDrawn(packet, viewer)) return TAKEN;
  return sharesLeft(packet) ? OPEN : EMPTY;
}

const viewOf = (viewer: Player, packet: Packet): RedPacketView => ({
  ...cardOf(viewer.game.playerById(packet.ownerId)!),
  redId: packet.redId,
  desc: packet.desc,
  reward: ITEM_ID.INGOT,
  rewardNum: packet.amount,
  state: stateFor(viewer, packet),
  mine: Number(packet.ownerId === viewer.id),
  autoSendTime: packet.sendAt,
  overdueTime: overdueTime(packet),
});

/**
 * `best` stays 0 until the last share is gone, since a later draw could still be larger.
 */
const infoOf = (viewer: Player, packet: Packet): RedPacketInfo => ({
  ...viewOf(viewer, packet),
  redType: packet.redType,
  num: packet.shares,
  showTime: packet.sendAt,
  drawInfos: packet.draws.map(draw => ({
    ...cardOf(viewer.game.playerById(draw.playerId)!),
    drawNum: draw.amount,
    drawTime: draw.time,
    best: Number(!sharesLeft(packet) && draw === luckiest(packet)),
    mine: Number(draw.playerId === viewer.id),
  })),
});

/** Of these packets, those that the player may see. A player without a guild sees none. */
function listsFor(player: Player, packets: readonly Packet[]) {
  // A player's own packet that was sent into his present guild is in both lists.
  const guild = guildOf(player);
  const views = (isListed: (packet: Packet) => boolean) =>
    guild ? packets.filter(isListed).map(packet => viewOf(player, packet)) : [];
  return {
    personalViews: views(({ ownerId }) => ownerId === player.id),
    factionViews: views(({ guildId }) => guildId === guild?.id),
  };
}

/** Sends all that the player may see, or the changed packets. */
export function pushPackets(player: Player, packets: readonly Packet[] = redPackets.of(player.game).all): void {
  if (!player.isOnline) return;
  const lists = listsFor(player, packets);
  if (lists.personalViews.length || lists.factionViews.length)
    player.push(PacketID.WS_MSG_JUNTO_REDPACKETUPDATE, lists);
}

/**
 * Goes to everybody online, but `listsFor` filters for each player, and whoever may not see the
 * packet gets no message.
 */
const pushChange = (game: GameServer, packet: Packet): void =>
  game.online.forEach(player => pushPackets(player, [packet]));

/** Unsent, and unannounced. */
export function makePacket(owner: Player, amount: number, desc: string, redType = TYPE.GIVEN): Packet {
  const store = redPackets.of(owner.game);
  const packet: Packet = {
    redId: String(store.nextId++),
    redType,
    ownerId: owner.id,
    guildId: 0,
    amount,
    desc,
    shares: Number(setting('DefaultNum')),
    draws: [],
    isExpired: false,
    sendAt: owner.game.clock.now() + LASTS.UNSENT,
    botAt: 0,
  };
  store.all.push(packet);
  return packet;
}

/** Gives a member a packet of ingots to send. */
export function grantPacket(owner: Player, amount: number, desc: string): void {
  const packet = makePacket(owner, amount, desc);
  pushChange(owner.game, packet);
  owner.toast('得了个红包，去红包小亭撒给大家');
  const { id: guildId } = ownGuild(owner);
  announce(owner.game, LINE.GIVEN, { values: [owner.name], guildId });
  announce(owner.game, LINE.TO_SEND, { to: owner, guildId, until: packet.sendAt });
}

function send(owner: Player, packet: Packet): void {
  const { game } = owner;
  // Refuses an owner without a guild before the packet is touched.
  const guildId = ownGuild(owner).id;
  // The planned time gives way to the actual one, from which the expiry is counted. The first bot
  // waits one pause.
  Object.assign(packet, { guildId, sendAt: game.clock.now(), botAt: game.clock.now() + BOT_PAUSE });
  pushChange(game, packet);
  announce(game, LINE.SENT, { values: [owner.name], link: [packet.redId], guildId });
}

/** At least 1 and on average an even share; the last takes what is left. Records the draw and pays nothing. */
export function takeShare(player: Player, packet: Packet): number {
  const { game } = player;
  const [left, shares] = [amountLeft(packet), sharesLeft(packet)];
  // With 100 left in 5 shares the draw is between 1 and 39, so 20 on average. While there are at
  // least as many ingots as shares, this also leaves 1 for each later share: 2 shares of 10 allow
  // 9 at most.
  const amount = shares === 1 ? left : game.random.int(1, Math.floor((2 * left) / shares) - 1);
  packet.draws.push({ playerId: player.id, amount, time: game.clock.now() });
  return amount;
}

function tellIfEmpty(game: GameServer, packet: Packet): void {
  // Earlier draws are not pushed to the guild; the change goes out once the last share is taken.
  if (sharesLeft(packet)) return;
  pushChange(game, packet);
  const values = [packet.ownerId, luckiest(packet).playerId].map(id => game.playerById(id)!.name);
  announce(game, LINE.EMPTY, { values, link: [packet.redId], guildId: packet.guildId });
}

/** Bots leave a share for each player who has not drawn. */
function letBotDraw(game: GameServer, packet: Packet): void {
  const guild = findGuild(game, packet.guildId);
  const waiting = guild ? membersOf(game, guild).filter(member => !hasDrawn(packet, member)) : [];
  const bots = waiting.filter(member => member.isBot);
  // Cleared first, so that each way out below ends the bots' drawing. Left standing, the past time
  // would keep the packet due.
  packet.botAt = 0;
  // With 7 waiting, 4 of them bots, 3 shares are kept for players: at 5 left a bot draws, at 3
  // none does. A guild that no longer exists has nobody waiting, which stops it too.
  if (!bots.length || sharesLeft(packet) <= waiting.length - bots.length) return;
  takeShare(game.random.pick(bots), packet);
  packet.botAt = game.clock.now() + BOT_PAUSE;
  tellIfEmpty(game, packet);
}

/** What is left of a paid packet goes back to its owner. */
function expire(owner: Player, packet: Packet): void {
  // Of 120 ingots with 80 drawn, 40 go back by mail. A packet drawn empty sends no mail, and the
  // rest of a given one lapses.
  const num = amountLeft(packet);
  Object.assign(packet, { isExpired: true, botAt: 0 });
  if (packet.redType === TYPE.PAID && num)
    sendMail(owner, REFUND_MAIL, { values: [`${num}元宝`], goods: [{ itemId: ITEM_ID.INGOT, num }] });
  pushChange(owner.game, packet);
}

function nextChange(packet: Packet): number {
  if (packet.isExpired) return overdueTime(packet) + LASTS.EXPIRED;
  // A `botAt` of 0 becomes `Infinity`, since as a time it would be the earliest of all and due at
  // once.
  return packet.guildId ? Math.min(packet.botAt || Infinity, overdueTime(packet)) : packet.sendAt;
}

function advance(game: GameServer, packet: Packet): void {
  const store = redPackets.of(game);
  const owner = game.playerById(packet.ownerId)!;
  // Tested first, because a packet that expired unsent still has `guildId` 0 and would be taken
  // for one to send. The list is replaced, not cut, so the loop in `ring` runs on over the old one
  // undisturbed.
  if (packet.isExpired) store.all = store.all.filter(other => other !== packet);
  else if (!packet.guildId) (guildOf(owner) ? send : expire)(owner, packet);
  else if (game.clock.now() >= overdueTime(packet)) expire(owner, packet);
  else letBotDraw(game, packet);
}

/** One of the player's own, or of the player's guild. */
function visiblePacket(player: Player, redId: string): Packet {
  const { id } = ownGuild(player);
  const packet = redPackets.of(player.game).all.find(one => one.redId === redId);
  // A packet of another guild gets the same refusal as one that does not exist.
  return packet && (packet.guildId === id || packet.ownerId === player.id) ? packet : refuse('这个红包不在了');
}

/**
 * The guild is compared as well, because an owner still sees a packet he sent into a guild he has
 * since left.
 */
const canDraw = (player: Player, packet: Packet): boolean =>
  stateFor(player, packet) === OPEN && packet.guildId === guildOf(player)?.id;

function checkShares(num: number, amount: number): void {
  // Capped by the amount, so that each share can hold at least one ingot: 12 ingots make 12 shares
  // at most, even where `MaxNum` is higher.
  const [least, most] = [Number(setting('MinNum')), Math.min(Number(setting('MaxNum')), amount)];
  if (num < least || num > most) refuse(`红包要分成${least}到${most}份`);
}

/** The highest row that the VIP level reaches. */
const quotaRow = (player: Player) =>
  tables.rows('red_packet_quota').findLast(({ RichLv }) => RichLv <= vip.of(player).level)!;

const pushDrawCount = (player: Player): void => player.push(PacketID.WS_MSG_JUNTO_REDPACKETDRAWCOUNT, drawn.of(player));

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_JUNTO_PLAYERPACKET]: player => {
      pushDrawCount(player);
      return listsFor(player, redPackets.of(player.game).all);
    },
    [PacketID.WS_MSG_JUNTO_GETREDPACKET]: (player, { redId }) => ({
      info: infoOf(player, visiblePacket(player, redId)),
    }),

    [PacketID.WS_MSG_JUNTO_GETREDPACKETNUM]: (player, { redId }) => {
      const packet = visiblePacket(player, redId);
      // Whoever cannot draw gets 0 and the full details instead of a refusal.
      return canDraw(player, packet)
        ? { redId, num: sharesLeft(packet) }
        : { redId, num: 0, info: infoOf(player, packet) };
    },

    [PacketID.WS_MSG_JUNTO_DRAWREDPACKET]: (player, { redId }) => {
      const { game } = player;
      const packet = visiblePacket(player, redId);
      if (!packet.guildId) refuse('这个红包还没发出去');
      if (!canDraw(player, packet)) return { state: 0, info: infoOf(player, packet) };
      const own = drawn.of(player);
      // Comes before `takeShare`, which records the draw at once.
      if (own.drawCount >= Number(setting('LootLimit'))) refuse('今天抢够了，留点给别人');
      const drawNum = takeShare(player, packet);
      own.drawCount++;
      player.give([{ itemId: ITEM_ID.INGOT, num: drawNum }]);
      countDeed(player, PROGRESS.RED_PACKETS);
      pushDrawCount(player);
      tellIfEmpty(game, packet);
      return { state: 1, info: infoOf(player, packet), drawNum };
    },

    [PacketID.WS_MSG_JUNTO_POSTPACKET]: (player, { redId, num }) => {
      const packet = visiblePacket(player, redId);
      // An unsent packet is visible through its owner alone, so passing this check also means that
      // the player owns it.
      if (stateFor(player, packet) !== PACKET_UNSENT) refuse('这个红包已经发出去了');
      checkShares(num, packet.amount);
      // Replaces the default number before `send` shows the packet to the guild.
      packet.shares = num;
      send(player, packet);
      return { info: viewOf(player, packet) };
    },

    [PacketID.WS_MSG_JUNTO_FITREDPACKET]: player => ({ richLv: quotaRow(player).RichLv }),
    [PacketID.WS_MSG_JUNTO_DRIVINGREDPACKET]: (player, { quota, num, desc }) => {
      // Checked before anything is paid, as `send` would refuse a player without a guild only
      // after the ingots are spent.
      ownGuild(player);
      const { Quota1, Quota2, Quota3 } = quotaRow(player);
      if (![Quota1, Quota2, Quota3].includes(quota)) refuse('没有这么大的红包');
      checkShares(num, quota);
      // Measures the text as it was typed, before `plainText`. If nothing remains of it after
      // that, the blessing from the settings is used.
      if (desc.length > LONGEST_BLESSING) refuse('超过字数限制');
      player.spend([{ itemId: ITEM_ID.INGOT, num: quota }]);
      const packet = makePacket(player, quota, plainText(desc) || setting('Blessing'), TYPE.PAID);
      packet.shares = num;
      send(player, packet);
    },
  },

  alarms: [
    {
      // Without packets this is `Infinity`, so nothing is due.
      next: game => Math.min(...redPackets.of(game).all.map(nextChange)),
      ring(game) {
        // One ring may find several packets due; each takes a single step, and those whose time
        // has not come are passed over.
        for (const packet of redPackets.of(game).all) if (nextChange(packet) <= game.clock.now()) advance(game, packet);
      },
    },
  ],
  onNewDay: player => void (drawn.of(player).drawCount = 0),
};
