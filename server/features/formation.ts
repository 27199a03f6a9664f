/*
 * Stores each player's line-ups and answers two requests, one that lists them and one that saves
 * one. A sent formation goes through check before it is stored, and a refusal there leaves the
 * saved ones as they were.
 */
import { PacketID } from '#src/game/net/PacketID';
import type { FightFormation } from '#src/gen/fields';
import { type Feature, Part, Refusal } from '../core/Feature';
import type { Player } from '../core/Player';
import { roles } from './roles';

/** The story's line-up, which is the player's main one. */
const TRAVEL = 102;
const PLACES = 7;
const MOST_TEAMS = 10;
/** Far more than all features and their divisions use. */
const MOST_SAVED = 200;

/**
 * Saving again with the same three values replaces the old line-up. The first one gets the key
 * "102_0_1".
 */
const keyOf = ({ id, subId, teamCount }: FightFormation): string => `${id}_${subId}_${teamCount}`;

export const formations = new Part<Record<string, FightFormation>>('formations', player => {
  const posList = Object.keys(roles.of(player)).map(roleUId => ({ pos: 2, roleUId }));
  const first = { id: TRAVEL, subId: 0, teamCount: 1, teamList: [{ posList: posList.slice(0, 1) }] };
  return { [keyOf(first)]: first };
});

/** Own heroes only, each once, one to a place. */
function check(player: Player, { id, teamCount, teamList = [] }: FightFormation): void {
  const own = roles.of(player);
  // Heroes are tracked over all teams, places for each team anew.
  const seen = new Set<string>();
  for (const { posList = [] } of teamList) {
    const taken = new Set<number>();
    for (const { pos, roleUId } of posList) {
      if (!Object.hasOwn(own, roleUId) || seen.has(roleUId) || taken.has(pos) || pos < 1 || pos > PLACES)
        throw new Refusal('这个阵容摆不开');
      seen.add(roleUId);
      taken.add(pos);
    }
  }
  if (id < 101 || id > 111 || teamCount < 1 || teamCount > MOST_TEAMS || teamList.length > teamCount)
    throw new Refusal('没有这个阵容');
}

export const feature: Feature = {
  answers: {
    [PacketID.WS_MSG_LOAD_LINEUP_LIST]: player => ({ formatList: Object.values(formations.of(player)) }),
    [PacketID.WS_MSG_FACTION_INFO_UPDATE]: (player, { formation }) => {
      check(player, formation);
      const saved = formations.of(player);
      const key = keyOf(formation);
      // The limit stops new keys only, so a full store can still have its line-ups replaced.
      if (!(key in saved) && Object.keys(saved).length >= MOST_SAVED) throw new Refusal('阵容存得太多了');
      saved[key] = formation;
      return { formation };
    },
  },
};
