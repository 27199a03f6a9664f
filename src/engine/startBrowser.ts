import { engine } from './engine';
import { Fingers } from './Fingers';
import { fitWindow } from './fitWindow';
import { Painter } from './render/Painter';
import { runFrames } from './runFrames';
import type { SceneNode } from './SceneNode';

const NO_WEBGL = '这个浏览器画不出游戏画面（缺少 WebGL 2）。请更新浏览器，或换一个浏览器打开。';

/**
 * Runs the engine in a browser: sets up drawing, resizing, the safe area, touch and key input, and the frame loop. The
 * canvas fills the window. If it cannot draw, shows a message and returns false.
 */
export async function startBrowser(canvas: HTMLCanvasElement, boot: (root: SceneNode) => void): Promise<boolean> {
  canvas.style.cssText +=
    'position:fixed;inset:0;width:100%;height:100%;touch-action:none;user-select:none;-webkit-user-select:none';
  const painter = hasWebGL2() ? await Painter.create(canvas).catch(() => null) : null;
  if (!painter) {
    const text = document.createElement('p');
    text.textContent = NO_WEBGL;
    text.style.cssText = 'margin:30vh 2em 0;text-align:center;font:18px/1.6 sans-serif';
    canvas.replaceWith(text);
    return false;
  }
  engine.painter = painter;
  followWindow(canvas, painter);
  followPointers(canvas);
  followPage();
  engine.start(boot);
  runFrames();
  return true;
}

function hasWebGL2(): boolean {
  const gl = document.createElement('canvas').getContext('webgl2');
  gl?.getExtension('WEBGL_lose_context')?.loseContext(); // browsers limit the number of live contexts
  return !!gl;
}

function followWindow(canvas: HTMLCanvasElement, painter: Painter): void {
  const probe = document.createElement('div');
  probe.style.cssText =
    'position:fixed;visibility:hidden;pointer-events:none;padding:env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)';
  document.body.append(probe);
  const fit = () => {
    const style = getComputedStyle(probe);
    const inset = (side: 'Top' | 'Right' | 'Bottom' | 'Left') => parseFloat(style[`padding${side}`]) || 0;
    const insets = { top: inset('Top'), right: inset('Right'), bottom: inset('Bottom'), left: inset('Left') };
    fitWindow(painter, canvas.clientWidth, canvas.clientHeight, window.devicePixelRatio || 1, insets);
  };
  fit();
  new ResizeObserver(fit).observe(canvas);
  window.addEventListener('resize', fit); // also fires when only the pixel ratio or the safe area changes
}

function followPointers(canvas: HTMLCanvasElement): void {
  const { input, screen } = engine;
  const fingers = new Fingers();
  const at = (event: MouseEvent) => {
    const box = canvas.getBoundingClientRect();
    return screen.toStage(event.clientX - box.left, event.clientY - box.top);
  };
  canvas.addEventListener('pointerdown', event => {
    if (event.button !== 0) return;
    const finger = fingers.down(event.pointerId);
    canvas.setPointerCapture(event.pointerId); // moves and the end arrive from outside the window too
    const { x, y } = at(event);
    input.begin(finger, x, y);
  });
  canvas.addEventListener('pointermove', event => {
    const finger = fingers.of(event.pointerId);
    if (finger < 0) return;
    const { x, y } = at(event);
    input.move(finger, x, y);
  });
  canvas.addEventListener('pointerup', event => {
    const finger = fingers.up(event.pointerId);
    if (finger < 0) return;
    const { x, y } = at(event);
    input.end(finger, x, y);
  });
  canvas.addEventListener('pointercancel', event => input.cancel(fingers.up(event.pointerId)));
  canvas.addEventListener('wheel', event => {
    const { x, y } = at(event);
    const delta = Math.abs(event.deltaX) > Math.abs(event.deltaY) ? event.deltaX : event.deltaY;
    input.turnWheel(x, y, delta * (event.deltaMode ? 5 : 0.15)); // by lines or by pixels
  });
  canvas.addEventListener('contextmenu', event => event.preventDefault());
}

function followPage(): void {
  const { input } = engine;
  window.addEventListener('keydown', event => {
    const typing = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement;
    if (!typing) input.emit('keydown', event.key);
  });
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) input.cancelAll();
    input.emit(document.hidden ? 'hide' : 'show');
  });
}
