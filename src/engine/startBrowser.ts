import { followBackButton } from './backButton';
import { engine } from './engine';
import { Fingers } from './Fingers';
import { fitWindow } from './fitWindow';
import { followPace } from './followPace';
import { Painter } from './render/Painter';
import { runFrames } from './runFrames';
import type { SceneNode } from './SceneNode';

const NOT_STARTED = '游戏画面没能打开，请刷新页面再试。';
const NO_WEBGL = '这个浏览器画不出游戏画面（缺少 WebGL 2）。请更新浏览器，或换一个浏览器打开。';

/** Bytes of pictures to keep where memory is short: browsers end a page that takes too much. */
const SMALL_BUDGET = 120e6;

/**
 * Runs the engine in a browser: sets up drawing, resizing, the safe area, touch and key input, and the frame loop. The
 * canvas is as high as the window and as wide as the stage; the page shows beside it. If it cannot draw, shows a message
 * and returns false.
 */
export async function startBrowser(canvas: HTMLCanvasElement, boot: (root: SceneNode) => void): Promise<boolean> {
  const mayDraw = hasWebGL2();
  const painter = mayDraw && (await Painter.open(canvas));
  if (!painter) {
    const text = document.createElement('p');
    text.textContent = mayDraw ? NOT_STARTED : NO_WEBGL;
    text.style.cssText = 'margin:30vh 2em 0;text-align:center;font:18px/1.6 sans-serif';
    canvas.replaceWith(text);
    return false;
  }
  engine.painter = painter;
  if (isMemoryShort()) engine.assets.pictures.budget = SMALL_BUDGET;
  const glass = document.createElement('div');
  glass.style.cssText =
    'position:fixed;inset:0;box-sizing:border-box;touch-action:none;user-select:none;-webkit-user-select:none;padding:env(safe-area-inset-top) env(safe-area-inset-right) env(safe-area-inset-bottom) env(safe-area-inset-left)';
  canvas.after(glass);
  followWindow(glass, canvas, painter);
  followPointers(glass);
  followPage();
  followBackButton();
  engine.start(boot);
  runFrames();
  return true;
}

function hasWebGL2(): boolean {
  const gl = document.createElement('canvas').getContext('webgl2');
  gl?.getExtension('WEBGL_lose_context')?.loseContext(); // browsers limit the number of live contexts
  return !!gl;
}

/** Not all browsers tell the memory, in gigabytes; of the others, those on phones and tablets count as short of it. */
function isMemoryShort(): boolean {
  const { deviceMemory } = navigator as { deviceMemory?: number };
  return deviceMemory ? deviceMemory <= 4 : matchMedia('(pointer: coarse)').matches;
}

function followWindow(glass: HTMLElement, canvas: HTMLCanvasElement, painter: Painter): void {
  const detail = followPace(painter, () => fit());
  const fit = () => {
    const style = getComputedStyle(glass);
    const inset = (side: 'Top' | 'Right' | 'Bottom' | 'Left') => parseFloat(style[`padding${side}`]) || 0;
    const insets = { top: inset('Top'), right: inset('Right'), bottom: inset('Bottom'), left: inset('Left') };
    const { clientWidth: width, clientHeight: height } = glass;
    const options = { sidesFree: true, finer: detail.level > 1 };
    const side = fitWindow(painter, width, height, window.devicePixelRatio || 1, insets, options);
    canvas.style.cssText = `position:fixed;top:0;left:${side}px;width:${width - 2 * side}px;height:${height}px`;
  };
  fit();
  new ResizeObserver(fit).observe(glass);
  window.addEventListener('resize', fit); // also fires when only the safe area changes
  followDensity(fit);
}

/** A window that moves to another screen may keep its size, and then fires no `resize`. */
function followDensity(onChange: () => void): void {
  const sameDensity = matchMedia(`(resolution: ${window.devicePixelRatio}dppx)`);
  const change = () => {
    onChange();
    followDensity(onChange);
  };
  sameDensity.addEventListener('change', change, { once: true });
}

function followPointers(glass: HTMLElement): void {
  const { input, screen } = engine;
  const fingers = new Fingers();
  const at = (event: MouseEvent) => screen.toStage(event.clientX, event.clientY);
  glass.addEventListener('pointerdown', event => {
    if (event.button !== 0) return;
    const finger = fingers.down(event.pointerId);
    glass.setPointerCapture(event.pointerId); // moves and the end arrive from outside the window too
    const { x, y } = at(event);
    input.begin(finger, x, y);
  });
  glass.addEventListener('pointermove', event => {
    const finger = fingers.of(event.pointerId);
    if (finger < 0) return;
    const { x, y } = at(event);
    input.move(finger, x, y);
  });
  // Phones let the game open a keyboard or play sound during `touchend`, which follows `pointerup` at once.
  const lifted: (() => void)[] = [];
  const endTouches = () => lifted.splice(0).forEach(end => end());
  glass.addEventListener('touchend', endTouches, { passive: true });
  glass.addEventListener('pointerup', event => {
    const { x, y } = at(event);
    lifted.push(() => input.end(fingers.up(event.pointerId), x, y));
    if (event.pointerType === 'touch') setTimeout(endTouches); // if none comes
    else endTouches();
  });
  glass.addEventListener('pointercancel', event => input.cancel(fingers.up(event.pointerId)));
  const onWheel = (event: WheelEvent) => {
    if (event.ctrlKey) return; // zooms the page
    event.preventDefault(); // a sideways swipe would go back in history
    const { x, y } = at(event);
    const delta = Math.abs(event.deltaX) > Math.abs(event.deltaY) ? event.deltaX : event.deltaY;
    input.turnWheel(x, y, delta * (event.deltaMode ? 5 : 0.15)); // by lines or by pixels
  };
  glass.addEventListener('wheel', onWheel, { passive: false });
  glass.addEventListener('contextmenu', event => event.preventDefault());
}

function followPage(): void {
  const { input } = engine;
  window.addEventListener('keydown', event => {
    const typing = event.target instanceof HTMLInputElement || event.target instanceof HTMLTextAreaElement;
    if (!typing && !event.repeat) input.emit('keydown', event.key);
  });
  document.addEventListener('visibilitychange', () => {
    if (document.hidden) input.cancelAll();
    input.emit(document.hidden ? 'hide' : 'show');
  });
}
