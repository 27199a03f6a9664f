import fs from 'node:fs';
import path from 'node:path';
import { type Browser, type BrowserContextOptions, chromium, type Page } from 'playwright-core';
import { rolldown } from 'rolldown';
import { PATIENCE_MS } from './patience';
import { pageOf } from './bundlePage';

const BROWSERS = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable'];
const ADDRESS = 'http://page.test/';

export const NO_BROWSER = 'No browser found. Install chromium, or name one in the variable CHROMIUM.';

export function findBrowser(): string | undefined {
  const { CHROMIUM } = process.env;
  return CHROMIUM ? [CHROMIUM].find(file => fs.existsSync(file)) : findProgram(...BROWSERS);
}

export function findProgram(...names: string[]): string | undefined {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  return folders.flatMap(folder => names.map(name => path.join(folder, name))).find(file => fs.existsSync(file));
}

/** The browser of this machine, or a plain sentence that none is there. */
export async function launch(args: string[] = []): Promise<Browser> {
  const executablePath = findBrowser();
  if (!executablePath) throw new Error(NO_BROWSER);
  return chromium.launch({ executablePath, args, timeout: PATIENCE_MS });
}

/** A page of its own, with an empty cache. */
export async function newPage(browser: Browser, options: BrowserContextOptions): Promise<Page> {
  const context = await browser.newContext(options);
  context.setDefaultTimeout(PATIENCE_MS);
  return context.newPage();
}

/**
 * Opens a page that runs one module of e2e/pages, with no server behind it: its code is bundled here, and published
 * assets are answered from the disk. `faults` collects what the page logs as an error.
 */
export async function openPage(
  browser: Browser,
  module: string,
  options: BrowserContextOptions = {},
): Promise<{ page: Page; faults: string[] }> {
  const bundle = await rolldown({ input: `./.build/e2e/pages/${module}.mjs`, platform: 'browser', logLevel: 'warn' });
  const { output } = await bundle.generate({ format: 'esm' });
  const files = new Map(
    output.map(file => [file.fileName, file.type === 'chunk' ? file.code : Buffer.from(file.source)]),
  );
  const start = output[0].fileName;
  const page = await newPage(browser, { viewport: { width: 750, height: 1334 }, ...options });
  const faults: string[] = [];
  page.on('console', message => void (message.type() === 'error' && faults.push(message.text())));
  page.on('pageerror', error => void faults.push(String(error.stack)));
  await page.route(`${ADDRESS}**`, route => {
    const name = decodeURIComponent(new URL(route.request().url()).pathname.slice(1));
    if (!name) return route.fulfill({ contentType: 'text/html; charset=utf-8', body: pageOf(start) });
    const code = files.get(name);
    if (code) return route.fulfill({ contentType: 'text/javascript; charset=utf-8', body: code });
    const asset = path.join('dist', name);
    return name.startsWith('assets/') && fs.existsSync(asset)
      ? route.fulfill({ path: asset })
      : route.fulfill({ status: 404 });
  });
  await page.goto(ADDRESS);
  return { page, faults };
}
