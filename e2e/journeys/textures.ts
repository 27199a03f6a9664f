// Real compressed textures, drawn in every format that the browser takes. `npm run journey -- textures`
import assert from 'node:assert/strict';
import fs from 'node:fs';
import type { engine } from '#src/engine';
import { packTexture } from '#test/samples/packTexture';
import { checkColours, type Spot } from '../checkColours';
import { launch, openPage } from '../openPage';
import type { TexturesPage } from '../pages/textures';

declare const window: { engine: typeof engine; textures: TexturesPage };

/**
 * Spread into plain arrays of numbers, which can be handed to the page as arguments.
 */
const FILES = ['opaque', 'alpha'].map(name => [...packTexture(fs.readFileSync(`test/fixtures/${name}.basis`))]);
const YELLOW = [240, 220, 80];
/**
 * Half of the yellow and half of a blue of 0, 0, 100: (240 + 0) / 2 = 120, (220 + 0) / 2 = 110 and
 * (80 + 100) / 2 = 90.
 */
const HALF_YELLOW_ON_BLUE = [120, 110, 90];
/** The formats are lossy. */
const TOLERANCE = 12;

/**
 * Two pictures side by side, starting at x = 0 and x = 160, each checked at one point in each
 * quarter. They differ only at the bottom right: the second is half transparent there, at 280,
 * 120, and blue shows through. ETC1 carries no alpha, so that family shows full yellow in both.
 */
const spots = (family: string): Spot[] =>
  [0, 160].flatMap((left): Spot[] => [
    [`${family}, top left`, left + 40, 40, [200, 40, 40]],
    [`${family}, top right`, left + 120, 40, [40, 180, 60]],
    [`${family}, bottom left`, left + 40, 120, [40, 60, 200]],
    [`${family}, bottom right`, left + 120, 120, left && family !== 'etc1' ? HALF_YELLOW_ON_BLUE : YELLOW],
  ]);

const browser = await launch();
try {
  const { page, faults } = await openPage(browser, 'textures');
  // The browser reports wrong WebGL calls as console messages and throws nothing, so they are
  // gathered with the other faults.
  page.on('console', message => void (message.text().includes('GL_INVALID') && faults.push(message.text())));
  await page.waitForFunction('window.textures');
  const draw = async (family: string, onWorker = false) => {
    await page.evaluate(values => window.textures.draw(...values), [FILES, family, onWorker] as Parameters<
      TexturesPage['draw']
    >);
    await checkColours(page, spots(family), TOLERANCE);
  };
  const families = await page.evaluate(() => window.textures.families);
  assert(families.length, 'this browser draws no compressed format');
  for (const family of ['uncompressed', ...families]) await draw(family);
  // The draws so far did not ask for a worker, and none may have been started.
  assert.equal(page.workers().length, 0);

  // Listening begins before the draw, since the worker may start while the draw is still running.
  const started = page.waitForEvent('worker');
  await draw(families[0]!, true);
  const worker = await started;

  // From here to the colour check nothing is drawn anew by the test, so the engine has to bring
  // back the textures by itself.
  await page.evaluate(() => window.engine.painter!.renderer.context.forceContextLoss());
  const frames = await page.evaluate(() => window.engine.frame.count);
  // More than five further frames and a living context: the colours are then read from frames
  // drawn after the loss and not from what was left on the canvas.
  await page.waitForFunction(
    count => window.engine.frame.count > count + 5 && !window.engine.painter!.renderer.gl.isContextLost(),
    frames,
  );
  await checkColours(page, spots(families[0]!), TOLERANCE);

  // The wait for the worker's end is set up before the draw that brings it about; the other way
  // round, the event could be missed.
  await Promise.all([worker.waitForEvent('close'), draw('uncompressed')]);
  assert.deepEqual(faults, []);
  console.log(`  drawn uncompressed, as ${families.join(', ')}, from a worker and after a lost context`);
} finally {
  await browser.close();
}
