import { uiTouch } from '../touch/UiTouch';
import { UiComponent } from './UiComponent';
import type { UiObject } from './UiObject';

/** Holds screens. A quick second tap does not reach what has just come or come to light. */
export class UiLayer extends UiComponent {
  /** One that is already there may be shown anew, with other content. */
  override addChildAt<T extends UiObject>(child: T, index: number): T {
    uiTouch.changed(child);
    return super.addChildAt(child, index);
  }

  override removeChildAt(index: number, dispose = false): UiObject | undefined {
    const child = super.removeChildAt(index, dispose);
    if (child) uiTouch.changed(child);
    return child;
  }
}
