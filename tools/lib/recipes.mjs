// Finds the files of art/recipes, and knows what each of them depends on.
import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { tableFile } from '../../art/lib/tables.mjs';
import { hash } from './output.mjs';
import { SourceError } from './SourceError.mjs';

const FOLDER = 'art/recipes';
const KINDS = ['pictures', 'effects', 'figures', 'sounds'];
/** Each script is read once, as it is imported once. Tables may change while `npm run dev` runs. */
const scripts = new Map();

function script(file) {
  if (!scripts.has(file)) {
    const text = fs.readFileSync(file, 'utf8');
    const found = pattern => [...text.matchAll(pattern)].map(match => match[1]);
    const uses = found(/(?:from |import\(|new URL\()'(\.[^']+)'/g).map(name => path.join(path.dirname(file), name));
    scripts.set(file, { hash: hash(text), uses, tables: found(/\btable\('(\w+)'\)/g).map(tableFile) });
  }
  return scripts.get(file);
}

/** Changes with the script, with all that it imports, and with the tables that any of them reads. */
export function versionOf(file) {
  const files = new Set([path.normalize(file)]);
  for (const one of files) for (const used of script(one).uses) files.add(used);
  const all = [...files].map(script);
  const tables = [...new Set(all.flatMap(one => one.tables))];
  return hash(
    all.map(one => one.hash),
    ...tables.map(table => fs.readFileSync(table)),
  );
}

/** For each of KINDS, a map from names to {recipe, file, version}. Throws where two files give the same name. */
export async function readRecipes() {
  const found = Object.fromEntries(KINDS.map(kind => [kind, new Map()]));
  const names = fs
    .readdirSync(FOLDER, { recursive: true, encoding: 'utf8' })
    .filter(name => /(?<!\.test)\.mjs$/.test(name));
  for (const file of names.sort().map(name => path.join(FOLDER, name))) {
    const version = versionOf(file);
    // A file that lists its recipes from a table is run again when that has changed.
    const exported = await import(`${pathToFileURL(file).href}?state=${version}`);
    for (const kind of KINDS)
      for (const [name, recipe] of Object.entries(exported[kind] ?? {})) {
        const other = found[kind].get(name);
        if (other) throw new SourceError(`${file}: ${name} is already made by ${other.file}`);
        found[kind].set(name, { recipe, file, version });
      }
  }
  return found;
}
