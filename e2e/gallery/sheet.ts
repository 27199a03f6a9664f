import { UiPackage, UiRoot } from '#src/uikit';
import type { GalleryEntry } from './GalleryEntry';
import { loadPackages } from './loadPackages';

/** All standard elements: the theme's pieces under their names, and the controls at work. */
export const entries: GalleryEntry[] = [
  {
    screen: 'kit',
    size: [750, 2630],
    detail: 2,
    async open() {
      await loadPackages('Icon', 'Store', 'Lobby', 'Gallery');
      const sheet = UiPackage.create('ui://Gallery/Kit');
      if (!sheet) throw new Error('the sheet could not be built');
      sheet.setScale(0.5);
      UiRoot.inst.addChild(sheet);
    },
  },
];
