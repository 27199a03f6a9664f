/*
 * Chooses a team for a level by trying combinations of heroes and scoring each against the star
 * targets that are still open. Heroes are first grouped into kinds that the targets cannot tell
 * apart, which keeps the search small: only the number taken from each kind varies.
 */
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { LineupHero } from '#src/game/lineup/LineupHero';
import { muser } from '#src/game/player/UserData';
import { mroleUtil } from '#src/game/widgets/heroes/RoleUtil';
import { filterRoleListByLimit } from './starRule';
import { WujiCfg } from './WujiCfg';
import { WujiLogic } from './WujiLogic';

const powerOf = (team: readonly LineupHero[]): number => team.reduce((sum, { fight = 0 }) => sum + fight, 0);

export const mwujiUtil = {
  /** The team that meets the most of a level's open star targets, and the strongest of those that meet as many. */
  selectLimitRole<Hero extends LineupHero>(levelId: number, heroes: readonly Hero[], seats: number): Hero[] {
    const { isHonest } = muser.myData;
    // An id without a config row yields an empty array, which flatMap drops.
    const targets = WujiLogic.instance.getOpenTargets(levelId).flatMap(id => WujiCfg.getStarLimitCfg(id) ?? []);
    const factions = new Set(targets.flatMap(target => (target.TargetLimit.length > 1 ? target.TargetLimit : [])));
    // To the targets, heroes of a kind are alike, so each kind sends its strongest.
    const kinds = new Map<string, Hero[]>();
    for (const hero of [...heroes].sort((a, b) => powerOf([b]) - powerOf([a]))) {
      const { FactionID = 0, RoleLocation = 0 } = RoleCfg.getRole(hero.roleId) ?? {};
      // A faction that none of these targets lists becomes 0, so such heroes share a kind whenever
      // their RoleLocation agrees.
      const kind = `${factions.has(FactionID) ? FactionID : 0},${RoleLocation}`;
      // The heroes come strongest first, so each kind's array keeps that order and slicing from
      // its front takes the strongest.
      kinds.set(kind, [...(kinds.get(kind) ?? []), hero]);
    }
    let best = { team: [] as Hero[], met: 0, power: 0 };
    const compare = (team: Hero[]) => {
      const groups = mroleUtil.classifyRoleByC_F_L_L(team);
      const met = targets.filter(target => filterRoleListByLimit(target, groups, isHonest)).length;
      const power = powerOf(team);
      // Targets met decide before power does. On a full tie the team found first stays, and with
      // no heroes the result is an empty team.
      if (met > best.met || (met === best.met && power > best.power)) best = { team, met, power };
    };
    const fill = (team: Hero[], [kind, ...others]: Hero[][]): void => {
      if (!kind) return compare(team);
      // Zero is tried too, so a kind may be left out. With 5 seats, 3 taken and a kind of 4
      // heroes, the counts are 0, 1 and 2.
      for (let count = 0; count <= Math.min(kind.length, seats - team.length); count++)
        fill([...team, ...kind.slice(0, count)], others);
    };
    fill([], [...kinds.values()]);
    return best.team;
  },
};
