/*
 * Tries the engine in a real browser on four pages, one after another. The first compares sizes
 * and input with fixed numbers, the second compares drawn colours before and after the graphics
 * context is lost, and the last two make the start fail in different ways and read what the player
 * is told. The first two must end without faults.
 */
import assert from 'node:assert/strict';
import type { engine } from '#src/engine';
import { checkColours, type Spot } from '../checkColours';
import { launch, openPage } from '../openPage';

declare const window: { engine: typeof engine; seen: string[]; started: boolean };

/**
 * The background, which also enters the blended colours below. Added to RED it gives 260, 149 and
 * 137, with the first cut to 255; multiplied, 200 × 60 / 255 gives 47.
 */
const GROUND = [60, 80, 90];
const RED = [200, 69, 47];
const DARK = [58, 43, 28];

/** Colours that e2e/pages/drawing.ts must show, by place. */
const COLOURS: Spot[] = [
  ['a picture', 60, 100, RED],
  ['the corner of a sliced one keeps its size', 207, 62, RED],
  ['its middle stretches', 280, 100, DARK],
  ['a tile repeats', 453, 33, RED],
  ['only a part is shown', 670, 100, GROUND],
  ['gray', 60, 280, [106, 106, 106]],
  ['flooded', 280, 280, [255, 255, 255]],
  ['added', 420, 280, [255, 149, 137]],
  ['multiplied', 600, 280, [47, 22, 17]],
  ['round corners', 222, 402, GROUND],
  ['an outline', 223, 460, [60, 20, 10]],
  ['clipped', 130, 640, GROUND],
  ['clipped and turned, inside', 234, 630, RED],
  ['clipped and turned, outside', 325, 600, GROUND],
  ['inside a mask', 480, 650, DARK],
  ['outside a mask', 430, 600, GROUND],
  ['inside an inverted mask', 660, 650, GROUND],
  ['outside an inverted mask', 600, 640, DARK],
  ['a mirrored clip', 70, 820, GROUND],
  ['all lines of a shrunk picture', 460, 820, [127, 127, 127]],
  ['nothing of its neighbour on the page', 435, 820, [157, 167, 172]],
];

/** The engine on a real page: size, fingers, keys, colours, a lost graphics context. Run after a build. */
const browser = await launch();
try {
  const { page, faults } = await openPage(browser, 'host', {
    viewport: { width: 375, height: 812 },
    deviceScaleFactor: 3,
    hasTouch: true,
  });
  await page.waitForFunction('window.started');
  const screen = () =>
    page.evaluate(() => {
      const { width, height } = document.querySelector('canvas')!;
      return { width, height, stage: window.engine.screen.size };
    });

  const tall = await screen();
  // 375 and 812 times the device's ratio of 3 for the canvas; the stage is 750 wide and so has two
  // units for each CSS pixel, 2 × 812 = 1624.
  assert.deepEqual([tall.width, tall.height, tall.stage], [1125, 2436, { width: 750, height: 1624 }]);
  await page.setViewportSize({ width: 1000, height: 1334 });
  await page.waitForFunction('window.engine.screen.size.height === 1334');
  assert.equal((await screen()).height, 3 * 1334); // any other would be stretched, and so blurred
  await page.setViewportSize({ width: 375, height: 667 });
  // The stage is 1334 high before and after this resize, so only the scale tells that it has
  // happened: from 1334 / 1334 = 1 to 667 / 1334 = 0.5.
  await page.waitForFunction('window.engine.screen.scale === 0.5');

  await page.mouse.click(100, 567);
  await page.touchscreen.tap(101, 560);
  await page.keyboard.press('Escape');
  // The stage counts from the bottom left: the tap at 101, 560 gives 101 / 0.5 = 202 and (667 -
  // 560) / 0.5 = 214. Emptying the list here lets the wheel check below wait for its first entry.
  assert.deepEqual(await page.evaluate(() => window.seen.splice(0)), [
    ...['touchstart 0 200 200', 'touchend 0 200 200'],
    ...['touchstart 0 202 214', 'touchend 0 202 214', 'keydown Escape'],
  ]);

  // A sideways swipe on a trackpad would go back in the page's history.
  await page.evaluate(() =>
    addEventListener('wheel', ({ defaultPrevented }) => void window.seen.push(`page may scroll: ${!defaultPrevented}`)),
  );
  await page.mouse.wheel(-300, 0);
  await page.waitForFunction('window.seen.length');
  assert.deepEqual(await page.evaluate(() => window.seen.splice(0)), ['page may scroll: false']);
  assert.deepEqual(faults, []);

  const drawing = await openPage(browser, 'drawing');
  await drawing.page.waitForFunction('window.ready');
  await checkColours(drawing.page, COLOURS);
  await drawing.page.evaluate(() => window.engine.painter!.renderer.context.forceContextLoss());
  const frames = await drawing.page.evaluate(() => window.engine.frame.count);
  // Frames alone would not do, as they may be counted while the context is still lost; it must be
  // back as well.
  await drawing.page.waitForFunction(
    count => window.engine.frame.count > count + 5 && !window.engine.painter!.renderer.gl.isContextLost(),
    frames,
  );
  // The same colours again: whatever was on the graphics card has to be there anew after the loss.
  await checkColours(drawing.page, COLOURS);
  assert.deepEqual(drawing.faults, []);

  const old = await openPage(browser, 'host', { viewport: { width: 375, height: 667 } });
  // Stands for a browser without WebGL. The script runs before the page's own code, but only from
  // the next load on.
  await old.page.addInitScript('HTMLCanvasElement.prototype.getContext = () => null');
  await old.page.reload();
  await old.page.waitForFunction('window.started === false');
  assert.match(await old.page.locator('p').innerText(), /WebGL 2/);

  const broken = await openPage(browser, 'host', { viewport: { width: 375, height: 667 } });
  await broken.page.addInitScript(() => {
    const { getContext } = HTMLCanvasElement.prototype;
    HTMLCanvasElement.prototype.getContext = function (this: HTMLCanvasElement, ...how: [never]) {
      // Only a canvas in the document fails, so a trial on a loose one still succeeds and the
      // error comes later, when the shown canvas asks for its context.
      if (this.isConnected) throw new Error('out of memory');
      return getContext.apply(this, how);
    } as never;
  });
  await broken.page.reload();
  await broken.page.waitForFunction('window.started === false');
  assert.match(await broken.page.locator('p').innerText(), /刷新/);
  // Unlike a browser without WebGL, whose message alone is checked, this failure must also be
  // reported with its cause.
  assert.match(broken.faults.join(), /could not start.*out of memory/);
  console.log('engine in the browser: passed');
} finally {
  await browser.close();
}
