// The two faces of the game as distance-field fonts in the bundle Loading: "3500" with all letters a text may need, and
// "brush" with those that our own texts use. A font comes with its first page; the others load when a text needs them.
import fs from 'node:fs';
import path from 'node:path';
import sharp from 'sharp';
import { face } from '../../art/lib/faces.mjs';
import { ASCII, fontPages, TYPED } from '../lib/fonts/fontPages.mjs';
import { GlyphSet, glyphVersion } from '../lib/fonts/glyphs.mjs';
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
/** The brush face draws these too tall, each at its own height: they come from the text face. */
const NOT_BRUSHED = new Set(Array.from('【】', char => char.codePointAt(0)));
/** Pages are drawn anew when this file changes. */
const pageVersion = hash([fs.readFileSync(new URL(import.meta.url))]);
/** The layouts, texts and tables of the screens up to the town, whose letters make the first page. */
const FIRST_SCREENS =
  /^(Loading|Login|Notice|Lobby)\/ui\/|\/lang\/(LOADING|LOGIN|NOTICE|ALERT|NET)\.|\/login_\w+\.json$/;
/** What the local account service says there, its notice too. */
const FIRST_ANSWERS = /AccountService\.ts$/;

export async function make(output) {
  const used = charactersIn('assets', /\.(xml|json|txt|csv)$/);
  const inCode = ['src', 'server'].flatMap(folder => [...charactersIn(folder, /(?<!\.test)\.ts$/).keys()]);
  const own = [...used.keys(), ...inCode];
  const first = [
    ...ASCII,
    ...new Set([...charactersIn('assets', FIRST_SCREENS).keys(), ...charactersIn('server', FIRST_ANSWERS).keys()]),
  ];
  const brushed = codes => codes.filter(code => !NOT_BRUSHED.has(code));
  const brushPages = fontPages({ first: brushed(first), own: brushed(own) });
  const [text] = await Promise.all([
    font(output, '3500', 'text', fontPages({ first, own, typed: TYPED }), fontPages({ first, own }).length),
    font(output, 'brush', 'brush', brushPages, brushPages.length),
  ]);
  for (const [code, file] of used)
    if (!text.has(code))
      output.problem(`${placeOf(code, file)}: the font has no letter "${String.fromCodePoint(code)}"`);
}

/** Puts the font into the bundle; returns its letters by code. The first `ownPages` have all that our own texts need. */
async function font(output, asset, name, codesByPage, ownPages) {
  const glyphs = new GlyphSet(name, codesByPage.flat(), STYLE);
  // Opening the text face takes seconds.
  const { base, license } = await cached('font-faces', [glyphVersion, name], () => {
    const { base, license } = face(name);
    return { base, license };
  });
  const baseline = Math.round(base * STYLE.size);
  const pages = await Promise.all(codesByPage.map(codes => page(glyphs, codes))).finally(() => glyphs.close());

  const letters = new Map();
  pages.forEach(({ picture, placed }, index) => {
    output.put(BUNDLE, `${asset}${index + 1}`, 'texture', 'webp', picture);
    for (const { id, x = 0, y = 0, width = 0, height = 0, left = 0, top, advance } of placed) {
      if (letters.has(id)) continue;
      const [yoffset, xadvance] = [width ? baseline + top : 0, Math.round(advance * 100) / 100];
      letters.set(id, { id, x, y, width, height, xoffset: left, yoffset, xadvance, page: index });
    }
  });
  const { size, distance } = STYLE;
  const json = {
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
    pageData: pages.map((_, id) => ({ id, file: `${asset}${id + 1}.webp`, late: id > 0, own: id < ownPages })),
    charData: [...letters.values()],
  };
  output.put(BUNDLE, asset, 'font', 'json', JSON.stringify(json));
  output.put(BUNDLE, `${asset}-license`, 'text', 'txt', license);
  return letters;
}

/** The picture of one page, and the metrics and places of its letters. */
async function page(glyphs, codes) {
  const key = [pageVersion, glyphVersion, glyphs.face, STYLE, ENCODING, codes];
  const { picture, placed } = await cached('font-pages', key, async () => {
    const letters = await glyphs.get(codes);
    const picture = await drawPage(letters.filter(letter => letter.width));
    return { picture: picture.toString('base64'), placed: letters.map(letter => ({ ...letter, pixels: undefined })) };
  });
  return { picture: Buffer.from(picture, 'base64'), placed };
}

function drawPage(letters) {
  const height = arrange(letters);
  if (height > PAGE)
    throw new Error(`${letters.length} letters do not fit one font page: see tools/lib/fonts/fontPages.mjs`);
  const pixels = Buffer.alloc(PAGE * height);
  for (const { x, y, width, height: rows, pixels: from } of letters)
    for (let row = 0; row < rows; row++) from.copy(pixels, (y + row) * PAGE + x, row * width, (row + 1) * width);
  return sharp(pixels, { raw: { width: PAGE, height, channels: 1 } })
    .webp(ENCODING)
    .toBuffer();
}

/** Gives each letter its place, in rows of like height; returns the height of all rows. */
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

/** Every character beyond ASCII in files of these names, and the first file that has it. */
function charactersIn(dir, names) {
  const seen = new Map();
  for (const name of fs.readdirSync(dir, { recursive: true, encoding: 'utf8' }).sort()) {
    if (!names.test(name) || name.startsWith('gen/')) continue;
    const file = path.join(dir, name);
    for (const char of new Set(fs.readFileSync(file, 'utf8').replace(/[\s\0-\x7f]+/g, '')))
      if (!seen.has(char.codePointAt(0))) seen.set(char.codePointAt(0), file);
  }
  return seen;
}

function placeOf(code, file) {
  const text = fs.readFileSync(file, 'utf8');
  return `${file}:${text.slice(0, text.indexOf(String.fromCodePoint(code))).split('\n').length}`;
}
