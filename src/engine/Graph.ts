import { Color } from './Color';
import { Component } from './Component';
import { disc } from './render/disc';
import { QuadPart } from './render/QuadPart';

/** The node's rectangle filled with its colour: with sharp or round corners, and a line around it. */
export class Graph extends Component {
  private corner = 0;
  private line = 0;
  private lineTint = Color.BLACK;
  private fill!: QuadPart;
  private rim: QuadPart | null = null;

  override onLoad(): void {
    this.fill = new QuadPart(this.node.view, disc.texture, 9);
    this.refresh();
  }

  get radius(): number {
    return this.corner;
  }
  set radius(value: number) {
    if (value === this.corner) return;
    this.corner = value;
    this.refresh();
  }

  /** The line runs inside the rectangle, and shows through where the fill is translucent. */
  setOutline(width: number, color: Color): void {
    this.line = width;
    this.lineTint = color;
    this.refresh();
  }

  override onRect(): void {
    this.refresh();
  }

  override onDestroy(): void {
    if (this.node.isValid) this.node.view.setParts([]);
  }

  private refresh(): void {
    const { view, width, height } = this.node;
    if (!this.fill) return;
    if (this.line > 0) {
      this.rim ??= new QuadPart(view, disc.texture, 9);
      this.rim.tint = this.lineTint.packed;
      this.round(this.rim, 0);
    } else this.rim = null;
    this.round(this.fill, this.line);
    const parts = width && height ? (this.rim ? [this.rim, this.fill] : [this.fill]) : [];
    if (parts.length !== view.parts.length || parts[0] !== view.parts[0]) view.setParts(parts);
    else view.changed();
  }

  /** Nine quads: the disc's quarters at the corners, its middle stretched between them. */
  private round(part: QuadPart, inset: number): void {
    const { node } = this;
    const width = node.width - 2 * inset;
    const height = node.height - 2 * inset;
    if (width <= 0 || height <= 0) return part.clearFrom(0);
    const left = inset - node.anchorX * node.width;
    const top = inset + (node.anchorY - 1) * node.height;
    const radius = Math.min(this.corner - inset, width / 2, height / 2);
    const sharp = radius < 2; // smaller radii look the same as sharp corners
    part.clearFrom(1);
    part.range = sharp ? 4 : radius * disc.range;
    if (sharp) return part.setQuad(0, left, top, left + width, top + height, 0.5, 0.5, 0.5, 0.5);
    const border = radius * disc.border;
    const xs = [left - border, left + radius, left + width - radius, left + width + border];
    const ys = [top - border, top + radius, top + height - radius, top + height + border];
    const uv = [0, 0.5, 0.5, 1];
    for (let j = 0; j < 3; j++)
      for (let i = 0; i < 3; i++)
        part.setQuad(j * 3 + i, xs[i]!, ys[j]!, xs[i + 1]!, ys[j + 1]!, uv[i]!, uv[j]!, uv[i + 1]!, uv[j + 1]!);
  }
}
