// Turns TypeScript into plain modules under .build, file by file, so that import cycles stay as harmless as they
// are in the browser. Tests, the server and the browser journeys run from there.
import fs from 'node:fs';
import path from 'node:path';
import { pathToFileURL } from 'node:url';
import { transformSync } from 'rolldown/utils';
import { write } from './lib/output.mjs';
import { SourceError } from './lib/SourceError.mjs';

const FOLDERS = ['src', 'server', 'test', 'e2e'];
/**
 * Matches only relative paths and those starting with #src/, #server/ or #test/; package names and
 * node: modules stay as they are. In from '#src/a/b' the base is #src/ and the rest is a/b.
 */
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
  // Removes modules whose source was deleted or renamed, so that no import finds them any more.
  for (const name of fs.existsSync('.build') ? fs.readdirSync('.build', { recursive: true, encoding: 'utf8' }) : [])
    if (name.endsWith('.mjs') && !kept.has(path.join('.build', name))) fs.rmSync(path.join('.build', name));
}

function file(source) {
  const target = path.join('.build', source.replace(/\.ts$/, '.mjs'));
  const { code, errors } = transformSync(source, fs.readFileSync(source, 'utf8'), {
    lang: 'ts',
    target: 'es2022',
    sourcemap: false,
  });
  if (errors.length) throw new SourceError(`${source}: ${errors[0].message}`);
  write(
    target,
    code.replace(
      ALIASES,
      (_, word, gap, quote, base, rest) => `${word}${gap}${quote}${resolve(target, base, rest)}${quote}`,
    ),
  );
  return target;
}

/**
 * For the target .build/test/x.mjs, #src/engine first becomes .build/src/engine; if only
 * src/engine/index.ts exists, the link is ../src/engine/index.mjs.
 */
function resolve(target, base, rest) {
  const at = base[0] === '#' ? path.join('.build', base.slice(1), rest) : path.join(path.dirname(target), base, rest);
  // A folder is imported by its index file.
  const source = at.replace(/^\.build\//, '');
  // Looks among the sources, since the imported module may not have been written yet. A file wins
  // over a folder of the same name.
  const whole = fs.existsSync(`${source}.ts`) ? at : fs.existsSync(`${source}/index.ts`) ? `${at}/index` : at;
  const link = path.relative(path.dirname(target), whole);
  // For a neighbour path.relative gives a bare b, which Node.js would take for a package, hence
  // the ./ in front.
  return `${link[0] === '.' ? link : `./${link}`}${/\.(mjs|json)$/.test(link) ? '' : '.mjs'}`;
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) transpile();
