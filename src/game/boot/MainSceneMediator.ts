/*
 * When its modules are to be shown, starts the loading analytics first and then has LogLogic set
 * up its UI.
 */
import { fClass, FMediator } from '#src/framework';
import { LogLogic } from '#src/game/features/guide/LogLogic';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';

@fClass('MainSceneMediator')
export class MainSceneMediator extends FMediator {
  protected override showModules(): void {
    mthinkUtil.startLoading();
    LogLogic.instance.initUI();
  }
}
