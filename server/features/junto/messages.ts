// Guilds and their people as the client gets them.
import { mjuntoConst } from '#src/game/features/junto/JuntoConst';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import type {
  ApplyGangPlayerInfo,
  GangBaseInfo,
  GangGrowInfo,
  GangInfo,
  GangInfoSC,
  GangPlayerInfo,
  GangShortInfo,
} from '#src/gen/fields';
import { cardOf } from '../../base/cards';
import { levelOf } from '../../base/character';
import { type Guild, membersOf, postOf } from '../../base/guilds';
import { powerOf } from '../../base/heroes';
import { MINUTE, weekday } from '../../core/calendar';
import type { GameServer } from '../../core/GameServer';
import type { Player } from '../../core/Player';
import { hallRow, membership, recordOf } from './records';

/**
 * Builds the messages that describe guilds, members and candidates, and changes nothing itself.
 * The small builders are nested into the larger ones: `gangInfo` joins base data, growth and the
 * member list, and `ownGangInfo` adds the player's own donation counts. Power and liveness are
 * summed anew at each call, so a message shows the state at the moment it is built.
 */
const { HEAD, HEADBOX } = UserInfoConst.PersonalSetType;

const sum = (numbers: readonly number[]): number => numbers.reduce((all, one) => all + one, 0);

export const guildPower = (game: GameServer, guild: Guild): number => sum(membersOf(game, guild).map(powerOf));

/** The contribution of the last seven days, or of fewer. */
export const liveness = (game: GameServer, guild: Guild, days?: number): number =>
  sum(recordOf(game, guild).gains.slice(0, days));

/** 0 while online. Bots are shown as if they came and went. */
function lastSeen(player: Player): number {
  const { game, data } = player;
  // The later of login and leaving counts; `since` steps in where both are 0, because 0 would read
  // as online.
  if (!player.isBot) return player.isOnline ? 0 : Math.max(data.lastLogin, data.lastLeft ?? 0) || data.since;
  // The place in the bot list gives 0, 1, 16, 81, 256, 625 or 1296 minutes. The bot at index 10
  // has remainder 3 and was last seen 81 minutes ago; remainder 0 counts as online.
  const minutes = (game.bots.indexOf(player) % 7) ** 4;
  return minutes && game.clock.now() - minutes * MINUTE;
}

function personOf(player: Player) {
  const card = cardOf(player);
  return { ...card, headId: card.personal[HEAD]!, headFrame: card.personal[HEADBOX]! };
}

export function memberInfo(guild: Guild, member: Player): GangPlayerInfo {
  const { contribute, contributeWeek } = membership.of(member);
  const occup = postOf(guild, member.id);
  return { ...personOf(member), occup, contribute, contributeWeek, offlineTime: lastSeen(member) };
}

/**
 * An online candidate gets the constant in place of the 0 that members are shown with. The
 * liveness is worked out from the level alone: level 30 gives 210.
 */
export const candidateInfo = (player: Player): ApplyGangPlayerInfo => ({
  ...personOf(player),
  liveness: levelOf(player) * 7,
  offlineTime: lastSeen(player) || mjuntoConst.INVITE_OFFLINETIME_ONLINE,
});

export function baseInfo(game: GameServer, guild: Guild): GangBaseInfo {
  // Picked field by field, so that the applicants, the log and the rest of the record stay out of
  // the message.
  const { notice, declare, examine, fightNeed, newPlayerNotice } = recordOf(game, guild);
  const { id: gangId, name, badge } = guild;
  return { gangId, name, badge, notice, declare, examine, fightNeed, newPlayerNotice };
}

export function growInfo(game: GameServer, guild: Guild): GangGrowInfo {
  const { mainExp, fund, buildings } = recordOf(game, guild);
  // `gains` begins with today, so a weekday of 3 adds up today and the two days before.
  const livenessWeek = liveness(game, guild, weekday(game.clock.now()));
  return { gangFight: guildPower(game, guild), mainExp, fund, buildingInfo: buildings, livenessWeek };
}

export const gangInfo = (game: GameServer, guild: Guild): GangInfo => ({
  baseInfo: baseInfo(game, guild),
  growInfo: growInfo(game, guild),
  playerList: membersOf(game, guild).map(member => memberInfo(guild, member)),
});

export function ownGangInfo(player: Player, guild: Guild): GangInfoSC {
  const { donateNum1, donateNum2 } = membership.of(player);
  return { gang: gangInfo(player.game, guild), donateNum1, donateNum2 };
}

export function shortInfo(game: GameServer, guild: Guild): GangShortInfo & { playerMaxNum: number } {
  const { Level, StaffNumMax } = hallRow(game, guild);
  return {
    ...baseInfo(game, guild),
    gangFight: guildPower(game, guild),
    mainLv: Level,
    lastExp: liveness(game, guild),
    playerNum: guild.memberIds.length,
    playerMaxNum: StaffNumMax,
  };
}
