// What `npm start` runs.
import { parseArgs } from 'node:util';
import { LocalServer } from './core/network/LocalServer';
import { StateError } from './core/StateError';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '8000' },
    host: { type: 'string', default: '127.0.0.1' },
    /** Where accounts and players are kept; empty for a fresh world that ends with the server. */
    state: { type: 'string', default: '.data/state.json' },
    /** The built game. */
    files: { type: 'string', default: 'dist' },
    /** Every account that logs in for the first time starts far into the game. */
    veteran: { type: 'boolean', default: false },
  },
});

const server = await LocalServer.open({
  state: values.state || undefined,
  files: values.files,
  seed: Date.now(),
}).catch((error: unknown) => {
  if (!(error instanceof StateError)) throw error;
  console.error(error.message);
  process.exit(1);
});
if (values.veteran) server.game.startAs = 'veteran';
const address = await server.listen(Number(values.port), values.host).catch((error: NodeJS.ErrnoException) => {
  if (error.code !== 'EADDRINUSE') throw error;
  return server.listen(0, values.host);
});
process.on('exit', () => server.end());
// Nobody may be reading what is logged; telling that, too, would never end.
for (const stream of [process.stdout, process.stderr]) stream.on('error', () => {});
// Whatever arrives from outside, the others play on.
process.on('uncaughtException', error => console.error('server: survived', error));
// SIGHUP comes from a closed terminal.
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) {
  process.on(signal, () => process.exit(0));
}
console.log(`一卷江湖  ${address}`);
