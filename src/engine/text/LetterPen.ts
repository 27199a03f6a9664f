import TinySDF from '@mapbox/tiny-sdf';
import { DOMAdapter } from 'pixi.js';
import type { SDFFontJson } from './SDFFontConfig';

/** The nearest to the text face that devices have. */
const FAMILY = '"Kaiti SC", STKaiti, KaiTi, serif';
/** Parts of a coloured letter count as its lines if they are darker than this share of its mean. */
const DARK = 0.6;

/** Draws letters in the device's own fonts as distance fields like those of a published font. */
export class LetterPen extends TinySDF {
  /** Pixels around a letter. */
  declare readonly buffer: number;
  declare private readonly ctx: CanvasRenderingContext2D;

  constructor({ size, distance: [outside, inside] = [4, 4] }: SDFFontJson) {
    const radius = outside + inside;
    super({ fontSize: size, buffer: outside, radius, cutoff: inside / radius, fontFamily: FAMILY, lang: 'zh-CN' });
    const { ctx } = this;
    const measure = ctx.measureText.bind(ctx);
    ctx.measureText = text => boxed(measure(text), size);
    const read = ctx.getImageData.bind(ctx);
    ctx.getImageData = (...box: Parameters<typeof read>) => {
      const picture = read(...box);
      cutLines(picture.data);
      return picture;
    };
  }

  /** Called by the constructor above. */
  _createCanvas(size: number): HTMLCanvasElement {
    return DOMAdapter.get().createCanvas(size, size) as HTMLCanvasElement;
  }
}

/** Some hosts tell the width alone. */
function boxed(metrics: TextMetrics, size: number): TextMetrics {
  if (metrics.actualBoundingBoxAscent !== undefined) return metrics;
  const { width } = metrics;
  return {
    width,
    actualBoundingBoxLeft: 0,
    actualBoundingBoxRight: width,
    actualBoundingBoxAscent: size * 0.9,
    actualBoundingBoxDescent: size * 0.2,
  } as TextMetrics;
}

/** A coloured letter, as emoji are, is opaque all over: without its dark lines it would be a blot. */
export function cutLines(pixels: Uint8ClampedArray): void {
  let [sum, count] = [0, 0];
  const light = (i: number) => pixels[i]! * 0.3 + pixels[i + 1]! * 0.59 + pixels[i + 2]! * 0.11;
  for (let i = 0; i < pixels.length; i += 4)
    if (pixels[i + 3]! > 127) {
      sum += light(i);
      count++;
    }
  const dark = (sum / count) * DARK;
  for (let i = 0; i < pixels.length; i += 4) if (light(i) < dark) pixels[i + 3] = 0;
}
