import fs from 'node:fs';
import { SourceError } from './SourceError.mjs';

/** For JSON that people edit: a mistake is told with file and line. */
export const readJson = file => parseJson(file, fs.readFileSync(file, 'utf8'));

export function parseJson(file, text) {
  try {
    return JSON.parse(text);
  } catch (error) {
    const at = Number(/position (\d+)/.exec(error.message)?.[1] ?? text.length);
    throw new SourceError(`${file}:${text.slice(0, at).split('\n').length}: ${error.message}`, { cause: error });
  }
}
