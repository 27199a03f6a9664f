import { engine } from '../../engine';
import { Application, AudioManager, fClass, fSingle, FSingleBase } from '../../framework';
import { BundleName } from '../config/BundleName';
import { GameProxy } from './GameProxy';

/** What the host calls the back key of a phone. */
const KEY_BACK = 'GoBack';

/** The spine of the session. */
@fSingle
@fClass('MainLogic')
export class MainLogic extends FSingleBase {
  private _fnHookBack: (() => void) | null = null;

  constructor() {
    super();
    engine.input.on('keydown', this.onKeyDown, this);
  }

  static override get instance(): MainLogic {
    return this.single();
  }

  setBackHook(hook: (() => void) | null): void {
    this._fnHookBack = hook;
  }

  override removeAllEvent(): void {
    engine.input.offAll(this);
  }

  /** Everything begins anew from the boot scene, with all bundles loaded afresh. */
  static restartGame(): void {
    this.instanceJustGet()?.removeAllEvent();
    GameProxy.instanceJustGet()?.destroyClient();
    AudioManager.instance.stopAll();
    for (const name of Object.values(BundleName)) engine.assets.removeBundle(name);
    Application.restart();
  }

  private onKeyDown(key: string): void {
    if (key === KEY_BACK) this._fnHookBack?.();
  }
}
