// The first minutes in Firefox, a word in the chat, and a reload: `npm run journey -- firefox`.
import { setTimeout as wait } from 'node:timers/promises';
import { passPrologue, setLevel } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { GuidedPage } from '../GuidedPage';
import { openFirefox } from '../openFirefox';
import type { GamePage } from '../pages/game';
import type { NewcomerPage } from '../pages/newcomer';

/**
 * The callbacks given to `page.evaluate` and `waitForFunction` run in the browser, so this
 * `window` is the page's and not one of the Node process.
 */
declare const window: { game: GamePage; newcomer: NewcomerPage };

const ACCOUNT = ['gast', 'regen'] as const;
const CHAT = 'ChatFullUIModule';
const CHAT_LEVEL = 8;
const GREETING = '各位大侠好';
/** What was gained shortly before the player left is shown over the town when he comes back. */
const GAINS_ARE_SEEN_MS = 4000;

const log: string[] = [];
const server = await LocalServer.open({ files: await bundlePage('newcomer'), log: line => void log.push(line) });
const { page, setDensity, close } = await openFirefox(375, 667);
const hands = new GuidedPage(page, 'firefox');

/**
 * Logs in again after a reload and ends in the town. Only the password is typed here, not the
 * account name. The last two waits belong together: the town has to be shown and the loading
 * screen gone before a step opens another screen.
 */
async function comeBack(): Promise<void> {
  await wait(GAINS_ARE_SEEN_MS);
  await page.reload();
  await hands.type('LoginMainModule.m_bottom.m_inputPwd', ACCOUNT[1]);
  await hands.logIn();
  // A reload throws away the page's script state, so the guides are turned off again on each
  // return.
  await page.evaluate(() => window.game.turnGuidesOff());
  await hands.passLoginGift();
  await hands.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await hands.shown('MainSceneModule');
  await hands.gone('LoadingMainModule');
}
/**
 * Resolves once the chat is on screen and the greeting is among its texts. Both names travel as an
 * argument because the callback is sent to the browser, where this module's constants do not
 * exist.
 */
const heard = () =>
  page.waitForFunction(([chat, text]) => window.game.isShown(chat) && window.newcomer.texts(chat).includes(text), [
    CHAT,
    GREETING,
  ] as const);

const journey: Record<string, () => Promise<void>> = {
  async 'register and enter'() {
    await hands.begin(await server.listen(), ...ACCOUNT);
  },
  async 'the prologue and the first fight'() {
    await hands.walkToScreen('BattleWinModule');
    await hands.picture('fight');
    await hands.walkPast(1);
  },
  async 'a reload, and a word in the chat'() {
    // The first step has registered this account, which is why the player is taken to exist.
    // Prologue and level are changed on the server while the old page is still open; the reload in
    // `comeBack` then logs in with them.
    const player = server.game.players.get(ACCOUNT[0])!;
    passPrologue(player);
    setLevel(player, CHAT_LEVEL);
    await comeBack();
    await page.evaluate(name => window.game.open(name), CHAT);
    await hands.type(`${CHAT}.m_input.m_inputMsg`, GREETING);
    await hands.tap(`${CHAT}.m_input.m_btnSend`);
    await heard();
    await page.screenshot({ path: 'out/journey-firefox-chat.png' });
  },
  async 'another reload'() {
    // The greeting is not typed again here, so it has to outlast the page that sent it.
    await comeBack();
    await page.evaluate(name => window.game.open(name), CHAT);
    await heard();
  },
  async 'a finer screen'() {
    await setDensity(3);
    // The window is 667 CSS pixels high, so at a density of 3 the canvas must reach 3 * 667 = 2001
    // pixels. The canvas may follow the change late, hence a wait and not a single look.
    await page.waitForFunction(() => document.querySelector('canvas')!.height === 3 * 667);
  },
};

try {
  await hands.make(journey, log);
} finally {
  await close();
  await server.close();
}
