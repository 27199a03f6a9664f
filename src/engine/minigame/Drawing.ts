import { DOMAdapter, ImageSource, Texture } from 'pixi.js';
import { Component } from '../Component';
import { QuadPart } from '../render/QuadPart';

/** A 2D canvas drawn over its node's rectangle. It can show text before any font has loaded. */
export class Drawing extends Component {
  private context: CanvasRenderingContext2D | null = null;
  private texture: Texture<ImageSource> | null = null;

  /** Starts from an empty picture, with a pixel to a unit and y downward. */
  paint(draw: (context: CanvasRenderingContext2D) => void): void {
    const { node } = this;
    const width = Math.round(node.width);
    const height = Math.round(node.height);
    if (this.context?.canvas.width !== width || this.context.canvas.height !== height) this.begin(width, height);
    this.context!.clearRect(0, 0, width, height);
    draw(this.context!);
    this.texture!.source.update();
    node.view.changed();
  }

  override onDestroy(): void {
    if (this.node.isValid) this.node.view.setParts([]);
    this.texture?.destroy(true);
  }

  private begin(width: number, height: number): void {
    const canvas = DOMAdapter.get().createCanvas(width, height) as HTMLCanvasElement;
    this.context = canvas.getContext('2d')!;
    this.texture?.destroy(true);
    this.texture = new Texture({ source: new ImageSource({ resource: canvas }) });
    const { node } = this;
    const left = -node.anchorX * width;
    const top = (node.anchorY - 1) * height;
    const part = new QuadPart(node.view, this.texture, 1);
    part.setQuad(0, left, top, left + width, top + height, 0, 0, 1, 1);
    node.view.setParts([part]);
  }
}
