// What the gallery's page can't look up by itself: the files of entries, and the screens that exist.
import fs from 'node:fs';

const modulesIn = folder =>
  fs
    .readdirSync(folder)
    .filter(file => /^\w+\.ts$/.test(file))
    .map(file => file.slice(0, -3))
    .sort();

/** A class with an empty body, or a secret-space panel, only reserves its name and has nothing to picture. */
const SCREEN_CLASS = /^@fClass\('(\w+)'\)(?!\n.* (?:\{\}|SecretSpacePanel \{)$)/gm;

/** Each screen's name, and the feature or shared folder that holds it. */
function findScreens() {
  const screens = {};
  const known = new Set(fs.readFileSync('src/game/config/ModuleName.ts', 'utf8').match(/\w+/g));
  for (const file of fs.readdirSync('src/game', { recursive: true, encoding: 'utf8' }).sort()) {
    if (!file.endsWith('.ts') || file.endsWith('.test.ts')) continue;
    const [folder, feature] = file.split(/[\\/]/);
    for (const [, name] of fs.readFileSync(`src/game/${file}`, 'utf8').matchAll(SCREEN_CLASS))
      if (known.has(name)) screens[name] = folder === 'features' ? feature : folder;
  }
  return screens;
}

export function generate() {
  const entries = modulesIn('e2e/gallery/entries');
  const gallery = [
    "import type { GalleryEntry } from '../../e2e/gallery/GalleryEntry';",
    ...entries.map(name => `import { entries as ${name} } from '../../e2e/gallery/entries/${name}';`),
    `export const entries: Record<string, GalleryEntry[]> = { ${entries.join(', ')} };`,
    `export const screens: Record<string, string> = ${JSON.stringify(findScreens(), null, 2)};`,
  ];
  return [{ file: 'gallery.ts', text: `${gallery.join('\n')}\n` }];
}
