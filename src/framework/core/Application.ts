import { engine } from '#src/engine';
import { mbasis } from '../load/mbasis';
import { mtrace } from '../log/mtrace';
import { Http } from '../network/Http';
import type { FScene } from '../screen/FScene';
import { ModuleManager } from '../screen/ModuleManager';
import { LocalStorage } from '../storage/LocalStorage';
import { mview } from '../utils/mview';
import type { FContext } from './FContext';
import { mclass, PROP_TYPE, TAG } from './mclass';

/** The running application, and its restart inside the same process. */
export class Application {
  static context: FContext | null = null;
  static isBootStrap = false;
  private static currentScene: FScene | null = null;

  static get scene(): FScene | null {
    return this.currentScene;
  }

  static setCurrentScene(scene: FScene): void {
    this.currentScene = scene;
  }

  static onCurrentSceneDestroy(): void {
    this.currentScene = null;
  }

  static bootstrap(contextCls: new () => FContext): void {
    if (this.isBootStrap) return;
    this.context = new contextCls();
    this.context.initialize();
    this.isBootStrap = true;
  }

  /** Disposes all singletons. Config tables and component classes must be loaded again afterwards. */
  static resetSingle(): void {
    mclass.runOnTagCls(TAG.SINGLE, [{ propName: 'destroy', type: PROP_TYPE.FUNC }]);
    mclass.runOnTagCls(TAG.CONFIG, [{ propName: 'bFormated', type: PROP_TYPE.PROP, v: false }]);
    mclass.runOnTagCls(TAG.GUI_BINDER, [{ propName: '_binded', type: PROP_TYPE.PROP, v: false }]);
  }

  /** Disposes everything but the class registry. Screens go first, because they still use the singletons. */
  static stop(): void {
    this.isBootStrap = false;
    this.context = null;
    this.currentScene = null;
    ModuleManager.instanceJustGet()?.removeAllModule();
    engine.stop();
    Http.forgetAll();
    LocalStorage.emptyExistName();
    mtrace.setLogHook(null);
    mview.destroy();
    mbasis.destroy();
    this.resetSingle();
  }

  /**
   * Runs the boot scene again. Sounds, bundles and the server connection must be closed by their owners first; `stopped`
   * is called when nothing runs any more.
   */
  static restart(stopped?: () => void): void {
    this.stop();
    stopped?.();
    engine.restart();
  }
}
