/*
 * Clips views to rectangles while the scene is drawn. When instructions are built, push and pop
 * add a step at each end of a clipped view; when they run, execute keeps a stack of cuts, the
 * innermost on top. Upright cuts become a scissor box that is already narrowed by the outer ones,
 * and rotated cuts go to the stencil. The stack and the scissoring flag must stay in step with the
 * GL state, also when a render pass starts.
 */
import {
  type Container,
  type Effect,
  ExtensionType,
  type InstructionSet,
  type Matrix,
  type RenderTarget,
  type WebGLRenderer,
} from 'pixi.js';
import type { Rect } from '../math';
import { StencilBox } from './StencilBox';

/** Cuts a view and its children to a rectangle of its space (y downward). */
export class Clip implements Effect {
  /**
   * Must equal the name that ClipPipe registers, which is how the renderer finds the pipe for this
   * effect.
   */
  pipe = 'clip';
  priority = 0;

  constructor(
    readonly view: Container,
    public rect: Rect,
  ) {}

  addBounds(): void {}
  addLocalBounds(): void {}
  containsPoint(): boolean {
    return true;
  }
  destroy(): void {}
}

interface ClipStep {
  /** null pops the innermost clip. */
  clip: Clip | null;
  /** Something is drawn before the next step. */
  last: boolean;
}

interface Cut {
  target: RenderTarget;
  /** left, top, right, bottom in pixels */
  box: [number, number, number, number];
  /** Set for a rotated view, which is clipped with the stencil instead of the scissor. */
  turned: { rect: Rect; matrix: Matrix } | null;
}

/** Rectangular masks as a scissor: one break of the batch at each end, no pass of their own. */
export class ClipPipe {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'clip' } as const;
  private stack: Cut[] = [];
  private stencil: StencilBox;
  /**
   * Mirrors whether the scissor test is on, so that apply switches it only on a change.
   */
  private scissoring = false;

  constructor(private renderer: WebGLRenderer) {
    this.stencil = new StencilBox(renderer);
    // A pass starts with a clear, which a scissor would cut.
    const adaptor = renderer.renderTarget.adaptor;
    const start = adaptor.startRenderPass;
    adaptor.startRenderPass = (target: RenderTarget, ...rest: never[]) => {
      renderer.gl.disable(renderer.gl.SCISSOR_TEST);
      this.scissoring = false;
      (start as (...all: unknown[]) => void).call(adaptor, target, ...rest);
      // Puts the scissor back after the clear if the innermost cut belongs to this target; on
      // another target it stays off.
      this.apply(target);
    };
  }

  push(clip: Clip, _view: Container, set: InstructionSet): void {
    this.add(set, { clip, last: true });
  }

  pop(_clip: Clip, _view: Container, set: InstructionSet): void {
    this.add(set, { clip: null, last: true });
  }

  execute({ clip, last }: ClipStep): void {
    const target = this.renderer.renderTarget.renderTarget;
    if (clip) {
      const cut = this.cut(clip, target);
      this.stack.push(cut);
      // A rotated cut needs the outer scissor box in force before its shape goes onto the stencil,
      // even if another step follows directly.
      if (last || cut.turned) this.apply(target);
      if (cut.turned) this.stencil.push(cut.turned.rect, cut.turned.matrix);
    } else {
      const turned = this.stack.at(-1)?.turned;
      if (turned) {
        // Steps inside may have left another box in force, so this cut's own box returns before
        // its shape is taken off the stencil.
        this.apply(target);
        this.stencil.pop(turned.rect, turned.matrix);
      }
      this.stack.pop();
      if (last) this.apply(target);
    }
  }

  destroy(): void {}

  private add(set: InstructionSet, step: ClipStep): void {
    // Closes the batch collected so far, so that its quads are drawn before the clip changes.
    this.renderer.renderPipes.batch.break(set);
    const before = set.instructions[set.instructionSize - 1] as unknown as Partial<ClipStep> | undefined;
    // With nothing drawn between two clip steps, only the later one needs to set the scissor.
    if (before?.last) before.last = false;
    set.add({ renderPipeId: 'clip', canBundle: false, ...step } as never);
  }

  private cut({ view, rect }: Clip, target: RenderTarget): Cut {
    const globals = this.renderer.globalUniforms.globalUniformData;
    const m: Matrix = globals.worldTransformMatrix
      .clone()
      .translate(-globals.offset.x, -globals.offset.y)
      .append(view.groupTransform);
    const outer = this.stack.at(-1);
    // Copies the outer box, because the lines below narrow it in place. A cut on another target
    // doesn't count, and 1e5 stands for no limit.
    const box: Cut['box'] = outer?.target === target ? [...outer.box] : [0, 0, 1e5, 1e5];
    // The rectangle is copied so that pop gets the same numbers as push.
    if (Math.abs(m.b) + Math.abs(m.c) > 1e-4) return { target, box, turned: { rect: { ...rect }, matrix: m } };
    const k = target.resolution;
    const x = [m.tx + rect.x * m.a, m.tx + (rect.x + rect.width) * m.a].sort((a, b) => a - b); // a mirrored view swaps the edges
    const y = [m.ty + rect.y * m.d, m.ty + (rect.y + rect.height) * m.d].sort((a, b) => a - b);
    // Intersects with the outer box: if that ends at 300, edges at 100 and 350 with a resolution
    // of 2 become 200 and 700, and the cut runs from 200 to 300.
    box[0] = Math.max(box[0], Math.round(x[0]! * k));
    box[1] = Math.max(box[1], Math.round(y[0]! * k));
    box[2] = Math.min(box[2], Math.round(x[1]! * k));
    box[3] = Math.min(box[3], Math.round(y[1]! * k));
    return { target, box, turned: null };
  }

  private apply(target: RenderTarget): void {
    const gl = this.renderer.gl;
    const cut = this.stack.at(-1);
    const on = cut?.target === target;
    if (on !== this.scissoring) {
      this.scissoring = on;
      if (on) gl.enable(gl.SCISSOR_TEST);
      else gl.disable(gl.SCISSOR_TEST);
    }
    if (!on) return;
    const [left, top, right, bottom] = cut!.box;
    // GL counts the scissor's y from the lower edge, so on the root target a box whose bottom is
    // at 200 of 600 pixels starts at 400. Boxes that don't overlap would give negative sizes,
    // which GL rejects; 0 hides everything instead.
    gl.scissor(
      left,
      target.isRoot ? target.pixelHeight - bottom : top,
      Math.max(0, right - left),
      Math.max(0, bottom - top),
    );
  }
}
