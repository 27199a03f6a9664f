// Files of a worker share their modules. So that their order does not matter, each starts with the whole game defined,
// nothing running, no tables read and the same device.
import { afterAll, afterEach, beforeEach, vi } from 'vitest';
import { resetDevice } from '#test/device';

const { engine } = await import('#src/engine');
const { Application, mfGlobal, mtrace, mview, ScheduleManager } = await import('#src/framework');
const { GameCfg } = await import('#src/game/config/GameCfg');
const { PlayedGame } = await import('#test/playedGame');

Application.stop();
ScheduleManager.destroy();
GameCfg.forget();
engine.screen.resize(750, 1334);
mview.setClickHook(null);
mfGlobal.setOnError(null);
resetDevice();
mtrace.takeFaults();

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
