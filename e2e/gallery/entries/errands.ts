/*
 * Pictures the errand board by writing a player's errand record on the server before the screen is
 * opened.
 */
import { setLevel, setRoadNode } from '#server/base/character';
import type { Player } from '#server/core/Player';
import { errands } from '#server/features/errands';
import { picture } from '../GalleryEntry';

const BOARD = 'WorldResourceInstanceModule';

function withRare(player: Player): void {
  // The type is the distance from 50002, so the four errands get types 0, 0, 1 and 0.
  const pending = [50002, 50002, 50003, 50002].map(affairId => ({ affairId, affairType: affairId - 50002 }));
  errands.of(player).types[1] = { pending, bought: 1 };
}
function allDone(player: Player): void {
  setRoadNode(player, 15);
  setLevel(player, 15);
  // An empty list with three bought leaves nothing pending.
  errands.of(player).types[1] = { pending: [], bought: 3 };
}

export const entries = [
  picture(BOARD, { arrange: withRare }),
  picture(`${BOARD} done`, { as: 'newcomer', arrange: allDone, tall: true }),
  picture(`${BOARD} help`, { steps: [BOARD, `${BOARD}.m_helperBtn`] }),
  picture(`${BOARD} fast pass`, { arrange: withRare, steps: [BOARD, '托人代办'], wait: 2 }),
];
