import { fClass, fSingle, FSingleBase, GameLayer, mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { msessionSteps } from '#src/game/net/SessionSteps';

/** In seconds. What is quicker shows no sign. */
const PATIENCE = 0.5;
const INTERVAL = 0.1;

/** Shows the player that what he asked for is under way, once it has taken half a second. */
@fSingle
@fClass('UnderWayLogic')
export class UnderWayLogic extends FSingleBase {
  constructor() {
    super();
    this.timer.schedule(this, INTERVAL, () => this.look());
  }

  static override get instance(): UnderWayLogic {
    return this.single();
  }

  private look(): void {
    const isLate = GameProxy.instance.waited > PATIENCE;
    if (isLate === mmodule.isShowByModule(ModuleName.UnderWayModule)) return;
    if (isLate) mmodule.showGuiModule(ModuleName.UnderWayModule, null, GameLayer.Top);
    else mmodule.hideModule(ModuleName.UnderWayModule);
  }
}

msessionSteps.bind({ login: () => void UnderWayLogic.instance });
