/*
 * Drags, taps and clicks cards in a line-up page and compares the seats after each gesture with a
 * list of card numbers. The gestures build on one another: each starts from the line-up that the
 * one before has left, so they cannot be reordered or dropped singly. Coordinates are read from
 * the page once at the start and serve both as targets and as the spots to which cards must glide
 * back. Touches go through a DevTools session, which allows several fingers, while single taps and
 * the mouse use Playwright's own calls.
 */
import assert from 'node:assert/strict';
import { mkdirSync } from 'node:fs';
import type { LineupPage } from '../pages/lineup';
import { launch, openPage } from '../openPage';

declare const window: { lineup: LineupPage };
type Place = { x: number; y: number };

const OUT = 'out/lineup';
/**
 * Seven seats, where -1 marks an empty one; other numbers are cards.
 */
const NOBODY = [-1, -1, -1, -1, -1, -1, -1];

/** A line-up edited on a phone, with one finger and with two, and with a mouse. Run after a build; leaves pictures. */
const browser = await launch();
try {
  mkdirSync(OUT, { recursive: true });
  const { page, faults } = await openPage(browser, 'lineup', {
    viewport: { width: 375, height: 667 },
    deviceScaleFactor: 2,
    hasTouch: true,
  });
  // A timeout alone would not tell why the page did not start, so its collected faults become the
  // message.
  await page.waitForFunction(() => window.lineup).catch(() => assert.fail(faults.join('\n')));
  const places = await page.evaluate(() => window.lineup.places());
  const [one, two, three, four, five, six] = places as [Place, Place, Place, Place, Place, Place];
  const list = await page.evaluate(() => window.lineup.head(8));
  const outside = { x: 340, y: 60 };
  const shown = () => page.evaluate(() => window.lineup.shown());
  const carrying = () => page.waitForFunction(() => window.lineup.isCarrying());
  const picture = (name: string) => page.screenshot({ path: `${OUT}/${name}.png` });

  const cdp = await page.context().newCDPSession(page);
  // The list names the fingers that are down after the event, and a finger's id is its position in
  // the list. The first finger therefore has to stay first for its touch to go on, and an empty
  // list lets all of them go.
  const touch = (type: 'touchStart' | 'touchMove' | 'touchEnd', ...fingers: Place[]) =>
    cdp.send('Input.dispatchTouchEvent', { type, touchPoints: fingers.map(({ x, y }, id) => ({ x, y, id })) });
  const between = (a: Place, b: Place): Place => ({ x: (a.x + b.x) / 2, y: (a.y + b.y) / 2 });
  // One whole drag with a finger. The move waits until the page reports a carried card, and the
  // picture is taken before the finger lifts, so it shows the card in the air.
  async function carry(from: Place, to: Place, name = ''): Promise<void> {
    await touch('touchStart', from);
    await carrying();
    await touch('touchMove', between(from, to));
    await touch('touchMove', to);
    if (name) await picture(name);
    await touch('touchEnd');
  }

  assert.deepEqual(await shown(), [0, 1, 2, -1, -1, -1, -1]);
  // Dropping on a taken seat swaps: cards 0 and 1 trade the seats 0 and 1, and 0, 1, 2 becomes 1,
  // 0, 2.
  await carry(one, two, 'swap');
  assert.deepEqual(await shown(), [1, 0, 2, -1, -1, -1, -1]);
  // Dropping on an empty seat moves: card 2 leaves seat 2 for seat 5.
  await carry(three, six, 'move');
  assert.deepEqual(await shown(), [1, 0, -1, -1, -1, 2, -1]);
  await carry(one, outside, 'outside');
  assert.deepEqual(await shown(), [1, 0, -1, -1, -1, 2, -1]);
  // The card dropped outside glides home. The next touch aims at that spot, so it waits until the
  // card is within 0.1 px of it.
  await page.waitForFunction(
    ([x, y]) => Math.hypot(window.lineup.places()[0]!.x - x!, window.lineup.places()[0]!.y - y!) < 0.1,
    [one.x, one.y],
  );

  // A second finger holds another card meanwhile, and is let go first.
  await touch('touchStart', one);
  await carrying();
  await touch('touchStart', one, two);
  await page.waitForTimeout(300);
  // The fingers are told apart by order: the first takes card 1 towards seat 3, the second moves
  // from seat 1 to seat 4.
  await touch('touchMove', four, five);
  await picture('two-fingers');
  await touch('touchMove', four); // a finger that is not named has been let go
  assert.deepEqual(await shown(), [1, 0, -1, -1, -1, 2, -1]);
  // Only now does the first finger lift, and card 1 lands on seat 3. Card 0 is still on seat 1, so
  // the second finger has moved nothing.
  await touch('touchEnd');
  assert.deepEqual(await shown(), [-1, 0, -1, 1, -1, 2, -1]);

  // A card dropped on the list leaves the line-up, here card 0 from seat 1.
  await carry(two, list, 'back');
  assert.deepEqual(await shown(), [-1, -1, -1, 1, -1, 2, -1]);
  const head = await page.evaluate(() => window.lineup.head(0));
  // A tap in the list seats card 0 on the free seat 0, and a tap on seat 3 sends card 1 away.
  await page.touchscreen.tap(head.x, head.y);
  await page.touchscreen.tap(four.x, four.y);
  assert.deepEqual(await shown(), [0, -1, -1, -1, -1, 2, -1]);

  await page.mouse.move(one.x, one.y);
  await page.mouse.down();
  await carrying();
  // The mouse swaps as the finger did: cards 0 and 2 trade the seats 0 and 5. The move is split
  // into five steps, so the page sees the pointer on its way.
  await page.mouse.move(six.x, six.y, { steps: 5 });
  await page.mouse.up();
  assert.deepEqual(await shown(), [2, -1, -1, -1, -1, 0, -1]);
  // The swapped cards are still on their way to their places.
  await page.waitForFunction(
    goals =>
      goals.every(
        ([i, x, y]) => Math.hypot(window.lineup.places()[i!]!.x - x!, window.lineup.places()[i!]!.y - y!) < 0.1,
      ),
    [
      [0, one.x, one.y],
      [5, six.x, six.y],
    ],
  );
  for (const place of [one, six]) await page.mouse.click(place.x, place.y);
  assert.deepEqual(await shown(), NOBODY);
  assert.deepEqual(faults, []);
  console.log(`lineup: passed; pictures in ${OUT}`);
} finally {
  await browser.close();
}
