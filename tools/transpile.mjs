// Turns TypeScript into plain modules under .build, file by file, so that import cycles stay as harmless as they
// are in the browser. Tests, the server and the browser journeys run from there.
import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { transformSync } from 'rolldown/utils';

const FOLDERS = ['src', 'server', 'test', 'e2e'];
const ALIASES = /(from|import)(\s*\(?\s*)(['"])(#(?:src|server|test)\/|\.{1,2}\/)([^'"]+)\3/g;

export function transpile() {
  const kept = new Set();
  for (const folder of FOLDERS) {
    if (!fs.existsSync(folder)) continue;
    for (const name of fs.readdirSync(folder, { recursive: true, encoding: 'utf8' })) {
      if (!name.endsWith('.ts') || name.endsWith('.test.ts') || name.endsWith('.d.ts')) continue;
      kept.add(file(path.join(folder, name)));
    }
  }
  for (const name of fs.existsSync('.build') ? fs.readdirSync('.build', { recursive: true, encoding: 'utf8' }) : [])
    if (name.endsWith('.mjs') && !kept.has(path.join('.build', name))) fs.rmSync(path.join('.build', name));
}

function file(source) {
  const target = path.join('.build', source.replace(/\.ts$/, '.mjs'));
  // File times lose sub-millisecond precision when they are set.
  const changed = Math.floor(fs.statSync(source).mtimeMs);
  if (Math.round(fs.statSync(target, { throwIfNoEntry: false })?.mtimeMs) === changed) return target;
  const { code, errors } = transformSync(source, fs.readFileSync(source, 'utf8'), {
    lang: 'ts',
    target: 'es2022',
    sourcemap: false,
  });
  if (errors.length) throw new Error(`${source}: ${errors[0].message}`);
  fs.mkdirSync(path.dirname(target), { recursive: true });
  fs.writeFileSync(
    target,
    code.replace(
      ALIASES,
      (_, word, gap, quote, base, rest) => `${word}${gap}${quote}${resolve(target, base, rest)}${quote}`,
    ),
  );
  fs.utimesSync(target, changed / 1000, changed / 1000);
  return target;
}

function resolve(target, base, rest) {
  const at = base[0] === '#' ? path.join('.build', base.slice(1), rest) : path.join(path.dirname(target), base, rest);
  // A folder is imported by its index file.
  const source = at.replace(/^\.build\//, '');
  const whole = fs.existsSync(`${source}.ts`) ? at : fs.existsSync(`${source}/index.ts`) ? `${at}/index` : at;
  const link = path.relative(path.dirname(target), whole);
  return `${link[0] === '.' ? link : `./${link}`}${/\.(mjs|json)$/.test(link) ? '' : '.mjs'}`;
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) transpile();
