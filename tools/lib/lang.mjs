// Language tables: assets/<locale>/lang/<SECTION>.json, one file for each section.
import fs from 'node:fs';
import path from 'node:path';
import { readJson } from './readJson.mjs';

export const locales = ['zh-CN', 'en-US'];

export function table(locale) {
  const dir = path.join('assets', locale, 'lang');
  const files = fs
    .readdirSync(dir)
    .filter(f => f.endsWith('.json'))
    .sort();
  // The keys are file names without `.json`. Sorting the files keeps their order independent of
  // how the folder is listed.
  return Object.fromEntries(files.map(f => [f.slice(0, -5), readJson(path.join(dir, f))]));
}
