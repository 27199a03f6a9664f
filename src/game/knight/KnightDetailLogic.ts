import { fClass, fSingle, FSingleBase, mmodule } from '../../framework';
import { ModuleName } from '../config/ModuleName';
import { GuideLogic } from '../guide/GuideLogic';

/** What the screens about heroes share. */
@fSingle
@fClass('KnightDetailLogic')
export class KnightDetailLogic extends FSingleBase {
  static override get instance(): KnightDetailLogic {
    return this.single();
  }

  /** Without a way to the heroes before and after him; not while the player is being led. */
  showDetailByRoleUId(roleUId: string): void {
    if (!GuideLogic.instance.isGuideIng()) mmodule.showGuiModule(ModuleName.KnightDetailModule, { roleUId, noArrow: true });
  }
}

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    KnightDetailModule: { roleUId: string; noArrow: boolean };
  }
}
