import { Container, type Matrix } from 'pixi.js';
import { engine, type SceneNode } from '../../src/engine';
import { NodeView } from '../../src/engine/render/NodeView';
import { QuadPart } from '../../src/engine/render/QuadPart';
import './game';
import { time } from './timeFrames';

export interface FrameTimes {
  ms: number;
  /** Against the bare renderer. */
  times: number;
}

/** A frame takes less than browsers' clocks can tell. */
const MANY = 5;
const many = (frame: (i: number) => void) => (i: number) => {
  for (let n = 0; n < MANY; n++) frame(i + n);
};
const placeOf = ({ a, b, c, d, tx, ty }: Matrix) => [a, b, c, d, tx, ty].join();

/** The same quads in plain views of the renderer, one beside the other, under the same clips and masks. */
class BareCopy {
  readonly stage = new Container({ isRenderGroup: true });
  private readonly copies = new Map<SceneNode, NodeView>();

  constructor(root: SceneNode) {
    this.add(root, this.stage, null);
  }

  /** Copies of what has another place after a while. */
  lively(): NodeView[] {
    const places = [...this.copies].map(([{ view }]) => placeOf(view.worldTransform));
    engine.tick(0.1);
    return [...this.copies].filter(([{ view }], i) => placeOf(view.worldTransform) !== places[i]).map(([, copy]) => copy);
  }

  private add(node: SceneNode, group: Container, within: Matrix | null): void {
    if (!node.active || !node.drawn) return;
    const { view, clip } = node;
    const mask = (node as unknown as { mask: SceneNode | null }).mask;
    const put = (copy: NodeView) => {
      copy.setFromMatrix(within ? within.clone().invert().append(view.worldTransform) : view.worldTransform);
      group.addChild(copy);
    };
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

async function measureFrame(): Promise<FrameTimes> {
  const bare = new BareCopy(engine.root!);
  const lively = bare.lively();
  const [ms, bareMs] = await time(
    many(() => engine.tick(0.016)),
    many(i => {
      for (const view of lively) view.position.x += i % 2 ? 1 : -1;
      engine.painter!.renderer.render(bare.stage);
    }),
  );
  return { ms: ms! / MANY, times: ms! / bareMs! };
}

Object.assign(window, { measureFrame });
