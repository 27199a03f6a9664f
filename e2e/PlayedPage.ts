import type { Page } from 'playwright-core';
import type { GamePage } from './pages/game';
import { PATIENCE_MS } from './patience';

declare const window: { game?: GamePage };

/** Taps and reads a page that runs e2e/pages/game.ts. */
export class PlayedPage {
  /** Errors that nobody caught. */
  readonly broken: string[] = [];

  constructor(readonly page: Page) {
    page.on('pageerror', error => void this.broken.push(String(error.stack)));
  }

  shown(screen: string): Promise<unknown> {
    return this.page.waitForFunction(name => window.game?.isShown(name), screen);
  }
  gone(screen: string): Promise<unknown> {
    return this.page.waitForFunction(name => !window.game!.isShown(name), screen);
  }

  /** The middle of a member of a screen, in pixels of the page. */
  async where(path: string): Promise<[x: number, y: number]> {
    await this.shown(path.split('.')[0]!);
    return this.page.evaluate(p => window.game!.where(p)!, path);
  }
  async tap(path: string): Promise<void> {
    const spot = await this.page.waitForFunction(p => window.game?.spot(p), path);
    await this.page.mouse.click(...(await spot.jsonValue())!);
  }
  /** At a place of the page, as soon as a tap there reaches this screen. */
  async tapAt(screen: string, x: number, y: number): Promise<void> {
    await this.reaches(screen, x, y);
    await this.page.mouse.click(x, y);
  }
  reaches(screen: string, x: number, y: number): Promise<unknown> {
    return this.page.waitForFunction(([name, ...at]) => window.game?.takesTap(name, ...at), [screen, x, y] as const);
  }
  /** Then leaves the field without Enter, which would already send the form. */
  async type(path: string, text: string): Promise<void> {
    await this.tap(path);
    await this.page.keyboard.type(text);
    await this.page.evaluate(() => (document.activeElement as HTMLElement).blur());
  }

  async register(account: string, password: string): Promise<void> {
    await this.tap('LoginMainModule.m_bottom.m_btnReg');
    await this.type('RegisterModule.m_inputAccount', account);
    await this.type('RegisterModule.m_inputPwd', password);
    await this.type('RegisterModule.m_inputPwd1', password);
    await this.tap('RegisterModule.m_btnReg');
    await this.gone('RegisterModule');
  }

  /** Also dismisses the announcements. */
  async logIn(): Promise<void> {
    await this.tap('LoginMainModule.m_bottom.m_btnLogin');
    await this.shown('NoticeMainModule');
    await this.closePanel('NoticeMainModule');
  }

  /** By a tap beside it, or another way. It ignores taps just after it opens, which on a busy machine takes its time. */
  async closePanel(screen: string, way = () => this.page.mouse.click(187, 10)): Promise<void> {
    const isGone = () => this.page.evaluate(name => !window.game!.isShown(name), screen);
    for (const end = Date.now() + PATIENCE_MS; !(await isGone()) && Date.now() < end;) {
      await this.page.waitForTimeout(400);
      await way();
      await this.pass(0.6); // it fades, and takes touches while it does
    }
    await this.gone(screen);
  }

  /** Lets game time pass, in several frames however slow the machine is. */
  pass(seconds: number): Promise<void> {
    return this.page.evaluate(time => window.game!.pass(time), seconds);
  }

  async passLoginGift(): Promise<void> {
    await this.page.evaluate(() => window.game!.passLoginGift());
  }

  /** Takes the first of the recommended servers. */
  async chooseServer(): Promise<void> {
    await this.tap('LoginEnterModule.m_bottom.m_selServer');
    const [x, y] = await this.where('ChooseServerModule.m_listAdvice');
    await this.tapAt('ChooseServerModule', x, y - 20);
    await this.gone('ChooseServerModule');
  }
}
