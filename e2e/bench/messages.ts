import type { Row } from './Row';

/** The largest messages, read by the game's own road and by the codec alone; needs no page. */
export async function measure(): Promise<Row[]> {
  globalThis.navigator ??= { userAgent: 'node' } as Navigator; // the renderer asks for it while it is imported
  const { protoBench } = await import('#test/protoBench');
  return protoBench().flatMap(({ name, decode, encode }) => [
    { name: `${name}: read, against the codec alone`, value: decode.ours / decode.alone, unit: 'times', limit: 1.3 },
    { name: `${name}: written`, value: encode.ours, unit: 'ms', limit: null },
  ]);
}
