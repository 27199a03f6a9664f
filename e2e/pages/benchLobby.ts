/*
 * Times a frame of the running lobby, first with everything moving and then at rest against the
 * bare renderer. `measureFrame` brings the scene to a standstill, copies what is drawn into plain
 * views and times both, so the ratio shows what the engine costs beyond drawing. The standstill
 * can't be undone here, so the moving frame must be timed first.
 */
import { Container, type Matrix } from 'pixi.js';
import { engine, type SceneNode, Skeleton } from '#src/engine';
import { NodeView } from '#src/engine/render/NodeView';
import { QuadPart } from '#src/engine/render/QuadPart';
import { Motion } from '#src/uikit';
import './game';
import { time } from './timeFrames';

export interface FrameTimes {
  ms: number;
  /** Against the bare renderer, when nothing moves. */
  times: number;
}

/** The same quads in plain views of the renderer, one beside the other, under the same clips and masks. */
class BareCopy {
  readonly stage = new Container({ isRenderGroup: true });
  private readonly copies = new Map<SceneNode, NodeView>();

  constructor(root: SceneNode) {
    this.add(root, this.stage, null);
  }

  /**
   * Walks the tree depth first and leaves out a hidden node with all below it. `group` is the
   * container that copies go into, and `within` is the world transform of the node that `group`
   * stands for, or null on the stage itself.
   */
  private add(node: SceneNode, group: Container, within: Matrix | null): void {
    if (!node.active || !node.drawn) return;
    const { view, clip } = node;
    const mask = (node as unknown as { mask: SceneNode | null }).mask;
    const put = (copy: NodeView) => {
      // A copy inside a group needs its place relative to that group: with the group at x = 100
      // and the view at 130, it is put at 30.
      copy.setFromMatrix(within ? within.clone().invert().append(view.worldTransform) : view.worldTransform);
      group.addChild(copy);
    };
    // A clip or mask holds for the node's own quads and for its children, so an empty view is put
    // around both. From here on `group` and `within` mean that view.
    if (clip || mask) {
      const copy = new NodeView();
      put(copy);
      if (clip) copy.setClip({ x: clip.x, y: -clip.y - clip.height, width: clip.width, height: clip.height });
      group = copy;
      within = view.worldTransform.clone();
    }
    if (view.parts.length) {
      const copy = new NodeView();
      copy.setParts(view.parts.map(part => this.quads(copy, part)));
      put(copy);
      this.copies.set(node, copy);
    }
    for (const child of node.children) this.add(child, group, within);
    // Looked up after the children, because the mask may be one of them and has a copy only once
    // it has been visited. A mask that was not copied sets no shape.
    const shape = mask && this.copies.get(mask);
    if (shape) (group as NodeView).setShape(shape, false);
  }

  private quads(copy: NodeView, part: QuadPart): QuadPart {
    const { range, edge, tint, colors, blend } = part;
    const same = Object.assign(new QuadPart(copy, part.texture, part.quads), { range, edge, tint, colors, blend });
    same.positions.set(part.positions);
    same.uvs.set(part.uvs);
    return same;
  }
}

/** Nothing in the town moves any more. */
function rest(): void {
  // Running actions, motions and skeletons are each stopped separately; one left going would
  // change the engine's picture while the copy stands still.
  engine.actions.clear();
  for (const motion of Motion.filter(() => true)) motion.paused = true;
  const still = (node: SceneNode): void => {
    const figure = node.getComponent(Skeleton);
    if (figure) figure.paused = true;
    node.children.forEach(still);
  };
  still(engine.root!);
}

async function measureFrame(): Promise<FrameTimes> {
  const frame = () => engine.tick(0.016);
  const [ms] = await time([frame]);
  rest();
  // Brings the views up to date after the standstill, before their transforms and quads are
  // copied.
  frame();
  const bare = new BareCopy(engine.root!);
  const [still, bareStill] = await time([frame, () => engine.painter!.renderer.render(bare.stage)]);
  return { ms: ms!, times: still! / bareStill! };
}

Object.assign(window, { measureFrame });
