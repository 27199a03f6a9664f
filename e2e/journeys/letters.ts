// Letters that the game's own fonts lack, in what players write: `npm run journey -- letters`.
import assert from 'node:assert/strict';
import { passPrologue, setLevel } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { launch, newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import { PlayedPage } from '../PlayedPage';

declare const window: { game?: GamePage };

/**
 * The emoji takes two UTF-16 units, so the string has nine positions, 0 to 8, for eight letters.
 * The emoji starts at 7, and 8 is its second half.
 */
const LETTERS = '喆玥龍あéЖ가😀';
/** The second half of the emoji has no letter of its own. */
const PLACES = [0, 1, 2, 3, 4, 5, 6, 7];
const CHAT_LEVEL = 8;
/**
 * The screen to open, and the path of the input field on it.
 */
const FIELDS = {
  EditNicknameModule: 'EditNicknameModule.m_imputName',
  ChatFullUIModule: 'ChatFullUIModule.m_input.m_inputMsg',
  EditSignModule: 'EditSignModule.m_imputSign',
};

const server = await LocalServer.open({ files: await bundlePage('game'), log: () => {} });
/**
 * The character is prepared on the server before the page logs in under the same name. It is past
 * the prologue, so the login below can expect the town, and its level is set before the chat is
 * opened.
 */
const author = server.game.createPlayer('gast');
passPrologue(author);
setLevel(author, CHAT_LEVEL);
const browser = await launch();
try {
  const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
  const player = new PlayedPage(page);
  await page.goto(await server.listen());
  await page.waitForFunction('window.game');
  await player.passLoginGift();
  await page.evaluate(() => window.game!.turnGuidesOff());
  await player.register('gast', 'regen');
  await player.logIn();
  await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await player.shown('MainSceneModule');
  await player.gone('LoadingMainModule');

  for (const [screen, field] of Object.entries(FIELDS)) {
    await page.evaluate(name => window.game!.open(name), screen);
    await player.shown(screen);
    await player.pass(0.5); // it slides in
    await player.tap(field);
    await page.keyboard.type(LETTERS);
    // Typing goes to the page element that has the focus. Taking the focus away ends the editing
    // before the field's letters are examined.
    await page.evaluate(() => (document.activeElement as HTMLElement).blur());
    // `inked` has to give exactly the positions 0 to 7. A letter without ink would be missing from
    // the list, and the message names the screen where that happened.
    assert.deepEqual(await page.evaluate(path => window.game!.inked(path), field), PLACES, screen);
  }
  // Faults that the page met on the way fail the run even when the letters were right.
  assert.deepEqual(player.broken, []);
  console.log('letters: passed');
} finally {
  await browser.close();
  await server.close();
}
