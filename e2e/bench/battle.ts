import type { Browser } from 'playwright-core';
import { LocalServer } from '#server/core/LocalServer';
import type { FightSC } from '#src/gen/messages';
import { showcaseFight } from '#test/battleScenes';
import { bundlePage } from '../bundlePage';
import type { BattleFrame } from '../pages/benchBattle';
import { PlayedPage } from '../PlayedPage';
import type { Row } from './Row';

declare const window: { measureBattle(fight: FightSC): Promise<BattleFrame> };

/** Four hits on three cards, with a cut-in and a full-screen attack. */
const ULTIMATE = 10601;

/** A frame of fourteen cards during an ultimate. */
export async function measure(browser: Browser): Promise<Row[]> {
  const server = await LocalServer.open({ files: await bundlePage('benchBattle'), log: () => {} });
  server.game.startAs = 'veteran';
  const address = await server.listen();
  const context = await browser.newContext({ viewport: { width: 375, height: 667 } });
  try {
    const page = await context.newPage();
    const player = new PlayedPage(page);
    await page.goto(address);
    await player.shown('LoginMainModule');
    await player.register('gast', 'regen');
    await player.logIn();
    await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await player.shown('MainSceneModule');
    await page.setViewportSize({ width: 75, height: 133 });
    const { ms, draws } = await page.evaluate(fight => window.measureBattle(fight), showcaseFight(ULTIMATE));
    return [
      { name: 'battle, 14 cards during an ultimate: a frame', value: ms, unit: 'ms', limit: 2 },
      { name: 'battle, 14 cards during an ultimate: draw calls', value: draws, unit: 'calls', limit: 30 },
    ];
  } finally {
    await context.close();
    await server.close();
  }
}
