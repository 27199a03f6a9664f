import type { Row } from '#src/game/config/GameCfg';
import type { BagStack } from '#src/game/features/bag/BagConst';

/** That many stacks of the given items, mixed, for a bag's grid. */
export const madeUpStacks = (items: readonly Row<'item'>[], count: number): BagStack[] =>
  Array.from({ length: count }, (_, i) => {
    const cfg = items[(i * 7) % items.length]!;
    const { ItemID: itemId, ItemType: type, ItemQuality } = cfg;
    return { uuid: String(i), itemId, type, num: i * 37 + 1, privile: 0, extData: {}, cfg, ItemQuality };
  });
