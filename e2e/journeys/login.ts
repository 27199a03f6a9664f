// From the login screen into the game, in a real browser with a real server, and back again after everything that can
// happen to the line. `npm run journey -- login`
import assert from 'node:assert/strict';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { launch, newPage } from '../openPage';
import { PlayedPage } from '../PlayedPage';
import type { GamePage } from '../pages/game';

declare const window: { game?: GamePage };

const FIRST_SCREEN = 'FirstCartoonModule';
const said: string[] = [];
const server = await LocalServer.open({ files: await bundlePage('game'), log: text => void said.push(text) });
const address = await server.listen();
const browser = await launch();
const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
const player = new PlayedPage(page);
const { broken } = player;

/**
 * Switches on the running server that hold back its answers. The steps share one server, so a step
 * that sets them clears them before it expects to enter again.
 */
const { trouble } = server.game;
/** Waits for the first screen of a new session. */
async function entered(): Promise<void> {
  await page.waitForFunction(name => window.game!.wanted.includes(name) && window.game!.isShown(name), FIRST_SCREEN);
  // The first screen may still be up from the session before, so being shown proves nothing by
  // itself. Emptying the list of wanted screens makes the next call wait until the screen is asked
  // for anew.
  await page.evaluate(() => void (window.game!.wanted.length = 0));
}
const hide = (hidden: boolean) =>
  page.evaluate(value => {
    // The property is laid over the browser's own on this document and stays configurable, since a
    // second call has to redefine it. The browser sends no event for such a change, so one is
    // dispatched by hand.
    Object.defineProperty(document, 'hidden', { value, configurable: true });
    document.dispatchEvent(new Event('visibilitychange'));
  }, hidden);
/**
 * The steps run in this order on one page, each from the screen where the last one ended.
 */
const journey: Record<string, () => Promise<void>> = {
  async 'register, log in, choose a server, enter'() {
    await player.register('gast', 'regen');
    await player.logIn();
    await player.chooseServer();
    await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await entered();
    assert.equal(server.game.players.has('gast'), true);
  },
  async 'the line breaks, three times in a row'() {
    // The cuts are 50 ms apart and only one entry is awaited after them, so a later cut may hit an
    // attempt to reconnect that is still under way.
    for (let i = 0; i < 3; i++) {
      server.game.cut();
      await page.waitForTimeout(50);
    }
    await entered();
  },
  async 'the server closes the line'() {
    server.game.drop();
    await entered();
  },
  async 'the line breaks among the first replies'() {
    // With this reply held back, the loading screen can be caught while it is up. Silence is
    // lifted before the cut, or the next attempt would hang in the same place.
    trouble.silent.add(513);
    server.game.drop();
    await page.waitForFunction(() => window.game!.isShown('LoadingMainModule'));
    trouble.silent.clear();
    server.game.cut();
    await entered();
  },
  async 'lost in the background'() {
    await hide(true);
    server.game.drop();
    // The line is lost while the page counts as hidden, and entering is awaited only once it is
    // visible again.
    await page.waitForTimeout(200);
    await hide(false);
    await entered();
  },
  async 'a heartbeat without an answer, and a server that is gone'() {
    trouble.silent.add(336);
    trouble.deaf = true;
    // The first stretch of time brings up the reconnect notice, the second the alert. The server
    // hears again before the button is tapped, so the attempt that follows can succeed.
    await player.pass(21);
    await player.shown('ReconnectTipModule');
    await player.pass(16);
    trouble.deaf = false;
    trouble.silent.clear();
    await player.tap('AlertModule.m_btnYes');
    await entered();
  },
  async kicked() {
    // Unlike a lost line, this ends on the login screen, where the next step begins.
    server.game.kick('打烊了');
    await player.tap('AlertModule.m_btnYes');
    await player.shown('LoginMainModule');
  },
  async 'a server that never answers'() {
    await page.fill('form [name=current-password]', 'regen'); // as password managers do
    await player.logIn();
    trouble.deaf = true;
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await player.shown('LoadingMainModule');
    // The loading screen has to give up without any answer. The server is made to listen only
    // afterwards, so the entry at the end comes from the second login.
    await page.waitForFunction(() => !window.game!.isShown('LoadingMainModule'));
    trouble.deaf = false;
    await player.tap('AlertModule.m_btnYes'); // which says why
    await player.logIn();
    await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
    await entered();
  },
};

try {
  await page.goto(address);
  for (const [name, walk] of Object.entries(journey)) {
    const start = performance.now();
    // A failure keeps a picture of the page and adds the step's name, the screens wanted since the
    // last entry and the page's faults to the message. `window.game` may be absent if the page has
    // not started.
    await walk().catch(async (error: Error) => {
      await page.screenshot({ path: 'out/login-failed.png' });
      throw new Error(
        `${name}: ${error.message}\n${await page.evaluate(() => window.game?.wanted.join(', '))}\n${broken.join('\n')}`,
      );
    });
    console.log(`ok ${name} ${Math.round(performance.now() - start)} ms`);
  }
  assert.deepEqual(broken, []);
  console.log('login: passed');
} finally {
  await browser.close();
  await server.close();
}
