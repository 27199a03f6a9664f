import { type Bundle, engine, SceneNode, Sprite, SpriteFrame } from '#src/engine';
import { DrawingDetail } from '#src/engine/DrawingDetail';
import { startBrowser } from '#src/engine/startBrowser';

/** Stands for a player who visits every screen: each page of pictures is shown once, and then stays hidden. */
export interface PicturesPage {
  /** Gives the bytes of all these pages, and the most that were decoded after any visit. */
  visit(bundles: string[]): Promise<{ all: number; most: number }>;
  /** Shows the first page visited alone. Gives whether it had to be decoded again, and how long that took. */
  showFirst(): Promise<{ decoded: boolean; ms: number }>;
  hideFirst(): void;
  /** Until everything is drawn again. */
  loseContext(): Promise<void>;
}

const { assets } = engine;
const screens: SceneNode[] = [];
const nextFrame = () => new Promise(requestAnimationFrame);
const loaded = <T>(load: (done: (error: Error | null, result: T | null) => void) => void) =>
  new Promise<T>((resolve, reject) => load((error, result) => (result ? resolve(result) : reject(error))));

const pictures: PicturesPage = {
  async visit(bundles) {
    let [all, most] = [0, 0];
    for (const name of bundles) {
      const bundle = await loaded<Bundle>(done => assets.loadBundle(name, done));
      for (const [page, { width, height }] of (bundle.data.pages ?? []).entries()) {
        const [path] = Object.entries(bundle.data.frames!).find(([, frame]) => frame.page === page)!;
        const frame = await loaded<SpriteFrame>(done => bundle.load(path, SpriteFrame, done));
        const screen = new SceneNode(path);
        screen.setSize(200, 200);
        screen.setPosition(375, 667);
        screen.addComponent(Sprite).frame = frame;
        engine.root!.addChild(screen);
        screens.push(screen);
        await nextFrame();
        screen.active = false;
        all += width * height * 4;
        most = Math.max(most, assets.pictures.used);
      }
    }
    return { all, most };
  },
  async showFirst() {
    const start = performance.now();
    screens[0]!.active = true;
    const decoded = assets.pictures.decoding > 0;
    while (assets.pictures.decoding) await nextFrame();
    const ms = performance.now() - start;
    await nextFrame();
    return { decoded, ms };
  },
  hideFirst: () => void (screens[0]!.active = false),
  async loseContext() {
    const { context, gl } = engine.painter!.renderer;
    context.forceContextLoss();
    do await nextFrame();
    while (gl.isContextLost());
    for (let frame = 0; frame < 3 || assets.pictures.decoding; frame++) await nextFrame();
  },
};

DrawingDetail.prototype.step = () => false; // pictures are compared to the pixel
await startBrowser(document.querySelector('canvas')!, () => {});
Object.assign(window, { pictures });
