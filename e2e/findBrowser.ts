import { existsSync } from 'node:fs';
import { join } from 'node:path';

const NAMES = ['chromium', 'chromium-browser', 'google-chrome', 'google-chrome-stable', 'chrome'];

/** The browser that journeys and pictures run in: the one CHROMIUM names, or the first in the PATH. */
export function findBrowser(): string {
  const { CHROMIUM, PATH = '' } = process.env;
  const found = CHROMIUM ?? PATH.split(':').flatMap(folder => NAMES.map(name => join(folder, name))).find(existsSync);
  if (found && existsSync(found)) return found;
  console.error(CHROMIUM ? `There is no browser at ${CHROMIUM}, which CHROMIUM names.` : 'No browser was found. Install Chromium, or name one: CHROMIUM=/path/to/chromium');
  process.exit(1);
}
