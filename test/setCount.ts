import type { Player } from '#server/core/Player';

/** Leaves the player with exactly this many of an item. */
export function setCount(player: Player, itemId: number, num: number): void {
  player.spend([{ itemId, num: player.count(itemId) }]);
  player.give([{ itemId, num }]);
}
