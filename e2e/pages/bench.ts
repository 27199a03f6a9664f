/*
 * Picks one gallery entry for each screen and offers two lists: the benchmarks, with a single tour
 * through all the plain entries, and the entries that need more than opening a screen.
 */
import { entries } from '#src/gen/gallery';
import type { GalleryEntry } from '../gallery/GalleryEntry';
import { offerEntries } from '../gallery/offerEntries';
import { data } from './bench/data';
import { drawing } from './bench/drawing';
import { screens } from './bench/screens';
import { isPlain, tour } from './bench/tour';

/** One of the gallery's entries for each screen. */
const openings = new Map<string, GalleryEntry>();
for (const entry of Object.values(entries).flat()) {
  const { screen, device } = entry;
  // A kept entry gives way only to a plain one, and only while it is not plain itself.
  if (screen && !device && (!openings.has(screen) || (isPlain(entry) && !isPlain(openings.get(screen)!))))
    openings.set(screen, entry);
}
openings.delete('MainSceneModule'); // the login opens it
const plain = [...openings.values()].filter(isPlain);
const others = [...openings.values()].filter(entry => !isPlain(entry));

offerEntries({ bench: [tour(plain), ...screens, ...drawing, ...data], others });
