// What buildings earn once a treasure has set them going. Worked out from the clock when asked.
import type { BuildEarnInfo, BuildEarnProfiInfo } from '#src/gen/fields';
import { HOUR, MINUTE } from '../../core/calendar';
import type { Goods } from '../../core/goods';
import type { Player } from '../../core/Player';
import { PlayerState } from '../../core/State';
import { tables } from '../../core/Tables';
import { isTreasureActive } from '../treasure/collection';

const LIMIT_MINUTES = 12 * 60;

/** By profit: since when it has been running. */
export const earnings = new PlayerState('worldEarnings', () => ({ since: {} as Record<number, number> }));

/** Starts the clock of newly activated earnings. */
export function profitsOf(player: Player, buildId: number): BuildEarnProfiInfo[] {
  const building = tables.find('treasure_bulid', 'BuildID', buildId);
  const now = player.game.clock.now();
  return (building ? [building.profit1, building.profit2, building.profit3] : []).flatMap(profitId => {
    const row = tables.find('treasure_entry_profit', 'ProfitID', profitId);
    if (!row || !isTreasureActive(player, row.ActiviteTreasureID)) return [];
    const helpers = [row.TreasureID1, row.TreasureID2].filter(id => isTreasureActive(player, id));
    const speed = row.ProfitSpeed + row.AddSpeed * helpers.length;
    const runTime = Math.min(now - (earnings.of(player).since[profitId] ??= now), LIMIT_MINUTES * MINUTE);
    return {
      profitId,
      itemId: row.ProfitType,
      itemNum: Math.floor((speed * runTime) / HOUR),
      speed,
      limit: LIMIT_MINUTES,
      runTime,
    };
  });
}

export const earnInfos = (player: Player, buildIds: readonly number[]): BuildEarnInfo[] =>
  buildIds.map(buildId => ({ buildId, infos: profitsOf(player, buildId) })).filter(({ infos }) => infos.length);

/** Empties the stocks. The time towards the next item is kept. */
export function takeStocks(player: Player, profits: readonly BuildEarnProfiInfo[]): Goods[] {
  return profits
    .filter(({ itemNum }) => itemNum)
    .map(({ profitId, itemId, itemNum, speed, runTime }) => {
      earnings.of(player).since[profitId] = player.game.clock.now() - Math.floor(runTime - (itemNum * HOUR) / speed);
      return { itemId, num: itemNum };
    });
}
