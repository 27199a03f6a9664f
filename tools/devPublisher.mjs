// The publisher of `npm run dev`, a process of its own: it remembers what it read, until the scripts themselves change.
import { generate } from './generate.mjs';
import { publish } from './publish.mjs';

/** The page need not wait for the rest: a font with a new letter takes seconds. */
const FIRST = ['packages.mjs'];
let busy = Promise.resolve();
let started = false;
/** True while the page shows the last good build without an error overlay. */
let clean = false;

process.on('message', () => void (busy = busy.then(run)));
process.on('disconnect', () => process.exit());

async function run() {
  for (const makers of started ? [FIRST, undefined] : [undefined]) {
    const start = performance.now();
    const tell = problem => void process.send({ problem, ms: Math.round(performance.now() - start) });
    try {
      const changed = await publish(makers);
      await generate();
      if (changed || !clean) tell();
      started = clean = true;
    } catch (error) {
      clean = false;
      return tell(error.message);
    }
  }
}
