/*
 * Answers the request for a player's guild with its base data, growth data and member list, all
 * put together anew from the guild and its members' cards. Nothing is stored or changed here.
 */
import { BUILD_ID } from '#src/game/features/junto/JuntoConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { PacketID } from '#src/game/net/PacketID';
import type { GangPlayerInfo } from '#src/gen/fields';
import { cardOf } from '../base/cards';
import { type Guild, guildOf, membersOf } from '../base/guilds';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';

/** Rows of `club_post`. */
const [LEADER, MEMBER] = [1, 5];
const { HEAD, HEADBOX } = UserInfoConst.PersonalSetType;

function memberInfo(guild: Guild, member: Player): GangPlayerInfo {
  // The card is spread first, so the fields named after it win over any of the same name. An
  // online member has offlineTime 0; others show their last login, or `since` if that is 0.
  const card = cardOf(member);
  return {
    ...card,
    headId: card.personal[HEAD]!,
    headFrame: card.personal[HEADBOX]!,
    occup: member.id === guild.leaderId ? LEADER : MEMBER,
    contribute: 0,
    offlineTime: member.isOnline ? 0 : member.data.lastLogin || member.data.since,
  };
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_JUNTO_GET_GANG_INFO]: player => {
      // A player without a guild is refused, so all that follows has one.
      const guild = guildOf(player) ?? refuse('你还没有帮派');
      const playerList = membersOf(player.game, guild).map(member => memberInfo(guild, member));
      // The guild's fight is the sum over its members' cards: 100 and 250 make 350.
      const gangFight = playerList.reduce((sum, { fight }) => sum + fight, 0);
      const rules = { notice: '', declare: '', examine: 0, fightNeed: 0, newPlayerNotice: 0 };
      const baseInfo = { gangId: guild.id, name: guild.name, badge: guild.badge, ...rules };
      const growInfo = { gangFight, mainExp: 0, fund: 0, buildingInfo: { [BUILD_ID.JUYI]: 1 } };
      return { gang: { baseInfo, growInfo, playerList }, donateNum1: 0, donateNum2: 0 };
    },
  },
};
