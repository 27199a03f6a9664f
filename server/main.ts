// What `npm start` runs.
import { spawnSync } from 'node:child_process';
import path from 'node:path';
import { createInterface } from 'node:readline';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { runTyped } from './base/gm';
import { LocalServer } from './core/network/LocalServer';
import { StateError } from './core/StateError';

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '8000' },
    host: { type: 'string', default: '127.0.0.1' },
    /** Where accounts and players are kept, by default `.data/state.json`; empty for a world that ends with the server. */
    state: { type: 'string' },
    /** The built game, by default `dist`. */
    files: { type: 'string' },
    /** Every account that logs in for the first time starts far into the game. */
    veteran: { type: 'boolean', default: false },
  },
});

// A path that is given starts where the command does, the server's own in the project's folder.
const [state, files] = [values.state, values.files].map(given => given && path.resolve(given));
process.chdir(fileURLToPath(new URL('../..', import.meta.url)));

const server = await LocalServer.open({
  state: (state ?? '.data/state.json') || undefined,
  files,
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

const typed = createInterface({ input: process.stdin }).on('line', line => {
  if (line.trim()) console.log(runTyped(server.game, line));
});
/** The system stops a background process that reads from its terminal. */
function readInForeground(): void {
  const { stdout } = spawnSync('ps', ['-o', 'stat=', '-p', String(process.pid)], { encoding: 'utf8' });
  if (!stdout || stdout.includes('+')) typed.resume();
  else typed.pause();
}
if (process.stdin.isTTY) {
  readInForeground();
  process.on('SIGCONT', readInForeground);
}
