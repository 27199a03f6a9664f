// Packs pictures into pages of a bundle, so that screens draw in few calls.
import { availableParallelism } from 'node:os';
import { MaxRectsPacker } from 'maxrects-packer/dist/maxrects-packer.mjs';
import sharp from 'sharp';
import { few } from './few.mjs';
import { cached, hash } from './output.mjs';
import { drawingVersion, rasterize } from './pictures.mjs';

const SIZE = 2048;
/** For collections of which a screen shows a few: less is fetched and decoded for them. */
const SMALL_SIZE = 1024;
const GAP = 2;
/** For large pictures and those without a pixel to spare: lossy compression would show in skies and thin lines. */
const EXACT = { nearLossless: true, quality: 60, effort: 4 };
/** For pictures with more than one pixel to a unit. */
const LOSSY = { quality: 82, alphaQuality: 100, smartSubsample: true, effort: 4 };
const atOnce = few(availableParallelism());

/**
 * pictures: [{path, svg, scale?, slice?, tile?, alone?, sheet?}]. Scale is pixels to a unit, 2 unless said; `alone` gives
 * a large picture a page of its own; those of one `sheet` lie together, apart from others. Frames join the bundle under their paths (FrameData in src/engine/assets/BundleData.ts).
 */
export async function pack(output, bundle, name, pictures, { small = false } = {}) {
  const made = await Promise.all(
    pictures.map(async p => ({
      ...p,
      scale: p.scale ?? 2,
      image: await rasterize(p.svg, p.scale ?? 2, !!(p.slice || p.tile)),
    })),
  );
  const groups = new Map();
  for (const p of made) {
    const key = p.alone ? p.path : `${p.sheet ?? ''}${p.scale}`;
    groups.set(key, [...(groups.get(key) ?? []), p]);
  }
  const data = output.bundle(bundle);
  data.frames ??= {};
  data.pages ??= [];
  const pages = [...groups.values()].flatMap(group =>
    sheets(group, small).map(({ width, height, rects }) => ({ width, height, rects, scale: group[0].scale })),
  );
  const encoded = await Promise.all(pages.map(({ width, height, rects }) => encode(width, height, rects)));
  pages.forEach(({ width, height, rects, scale }, index) => {
    const pixels = encoded[index];
    const file = `${name}-${hash(pixels).slice(0, 8)}.webp`;
    output.file(bundle, file, pixels);
    const page = data.pages.push({ file, width, height, scale }) - 1;
    for (const { x, y, picture: p } of rects) {
      const [left, top, fullWidth, fullHeight] = p.image.trim;
      const whole = p.image.width === fullWidth && p.image.height === fullHeight;
      data.frames[p.path] = {
        page,
        at: [x, y, p.image.width, p.image.height],
        ...(whole ? {} : { trim: [left, top, fullWidth, fullHeight] }),
        ...(p.slice ? { slice: p.slice } : {}),
        ...(p.tile ? { tile: 1 } : {}),
      };
    }
  });
}

function sheets(group, small) {
  if (group[0].alone) {
    const { width, height } = group[0].image;
    return [{ width, height, rects: [{ x: 0, y: 0, picture: group[0] }] }];
  }
  const size = small ? SMALL_SIZE : SIZE;
  const packer = new MaxRectsPacker(size, size, GAP, {
    smart: true,
    pot: false,
    square: false,
    border: GAP,
    allowRotation: false,
  });
  const rects = group.map(picture => ({ width: picture.image.width, height: picture.image.height, picture }));
  // Unsorted, neighbours in the collection stay on one page.
  if (small) for (const rect of rects) packer.add(rect);
  else packer.addArray(rects);
  return packer.bins;
}

function encode(width, height, rects) {
  const { alone, scale } = rects[0].picture;
  const encoding = alone || scale <= 1 ? EXACT : LOSSY;
  const places = rects.map(({ x, y, picture: p }) => [x, y, hash(p.svg), p.scale]);
  const key = [drawingVersion, encoding, width, height, places];
  const encodePage = async () => {
    const page = Buffer.alloc(width * height * 4);
    for (const { x, y, picture } of rects) {
      const { width: w, height: h } = picture.image;
      const pixels = await picture.image.pixels();
      for (let row = 0; row < h; row++) pixels.copy(page, ((y + row) * width + x) * 4, row * w * 4, (row + 1) * w * 4);
    }
    return sharp(page, { raw: { width, height, channels: 4 } })
      .webp(encoding)
      .toBuffer();
  };
  return cached('pages', key, () => atOnce(encodePage));
}
