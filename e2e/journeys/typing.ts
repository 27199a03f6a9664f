import assert from 'node:assert/strict';
import type { UiInput } from '#src/uikit';
import { launch, openPage } from '../openPage';

declare const window: { input: UiInput; second: UiInput; account: UiInput; typed: string[]; backedOut: boolean[] };

/** The page's own text field over an input of the game: where it lies, and what typing in it does. */
const browser = await launch();
try {
  const { page, faults } = await openPage(browser, 'typing', { viewport: { width: 375, height: 667 }, hasTouch: true });
  await page.waitForFunction('window.input');
  const text = () => page.evaluate(() => [window.input.text, window.input.focused]);

  await page.mouse.click(150, 115);
  const field = page.locator('body > input');
  assert.deepEqual(await field.boundingBox(), { x: 50, y: 100, width: 200, height: 30 });
  await page.keyboard.type('abcdefgh');
  assert.deepEqual(await text(), ['abcdef', true]);
  await page.evaluate(() => (window.input.text = 'xyz'));
  await page.keyboard.press('Backspace');
  assert.deepEqual(await text(), ['xy', true]);

  await page.keyboard.press('Enter');
  assert.deepEqual(await text(), ['xy', false]);
  await page.mouse.click(150, 115);
  assert.deepEqual(await text(), ['xy', true]);
  await page.mouse.click(300, 500);
  assert.deepEqual(await text(), ['xy', false]);
  assert.equal(await field.isVisible(), false);
  assert.deepEqual(await page.evaluate(() => window.typed), ['a', 'ab', 'abc', 'abcd', 'abcde', 'abcdef', 'xy']);

  await page.mouse.click(150, 115);
  await page.keyboard.press('Tab');
  await page.keyboard.type('pw');
  await page.keyboard.press('Shift+Tab');
  await page.keyboard.type('z');
  assert.deepEqual([await text(), await page.evaluate(() => window.second.text)], [['xyz', true], 'pw']);

  // An input method's spelling may be longer than the field's limit; only the chosen characters count.
  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Input.imeSetComposition', { text: 'jianghu', selectionStart: 7, selectionEnd: 7 });
  assert.deepEqual([await text(), await field.inputValue()], [['xyz', true], 'xyzjianghu']);
  await devtools.send('Input.insertText', { text: '江湖' });
  assert.deepEqual(await text(), ['xyz江湖', true]);
  for (const keys of ['ControlOrMeta+A', 'ControlOrMeta+C', 'End', 'ControlOrMeta+V']) await page.keyboard.press(keys);
  assert.deepEqual(await text(), ['xyz江湖x', true]);
  // Elsewhere the Enter that ends a word comes after it, and is known by its code alone.
  const press = (keyCode: number) => field.dispatchEvent('keydown', { key: 'Enter', keyCode });
  await press(229);
  assert.deepEqual(await text(), ['xyz江湖x', true]);
  await press(13);
  assert.deepEqual(await text(), ['xyz江湖x', false]);

  // Another window takes the focus; then the player goes back.
  await page.mouse.click(150, 115);
  await field.dispatchEvent('blur');
  assert.deepEqual(await text(), ['xyz江湖x', true]);
  await page.evaluate(() => history.back());
  await page.waitForFunction(() => !window.input.focused);
  assert.equal(await page.evaluate(() => window.backedOut.at(-1)), true);

  // A phone opens its keyboard only in the middle of certain events, and without fail for a field that was tapped itself.
  await page.evaluate(() => {
    window.input.text = '';
    addEventListener('mousedown', event => event.preventDefault(), { once: true }); // it is the glass that was tapped
    const { focus } = HTMLElement.prototype;
    HTMLElement.prototype.focus = function () {
      if (['touchend', 'click'].includes(globalThis.event?.type ?? '')) focus.call(this);
    };
  });
  await page.touchscreen.tap(150, 115);
  await page.keyboard.type('!');
  assert.deepEqual(await text(), ['!', true]);
  assert.equal(await page.evaluate(() => document.elementFromPoint(150, 265)!.tagName), 'INPUT');
  await page.evaluate(() => void (HTMLElement.prototype.focus = () => {}));
  await page.touchscreen.tap(150, 265);
  await page.keyboard.type('gast');
  assert.deepEqual([await text(), await page.evaluate(() => window.account.text)], [['!', false], 'gast']);
  assert.deepEqual(faults, []);
  console.log('typing: passed');
} finally {
  await browser.close();
}
