import { type InstructionSet, type Renderer, type RenderLayer, ViewContainer } from 'pixi.js';
import type { Color } from '../Color';
import type { QuadPart } from './QuadPart';

/** The drawing side of a scene node: its own quads first, its children on top. y runs down here. */
export class NodeView extends ViewContainer {
  // Nodes without a picture have no pipe, so the renderer passes them by.
  override readonly renderPipeId = '' as 'ui';
  batched = true;
  grayed = false;
  /** The node's own colour; unlike alpha it does not reach children. */
  ownColor = 0xffffffff;
  parts: readonly QuadPart[] = [];
  /** The batch holds other parts than these. */
  partsChanged = false;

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
    const group = this.renderGroup ?? this.parentRenderGroup;
    if (group) group.structureDidChange = true;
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

  /** After the list of children was sorted in place. */
  orderChanged(): void {
    const group = this.renderGroup ?? this.parentRenderGroup;
    if (group) group.structureDidChange = true;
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
}
