import type { Texture } from 'pixi.js';
import type { SpriteFrame } from './assets/Asset';
import type { Color } from './Color';
import { Component } from './Component';
import { clamp } from './math';
import { type Blend, QuadPart } from './render/QuadPart';

/** sliced: the corners keep their size, the middle stretches. tiled: the picture repeats at its own size. */
export type SpriteMode = 'simple' | 'sliced' | 'tiled';

const WHOLE = [0, 0, 1, 1] as const;
/** Above this count the tiles are enlarged, so that one sprite does not fill a whole batch. */
const MOST_TILES = 4096;

/**
 * A picture that fills its node's rectangle. A node without a size takes the picture's. It is tinted with the node's
 * colour.
 */
export class Sprite extends Component {
  private picture: SpriteFrame | null = null;
  private layout: SpriteMode = 'simple';
  private mix: Blend = 'normal';
  private flooded: Color | null = null;
  /** left, top, right, bottom as shares of the rectangle, y downward */
  private shown: readonly [number, number, number, number] = WHOLE;
  private part: QuadPart | null = null;
  private used = 0;

  get frame(): SpriteFrame | null {
    return this.picture;
  }
  set frame(value: SpriteFrame | null) {
    if (value === this.picture) return;
    value?.addRef();
    if (this.running) {
      value?.addViewer();
      this.picture?.removeViewer();
    }
    this.picture?.decRef();
    this.picture = value;
    if (value && !this.node.width && !this.node.height) this.node.setSize(value.width, value.height);
    this.refresh();
  }

  get mode(): SpriteMode {
    return this.layout;
  }
  set mode(value: SpriteMode) {
    if (value === this.layout) return;
    this.layout = value;
    this.refresh();
  }

  get blend(): Blend {
    return this.mix;
  }
  set blend(value: Blend) {
    if (value === this.mix) return;
    this.mix = value;
    this.part = null; // a change of blend mode needs new batches
    this.refresh();
  }

  /** Fills the picture's shape with one colour, as for a hit flash. */
  get flood(): Color | null {
    return this.flooded;
  }
  set flood(value: Color | null) {
    this.flooded = value;
    if (!this.part) return;
    this.applyFlood(this.part);
    this.node.view.changed();
  }

  /**
   * Shows only part of the rectangle, as for a progress bar. Values are fractions, y upward. Without arguments, shows
   * all of it.
   */
  showPart(left = 0, bottom = 0, right = 1, top = 1): void {
    const box = [left, 1 - top, right, 1 - bottom].map(v => clamp(v || 0, 0, 1)) as [number, number, number, number];
    if (box.every((v, i) => v === this.shown[i])) return;
    this.shown = box;
    this.refresh();
  }

  override onEnable(): void {
    this.picture?.addViewer();
  }

  override onDisable(): void {
    this.picture?.removeViewer();
  }

  override onRect(): void {
    this.refresh();
  }

  override onDestroy(): void {
    if (this.node.isValid) this.node.view.setParts([]);
    this.picture?.decRef();
    this.picture = null;
  }

  private refresh(): void {
    const { node, picture } = this;
    const { width, height } = node;
    if (!picture || !width || !height) {
      node.view.setParts([]);
      return;
    }
    const left = -node.anchorX * width;
    const top = (node.anchorY - 1) * height;
    this.used = 0;
    if (this.layout === 'sliced' && picture.data?.slice) this.slice(picture, left, top, width, height);
    else if (this.layout === 'tiled') this.tile(picture, left, top, width, height);
    else this.simple(picture, left, top, width, height);
    this.part!.clearFrom(this.used);
    node.view.changed();
  }

  private simple(picture: SpriteFrame, left: number, top: number, width: number, height: number): void {
    this.reserve(1, picture.texture);
    const [cutLeft, cutTop, fullWidth, fullHeight] = picture.data?.trim ?? [0, 0, 1, 1];
    const [, , w, h] = picture.data?.trim ? picture.data.at : [0, 0, 1, 1];
    const x = left + (cutLeft / fullWidth) * width;
    const y = top + (cutTop / fullHeight) * height;
    this.put(x, y, x + (w / fullWidth) * width, y + (h / fullHeight) * height, 0, 0, 1, 1);
  }

