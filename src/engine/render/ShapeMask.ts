import type { Effect } from 'pixi.js';
import type { NodeView } from './NodeView';

/** Masks a view and its children with another view, which is then no longer drawn itself. */
export class ShapeMask implements Effect {
  pipe = 'stencilMask';
  priority = 1; // inside the rectangular clip, which is cheaper

  constructor(readonly mask: NodeView) {
    mask.setStamp(true);
  }

  addBounds(): void {}
  addLocalBounds(): void {}
  containsPoint(): boolean {
    return true;
  }
  destroy(): void {
    this.mask.setStamp(false);
  }
}
