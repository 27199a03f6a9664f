/** What the module manager tells its listeners; those marked "bus" go over the event bus. */
export const ModuleEvent = {
  /** bus */
  LOAD_MODULE_ASSET_PROGRESS: 'LOAD_MODULE_ASSET_PROGRESS',
  LOAD_MODULE_ASSET_COMPLETE: 'LOAD_MODULE_ASSET_COMPLETE',
  /** The screen's name. */
  MODULE_ON_BEFORE_SHOW: 'MODULE_ON_BEFORE_SHOW',
  MODULE_ON_SHOW: 'MODULE_ON_SHOW',
  MODULE_ON_BEFORE_HIDE: 'MODULE_ON_BEFORE_HIDE',
  /** {moduleName, moduleData} */
  MODULE_ON_HIDE: 'MODULE_ON_HIDE',
  /** The screen's name. */
  MODULE_ON_DISPOSE: 'MODULE_ON_DISPOSE',
  /** bus: an object was clicked. */
  MOUSE_TOUCH: 'MOUSE_TOUCH',
  FIGHT_POWER_MODULE_ON_HIDE: 'FIGHT_POWER_MODULE_ON_HIDE',
} as const;

export const mmoduleEvent = ModuleEvent;