  private slice(picture: SpriteFrame, left: number, top: number, width: number, height: number): void {
    this.reserve(9, picture.texture);
    const [mt, mr, mb, ml] = picture.data!.slice!;
    const kx = Math.min(1, width / (ml + mr || 1));
    const ky = Math.min(1, height / (mt + mb || 1));
    const xs = [left, left + ml * kx, left + width - mr * kx, left + width];
    const ys = [top, top + mt * ky, top + height - mb * ky, top + height];
    const ss = [0, ml / picture.width, 1 - mr / picture.width, 1];
    const ts = [0, mt / picture.height, 1 - mb / picture.height, 1];
    for (let j = 0; j < 3; j++)
      for (let i = 0; i < 3; i++)
        this.put(xs[i]!, ys[j]!, xs[i + 1]!, ys[j + 1]!, ss[i]!, ts[j]!, ss[i + 1]!, ts[j + 1]!);
  }

  private tile(picture: SpriteFrame, left: number, top: number, width: number, height: number): void {
    const grow = Math.max(1, Math.sqrt((width * height) / (picture.width * picture.height) / MOST_TILES));
    const w = picture.width * grow;
    const h = picture.height * grow;
    const columns = Math.ceil(width / w - 1e-6);
    const rows = Math.ceil(height / h - 1e-6);
    this.reserve(columns * rows, picture.texture);
    // Inset by half a pixel, or neighbouring atlas pixels would bleed into the seams.
    const ds = 0.5 / (picture.width * picture.scale);
    const dt = 0.5 / (picture.height * picture.scale);
    for (let j = 0; j < rows; j++)
      for (let i = 0; i < columns; i++) {
        const right = Math.min(1, width / w - i);
        const bottom = Math.min(1, height / h - j);
        const x = left + i * w;
        const y = top + j * h;
        this.put(x, y, x + right * w, y + bottom * h, ds, dt, ds + (1 - 2 * ds) * right, dt + (1 - 2 * dt) * bottom);
      }
  }

  private reserve(quads: number, texture: Texture): void {
    if (this.part && this.part.quads >= quads && this.part.quads <= quads * 2 + 8) this.part.texture = texture;
    else {
      this.part = new QuadPart(this.node.view, texture, quads);
      this.part.blend = this.mix;
      this.applyFlood(this.part);
    }
    if (this.node.view.parts[0] !== this.part) this.node.view.setParts([this.part]);
  }

  private applyFlood(part: QuadPart): void {
    part.flood = !!this.flooded;
    part.tint = this.flooded?.packed ?? null;
  }

  /** A quad of the picture's part s0 t0 s1 t1, cut to what is to be shown. */
  private put(x0: number, y0: number, x1: number, y1: number, s0: number, t0: number, s1: number, t1: number): void {
    const part = this.part!;
    const region = part.texture.uvs;
    if (this.shown === WHOLE) return part.setRegion(this.used++, x0, y0, x1, y1, region, s0, t0, s1, t1);
    const { node, shown } = this;
    const left = (shown[0] - node.anchorX) * node.width;
    const top = (shown[1] - 1 + node.anchorY) * node.height;
    const right = (shown[2] - node.anchorX) * node.width;
    const bottom = (shown[3] - 1 + node.anchorY) * node.height;
    const a = Math.max(x0, left);
    const b = Math.max(y0, top);
    const c = Math.min(x1, right);
    const d = Math.min(y1, bottom);
    if (c <= a || d <= b) return;
    const ks = (s1 - s0) / (x1 - x0);
    const kt = (t1 - t0) / (y1 - y0);
    part.setRegion(
      this.used++,
      a,
      b,
      c,
      d,
      region,
      s0 + (a - x0) * ks,
      t0 + (b - y0) * kt,
      s0 + (c - x0) * ks,
      t0 + (d - y0) * kt,
    );
  }
}
