// The import rules of the house: down the floors, never up; nobody imports another feature's screens;
// only the engine touches the renderer; and no file that others extend imports, through whatever, one that extends it.
import fs from 'node:fs';
import path from 'node:path';

/**
 * From the lowest to the highest; the position in this list is what `checkImport` compares.
 */
const FLOORS = ['engine', 'uikit', 'framework', 'game'];

/**
 * Has to exist before the files are read, because `read` already reports imports of the renderer.
 */
const problems = [];
const files = new Map();
for (const root of ['src', 'server'])
  for (const name of fs.readdirSync(root, { recursive: true, encoding: 'utf8' })) {
    if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
    const file = path.join(root, name);
    files.set(file, read(file));
  }
for (const [file, { imports }] of files)
  if (file.startsWith('src/')) for (const one of imports) if (one.from) checkImport(file, one);
// Tests give Node enough of a browser for the engine to load; `npm start` does not.
const toEngine = route('server/main.ts', 'src/engine/index.ts');
if (toEngine) problems.push(`the server must not load the engine: ${toEngine.join(' > ')}`);
for (const [file, { parents }] of files)
  for (const parent of parents) {
    // If the base class's file leads back to the one extending it, the subclass may be evaluated
    // before its base exists.
    const way = route(parent, file);
    if (way) problems.push(`${file}: extends a class of ${parent}, which imports it: ${way.join(' > ')}`);
  }
for (const p of problems) console.error(p);
console.log(`imports: ${files.size} files, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;

function read(file) {
  // Comments go first, so that an import or `extends` mentioned in one does not count.
  const text = fs.readFileSync(file, 'utf8').replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*$/gm, '');
  const imports = [];
  for (const m of text.matchAll(/^(import|export)\s+(type\s+)?([^'";]*?)\s*from\s*'([^']+)'|^import\s*'([^']+)'/gm)) {
    const [, word, type, names = '', from, bare] = m;
    const listed = [...names.matchAll(/(type\s+)?([\w*]+)(?:\s+as\s+(\w+))?/g)];
    // Keeps the local names of what exists at run time: `{ type A, B as C }` gives only C. The
    // alias matters because `extends` uses it.
    const values = type ? [] : listed.filter(([, t]) => !t).map(([, , name, as]) => as ?? name);
    const target = from ?? bare;
    if (target === 'pixi.js' && values.length && !file.startsWith('src/engine/'))
      problems.push(`${file}: only the engine imports the renderer`);
    imports.push({
      word,
      values,
      value: !!bare || values.length > 0,
      target,
      from: /^[.#]/.test(target) ? resolve(file, target) : null,
    });
  }
  const bases = [...text.matchAll(/\bextends\s+([A-Z]\w*)/g)].map(m => m[1]);
  // A parent is a file from which a value is imported under a name that follows `extends` here.
  const parents = imports
    .filter(i => i.word === 'import' && i.from && i.values.some(v => bases.includes(v)))
    .map(i => i.from);
  return { imports, parents };
}

function resolve(file, target) {
  // `#src/uikit` becomes src/uikit.ts if that exists, otherwise src/uikit/index.ts; packages never
  // get here.
  const at = target[0] === '#' ? target.slice(1) : path.join(path.dirname(file), target);
  return fs.existsSync(`${at}.ts`) ? `${at}.ts` : `${at}/index.ts`;
}

/** The floor, shared folder or feature that a file belongs to. */
function folderOf(file) {
  // Features count one by one: src/game/features/trial/X.ts gives src/game/features/trial. Files
  // outside src give undefined.
  return file.match(/^src\/game\/(features\/)?[^/]+|^src\/[^/]+/)?.[0];
}

function checkImport(file, { from, target }) {
  // Folders that are no floor, such as src/gen, get -1 and so never break the floor rule. A uikit
  // file importing from the game compares 3 with 1 and is reported.
  const [floor, other] = [file, from].map(name => FLOORS.indexOf(name.split('/')[1]));
  const [folder, next] = [file, from].map(folderOf);
  if (folder === 'src/gen') return;
  const forbid = why => problems.push(`${file}: ${why}: ${target}`);
  if (floor >= 0 && other > floor) forbid('imports go down the floors, never up');
  if (folder === next && target[0] === '#') forbid('within a folder, import by a relative path');
  if (folder !== next && target[0] === '.') forbid('across folders, import by the alias #src');
  if (folder === 'src/game/net' && next !== folder && next?.startsWith('src/game/'))
    forbid('net lies below the rest of the game');
  if (from.includes('/screens/') && !(folder === next && file.includes('/screens/')))
    forbid("only a feature's own screens import from its screens folder");
}

/** The shortest way of value imports from one file to another. */
function route(start, goal) {
  // A Map's loop also visits entries added while it runs, so this searches breadth-first and the
  // first way found is a shortest one. Files already reached are not added again, which ends
  // cycles. Type-only imports are left out, as they load nothing.
  const ways = new Map([[start, [start]]]);
  for (const [file, way] of ways) {
    if (file === goal) return way;
    for (const i of files.get(file)?.imports ?? [])
      if (i.value && i.from && !ways.has(i.from)) ways.set(i.from, [...way, i.from]);
  }
  return null;
}
