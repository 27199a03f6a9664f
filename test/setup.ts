import { afterEach, beforeAll } from 'vitest';

// The renderer asks for the browser's name while it is imported.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;

const { mfGlobal, mstorage, mtrace, mview, ScheduleManager } = await import('#src/framework');
mtrace.logEnable(false);

// Files share their modules and the device's store; games leave their click sound, and tests of the engine end its frame
// without telling the scheduler.
beforeAll(() => {
  ScheduleManager.destroy();
  mstorage.clear();
  mfGlobal.setOnError(null);
  mview.setClickHook(null);
});

afterEach(() => void mtrace.takeFaults());
