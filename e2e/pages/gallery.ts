import { engine, type SceneNode, SDFLabel } from '#src/engine/index';
import { startBrowser } from '#src/engine/browser';
import { Application, FContext, FScene, mclass, mfGlobal, mfpkg, mmodule, mtrace, mview } from '#src/framework/index';
import { ModuleName } from '#src/game/config/ModuleName';
import { entries as written } from '#src/gen/gallery';
import '#src/gen/modules';
import type { GalleryEntry, GalleryPage } from '../gallery/GalleryEntry';
import { loadPackages } from '../gallery/loadPackages';

const PATIENCE = 10_000;

/** Every screen that exists; those without an entry of their own open without data. */
const screens = [...new Set(Object.values(ModuleName))].filter(name => mclass.hasClass(name) && !written.some(e => e.screen === name));
const entries: GalleryEntry[] = [...written, ...screens.map(screen => ({ screen, open: () => openScreen(screen) }))];

const page: GalleryPage = {
  entries: entries.map(({ screen, size, detail }) => ({ screen, size, detail })),
  async open(screen) {
    Application.restart();
    const entry = entries.find(e => e.screen === screen)!;
    let start = performance.now();
    try {
      await loadPackages('Loading', 'Common');
      await loadFonts();
      start = performance.now();
      await entry.open();
      await until(() => !engine.assets.counts.loading, 'everything to load');
      await frame();
    } catch (error) {
      mtrace.error(error);
    }
    return Math.round(performance.now() - start);
  },
};

await startBrowser(document.querySelector('canvas')!, boot);
Object.assign(window, { gallery: page });

function boot(root: SceneNode): void {
  mview.init();
  mfpkg.init();
  mfGlobal.initFramework();
  root.addComponent(FScene);
  Application.bootstrap(FContext);
  mclass.runOnTagCls(mclass.TAG.GUI_BINDER, [{ propName: 'bindAll', type: mclass.PROP_TYPE.FUNC }]);
}

function loadFonts(): Promise<void> {
  return new Promise((done, fail) =>
    engine.assets.getBundle('Loading')!.loadDir('', null, error => {
      if (error) return fail(error);
      SDFLabel.initDefault();
      done();
    }),
  );
}

async function openScreen(name: string): Promise<void> {
  mmodule.showGuiModule(name);
  await until(() => mmodule.getManager().isModuleOpened(name), `${name} to open`);
}

async function until(done: () => boolean, what: string): Promise<void> {
  const end = performance.now() + PATIENCE;
  while (!done()) {
    if (performance.now() > end) throw new Error(`waited in vain for ${what}`);
    await frame();
  }
}

const frame = () => new Promise(requestAnimationFrame);
