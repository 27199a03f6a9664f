// The two faces of the game as outlines, read from their npm packages.
//   face('text').glyph(0x4e00)   {advance, path, box}, or nothing where the face lacks the character
import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import * as fontkit from 'fontkit';

const require = createRequire(import.meta.url);
const SOURCES = { brush: ['ma-shan-zheng', 400], text: ['lxgw-wenkai', 700] };
/** The brush's 4 reads as a 9 in small numbers, so the text face writes it. */
const LEFT_OUT = { brush: '4', text: '' };
const known = {};

export function face(name) {
  return (known[name] ??= open(...SOURCES[name], LEFT_OUT[name]));
}

// The packages are cut into files by unicode range; their stylesheet says which file holds what.
function open(pkg, weight, leftOut) {
  const dir = dirname(require.resolve(`@fontsource/${pkg}/package.json`));
  const fonts = {};
  const subsets = readFileSync(join(dir, `${weight}.css`), 'utf8')
    .split('@font-face')
    .slice(1)
    .map(rule => ({
      file: rule.match(/url\(\.\/(files\/[^)]+\.woff2)\)/)[1],
      ranges: (rule.match(/unicode-range:\s*([^;]+)/)?.[1] ?? 'U+0-10FFFF').split(',').map(range => {
        const [from, to = from] = range
          .trim()
          .slice(2)
          .split('-')
          .map(hex => parseInt(hex, 16));
        return [from, to];
      }),
    }));
  const fontOf = code => {
    const subset = subsets.find(s => s.ranges.some(([from, to]) => code >= from && code <= to));
    return subset && (fonts[subset.file] ??= fontkit.create(readFileSync(join(dir, subset.file))));
  };
  const glyphs = new Map();
  return {
    license: readFileSync(join(dir, 'LICENSE'), 'utf8'),
    /** Where the baseline lies below the top of the font size, as browsers place it. */
    get base() {
      const { ascent, descent, unitsPerEm } = fontOf(0x4e00);
      return 0.5 + (ascent + descent) / 2 / unitsPerEm;
    },
    /** All numbers in shares of the font size, y upward from the baseline. */
    glyph(code) {
      if (!glyphs.has(code)) {
        const font = leftOut.includes(String.fromCodePoint(code)) ? null : fontOf(code);
        const glyph = font?.hasGlyphForCodePoint(code) ? font.glyphForCodePoint(code) : null;
        const k = font ? 1 / font.unitsPerEm : 1;
        glyphs.set(
          code,
          glyph && {
            advance: glyph.advanceWidth * k,
            path: glyph.path.commands.map(c => ({ command: c.command, args: c.args.map(v => v * k) })),
            box: scaled(glyph.path.bbox, k),
          },
        );
      }
      return glyphs.get(code);
    },
  };
}
const scaled = (b, k) => ({ minX: b.minX * k, minY: b.minY * k, maxX: b.maxX * k, maxY: b.maxY * k });
