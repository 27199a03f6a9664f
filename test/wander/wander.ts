// Plays the game by chance, without a browser, looking for faults.
// `npm run wander [-- word …] [--seed N] [--steps N] [--rough] [--hours N]`: games that begin as the gallery's entries do
// (all, or those of these features or with these words in their names), each on a server of its own.
// With `--newcomer`, or `--later N` minutes after noon, they begin in the town instead.
// With `--seeds N`: so many walks, side by side; every second is rough.
import { fork } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { once } from 'node:events';
import os from 'node:os';
import { parseArgs } from 'node:util';
import '../device';
import { chooseEntries } from '../../e2e/gallery/chooseEntries';

const { engine } = await import('#src/engine');
const { mtrace } = await import('#src/framework');
const { entries } = await import('#src/gen/gallery');
const { forwardDevice } = await import('../device');
const { PlayedGame } = await import('../playedGame');
const { seeded } = await import('../random');
const { TRIP_STEPS, Wanderer } = await import('./Wanderer');
const { picture, stageHeight } = await import('../../e2e/gallery/GalleryEntry');
const { prepare, reachScreen } = await import('../../e2e/gallery/reachScreen');

/** Of one game: to the entry and back, and then on from the town. */
const GAME_STEPS = 3 * TRIP_STEPS;
/** Takes the entries in an order that mixes features. */
const STRIDE = 7919;

const { values, positionals: words } = parseArgs({
  allowPositionals: true,
  options: {
    seed: { type: 'string', default: String(randomInt(1e6)) },
    seeds: { type: 'string', default: '1' },
    steps: { type: 'string', default: '1000' },
    hours: { type: 'string', default: '0' },
    later: { type: 'string', default: '0' },
    rough: { type: 'boolean', default: false },
    newcomer: { type: 'boolean', default: false },
  },
});
const { rough, newcomer } = values;
const [seed, seeds, steps] = [whole('seed'), whole('seeds', 1), whole('steps', 1)];
const [hours, later] = [whole('hours'), whole('later')];
const starts = newcomer || later ? [inTown()] : chosen();
const reached = new Set<string>();

if (seeds > 1) await walkMany();
else await walk();
if (process.send) process.send([...reached], () => process.exit());
else {
  const missed = new Set(starts.map(({ screen }) => screen!).filter(name => !reached.has(name)));
  if (missed.size && (words.length || seeds > 1)) print(`not reached: ${[...missed].join(', ')}`);
  print(`${process.exitCode ? 'faults' : 'no fault'}; ${reached.size} screens reached`);
}

function chosen() {
  const all = Object.entries(entries).flatMap(([feature, list]) => list.map(entry => ({ ...entry, feature })));
  try {
    const list = chooseEntries(all, words).filter(({ screen, posed }) => screen && !posed);
    return list.length ? list : fail(`no screen of ${words.join(' or ')} to begin at`);
  } catch (error) {
    return fail((error as Error).message);
  }
}

function inTown() {
  return picture('MainSceneModule', { as: newcomer ? 'newcomer' : 'veteran', later: later * 60 });
}

async function walk(): Promise<void> {
  print(`seed ${seed}, ${steps} steps${rough ? ', rough' : ''}`);
  process.on('unhandledRejection', error => mtrace.error('unhandled rejection', error));
  for (let game = 0; game * GAME_STEPS < steps; game++) {
    const count = Math.min(GAME_STEPS, steps - game * GAME_STEPS);
    await play(seed + game, count).catch((error: Error) => {
      process.exitCode = 1;
      print(`\n${error.message}\nagain: npm run wander -- ${argumentsOf(seed + game, count, rough).join(' ')}`);
    });
  }
}

/** A game of its own: the same seed gives the same one, whatever was played before. */
async function play(seed: number, steps: number): Promise<void> {
  const entry = starts[(seed * STRIDE) % starts.length]!;
  engine.screen.resize(engine.screen.design.width, stageHeight(entry));
  const game = await PlayedGame.start(seed);
  const wanderer = new Wanderer(game, { seed, steps, rough, hours });
  try {
    const { clock, trouble } = game.server;
    game.server.createPlayer(game.account, entry.as === 'newcomer' ? 'newcomer' : 'veteran');
    await game.local.login(game.account);
    prepare(entry, game);
    forwardDevice((clock.now() - Date.now()) / 1000);
    await reachScreen(entry, game);
    trouble.deaf = false;
    Math.random = seeded(seed);
    await wanderer.wander();
    game.close();
    PlayedGame.check();
  } catch (error) {
    throw new Error(`from ${entry.name}: ${(error as Error).message}`, { cause: error });
  } finally {
    for (const name of wanderer.reached) reached.add(name);
  }
}

async function walkMany(): Promise<void> {
  let next = 0;
  let clean = 0;
  const work = async () => {
    for (let i = next++; i < seeds; i = next++) {
      const first = seed + i * Math.ceil(steps / GAME_STEPS);
      const child = fork(process.argv[1]!, argumentsOf(first, steps, rough || i % 2 === 1));
      child.on('message', (names: string[]) => names.forEach(name => reached.add(name)));
      const [code] = (await once(child, 'close')) as [number | null];
      if (code === 0) clean++;
      else process.exitCode = 1;
      print(`seed ${first}: ${code === 0 ? 'no fault' : 'faults'}; ${reached.size} screens reached so far`);
    }
  };
  await Promise.all(Array.from({ length: Number(process.env.TEST_WORKERS) || os.availableParallelism() }, work));
  print(`${clean} of ${seeds} walks without a fault`);
}

function argumentsOf(seed: number, steps: number, rough: boolean): string[] {
  const flags = [
    hours && `--hours=${hours}`,
    later && `--later=${later}`,
    rough && '--rough',
    newcomer && '--newcomer',
  ];
  return [...words, `--seed=${seed}`, `--steps=${steps}`, ...flags.flatMap(flag => flag || [])];
}

function whole(name: 'seed' | 'seeds' | 'steps' | 'hours' | 'later', least = 0): number {
  const value = Number(values[name]);
  return Number.isInteger(value) && value >= least ? value : fail(`--${name} takes a whole number from ${least} on`);
}

/** The game silences the console. */
function print(line: string): void {
  process.stdout.write(`${line}\n`);
}

function fail(message: string): never {
  console.error(message);
  process.exit(1);
}
