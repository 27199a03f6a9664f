import { ModuleManager, type OpenData } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { POPUP_ZINDEX } from './alerts/PopupLogic';
import { mpopupUtil } from './PopupUtil';

/**
 * For the handler of an answer: opens a screen, unless the player has gone on to another one. Tells whether it did. What
 * celebrates a deed waits while the same screen still celebrates an earlier one.
 */
export function showAnswer<Name extends string>(moduleName: Name, data: OpenData<Name> | null = null): boolean {
  const { isAskerOnTop, isAskerStillOnTop } = GameProxy.instance;
  if (!isAskerOnTop) return false;
  const screen = ModuleManager.instance.getModule(moduleName);
  if (screen?.isMoment && screen.isShow())
    mpopupUtil.showPop(moduleName, data, null, POPUP_ZINDEX.HEIGHT, isAskerStillOnTop);
  else ModuleManager.instance.showGuiModule(moduleName, data);
  return true;
}
