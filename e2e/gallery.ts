// A picture of every screen, from a real browser: `npm run gallery [-- word …]`. A word is a feature, or part of a name.
import fs from 'node:fs';
import os from 'node:os';
import { chooseEntries } from './gallery/chooseEntries';
import { type IndexRow, updateSheets } from './gallery/contactSheets';
import type { GalleryPage } from './gallery/GalleryEntry';
import { type Camera, Studio } from './gallery/Studio';

type Entries = GalleryPage['entries'];

const OUT = 'out/gallery';
const INDEX = `${OUT}/index.json`;
/**
 * An unset, zero or non-numeric GALLERY_PAGES falls back to the available processors, at most 4.
 */
const PAGES = Number(process.env.GALLERY_PAGES) || Math.min(4, os.availableParallelism());
/** A new tab costs as much as several pictures, so a short run has only one. */
const PICTURES_PER_PAGE = 12;
const words = process.argv.slice(2);

try {
  const studio = await Studio.open('gallery');
  // The studio is closed after a failure too, or its browsers and servers would keep the process
  // running.
  await makeGallery(studio).finally(() => studio.close());
} catch (error) {
  console.error((error as Error).message);
  process.exitCode = 1;
}

async function makeGallery(studio: Studio): Promise<void> {
  const first = await studio.addCamera();
  const entries = await first.entries();
  // findIndex gives the first entry of that name, so a smaller index marks a repeat. Names are
  // file names and index keys, where a repeat would overwrite the first.
  const twice = entries.find(({ name }, i) => entries.findIndex(other => other.name === name) < i);
  if (twice) throw new Error(`two entries are called ${twice.name}`);
  const wanted = chooseEntries(entries, words);
  // With words, earlier pictures and the index stay, to be merged with the new rows below.
  if (!words.length) fs.rmSync(OUT, { recursive: true, force: true });
  fs.mkdirSync(OUT, { recursive: true });

  const taken: IndexRow[] = [];
  const waiting = [...wanted];
  // Workers share one queue; shift runs synchronously, so no entry is taken twice. Worker 0 reuses
  // the camera that listed the entries.
  const work = async (_: unknown, i: number) => {
    const camera = i ? await studio.addCamera() : first;
    for (let entry = waiting.shift(); entry; entry = waiting.shift()) taken.push(await take(camera, entry));
  };
  // With PAGES at 4, 30 pictures give ceil(30 / 12) = 3 workers, and 60 give min(4, 5) = 4.
  await Promise.all(Array.from({ length: Math.min(PAGES, Math.ceil(wanted.length / PICTURES_PER_PAGE)) }, work));

  const before = fs.existsSync(INDEX) ? (JSON.parse(fs.readFileSync(INDEX, 'utf8')) as IndexRow[]) : [];
  // Later rows win in the Map, so a new result replaces the old one of its screen.
  const rows = new Map([...before, ...taken].map(row => [row.screen, row]));
  // Workers finish in no fixed order; going through entries restores theirs and drops rows whose
  // entry is gone.
  const index = entries.flatMap(({ name }) => rows.get(name) ?? []);
  fs.writeFileSync(INDEX, JSON.stringify(index, null, 2));
  const sheets = await updateSheets(OUT, index, before, new Set(taken.map(row => row.screen)));

  const good = taken.filter(row => row.ok).length;
  console.log(`${good} of ${taken.length} pictures without a fault, in ${OUT}`);
  console.log(`contact sheets in ${OUT}/sheets${words.length ? `: ${sheets.join(' ')}` : ''}`);
  if (good < taken.length) process.exitCode = 1;
}

async function take(camera: Camera, { name, feature }: Entries[number]): Promise<IndexRow> {
  const { png, errors, ms } = await camera.take(name);
  const picture = `${name}.png`;
  // Without a new picture the old file goes, or it would pass for the current state.
  if (png) fs.writeFileSync(`${OUT}/${picture}`, png);
  else fs.rmSync(`${OUT}/${picture}`, { force: true });
  console.log(`${errors.length ? 'failed' : 'ok    '} ${name} ${ms} ms${errors.map(e => `\n       ${e}`).join('')}`);
  return { screen: name, feature, ok: !errors.length, errors, ms, picture: png && picture };
}
