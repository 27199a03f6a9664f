// What bots do in guilds, so that one person can try every role, and the guilds' past in a new world.
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import { BUILD_ID, mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { levelOf } from '../../base/character';
import { isFunctionOpen } from '../../base/functions';
import { allGuilds, type Guild, guildOf, membersOf, setPost } from '../../base/guilds';
import { DAY, HOUR, MINUTE, nextTimeOfDay, SECOND, weekday } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { countDeed, PROGRESS } from '../../core/progress';
import { Refusal } from '../../core/Refusal';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import {
  addContribution,
  addFund,
  donationOf,
  noteDonation,
  raiseBuilding,
  reportLiveness,
  unlockBuilding,
} from './growth';
import { admit, apply, applyObstacle, invite, pushApplicants, turnAway } from './joining';
import { buildingLevel, isFull, LOG, membership, type Pending, recordOf } from './records';
import { grantPacket, makePacket, takeShare } from './redPackets';

const { POST, TEXT_TYPE } = mjuntoConst;
const { JUYI, GOLD_HOUSE, STORE, OFFER } = BUILD_ID;
/** Until a bot answers an application or an invitation. */
const ANSWER_AFTER = 3 * SECOND;
/** When bots donate, apply and are given a packet. */
const BOT_HOUR = '09:00';
/**
 * A guild is filled up to this number, not sent as many anew.
 */
const BOT_APPLICANTS = 3;
const BOT_PACKET = 80;

/** The guilds of a new world, in their order. */
const PAST = [
  { buildings: { [JUYI]: 3, [GOLD_HOUSE]: 2, [STORE]: 2, [OFFER]: 2 }, fund: 18_600, mainExp: 4120, examine: 1 },
  { buildings: { [JUYI]: 4, [GOLD_HOUSE]: 4, [STORE]: 3, [OFFER]: 3 }, fund: 31_000, mainExp: 5200, examine: 1 },
  { buildings: { [JUYI]: 3, [GOLD_HOUSE]: 3, [STORE]: 2, [OFFER]: 2 }, fund: 9400, mainExp: 900, examine: 0 },
  { buildings: { [JUYI]: 2, [GOLD_HOUSE]: 2, [STORE]: 1, [OFFER]: 1 }, fund: 4100, mainExp: 640, examine: 1 },
  { buildings: { [JUYI]: 2, [GOLD_HOUSE]: 1, [OFFER]: 1 }, fund: 2600, mainExp: 300, examine: 1, fightNeed: 120_000 },
  { buildings: { [JUYI]: 1, [GOLD_HOUSE]: 1 }, fund: 700, mainExp: 260, examine: 0 },
];
/**
 * Given in this order to the first bots of a guild who are not its leader. With fewer bots, the
 * later posts stay free.
 */
const OFFICERS = [POST.FU_BANG_ZHU, POST.ZHANG_LAO, POST.ZHANG_LAO, POST.ZHU_SHI];
const NOTICE = '晚上七点半开饭，别迟到。悬赏记得做，捐不捐随意，碗一定要洗。';

/**
 * Set once and not cleared in this feature, so a player is courted one time, not daily.
 */
const courted = new PlayerState('guildCourted', () => ({ isInvited: false }));

const isBotLed = (game: GameServer, guild: Guild): boolean => game.playerById(guild.leaderId)!.isBot;
const botsOf = (game: GameServer, guild: Guild): Player[] => membersOf(game, guild).filter(member => member.isBot);

/** The applications and invitations that a bot will answer. */
function awaitingBots(game: GameServer): (Pending & { guild: Guild })[] {
  // Looks both ways: applications where a bot leads the guild, and invitations to bots from
  // whichever guild. The result is a list of copies, so answering may change the records while it
  // is gone through.
  return allGuilds(game).flatMap(guild => {
    const { applicants, invited } = recordOf(game, guild);
    const toBots = invited.filter(({ playerId }) => game.playerById(playerId)!.isBot);
    return [...(isBotLed(game, guild) ? applicants : []), ...toBots].map(pending => ({ ...pending, guild }));
  });
}

/**
 * The player is whoever would join: an applicant, or a bot that was invited. A bot says yes if
 * there is room.
 */
function answer(player: Player, guild: Guild): void {
  const { game } = player;
  if (guildOf(player)) return; // another guild was quicker
  if (!isFull(game, guild)) return admit(player, guild);
  const record = recordOf(game, guild);
  // In a full guild the invitation must go, or awaitingBots would list it again and again.
  record.invited = record.invited.filter(({ playerId }) => playerId !== player.id);
  turnAway(player, guild);
  pushApplicants(game, guild);
}

function sendApplicants(game: GameServer, guild: Guild): void {
  // With two applicants waiting, one more is sent; with three or more, none.
  const wanted = Math.max(0, BOT_APPLICANTS - recordOf(game, guild).applicants.length);
  // Bots that may not apply are left out before counting, so they don't use up a place. Whether
  // the guild is full is asked anew for each.
  for (const bot of game.bots.filter(one => !applyObstacle(one, guild)).slice(0, wanted))
    if (!isFull(game, guild)) apply(bot, guild);
}

/** Spends what the coffers can spare, so that a guild grows also under a bot. */
function botBuild(leader: Player): void {
  // One step for each building a day, in the order of BUILD_ID. Earlier ones have the first go at
  // the coffers.
  for (const buildingId of Object.values(BUILD_ID)) {
    const isUnlocked = buildingLevel(leader.game, guildOf(leader)!, buildingId);
    try {
      if (isUnlocked) raiseBuilding(leader, buildingId);
      else unlockBuilding(leader, buildingId);
    } catch (error) {
      // A refusal only means that this building has to wait, so the loop goes on to the next.
      // Other errors are thrown on.
      if (!(error instanceof Refusal)) throw error; // not enough yet
    }
  }
}

function botDay(game: GameServer, guild: Guild): void {
  const bots = botsOf(game, guild);
  // Bots donate only where this building stands.
  if (buildingLevel(game, guild, GOLD_HOUSE)) {
    const { points, fund } = donationOf(game, guild, 1);
    for (const bot of bots) {
      addContribution(bot, points);
      noteDonation(bot, guild);
    }
    // The points go to each bot, but the fund is added in one sum: four bots with 50 each make
    // 200.
    if (bots.length) addFund(game, guild, fund * bots.length);
  }
  // Needs a bot to send it and someone who is not a bot to draw from it.
  if (bots.length && bots.length < guild.memberIds.length)
    grantPacket(game.random.pick(bots), BOT_PACKET, '路上捡的，见者有份。');
  // Comes after the donations, so that a bot leader can build with today's fund. A guild led by a
  // player gets applicants instead, and the building is left to him.
  if (isBotLed(game, guild)) botBuild(game.playerById(guild.leaderId)!);
  else sendApplicants(game, guild);
}

function inventPast(game: GameServer, guild: Guild, index: number): void {
  const now = game.clock.now();
  // A deep copy, because the buildings are an object of their own. Without it, a guild that builds
  // would change PAST.
  const record = Object.assign(recordOf(game, guild), structuredClone(PAST[index]));
  const bots = botsOf(game, guild);
  const declarations = tables.where('club_text', 'Type', TEXT_TYPE.PROPAGANDA);
  const levels = bots.reduce((sum, bot) => sum + levelOf(bot), 0);
  record.notice = NOTICE;
  record.declare = declarations[index % declarations.length]!.Text;
  record.gains = Array.from({ length: 7 }, () => levels);
  record.bountiesYesterday = bots.length * 2;
  // Earlier bots get earlier times. With four bots and steps of 2 days, the first joined 8 days
  // ago and the last 2 days ago, so the log runs forward in time.
  const ago = (i: number, step: number) => now - (bots.length - i) * step;
  record.log = bots.map((bot, i) => ({ id: LOG.JOINED, time: ago(i, 2 * DAY), params: [bot.name] }));
  bots.forEach((bot, i) => {
    Object.assign(membership.of(bot), { contribute: levelOf(bot) * 45, contributeWeek: levelOf(bot) * weekday(now) });
    noteDonation(bot, guild, ago(i, 25 * MINUTE));
  });
  bots
    .filter(({ id }) => id !== guild.leaderId)
    .slice(0, OFFICERS.length)
    .forEach((bot, i) => {
      setPost(guild, bot.id, OFFICERS[i]!);
      const params = [bot.name, tables.row('club_post', 'Id', OFFICERS[i]!).Name];
      // A day ago is later than the last joining, which keeps the log in order.
      record.log.push({ id: LOG.APPOINTED, time: now - DAY, params });
    });
  // Last, when the gains and buildings are in the record.
  reportLiveness(game, guild);
}

/** A packet to send; of the guild's, one to draw from, one drawn from, one empty and one expired. */
function inventPackets(player: Player, guild: Guild): void {
  const { game } = player;
  const bots = botsOf(game, guild);
  // Made before the bots are counted, so the player gets this packet in a guild without bots too.
  // It is not sent yet.
  makePacket(player, 200, '掌柜请客，别抢碎了碗。');
  // Makes a packet and fills in as if it had been sent some hours ago. The owner number wraps
  // around, so three bots can own four packets. The shares are set before the drawers take theirs.
  const sent = (owner: number, amount: number, desc: string, hours: number, drawers: readonly Player[]) => {
    const packet = makePacket(bots[owner % bots.length]!, amount, desc);
    const sendAt = game.clock.now() - hours * HOUR;
    Object.assign(packet, { guildId: guild.id, shares: 6, sendAt, isExpired: hours >= 24 });
    for (const drawer of drawers) takeShare(drawer, packet);
  };
  if (!bots.length) return;
  // Where there are enough bots, five of six shares are gone here and one is left for the player.
  // The third packet is emptied by six, and the last, 26 hours old, is past the 24.
  sent(0, 120, '屋顶修好了，庆祝一下。', 1, bots.slice(0, 5));
  sent(1, 88, '欠的饭钱，一起还了。', 3, [...bots.slice(0, 3), player]);
  sent(2, 60, '猫找到了。', 6, bots.slice(0, 6));
  sent(3, 100, '昨天的，凉了。', 26, bots.slice(0, 2));
}

export const feature: Feature = {
  alarms: [
    {
      // With nothing pending the minimum of an empty list is Infinity, so the alarm does not ring.
      next: game => Math.min(...awaitingBots(game).map(({ time }) => time + ANSWER_AFTER)),
      ring(game) {
        // The alarm rings for the earliest one. Those that came later have not waited long enough
        // and are left for their own time.
        for (const { playerId, time, guild } of awaitingBots(game))
          if (time + ANSWER_AFTER <= game.clock.now()) answer(game.playerById(playerId)!, guild);
      },
    },
    {
      next: (_game, after) => nextTimeOfDay(after, BOT_HOUR),
      ring: game => allGuilds(game).forEach(guild => botDay(game, guild)),
    },
  ],
  on: { guildFounded: (player, { guild }) => sendApplicants(player.game, guild) },

  /** Two guilds of bots invite each player for whom guilds have opened. */
  afterRequest(player) {
    const own = courted.of(player);
    if (own.isInvited || guildOf(player) || !isFunctionOpen(player, mfunctionUnlockConst.FUNC_ID.JUNTO)) return;
    // Marked before the invitations go out, so that a further request does not bring them again.
    own.isInvited = true;
    const hosts = allGuilds(player.game).filter(guild => isBotLed(player.game, guild));
    for (const guild of hosts.slice(-2)) invite(player, guild);
  },

  world: game =>
    allGuilds(game)
      .slice(0, PAST.length)
      .forEach((guild, i) => inventPast(game, guild, i)),

  veteran(player) {
    const guild = guildOf(player);
    if (!guild) return;
    Object.assign(membership.of(player), { contribute: 2860, contributeWeek: 140, wasWelcomed: true });
    // The same 140 as the player's contribution of the week, so that the guild's gains include it.
    // Must come before the report.
    recordOf(player.game, guild).gains[0]! += 140;
    reportLiveness(player.game, guild);
    countDeed(player, PROGRESS.GUILD_DONATIONS, 24);
    countDeed(player, PROGRESS.RED_PACKETS, 9);
    // Applicants and packets are for the one who leads the guild; other members stop here.
    if (guild.leaderId !== player.id) return;
    sendApplicants(player.game, guild);
    inventPackets(player, guild);
  },
};
