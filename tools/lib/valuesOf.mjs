import { rolldown } from 'rolldown';

/** What a module of the game exports, for modules that only define data. */
export async function valuesOf(file) {
  const bundle = await rolldown({ input: file });
  const { output } = await bundle.generate({ format: 'esm' });
  return import(`data:text/javascript,${encodeURIComponent(output[0].code)}`);
}
