import type { GalleryPage } from '../gallery/GalleryEntry';
import { type Camera, Studio } from '../gallery/Studio';
import type { Row } from './Row';
import { trace } from './Trace';

type Entry = GalleryPage['entries'][number];

const CAMERAS = 4;
const NAMED = 10;
const OPENING = 'opening ';

/**
 * What e2e/pages/bench measures, and how every screen opens, as its first entry in the gallery opens it. `wants` chooses
 * by the entries' names.
 */
export async function measure(wants: (name: string) => boolean): Promise<Row[]> {
  const studio = await Studio.open('bench', { optimised: true });
  try {
    const first = await studio.addCamera();
    const all = await first.entries();
    const isScene = ({ feature }: Entry) => feature === 'bench';
    const entries = all.filter(
      (entry, i) =>
        wants(entry.name) && (isScene(entry) || all.findIndex(one => one.screen && one.screen === entry.screen) === i),
    );
    const waiting = [...entries.filter(isScene), ...entries.filter(entry => !isScene(entry))];
    const failed: string[] = [];
    const play = async (camera: Camera) => {
      for (let entry = waiting.shift(); entry; entry = waiting.shift()) {
        const { errors } = await camera.take(entry.name, !isScene(entry));
        if (errors.length) failed.push(`${entry.name}: ${errors.join('\n')}`);
      }
    };
    const cameras = [first];
    while (cameras.length < Math.min(CAMERAS, waiting.length)) cameras.push(await studio.addCamera());
    const rows = (await Promise.all(cameras.map(camera => trace(camera.browser, () => play(camera))))).flat();
    if (failed.length) throw new Error(failed.join('\n'));
    return summarise(
      rows,
      entries.filter(entry => !isScene(entry)).map(({ screen }) => OPENING + screen),
    );
  } finally {
    await studio.close();
  }
}

/** Of the openings, only the median and the slowest are told. */
function summarise(rows: Row[], openings: string[]): Row[] {
  if (!openings.length) return rows;
  const opened = rows.filter(({ name }) => openings.includes(name)).sort((a, b) => b.value - a.value);
  const missing = openings.filter(name => !opened.some(row => row.name === name));
  return [
    ...rows.filter(row => !opened.includes(row)),
    { ...opened[opened.length >> 1]!, name: `opening a screen: the median of ${opened.length}`, limit: 16 },
    ...opened.slice(0, NAMED),
    { name: 'openings not measured', value: missing.length, unit: '', limit: 0, detail: missing.join('\n') },
  ];
}
