// Pictures that code names: 'T_…', or the beginning of several such names.
import fs from 'node:fs';
import path from 'node:path';
import { value } from './read.mjs';

const CODE = 'src/game';

/** What is missing, as file:line: what and where to write it. */
export function checkCode(sheet) {
  const names = Object.values(sheet.packages).flatMap(pkg => pkg.pictures.map(n => value(n, 'name')));
  const files = fs
    .readdirSync(CODE, { recursive: true, encoding: 'utf8' })
    .filter(f => f.endsWith('.ts') && !f.endsWith('.test.ts'));
  return files.flatMap(f => {
    const text = fs.readFileSync(path.join(CODE, f), 'utf8');
    const missing = [...text.matchAll(/'(T_\w+)'/g)].filter(
      ([, name]) => !names.some(known => known?.startsWith(name)),
    );
    return missing.map(
      m =>
        `${CODE}/${f}:${text.slice(0, m.index).split('\n').length}: no picture ${m[1]}; write <picture name="${m[1]}" look="…"/> into the package.xml of its package`,
    );
  });
}
