/*
 * Gives the game one object through which screens are opened, hidden, disposed of and queried by
 * name. It keeps no state: a call looks up `ModuleManager.instance` when it runs and passes its
 * arguments on. `ShowArgs` ties the open call to `ScreenData`: `data` may be left out only while
 * all its fields are optional, so an entry like `{ tab?: number }` allows a bare name, while `{
 * id: number }` makes the compiler demand the data.
 */
import type { FViewModule } from './FViewModule';
import type { GameLayer } from './GameLayer';
import { ModuleManager } from './ModuleManager';
import type { OpenData } from './ScreenData';

// oxlint-disable-next-line typescript/no-empty-object-type -- asks whether everything in the data is optional
type ShowArgs<Name extends string> =
  {} extends OpenData<Name>
    ? [data?: OpenData<Name> | null, layer?: GameLayer | null, bNew?: boolean]
    : [data: OpenData<Name>, layer?: GameLayer | null, bNew?: boolean];

/** How everything in the game opens and closes screens: by name. */
export const mmodule = {
  /** `bNew` closes an open one and makes a new object. */
  showGuiModule: <Name extends string>(name: Name, ...[data, layer, bNew]: ShowArgs<Name>): void =>
    ModuleManager.instance.showGuiModule(name, data, layer, bNew),
  removeLayerModule: (layer?: GameLayer, exceptNames?: string[]): void =>
    ModuleManager.instance.removeLayerModule(layer, exceptNames),
  disposeModule: (name: string): void => ModuleManager.instance.disposeModule(name),
  hideModule: (name: string): void => ModuleManager.instance.hideModule(name),
  isModuleShow: (name: string): boolean => ModuleManager.instance.isModuleShow(name),
  isModuleOpenIng: (name: string): boolean => ModuleManager.instance.isModuleOpenIng(name),
  isShowByModule: (name: string): boolean => ModuleManager.instance.isShowByModule(name),
  isModuleOpened: (name: string): boolean => ModuleManager.instance.isModuleOpened(name),
  // The one query here that also takes an instance name, for a class that is open several times.
  isModuleTop: (name: string, instanceName?: string): boolean => ModuleManager.instance.isModuleTop(name, instanceName),
  getManager: (): ModuleManager => ModuleManager.instance,
  // Read-only for the compiler alone; a cast would let a caller change the map it is handed.
  getModules: (): ReadonlyMap<string, FViewModule> => ModuleManager.instance.modules,
  printAllMaterialHash: (name: string): void => ModuleManager.instance.printAllMaterialHash(name),
};
