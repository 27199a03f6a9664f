// The ways into a guild: lists, founding, applications and invitations.
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { mfunctionUnlockConst } from '#src/game/features/guide/FunctionUnlockConst';
import {
  ALL_GUILDS,
  ALL_PLAYERS,
  FOUNDING_NAME_MAX,
  mjuntoConst,
  MOST_APPLICANTS,
} from '#src/game/features/junto/JuntoConst';
import { PacketID } from '#src/game/net/PacketID';
import { otherPlayer } from '../../base/cards';
import { announce } from '../../base/chat';
import { isFunctionOpen, requireFunction } from '../../base/functions';
import { allGuilds, foundGuild, type Guild, guildOf, joinGuild, membersOf } from '../../base/guilds';
import { powerOf } from '../../base/heroes';
import { sendMail } from '../../base/mail';
import { requireWriting, writtenText } from '../../base/written';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { pushGrowth } from './growth';
import { candidateInfo, gangInfo, memberInfo, ownGangInfo, shortInfo } from './messages';
import { guildById, hasRight, isFull, LOG, membership, ownGuild, type Pending, recordOf, writeLog } from './records';
import { pushPackets } from './redPackets';
import { checkBadge, checkName, welcomeText } from './settings';

/**
 * Brings players into guilds by founding, application or invitation. Pending applications and
 * invitations are stored with each guild, so a player's own view of them is gathered by going
 * through the guilds. The request handlers do the checking, with `obstacle` and `applyObstacle`,
 * and then call `admit`, `apply` or `invite`, which check nothing themselves. Entering by
 * application or invitation goes through `admit`; founding does not, but both finish in
 * `settleIn`, which clears the player's other offers.
 */
declare module '../../core/Feature' {
  interface Deeds {
    guildFounded: { guild: Guild };
  }
}

const { AUTH } = mjuntoConst;
const { JUNTO } = mfunctionUnlockConst.FUNC_ID;
const MAIL = { WELCOME: 1101, REFUSED: 1103 };
const WELCOME_LINE = 2010;
/** Enough to unlock the coffers, without which nobody can donate. */
const FOUNDING_FUND = 1000;
const INVITES_A_DAY = 10;
const LISTED = { GUILDS: 50, CANDIDATES: 10 };

const lists = (pending: readonly Pending[], { id }: Player): boolean => pending.some(one => one.playerId === id);
/**
 * Gives a new list and leaves the old one alone, so the caller has to store the result in the
 * record.
 */
const without = (pending: readonly Pending[], { id }: Player): Pending[] => pending.filter(one => one.playerId !== id);

const applications = (player: Player) => ({
  applyList: allGuilds(player.game).flatMap(guild =>
    lists(recordOf(player.game, guild).applicants, player) ? guild.id : [],
  ),
});

const invitations = ({ game, id }: Player) => ({
  gangList: allGuilds(game).flatMap(guild => {
    // One match is enough, because `invite` keeps a single entry for each player and guild.
    const invitation = recordOf(game, guild).invited.find(({ playerId }) => playerId === id);
    return invitation ? { ...shortInfo(game, guild), inviteTime: invitation.time } : [];
  }),
});

/** Who knows his invitations since the login. The client asks for them only where guilds are listed. */
const informed = new WeakSet<Player>();

/**
 * The `!` is a precondition: a listed id has to belong to a player the game still knows.
 */
const applicantsOf = (game: GameServer, guild: Guild): Player[] =>
  recordOf(game, guild).applicants.map(({ playerId }) => game.playerById(playerId)!);

/** Empty for a member who may not answer them. */
const applicantsFor = ({ game, id }: Player, guild: Guild) => ({
  applyList: hasRight(guild, id, AUTH.CHECK) ? applicantsOf(game, guild).map(candidateInfo) : [],
});

/**
 * Members without the right are sent an empty list rather than nothing, so someone who has lost
 * the right does not keep an old list on screen.
 */
