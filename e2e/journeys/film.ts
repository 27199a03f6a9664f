// A real film from the real server, shown as the game shows films; then real frames in a native decoder's pixel formats.
// `npm run journey -- film`
import assert from 'node:assert/strict';
import fs from 'node:fs';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { checkColours, type Spot } from '../checkColours';
import { launch, newPage } from '../openPage';
import type { FilmPage } from '../pages/film';
import type { GamePage } from '../pages/game';
import { PATIENCE_MS } from '../patience';
import { PlayedPage } from '../PlayedPage';

declare const window: { film: FilmPage; game: GamePage };

const [RED, GREEN, BLUE, YELLOW] = [
  [200, 40, 40],
  [40, 180, 60],
  [40, 60, 200],
  [240, 220, 80],
] as const;
/**
 * Coded video and the conversion from YUV do not give colours back exactly.
 */
const TOLERANCE = 8;
/** The film is red for a second and blue for another, with a yellow band at its top. */
const filmSpots = (ground: readonly number[]): Spot[] => [
  ['the top of the film', 187, 60, [...YELLOW]],
  ['the film', 187, 500, [...ground]],
];
const frameSpots = (format: string): Spot[] => [
  [`${format}, top left`, 90, 160, [...RED]],
  [`${format}, top right`, 290, 160, [...GREEN]],
  [`${format}, bottom left`, 90, 520, [...BLUE]],
  [`${format}, bottom right`, 290, 520, [...YELLOW]],
];
/**
 * 30 by 30 pixels in four quarters, split after 16 columns and 16 rows. Pixel 500 is in column 20,
 * which adds 1, and past 480, which adds 2, so it takes colour 3, YELLOW.
 */
const rgb = Array.from({ length: 900 }, (_, i) => [RED, GREEN, BLUE, YELLOW][+(i % 30 >= 16) + 2 * +(i >= 16 * 30)]!);
/**
 * Spread into plain numbers, which can be handed to the page as an argument.
 */
const fixture = (name: string) => [...fs.readFileSync(`test/fixtures/quarters.${name}`)];
const FRAMES = {
  I420: fixture('i420'),
  NV12: fixture('nv12'),
  NV21: fixture('nv21'),
  RGB: rgb.flat(),
  RGBA: rgb.flatMap(colour => [...colour, 255]),
};

/** Runs in the page, which then holds films back as phones do: only the metadata come before one plays. */
function saveData(): void {
  const { prototype } = HTMLMediaElement;
  const { play } = prototype;
  // The browser's own getter, kept because the new one below still has to ask it.
  const readyState = Object.getOwnPropertyDescriptor(prototype, 'readyState')!.get!;
  const asked = new WeakSet<HTMLMediaElement>();
  const late = ['loadeddata', 'canplay', 'canplaythrough'];
  Object.defineProperty(prototype, 'readyState', {
    get(this: HTMLMediaElement) {
      const state = readyState.call(this) as number;
      // Until `play` is called, a film that is fully loaded reports 1, HAVE_METADATA, in place of
      // 4.
      return asked.has(this) ? state : Math.min(state, this.HAVE_METADATA);
    },
  });
  prototype.play = function () {
    // Noted before the real call, so that no event which follows from it is held back.
    asked.add(this);
    return play.call(this);
  };
  prototype.addEventListener = function (this: HTMLMediaElement, type: string, listener: (event: Event) => void) {
    // Late events are swallowed, not postponed: a listener that waits for `canplay` before it
    // plays the film would wait for ever.
    const tell = (event: Event) => void ((asked.has(this) || !late.includes(type)) && listener(event));
    EventTarget.prototype.addEventListener.call(this, type, tell);
    // The browser's sign that it has stopped loading. It is added after the listener itself, which
    // therefore hears of the metadata first.
    if (type === 'loadedmetadata')
      EventTarget.prototype.addEventListener.call(this, type, () => this.dispatchEvent(new Event('suspend')));
  };
}

const server = await LocalServer.open({ files: await bundlePage('film'), log() {} });
const browser = await launch();
try {
  const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
  const player = new PlayedPage(page);
  const told = (what: string) => page.waitForFunction(event => window.film.told.includes(event), what);
  // Shows the film and returns once it has told of its start, so that its picture can be compared.
  const hold = async () => {
    await page.evaluate(() => window.film.show(true));
    await told('start');
    await player.pass(0.01);
  };
  const address = await server.listen();
  await page.goto(address);
  await player.shown('LoginMainModule');

  await hold();
  const facts = await page.evaluate(() => [
    window.film.video!.width,
    window.film.video!.height,
    window.film.video!.duration,
  ]);
  // Width, height and seconds. The first second is red and the second blue, which is why the seek
  // below goes to 1.5.
  assert.deepEqual(facts, [90, 160, 2]);
  await checkColours(page, filmSpots(RED), TOLERANCE);

  // The frame of a seek arrives a moment later; a paused film must show it too.
  await page.evaluate(() => void (window.film.video!.currentTime = 1.5));
  const until = Date.now() + PATIENCE_MS;
  // Compares again and again until the colours fit. After the deadline the last mismatch is
  // thrown, so the message names the wrong colour.
  const sought = (): Promise<void> =>
    checkColours(page, filmSpots(BLUE), TOLERANCE).catch(error =>
      Date.now() < until ? sought() : Promise.reject(error),
    );
  await sought();
  await page.evaluate(() => window.film.video!.resume());
  await told('end');

  await page.evaluate(() => window.film.show(false));
  await told('end');
  // Exactly one start and one end, in this order, and no film is kept after its end.
  assert.deepEqual(await page.evaluate(() => [window.film.told, window.film.video]), [['start', 'end'], null]);

  const phone = await newPage(browser, { viewport: { width: 375, height: 667 } });
  // Added before the page is opened, so the game's code meets the changed media elements from the
  // beginning. The other page keeps the browser's own.
  await phone.addInitScript(saveData);
  await phone.goto(address);
  await new PlayedPage(phone).shown('LoginMainModule');
  await phone.evaluate(() => window.film.show(false));
  await phone.waitForFunction(() => window.film.told.includes('end'));
  assert.deepEqual(await phone.evaluate(() => [window.film.told, window.game.faults]), [['start', 'end'], []]);
  await phone.close();

  for (const [format, bytes] of Object.entries(FRAMES)) {
    // Set before the film is shown, so that the frame drawn next is already one of these bytes in
    // this format.
    await page.evaluate(values => window.film.decodeAs(...values), [format, bytes] as Parameters<FilmPage['decodeAs']>);
    await hold();
    await checkColours(page, frameSpots(format), TOLERANCE);
  }
  // Asked last, so it covers the film, the seek and all the formats on this page.
  assert.deepEqual([player.broken, await page.evaluate(() => window.game.faults)], [[], []]);
} finally {
  await browser.close();
  await server.close();
}
