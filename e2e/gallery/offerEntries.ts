import type { GalleryEntry, GalleryPage } from './GalleryEntry';
import { takePicture } from './takePicture';

/** Makes this page one that the camera can use, with these entries by feature. */
export function offerEntries(features: Record<string, GalleryEntry[]>): void {
  const entries = Object.entries(features).flatMap(([feature, list]) => list.map(entry => ({ ...entry, feature })));
  const gallery: GalleryPage = {
    entries: entries.map(({ name, feature, screen }) => ({ name, feature, screen })),
    take: (name, timed) =>
      takePicture(
        entries.find(entry => entry.name === name)!,
        timed,
      ),
  };
  Object.assign(window, { gallery });
}
