// When a star target is met. The server judges by this file too.
import type { HeroGroups, HeroLimit } from '#src/game/widgets/heroes/heroLimits';

const TARGET = { FACTION: 1, LOCATION: 2 };
/** By a target's `Compare`. A group without heroes meets only the two upper limits. */
const COMPARISONS: Partial<Record<number, (count: number, wanted: number) => boolean>> = {
  1: (count, wanted) => count > wanted,
  2: (count, wanted) => count > 0 && count >= wanted,
  3: (count, wanted) => !count || count < wanted,
  4: (count, wanted) => count <= wanted,
  5: (count, wanted) => count > 0 && count === wanted,
};

/** Whether a line-up meets a star target. Faction targets differ for righteous and evil players. */
export function filterRoleListByLimit(
  { TargetLimitType, TargetLimit, NumLimit, Compare }: HeroLimit,
  groups: Record<'faction' | 'location', HeroGroups<unknown>>,
  isHonest: boolean,
): boolean {
  const isFaction = TargetLimitType === TARGET.FACTION;
  if (!isFaction && TargetLimitType !== TARGET.LOCATION) return false;
  const side = isFaction && !isHonest ? 1 : 0;
  const count = (isFaction ? groups.faction : groups.location)[TargetLimit[side]!]?.length ?? 0;
  return COMPARISONS[Compare]?.(count, NumLimit[side] ?? 0) ?? false;
}
