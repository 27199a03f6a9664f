import { engine } from '#src/engine';

/** In the bench nothing reaches the graphics process, whose queue would be measured too. */
export const graphics = {
  /** Draw calls so far. */
  draws: 0,
  turnOff(): void {
    const { gl } = engine.painter!.renderer;
    Object.assign(gl, { bufferSubData() {}, texImage2D() {}, drawElements: () => void graphics.draws++ });
  },
};
