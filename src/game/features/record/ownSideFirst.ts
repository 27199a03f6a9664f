import { muser } from '#src/game/player/UserData';

/** A copy of a fight's sides, the player's first. A replay reads the challenger from the first entry of the fight's own list. */
export function ownSideFirst<Side extends { playerId: string }>(sides: readonly Side[]): Side[] {
  const list = [...sides];
  const own = list.findLastIndex(({ playerId }) => playerId === muser.myData.attrInfo.playerId);
  if (own > 0) [list[0], list[own]] = [list[own]!, list[0]!];
  return list;
}
