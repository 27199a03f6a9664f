import fs from 'node:fs';
import http from 'node:http';
import type { AddressInfo } from 'node:net';
import path from 'node:path';
import { json } from 'node:stream/consumers';
import type { Browser, Page } from 'playwright-core';
import { rolldown } from 'rolldown';
import { AccountService, passwordHash } from '#server/core/network/AccountService';
import { HandClock } from '#server/core/Clock';
import { launch } from '../openPage';
import { ACCOUNT, type GalleryPage } from './GalleryEntry';
import type { ServerSources } from './pageServer';
import type { Tab } from './Tab';

declare const window: { tab: Tab };

/** Only an endless loop takes this long, however busy the machine is. */
const TIMEOUT_MS = 240_000;
/** A tab is slow to free the frames of earlier entries; after this many it is replaced. */
const PICTURES_PER_TAB = 60;
/** Each window would start a process for the pop-ups of its address bar. */
const NO_ADDRESS_BAR = '--disable-features=WebUIOmniboxPopup,WebUIOmniboxAimPopup';
/** Each entry starts the code anew and is over before optimised code or early collections pay off. */
const SHORT_RUNS = '--js-flags=--no-turbofan --no-maglev --no-flush-bytecode --initial-old-space-size=800';
const PAGE = '<!doctype html><meta charset="utf-8"><link rel="icon" href="data:,">';

export interface Shot {
  /** null where the page broke down. */
  png: Buffer | null;
  errors: string[];
  ms: number;
}

/** The files of one module of e2e/pages that offers entries, and the cameras that play them. */
export class Studio {
  private cameras: Camera[] = [];

  private constructor(
    private files: Record<string, string>,
    private flags: string[],
  ) {}

  /** `optimised`: code runs as in a player's browser, for measuring. */
  static async open(module: string, { optimised = false } = {}): Promise<Studio> {
    const sources: ServerSources = {
      schemas: readFolder('assets/Proto/all'),
      tables: readFolder('assets/JsonConfig/tables'),
    };
    const files = {
      '/': PAGE,
      '/tab.js': await bundle('gallery/Tab'),
      '/page.js': await bundle(`pages/${module}`),
      '/server.json': JSON.stringify(sources),
    };
    return new Studio(files, optimised ? [NO_ADDRESS_BAR] : [NO_ADDRESS_BAR, SHORT_RUNS]);
  }

  /** Each has its own browser: the tabs of one browser queue for its single drawing thread. */
  async addCamera(): Promise<Camera> {
    const camera = new Camera(await launch(this.flags), this.files);
    this.cameras.push(camera);
    await camera.listen();
    return camera;
  }

  async close(): Promise<void> {
    await Promise.all(this.cameras.map(camera => camera.close()));
  }
}

/** A browser with one tab, and the files and the account service behind it. */
export class Camera {
  private http = http.createServer((request, response) => void this.answer(request, response));
  private accounts!: AccountService;
  private page: Page | null = null;
  private taken = 0;
  private errors: string[] = [];

  constructor(
    readonly browser: Browser,
    private files: Record<string, string>,
  ) {}

  listen(): Promise<void> {
    return new Promise(resolve => void this.http.listen(0, '127.0.0.1', resolve));
  }

  async close(): Promise<void> {
    this.http.close();
    this.http.closeAllConnections();
    await this.browser.close();
  }

  async entries(): Promise<GalleryPage['entries']> {
    return (await this.load()).evaluate(() => window.tab.entries());
  }

  async take(name: string, timed = false): Promise<Shot> {
    const start = performance.now();
    let png: Buffer | null = null;
    let timer: NodeJS.Timeout | undefined;
    try {
      const page = await this.load();
      this.accounts = new AccountService({ clock: new HandClock(), hasPlayer: () => true, hash: passwordHash(2) });
      await this.accounts.call('/user/register', ACCOUNT);
      const taken = await Promise.race([
        page.evaluate(({ name, timed }) => window.tab.take(name, timed), { name, timed }),
        new Promise<never>((_, reject) => (timer = setTimeout(reject, TIMEOUT_MS, new Error('the page hangs')))),
      ]);
      png = Buffer.from(taken.png, 'base64');
      this.errors.push(...taken.errors);
    } catch (error) {
      this.errors.push((error as Error).message);
    }
    if (!png || ++this.taken % PICTURES_PER_TAB === 0) {
      await this.page?.context().close();
      this.page = null;
    }
    clearTimeout(timer);
    const errors = this.errors.splice(0).map(error => nameSources(error, this.files['/page.js']!));
    return { png, errors, ms: Math.round(performance.now() - start) };
  }

  private async load(): Promise<Page> {
    if (this.page) return this.page;
    this.page = await this.browser.newPage({ timezoneId: 'Asia/Shanghai', locale: 'zh-CN' });
    this.page.on('pageerror', error => void this.errors.push(String(error.stack)));
    await this.page.goto(`http://127.0.0.1:${(this.http.address() as AddressInfo).port}/`, { timeout: TIMEOUT_MS });
    await this.page.evaluate("import('/tab.js').then(() => {})");
    return this.page;
  }

  private async answer(request: http.IncomingMessage, response: http.ServerResponse): Promise<void> {
    const file = decodeURIComponent(new URL(request.url!, 'http://host').pathname);
    if (request.method === 'POST') {
      const reply = await this.accounts.call(file, await json(request));
      return void response.writeHead(reply ? 200 : 404).end(JSON.stringify(reply));
    }
    const body = this.files[file] ?? (await fs.promises.readFile(path.join('dist', file)).catch(() => null));
    if (file.endsWith('.js')) response.setHeader('Content-Type', 'text/javascript');
    response.writeHead(body === null ? 404 : 200, { 'Cache-Control': 'max-age=3600' }).end(body);
  }
}

async function bundle(module: string): Promise<string> {
  const build = await rolldown({ input: `./.build/e2e/${module}.mjs`, platform: 'browser', logLevel: 'warn' });
  const { output } = await build.generate({ format: 'esm', codeSplitting: false });
  return output[0].code;
}

/** Puts source files in the place of the bundle's line numbers. The bundler begins each file with its path. */
function nameSources(stack: string, code: string): string {
  return stack.replace(/http:\S+\/page\.js:(\d+):\d+/g, (place, line: string) => {
    const file = code.split('\n', Number(line)).findLast(text => /^\/\/ \S+\.m?js$/.test(text));
    return file?.replace(/^\/\/ (\.build\/)?/, '').replace(/\.mjs$/, '.ts') ?? place;
  });
}

/** Texts by their files' names without the extension. */
function readFolder(folder: string): Record<string, string> {
  const read = (file: string) => [path.parse(file).name, fs.readFileSync(path.join(folder, file), 'utf8')] as const;
  return Object.fromEntries(fs.readdirSync(folder).sort().map(read));
}
