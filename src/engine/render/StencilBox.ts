/*
 * Clips drawing to rectangles at any angle by counting in the stencil how many nested ones cover a
 * pixel. Adding and removing share one draw routine, and the target's mask depth moves in step
 * with the marks. Calls must nest like brackets, and a pop needs the same rectangle and matrix as
 * its push, or marks stay behind.
 */
import {
  Buffer,
  BufferUsage,
  Geometry,
  GlProgram,
  type Matrix,
  Shader,
  State,
  STENCIL_MODES,
  type WebGLRenderer,
} from 'pixi.js';
import type { Rect } from '../math';

/** Marks turned rectangles on the stencil, where a scissor cannot follow. */
export class StencilBox {
  private corners = new Buffer({ data: new Float32Array(8), usage: BufferUsage.VERTEX | BufferUsage.COPY_DST });
  private geometry = new Geometry({ attributes: { aPosition: { buffer: this.corners, format: 'float32x2' } } });
  private state = State.for2d();
  private shader = new Shader({
    glProgram: GlProgram.from({
      name: 'stencil-box',
      vertex: '#version 300 es\nin vec2 aPosition; void main() { gl_Position = vec4(aPosition, 0.0, 1.0); }',
      fragment: '#version 300 es\nout vec4 color; void main() { color = vec4(1.0); }',
    }),
  });

  constructor(private renderer: WebGLRenderer) {}

  /** From here on only what lies inside the rectangle is drawn; `matrix` leads from its space to the target's. */
  push(rect: Rect, matrix: Matrix): void {
    const { renderTarget, stencil } = this.renderer;
    const gpuTarget = renderTarget.getGpuRenderTarget(renderTarget.renderTarget);
    renderTarget.ensureDepthStencil();
    // Counts up only where the stencil equals the present depth, so a box inside another marks
    // just their overlap: 1 becomes 2 there, and drawing then passes only at 2.
    this.draw(rect, matrix, STENCIL_MODES.RENDERING_MASK_ADD, gpuTarget.maskStackIndex);
    gpuTarget.maskStackIndex++;
    stencil.setStencilMode(STENCIL_MODES.MASK_ACTIVE, gpuTarget.maskStackIndex);
  }

  pop(rect: Rect, matrix: Matrix): void {
    const { renderTarget, stencil } = this.renderer;
    const gpuTarget = renderTarget.getGpuRenderTarget(renderTarget.renderTarget);
    // Must come before the depth is lowered: it finds the pixels at 2 and takes them back to 1.
    this.draw(rect, matrix, STENCIL_MODES.RENDERING_MASK_REMOVE, gpuTarget.maskStackIndex);
    gpuTarget.maskStackIndex--;
    stencil.setStencilMode(STENCIL_MODES.MASK_ACTIVE, gpuTarget.maskStackIndex);
  }

  private draw({ x, y, width, height }: Rect, matrix: Matrix, mode: STENCIL_MODES, depth: number): void {
    const { renderTarget, stencil, colorMask, shader, geometry, state } = this.renderer;
    // append changes the matrix it is called on, hence the clone of the renderer's own projection.
    const { a, b, c, d, tx, ty } = renderTarget.projectionMatrix.clone().append(matrix);
    const data = this.corners.data as Float32Array;
    // Bit 0 of i picks the side in x, bit 1 that in y, which gives the zigzag order of a triangle
    // strip.
    for (let i = 0; i < 4; i++) {
      const px = x + (i & 1) * width;
      const py = y + (i >> 1) * height;
      data[i * 2] = a * px + c * py + tx;
      data[i * 2 + 1] = b * px + d * py + ty;
    }
    this.corners.update();
    stencil.setStencilMode(mode, depth);
    // Keeps the shader's white out of the picture; 15 afterwards opens all four channels again.
    colorMask.setMask(0);
    state.set(this.state);
    shader.bind(this.shader);
    geometry.bind(this.geometry, this.shader.glProgram);
    geometry.draw('triangle-strip', 4, 0);
    colorMask.setMask(15);
  }
}
