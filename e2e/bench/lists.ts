import type { BenchResult } from '#test/listBench';

/** Long virtual lists against short ones; needs no page. */
export async function measure(): Promise<BenchResult[]> {
  globalThis.navigator ??= { userAgent: 'node' } as Navigator; // the renderer asks for it while it is imported
  const { benchLists } = await import('#test/listBench');
  return benchLists();
}
