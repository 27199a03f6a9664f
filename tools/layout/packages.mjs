// All packages of the game, read once for everything that follows from them: the package files and the classes.
import { compile } from './compile.mjs';
import { check } from './check.mjs';
import { keepAdvances } from './measure.mjs';
import { loadSheet } from './sheet.mjs';

/** {sheet, made}: what compile() gave for each component, by package. */
export async function readPackages(dir) {
  const sheet = await loadSheet(dir);
  check(sheet);
  const made = Object.fromEntries(Object.keys(sheet.packages).map(name => [name, []]));
  for (const component of Object.values(sheet.components)) made[component.pkg].push(...compile(sheet, component));
  keepAdvances();
  return { sheet, made };
}
