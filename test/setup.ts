import { afterEach, beforeAll } from 'vitest';

// The renderer asks for the browser's name while it is imported.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;

const { mtrace, ScheduleManager } = await import('#src/framework/index');
mtrace.logEnable(false);

// Files share their modules, and tests of the engine end its frame without telling the scheduler.
beforeAll(() => ScheduleManager.destroy());

afterEach(() => void mtrace.takeFaults());
