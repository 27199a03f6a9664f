// Posts, leaving and expulsion.
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { PacketID } from '#src/game/net/PacketID';
import { announce } from '../../base/chat';
import { type Guild, guildOf, leaveGuild, membersOf, postOf, setPost } from '../../base/guilds';
import { sendMail } from '../../base/mail';
import { DAY } from '../../core/calendar';
import type { Feature } from '../../core/Feature';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { refuse } from '../../core/Refusal';
import { tables } from '../../core/Tables';
import { pushGrowth } from './growth';
import { pushApplicants, withdrawOffers } from './joining';
import { memberInfo } from './messages';
import { forgetGuild, LOG, membership, ownGuild, pushToGuild, writeLog } from './records';

/**
 * Answers requests to change a member's post, to expel a member and to quit, and keeps the members
 * who are online informed. Each answer takes the guild and the needed right from `ownGuild`,
 * changes the guild, and then pushes, logs and mails, as those steps rely on the new state.
 * Expelling and quitting share `remove`; a handover and a leader's quitting share
 * `announceLeader`, which marks the successor in `newLeaders`. The hooks at the end clear that
 * mark and let `tellChanges` compare a member's record with the text last sent.
 */
const { AUTH, POST } = mjuntoConst;
const MAIL = { EXPELLED: 1102, NEW_LEADER: 1104, DISSOLVED: 1106 };
const LEFT_LINE = 2003;
/** Who has not looked at the guild since it became his to lead. "Leave" may still answer what a plain member is asked. */
const newLeaders = new WeakSet<Player>();

/** Refuses unless that member ranks below the player. */
function subordinate(player: Player, guild: Guild, playerId: string): Player {
  if (!guild.memberIds.includes(playerId)) refuse('帮里没有这个人');
  // A lower number is a higher rank. Equal posts are refused too, so nobody can name himself: with
  // post 2 he may manage a member with 3, but not one with 1 or 2.
  if (postOf(guild, playerId) <= postOf(guild, player.id)) refuse('只能管职位比你低的人');
  return player.game.playerById(playerId)!;
}

const pushPost = (game: GameServer, guild: Guild, playerId: string): void =>
  pushToGuild(game, guild, PacketID.WS_MSG_JUNTO_OCCUP_CHANGE, { playerId, occup: postOf(guild, playerId) });

/** As the guild was last told. */
const told = new WeakMap<Player, string>();

/** The client takes a member whom it knows as a new record of him. */
function tellChanges(member: Player): void {
  const guild = guildOf(member);
  const others = guild ? membersOf(member.game, guild).filter(one => one !== member && one.isOnline) : [];
  // Leaves `told` as it was when nobody is there to hear, so the change still goes out after a
  // later request with somebody online.
  if (!others.length) return;
  const playerList = [memberInfo(guild!, member)];
  const text = JSON.stringify(playerList);
  if (text === told.get(member)) return;
  told.set(member, text);
  for (const other of others) other.push(PacketID.WS_MSG_JUNTO_MEMBER_JOIN, { playerList });
}

function announceLeader(former: Player, guild: Guild): void {
  const { game } = former;
  // `guild.leaderId` must name the successor by now. `former` may have left already, as only his
  // game and his name are used.
  const leader = game.playerById(guild.leaderId)!;
  newLeaders.add(leader);
  pushPost(game, guild, guild.leaderId);
  writeLog(game, guild, LOG.HANDED_OVER, former.name, leader.name);
  for (const member of membersOf(game, guild)) sendMail(member, MAIL.NEW_LEADER, { values: [guild.name, leader.name] });
}

