// The import rules of the house: down the floors, never up; features know one another by name or by logic;
// only the engine touches the renderer; and no file that others extend imports, through whatever, one that extends it.
import fs from 'node:fs';
import path from 'node:path';

const FLOORS = ['engine', 'uikit', 'framework', 'game'];
/** Folders of the game that all features share. */
const SHARED = new Set(['boot', 'platform', 'session', 'player', 'config', 'shell', 'widgets', 'lineup', 'bases']);
const OPEN = /(Logic|Cfg|Const|Event|Proto|Api|Util|Utils|Type)$/;

const problems = [];
const files = new Map();
for (const name of fs.readdirSync('src', { recursive: true })) {
  if (!name.endsWith('.ts') || name.endsWith('.test.ts')) continue;
  const file = path.join('src', name);
  files.set(file, read(file));
}
for (const [file, { imports }] of files) for (const one of imports) if (one.from) floors(file, one);
for (const [file, { parents }] of files)
  for (const parent of parents) {
    const way = route(parent, file);
    if (way) problems.push(`${file}: extends a class of ${parent}, which imports it: ${way.join(' > ')}`);
  }
for (const p of problems) console.error(p);
console.log(`imports: ${files.size} files, ${problems.length} problems`);
process.exitCode = problems.length ? 1 : 0;

function read(file) {
  const text = fs.readFileSync(file, 'utf8').replace(/\/\*[\s\S]*?\*\/|^\s*\/\/.*$/gm, '');
  const imports = [];
  for (const m of text.matchAll(/^(import|export)\s+(type\s+)?([^'";]*?)\s*from\s*'([^']+)'|^import\s*'([^']+)'/gm)) {
    const [, word, type, names = '', from, bare] = m;
    const listed = [...names.matchAll(/(type\s+)?([\w*]+)(?:\s+as\s+(\w+))?/g)];
    const values = type ? [] : listed.filter(([, t]) => !t).map(([, , name, as]) => as ?? name);
    const target = from ?? bare;
    if (target === 'pixi.js' && values.length && !file.startsWith('src/engine/')) problems.push(`${file}: only the engine imports the renderer`);
    imports.push({ word, values, value: !!bare || values.length > 0, from: target[0] === '.' ? resolve(file, target) : null });
  }
  const bases = [...text.matchAll(/\bextends\s+([A-Z]\w*)/g)].map(m => m[1]);
  const parents = imports.filter(i => i.word === 'import' && i.from && i.values.some(v => bases.includes(v))).map(i => i.from);
  return { imports, parents };
}

function resolve(file, target) {
  const at = path.join(path.dirname(file), target);
  return fs.existsSync(`${at}.ts`) ? `${at}.ts` : `${at}/index.ts`;
}

function floors(file, { from, value }) {
  const [, floor, room] = file.split('/');
  const [, other, next, ...rest] = from.split('/');
  const down = FLOORS.indexOf(floor) - FLOORS.indexOf(other);
  if (FLOORS.includes(floor) && FLOORS.includes(other) && down < 0) problems.push(`${file}: ${floor} must not import ${from}`);
  if (floor !== 'game' || other !== 'game' || room === next || SHARED.has(next) || !value) return;
  if (!OPEN.test(path.basename(rest.at(-1) ?? next, '.ts'))) problems.push(`${file}: of another feature only its logic, config, constants, events, protocol and utilities: ${from}`);
}

/** The shortest way of value imports from one file to another. */
function route(start, goal) {
  const ways = new Map([[start, [start]]]);
  for (const [file, way] of ways) {
    if (file === goal) return way;
    for (const i of files.get(file)?.imports ?? []) if (i.value && i.from && !ways.has(i.from)) ways.set(i.from, [...way, i.from]);
  }
  return null;
}
