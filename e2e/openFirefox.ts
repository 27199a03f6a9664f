import { type ChildProcess, spawn } from 'node:child_process';
import type { Page } from 'playwright-core';
import puppeteer from 'puppeteer-core';
import { findProgram } from './openPage';
import { PATIENCE_MS } from './patience';

/** Without a display it draws no WebGL, not even unseen. */
const PREFERENCES = { 'webgl.force-enabled': true, 'gfx.webrender.software': true };

export const NO_FIREFOX = 'No Firefox found, or no display and no Xvfb. Install firefox-esr and xvfb.';

const findFirefox = () => findProgram('firefox-esr', 'firefox');

export const canOpenFirefox = (): boolean => !!findFirefox() && !!(process.env.DISPLAY ?? findProgram('Xvfb'));

interface OpenFirefox {
  page: Page;
  /** As when the window moves to a screen with so many pixels to one of its own. */
  setDensity(ratio: number): Promise<void>;
  close(): Promise<void>;
}

/** A page of the machine's own Firefox. It does what `PlayedPage` and the journeys ask of it, and no more. */
export async function openFirefox(width: number, height: number): Promise<OpenFirefox> {
  const screen = process.env.DISPLAY ? null : await openScreen();
  const browser = await puppeteer.launch({
    browser: 'firefox',
    executablePath: findFirefox(),
    extraPrefsFirefox: PREFERENCES,
    env: { ...process.env, DISPLAY: screen?.name ?? process.env.DISPLAY },
    timeout: PATIENCE_MS,
    protocolTimeout: 0,
    defaultViewport: { width, height },
  });
  const page = await browser.newPage();
  page.setDefaultTimeout(PATIENCE_MS);
  const waitFor = page.waitForFunction.bind(page);
  Object.assign(page, {
    waitForFunction: (check: (arg: unknown) => unknown, arg: unknown) => waitFor(check, {}, arg),
    waitForTimeout: (ms: number) => new Promise(done => setTimeout(done, ms)),
  });
  return {
    page: page as unknown as Page,
    setDensity: ratio => page.setViewport({ width, height, deviceScaleFactor: ratio }),
    async close() {
      await browser.close();
      screen?.process.kill();
    },
  };
}

/** An X server without a monitor, on a number that is free. */
async function openScreen(): Promise<{ name: string; process: ChildProcess }> {
  const server = spawn('Xvfb', ['-displayfd', '1', '-nolisten', 'tcp'], { stdio: ['ignore', 'pipe', 'ignore'] });
  const number = await new Promise<string>((done, fail) => {
    server.stdout.once('data', text => done(String(text).trim()));
    server.once('exit', () => fail(new Error('Xvfb did not start')));
  });
  return { name: `:${number}`, process: server };
}
