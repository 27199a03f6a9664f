import type { Browser, Page } from 'playwright-core';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '../../server/core/network/LocalServer';
import { bundlePage } from '../bundlePage';
import { PlayedPage } from '../PlayedPage';
import type { Row } from './Row';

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
  const login = await visit(browser, 'dist', page => page.waitForSelector('#nodeLoading.gone', { state: 'attached' }));
  // The built page cannot be played from outside. This one loads the same assets; its own code is not counted.
  const files = await bundlePage('game');
  const code = login.filter(sent => !isAsset(sent));
  const upTo = async (screen: string) => [
    ...code,
    ...(await visit(browser, files, page => enter(page, screen))).filter(isAsset),
  ];
  const [town, gift] = [await upTo(TOWN), await upTo(LOGIN_GIFT)];
  const framework = login.findIndex(({ file }) => /code\/framework/i.test(file));
  const bootCode = login.slice(0, framework).filter(({ file }) => file.endsWith('.js'));
  return [
    { name: 'sent: the page itself', value: login[0]!.bytes / KB, unit: 'KB', limit: null },
    { name: 'sent: boot code', value: sum(bootCode) / KB, unit: 'KB', limit: 154 },
    { name: 'sent up to the login screen', value: sum(login) / MB, unit: 'MB', limit: 3, detail: largest(login) },
    { name: 'sent up to the town', value: sum(town) / MB, unit: 'MB', limit: 6, detail: largest(town) },
    { name: 'with the login gift over it', value: sum(gift) / MB, unit: 'MB', limit: 7, detail: largest(gift) },
  ];
}

async function enter(page: Page, screen: string): Promise<void> {
  const player = new PlayedPage(page);
  await player.register('gast', 'regen');
  await player.logIn();
  await player.tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  if (screen === TOWN) await player.passLoginGift();
  await player.tap('LoginEnterModule.m_bottom.m_btnEnter');
  await player.shown(screen);
}

/** Everything sent, in the order asked for, until `arrive` is done and nothing loads any more. */
async function visit(browser: Browser, files: string, arrive: (page: Page) => Promise<unknown>): Promise<Sent[]> {
  const server = await LocalServer.open({ files, log: () => {} });
  passPrologue(server.game.createPlayer('gast'));
  const page = await browser.newPage(PHONE);
  try {
    const requests: Promise<Sent>[] = [];
    page.on('request', request => {
      const file = new URL(request.url()).pathname;
      const sizes = request.sizes().then(sent => sent.responseHeadersSize + sent.responseBodySize);
      requests.push(sizes.catch(() => 0).then(bytes => ({ file, bytes })));
    });
    await page.goto(await server.listen());
    await arrive(page);
    let seen: number;
    do {
      seen = requests.length;
      await Promise.all(requests);
      await passFrames(page); // a file that arrives may ask for more in the frames after it
    } while (seen < requests.length);
    return await Promise.all(requests);
  } finally {
    await page.context().close();
    await server.close();
  }
}

const passFrames = (page: Page) =>
  page.evaluate(async () => {
    for (let i = 0; i < 20; i++) await new Promise(requestAnimationFrame);
  });

function largest(files: Sent[]): string {
  const sorted = [...files].sort((a, b) => b.bytes - a.bytes).slice(0, 12);
  return sorted.map(({ file, bytes }) => `${Math.round(bytes / KB)} KB ${file}`).join('\n');
}