export function pushApplicants(game: GameServer, guild: Guild): void {
  for (const member of membersOf(game, guild))
    if (member.isOnline) member.push(PacketID.WS_MSG_JUNTO_ALL_R_LIST, applicantsFor(member, guild));
}

/** Why the player can not enter now, invited or not. */
function obstacle(player: Player, guild: Guild): string | undefined {
  // The order decides which reason the player reads when several hold. Officers' approvals and
  // accepted invitations pass through here too, since things may have changed since the
  // application or invitation was made.
  if (guildOf(player)) return '已经有帮派了';
  if (player.game.clock.now() < membership.of(player).restUntil) return '退帮还不满一天，先歇歇';
  return isFull(player.game, guild) ? '这张长桌坐满了' : undefined;
}

/** Why the player can not apply. */
export function applyObstacle(player: Player, guild: Guild): string | undefined {
  const { applicants, fightNeed } = recordOf(player.game, guild);
  // The lines about the waiting list stand only here, not in `obstacle`, because an applicant who
  // is being accepted is still on that list and would block himself.
  if (lists(applicants, player)) return '已经申请过了，等人家回话';
  if (applicants.length >= MOST_APPLICANTS) return '门口排的人太多了';
  // A general obstacle is named before lacking power. The power bar belongs to applications alone:
  // an invited player is not measured against it.
  return obstacle(player, guild) ?? (powerOf(player) < fightNeed ? '战力还不够' : undefined);
}

/** Ends the new member's applications and invitations, and sends the guild. */
function settleIn(player: Player, own: Guild): void {
  const { game } = player;
  writeLog(game, own, LOG.JOINED, player.name);
  player.push(PacketID.WS_MSG_JUNTO_GET_GANG_INFO, ownGangInfo(player, own));
  // The player may have applied to several guilds, and their officers must see him leave the list.
  for (const guild of allGuilds(game)) {
    const record = recordOf(game, guild);
    // Has to be read before the filter below, which removes the very entry it looks for.
    const hadApplied = lists(record.applicants, player);
    record.applicants = without(record.applicants, player);
    record.invited = without(record.invited, player);
    if (hadApplied) pushApplicants(game, guild);
  }
  // Sent after the loop, when no guild lists him any more, so it clears the invitations on his
  // screen.
  player.push(PacketID.WS_MSG_JUNTO_BEINVITE, invitations(player));
  pushPackets(player);
}

/** Checks nothing. */
export function admit(player: Player, guild: Guild): void {
  const { game } = player;
  const own = membership.of(player);
  // Read before `joinGuild`, while the newcomer is not yet a member. The others get the join
  // message, and he gets the whole guild from `settleIn`.
  const others = membersOf(game, guild);
  // `settleIn` wipes the applications, so this must be remembered before it runs. It decides on
  // the toast further down.
  const hadApplied = lists(recordOf(game, guild).applicants, player);
  joinGuild(player, guild);
  const playerList = [memberInfo(guild, player)];
  for (const member of others) member.push(PacketID.WS_MSG_JUNTO_MEMBER_JOIN, { playerList });
  settleIn(player, guild);
  pushGrowth(game, guild);
  // The name is given through a function because a plain replacement string would treat signs such
  // as `$&` in it as patterns.
  const welcome = welcomeText(recordOf(game, guild).newPlayerNotice).replaceAll('%s', () => player.name);
  announce(game, WELCOME_LINE, { values: [welcome], guildId: guild.id });
  // The answer may find the player anywhere.
  if (hadApplied) player.toast(`“${guild.name}”收下你了`);
  // The letter holds a gift, so it comes only once.
  if (!own.wasWelcomed) sendMail(player, MAIL.WELCOME, { values: [guild.name] });
  own.wasWelcomed = true;
}

