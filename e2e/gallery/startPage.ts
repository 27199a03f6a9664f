import type { Clock } from '#server/core/Clock';
import { engine } from '#src/engine';
import { picturePlatform } from '#src/engine/assets/decodePicture';
import { soundPlatform } from '#src/engine/audio/soundPlatform';
import { fitWindow } from '#src/engine/fitWindow';
import { Painter } from '#src/engine/render/Painter';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import '#src/game/boot/Script';
import { seeded } from '#test/random';
import { StandInVideo } from '#test/standIns/StandInVideo';
import { type GalleryEntry, stageHeight } from './GalleryEntry';
import type { OrderedLoads } from './OrderedLoads';
import type { Tab } from './Tab';

export const { tab } = parent as unknown as { tab: Tab };

/** Makes the page's `Date` follow the server's clock, and seeds `Math.random`. */
export function fixTimeAndChance(clock: Clock): void {
  globalThis.Date = new Proxy(Date, {
    construct: (target, args) => Reflect.construct(target, args.length ? args : [clock.now()]) as Date,
  });
  Date.now = () => clock.now();
  Math.random = seeded(1);
}

/** Starts the game on a canvas that the page does not show, with no frames of its own. */
export async function startGame(loads: OrderedLoads, entry: GalleryEntry): Promise<HTMLCanvasElement> {
  localStorage.clear();
  soundPlatform.current = null; // sounds are still loaded and checked
  StandInVideo.use(); // a real film would run on the machine's clock
  loadFromTab(loads);
  const { send } = httpPlatform;
  httpPlatform.send = request => loads.add(send(request, new AbortController().signal));
  const there = () => Promise.resolve();
  engine.assets.scripts = { Framework: there, Script: there };

  const gl = tab.canvas.reset();
  const canvas = gl.canvas as HTMLCanvasElement;
  // The renderer tells the version by these classes, and the context is the tab's.
  const { WebGLRenderingContext, WebGL2RenderingContext } = parent as unknown as typeof globalThis;
  Object.assign(globalThis, { WebGLRenderingContext, WebGL2RenderingContext });
  engine.painter = await Painter.create(canvas);
  const { device, height = stageHeight(entry), detail } = entry;
  engine.painter.smooth = !!device; // costs a software renderer much
  if (device) {
    const insets = { top: 0, right: 0, bottom: 0, left: 0 };
    fitWindow(engine.painter, device.width, device.height, device.ratio, insets, { sidesFree: true, finer: true });
  } else {
    engine.screen.resize(engine.screen.design.width, height, detail);
    engine.painter.fit(engine.screen);
  }
  engine.assets.pictures.budget = Infinity; // only those that are drawn are decoded
  engine.start(root => void root.addComponent(MainSceneLoad));
  engine.assets.maxDownloads = engine.assets.maxRequestsPerFrame = Infinity;
  return canvas;
}

function loadFromTab(loads: OrderedLoads): void {
  const urls = new WeakMap<object, string>();
  const read = async (url: string) => {
    const bytes = new Uint8Array(await tab.read(url)).slice(); // parsers change them in place
    urls.set(bytes, url);
    return bytes;
  };
  engine.assets.read = url => loads.add(read(url));
  picturePlatform.open = file =>
    loads.add(tab.image(urls.get(file) ?? URL.createObjectURL(new Blob([file as BlobPart]))));
}
