import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import { muser } from '#src/game/player/UserData';

/** A hero of the player's, or a row of the table of heroes. */
export interface HeroItem {
  roleId?: number;
  RoleID?: number;
  breakLv?: number;
}

/** Heroes by a number; those without one stand under "undefined". */
export type HeroGroups<T> = Record<number | string, T[]>;

export interface HeroLimit {
  /** 1 a faction, 2 a position; factions differ for righteous and evil players. */
  TargetLimitType: number;
  TargetLimit: readonly number[];
  NumLimit: readonly number[];
  /** 1 more, 2 at least, 3 fewer, 4 at most, 5 exactly. */
  Compare: number;
}

const add = <T>(groups: HeroGroups<T>, key: number | undefined, item: T): void =>
  void (groups[String(key)] ??= []).push(item);

/** Choosing heroes by what they are. Heroes are never copied. */
export const heroLimits = {
  classifyRoleByC_F_L_L<T extends HeroItem>(
    list: readonly T[],
  ): { camp: HeroGroups<T>; faction: HeroGroups<T>; location: HeroGroups<T>; breakLv: HeroGroups<T> } {
    const groups = {
      camp: {} as HeroGroups<T>,
      faction: {} as HeroGroups<T>,
      location: {} as HeroGroups<T>,
      breakLv: {} as HeroGroups<T>,
    };
    for (const item of list) {
      const role = RoleCfg.getRoleCfg((item.roleId || item.RoleID)!);
      const faction = role && RoleCfg.getCampByFaction(role.FactionID);
      if (!faction) continue;
      add(groups.camp, faction.CampID, item);
      add(groups.faction, role.FactionID, item);
      add(groups.location, role.RoleLocation, item);
      add(groups.breakLv, item.breakLv, item);
    }
    return groups;
  },

  /** All whose key is at least `min`, in the order of the keys: the heroes, or only their ids. */
  filterRoleListByQuality,

  /** The player's own heroes from a stage up. */
  filterRoleListByLayer(min: number, wantItems = false) {
    const { breakLv } = heroLimits.classifyRoleByC_F_L_L(muser.myData.roleInfoList);
    return wantItems ? filterRoleListByQuality(breakLv, min, true) : filterRoleListByQuality(breakLv, min);
  },
};

function filterRoleListByQuality<T extends HeroItem>(groups: HeroGroups<T>, min: number, wantItems: true): T[];
function filterRoleListByQuality<T extends HeroItem>(groups: HeroGroups<T>, min: number, wantItems?: false): number[];
function filterRoleListByQuality<T extends HeroItem>(
  groups: HeroGroups<T>,
  min: number,
  wantItems = false,
): (T | number)[] {
  const keys = Object.keys(groups)
    .map(Number)
    .filter(key => key >= min)
    .sort((a, b) => a - b);
  const items = keys.flatMap(key => groups[key]!);
  return wantItems ? items : items.map(item => item.roleId!);
}
