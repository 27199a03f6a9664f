// `npm run wander [-- name …] [--seed N] [--steps N]`: plays the game by chance, without a browser, looking for faults.
import { randomInt } from 'node:crypto';
import { parseArgs } from 'node:util';
import './device';

/**
 * Imported dynamically, these modules load only after './device' has run.
 */
const { findScreens } = await import('./findScreens');
const { PlayedGame } = await import('./playedGame');
const { unbuiltScreens } = await import('./unbuilt');
const { Wanderer } = await import('./Wanderer');

const { values, positionals: words } = parseArgs({
  allowPositionals: true,
  options: { seed: { type: 'string', default: String(randomInt(1e6)) }, steps: { type: 'string', default: '1000' } },
});
/**
 * Text that is no number becomes NaN and is turned away below, as are fractions.
 */
const [seed, steps] = [Number(values.seed), Number(values.steps)];
if (!Number.isInteger(seed) || !Number.isInteger(steps) || steps < 1) fail('--seed and --steps take whole numbers');
const matching = findScreens(words);
if (words.length && !matching.length) fail(`no screen or feature is called ${words.join(' or ')}`);
/**
 * Screens that need data are no starting points, but still count as missed if the walk never meets
 * them.
 */
const starts = matching.filter(screen => screen.opensBare).map(screen => screen.name);

print(`seed ${seed}, ${steps} steps, from ${starts.join(', ') || 'the town'}`);
const { mtrace } = await import('#src/framework');
// With this listener a stray rejection is logged through mtrace instead of ending the process.
process.on('unhandledRejection', error => mtrace.error('unhandled rejection', error));
const game = await PlayedGame.as('veteran', undefined, seed);
const wanderer = new Wanderer(game, { seed, steps, starts });
await wanderer.wander().catch((error: Error) => {
  // The words are repeated because they choose the starts. For the word tower, seed 5 and 1000
  // steps it prints: npm run wander -- tower --seed 5 --steps 1000.
  fail(`${error.message}\nagain: npm run wander -- ${[...words, '--seed', seed, '--steps', steps].join(' ')}`);
});

const { reached } = wanderer;
const missed = matching.map(screen => screen.name).filter(name => !reached.has(name));
const unbuilt = unbuiltScreens().filter(name => game.data[name]);
if (unbuilt.length) print(`asked for, but not built: ${unbuilt.join(', ')}`);
if (missed.length) print(`not reached: ${missed.join(', ')}`);
// Of three matching screens, two missed are only printed, while three missed end the run with exit
// code 1. Without words, nothing missed counts as a failure.
if (words.length && missed.length === matching.length) fail('none of the screens asked for was reached');
print(`no fault; ${reached.size} screens reached`);
game.close();

/** The game silences the console. */
function print(line: string): void {
  process.stdout.write(`${line}\n`);
}

function fail(message: string): never {
  console.error(message);
  process.exit(1);
}
