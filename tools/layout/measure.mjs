// How much room a text takes, so that the publisher can place what stands beside it. The faces open slowly, therefore
// the advances of all other letters met so far are kept on the disk.
import fs from 'node:fs';
import { face } from '../../art/lib/faces.mjs';
import { CACHE, hash, write } from '../lib/output.mjs';

const FILE = `${CACHE}/advances-${hash(fs.readFileSync('package-lock.json', 'utf8'))}.json`;
let known;
let grown = false;

function load() {
  return fs.existsSync(FILE) ? JSON.parse(fs.readFileSync(FILE, 'utf8')) : { brush: {}, text: {} };
}

function advance(char, brush) {
  if (char >= '\u4e00' && char <= '\u9fff') return 1; // every Chinese character, in both faces
  const letters = (known ??= load())[brush ? 'brush' : 'text'];
  if (letters[char] === undefined) {
    const code = char.codePointAt(0);
    letters[char] = +(((brush && face('brush').glyph(code)) || face('text').glyph(code))?.advance ?? 0).toFixed(4);
    grown = true;
  }
  return letters[char];
}

export function keepAdvances() {
  if (!grown) return;
  write(FILE, JSON.stringify(known));
  grown = false;
}

/** [width, height] of a text as it will stand there; wrapped where a width is given. */
export function measure({ brush, size, space, line }, text, width = Infinity) {
  const rows = [];
  for (const part of text.replace(/\[\/?\w+(=[^\]]*)?\]/g, '').split('\n')) {
    let row = 0;
    for (const char of part) {
      const step = advance(char, brush) * size + space;
      if (row && row + step - space > width) {
        rows.push(row - space);
        row = 0;
      }
      row += step;
    }
    rows.push(Math.max(0, row - space));
  }
  return [Math.max(...rows), rows.length * size * line];
}
