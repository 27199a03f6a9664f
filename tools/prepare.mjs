// All that code outside the browser needs: the published assets, src/gen, and sources as plain JavaScript in .build.
import fs from 'node:fs';
import path from 'node:path';
import { generate } from './generate.mjs';
import { hash, ROOT, write } from './lib/output.mjs';
import { transpile } from './transpile.mjs';

const GENERATED = path.join('src', 'gen');
/** Of src/gen, what follows from code alone; in the other files only types do. */
const FROM_CODE = ['gallery.mjs', 'modules.mjs', 'savedFields.mjs', 'serverFeatures.mjs'];
/** What the last run was made from. */
const MADE_FROM = '.build/sources.json';

export async function prepare() {
  await makeAll(sources());
}

/** Makes what tests would miss. After a change in code alone the assets stay: nothing but their fonts follows from it. */
export async function refresh() {
  const [made, now] = [madeFrom(), sources()];
  if (made.assets !== now.assets) return makeAll(now);
  if (made.code === now.code) return;
  await generate(FROM_CODE);
  finish(now);
}

async function makeAll(now) {
  await (await import('./publish.mjs')).publish();
  await generate();
  finish(now);
}

function finish(now) {
  transpile();
  write(MADE_FROM, JSON.stringify(now));
}

/** Asked before anything is made of them, so that what changes meanwhile is made again. */
const sources = () => ({ assets: stateOf('assets', 'art', 'tools'), code: stateOf('src', 'server', 'test', 'e2e') });

function stateOf(...folders) {
  const states = folders
    .flatMap(folder =>
      fs.readdirSync(folder, { recursive: true, encoding: 'utf8' }).map(name => path.join(folder, name)),
    )
    .filter(file => !file.startsWith(GENERATED))
    .sort()
    .map(file => ({ file, stat: fs.statSync(file, { throwIfNoEntry: false }) }))
    .filter(({ stat }) => stat?.isFile())
    .map(({ file, stat }) => [file, stat.mtimeMs, stat.size]);
  return hash(states);
}

/** @returns {{ assets?: string, code?: string }} */
function madeFrom() {
  const isThere = [MADE_FROM, ROOT, GENERATED].every(at => fs.existsSync(at));
  return isThere ? JSON.parse(fs.readFileSync(MADE_FROM, 'utf8')) : {};
}
