/*
 * Offers the gallery's entries after filling the gaps: a screen that no entry names, either as its
 * own or as one it passes, gets an entry from `missing` that logs an error when played.
 */
import { mtrace } from '#src/framework';
import { entries, screens } from '#src/gen/gallery';
import { board, type GalleryEntry } from '../gallery/GalleryEntry';
import { offerEntries } from '../gallery/offerEntries';

// A screen without an entry fails.
const pictured = new Set(Object.values(entries).flatMap(list => list.flatMap(entry => [entry.screen, entry.passes])));
for (const [screen, feature] of Object.entries(screens))
  if (!pictured.has(screen)) (entries[feature] ??= []).push(missing(screen, feature));
offerEntries(entries);

function missing(screen: string, feature: string): GalleryEntry {
  const play = () => mtrace.error(`${screen} has no entry in e2e/gallery/entries/${feature}.ts`);
  return board(screen, play, { as: 'visitor' });
}
