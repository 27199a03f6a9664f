// Files of a worker share their modules. So that their order does not matter, each starts with the same client on the
// same device.
import { afterAll, afterEach, beforeEach, vi } from 'vitest';
import { resetDevice } from '#test/device';

if (process.env.BUILD_FAULT) throw new Error(process.env.BUILD_FAULT);

const { mtrace } = await import('#src/framework');
const { PlayedGame } = await import('#test/playedGame');
const { resetClient } = await import('#test/resetClient');

resetClient();
resetDevice();

/** A game that was started for all tests of the file outlives each of them. */
let shared = PlayedGame.running;
beforeEach(() => void (shared = PlayedGame.running));
afterEach(() => {
  if (PlayedGame.running !== shared) PlayedGame.running?.close();
  PlayedGame.check();
  mtrace.takeFaults();
});
afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
  PlayedGame.running?.close();
  PlayedGame.check();
});
