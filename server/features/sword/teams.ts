// Line-ups by a group's rules. Every hero fights as a copy at the highest level of its stage.
import { FORMATION_FID } from '#src/game/config/SharedConst';
import { dealTeams } from '#src/game/features/sword/dealTeams';
import { type Hero, heroesOf, heroPower } from '../../base/heroes';
import { isSaved, saveTeams, type Team, teamsOf } from '../../base/lineups';
import type { Player } from '../../core/Player';
import { tables } from '../../core/Tables';
import type { Group } from './season';

export const { SWORD_ATTACK, SWORD_DEFEND } = FORMATION_FID;

export const copyOf = (hero: Hero): Hero => ({
  ...hero,
  level: tables.row('role_layer', 'LayerID', hero.breakLv).LevelMax,
});

export function dealtTeams(player: Player, group: Group): Team[] {
  const heroes = heroesOf(player).map(hero => ({ ...hero, fight: heroPower(player, copyOf(hero)) }));
  return dealTeams(heroes, group, roleId => tables.row('role', 'RoleID', roleId).RoleLocation);
}

/** A saved line-up without the heroes that the group does not allow: those below its stage, and those too many. */
export function allowedTeams(player: Player, fid: number, group: Group): Team[] {
  if (player.isBot) return dealtTeams(player, group);
  return teamsOf(player, fid, group.GroupID, group.TeamNum).map(team =>
    team.filter(({ hero }) => hero.breakLv >= group.LayerID).slice(0, group.RoleNum),
  );
}

/** A hero whose stage fell leaves the line-ups of the groups that ask for more. */
export function dropUnfit(player: Player): void {
  const unfit = new Set<number>();
  for (const fid of [SWORD_ATTACK, SWORD_DEFEND])
    for (const { GroupID, TeamNum, LayerID } of tables.rows('swordfight_group')) {
      if (!isSaved(player, fid, GroupID, TeamNum)) continue;
      const teams = teamsOf(player, fid, GroupID, TeamNum);
      const dropped = teams.flat().filter(({ hero }) => hero.breakLv < LayerID);
      if (!dropped.length) continue;
      saveTeams(
        player,
        fid,
        teams.map(team => team.filter(place => !dropped.includes(place))),
        GroupID,
      );
      for (const { hero } of dropped) unfit.add(hero.roleId);
    }
  for (const roleId of unfit)
    player.toast(`${tables.row('role', 'RoleID', roleId).RoleName}品阶不够，已从论剑阵容下阵`);
}

export const fieldedTeams = (player: Player, fid: number, group: Group): Team[] =>
  allowedTeams(player, fid, group).map(team => team.map(({ pos, hero }) => ({ pos, hero: copyOf(hero) })));

export const isFull = (teams: readonly Team[], { TeamNum, RoleNum }: Group): boolean =>
  teams.flat().length === TeamNum * RoleNum;

export const teamPower = (player: Player, team: Team): number =>
  team.reduce((sum, { hero }) => sum + heroPower(player, hero), 0);
