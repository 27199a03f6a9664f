import { Motion, UI_EVENT, type UiObject, uiSlots } from '#src/uikit';
import { mfGlobal } from '../core/mfGlobal';
import { mevent } from '../events/EventManager';
import { mfpkg } from '../load/mfpkg';
import { mtrace } from '../log/mtrace';
import { ModuleEvent } from '../screen/ModuleEvent';
import { mscreen } from './mscreen';

/** Joins the toolkit to the framework. */
export const mview = {
  init(): void {
    uiSlots.clicked = object => mevent.dispatchFEventWith(ModuleEvent.MOUSE_TOUCH, object);
    uiSlots.topInset = () => mscreen.topInset;
    uiSlots.isDebug = () => mfGlobal.isDebug();
  },

  /** Called at every click with the listener's target and its own argument: the click sound. */
  setClickHook(hook: ((target: unknown, hookArg: unknown) => void) | null): void {
    uiSlots.clickHook = hook;
  },

  /** Fills the parent, now and when its size changes. */
  setSizeByParent(object: UiObject, center = true): void {
    const { parent } = object;
    if (!parent) return mtrace.error('parent should not be null!!!', object.name);
    object.setSize(parent.width, parent.height);
    if (center) object.center();
    object.addRelation(parent, 'width', 'height');
  },

  /** Lowers an object by as much as the window asks for, now and when that changes; by default below a notch. */
  lower(object: UiObject, by = () => mscreen.topInset): void {
    let lowered = 0;
    const place = () => {
      const wanted = by();
      object.y += wanted - lowered;
      lowered = wanted;
    };
    place();
    object.parent!.on(UI_EVENT.SIZE_CHANGED, place, object);
  },

  /** Call before a restart: stops all motions and unregisters all packages and component classes. */
  destroy(): void {
    uiSlots.clickHook = null;
    Motion.reset();
    mfpkg.destroy();
  },
};
