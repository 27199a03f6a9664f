// Makes everything under dist/assets: packages, atlases, fonts, sounds, the config archive. Each maker in tools/makers
// turns one kind of source into files of bundles.
import fs from 'node:fs';
import { pathToFileURL } from 'node:url';
import * as tableColumns from '../art/tableColumns.mjs';
import { refreshRecipes } from './lib/art.mjs';
import { rowsOf, tableTexts } from './lib/configTables.mjs';
import { finish, Output, pruneCache } from './lib/output.mjs';
import { published } from './lib/published.mjs';
import { checkTableAssets } from './lib/tableAssets.mjs';

/** What each maker made last. */
const latest = new Map();

/** Runs all makers, or only some while keeping the others' earlier output. Returns whether any bundle changed. */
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
  if (!only) pruneCache();
  // Merged in a fixed order, so that the same sources give the same files.
  const outputs = [...latest.keys()].sort().map(file => latest.get(file));
  return finish([...outputs, checkTables(outputs)]);
}

function checkTables(outputs) {
  const output = new Output();
  if (outputs.some(one => one.problems.length)) return output; // earlier errors would cause many follow-up errors here
  const tables = tableTexts().map(table => ({ ...table, rows: rowsOf(table) }));
  output.problems = checkTableAssets(tables, tableColumns, published(outputs));
  return output;
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) await publish();
