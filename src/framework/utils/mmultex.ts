import type { TextureSource } from 'pixi.js';
import { engine, type SceneNode } from '#src/engine';
import { mtrace } from '../log/mtrace';

/** How many textures one draw call may mix. The batcher writes its shader for that number. */
let maxTexNum = 8;

function init(): void {
  const painter = engine.painter;
  if (!painter) return;
  maxTexNum = painter.texturesPerBatch;
  mtrace.log('support maxTextureUnits:', painter.textureUnits, 'set:', maxTexNum);
}

function getMaxTexNum(): number {
  return maxTexNum;
}

/** Start-up offers an effect and a material here; all pictures are drawn by the batcher's own, so nothing is replaced. */
function inject(_effect?: unknown, _material?: unknown): void {}

/** The textures drawn below a node, for whoever hunts draw calls. */
function getAllNodeTexture(node: SceneNode): TextureSource[] {
  return node.children.flatMap(child => [
    ...child.view.parts.map(part => part.texture.source),
    ...getAllNodeTexture(child),
  ]);
}

export const mmultex = { init, getMaxTexNum, inject, getAllNodeTexture };
