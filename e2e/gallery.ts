// Opens every screen that exists in a real browser and leaves a picture of each: `npm run gallery [-- name …]`.
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import type { Browser, Page } from 'playwright-core';
import type { GalleryPage } from './gallery/GalleryEntry';
import { launch, openPage } from './openPage';

declare const window: { gallery?: GalleryPage };

const OUT = 'out/gallery';
const PHONE: [number, number] = [750, 1334];
const wanted = process.argv.slice(2).map(name => name.toLowerCase());
const pages = new Map<number, { page: Page; faults: string[] }>();

const browser = await launch().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
try {
  rmSync(OUT, { recursive: true, force: true });
  mkdirSync(OUT, { recursive: true });
  const index = await takePictures(browser);
  writeFileSync(`${OUT}/index.json`, JSON.stringify(index, null, 2));
  const good = index.filter(e => e.ok).length;
  console.log(
    index.length
      ? `${good} of ${index.length} screens opened without a fault; pictures in ${OUT}`
      : `no screen is called ${wanted.join(' or ')}`,
  );
  process.exitCode = good && good === index.length ? 0 : 1;
} finally {
  await browser.close();
}

async function takePictures(browser: Browser) {
  const { page } = await pageOf(browser, 1);
  const all = await page.evaluate(() => window.gallery!.entries);
  const index = [];
  for (const { screen, size = PHONE, detail = 1 } of all) {
    if (wanted.length && !wanted.some(name => screen.toLowerCase().includes(name))) continue;
    const { page, faults } = await pageOf(browser, detail);
    await page.setViewportSize({ width: size[0], height: size[1] });
    const ms = await page.evaluate(name => window.gallery!.open(name), screen);
    const picture = `${screen}.png`;
    await page.screenshot({ path: `${OUT}/${picture}` });
    const errors = faults.splice(0);
    index.push({ screen, ok: !errors.length, errors, ms, picture });
    console.log(
      `${errors.length ? 'failed' : 'ok    '} ${screen} ${ms} ms${errors.map(e => `\n       ${e}`).join('')}`,
    );
  }
  return index;
}

/** One page for all entries that want as many pixels to a unit. */
async function pageOf(browser: Browser, detail: number): Promise<{ page: Page; faults: string[] }> {
  const known = pages.get(detail);
  if (known) return known;
  const opened = await openPage(browser, 'gallery', { deviceScaleFactor: detail });
  pages.set(detail, opened);
  await opened.page
    .waitForFunction(() => window.gallery)
    .catch(() => {
      throw new Error(`the page did not start\n${opened.faults.join('\n')}`);
    });
  return opened;
}
