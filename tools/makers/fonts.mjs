// The two faces of the game as distance-field fonts in the bundle Loading: "3500" with all letters a text may need, and
// "brush" with those that our own texts use.
import fs from 'node:fs';
import path from 'node:path';
import sharp from 'sharp';
import { face } from '../../art/lib/faces.mjs';
import { glyphs, glyphVersion } from '../lib/glyphs.mjs';
import { cached, hash } from '../lib/output.mjs';

const BUNDLE = 'Loading';
const PAGE = 2048;
const GAP = 1;
/**
 * Size in pixels, and how far from its edge a letter's field reaches. Outside 5 carries the stroke of 4 units around text
 * of 20 and of 5 around 26; inside 2 keeps text sharp down to a third of the size.
 */
const STYLE = { size: 36, distance: [5, 2] };
/** A third fewer bytes than lossless, with no difference to be seen at 84 units. */
const ENCODING = { nearLossless: true, quality: 60, effort: 4 };
/** What players type beside our own texts. */
const TYPED = [...ascii(), ...gb2312(0xa1, 0xa3), ...gb2312(0xb0, 0xf7)];

export async function make(output) {
  const used = charactersIn('assets', /\.(xml|json|txt|csv)$/);
  const own = [...new Set([...used.keys(), ...charactersIn('src', /(?<!\.test)\.ts$/).keys()])].sort((a, b) => a - b);
  // What screens say comes first, for the later pages come after the first screen.
  const first = [...ascii(), ...charactersIn('assets', /\/(ui|lang)\//).keys()];
  const [text] = await Promise.all([
    font(output, '3500', 'text', [...new Set([...first, ...TYPED, ...own])]),
    font(output, 'brush', 'brush', [...new Set([...first, ...own])]),
  ]);
  for (const [code, place] of used)
    if (!text.has(code)) output.problem(`${place}: the font has no letter "${String.fromCodePoint(code)}"`);
}

/** Puts the font into the bundle; tells which letters it has. */
async function font(output, asset, name, codes) {
  const made = await cached('fonts', [glyphVersion, fs.readFileSync(new URL(import.meta.url)), asset, codes], () =>
    build(asset, name, codes),
  );
  output.put(BUNDLE, asset, 'font', 'json', JSON.stringify(made.json));
  output.put(BUNDLE, `${asset}-license`, 'text', 'txt', made.license);
  made.pages.forEach((page, i) =>
    output.put(BUNDLE, `${asset}${i + 1}`, 'texture', 'webp', Buffer.from(page, 'base64')),
  );
  return new Set(made.json.charData.map(c => c.id));
}

async function build(asset, name, codes) {
  const { size, distance } = STYLE;
  const { base, license } = face(name);
  const found = await glyphs(name, codes, STYLE);
  const letters = codes.filter(code => found.get(code)).map(id => ({ id, ...found.get(id) }));
  const pages = paginate(letters.filter(l => l.width));
  const round = value => Math.round(value * 100) / 100;
  const baseline = Math.round(base * size);
  return {
    license,
    pages: await Promise.all(pages.map(async page => (await encode(page)).toString('base64'))),
    json: {
      size,
      bold: 0,
      italic: 0,
      outline: 0,
      lineHeight: Math.round(size * 1.25),
      base: baseline,
      scaleW: PAGE,
      scaleH: PAGE,
      pages: pages.length,
      packed: 0,
      // Labels lift letters by the bottom padding; these offsets are true as they are.
      padding: [distance[0], distance[0], 0, distance[0]],
      spacing: [GAP, GAP],
      distance,
      pageData: pages.map((_, id) => ({ id, file: `${asset}${id + 1}.webp`, late: id > 0 })),
      charData: letters.map(({ id, x = 0, y = 0, page = 0, width = 0, height = 0, left = 0, top, advance }) => ({
        id,
        x,
        y,
        width,
        height,
        xoffset: left,
        yoffset: width ? baseline + top : 0,
        xadvance: round(advance),
        page,
      })),
    },
  };
}

/** Fills one page after the other in the order given, and writes each letter's place into it. */
function paginate(letters) {
  const pages = [];
  for (let start = 0; start < letters.length;) {
    let [fits, tooMany] = [0, letters.length - start + 1];
    while (tooMany - fits > 1) {
      const middle = (fits + tooMany) >> 1;
      if (arrange(letters.slice(start, start + middle)) <= PAGE) fits = middle;
      else tooMany = middle;
    }
    const page = letters.slice(start, start + fits);
    const height = arrange(page);
    for (const letter of page) letter.page = pages.length;
    pages.push({ height, letters: page });
    start += fits;
  }
  return pages;
}

/** Rows of letters of like height; tells how high they stand. */
function arrange(letters) {
  let [x, y, row] = [GAP, GAP, 0];
  for (const letter of [...letters].sort((a, b) => b.height - a.height || a.id - b.id)) {
    if (x + letter.width + GAP > PAGE) {
      x = GAP;
      y += row + GAP;
      row = 0;
    }
    row ||= letter.height;
    Object.assign(letter, { x, y });
    x += letter.width + GAP;
  }
  return y + row + GAP;
}

function encode({ height, letters }) {
  const pixels = Buffer.alloc(PAGE * height);
  for (const { x, y, width, height: rows, pixels: from } of letters)
    for (let row = 0; row < rows; row++) from.copy(pixels, (y + row) * PAGE + x, row * width, (row + 1) * width);
  return cached('font-pages', [hash(pixels), ENCODING], () =>
    sharp(pixels, { raw: { width: PAGE, height, channels: 1 } })
      .webp(ENCODING)
      .toBuffer(),
  );
}

/** Every character beyond ASCII in files of these names, and the place where it was first seen. */
function charactersIn(dir, names) {
  const seen = new Map();
  for (const name of fs.readdirSync(dir, { recursive: true }).sort()) {
    if (!names.test(name) || name.startsWith('gen/')) continue;
    const file = path.join(dir, name);
    const text = fs.readFileSync(file, 'utf8');
    for (const char of new Set(text.replace(/[\s\0-\x7f]+/g, ''))) {
      const code = char.codePointAt(0);
      if (!seen.has(code)) seen.set(code, `${file}:${text.slice(0, text.indexOf(char)).split('\n').length}`);
    }
  }
  return seen;
}

function ascii() {
  return Array.from({ length: 95 }, (_, i) => 32 + i);
}

/** Characters of the national standard by their first byte: a1 to a3 marks and numbers, b0 to d7 common ones, up to f7 rare ones. */
function gb2312(from, to) {
  const decoder = new TextDecoder('gb2312');
  const codes = [];
  for (let a = from; a <= to; a++)
    for (let b = 0xa1; b <= 0xfe; b++) {
      const code = decoder.decode(new Uint8Array([a, b])).codePointAt(0);
      if (code !== 0xfffd && (code < 0xe000 || code > 0xf8ff)) codes.push(code);
    }
  return codes;
}
