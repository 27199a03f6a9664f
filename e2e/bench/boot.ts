import fs from 'node:fs';
import type { Browser } from 'playwright-core';
import { serveGame } from '../serveGame';
import type { Row } from './Row';

const RUNS = 15;
const KB = 1024;
const PHONE = { viewport: { width: 375, height: 812 }, deviceScaleFactor: 2 };

/** The way to the login screen: when something is seen, and what had to come over the line for it. */
export async function measure(browser: Browser): Promise<Row[]> {
  return [...(await firstSight(browser)), ...(await wholeWay(browser))];
}

async function firstSight(browser: Browser): Promise<Row[]> {
  const game = await serveGame();
  const style = /<style>.*?<\/style>/s.exec(fs.readFileSync('dist/index.html', 'utf8'))![0];
  game.instead = file => (file === 'empty.html' ? `<!doctype html>${style}<canvas id="stage"></canvas>` : undefined);

  /** In a new profile, until anything is seen: the bar is part of the first picture. */
  const paint = async (file: string): Promise<number> => {
    const page = await browser.newPage(PHONE);
    await page.goto(game.address + file);
    const ms = await page.evaluate(
      () =>
        new Promise<number>(resolve => {
          new PerformanceObserver(list => resolve(list.getEntriesByName('first-paint')[0]!.startTime)).observe({
            type: 'paint',
            buffered: true,
          });
        }),
    );
    await page.context().close();
    return ms;
  };
  const [empty, bar]: number[][] = [[], []];
  try {
    for (let i = 0; i < RUNS; i++) {
      empty!.push(await paint('empty.html'));
      bar!.push(await paint(''));
    }
  } finally {
    game.close();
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

async function wholeWay(browser: Browser): Promise<Row[]> {
  const game = await serveGame();
  const page = await browser.newPage(PHONE);
  try {
    const start = performance.now();
    await page.goto(game.address);
    await page.waitForSelector('#nodeLoading.gone', { state: 'attached' });
    const ms = performance.now() - start;
    const sent = [...game.requests];
    const sum = (files: typeof sent) => files.reduce((total, { bytes }) => total + bytes, 0);
    const code = sent
      .slice(
        0,
        sent.findIndex(({ file }) => /code\/framework/i.test(file)),
      )
      .filter(({ file }) => file.endsWith('.js'));
    return [
      { name: 'the page itself, packed', value: sent[0]!.bytes / KB, unit: 'KB', limit: null },
      { name: 'boot code, packed', value: sum(code) / KB, unit: 'KB', limit: 150 },
      { name: 'everything up to the login screen', value: sum(sent) / KB / KB, unit: 'MB', limit: 4 },
      { name: 'from the page to the login screen', value: ms, unit: 'ms', limit: null },
    ];
  } finally {
    await page.context().close();
    game.close();
  }
}

const median = (values: number[]): number => values.sort((a, b) => a - b)[values.length >> 1]!;
