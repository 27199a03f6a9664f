// `npm run dev`: the game from its sources. A changed layout, picture or table is published again and the page loads
// it; mistakes are shown on the page and here, and the last good state stays.
import { fork, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import net from 'node:net';
import path from 'node:path';
import { parseArgs } from 'node:util';
import { createServer } from 'vite';
import { generate } from './generate.mjs';
import { publisherOptions } from './lib/publisherOptions.mjs';
import { transpile } from './transpile.mjs';

/** @import { AddressInfo } from 'node:net' */

const { values } = parseArgs({
  options: {
    port: { type: 'string', default: process.env.PORT ?? '8000' },
    host: { type: 'string', default: '127.0.0.1' },
  },
});
const port = Number(values.port);
// Not a fixed port: the server of another `npm run dev` may have it.
const gamePort = await freePort();

const vite = await createServer({
  server: {
    port,
    host: values.host,
    // Pages and sources come from here, accounts from the local server, which then names its own address for the game's line.
    proxy: {
      '/': {
        target: `http://127.0.0.1:${gamePort}`,
        changeOrigin: true,
        bypass: request =>
          request.method === 'POST' || request.url.startsWith('/agreements/') ? undefined : request.url,
      },
    },
  },
  plugins: [{ name: 'published', configureServer: server => void server.middlewares.use('/assets', published) }],
});

async function freePort() {
  const probe = net.createServer().listen(0, '127.0.0.1');
  await once(probe, 'listening');
  const { port } = /** @type {AddressInfo} */ (probe.address());
  await once(probe.close(), 'close');
  return port;
}

/** Files of bundles, not the sources of the same address. */
function published(request, response, next) {
  const root = path.resolve('dist/assets');
  const file = path.join(root, decodeURIComponent(new URL(request.url, 'http://host').pathname));
  if (!file.startsWith(root + path.sep) || !fs.statSync(file, { throwIfNoEntry: false })?.isFile()) return next();
  response.setHeader('Cache-Control', 'no-store');
  fs.createReadStream(file).pipe(response);
}

let publisher;
function rebuild() {
  publisher ??= fork('tools/devPublisher.mjs', publisherOptions).on('message', tell);
  publisher.send('publish');
}
function rebuildAfresh() {
  publisher?.kill();
  publisher = undefined;
  rebuild();
}
function tell({ problem, ms }) {
  if (problem) console.error(problem);
  else console.log(`published in ${ms} ms`);
  vite.ws.send(problem ? { type: 'error', err: { message: problem, stack: '' } } : { type: 'full-reload' });
}

let game;
async function playServer() {
  // The server checks its saved state against the types of its sources.
  await generate(['savedFields.mjs']);
  const former = game;
  transpile();
  if (former?.kill()) await once(former, 'exit'); // it saves, and only then is the state free
  if (game !== former) return;
  // If the port was taken, another server may be using the default save file.
  const taken = /** @type {AddressInfo} */ (vite.httpServer.address()).port;
  const state = taken === port ? [] : ['--state', `.data/state-${taken}.json`];
  game = spawn('node', ['.build/server/main.mjs', '--port', `${gamePort}`, ...state], {
    stdio: ['ignore', 'ignore', 'inherit'],
  });
}
process.on('exit', () => game?.kill());
for (const signal of ['SIGINT', 'SIGTERM']) process.once(signal, () => process.exit(0));

/** Runs the job, debounced, after changes in these folders. */
function watch(folders, job) {
  let timer;
  vite.watcher.on('all', (_, file) => {
    if (!folders.includes(path.relative('.', file).split(path.sep)[0])) return;
    clearTimeout(timer);
    timer = setTimeout(job, 60);
  });
}

rebuild();
await once(publisher, 'message');
await vite.listen();
playServer();
watch(['assets'], rebuild);
watch(['art', 'tools'], rebuildAfresh);
watch(['server'], playServer);
console.log(`一卷江湖  ${vite.resolvedUrls.local[0]}`);
