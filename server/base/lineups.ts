import { FORMATION_FID } from '#src/game/config/SharedConst';
import { PacketID } from '#src/game/net/PacketID';
import type { FightFormation, TeamPos } from '#src/gen/fields';
import type { Feature } from '../core/Feature';
import type { Player } from '../core/Player';
import { refuse } from '../core/Refusal';
import { PlayerState } from '../core/State';
import { tables } from '../core/Tables';
import { COMPANION, findHero, type Hero, heroesOf, heroOf, heroPower } from './heroes';

/** The heroes of one team with their places. */
export type Team = { pos: number; hero: Hero }[];

export type AssistantPlace = { pos: number; slot: number };

export const PLACES = [1, 2, 3, 4, 5, 6, 7] as const;
/** The place in which the tutorial expects the first hero. */
const COMPANION_PLACE = 2;
const MOST_TEAMS = 10;
/** Far more than all features and their divisions use. */
const MOST_SAVED = 200;

const lineups = new PlayerState(
  'lineups',
  () => ({ saved: {} as Record<string, FightFormation> }),
  ({ saved }, player, sift) =>
    sift(
      saved,
      ({ id, subId, teamCount, teamList = [] }, key) =>
        key === keyOf(id, subId, teamCount) &&
        teamList.every(({ posList = [] }) => hasSoundPlaces(posList) && isOwn(player, ownHeroes(posList))),
    ),
);

const keyOf = (id: number, subId: number, teamCount: number): string => `${id}_${subId}_${teamCount}`;

/**
 * The teams of a `FORMATION_FID`. Where none were saved, a single team is the road's; failing that, as for bots, the
 * strongest heroes are dealt out.
 */
export function teamsOf(player: Player, fid: number, subId = 0, teamCount = 1): Team[] {
  const { saved } = lineups.of(player);
  const formation = saved[keyOf(fid, subId, teamCount)] ?? saved[keyOf(FORMATION_FID.TRAVEL, 0, teamCount)];
  if (!formation) return strongestTeams(player, teamCount);
  return Array.from({ length: teamCount }, (_, i) => toTeam(player, ownHeroes(formation.teamList?.[i]?.posList)));
}

export const isSaved = (player: Player, fid: number, subId: number, teamCount: number): boolean =>
  keyOf(fid, subId, teamCount) in lineups.of(player).saved;

/** For each team, where the player put a mission's assistants; `slot` is the column of the assistant's row. */
export function assistantPlaces(player: Player, fid: number, subId: number, teamCount: number): AssistantPlace[][] {
  const { teamList = [] } = lineups.of(player).saved[keyOf(fid, subId, teamCount)] ?? {};
  return teamList.map(({ posList = [] }) =>
    posList.filter(isAssistant).map(({ pos, roleUId }) => ({ pos, slot: Number(roleUId) })),
  );
}

/** The client names an assistant by its slot. */
const isAssistant = ({ roleUId }: TeamPos): boolean => PLACES.some(slot => String(slot) === roleUId);
const ownHeroes = (posList: readonly TeamPos[] = []): TeamPos[] => posList.filter(place => !isAssistant(place));
const hasSoundPlaces = (posList: readonly TeamPos[]): boolean =>
  posList.every(({ pos }) => pos >= 1 && pos <= PLACES.length) && areDistinct(posList.map(({ pos }) => pos));

const isOwn = (player: Player, posList: readonly TeamPos[]): boolean =>
  posList.every(({ roleUId }) => heroesOf(player).some(hero => hero.roleUId === roleUId));

/** What others see of a line-up: of those saved under the id, the one with the most teams. */
export function shownTeams(player: Player, fid: number, subId: number): Team[] {
  const saved = Object.values(lineups.of(player).saved).filter(one => one.id === fid && one.subId === subId);
  return teamsOf(player, fid, subId, Math.max(1, ...saved.map(one => one.teamCount)));
}

