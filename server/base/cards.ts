// A player as the player and others see them. Bots can be looked at in the same way.
import { ITEM_ID } from '#src/game/config/ItemId';
import { UserInfoConst } from '#src/game/features/profile/UserInfoConst';
import { PacketID } from '#src/game/net/PacketID';
import type { LookPlayerFormationSC, LookPlayerRoleSC } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { campOf, character, roadEnd } from './character';
import { guildOf } from './guilds';
import { biographyOf, detailsOf, findHero, heroPower, powerOf } from './heroes';
import { shownTeams } from './lineups';
import { looks } from './looks';

export const SERVER = { serverId: 1, serverName: '半山客栈' } as const;

/** What lists show of a player. Spread it into a message: fields that the message lacks are not sent. */
export function cardOf(player: Player) {
  const { level, title, sign } = character.of(player);
  const guild = guildOf(player);
  return {
    ...SERVER,
    playerId: player.id,
    name: player.name,
    playerName: player.name,
    level,
    title,
    sign,
    camp: campOf(player),
    personal: { ...looks.of(player).worn },
    fight: powerOf(player),
    gangId: guild?.id ?? 0,
    gangName: guild?.name ?? '',
  };
}

/** The player or bot that a request names; refuses where there is none. */
export const otherPlayer = ({ game }: Player, playerId: string): Player =>
  game.playerById(playerId) ?? refuse('找不到这个人');

export function formationOf(player: Player, fid: number, subId = 0): LookPlayerFormationSC {
  const infos = shownTeams(player, fid, subId).map((team, i) => ({
    teamId: i + 1,
    power: team.reduce((sum, { hero }) => sum + heroPower(player, hero), 0),
    posMap: Object.fromEntries(team.map(({ pos, hero }) => [pos, hero])),
  }));
  return { fid, subId, name: player.name, playerId: player.id, infos };
}

/** Of the teams that fight, where the card tells that of all heroes. */
export const lineupPower = (player: Player, fid: number): number =>
  formationOf(player, fid).infos!.reduce((sum, { power }) => sum + power, 0);

/** A hero as other players see it. */
export function heroCardOf(player: Player, roleId: number): LookPlayerRoleSC {
  const hero = findHero(player, roleId) ?? refuse('没有这位侠客');
  const { equipInfo, skillInfo } = detailsOf(player, hero);
  return {
    roleInfo: hero,
    playerInfo: cardOf(player),
    biography: biographyOf(player, hero),
    equipInfo,
    roleSkillInfo: skillInfo,
    exquisiteList: hero.exquisiteList,
  };
}

export const ownAttributes = (player: Player) => ({
  ...cardOf(player),
  headid: looks.of(player).worn[UserInfoConst.PersonalSetType.HEAD],
  exp: player.count(ITEM_ID.POPULARITY),
  moral: player.count(ITEM_ID.MORAL),
  knightRoleExp: player.count(ITEM_ID.KNIGHT_EXP),
  power: player.count(ITEM_ID.HEALTH),
  systime: player.game.clock.now(),
});

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_PLAYER_ATTR]: ownAttributes,
    [PacketID.WS_MSG_LOOK_PLAYER_INFO]: (player, { playerId, fid }) => {
      const other = otherPlayer(player, playerId);
      const card = cardOf(other);
      return {
        ...card,
        power: card.fight,
        playerSign: card.sign,
        lv: card.level,
        campId: card.camp,
        // The field is unsigned; the camp carries the sign.
        justValue: Math.abs(other.count(ITEM_ID.MORAL)),
        travelId: Math.min(character.of(other).travelId, roadEnd() - 1),
        playerExp: other.count(ITEM_ID.POPULARITY),
        formationSC: formationOf(other, fid),
      };
    },
    [PacketID.WS_MSG_LOOK_PLAYER_FORMATION]: (player, { playerId, fid, subId }) =>
      formationOf(otherPlayer(player, playerId), fid, subId),
    [PacketID.WS_MSG_LOOK_ROLE_INFO]: (player, { playerId, roleId }) =>
      heroCardOf(otherPlayer(player, playerId), roleId),
  },
};
