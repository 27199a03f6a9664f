// The publisher of `npm run dev`, a process of its own: it remembers what it read, until the scripts themselves change.
import { generate } from './generate.mjs';
import { publish } from './publish.mjs';

process.on('message', async () => {
  const start = performance.now();
  const problem = await publish().then(generate).then(() => undefined, error => error.message.trim());
  process.send({ problem, ms: Math.round(performance.now() - start) });
});
process.on('disconnect', () => process.exit());
