import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Reader } from './Downloader';

/** Reads files under a folder at once, for tests: a load then ends in the next frame. Browsers never import this. */
export function nodeReader(root: string): Reader {
  return url => new Uint8Array(readFileSync(join(root, url)));
}
