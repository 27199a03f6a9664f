import fs from 'node:fs';
import { launch } from './openPage';
import * as download from './bench/download';
import * as game from './bench/game';
import * as server from './bench/server';
import { printRows } from './bench/Row';

/** Prints what was measured, and fails where a limit is passed. Run after a build. */
const words = process.argv.slice(2).map(word => word.toLowerCase());
/** Without words, everything is measured; else `download`, `server`, and entries with one of the words in their names. */
const wants = (name: string) => !words.length || words.some(word => name.toLowerCase().includes(word));
const browser = await launch();
try {
  const rows = [
    ...(wants('server') ? await server.measure() : []),
    ...(wants('download') ? await download.measure(browser) : []),
    ...(await game.measure(wants)),
  ];
  fs.mkdirSync('out', { recursive: true });
  fs.writeFileSync('out/bench.json', JSON.stringify(rows, null, 1));
  process.exitCode = printRows(rows);
} finally {
  await browser.close();
}
