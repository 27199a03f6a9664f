/*
 * Times how soon a browser shows something of the built page, and how long it takes until the
 * loading node is gone. `measure` owns the server and lets `firstSight` end before `wholeWay`
 * begins, so the two don't slow each other. `firstSight` compares the page with a bare one that it
 * puts into `dist` for the length of its runs; their ratio depends less on the machine than
 * milliseconds do.
 */
import fs from 'node:fs';
import type { Browser } from 'playwright-core';
import { LocalServer } from '../../server/core/network/LocalServer';
import { median, type Row } from './Row';

const RUNS = 15;
const EMPTY_PAGE = 'dist/empty.html';
const PHONE = { viewport: { width: 375, height: 812 }, deviceScaleFactor: 2 };

/** The way to the login screen: when something is seen. */
export async function measure(browser: Browser): Promise<Row[]> {
  const server = await LocalServer.open({ log: () => {} });
  try {
    const address = await server.listen();
    return [...(await firstSight(browser, address)), await wholeWay(browser, address)];
  } finally {
    await server.close();
  }
}

async function firstSight(browser: Browser, address: string): Promise<Row[]> {
  // The `s` flag lets the dot cross line breaks, and the lazy match ends at the first closing tag.
  // A page without such a block throws here, before the bare page is written.
  const style = /<style>.*?<\/style>/s.exec(fs.readFileSync('dist/index.html', 'utf8'))![0];
  fs.writeFileSync(EMPTY_PAGE, `<!doctype html>${style}<canvas id="stage"></canvas>`);

  /** In a new profile, until anything is seen: the bar is part of the first picture. */
  const paint = async (file: string): Promise<number> => {
    const page = await browser.newPage(PHONE);
    await page.goto(address + file);
    const ms = await page.evaluate(
      () =>
        new Promise<number>(resolve => {
          new PerformanceObserver(list => resolve(list.getEntriesByName('first-paint')[0]!.startTime)).observe({
            type: 'paint',
            buffered: true,
          });
        }),
    );
    // `newPage` made a context for this page alone. Closing it drops the cache, so the next paint
    // starts with an empty one.
    await page.context().close();
    return ms;
  };
  const [empty, bar]: number[][] = [[], []];
  try {
    // Both pages take turns, so that a slow spell of the machine falls on both medians.
    for (let i = 0; i < RUNS; i++) {
      empty!.push(await paint('empty.html'));
      bar!.push(await paint(''));
    }
  } finally {
    fs.rmSync(EMPTY_PAGE);
  }
  return [
    {
      name: 'first sight of the boot bar, to an empty page with the same canvas',
      value: median(bar!) / median(empty!),
      unit: 'times',
      limit: 1.5,
    },
    { name: 'first sight of the boot bar', value: median(bar!), unit: 'ms', limit: null },
  ];
}

async function wholeWay(browser: Browser, address: string): Promise<Row> {
  const page = await browser.newPage(PHONE);
  try {
    const start = performance.now();
    await page.goto(address);
    // By default this waits until the element is visible; `attached` also accepts one that is
    // hidden.
    await page.waitForSelector('#nodeLoading.gone', { state: 'attached' });
    return { name: 'from the page to the login screen', value: performance.now() - start, unit: 'ms', limit: null };
  } finally {
    await page.context().close();
  }
}
