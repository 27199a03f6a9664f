// What the gallery shows: every file that stands beside its entry type and exports `entries`.
import fs from 'node:fs';

export function generate() {
  const files = fs
    .readdirSync('e2e/gallery')
    .filter(
      f => /^[a-z]\w*\.ts$/.test(f) && /export const entries\b/.test(fs.readFileSync(`e2e/gallery/${f}`, 'utf8')),
    );
  const names = files.map(f => f.slice(0, -3));
  return [
    {
      file: 'gallery.ts',
      text: `import type { GalleryEntry } from '../../e2e/gallery/GalleryEntry';\n${names.map(n => `import { entries as ${n} } from '../../e2e/gallery/${n}';\n`).join('')}\nexport const entries: GalleryEntry[] = [${names.map(n => `...${n}`).join(', ')}];\n`,
    },
  ];
}
