// The project's commands. Needs nothing but Node.js: what is missing is installed first.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { publisherOptions } from './lib/publisherOptions.mjs';
import { SourceError } from './lib/SourceError.mjs';

// The paths below, such as package-lock.json and .build, are relative, so this lets the commands
// work from whatever folder they are started in.
process.chdir(fileURLToPath(new URL('..', import.meta.url)));
/**
 * Without a command the name is '', which matches no entry, so the list of commands is printed and
 * the exit code is 2.
 */
const [name = '', ...rest] = process.argv.slice(2);
const CODE = ['src', 'server', 'test', 'e2e', 'tools', 'art', 'vite.config.ts', 'vitest.config.ts'];
const MINI_CODE = '.build/minigame';

const commands = {
  start: () => {
    build();
    run('node', ['.build/server/main.mjs', ...rest]);
  },
  dev: () => run('node', ['tools/dev.mjs', ...rest]),
  /** With arguments, runs only the headless tests whose paths contain them. */
  test: async () => {
    prepare();
    run('node_modules/.bin/vitest', ['run', ...rest]);
    if (rest.length) return;
    build();
    await packMiniGame();
    run('node', ['.build/e2e/journeys.mjs', '--if-possible']);
  },
  typecheck: async () => {
    await generate();
    run('node_modules/.bin/tsc', []);
    run('node_modules/.bin/tsc', ['--project', 'tools']);
  },
  lint: async () => {
    await generate();
    run('node_modules/.bin/oxlint', ['--deny-warnings', ...CODE]);
    run('node_modules/.bin/oxfmt', ['--check', ...CODE]);
    run('node', ['tools/check-imports.mjs']);
    run('node', ['tools/check-tables.mjs']);
  },
  art: () => run('node', ['tools/preview.mjs', ...rest]),
  format: () => run('node_modules/.bin/oxfmt', CODE),
  build: async () => {
    build();
    await packMiniGame();
  },
  gallery: () => {
    prepare();
    run('node', ['.build/e2e/gallery.mjs', ...rest]);
  },
  wander: () => {
    prepare();
    run('node', ['.build/test/wander/wander.mjs', ...rest]);
  },
  month: () => {
    prepare();
    run('node', ['.build/test/month/month.mjs', ...rest]);
  },
  journey: async () => {
    build();
    await packMiniGame();
    run('node', ['.build/e2e/journeys.mjs', ...rest]);
  },
  bench: async () => {
    build();
    await packMiniGame();
    run('node', ['.build/e2e/bench.mjs', ...rest]);
  },
};
/** What a command does in a process of its own, whose memory is free again afterwards. */
const steps = {
  prepare: async () => (await import('./prepare.mjs')).prepare(),
  refresh: async () => (await import('./prepare.mjs')).refresh(),
};
const job = steps[name] ?? commands[name];
if (!job) {
  console.error(`npm run ${Object.keys(commands).join(', ')}`);
  process.exit(2);
}
// A step belongs to a process that is using the packages.
if (!steps[name]) install();
// A SourceError shows just its message and ends with 1; tools/testSetup.mjs collects that text
// from a refresh step. Any other error keeps its stack trace.
try {
  await job();
} catch (error) {
  if (!(error instanceof SourceError)) throw error;
  console.error(error.message);
  process.exit(1);
}
// The parent's spawnSync waits until this process ends, so a handle left open by a step must not
// keep it alive.
if (steps[name]) process.exit();

/** Writes src/gen: component classes, message types, the list of modules. */
async function generate() {
  await (await import('./generate.mjs')).generate();
}
/**
 * Starts this same file again with the name of a step, which leads to steps.prepare. A failure
 * there ends this process too, through run.
 */
function prepare() {
  const { execArgv, env } = publisherOptions;
  run('node', [...execArgv, 'tools/run.mjs', 'prepare'], env);
}
function build() {
  console.log('publishing assets …');
  prepare();
  console.log('bundling the code …');
  // Vite is set not to empty dist, where the assets lie, so code from earlier builds is removed
  // here.
  rmSync('dist/code', { recursive: true, force: true });
  run('node_modules/.bin/vite', ['build', '--logLevel', 'warn']);
}
async function packMiniGame() {
  await (await import('./miniCode.mjs')).writeMiniCode(MINI_CODE);
  (await import('./minigame.mjs')).packMiniGame({ code: MINI_CODE });
}

/**
 * The mark holds the hash of the lock file last installed, so npm ci runs again after
 * package-lock.json changes or node_modules is deleted. It is written last: if npm ci fails, run
 * ends the process first and the next start tries again.
 */
function install() {
  const lock = createHash('sha256').update(readFileSync('package-lock.json')).digest('hex');
  const mark = 'node_modules/.installed';
  if (existsSync(mark) && readFileSync(mark, 'utf8') === lock) return;
  console.log('installing packages …');
  run('npm', ['ci', '--no-audit', '--no-fund']);
  writeFileSync(mark, lock);
}

/**
 * Returns only if the command ended with 0; otherwise the whole process ends, so callers chain
 * steps without checking. The status is null when the command could not start or was ended by a
 * signal, and then becomes 1.
 */
function run(command, args, env = process.env) {
  const { status, signal, error } = spawnSync(command, args, { stdio: 'inherit', env });
  if (status === 0) return;
  if (error) console.error(`${command} could not start: ${error.message}`);
  if (signal) console.error(`${command} was ended by ${signal}`);
  process.exit(status ?? 1);
}
