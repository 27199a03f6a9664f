import { engine, type SceneNode } from '#src/engine';
import { nodeReader } from '#src/engine/assets/nodeReader';
import {
  Application,
  FContext,
  FScene,
  type FViewModule,
  mfGlobal,
  mfpkg,
  mload,
  mmodule,
  mtrace,
  mview,
  type OpenData,
} from '#src/framework';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import '#src/game/boot/Script';
import { BundleName } from '#src/game/config/BundleName';
import { GameCfg } from '#src/game/config/GameCfg';
import { readArchive } from '#src/game/config/reading/readArchive';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { find, tap } from './touch';

const FRAME = 1 / 30;
const PATIENCE = 10;

/** An empty scene with the framework running, for tests of the framework itself. */
function bareScene(root: SceneNode): void {
  mview.init();
  mfpkg.init();
  mfGlobal.initFramework();
  root.addComponent(FScene);
  Application.bootstrap(FContext);
}

/** A running client without a screen. Time moves only through `run` and `open`, and nothing sleeps. */
export class World {
  /** Every error logged since the test began. */
  readonly faults = mtrace.faults;

  constructor(boot = bareScene) {
    engine.assets.read = nodeReader('dist');
    engine.start(boot);
    engine.assets.maxDownloads = engine.assets.maxRequestsPerFrame = Infinity;
  }

  /** The game as players start it, up to the login screen. */
  static async start(): Promise<World> {
    const world = this.boot();
    await world.booted();
    const { shown, trouble, desc } = MainSceneLoad.view;
    if (shown) throw new Error(`the game did not start: ${trouble?.text ?? desc}\n${world.faults.join('\n')}`);
    return world;
  }

  /** The same at its very beginning. */
  static boot(): World {
    const there = () => Promise.resolve();
    engine.assets.scripts = { Framework: there, Script: there };
    return new World(root => void root.addComponent(MainSceneLoad));
  }

  /** Until the login screen is there, or something went wrong. */
  async booted(): Promise<void> {
    const { view } = MainSceneLoad;
    for (let left = PATIENCE; left > 0 && view.shown && !view.trouble; left -= FRAME) await this.frame();
  }

  /** Lets frames pass; whatever waits for files or promises gets on. */
  async run(seconds: number): Promise<void> {
    for (let left = seconds; left > FRAME / 2; left -= FRAME) await this.frame();
  }

  /** Reads all config tables as the game does; only the first world of a worker has to. */
  async loadConfig(): Promise<void> {
    if (!GameCfg.isAllInited)
      mload.loadBinFromBundle(BundleName.JsonConfig, 'configs', asset => readArchive(asset.bytes, () => {}));
    for (let left = PATIENCE; left > 0 && !GameCfg.isAllInited; left -= FRAME) await this.frame();
    if (!GameCfg.isAllInited) throw new Error(`the config tables did not come\n${this.faults.join('\n')}`);
  }

  /** Opens a screen by its name and waits until it has shown. */
  async open<Screen extends FViewModule = FViewModule, Name extends string = string>(
    name: Name,
    data?: OpenData<Name>,
  ): Promise<Screen> {
    const manager = mmodule.getManager();
    manager.showGuiModule(name, data);
    for (let left = PATIENCE; left > 0 && !manager.isModuleOpened(name, data?.instanceName); left -= FRAME) {
      if (!manager.isShowByModule(name, data?.instanceName)) break;
      await this.frame();
    }
    const screen = manager.getModule(name, data?.instanceName);
    if (!screen?.isOpened) throw new Error(`${name} did not open\n${this.faults.join('\n')}`);
    return screen as Screen;
  }

  readonly tap = tap;
  readonly find = find;

  /** The product's own restart; its second half comes with the next world. */
  close(): void {
    Application.stop();
    msessionSteps.run('restart');
  }

  private async frame(): Promise<void> {
    engine.tick(FRAME);
    await new Promise(setImmediate);
  }
}
