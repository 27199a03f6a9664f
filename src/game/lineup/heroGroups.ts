import { RoleCfg } from '../config/RoleCfg';
import { muser } from '../player/UserData';

/** A hero's record, or his row in the table. */
export interface HeroItem {
  roleId?: number;
  RoleID?: number;
  breakLv?: number;
}

/** By number; what has none stands apart, where no comparison finds it. */
export type Groups<T> = Record<number, T[]>;

export interface RoleGroups<T> {
  camp: Groups<T>;
  faction: Groups<T>;
  /** Place in a fight. */
  location: Groups<T>;
  breakLv: Groups<T>;
}

/** At least, at most or exactly so many heroes of one kind; for some kinds the two sides are asked for different ones. */
export interface RoleLimit {
  TargetLimitType: number;
  TargetLimit: readonly number[];
  NumLimit: readonly number[];
  Compare: number;
}

const LIMIT = { FACTION: 1, LOCATION: 2 };
const COMPARE = { MORE: 1, AT_LEAST: 2, FEWER: 3, AT_MOST: 4, EXACTLY: 5 };

export function classifyRoleByC_F_L_L<T extends HeroItem>(list: readonly T[]): RoleGroups<T> {
  const groups: RoleGroups<T> = { camp: {}, faction: {}, location: {}, breakLv: {} };
  for (const item of list) {
    const role = RoleCfg.getRole((item.roleId || item.RoleID)!);
    const faction = role && RoleCfg.getCampByFaction(role.FactionID);
    if (!faction) continue;
    (groups.camp[faction.CampID] ??= []).push(item);
    (groups.faction[role.FactionID] ??= []).push(item);
    (groups.location[role.RoleLocation] ??= []).push(item);
    (groups.breakLv[item.breakLv!] ??= []).push(item);
  }
  return groups;
}

/** Adds to the selection whom the limit asks for. Those, and whoever is too many, leave their group. */
export function filterRoleListByLimit<T>(selection: T[], limit: RoleLimit, groups: Groups<T>): T[] {
  const { TargetLimitType: type, TargetLimit, NumLimit, Compare } = limit;
  const side = type === LIMIT.FACTION && !muser.myData.isHonest ? 1 : 0;
  const group = type === LIMIT.FACTION || type === LIMIT.LOCATION ? groups[TargetLimit[side]!] : undefined;
  if (!group) return selection;
  const num = NumLimit[side]!;
  const enough = group.length >= num;
  const more = group.length > num;
  let taken: T[] = [];
  if (Compare === COMPARE.MORE && more) taken = group.splice(0, num + 1);
  else if (Compare === COMPARE.AT_LEAST && enough) taken = group.splice(0, num);
  else if (Compare === COMPARE.FEWER && enough) group.length = Math.max(0, num - 1);
  else if (Compare === COMPARE.AT_MOST && more) group.length = num;
  else if (Compare === COMPARE.EXACTLY && enough) taken = group.splice(0).slice(0, num);
  return taken.length ? [...selection, ...taken] : selection;
}

/** Those of all groups from this number on; their config ids, or themselves. */
export function filterRoleListByQuality<T extends HeroItem>(groups: Groups<T>, min: number, wantItems: true): T[];
export function filterRoleListByQuality<T extends HeroItem>(groups: Groups<T>, min: number, wantItems?: false): number[];
export function filterRoleListByQuality<T extends HeroItem>(groups: Groups<T>, min: number, wantItems = false): T[] | number[] {
  const items = Object.entries(groups).flatMap(([key, list]) => (Number(key) >= min ? list : []));
  return wantItems ? items : items.map(item => item.roleId!);
}

/** Of the player's heroes, those who have reached this stage. */
export function filterRoleListByLayer(min: number, wantItems = false) {
  const { breakLv } = classifyRoleByC_F_L_L(muser.myData.roleInfoList);
  return wantItems ? filterRoleListByQuality(breakLv, min, true) : filterRoleListByQuality(breakLv, min);
}
