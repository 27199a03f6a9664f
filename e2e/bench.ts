import fs from 'node:fs';
import { launch } from './openPage';
import { type Part, printRows, type Row } from './bench/Row';

/** Runs every module of e2e/bench, prints what they measured, and fails where a limit is passed. Run after a build. */
const folder = new URL('bench/', import.meta.url);
globalThis.navigator ??= { userAgent: 'node' } as Navigator; // the renderer asks for it while some of them import it
/** Parts of the names of the modules to run; all of them without. */
const words = process.argv.slice(2);
const rows: Row[] = [];
const browser = await launch();
try {
  for (const file of fs.readdirSync(folder).sort()) {
    if (words.length && !words.some(word => file.includes(word))) continue;
    const { measure } = (await import(new URL(file, folder).href)) as Partial<Part>;
    if (measure) rows.push(...(await measure(browser)));
  }
} finally {
  await browser.close();
}
fs.mkdirSync('out', { recursive: true });
fs.writeFileSync('out/bench.json', JSON.stringify(rows, null, 1));
process.exitCode = printRows(rows) ? 0 : 1;
