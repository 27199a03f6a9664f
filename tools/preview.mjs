// `npm run art -- [--paper] [--only animation] word …` draws what the words name into out/art, without a browser. A word is a look
// ("item/银两/5"), a part of the name of a picture, effect or figure, or the name of a file in art/recipes.
import fs from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';
import sharp from 'sharp';
import { glyphs } from '../art/lib/glyph.mjs';
import { path as shape, svg, T } from '../art/lib/svg.mjs';
import { animate, draw, recipe, recipes, theme } from './lib/art.mjs';
import { rasterize } from './lib/pictures.mjs';

const FOLDER = 'out/art';
const WIDTH = 1920;
const FRAMES = 8;
const CELL = WIDTH / FRAMES;
const LABEL = 24;
/**
 * Where a new sheet begins; a single tile may still be taller.
 */
const SHEET_HEIGHT = 1700;

const { values, positionals: words } = parseArgs({
  allowPositionals: true,
  options: { paper: { type: 'boolean' }, only: { type: 'string' } },
});
const [GROUND, TEXT] = values.paper ? [T.paper[200], T.ink[700]] : [T.mist[700], T.paper[200]];
/**
 * The six numbers of a matrix, as in SVG: x' = a·x + c·y + e and y' = b·x + d·y + f.
 */
const IDENTITY = [1, 0, 0, 1, 0, 0];

/** RGB pixels on which pictures are laid as the game's renderer lays them. */
class Canvas {
  /**
   * The three bytes of the ground are repeated over the whole buffer. The clamped array matters:
   * added light stops at 255 and doesn't wrap around to dark.
   */
  constructor(width, height) {
    const ground = Buffer.from(GROUND.slice(1), 'hex');
    this.width = width;
    this.height = height;
    this.pixels = Uint8ClampedArray.from(Buffer.alloc(width * height * 3, ground));
  }

  /** `matrix` takes the picture's pixels, counted with its cut margin, to ours. */
  lay({ width, height, trim, data }, matrix, { alpha = 1, add = false, clip = [0, this.width] } = {}) {
    // `trim` holds the margin cut off at the left and top, then the full width and height. Only
    // the pixels inside the margin are in `data`, so the matrix is moved by it first.
    const [a, b, c, d, x0, y0] = multiply(matrix, [1, 0, 0, 1, trim[0], trim[1]]);
    // A picture squeezed to nothing has no inverse, and nothing to show.
    const det = a * d - b * c;
    if (Math.abs(det) < 1e-6) return;
    // The reach of the turned picture along one axis, from the shares `u` and `v` of its two
    // sides, kept within bounds. From 10 with -4 and 6 it goes from 6 to 16.
    const span = (from, u, v, least, most) => [
      Math.max(least, Math.floor(from + Math.min(0, u) + Math.min(0, v))),
      Math.min(most, from + Math.max(0, u) + Math.max(0, v)),
    ];
    const [left, right] = span(x0, a * width, c * height, ...clip);
    const [top, bottom] = span(y0, b * width, d * height, 0, this.height);
    for (let y = top; y < bottom; y++)
      for (let x = left; x < right; x++) {
        // Colour already multiplied by its opacity, and the opacity itself as the fourth.
        const sum = [0, 0, 0, 0];
        // Nine points in each pixel, at 1/6, 1/2 and 5/6 both ways, smooth the edges of turned and
        // scaled pictures.
        for (let sample = 0; sample < 9; sample++) {
          const [dx, dy] = [x + ((sample % 3) + 0.5) / 3 - x0, y + (Math.floor(sample / 3) + 0.5) / 3 - y0];
          // The inverse of the matrix: from our pixel back to the picture's.
          const [u, v] = [Math.floor((d * dx - c * dy) / det), Math.floor((a * dy - b * dx) / det)];
          if (u < 0 || v < 0 || u >= width || v >= height) continue;
          const at = (v * width + u) * 4;
          // Divided by 9, so that nine opaque samples make exactly 1.
          const share = ((data[at + 3] / 255) * alpha) / 9;
          for (let i = 0; i < 3; i++) sum[i] += data[at + i] * share;
          sum[3] += share;
        }
        const to = (y * this.width + x) * 3;
        // With colour 200 at half opacity on a ground of 100: laid over gives 50 + 100 = 150,
        // added gives 100 + 100 = 200.
        for (let i = 0; i < 3; i++) this.pixels[to + i] = this.pixels[to + i] * (add ? 1 : 1 - sum[3]) + sum[i];
      }
  }

  /**
   * The glyphs are set twice: first for their width alone, then around the middle of a picture
   * with 6 to spare on each side. What is wider than the canvas is cut off.
   */
  async label(text, x) {
    const { width } = glyphs(text, { face: 'text', size: 17 });
    const { d } = glyphs(text, { face: 'text', size: 17, x: width / 2 + 6, y: LABEL / 2 });
    this.lay(await imageOf(svg(Math.ceil(width) + 12, LABEL, shape(d, TEXT)), 1), [1, 0, 0, 1, x, 0]);
  }
}

