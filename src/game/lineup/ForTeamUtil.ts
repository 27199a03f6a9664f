import { mtrace } from '#src/framework';
import type {
  FightFormation,
  FightTeam,
  FormationPosInfo,
  LookPlayerFormationSC,
  PosRoleInfo,
  RolePosInfo,
} from '#src/gen/messages';
import { muser } from '#src/game/player/UserData';
import type { FormationTeamsInfo } from './FormationTeamsInfo';
import type { FightTeamsInfo, HeroFields, TeamPosInfo } from './TeamPosInfo';

const fieldsOf = ({ roleId, roleUId, breakLv, potential, level, quality }: HeroFields): HeroFields => ({
  roleId,
  roleUId,
  breakLv,
  potential,
  level,
  quality,
});

/** Places whose hero is missing have been logged already, and are left out. */
const places = (list: readonly Pick<TeamPosInfo, 'pos' | 'roleUId'>[]): TeamPosInfo[] =>
  list.flatMap(({ pos, roleUId }) => createRoleTeamPos(String(roleUId), pos) ?? []);

/** The place of a line-up with what it tells of its hero. */
function createRoleTeamPosByRolePosInfo(role: HeroFields | null | undefined, pos: number): TeamPosInfo | null {
  if (role) return { pos, ...fieldsOf(role) };
  mtrace.error('create team pos rolePosInfo should not be null!!!');
  return null;
}

/** Of one of the player's heroes. */
function createRoleTeamPos(roleUId: string, pos: number): TeamPosInfo | null {
  const role = muser.myData.getRoleInfoByRoleUId(roleUId);
  if (role) return createRoleTeamPosByRolePosInfo(role, pos);
  mtrace.error('create team pos not find role info!!!', roleUId, pos);
  return null;
}

/** Copies the hero's current state into the target. */
function createTeamRoleByRoleId<T extends object>(roleId: number, target = {} as T): (T & HeroFields) | null {
  const role = muser.myData.getRoleInfoByRoleId(roleId);
  if (role) return Object.assign(target, fieldsOf(role));
  mtrace.error('create team role not find role info!!!', roleId);
  return null;
}

/** The heroes are those named, or taken by config id from elsewhere. */
function formatPosMap2Teams(
  infos: readonly FormationPosInfo[],
  heroes?: Readonly<Record<number, HeroFields>>,
): FightTeamsInfo {
  const place = (pos: number, named: PosRoleInfo): TeamPosInfo | [] => {
    const role = heroes ? heroes[named.roleId] : named;
    if (role) return createRoleTeamPosByRolePosInfo(role, pos)!;
    mtrace.error('format post map by role not find role info by roleId!!!', named.roleId);
    return [];
  };
  return {
    teamIdxList: infos.map(({ teamId }) => teamId - 1),
    // Whole numbers are walked in ascending order.
    teams: infos.map(({ posMap, power }) => ({
      infos: Object.entries(posMap ?? {}).flatMap(([pos, role]) => place(Number(pos), role)),
      power,
    })),
  };
}

const toServer = (infos: readonly TeamPosInfo[]): FightTeam => ({
  posList: infos.map(({ pos, roleUId }) => ({ pos, roleUId: String(roleUId) })),
});

/** Between the line-ups of the server's messages, of the player's data, and of editors and fights. */
export const mforTeamUtil = {
  createRoleTeamPosByRolePosInfo,
  createRoleTeamPos,
  createTeamRoleByRoleId,
  formatPosMap2Teams,

  createRoleEmptyTeamPos: (pos: number): TeamPosInfo => ({
    pos,
    roleId: 0,
    roleUId: 0,
    breakLv: 0,
    potential: 0,
    level: 0,
    quality: 0,
  }),

  /** With empty teams up to the count; what they hold is unknown. */
  formatPos2TeamsAndFill(infos: readonly FormationPosInfo[], teamCount: number): FightTeamsInfo {
    const side = formatPosMap2Teams(infos);
    while (side.teams.length < teamCount) side.teams.push({ power: 0, infos: [] });
    return side;
  },

  formatFightFormation2Teams(info: FightFormation): FormationTeamsInfo {
    const posList = info.teamList.map(team => places(team.posList));
    return { info, posList, teamIdxs: posList.map((_, i) => i), teamMap: { ...posList } };
  },

  /** The player's own saved line-up, in the form used for other players' line-ups. */
  formatFomation2Team(fid: number, subId: number, teamCount: number): LookPlayerFormationSC {
    const { myData } = muser;
    const saved = myData.getFormationById(fid, subId, teamCount);
    const infos = Array.from({ length: teamCount }, (_, i) => {
      const team = places(saved?.teamMap[i] ?? []);
      const power = team.reduce(
        (sum, { roleUId }) => sum + (myData.getRoleInfoByRoleUId(String(roleUId))?.fight ?? 0),
        0,
      );
      return { teamId: i + 1, power, posMap: Object.fromEntries(team.map(one => [one.pos, one])) };
    });
    return { fid, name: '', playerId: myData.attrInfo.playerId, infos, subId };
  },

  teams2PosMapList(side: FightTeamsInfo | null | undefined): TeamPosInfo[][] | null {
    if (side?.teams) return side.teams.map(team => team.infos);
    mtrace.error('teams 2 posmap list that info and info.teams should not be null!!!', side);
    return null;
  },

  teams2FightTeam: (side: FightTeamsInfo | null | undefined): FightTeam[] =>
    side?.teams.map(team => toServer(team.infos)) ?? [],
  teamPosList2FightTeam: (teams: readonly TeamPosInfo[][]): FightTeam[] =>
    Array.from(teams, team => toServer(team ?? [])),
  posMap2TeamPosList: (posMap: readonly Pick<RolePosInfo, 'pos' | 'roleUId'>[] | null | undefined): TeamPosInfo[] =>
    places(posMap ?? []),

  /** Refreshes saved heroes with their current state. */
  teamPosNewRoleInfo(teams: readonly TeamPosInfo[][]): void {
    for (const place of teams.flat()) createTeamRoleByRoleId(place.roleId, place);
  },
};
