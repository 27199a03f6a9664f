// Privilege gifts that a player has bought, for the features that they serve.
import type { Player } from '../core/Player';
import { PlayerState } from '../core/State';

/** When each gift ends, by its `PrivilegeID`. */
export const privilegeGifts = new PlayerState('privilegeGifts', () => ({ until: {} as Record<number, number> }));

export const hasPrivilegeGift = (player: Player, privilegeId: number): boolean =>
  (privilegeGifts.of(player).until[privilegeId] ?? 0) > player.game.clock.now();