/** Checks nothing. A guild that asks for no approval takes the player at once. */
export function apply(player: Player, guild: Guild): void {
  const { game } = player;
  const record = recordOf(game, guild);
  if (!record.examine) return admit(player, guild);
  // Does not look for an earlier entry. The caller must have asked `applyObstacle`, or the player
  // would be listed twice.
  record.applicants.push({ playerId: player.id, time: game.clock.now() });
  player.push(PacketID.WS_MSG_JUNTO_ME_R_LIST, applications(player));
  pushApplicants(game, guild);
}

/** Checks nothing. */
export function invite(player: Player, guild: Guild): void {
  const record = recordOf(player.game, guild);
  // A repeated invitation replaces the older one, so there is one entry with the latest time.
  record.invited = [...without(record.invited, player), { playerId: player.id, time: player.game.clock.now() }];
  player.push(PacketID.WS_MSG_JUNTO_BEINVITE, invitations(player));
}

/**
 * Informs the applicant only. Whoever calls this for a living guild has to refresh the officers'
 * list afterwards, which can be done once for many applicants.
 */
export function turnAway(applicant: Player, guild: Guild): void {
  const record = recordOf(applicant.game, guild);
  record.applicants = without(record.applicants, applicant);
  applicant.push(PacketID.WS_MSG_JUNTO_ME_R_LIST, applications(applicant));
  applicant.toast(`“${guild.name}”没有收下你`);
  sendMail(applicant, MAIL.REFUSED, { values: [guild.name] });
}

/** Tells the applicants and the invited of a guild that has ended. */
export function withdrawOffers(game: GameServer, guild: Guild): void {
  // `applicantsOf` builds a separate array, so `turnAway` can replace the guild's list during the
  // loop without skipping anyone.
  for (const applicant of applicantsOf(game, guild)) turnAway(applicant, guild);
  for (const { playerId } of recordOf(game, guild).invited) {
    const guest = game.playerById(playerId)!;
    // The guild's `invited` list is not emptied here. The pushed list leaves this guild out only
    // if `allGuilds` no longer holds it.
    guest.push(PacketID.WS_MSG_JUNTO_BEINVITE, invitations(guest));
  }
}

function chosenApplicants(game: GameServer, guild: Guild, playerIds: readonly string[]): Player[] {
  // An applicant is chosen by his own id or by `ALL_PLAYERS`, which takes in the whole waiting
  // list. Ids that are not waiting are passed over as long as one other matches.
  const chosen = applicantsOf(game, guild).filter(({ id }) => [id, ALL_PLAYERS].some(one => playerIds.includes(one)));
  if (chosen.length) return chosen;
  // Another officer may have answered first.
  return refuse(playerIds.includes(ALL_PLAYERS) ? '门口没有人在等' : '这位已经不在门口了');
}

const inviteCount = (player: Player) => ({
  inviteTimes: membership.of(player).inviteTimes,
  maxInviteTimes: INVITES_A_DAY,
});

/**
 * A bot needs no opened function to be invited, but like a player it must be without a guild.
 */
const isCandidate = (player: Player): boolean => !guildOf(player) && (player.isBot || isFunctionOpen(player, JUNTO));

/**
 * Sorts before cutting, so the guilds kept are those with the highest `lastExp`. The sort works on
 * the mapped array and leaves the given one in its order.
 */
