import { entries, screens } from '#src/gen/gallery';
import { picture } from '../gallery/GalleryEntry';
import { offerEntries } from '../gallery/offerEntries';

// A screen without an entry is opened by the veteran, without data.
const pictured = new Set(Object.values(entries).flatMap(list => list.map(entry => entry.screen)));
for (const [screen, feature] of Object.entries(screens))
  if (!pictured.has(screen)) (entries[feature] ??= []).push(picture(screen));
offerEntries(entries);
