import { withData } from '../events/EventName';
import type { UiObject } from '#src/uikit';
import type { GameLayer } from './GameLayer';
import type { ModuleShowData } from './ScreenData';

/** How far a load is. The loading screen shows `progress` as a percentage, or else the counts. */
export interface LoadProgress {
  progress?: number;
  completedCount?: number;
  totalCount?: number;
  descText?: string;
}

/** The module manager's events; those marked "bus" are sent over the event bus. */
export const ModuleEvent = {
  /** bus */
  LOAD_MODULE_ASSET_PROGRESS: withData<LoadProgress>('LOAD_MODULE_ASSET_PROGRESS'),
  LOAD_MODULE_ASSET_COMPLETE: 'LOAD_MODULE_ASSET_COMPLETE',
  /** The screen's name. */
  MODULE_ON_BEFORE_SHOW: withData<string>('MODULE_ON_BEFORE_SHOW'),
  MODULE_ON_SHOW: withData<string>('MODULE_ON_SHOW'),
  MODULE_ON_BEFORE_HIDE: withData<string>('MODULE_ON_BEFORE_HIDE'),
  MODULE_ON_HIDE: withData<{ moduleName: string; moduleData: ModuleShowData }>('MODULE_ON_HIDE'),
  /** {moduleName} */
  MODULE_ON_DISPOSE: withData<{ moduleName: string }>('MODULE_ON_DISPOSE'),
  /** The files of a screen could not be loaded. What it was opened with may open it again. */
  MODULE_LOAD_FAILED: withData<{ moduleName: string; moduleData: ModuleShowData; layer: GameLayer }>(
    'MODULE_LOAD_FAILED',
  ),
  /** bus: an object was clicked. */
  MOUSE_TOUCH: withData<UiObject>('MOUSE_TOUCH'),
  FIGHT_POWER_MODULE_ON_HIDE: 'FIGHT_POWER_MODULE_ON_HIDE',
} as const;

export const mmoduleEvent = ModuleEvent;
