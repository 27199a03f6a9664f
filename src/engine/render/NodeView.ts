import { type InstructionSet, type Renderer, type RenderLayer, ViewContainer } from 'pixi.js';
import type { Color } from '../Color';
import type { Rect } from '../math';
import { Clip } from './Clip';
import type { QuadPart } from './QuadPart';
import { ShapeMask } from './ShapeMask';

/** The drawing side of a scene node: its own quads first, its children on top. y runs down here. */
export class NodeView extends ViewContainer {
  // Nodes without a picture have no pipe, so the renderer skips them.
  override readonly renderPipeId = '' as 'ui';
  batched = true;
  grayed = false;
  /** Drawn onto the stencil, as the shape of a mask. */
  stamp = false;
  /** The node's own colour; unlike alpha it does not reach children. */
  ownColor = 0xffffffff;
  parts: readonly QuadPart[] = [];
  /** Set when the parts have changed since the batch was built. */
  partsChanged = false;

  private clip: Clip | null = null;
  private shape: ShapeMask | null = null;

  constructor() {
    super({});
    this.allowChildren = true;
  }

  /** Replaces the quads. Where only their numbers changed, `changed` is enough and far cheaper. */
  setParts(parts: readonly QuadPart[]): void {
    if (parts === this.parts || (!parts.length && !this.parts.length)) return;
    this.parts = parts;
    this.partsChanged = true;
    (this as { renderPipeId: string }).renderPipeId = parts.length ? 'ui' : '';
    this.structureChanged();
  }

  changed(): void {
    if (this.parts.length) this.onViewUpdate();
  }

  setColor(color: Color): void {
    this.ownColor = color.packed;
    this.changed();
  }

  setGrayed(grayed: boolean): void {
    this.grayed = grayed;
    this.changed();
  }

  /** After children or their order changed in place, or how they are to be batched. */
  structureChanged(): void {
    const group = this.renderGroup ?? this.parentRenderGroup;
    if (group) group.structureDidChange = true;
  }

  setClip(rect: Rect | null): void {
    if (rect && this.clip) this.clip.rect = rect;
    else if (rect) this.addEffect((this.clip = new Clip(this, rect)));
    else if (this.clip) {
      this.removeEffect(this.clip);
      this.clip = null;
    }
  }

  setShape(mask: NodeView | null, inverted: boolean): void {
    if (this.shape) {
      this.removeEffect(this.shape);
      this.shape.destroy();
      this.shape = null;
    }
    if (!mask) return;
    (this as unknown as { _maskOptions: object })._maskOptions = { inverse: inverted };
    this.addEffect((this.shape = new ShapeMask(mask)));
  }

  /** With all children there are now. */
  setStamp(stamp: boolean): void {
    if (this.destroyed) return;
    this.includeInBuild = !stamp;
    this.markStamp(stamp);
    this.structureChanged();
  }

  override collectRenderablesSimple(set: InstructionSet, renderer: Renderer, layer: RenderLayer): void {
    if (this.parts.length) return super.collectRenderablesSimple(set, renderer, layer);
    for (const child of this.children) child.collectRenderables(set, renderer, layer);
  }

  protected updateBounds(): void {
    const b = this._bounds;
    b.clear();
    for (const { positions } of this.parts) {
      for (let i = 0; i < positions.length; i += 2) {
        const x = positions[i]!;
        const y = positions[i + 1]!;
        if (x < b.minX) b.minX = x;
        if (x > b.maxX) b.maxX = x;
        if (y < b.minY) b.minY = y;
        if (y > b.maxY) b.maxY = y;
      }
    }
    if (b.minX > b.maxX) b.set(0, 0, 0, 0);
  }

  private markStamp(stamp: boolean): void {
    this.stamp = stamp;
    this.changed();
    for (const child of this.children) (child as unknown as NodeView).markStamp(stamp);
  }
}