/** @type {(first: number[], second: number[]) => number[]} */
const multiply = ([a, b, c, d, x, y], [e, f, g, h, u, v]) => [
  a * e + c * f,
  b * e + d * f,
  a * g + c * h,
  b * g + d * h,
  a * u + c * v + x,
  b * u + d * v + y,
];

async function imageOf(drawing, scale) {
  const image = await rasterize(drawing, scale);
  return { ...image, data: await image.pixels() };
}

/**
 * Pictures switch at their key, numbers glide between two keys. Before the first key and after the
 * last, a number keeps the nearest value, while a picture is undefined before its first key.
 */
function valueAt({ prop, keys, ease }, time) {
  const i = keys.findLastIndex(([at]) => at <= time);
  if (prop === 'picture') return keys[i]?.[1];
  if (i < 0 || !keys[i + 1]) return keys[Math.max(0, i)][1];
  const share = (time - keys[i][0]) / (keys[i + 1][0] - keys[i][0]);
  // Every ease but "linear", a missing one too, is shown with the same soft curve: a quarter of
  // the way in time is 0.16 of the way in value.
  return keys[i][1] + (keys[i + 1][1] - keys[i][1]) * (ease === 'linear' ? share : share * share * (3 - 2 * share));
}

/** What a skeleton shows at a moment: each picture with the matrix that takes its pixels to the figure's space. */
function quadsAt({ bones, slots }, { tracks }, time, images) {
  // Undefined without a track, so that callers can fall back on the value at rest.
  const value = (on, index, prop) => {
    const track = tracks.find(one => one[on] === index && one.prop === prop);
    return track && valueAt(track, time);
  };
  const placed = [];
  // Parents must stand before their children, whose matrices build on `placed`. Tracks add to a
  // bone's place and angle but multiply its scale.
  for (const [i, { parent, x = 0, y = 0, angle = 0, scale = 1 }] of bones.entries()) {
    const turn = ((angle + (value('bone', i, 'angle') ?? 0)) * Math.PI) / 180;
    const [sx, sy] = ['scaleX', 'scaleY'].map(prop => scale * (value('bone', i, prop) ?? 1));
    const [cos, sin] = [Math.cos(turn), Math.sin(turn)];
    const own = [
      cos * sx,
      sin * sx,
      -sin * sy,
      cos * sy,
      x + (value('bone', i, 'x') ?? 0),
      y + (value('bone', i, 'y') ?? 0),
    ];
    placed.push(multiply(placed[parent] ?? IDENTITY, own));
  }
  return slots.flatMap((slot, i) => {
    const switched = value('slot', i, 'picture');
    // Undefined means that no track has spoken yet, and the slot's own picture shows; null means
    // that it was switched off.
    const name = switched === undefined ? slot.picture : switched;
    if (!name) return [];
    const [image, { x, y, w, h }] = [images[name], slot.pictures[name]];
    // Turns the picture's y, which counts down, into the figure's, which counts up, and centres it
    // on x, y. A picture 96 pixels wide, shown 104 wide at x 0, goes from -52 to 52.
    const matrix = multiply(placed[slot.bone], [w / image.trim[2], 0, 0, -h / image.trim[3], x - w / 2, y + h / 2]);
    return [{ image, matrix, add: slot.add, alpha: value('slot', i, 'alpha') ?? 1 }];
  });
}

/** One strip for each animation, its frames side by side. */
async function strips(name) {
  const { skeleton, pictures } = await animate(name);
  const images = Object.fromEntries(await Promise.all(pictures.map(async p => [p.path, await imageOf(p.svg, 1)])));
  const strip = async ([animation, data]) => {
    // Closer together at the start, where effects change fastest. For 1 s the first frame is at
    // 0.05 and the last at 0.97, short of the end, where an effect may already be gone.
    const times = Array.from({ length: FRAMES }, (_, i) => data.seconds * ((i + 1) / FRAMES) ** 1.4 * 0.97);
    const frames = times.map(time => quadsAt(skeleton, data, time, images));
    // The middles of the four sides stand for a picture's reach; a turned picture's corners can
    // stick out further. Nearly invisible pictures don't count, so they can't shrink the rest.
    const corners = frames
      .flat()
      .filter(quad => quad.alpha > 0.2)
      .flatMap(({ image: { width, height, trim }, matrix }) =>
        [
          [0.5, 0],
          [0.5, 1],
          [0, 0.5],
          [1, 0.5],
        ].map(([u, v]) => multiply(matrix, [1, 0, 0, 1, trim[0] + u * width, trim[1] + v * height]).slice(4)),
      );
    // The zero keeps the figure's origin in view, and gives an empty extent when nothing is
    // visible; the divisions below then yield Infinity and the scale is 1.5.
    const [[left, right], [bottom, top]] = [0, 1].map(i =>
      [Math.min, Math.max].map(most => most(0, ...corners.map(c => c[i]))),
    );
    // Fits a cell of 240 x 384: a figure of 200 x 200 is drawn at 1.2.
    const scale = Math.min(1.5, CELL / (right - left), (CELL * 1.6) / (top - bottom));
    const canvas = new Canvas(WIDTH, Math.ceil((top - bottom) * scale) + LABEL + 4);
    for (const [i, quads] of frames.entries()) {
      // Flips y back for the canvas, puts the middle of the extent in the middle of the frame's
      // cell and its top right under the label.
      const view = [scale, 0, 0, -scale, (i + 0.5) * CELL - ((left + right) / 2) * scale, LABEL + top * scale];
      // The quad brings its own `alpha` and `add`; the clip keeps it out of its neighbours'
      // frames.
      for (const quad of quads)
        canvas.lay(quad.image, multiply(view, quad.matrix), { ...quad, clip: [i * CELL, (i + 1) * CELL] });
    }
    const events = (data.events ?? []).map(([at, event]) => `, ${event} at ${at} s`).join('');
    await canvas.label(
      `${name}: ${animation}, ${data.seconds} s, ${Math.round(right - left)} x ${Math.round(top - bottom)}${events}`,
      0,
    );
    return canvas;
  };
  // Without --only each name is compared with itself, so all pass.
  return Promise.all(
    Object.entries(skeleton.animations)
      .filter(([one]) => (values.only ?? one) === one)
      .map(strip),
  );
}

