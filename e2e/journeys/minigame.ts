// The written mini-game, from its first script into the town, in a stand-in for the mini-game host that gives it no page and
// lets no text become code. `npm run journey -- minigame`
import assert from 'node:assert/strict';
import fs from 'node:fs';
import path from 'node:path';
import vm from 'node:vm';
import { rolldown } from 'rolldown';
import sharp from 'sharp';
import { passPrologue } from '#server/base/character';
import { LocalServer } from '#server/core/network/LocalServer';
import { launch, newPage } from '../openPage';
import { PATIENCE_MS } from '../patience';

const PACKAGE = 'out/minigame';
const FOLDER = '.build/minigame-host';
const POLICY =
  "default-src 'none'; script-src 'self'; connect-src 'self' ws:; img-src 'self' data:; style-src 'unsafe-inline'";
const PAGE = `<!doctype html><meta charset="utf-8"><meta http-equiv="Content-Security-Policy" content="${POLICY}"><meta name="viewport" content="width=device-width"><style>body{margin:0}canvas{position:fixed;width:100%;height:100%}input{position:fixed;bottom:0}</style>
<canvas></canvas><input hidden><script src="packages.js"></script><script src="minigame.js"></script>`;
/** What an edition brings: here a publisher whose SDK knows one player. */
const EDITION = `
const later = Promise.resolve({});
GameGlobal.miniGameHost = {
  api: wx,
  settings: { wxAppId: '', appID: '77', channelID: 5, u8AppKey: '', offerId: '', baseUrl: '', ryKey: '' },
  share: { imageUrl: '', imageUrlId: '', payImageUrl: '' },
  createSdk: () => ({
    Apply: () => later,
    onShareAppMessage() {},
    login: () => Promise.resolve({ data: { userID: 1234, token: 'regen' } }),
    requestPayment: () => later,
    report: () => later,
  }),
};`;
/** The middle of the button that enters the game, in the window's pixels. */
const ENTER = [187, 459] as const;
/** The browser tells it of each refused file. */
const BUSY = 'status of 503';
/** Beside the announcements, which closes them. */
const ABOVE = [187, 10] as const;

/** The standard JavaScript globals, without those that compile code. */
const LANGUAGE = new Set(Object.getOwnPropertyNames(vm.runInNewContext('globalThis') as object));
for (const name of ['eval', 'Function', 'globalThis', 'WebAssembly', 'Intl', 'SharedArrayBuffer'])
  LANGUAGE.delete(name);
/** The additional globals of mini-game hosts. */
const GIVEN = new Set([
  'console',
  'setTimeout',
  'clearTimeout',
  'setInterval',
  'clearInterval',
  'requestAnimationFrame',
  'cancelAnimationFrame',
]);

async function standIn(): Promise<string> {
  const bundle = await rolldown({ input: './.build/e2e/pages/minigame.mjs', platform: 'browser', logLevel: 'warn' });
  const { output } = await bundle.generate({ format: 'iife' });
  return output[0].code;
}

/** Files of each package, as game.json names them. */
function packages(): Record<string, string[]> {
  const { subpackages } = JSON.parse(fs.readFileSync(`${PACKAGE}/game.json`, 'utf8')) as {
    subpackages: { name: string; root: string }[];
  };
  const files = fs
    .readdirSync(PACKAGE, { recursive: true, withFileTypes: true })
    .flatMap(file => (file.isFile() ? [path.relative(PACKAGE, path.join(file.parentPath, file.name))] : []));
  const found: Record<string, string[]> = { first: ['edition.js'] };
  for (const file of files)
    (found[subpackages.find(({ root }) => file.startsWith(root))?.name ?? 'first'] ??= []).push(file);
  return found;
}

/** Writes the mini-game host's page with the package in it, whose scripts see none of these names. */
async function write(names: string[], account: string): Promise<void> {
  const hidden = [...names, 'define', 'globalThis'].filter(
    name => /^[\w$]+$/.test(name) && !LANGUAGE.has(name) && !GIVEN.has(name),
  );
  const script = (file: string, code: string) =>
    fs.writeFileSync(
      `${FOLDER}/game/${file}`,
      `define(${JSON.stringify(file)}, function (require, module, exports, { GameGlobal, wx }) { var ${hidden.join(', ')}; (function () { 'use strict'; ${code}\n})(); });`,
    );
  fs.cpSync(PACKAGE, `${FOLDER}/game`, { recursive: true });
  const files = packages();
  for (const file of Object.values(files).flat())
    if (file.endsWith('.js'))
      script(file, file === 'edition.js' ? EDITION : fs.readFileSync(`${PACKAGE}/${file}`, 'utf8'));
  const settings = files.first!.find(file => /resources\/global\./.test(file))!;
  changeJson(`${FOLDER}/game/${settings}`, { web: account });
  changeJson(`${FOLDER}/game/manifest.json`, { address: `${account}/uploaded/` });
  fs.cpSync(`${PACKAGE}-assets`, `${FOLDER}/uploaded`, { recursive: true });
  fs.writeFileSync(`${FOLDER}/packages.js`, `window.packages = ${JSON.stringify(files)}`);
  fs.writeFileSync(`${FOLDER}/minigame.js`, await standIn());
  fs.writeFileSync(`${FOLDER}/index.html`, PAGE);
}

