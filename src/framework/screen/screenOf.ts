import type { UiObject } from '#src/uikit';
import { FViewModule } from './FViewModule';

/** The screen that an object stands on. */
export function screenOf(object: UiObject | null): FViewModule | null {
  while (object && !(object instanceof FViewModule)) object = object.above;
  return object;
}
