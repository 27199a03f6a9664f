import type { FightRecordBaseInfo } from '#src/gen/messages';

/** Who dealt most damage in the player's first team, and that damage's share in percent, as it is shown. */
export function bestHero(
  sides: readonly FightRecordBaseInfo[],
  playerId: string,
): { roleId: number; hurt: number; share: string } | null {
  const heroes = sides.findLast(side => side.playerId === playerId)?.teamRecountDataList[0]?.recountDataList ?? [];
  const [best] = [...heroes].sort((a, b) => b.hurt - a.hurt);
  if (!best) return null;
  const ratio = best.hurt && best.hurt / heroes.reduce((sum, { hurt }) => sum + hurt, 0);
  return { roleId: best.roleCfgId, hurt: best.hurt, share: (ratio * 100).toFixed(Number.isInteger(ratio) ? 0 : 2) };
}
