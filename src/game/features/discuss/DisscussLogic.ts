import { fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';

/** The comment threads of items, heroes and places. */
@fSingle
@fClass('DisscussLogic')
export class DisscussLogic extends FSingleBase {
  static override get instance(): DisscussLogic {
    return this.single();
  }

  /** `functionId` is one of `DISSCUSS_FUNCTION_ID`. */
  showDisscuss(configId: number, title: string, functionId: number): void {
    mmodule.showGuiModule(ModuleName.DisscussMainModule, { configId, title, functionId });
  }
}
