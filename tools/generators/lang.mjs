// The type of the complete table, so that a missing key does not compile.
import { table } from '../lib/lang.mjs';

export function generate() {
  return [{ file: 'lang.ts', text: `export interface LangTable ${type(table('zh-CN'))}\n` }];
}

function type(value, indent = '') {
  if (Array.isArray(value)) return 'string[]';
  if (typeof value === 'string') return 'string';
  const rows = Object.entries(value).map(
    ([key, v]) => `${indent}  ${/^\w+$/.test(key) ? key : `'${key}'`}: ${type(v, `${indent}  `)};\n`,
  );
  return `{\n${rows.join('')}${indent}}`;
}
