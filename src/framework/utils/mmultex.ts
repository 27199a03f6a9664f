import type { TextureSource } from 'pixi.js';
import { engine, type SceneNode, SDFLabel, Skeleton, Sprite } from '#src/engine';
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

/** The textures of labels, sprites and skeletons below a node, depth first: for finding out what breaks a batch. */
function getAllNodeTexture(node: SceneNode): TextureSource[] {
  return node.children.flatMap(child => [...texturesOf(child), ...getAllNodeTexture(child)]);
}

/** The loaded textures of the node's own label, sprite or skeleton, each once. */
function texturesOf(node: SceneNode): TextureSource[] {
  const frames = [node.getComponent(Sprite)?.frame, ...Object.values(node.getComponent(Skeleton)?.data?.frames ?? {})];
  const fontPages = node.getComponent(SDFLabel) ? node.view.parts : [];
  const drawn = [...fontPages, ...frames.flatMap(frame => (frame?.isValid ? [frame] : []))];
  return [...new Set(drawn.map(({ texture }) => texture.source))];
}

export const mmultex = { init, getMaxTexNum, getAllNodeTexture };
