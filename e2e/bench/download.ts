/*
 * Adds up what a browser loads on its way to the login screen, to the town and to the gift over
 * it. `visit` owns a server and a page, notes each request, and gives its `walk` a function that
 * waits for silence and returns the list so far. `measure` walks twice, through the built page and
 * through a playable bundle, and joins the code of the first with the assets of the second.
 * `filesBeforeBar` stands apart: it holds files back instead of counting their bytes.
 */
import type { Browser, Page } from 'playwright-core';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { newPage } from '../openPage';
import type { GamePage } from '../pages/game';
import { PlayedPage } from '../PlayedPage';
import type { Row } from './Row';

declare const window: { game: GamePage };

const KB = 1000;
const MB = 1000 * KB;
const PHONE = { viewport: { width: 375, height: 667 } };
const TOWN = 'MainSceneModule';
const LOGIN_GIFT = 'ActivityLoginModule';

interface Sent {
  file: string;
  /** As they went over the connection: compressed, with the headers. */
  bytes: number;
}

const sum = (files: Sent[]): number => files.reduce((total, { bytes }) => total + bytes, 0);
const isAsset = ({ file }: Sent): boolean => file.startsWith('/assets/');

/** What the server of `npm start` sends to a browser with an empty cache. */
export async function measure(browser: Browser): Promise<Row[]> {
  const login = await visit(browser, 'dist', async (page, sent) => {
    await page.waitForSelector('#nodeLoading.gone', { state: 'attached' });
    return sent();
  });
  // The built page cannot be played from outside. This one loads the same assets; its own code is not counted.
  const [town, gift] = await visit(browser, await bundlePage('game'), async (page, sent) => {
    await enterTown(page);
    // The list keeps growing within a visit, so the second one, with the gift, contains everything
    // in this one.
    const uncovered = await sent();
    await page.evaluate(name => window.game.open(name), LOGIN_GIFT);
    await page.waitForFunction(name => window.game.isShown(name), LOGIN_GIFT);
    return [uncovered, await sent()] as const;
  });
  const code = login.filter(file => !isAsset(file));
  // Takes the code from the built page and only the assets from the bundle: with 1 MB of code and
  // 5 MB of assets, the row says 6 MB, whatever the bundle's own code weighs.
  const withCode = (files: Sent[]) => [...code, ...files.filter(isAsset)];
  const megabytes = (name: string, files: Sent[], limit: number): Row => ({
    name,
    value: sum(files) / MB,
    unit: 'MB',
    limit,
    detail: largest(files),
  });
  // The list is in the order of asking, so the scripts before the first framework file are the
  // ones that the page needs to get going.
  const framework = login.findIndex(({ file }) => /code\/framework/i.test(file));
  const bootCode = login.slice(0, framework).filter(({ file }) => file.endsWith('.js'));
  // The navigation is the first request of a visit, so `login[0]` is the page itself.
  return [
    { name: 'files that the boot bar waits for', value: await filesBeforeBar(browser), unit: '', limit: 0 },
    { name: 'sent: the page itself', value: login[0]!.bytes / KB, unit: 'KB', limit: 40 },
    { name: 'sent: boot code', value: sum(bootCode) / KB, unit: 'KB', limit: 154 },
    megabytes('sent up to the login screen', login, 3.5),
    megabytes('sent up to the town', withCode(town), 7),
    megabytes('sent up to the town, with the login gift over it', withCode(gift), 8),
  ];
}

/**
 * Returns only when the town is shown. The caller asks for the files right after, so leaving
 * earlier could miss some of the town's.
 */
async function enterTown(page: Page): Promise<void> {
  const player = new PlayedPage(page);
  await player.register('gast', 'regen');
  await player.logIn();
  await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  await player.passLoginGift();
  await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await player.shown(TOWN);
}

/** `sent` gives all files in the order in which they were asked for, once nothing loads any more. */
async function visit<T>(
  browser: Browser,
  files: string,
  walk: (page: Page, sent: () => Promise<Sent[]>) => Promise<T>,
): Promise<T> {
  const server = await LocalServer.open({ files, log: () => {} });
  // The player exists before the page loads, under the name that `enterTown` registers.
  passPrologue(server.game.createPlayer('gast'));
  const page = await newPage(browser, PHONE);
  try {
    const requests: Promise<Sent>[] = [];
    page.on('request', request => {
      const file = new URL(request.url()).pathname;
      const sizes = request.sizes().then(sent => sent.responseHeadersSize + sent.responseBodySize);
      // The promise is pushed when the request starts, which keeps the order of asking even if a
      // later file arrives first. A request without sizes counts as 0 bytes, so that it doesn't
      // make the whole count reject.
      requests.push(sizes.catch(() => 0).then(bytes => ({ file, bytes })));
    });
    await page.goto(await server.listen());
    return await walk(page, async () => {
      let seen: number;
      do {
        // Goes round until no request has joined: if 40 are seen and 43 are there after the
        // frames, it waits again, and ends when 43 stay 43.
        seen = requests.length;
        await Promise.all(requests);
        await passFrames(page); // a file that arrives may ask for more in the frames after it
      } while (seen < requests.length);
      return Promise.all(requests);
    });
  } finally {
    await page.context().close();
    await server.close();
  }
}

const passFrames = (page: Page) =>
  page.evaluate(async () => {
    for (let i = 0; i < 20; i++) await new Promise(requestAnimationFrame);
  });

/** Answers nothing but the page itself, and counts what it asked for if the bar is not painted then. */
async function filesBeforeBar(browser: Browser): Promise<number> {
  const server = await LocalServer.open({ log: () => {} });
  const page = await newPage(browser, PHONE);
  let held = 0;
  try {
    // Whatever isn't a navigation is neither answered nor aborted. It stays pending, as a file
    // would that takes forever to arrive.
    await page.route('**', route => (route.request().isNavigationRequest() ? route.continue() : void held++));
    // Waiting for the load event, as is the default, could take until the timeout, since held
    // files may keep it from coming.
    await page.goto(await server.listen(), { waitUntil: 'commit' });
    await page.locator('#nodeLoading').waitFor();
    await page.waitForFunction(() => performance.getEntriesByName('first-paint').length);
    // Files may be held by now, but the bar was painted without them, so none of them counts.
    return 0;
  } catch {
    // A wait that runs out of time ends here: the paint didn't come while these files were held.
    return held;
  } finally {
    await page.context().close();
    await server.close();
  }
}

function largest(files: Sent[]): string {
  // Sorts a copy, as the caller's list must stay in the order of the requests.
  const sorted = [...files].sort((a, b) => b.bytes - a.bytes).slice(0, 12);
  return sorted.map(({ file, bytes }) => `${Math.round(bytes / KB)} KB ${file}`).join('\n');
}
