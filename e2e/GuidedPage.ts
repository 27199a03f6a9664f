import assert from 'node:assert/strict';
import type { Page, Request } from 'playwright-core';
import type { GamePage } from './pages/game';
import type { MouseAct, NewcomerPage } from './pages/newcomer';
import { PlayedPage } from './PlayedPage';

declare const window: { game: GamePage; newcomer: NewcomerPage };

/** Plays a page that runs e2e/pages/newcomer.ts: the page decides, and taps with this mouse. */
export class GuidedPage extends PlayedPage {
  private loading = new Set<Request>();

  constructor(
    page: Page,
    /** Of its pictures. */
    private name: string,
  ) {
    super(page);
    page.on('request', request => void (request.url().includes('/video/') || this.loading.add(request)));
    page.on('requestfinished', request => void this.loading.delete(request));
    page.on('requestfailed', request => void this.loading.delete(request));
  }

  /** From the login screen to the prologue. */
  async begin(address: string, account: string, password: string): Promise<void> {
    await this.page.exposeFunction('act', (acts: MouseAct[]) => this.act(acts));
    await this.page.goto(address);
    await this.register(account, password);
    await this.logIn();
    await this.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await this.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await this.shown('FirstCartoonModule');
    await this.page.evaluate(() => window.newcomer.begin());
  }

  walkToScreen(screen: string): Promise<void> {
    return this.page.evaluate(name => window.newcomer.walkToScreen(name), screen);
  }
  walkPast(node: number): Promise<void> {
    return this.page.evaluate(id => window.newcomer.walkPast(id), node);
  }

  async picture(name: string): Promise<void> {
    await this.page.evaluate(() => window.newcomer.draw());
    await this.page.screenshot({ path: `out/journey-${this.name}-${name}.png` });
  }

  /** Takes one step after the other, each of which must leave no fault behind. */
  async make(journey: Record<string, () => Promise<void>>, log: readonly string[]): Promise<void> {
    for (const [name, walk] of Object.entries(journey)) {
      const start = performance.now();
      await walk().catch(async (error: Error) => {
        await this.picture('failed');
        const told = await this.page.evaluate(() => [...window.game.wanted.slice(-10), ...window.game.faults]);
        throw new Error([`${name}: ${error.message}`, ...told].join('\n'));
      });
      const faults = await this.page.evaluate(() => window.game.faults);
      const unasked = faults.filter(fault => !/Socket (closed|error)/.test(fault)); // the journeys cut the line
      assert.deepEqual([...this.broken, ...unasked, ...log], [], name);
      console.log(`ok ${name} ${Math.round(performance.now() - start)} ms`);
    }
  }

  private async act(acts: readonly MouseAct[]): Promise<void> {
    const { mouse } = this.page;
    for (const act of acts) {
      if (act.kind === 'up') await mouse.up();
      else if (act.kind === 'click') await mouse.click(act.x, act.y);
      else await mouse.move(act.x, act.y);
      if (act.kind === 'down') await mouse.down();
    }
    do await new Promise(done => setTimeout(done, 15));
    while (this.loading.size);
  }
}
