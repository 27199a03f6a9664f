type Call = (...args: unknown[]) => unknown;
const KINDS = ['Buffer', 'Framebuffer', 'Program', 'Renderbuffer', 'Shader', 'Texture', 'VertexArray'];

/**
 * One drawing context for all entries of a tab. Uploading pictures would take a third of an entry's time, so each is
 * uploaded once and later textures of the same picture stand for the first.
 */
export class SharedCanvas {
  private gl: WebGL2RenderingContext;
  private removers: (() => void)[] = [];
  private uploaded = new Map<HTMLImageElement, WebGLTexture>();
  private standsFor = new WeakMap<WebGLTexture, WebGLTexture>();

  constructor() {
    const options = { alpha: false, antialias: false, stencil: true };
    this.gl = document.createElement('canvas').getContext('webgl2', options) as WebGL2RenderingContext;
    this.gl.canvas.addEventListener = () => {}; // a listener would keep its entry's frame alive
    const gl = this.gl as unknown as Record<string, Call>;
    const wrap = (name: string, call: (plain: Call, args: unknown[]) => unknown) => {
      const plain = gl[name]!.bind(gl);
      gl[name] = (...args) => call(plain, args);
    };
    for (const kind of KINDS)
      wrap(`create${kind}`, (create, args) => {
        const made = create(...args);
        this.removers.push(() => gl[`delete${kind}`]!(made));
        return made;
      });
    wrap('deleteTexture', (remove, [texture]) => this.standsFor.get(texture!) === texture || remove(texture));
    wrap('bindTexture', (bind, [target, texture]) => bind(target, this.standsFor.get(texture!) ?? texture));
    wrap('texImage2D', (upload, args) => this.upload(upload, args));
  }

  /** Resets the context's state, keeping the uploaded pictures. */
  reset(): WebGL2RenderingContext {
    const { gl } = this;
    for (const remove of this.removers.splice(0)) remove();
    for (const test of [gl.BLEND, gl.CULL_FACE, gl.DEPTH_TEST, gl.SCISSOR_TEST, gl.STENCIL_TEST]) gl.disable(test);
    gl.colorMask(true, true, true, true);
    gl.activeTexture(gl.TEXTURE0);
    gl.useProgram(null);
    return gl;
  }

  private upload(upload: Call, args: unknown[]): void {
    const { gl } = this;
    const image = args.at(-1);
    if (!(image instanceof HTMLImageElement)) return void upload(...args);
    const bound = gl.getParameter(gl.TEXTURE_BINDING_2D) as WebGLTexture;
    if (!this.uploaded.has(image)) {
      upload(...args);
      this.uploaded.set(image, bound);
    }
    this.standsFor.set(bound, this.uploaded.get(image)!);
    gl.bindTexture(gl.TEXTURE_2D, bound);
  }
}
