import { engine } from '#src/engine';
import { startBrowser } from '#src/engine/startBrowser';
import { Application, mclass, mmodule, mtrace } from '#src/framework';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import '#src/game/boot/Script';
import { ModuleName } from '#src/game/config/ModuleName';
import { entries as written } from '#src/gen/gallery';
import type { GalleryEntry, GalleryPage } from '../gallery/GalleryEntry';
import { openScreen } from '../gallery/openScreen';
import { frame, until } from '../gallery/until';

/** Large pictures are slow to draw without a graphics card. */
const START_PATIENCE = 60_000;

/** Every screen that exists; those without an entry of their own open without data. */
const screens = [...new Set(Object.values(ModuleName))].filter(
  name => mclass.hasClass(name) && !written.some(e => e.screen === name),
);
const entries: GalleryEntry[] = [...written, ...screens.map(screen => ({ screen, open: () => openScreen(screen) }))];

const page: GalleryPage = {
  entries: entries.map(({ screen, size, detail }) => ({ screen, size, detail })),
  /** Each finds the game as it is after its start, with nothing open. */
  async open(screen) {
    Application.restart();
    const entry = entries.find(e => e.screen === screen)!;
    let start = performance.now();
    try {
      await until(() => !MainSceneLoad.view.shown, 'the game to start', START_PATIENCE);
      mmodule.getManager().hideAllModuleExcepts();
      start = performance.now();
      await entry.open();
      await until(() => !engine.assets.counts.loading, 'everything to load');
      await frame();
    } catch (error) {
      mtrace.error(error);
    }
    const ms = Math.round(performance.now() - start);
    for (const fault of mtrace.takeFaults()) console.error(fault); // the started game keeps its log to itself
    return ms;
  },
};

const there = () => Promise.resolve();
engine.assets.scripts = { Framework: there, Script: there };
await startBrowser(document.querySelector('canvas')!, root => void root.addComponent(MainSceneLoad));
await until(() => !MainSceneLoad.view.shown, 'the game to start', START_PATIENCE); // nobody restarts it before
Object.assign(window, { gallery: page });