function remove(member: Player, guild: Guild): void {
  Object.assign(membership.of(member), { contribute: 0, contributeWeek: 0 });
  leaveGuild(member);
  // Only quitting can empty a guild: whoever expels stays in it, since `subordinate` refuses his
  // own id.
  if (!guild.memberIds.length) return;
  pushGrowth(member.game, guild);
  announce(member.game, LEFT_LINE, { values: [member.name], guildId: guild.id });
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_JUNTO_OCCUP_CHANGE]: (player, { playerId, occup }) => {
      const { game } = player;
      const guild = ownGuild(player, AUTH.APPOINT);
      const member = subordinate(player, guild, playerId);
      const post = tables.find('club_post', 'Id', occup) ?? refuse('没有这个职位');
      const former = postOf(guild, playerId);
      if (occup === POST.BANG_ZHU && guild.leaderId === player.id) {
        // The two change places.
        setPost(guild, playerId, POST.BANG_ZHU);
        // Each takes the other's post, so the number of holders stays the same and `Num` needs no
        // check. `former` had to be read before the first `setPost`.
        setPost(guild, player.id, former);
        announceLeader(player, guild);
        pushPost(game, guild, player.id);
      } else {
        if (occup <= postOf(guild, player.id)) refuse('只能任命比你低的职位');
        if (occup === former) refuse(`已经是${post.Name}了`);
        const isDismissal = occup === POST.BANG_ZHONG;
        // The member himself is not among them, because his present post was refused just above.
        // With `Num` 2 and two holders, a third is turned away; a dismissal has no such limit.
        const holders = guild.memberIds.filter(id => postOf(guild, id) === occup);
        if (!isDismissal && holders.length >= post.Num) refuse(`${post.Name}的位子满了`);
        setPost(guild, playerId, occup);
        // A dismissal names the post he loses, an appointment the one he gets.
        const { Name } = isDismissal ? tables.row('club_post', 'Id', former) : post;
        writeLog(game, guild, isDismissal ? LOG.DISMISSED : LOG.APPOINTED, member.name, Name);
        pushPost(game, guild, playerId);
        member.toast(isDismissal ? `你不再是${Name}了` : `你当上${Name}了`);
      }
      pushApplicants(game, guild);
    },

    [PacketID.WS_MSG_JUNTO_FIRE_OUT]: (player, { playerId }) => {
      const guild = ownGuild(player, AUTH.KICKOFF);
      const member = subordinate(player, guild, playerId);
      remove(member, guild);
      // `membersOf` no longer includes him, so he is added by hand.
      for (const one of [member, ...membersOf(player.game, guild)])
        one.push(PacketID.WS_MSG_JUNTO_FIRE_OUT, { playerId });
      writeLog(player.game, guild, LOG.EXPELLED, player.name, member.name);
      member.toast(`你被请出了“${guild.name}”`);
      sendMail(member, MAIL.EXPELLED, { values: [guild.name] });
    },

    [PacketID.WS_MSG_JUNTO_QUIT]: player => {
      const { game } = player;
      const guild = ownGuild(player);
      const wasLeader = guild.leaderId === player.id;
      // `delete` is true just once for each mark, so the first request is refused and a second one
      // goes through.
      if (wasLeader && newLeaders.delete(player)) refuse('帮主的位子刚传给你，想清楚了再走');
      membership.of(player).restUntil = game.clock.now() + DAY;
      remove(player, guild);
      if (guild.memberIds.length) {
        pushToGuild(game, guild, PacketID.WS_MSG_JUNTO_MEMBER_LEAVE, { playerList: [player.id] });
        if (wasLeader) {
          announceLeader(player, guild);
          pushApplicants(game, guild);
        }
        writeLog(game, guild, LOG.LEFT, player.name);
      } else {
        // Comes before `forgetGuild`, which deletes the record with the applicants and
        // invitations; `recordOf` would then answer with a blank one.
        withdrawOffers(game, guild);
        forgetGuild(game, guild);
        sendMail(player, MAIL.DISSOLVED, { values: [guild.name] });
      }
      return { gangId: guild.id };
    },
  },

  /** Members come and go, change their names and looks, grow and give. */
  afterRequest(player, packetId) {
    if (packetId === PacketID.WS_MSG_JUNTO_GET_GANG_INFO) newLeaders.delete(player);
    tellChanges(player);
  },
  atLeave: tellChanges,
};
