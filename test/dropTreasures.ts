import { refreshPower } from '#server/base/heroes';
import type { Player } from '#server/core/Player';
import { treasures } from '#server/features/treasure/collection';

/** For a play that counts on exact attributes or income: a veteran's treasures add percentages to both. */
export function dropTreasures(player: Player): void {
  Object.assign(treasures.of(player), { active: [], talentId: 0 });
  refreshPower(player);
}
