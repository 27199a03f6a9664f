// Opens every screen that exists in a real browser and leaves a picture of each: `npm run gallery [-- name …]`.
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { type Browser, chromium, type Page } from 'playwright-core';
import { findBrowser } from './findBrowser';
import type { GalleryPage } from './gallery/GalleryEntry';
import { serveFiles } from './serveFiles';

declare const gallery: GalleryPage;

const OUT = 'out/gallery';
const PHONE: [number, number] = [750, 1334];
const wanted = process.argv.slice(2);

const executablePath = findBrowser();
const server = await serveFiles('.build/page', 'dist');
const browser = await chromium.launch({ executablePath });
const pages = new Map<number, { page: Page; faults: string[] }>();
rmSync(OUT, { recursive: true, force: true });
mkdirSync(OUT, { recursive: true });

const { page: first } = await pageOf(browser, 1);
const entries = (await first.evaluate(() => gallery.entries)).filter(e => !wanted.length || wanted.some(name => e.screen.toLowerCase().includes(name.toLowerCase())));
const index = [];
for (const { screen, size = PHONE, detail = 1 } of entries) {
  const { page, faults } = await pageOf(browser, detail);
  await page.setViewportSize({ width: size[0], height: size[1] });
  const { ms, errors } = await page.evaluate(name => gallery.open(name), screen);
  errors.push(...faults.splice(0));
  const picture = `${screen}.png`;
  await page.screenshot({ path: `${OUT}/${picture}` });
  index.push({ screen, ok: !errors.length, errors, ms, picture });
  console.log(`${errors.length ? 'failed' : 'ok    '} ${screen} ${ms} ms${errors.map(e => `\n         ${e}`).join('')}`);
}
writeFileSync(`${OUT}/index.json`, JSON.stringify(index, null, 2));
await browser.close();
server.close();

const failed = index.filter(e => !e.ok).length;
console.log(`${index.length - failed} of ${index.length} screens opened without a fault; pictures in ${OUT}`);
if (!index.length && wanted.length) console.error(`no screen is called ${wanted.join(' or ')}`);
process.exitCode = failed || !index.length ? 1 : 0;

/** A page for each number of pixels to a unit; all entries that want it share it. */
async function pageOf(browser: Browser, detail: number): Promise<{ page: Page; faults: string[] }> {
  const known = pages.get(detail);
  if (known) return known;
  const page = await browser.newPage({ deviceScaleFactor: detail, viewport: { width: PHONE[0], height: PHONE[1] } });
  const made = { page, faults: [] as string[] };
  page.on('pageerror', error => void made.faults.push(String(error)));
  await page.goto(`${server.address}/e2e/gallery/index.html`);
  await page.waitForFunction(() => 'gallery' in globalThis).catch(() => {
    console.error(`the page did not start: ${made.faults.join(', ')}`);
    process.exit(1);
  });
  pages.set(detail, made);
  return made;
}
