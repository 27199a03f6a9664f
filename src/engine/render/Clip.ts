import { type Container, type Effect, ExtensionType, type InstructionSet, type Matrix, type RenderTarget, type WebGLRenderer } from 'pixi.js';

/** Cuts a view and its children to a rectangle of its space (y downward). For views that are not turned. */
export class Clip implements Effect {
  pipe = 'clip';
  priority = 0;

  constructor(
    readonly view: Container,
    public x: number,
    public y: number,
    public width: number,
    public height: number,
  ) {}

  addBounds(): void {}
  addLocalBounds(): void {}
  containsPoint(): boolean {
    return true;
  }
  destroy(): void {}
}

interface Cut {
  target: RenderTarget;
  /** left, top, right, bottom in pixels */
  box: [number, number, number, number];
}

/** Rectangular masks as a scissor: one break of the batch at each end, no pass of their own. */
export class ClipPipe {
  static extension = { type: [ExtensionType.WebGLPipes], name: 'clip' } as const;
  private stack: Cut[] = [];

  constructor(private renderer: WebGLRenderer) {
    // A pass starts with a clear, which a scissor would cut.
    const adaptor = renderer.renderTarget.adaptor;
    const start = adaptor.startRenderPass;
    adaptor.startRenderPass = (target: RenderTarget, ...rest: never[]) => {
      renderer.gl.disable(renderer.gl.SCISSOR_TEST);
      (start as (...all: unknown[]) => void).call(adaptor, target, ...rest);
      this.apply(target);
    };
  }

  push(clip: Clip, _view: Container, set: InstructionSet): void {
    this.add(clip, set);
  }

  pop(_clip: Clip, _view: Container, set: InstructionSet): void {
    this.add(null, set);
  }

  execute({ clip }: { clip: Clip | null }): void {
    const target = this.renderer.renderTarget.renderTarget;
    if (clip) this.stack.push({ target, box: this.pixels(clip, target) });
    else this.stack.pop();
    this.apply(target);
  }

  destroy(): void {}

  private add(clip: Clip | null, set: InstructionSet): void {
    this.renderer.renderPipes.batch.break(set);
    set.add({ renderPipeId: 'clip', canBundle: false, clip } as never);
  }

  private pixels(clip: Clip, target: RenderTarget): Cut['box'] {
    const globals = this.renderer.globalUniforms.globalUniformData;
    const m: Matrix = globals.worldTransformMatrix.clone().translate(-globals.offset.x, -globals.offset.y).append(clip.view.groupTransform);
    const outer = this.stack.at(-1);
    const [left, top, right, bottom] = outer?.target === target ? outer.box : [0, 0, 1e5, 1e5];
    const k = target.resolution;
    const x = (v: number) => Math.round((m.tx + v * m.a) * k);
    const y = (v: number) => Math.round((m.ty + v * m.d) * k);
    return [
      Math.max(left, x(clip.x)),
      Math.max(top, y(clip.y)),
      Math.min(right, x(clip.x + clip.width)),
      Math.min(bottom, y(clip.y + clip.height)),
    ];
  }

  private apply(target: RenderTarget): void {
    const gl = this.renderer.gl;
    const cut = this.stack.at(-1);
    if (cut?.target !== target) return gl.disable(gl.SCISSOR_TEST);
    const [left, top, right, bottom] = cut.box;
    gl.enable(gl.SCISSOR_TEST);
    gl.scissor(left, target.isRoot ? target.pixelHeight - bottom : top, Math.max(0, right - left), Math.max(0, bottom - top));
  }
}
