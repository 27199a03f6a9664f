import { ModuleManager, type OpenData } from '#src/framework';
import { GameProxy } from './GameProxy';

/** For the handler of an answer: opens a screen, unless the player has gone on to another one. Tells whether it did. */
export function showAnswer<Name extends string>(moduleName: Name, data: OpenData<Name> | null = null): boolean {
  const { isAskerOnTop } = GameProxy.instance;
  if (isAskerOnTop) ModuleManager.instance.showGuiModule(moduleName, data);
  return isAskerOnTop;
}
