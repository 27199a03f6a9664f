/*
 * Plays the chosen bench entries in several browsers at once and gathers the rows that they mark.
 * The cameras draw from one list of names, and each browser is traced for as long as its camera
 * finds work. `summarise` then shortens the rows of openings, and a last row counts the entries
 * with errors.
 */
import { type Camera, Studio } from '../gallery/Studio';
import type { Row } from './Row';
import { trace } from './Trace';

const CAMERAS = 4;
const NAMED = 10;
const OPENING = 'opening ';

/** All that e2e/pages/bench measures. `wants` chooses by the entries' names. */
export async function measure(wants: (name: string) => boolean): Promise<Row[]> {
  const studio = await Studio.open('bench', { optimised: true });
  try {
    const cameras = [await studio.addCamera()];
    const waiting = (await cameras[0]!.entries()).map(({ name }) => name).filter(wants);
    // The first camera is needed to list the entries; more come only if there is work for them.
    // Two entries get two cameras, twenty get four.
    while (cameras.length < Math.min(CAMERAS, waiting.length)) cameras.push(await studio.addCamera());
    const failed: string[] = [];
    const play = async (camera: Camera) => {
      // `shift` takes a name off the list before anything is awaited, so no two cameras get the
      // same entry.
      for (let name = waiting.shift(); name; name = waiting.shift()) {
        const { errors } = await camera.take(name, true);
        if (errors.length) failed.push(`${name}: ${errors.join('\n')}`);
      }
    };
    const rows = (await Promise.all(cameras.map(camera => trace(camera.browser, () => play(camera))))).flat();
    const faults = { name: 'entries with faults', value: failed.length, unit: '', limit: 0, detail: failed.join('\n') };
    return [...summarise(rows), faults];
  } finally {
    await studio.close();
  }
}

/** Of all openings, tells the median and the slowest. */
function summarise(rows: Row[]): Row[] {
  const openings = rows.filter(({ name }) => name.startsWith(OPENING)).sort((a, b) => b.value - a.value);
  if (!openings.length) return rows;
  // The slowest come first, so of 9, 7, 5 and 3 ms index 2 gives 5, the lower of the middle two.
  // The copy keeps that row's `disturbed`.
  const median = { ...openings[openings.length >> 1]!, name: `${OPENING}a screen: the median of ${openings.length}` };
  return [...rows.filter(row => !openings.includes(row)), { ...median, limit: 16 }, ...openings.slice(0, NAMED)];
}