const listOf = (game: GameServer, guilds: readonly Guild[]) =>
  guilds
    .map(guild => shortInfo(game, guild))
    .sort((a, b) => b.lastExp - a.lastExp)
    .slice(0, LISTED.GUILDS);

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_JUNTO_GET_GANG_INFO]: player => ownGangInfo(player, ownGuild(player)),

    [PacketID.WS_MSG_JUNTO_LIST]: player => {
      // No screen asks for the applications, and a new session does not know them.
      player.push(PacketID.WS_MSG_JUNTO_ME_R_LIST, applications(player));
      return { gangList: listOf(player.game, allGuilds(player.game)) };
    },
    [PacketID.WS_MSG_JUNTO_SEARCH_GANG]: ({ game }, { word }) => {
      const sought = word.trim();
      // A name matches in part, an id only as a whole: "12" finds guild 12 but not guild 123,
      // unless that has 12 in its name. A blank search is trimmed to nothing, which each name
      // contains, so it lists guilds as usual.
      const found = allGuilds(game).filter(({ id, name }) => name.includes(sought) || String(id) === sought);
      return { word, gangList: listOf(game, found) };
    },
    [PacketID.WS_MSG_JUNTO_LOOK_JUNTO]: ({ game }, { gangId }) => ({ gang: shortInfo(game, guildById(game, gangId)) }),
    [PacketID.WS_MSG_JUNTO_MEMBER_LIST]: ({ game }, { gangId }) => {
      const gang = gangInfo(game, guildById(game, gangId));
      // The notice is for members, who get it with their own guild.
      return { gang: { ...gang, baseInfo: { ...gang.baseInfo, notice: '' } } };
    },

    [PacketID.WS_MSG_JUNTO_CREATE_GANG]: (player, { name: wanted, badge, declare, newPlayerNotice }) => {
      const { game } = player;
      requireFunction(player, JUNTO);
      if (guildOf(player)) refuse('已经有帮派了');
      requireWriting(player, GLOBAL_ID.JUNTO_CREATE_CONDITION, 3);
      const name = checkName(game, wanted, 1, FOUNDING_NAME_MAX);
      checkBadge(player, badge);
      // The result is not used. The text is stored as it was written, and `admit` runs it through
      // `welcomeText` again for each newcomer.
      welcomeText(newPlayerNotice);
      const declaration = writtenText(declare, GLOBAL_ID.JUNTO_DECLARE_LIMIT);
      const [itemId, num] = tables.global(GLOBAL_ID.JUNTO_CREATE_COST);
      // Comes after the checks on name, badge and texts, so a refusal there costs the founder
      // nothing.
      player.spend([{ itemId: Number(itemId), num: Number(num) }]);
      const guild = foundGuild(player, name, badge);
      // Sets the fund directly instead of calling `addFund`, so the coffers' capacity plays no
      // part in the founding sum.
      Object.assign(recordOf(game, guild), { declare: declaration, newPlayerNotice, fund: FOUNDING_FUND });
      // Skips `admit`, so the founder gets no welcome line, toast or letter.
      settleIn(player, guild);
      player.did('guildFounded', { guild });
    },

    [PacketID.WS_MSG_JUNTO_JOIN]: (player, { gangIds }) => {
      const { game } = player;
      requireFunction(player, JUNTO);
      // The set drops repeated ids. Otherwise one guild could stay in `open` twice and receive two
      // applications.
      const asked = gangIds.includes(ALL_GUILDS)
        ? allGuilds(game)
        : [...new Set(gangIds)].map(id => guildById(game, id));
      const open = asked.filter(guild => !applyObstacle(player, guild));
      // Gives the reason for the first guild asked, which is the exact one when the player asked
      // for a single guild. The general text is for an empty request.
      if (!open.length) refuse((asked[0] && applyObstacle(player, asked[0])) ?? '没有能申请的帮派');
      // One guild that needs no approval settles the matter: the player enters it, and the others
      // receive no application.
      const atOnce = open.find(guild => !recordOf(game, guild).examine);
      if (atOnce) return admit(player, atOnce);
      for (const guild of open) apply(player, guild);
      player.toast('申请递进去了，等人家回话');
    },
    [PacketID.WS_MSG_JUNTO_ME_R_LIST]: applications,

    [PacketID.WS_MSG_JUNTO_ALL_R_LIST]: player => applicantsFor(player, ownGuild(player)),
    [PacketID.WS_MSG_JUNTO_PASS_REQ]: (player, { playerIds }) => {
      const guild = ownGuild(player, AUTH.CHECK);
      for (const applicant of chosenApplicants(player.game, guild, playerIds)) {
        // Asked anew for each applicant, since the one admitted just before may have taken the
        // last seat.
        const reason = obstacle(applicant, guild);
        if (reason) refuse(reason);
        admit(applicant, guild);
      }
    },
    [PacketID.WS_MSG_JUNTO_REJECT_REQ]: (player, { playerIds }) => {
      const guild = ownGuild(player, AUTH.CHECK);
      for (const applicant of chosenApplicants(player.game, guild, playerIds)) turnAway(applicant, guild);
      // Once after the loop, because `turnAway` does not tell the officers.
      pushApplicants(player.game, guild);
    },

    [PacketID.WS_MSG_JUNTO_INVITE_LIST]: player => {
      const { invited } = recordOf(player.game, ownGuild(player, AUTH.RECRUIT));
      const free = player.game.everyone.filter(one => isCandidate(one) && !lists(invited, one));
      const candidates = player.random.shuffled(free);
      // The sort is stable, so players come before bots while each group keeps its shuffled order.
      // Bots only fill places that players leave free among the ten.
      candidates.sort((a, b) => Number(a.isBot) - Number(b.isBot));
      return { inviteList: candidates.slice(0, LISTED.CANDIDATES).map(candidateInfo), ...inviteCount(player) };
    },
    [PacketID.WS_MSG_JUNTO_INVITE_PLAYER]: (player, { playerId }) => {
      const guild = ownGuild(player, AUTH.RECRUIT);
      const guest = otherPlayer(player, playerId);
      const own = membership.of(player);
      if (!isCandidate(guest)) refuse(guildOf(guest) ? '人家已经有帮派了' : '人家还进不了帮派');
      if (lists(recordOf(player.game, guild).invited, guest)) refuse('已经请过了，等人家回话');
      if (isFull(player.game, guild)) refuse('这张长桌坐满了');
      if (own.inviteTimes >= INVITES_A_DAY) refuse('今天的帖子发完了');
      // Counted after the last check, so a refused invitation does not use up one of the day's
      // ten.
      own.inviteTimes++;
      invite(guest, guild);
      player.toast('帖子送出去了');
      return { playerId, ...inviteCount(player) };
    },

    [PacketID.WS_MSG_JUNTO_BEINVITE]: invitations,
    [PacketID.WS_MSG_JUNTO_AGREE_BEINVITE]: (player, { gangId }) => {
      // Looks among the player's own pending invitations, so naming a guild that has not invited
      // him ends in a refusal.
      const invitation = invitations(player).gangList.find(one => gangId.includes(one.gangId));
      const guild = guildById(player.game, (invitation ?? refuse('这张帖子已经作废了')).gangId);
      const reason = obstacle(player, guild);
      if (reason) refuse(reason);
      admit(player, guild);
    },
    [PacketID.WS_MSG_JUNTO_REJECT_BEINVITE]: (player, { gangId }) => {
      for (const guild of allGuilds(player.game)) {
        const record = recordOf(player.game, guild);
        // `ALL_GUILDS` among the ids declines everything at once; otherwise only the named guilds
        // lose their entry.
        if (gangId.includes(ALL_GUILDS) || gangId.includes(guild.id)) record.invited = without(record.invited, player);
      }
      player.push(PacketID.WS_MSG_JUNTO_BEINVITE, invitations(player));
    },
  },
  // Forgetting the player here makes `afterRequest` send his invitations once more in the new
  // session.
  atLogin: player => void informed.delete(player),
  afterRequest(player) {
    if (informed.has(player)) return;
    // Marked even when there is nothing to send. Later invitations reach him through `invite`, so
    // the guilds need not be searched after each request.
    informed.add(player);
    const pending = invitations(player);
    if (pending.gangList.length) player.push(PacketID.WS_MSG_JUNTO_BEINVITE, pending);
  },
  onNewDay: player => void (membership.of(player).inviteTimes = 0),
};