/** From a client's list. Refuses anything but own heroes, each once, one to a place. */
export function toTeam(player: Player, posList: readonly TeamPos[]): Team {
  const isSound =
    hasSoundPlaces(posList) && isOwn(player, posList) && areDistinct(posList.map(({ roleUId }) => roleUId));
  if (!isSound) refuse('这个阵容摆不开');
  return posList.map(({ pos, roleUId }) => ({ pos, hero: heroOf(player, roleUId) }));
}

/** Saves teams that the server has chosen, and tells the client. */
export function saveTeams(player: Player, fid: number, teams: readonly Team[], subId = 0): void {
  const teamList = teams.map(team => ({ posList: team.map(({ pos, hero }) => ({ pos, roleUId: hero.roleUId })) }));
  save(player, { id: fid, subId, teamCount: teams.length, teamList });
  player.push(PacketID.WS_MSG_LOAD_LINEUP_LIST, { formatList: Object.values(lineups.of(player).saved) });
}

/** Defenders take the first places. */
export function strongestTeams(player: Player, teamCount: number, admits = (_hero: Hero) => true): Team[] {
  const ranked = heroesOf(player)
    .filter(admits)
    .map(hero => ({ hero, power: heroPower(player, hero) }));
  const chosen = ranked.sort((a, b) => b.power - a.power).slice(0, teamCount * PLACES.length);
  const location = (hero: Hero) => tables.row('role', 'RoleID', hero.roleId).RoleLocation;
  return Array.from({ length: teamCount }, (_, team) =>
    chosen
      .filter((_, i) => i % teamCount === team)
      .sort((a, b) => location(a.hero) - location(b.hero))
      .map(({ hero }, i) => ({ pos: i + 1, hero })),
  );
}

const areDistinct = (values: readonly unknown[]): boolean => new Set(values).size === values.length;

const heroIdsOf = ({ teamList = [] }: FightFormation): string[] =>
  teamList.flatMap(({ posList = [] }) => posList.map(({ roleUId }) => roleUId));

function save(player: Player, formation: FightFormation): void {
  const { id, subId, teamCount, teamList = [] } = formation;
  for (const { posList = [] } of teamList) toTeam(player, ownHeroes(posList));
  if (!areDistinct(heroIdsOf(formation)) || !teamList.every(({ posList = [] }) => hasSoundPlaces(posList)))
    refuse('这个阵容摆不开');
  const isKnown = Object.values<number>(FORMATION_FID).includes(id);
  if (!isKnown || teamCount < 1 || teamCount > MOST_TEAMS || teamList.length > teamCount) refuse('没有这个阵容');
  const { saved } = lineups.of(player);
  const key = keyOf(id, subId, teamCount);
  if (!(key in saved) && Object.keys(saved).length >= MOST_SAVED) refuse('阵容存得太多了');
  saved[key] = formation;
  if (key === keyOf(FORMATION_FID.TRAVEL, 0, 1)) markFighting(player, heroIdsOf(formation));
}

/** `isBattle` marks the heroes of the road's line-up. */
function markFighting(player: Player, roleUIds: readonly string[]): void {
  for (const hero of heroesOf(player)) {
    const isBattle = Number(roleUIds.includes(hero.roleUId));
    if (isBattle === (hero.isBattle ?? 0)) continue;
    hero.isBattle = isBattle;
    player.push(PacketID.WS_MSG_GET_ROLE, hero);
  }
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_LOAD_LINEUP_LIST]: player => ({ formatList: Object.values(lineups.of(player).saved) }),
    [PacketID.WS_MSG_FACTION_INFO_UPDATE]: (player, { formation }) => {
      save(player, formation);
      return { formation };
    },
  },
  newcomer: player =>
    saveTeams(player, FORMATION_FID.TRAVEL, [[{ pos: COMPANION_PLACE, hero: findHero(player, COMPANION)! }]]),
  veteran(player) {
    const teams = strongestTeams(player, 1);
    for (const fid of Object.values(FORMATION_FID)) saveTeams(player, fid, teams);
  },
};
