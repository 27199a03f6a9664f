import { clamp, engine } from '#src/engine';
import { uiTouch } from '../touch/UiTouch';
import { UiComponent } from './UiComponent';
import type { Hit, UiObject } from './UiObject';

/** Holds screens as large as the stage. A quick second tap does not reach what has just come or come to light. */
export class UiLayer extends UiComponent {
  /** A touch beside the stage reaches the screen at its edge, but nothing in it: so it counts as one beside a panel. */
  override hitTest(x: number, y: number): Hit {
    const edge = clamp(x, 0, engine.screen.size.width - 1);
    if (edge === x) return super.hitTest(x, y);
    return this.children.findLast(child => child.touchable && child.node.active && child.hitTest(edge, y)) ?? null;
  }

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
