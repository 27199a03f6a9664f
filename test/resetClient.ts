/*
 * Brings the client that tests share back to a known state: it stops what runs, empties what was
 * loaded and undoes replaced settings and hooks.
 */
import { engine, fonts } from '#src/engine';
import { forgetLoggedOnce } from '#src/engine/log';
import { Application, mfGlobal, mtrace, mview } from '#src/framework';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import '#src/game/boot/Script';
import { GameCfg } from '#src/game/config/GameCfg';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { UiPackage } from '#src/uikit';

/**
 * Read on import, so this module has to be loaded before a test replaces any of them.
 */
const { read, scripts, maxDownloads, maxRequestsPerFrame } = engine.assets;
/**
 * Copies, since assigning an object back to itself would restore nothing.
 */
const [http, socket] = [{ ...httpPlatform }, { ...socketPlatform }];

/** Leaves all modules defined, with nothing running or loaded. */
export function resetClient(): void {
  Application.stop();
  msessionSteps.run('restart');
  GameCfg.forget();
  UiPackage.reset();
  engine.assets.removeAll();
  fonts.clear();
  engine.screen.resize(750, 1334);
  Object.assign(engine.assets, { read, scripts, maxDownloads, maxRequestsPerFrame });
  Object.assign(httpPlatform, http);
  Object.assign(socketPlatform, socket);
  mview.setClickHook(null);
  mfGlobal.setOnError(null);
  forgetLoggedOnce();
  mtrace.takeFaults();
}
