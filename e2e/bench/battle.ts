import type { Browser } from 'playwright-core';
import type { FightSC } from '#src/gen/messages';
import { showcaseFight } from '#test/fights/battleScenes';
import type { BattleFrame } from '../pages/benchBattle';
import { inTown, SMALL_WINDOW } from './inTown';
import type { Row } from './Row';

declare const window: { measureBattle(fight: FightSC): Promise<BattleFrame> };

/** Four hits on three cards, with a cut-in and a full-screen attack. */
const ULTIMATE = 10601;

/** A frame of fourteen cards during an ultimate. */
export function measure(browser: Browser): Promise<Row[]> {
  return inTown(browser, 'benchBattle', 'veteran', async ({ page }) => {
    await page.setViewportSize(SMALL_WINDOW);
    const { ms, draws } = await page.evaluate(fight => window.measureBattle(fight), showcaseFight(ULTIMATE));
    return [
      { name: 'battle, 14 cards during an ultimate: a frame', value: ms, unit: 'ms', limit: 2 },
      { name: 'battle, 14 cards during an ultimate: draw calls', value: draws, unit: 'calls', limit: 30 },
    ];
  });
}
