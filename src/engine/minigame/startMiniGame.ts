/*
 * Connects the engine to a mini-game host: drawing, pictures, sound, storage, window size, touches
 * and visibility each get an adapter over the host's functions. The adapters for the renderer,
 * pictures, sound and storage are put in place before the painter opens, and the engine starts
 * only once the painter has opened with WebGL 2. From then on the host's callbacks feed the shared
 * engine object.
 */
import { DOMAdapter } from 'pixi.js';
import 'pixi.js/unsafe-eval'; // the renderer makes code from text otherwise, which mini-game hosts forbid
import { picturePlatform } from '../assets/decodePicture';
import { soundPlatform } from '../audio/soundPlatform';
import { engine } from '../engine';
import { Fingers } from '../Fingers';
import { fitWindow } from '../fitWindow';
import { followPace } from '../followPace';
import { localStore } from '../localStore';
import { log } from '../log';
import { Painter } from '../render/Painter';
import { runFrames } from '../runFrames';
import type { SceneNode } from '../SceneNode';
import { FVideo } from '../video/FVideo';
import { toBase64 } from './browserNames';
import type { MiniGameRuntime, MiniGameTouches } from './MiniGameRuntime';
import { openImage } from './openImage';

/**
 * Runs the engine on a mini-game host's screen, as `startBrowser` does on a page. Files come through the engine's reader,
 * which is set before. Answers false where nothing can be drawn.
 */
export async function startMiniGame(host: MiniGameRuntime, boot: (root: SceneNode) => void): Promise<boolean> {
  // Must be the first canvas created, since the host makes that one the screen; those the renderer
  // asks for later are offscreen.
  const canvas = host.createCanvas();
  adaptRenderer(host, canvas);
  picturePlatform.open = file => openPicture(host, file);
  soundPlatform.current = soundOf(host);
  localStore.current = storeOf(host);
  FVideo.createDecoder = () => null; // the host has no films, even if it has a document
  const painter = await Painter.open(canvas);
  if (!painter) return false;
  if (!('texStorage2D' in painter.renderer.gl)) {
    log.error('the host has WebGL 1 only, and the shaders need WebGL 2');
    return false;
  }
  engine.painter = painter;
  followWindow(host, painter);
  followPace(painter);
  followFingers(host);
  followGame(host);
  engine.start(boot);
  runFrames(Date.now);
  return true;
}

/** Stand-ins for the DOM functions that the renderer calls. */
function adaptRenderer(host: MiniGameRuntime, canvas: HTMLCanvasElement): void {
  // Fills in only what the host's canvas lacks; functions it already has stay.
  canvas.addEventListener ??= () => {};
  canvas.removeEventListener ??= () => {};
  DOMAdapter.set({
    ...DOMAdapter.get(),
    createCanvas: (width = 1, height = 1) => Object.assign(host.createCanvas(), { width, height }),
    createImage: () => host.createImage(),
    getWebGLRenderingContext: () => class {} as typeof WebGLRenderingContext, // never WebGL 1
  });
}

function openPicture(host: MiniGameRuntime, file: Uint8Array): Promise<HTMLImageElement> {
  // The first byte is enough to tell them apart: WebP files start with the R of RIFF, JPEG files
  // with 0xff. Anything else is taken for PNG.
  const kind = file[0] === 0x52 ? 'webp' : file[0] === 0xff ? 'jpeg' : 'png';
  return openImage(host, `data:image/${kind};base64,${toBase64(file)}`);
}

function soundOf(host: MiniGameRuntime): typeof soundPlatform.current {
  let context: AudioContext | null = null;
  // Created at the first use and then shared, so buffers and playback belong to one context.
  const open = () => (context ??= host.createWebAudioContext());
  return {
    newBuffer: (length, sampleRate) => open().createBuffer(1, length, sampleRate),
    newContext: open,
    mayStart: () => true,
    onWakeable(wake) {
      host.onTouchEnd(wake);
      host.onShow(wake);
    },
  };
}

function storeOf(host: MiniGameRuntime): typeof localStore.current {
  return {
    getItem(key) {
      const value = host.getStorageSync(key);
      // The host answers a missing key with an empty string, so that becomes null as in the
      // browser's storage. A stored empty string therefore reads back as null too.
      return typeof value === 'string' && value ? value : null;
    },
    setItem: (key, value) => host.setStorageSync(key, value),
    removeItem: key => host.removeStorageSync(key),
    clear: () => host.clearStorageSync(),
  };
}

function followWindow(host: MiniGameRuntime, painter: Painter): void {
  const fit = () => {
    const { windowWidth: width, windowHeight: height, pixelRatio, safeArea } = host.getSystemInfoSync();
    const { left = 0, top = 0, right = width, bottom = height } = safeArea ?? {};
    // The host gives the safe area's edges as positions, while the last argument takes margins: in
    // a window 800 wide, a right edge at 760 leaves 40. Without a safe area all four are 0.
    fitWindow(painter, width, height, pixelRatio, { left, top, right: width - right, bottom: height - bottom });
  };
  // Fits once right away, because the host reports only later changes, and some hosts not even
  // those.
  fit();
  host.onWindowResize?.(fit);
}

function followFingers(host: MiniGameRuntime): void {
  const { input, screen } = engine;
  const fingers = new Fingers();
  // Wraps a handler so that it runs once for each changed touch, with the position already turned
  // from window to stage coordinates.
  const each = (act: (id: number, x: number, y: number) => void) => (event: MiniGameTouches) => {
    for (const { identifier, clientX, clientY } of event.changedTouches) {
      const { x, y } = screen.toStage(clientX, clientY);
      act(identifier, x, y);
    }
  };
  host.onTouchStart(each((id, x, y) => input.begin(fingers.down(id), x, y)));
  host.onTouchMove(each((id, x, y) => input.move(fingers.of(id), x, y)));
  // A lifted or cancelled finger goes through up, a moving one through of, so the host's
  // identifier is looked up in the same Fingers throughout.
  host.onTouchEnd(each((id, x, y) => input.end(fingers.up(id), x, y)));
  host.onTouchCancel(each(id => input.cancel(fingers.up(id))));
}

function followGame(host: MiniGameRuntime): void {
  const { input } = engine;
  host.onHide(() => {
    // Touches are cancelled before the listeners hear of the hiding, so none is still held when
    // they run.
    input.cancelAll();
    input.emit('hide');
  });
  host.onShow(() => input.emit('show'));
}
