import fs from 'node:fs';
import { launch } from './openPage';
import type { Part, Row } from './bench/Row';

/** Runs every module of e2e/bench, prints what they measured, and fails where a limit is passed. Run after a build. */
const folder = new URL('bench/', import.meta.url);
globalThis.navigator ??= { userAgent: 'node' } as Navigator; // the renderer asks for it while some of them import it
const rows: Row[] = [];
const browser = await launch();
try {
  for (const file of fs.readdirSync(folder).sort()) {
    const { measure } = (await import(new URL(file, folder).href)) as Partial<Part>;
    if (measure) rows.push(...(await measure(browser)));
  }
} finally {
  await browser.close();
}
const tooMuch = (row: Row) => row.limit !== null && row.value > row.limit;
for (const row of rows)
  console.log(
    `${tooMuch(row) ? '!' : ' '} ${row.name.padEnd(64)}${row.value.toFixed(2).padStart(9)} ${row.unit.padEnd(6)}${row.limit === null ? '' : ` at most ${row.limit}`}`,
  );
fs.mkdirSync('out', { recursive: true });
fs.writeFileSync('out/bench.json', JSON.stringify(rows, null, 1));
process.exitCode = rows.some(tooMuch) ? 1 : 0;
