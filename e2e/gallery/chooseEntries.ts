import type { GalleryPage } from './GalleryEntry';

/** Those of a feature, or with a word in their names; all without any word. */
export function chooseEntries<Entry extends GalleryPage['entries'][number]>(
  entries: Entry[],
  words: string[],
): Entry[] {
  const small = words.map(word => word.toLowerCase());
  const wanted = entries.filter(
    ({ name, feature }) =>
      !small.length || small.some(word => word === feature.toLowerCase() || name.toLowerCase().includes(word)),
  );
  if (!wanted.length) throw new Error(`no feature or picture is called ${words.join(' or ')}`);
  return wanted;
}
