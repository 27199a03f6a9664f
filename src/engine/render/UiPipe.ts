/*
 * Connects node views to the batcher: adding puts their parts into the batch, updating repacks
 * them in place, and validating tells whether that is still enough.
 */
import { type BatchableElement, ExtensionType, type InstructionSet, type Renderer } from 'pixi.js';
import type { NodeView } from './NodeView';

/** Hands the quads of node views to the shared batch. */
export class UiPipe {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'ui' } as const;

  constructor(private renderer: Renderer) {}

  addRenderable(view: NodeView, set: InstructionSet): void {
    view.partsChanged = false;
    for (const part of view.parts) this.renderer.renderPipes.batch.addToBatch(part as unknown as BatchableElement, set);
  }

  updateRenderable(view: NodeView): void {
    for (const part of view.parts) part._batcher.updateElement(part as unknown as BatchableElement);
  }

  /** True where the batch must be built anew. */
  validateRenderable(view: NodeView): boolean {
    // A hidden view asks for no rebuild. Below, partsChanged is tested first because a part has no
    // batcher until it was added.
    if (view.globalDisplayStatus < 7) return false;
    return (
      view.partsChanged ||
      view.parts.some(p => !p._batcher.checkAndUpdateTexture(p as unknown as BatchableElement, p.texture))
    );
  }

  destroy(): void {}
}
