// What a run would otherwise take from the machine: date, time zone and chance. Import this before anything of the game.
import { seeded } from './random';

// The renderer asks for the browser's name while it is imported.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;
process.env.TZ = 'Asia/Shanghai';

const { HandClock } = await import('#server/core/Clock');
const { engine } = await import('#src/engine');
const { mstorage, mtime, mtrace } = await import('#src/framework');
mtrace.logEnable(false);

let offset = 0;
/** The date moves with the engine's frames. */
const now = (): number => Math.round(offset + engine.frame.time * 1000);

const FrameDate = new Proxy(Date, {
  construct: (target, args, newTarget) => Reflect.construct(target, args.length ? args : [now()], newTarget),
  get: (target, key) => (key === 'now' ? now : Reflect.get(target, key)),
});

/** An empty store, seeded chance, and the date at which the tests' server starts. */
export function resetDevice(seed = 1): void {
  globalThis.Date = FrameDate;
  offset = new HandClock().now() - engine.frame.time * 1000;
  mtime.setServerTimeStamp(now());
  Math.random = seeded(seed);
  mstorage.clear();
}

export function forwardDevice(seconds: number): void {
  offset += seconds * 1000;
}
