import { afterEach } from 'vitest';

// The renderer asks for the browser's name while it is imported.
globalThis.navigator ??= { userAgent: 'node' } as Navigator;

const { mtrace } = await import('#src/framework/log/mtrace');
mtrace.logEnable(false);

afterEach(() => void mtrace.takeFaults());