async function tile(look) {
  // The theme's pictures come first; other looks are drawn from their recipe.
  const drawing = (await theme())[look]?.svg ?? (await draw(look));
  const [w, h] = ((await theme())[look] ?? recipe(look)).size;
  // At most 1000 high and as wide as a sheet: 2400 x 1200 is drawn at 0.8.
  const image = await imageOf(drawing, Math.min(1.5, 1000 / h, WIDTH / w));
  const canvas = new Canvas(Math.min(WIDTH, Math.max(160, image.trim[2] + 8)), image.trim[3] + LABEL + 4);
  canvas.lay(image, [1, 0, 0, 1, 0, LABEL]);
  await canvas.label(look, 0);
  return canvas;
}

/** Lays tiles out in rows, on as many sheets as they need. */
async function save(name, tiles) {
  const sheets = [[]];
  // `bottom` is the lowest edge on this sheet so far, where the next row starts.
  let [left, top, bottom] = [0, 0, 0];
  for (const { width, height, pixels } of tiles) {
    // The row is broken before the height is tested, so that a tile is measured from the row it
    // really lands in.
    if (left + width > WIDTH) [left, top] = [0, bottom];
    // At the top of a sheet there's no break, or a tile that is too high would leave an empty
    // sheet behind.
    if (top && top + height > SHEET_HEIGHT) {
      sheets.push([]);
      [left, top, bottom] = [0, 0, 0];
    }
    sheets.at(-1).push({ input: Buffer.from(pixels), raw: { width, height, channels: 3 }, left, top });
    [left, bottom] = [left + width, Math.max(bottom, top + height)];
  }
  for (const [i, parts] of sheets.entries()) {
    // Letters of any script stay: "item/银两/5" becomes item-银两-5.png, its second sheet
    // item-银两-5-2.png.
    const file = path.join(FOLDER, `${name.replace(/[^\p{L}\d_]+/gu, '-')}${i ? `-${i + 1}` : ''}.png`);
    const [width, height] = [p => p.left + p.raw.width, p => p.top + p.raw.height].map(end =>
      Math.max(...parts.map(end)),
    );
    await sharp({ create: { width, height, channels: 3, background: GROUND } })
      .composite(parts)
      .png()
      .toFile(file);
    console.log(file);
  }
}

async function tilesOf(word) {
  // A part of a name is enough, but a recipe's file must be named in full.
  const meant = ([name, { file }]) => name.includes(word) || path.basename(file, '.mjs') === word;
  const named = list => [...list].filter(meant).map(([name]) => name);
  // A recipe that takes words is drawn only when they are given.
  const looks = new Set(named(recipes.pictures).filter(look => !recipe(look).draw.length));
  // Looks with words in them, such as "item/银两/5", aren't in the list of pictures and are taken as
  // they stand. The set keeps a look from being drawn twice.
  if ((await theme())[word] || (recipe(word) && !recipes.pictures.has(word))) looks.add(word);
  const moving = await Promise.all(named([...recipes.effects, ...recipes.figures]).map(strips));
  return [...(await Promise.all([...looks].map(tile))), ...moving.flat()];
}

function stop(reason) {
  console.error(reason);
  process.exit(1);
}

if (!words.length) stop('npm run art -- [--paper] [--only animation] word …');
fs.mkdirSync(FOLDER, { recursive: true });
const tiles = await Promise.all(words.map(tilesOf));
/**
 * A word without tiles ends the run before any sheet is written, also when --only has left none of
 * its animations.
 */
const unknown = words.filter((_, i) => !tiles[i].length);
if (unknown.length) stop(`no picture, effect or figure is named by ${unknown.join(', ')}`);
// All words share the sheets, which are named after the first.
await save(words[0], tiles.flat());
