// A web font of just the letters that a few texts need, small enough to lie in the page itself.
import { deflateSync } from 'node:zlib';
import opentype from 'opentype.js';
import { face } from '../../../art/lib/faces.mjs';

/** Units per em: enough precision at this size, and a third fewer bytes than usual. */
const UNITS = 256;
/**
 * Sizes in bytes that the WOFF format fixes for its header and for each entry of its table
 * directory.
 */
const HEADER = 44;
const ENTRY = 20;

/** The font as a WOFF file. */
export function smallFont(faceName, text) {
  // OpenType takes glyph 0 for characters that the font lacks, so this one must stay first.
  const glyphs = [new opentype.Glyph({ name: '.notdef', unicode: 0, advanceWidth: UNITS, path: new opentype.Path() })];
  // Spreading the set walks whole code points, so a repeated letter is added once and a surrogate
  // pair stays one letter.
  for (const char of [...new Set(text)].sort()) {
    const glyph = face(faceName).glyph(char.codePointAt(0));
    if (!glyph) throw new Error(`the face "${faceName}" has no letter "${char}"`);
    glyphs.push(
      new opentype.Glyph({
        name: `u${char.codePointAt(0).toString(16)}`,
        unicode: char.codePointAt(0),
        advanceWidth: Math.round(glyph.advance * UNITS),
        path: outline(glyph),
      }),
    );
  }
  const font = new opentype.Font({
    familyName: 'boot',
    styleName: 'Regular',
    unitsPerEm: UNITS,
    ascender: Math.round(UNITS * 0.88),
    descender: -Math.round(UNITS * 0.12),
    glyphs,
  });
  return woff(Buffer.from(font.toArrayBuffer()));
}

/**
 * Scales from ems to whole font units, so 0.5 becomes 128, and renames the canvas-style commands
 * to those of opentype.js; `moveTo` and `lineTo` pass unchanged.
 */
function outline({ path }) {
  const to = new opentype.Path();
  for (const { command, args } of path)
    to[{ quadraticCurveTo: 'quadTo', bezierCurveTo: 'curveTo', closePath: 'close' }[command] ?? command](
      ...args.map(v => Math.round(v * UNITS)),
    );
  return to;
}

/** The same tables, each of them packed. */
function woff(font) {
  const count = font.readUInt16BE(4);
  const tables = Array.from({ length: count }, (_, i) => {
    // The table records follow a 12-byte header, 16 bytes each: tag, checksum, offset, length.
    const entry = font.subarray(12 + 16 * i, 28 + 16 * i);
    const data = font.subarray(entry.readUInt32BE(8), entry.readUInt32BE(8) + entry.readUInt32BE(12));
    const packed = deflateSync(data, { level: 9 });
    // A table that doesn't shrink must be stored as it is, since readers take equal packed and
    // full lengths to mean unpacked data.
    return { entry, size: data.length, data: packed.length < data.length ? packed : data };
  });
  // Rounds up to a multiple of four, where each table has to begin: 5 becomes 8, and 8 stays 8.
  const pad = n => (n + 3) & ~3;
  const head = Buffer.alloc(HEADER + ENTRY * count);
  let at = head.length;
  tables.forEach(({ entry, size, data }, i) => {
    entry.copy(head, HEADER + ENTRY * i, 0, 4);
    // Offset, packed length, full length, and the checksum of the unpacked table, in the order the
    // format demands.
    [at, data.length, size, entry.readUInt32BE(4)].forEach((value, k) =>
      head.writeUInt32BE(value, HEADER + ENTRY * i + 4 + 4 * k),
    );
    at += pad(data.length);
  });
  head.write('wOFF', 0);
  font.copy(head, 4, 0, 4);
  head.writeUInt32BE(at, 8);
  head.writeUInt16BE(count, 12);
  // The size of the font once unpacked, so it counts the padded full lengths and not the packed
  // ones.
  head.writeUInt32BE(12 + 16 * count + tables.reduce((sum, { size }) => sum + pad(size), 0), 16);
  head.writeUInt16BE(1, 20);
  return Buffer.concat([
    head,
    ...tables.map(({ data }) => Buffer.concat([data, Buffer.alloc(pad(data.length) - data.length)])),
  ]);
}
