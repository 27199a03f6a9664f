import { UiObject } from './UiObject';

/** Moves, hides, fades and grays the objects that lie on it. It has a place among the children, but draws nothing. */
export class UiGroup extends UiObject {
  override hitTest(): null {
    return null;
  }
}
