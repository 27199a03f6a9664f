import { fClass, fSingle, FSingleBase, GameLayer, mlang, mmodule, mmoduleEvent, ModuleManager } from '#src/framework';
import { Http } from '#src/framework/network/Http';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { msessionSteps } from '#src/game/net/SessionSteps';
import { hasExit } from '../goBack';
import { mpopupUtil } from '../PopupUtil';

/** In seconds. What is quicker shows no sign. */
const PATIENCE = 0.5;
const INTERVAL = 0.1;

/**
 * Shows the player that what he asked for is under way, once it has taken half a second: an answer of either server, or
 * a screen whose files are late. He may go back from such a screen, unless the one below only leads on, and try again if
 * its files never come.
 */
@fSingle
@fClass('UnderWayLogic')
export class UnderWayLogic extends FSingleBase {
  /** For how long screens have been loading without a break. */
  private loading = 0;
  private canLeave = false;

  constructor() {
    super();
    this.timer.schedule(this, INTERVAL, () => this.look());
    // The sign would lie over the screen that has come for a frame, which may be a long one.
    this.listen(ModuleManager.instance, mmoduleEvent.MODULE_ON_SHOW, () => this.look());
    this.listen(ModuleManager.instance, mmoduleEvent.MODULE_LOAD_FAILED, ({ moduleName, moduleData, layer }) =>
      mpopupUtil.alert(
        {
          msg: mlang.text('LOADING').FAILED,
          yes: mlang.text('NET').RETRY,
          yesFunc: () => mmodule.showGuiModule(moduleName, { ...moduleData }, layer),
        },
        GameLayer.Top,
      ),
    );
  }

  static override get instance(): UnderWayLogic {
    return this.single();
  }

  /** Closes the screens that are still loading. */
  goBack(): void {
    for (const screen of ModuleManager.instance.loading) screen.hide();
    this.look();
  }

  private look(): void {
    const manager = ModuleManager.instance;
    // One shows its own progress, the other asks or tells something that the sign would lie on.
    const isCovered = [ModuleName.LoadingMainModule, ModuleName.AlertModule].some(mmodule.isShowByModule);
    this.loading = manager.loading.length && !isCovered ? this.loading + INTERVAL : 0;
    const isLoading = this.loading > PATIENCE;
    const below = manager.getLayerModule()?.findLast(screen => screen.isOpened);
    const canLeave = isLoading && !!below && (below.moduleName === ModuleName.MainSceneModule || hasExit(below));
    const isLate = !isCovered && (isLoading || Math.max(Http.waited, GameProxy.instance.waited) > PATIENCE);
    if (isLate === mmodule.isShowByModule(ModuleName.UnderWayModule) && canLeave === this.canLeave) return;
    this.canLeave = canLeave;
    if (isLate) mmodule.showGuiModule(ModuleName.UnderWayModule, { canLeave }, GameLayer.Top);
    else mmodule.hideModule(ModuleName.UnderWayModule);
  }
}

msessionSteps.bind({ login: () => void UnderWayLogic.instance });

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    UnderWayModule: { canLeave: boolean };
  }
}
