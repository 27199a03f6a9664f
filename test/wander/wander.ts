// Plays the game by chance, without a browser, looking for faults.
// `npm run wander [-- name …] [--seed N] [--steps N] [--rough] [--hours N] [--newcomer]`: one walk (see WanderOptions).
// With `--later N` it begins so many minutes after noon, for events that open at set hours.
// With `--seeds N`: that many from `--seed` on, side by side; every second is rough.
import { fork } from 'node:child_process';
import { randomInt } from 'node:crypto';
import { once } from 'node:events';
import os from 'node:os';
import { parseArgs } from 'node:util';
import '../device';

const { findScreens } = await import('./findScreens');
const { PlayedGame } = await import('../playedGame');
const { seeded } = await import('../random');
const { Wanderer } = await import('./Wanderer');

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
const [seed, seeds, steps, hours] = [whole('seed'), whole('seeds', 1), whole('steps', 1), whole('hours')];
const later = whole('later');
const matching = findScreens(words);
if (!matching.length) fail(`no screen or feature is called ${words.join(' or ')}`);

const reached = seeds > 1 ? await walkMany() : await walk();
if (process.send) process.send([...reached], () => process.exit());
else {
  const missed = matching.map(screen => screen.name).filter(name => !reached.has(name));
  if (missed.length && (words.length || seeds > 1)) print(`not reached: ${missed.join(', ')}`);
  if (missed.length === matching.length) fail('none of the screens asked for was reached');
  print(`${process.exitCode ? 'faults' : 'no fault'}; ${reached.size} screens reached`);
}

async function walk(): Promise<Set<string>> {
  const { rough, newcomer } = values;
  print(`seed ${seed}, ${steps} steps${rough ? ', rough' : ''}`);
  const { mtrace } = await import('#src/framework');
  process.on('unhandledRejection', error => mtrace.error('unhandled rejection', error));
  const game = await PlayedGame.as(newcomer ? 'newcomer' : 'veteran', undefined, seed);
  if (later) {
    await game.skip(later * 60);
    await game.reconnect();
    await game.arrive();
  }
  const wanderer = new Wanderer(game, { seed, steps, rough, hours, starts: newcomer ? [] : starts() });
  await wanderer.wander().catch((error: Error) => {
    fail(`${error.message}\nagain: npm run wander -- ${argumentsOf(seed, rough).join(' ')}`);
  });
  game.close();
  return wanderer.reached;
}

/** Through the whole game, every second trip begins in the town and the others in a screen drawn by the seed. */
function starts(): string[] {
  const bare = matching.filter(screen => screen.opensBare).map(screen => screen.name);
  if (words.length) return bare;
  const random = seeded(seed);
  const drawn = bare.map(name => ({ name, place: random() })).sort((a, b) => a.place - b.place);
  return drawn.flatMap(({ name }) => ['', name]);
}

async function walkMany(): Promise<Set<string>> {
  const all = new Set<string>();
  let next = 0;
  const work = async () => {
    for (let i = next++; i < seeds; i = next++) {
      const child = fork(process.argv[1]!, argumentsOf(seed + i, values.rough || i % 2 === 1));
      child.on('message', (names: string[]) => names.forEach(name => all.add(name)));
      const [code] = (await once(child, 'close')) as [number | null];
      if (code !== 0) process.exitCode = 1;
    }
  };
  await Promise.all(Array.from({ length: Number(process.env.TEST_WORKERS) || os.availableParallelism() }, work));
  return all;
}

function argumentsOf(seed: number, rough: boolean): string[] {
  const flags = [
    hours && `--hours=${hours}`,
    later && `--later=${later}`,
    rough && '--rough',
    values.newcomer && '--newcomer',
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
