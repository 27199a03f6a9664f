import { fClass, fSingle, FSingleBase, mmodule, ModuleEvent, ModuleManager } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';

/** A story event: its dialogue here, its outcome from the server. */
@fSingle
@fClass('CommonEventLogic')
export class CommonEventLogic extends FSingleBase {
  /** Waits for the end of the dialogue. */
  private levelCallback: (() => void) | null = null;

  constructor() {
    super();
    this.listen(ModuleManager.instance, ModuleEvent.MODULE_ON_HIDE, ({ moduleName }) => {
      if (moduleName === ModuleName.CommonEventModule) this.showLevel();
    });
  }

  static override get instance(): CommonEventLogic {
    return this.single();
  }

  /** No dialogue is on the screen. */
  isEventEnd(): boolean {
    return !mmodule.isShowByModule(ModuleName.CommonEventModule);
  }

  /** Now, or when the dialogue is over. */
  showLevelView(callback: () => void): void {
    if (this.isEventEnd()) callback();
    else this.levelCallback = callback;
  }

  private showLevel(): void {
    const callback = this.levelCallback;
    this.levelCallback = null;
    callback?.();
  }
}
