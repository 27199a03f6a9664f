import { startBrowser } from '../../src/engine/browser';
import { mload } from '../../src/framework';
import { BundleName } from '../../src/game/config/BundleName';
import { readArchive } from '../../src/game/config/readArchive';
import '../../src/gen/modules';
import type { Row } from '../bench/Row';

await startBrowser(document.querySelector('canvas')!, () => {});
mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', asset => {
  const start = performance.now();
  let last = start;
  let longest = 0;
  let done = false;
  const onFrame = () => {
    const now = performance.now();
    longest = Math.max(longest, now - last);
    last = now;
    if (!done) return void requestAnimationFrame(onFrame);
    const rows: Row[] = [
      { name: 'config tables: from their archive into the accessors', value: now - start, unit: 'ms', limit: null },
      { name: 'config tables: the longest frame meanwhile', value: longest, unit: 'ms', limit: 50 },
    ];
    Object.assign(window, { rows });
  };
  requestAnimationFrame(onFrame);
  readArchive(asset.bytes, () => (done = true));
});
