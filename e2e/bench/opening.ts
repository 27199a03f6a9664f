/*
 * Opens each screen of the gallery once, spread over three cameras, and reports the median, the
 * slowest twelve and those without a time. The cameras share the list of waiting entries and the
 * two lists of results, so the order of the results depends on which camera is done first.
 */
import { Studio } from '../gallery/Studio';
import { median, type Row } from './Row';

const CAMERAS = 3;
const NAMED = 12;

/** Every screen, opened as its first entry in the gallery opens it. */
export async function measure(): Promise<Row[]> {
  const studio = await Studio.open('gallery', { optimised: true });
  try {
    const cameras = await Promise.all(Array.from({ length: CAMERAS }, () => studio.addCamera()));
    const entries = await cameras[0]!.entries();
    // Keeps an entry if it has a screen and is the first with it: of entries for A, B and A again,
    // the first two stay.
    const waiting = entries.filter(({ screen }, i) => screen && entries.findIndex(one => one.screen === screen) === i);
    const times: { screen: string; ms: number }[] = [];
    const untimed: string[] = [];
    await Promise.all(
      cameras.map(async camera => {
        for (let entry = waiting.shift(); entry; entry = waiting.shift()) {
          const { opening } = await camera.take(entry.name, true);
          // Only a missing time counts as untimed; 0 ms is a result like others. A single untimed
          // entry passes the limit of 0.
          if (opening === undefined) untimed.push(entry.name);
          else times.push({ screen: entry.screen!, ms: opening });
        }
      }),
    );
    // `toSorted` makes a new list and leaves `times` as it is.
    const slowest = times.toSorted((a, b) => b.ms - a.ms).slice(0, NAMED);
    const all = times.map(({ ms }) => ms);
    return [
      { name: `opening a screen: the median of ${times.length}`, value: median(all), unit: 'ms', limit: 16 },
      ...slowest.map(({ screen, ms }) => ({ name: `opening ${screen}`, value: ms, unit: 'ms', limit: 100 })),
      { name: 'screens that were not timed', value: untimed.length, unit: '', limit: 0, detail: untimed.join('\n') },
    ];
  } finally {
    await studio.close();
  }
}
