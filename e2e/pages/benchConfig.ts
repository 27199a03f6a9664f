/*
 * Measures how long the config archive takes to read, how long it holds up the browser's frames
 * meanwhile, and how fast item look-ups are afterwards. The rows reach the window only once all of
 * that is done, so their presence tells that the page has finished.
 */
import { startBrowser } from '#src/engine/startBrowser';
import { mload } from '#src/framework';
import { BundleName } from '#src/game/config/BundleName';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { readArchive } from '#src/game/config/reading/readArchive';
import '#src/gen/modules';
import type { Row } from '../bench/Row';

const LOOKUPS = 1e6;

/** Milliseconds in all, and of the longest frame, while the tables are read. */
function read(bytes: Uint8Array): Promise<{ total: number; longest: number }> {
  return new Promise(resolve => {
    const start = performance.now();
    let last = start;
    let longest = 0;
    let done = false;
    // `done` is looked at within a frame, not when reading ends, so a last stretch of blocking
    // work still counts towards `longest`.
    const onFrame = (): void => {
      const now = performance.now();
      longest = Math.max(longest, now - last);
      last = now;
      if (done) resolve({ total: now - start, longest });
      else requestAnimationFrame(onFrame);
    };
    // Asked for before reading starts: if `readArchive` blocks at once, the first frame comes late
    // and the delay is measured from `start`.
    requestAnimationFrame(onFrame);
    readArchive(bytes, () => (done = true));
  });
}

function lookUp(): number {
  const ids = Object.keys(ItemCfg.getItemCfgById() ?? {}).map(Number);
  const start = performance.now();
  // Goes round the ids again and again, so the look-ups are spread over the whole table.
  for (let i = 0; i < LOOKUPS; i++) ItemCfg.getItemCfgById(ids[i % ids.length]!);
  return performance.now() - start;
}

await startBrowser(document.querySelector('canvas')!, () => {});
mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', async asset => {
  const { total, longest } = await read(asset.bytes);
  const rows: Row[] = [
    { name: 'config tables: from their archive into the accessors', value: total, unit: 'ms', limit: null },
    { name: 'config tables: the longest frame meanwhile', value: longest, unit: 'ms', limit: 50 },
    { name: 'config tables: a million look-ups', value: lookUp(), unit: 'ms', limit: null },
  ];
  Object.assign(window, { rows });
});
