// Language tables: assets/<locale>/lang/<SECTION>.json, one file for each section.
import fs from 'node:fs';
import path from 'node:path';

export const locales = ['zh-CN', 'en-US'];

export function table(locale) {
  const dir = path.join('assets', locale, 'lang');
  const files = fs
    .readdirSync(dir)
    .filter(f => f.endsWith('.json'))
    .sort();
  return Object.fromEntries(files.map(f => [f.slice(0, -5), JSON.parse(fs.readFileSync(path.join(dir, f), 'utf8'))]));
}
