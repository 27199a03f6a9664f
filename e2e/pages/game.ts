import { engine } from '#src/engine/index';
import { startBrowser } from '#src/engine/browser';
import { mmodule, ModuleManager, type ModuleShowData } from '#src/framework/index';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import '#src/game/boot/Script';
import type { UiObject } from '#src/uikit/index';

/** What the page offers to those who play it from outside. */
export interface GamePage {
  /** Screens in the order in which the game wanted them, also those nobody has written yet. */
  wanted: string[];
  /** The middle of a member of an open screen, in pixels of the page; nothing while it isn't there. */
  where(path: string): [x: number, y: number] | null;
  isShown(screen: string): boolean;
  /** As if the screen, which may not exist yet, had shown. */
  showed(screen: string): void;
  /** Lets game time pass at once. */
  pass(seconds: number): void;
}

const data: Record<string, ModuleShowData | null | undefined> = {};
const { showGuiModule } = ModuleManager.prototype;
ModuleManager.prototype.showGuiModule = function (name, openData, layer, isNew) {
  game.wanted.push(name);
  data[name] = openData;
  showGuiModule.call(this, name, openData as never, layer, isNew);
};

const game: GamePage = {
  wanted: [],
  where(path) {
    const [screen = '', ...steps] = path.split('.');
    if (!this.isShown(screen)) return null;
    let object = mmodule.getManager().getModule(screen)!.guiComp as UiObject | undefined;
    for (const step of steps) object = (object as unknown as Record<string, UiObject> | undefined)?.[step];
    if (!object) throw new Error(`there is no ${path}`);
    const { x, y } = object.localToGlobal(object.width / 2, object.height / 2);
    return [x * engine.screen.scale, y * engine.screen.scale];
  },
  isShown: screen => mmodule.isModuleOpened(screen),
  showed: screen => data[screen]?.showCallback?.(),
  pass(seconds) {
    for (let left = seconds; left > 0; left -= 0.1) engine.tick(0.1);
  },
};

const there = () => Promise.resolve();
engine.assets.scripts = { Framework: there, Script: there };
await startBrowser(document.querySelector('canvas')!, root => void root.addComponent(MainSceneLoad));
Object.assign(window, { game });
