// Makes everything under dist/assets: packages, atlases, fonts, sounds, the config archive. Each maker in tools/makers
// turns one kind of source into files of bundles.
import fs from 'node:fs';
import { pathToFileURL } from 'node:url';
import { refreshRecipes } from './lib/art.mjs';
import { finish, Output } from './lib/output.mjs';

/** What each maker made last. */
const latest = new Map();

/** Runs all makers, or only some while what the others made before stays. Tells whether any bundle changed. */
export async function publish(only) {
  const makers =
    only ??
    fs.readdirSync(new URL('makers/', import.meta.url)).filter(f => f.endsWith('.mjs') && !f.endsWith('.test.mjs'));
  await refreshRecipes();
  await Promise.all(
    makers.map(async file => {
      const output = new Output();
      await (await import(`./makers/${file}`)).make(output);
      latest.set(file, output);
    }),
  );
  // In one order, whoever ended first: the same sources give the same files.
  return finish([...latest.keys()].sort().map(file => latest.get(file)));
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await publish();