function changeJson(file: string, fields: object): void {
  fs.writeFileSync(file, JSON.stringify({ ...(JSON.parse(fs.readFileSync(file, 'utf8')) as object), ...fields }));
}

/** All globals of a browser page. */
const namesOfPages = () =>
  page.evaluate(() => {
    const names = new Set<string>();
    for (let level: object = window; level; level = Object.getPrototypeOf(level) as object)
      for (const name of Object.getOwnPropertyNames(level)) names.add(name);
    return [...names];
  });

/** Takes and saves a screenshot as soon as there is something to see. */
async function picture(name: string): Promise<void> {
  for (const end = Date.now() + PATIENCE_MS; ;) {
    const { entropy } = await sharp(await page.screenshot({ path: `out/minigame-${name}.png` })).stats();
    if (entropy > 3) return;
    assert.ok(Date.now() < end, `nothing to see: ${name}`);
  }
}

fs.rmSync(FOLDER, { recursive: true, force: true });
fs.mkdirSync(FOLDER, { recursive: true });
fs.writeFileSync(`${FOLDER}/index.html`, '<!doctype html>');
const server = await LocalServer.open({ files: FOLDER, log: () => {} });
const player = server.game.createPlayer('1234');
passPrologue(player);
player.data.name = '喆玥가'; // its letters come from the device
await server.accounts.call('/user/register', { username: '1234', password: 'regen' }, '');
const address = await server.listen();
const browser = await launch();
const page = await newPage(browser, { viewport: { width: 375, height: 667 } });
const said: string[] = [];
const faults = () => page.evaluate<string[]>('window.faults?.() ?? []');

try {
  await page.goto(address); // an empty one
  await write(await namesOfPages(), address.slice(0, -1));
  page.on(
    'console',
    message => void (message.type() === 'error' && !message.text().includes(BUSY) && said.push(message.text())),
  );
  const requests = new Map<string, number>();
  await page.route(/uploaded\/Lobby\//, route => {
    const url = route.request().url();
    requests.set(url, (requests.get(url) ?? 0) + 1);
    return requests.get(url) === 1 ? route.fulfill({ status: 503 }) : route.fallback(); // comes at the second attempt
  });
  let goOn = (): void => {};
  const looked = new Promise<void>(resolve => (goOn = resolve));
  await page.route(/assets\/Common\/bundle/, route => looked.then(() => route.fallback()));
  const loading = page.waitForRequest(/assets\/Common\/bundle/);
  const noticed = page.waitForResponse(/sys_notice/);
  await page.goto(address);
  await loading;
  await picture('boot');
  goOn();
  await noticed;
  await page.waitForTimeout(1000); // a panel ignores taps just after it opens
  await picture('login');
  const town = page.waitForResponse(/uploaded\/Lobby\/.*webp/);
  for (const end = Date.now() + PATIENCE_MS; !player.isOnline && Date.now() < end;) {
    for (const [x, y] of [ABOVE, ENTER]) await page.mouse.click(x, y);
    await page.waitForTimeout(250);
  }
  assert.ok(player.isOnline, 'the player did not get into the game');
  await town;
  const isRetrying = () => [...requests.values()].includes(1);
  const end = Date.now() + PATIENCE_MS;
  do await page.waitForTimeout(1000);
  while (isRetrying() && Date.now() < end);
  assert.ok(!isRetrying(), 'a picture was not asked for again');
  await picture('town');
  assert.deepEqual([...said, ...(await faults())], []);
  console.log('mini-game: passed');
} catch (error) {
  await page.screenshot({ path: 'out/minigame-failed.png' });
  console.error([...said, ...(await faults())].join('\n'));
  throw error;
} finally {
  await browser.close();
  await server.close();
}
