// All packages of the game, read once for everything that follows from them: the package files and the classes.
import { check, checkPackage } from './check.mjs';
import { compile } from './compile.mjs';
import { keepAdvances } from './measure.mjs';
import { loadSheet, pagesOf } from './sheet.mjs';

/** The cached result for each component; valid while its source and the data shared between layouts are unchanged. */
const known = new Map();
let surroundings = '';

/** {sheet, made}: what compile() gave for each component, by package. */
export async function readPackages(dir) {
  const sheet = await loadSheet(dir);
  const now = describe(sheet);
  if (now !== surroundings) known.clear();
  surroundings = now;
  const made = {};
  for (const pkg of Object.values(sheet.packages)) {
    made[pkg.name] = [];
    checkPackage(sheet, pkg);
  }
  for (const component of Object.values(sheet.components)) {
    const { parts, problems } = makeOnce(sheet, component);
    made[component.pkg].push(...parts);
    for (const p of problems) sheet.problems.add(p);
  }
  keepAdvances();
  return { sheet, made };
}

function makeOnce(sheet, component) {
  const { key, source } = component;
  const before = known.get(key);
  if (before?.source === source) return before;
  const own = { ...sheet, problems: new Set() };
  if (!component.like) check(own, component);
  const made = { source, parts: compile(own, component), problems: own.problems };
  known.set(key, made);
  return made;
}

/** The data outside a layout that its compilation depends on. */
function describe({ components, templates, pictures, looks, colors, packages }) {
  const faces = Object.values(components).map(({ key, id, root }) => [key, id, root.tag, root.at, pagesOf(root)]);
  const sizes = Object.entries(pictures).map(([name, { size, slice }]) => [name, size, slice]);
  const ids = Object.values(packages).map(pkg => [pkg.name, pkg.id]);
  return JSON.stringify([faces, sizes, ids, looks, [...looks.paper], colors, templates]);
}
