import { UI_EVENT, type UiEvent, type UiObject, uiTouch } from '#src/uikit';

const NODE_FOLLOW_TYPE = { H: 'h', V: 'v' } as const;

export interface FollowTouchOptions {
  type: (typeof NODE_FOLLOW_TYPE)[keyof typeof NODE_FOLLOW_TYPE];
  /** In the space of the widget's parent; the range always includes 0 to max. */
  min: number;
  max: number;
  /** Receives the position as a fraction of the range, with one decimal. */
  moveCallBack?: (share: number) => void;
}

export const mnodeUtil = {
  NODE_FOLLOW_TYPE,

  /** The widget follows the finger along one axis. */
  registerFollowTouch(widget: UiObject, { type, min, max, moveCallBack }: FollowTouchOptions): void {
    const axis = type === NODE_FOLLOW_TYPE.H ? 'x' : 'y';
    let last = 0;
    widget.on(UI_EVENT.TOUCH_BEGIN, (event: UiEvent) => {
      event.capture();
      uiTouch.cancelClick(event.touchId); // a finger lifted beside the panel must not close it
      last = event[axis];
    });
    widget.on(UI_EVENT.TOUCH_MOVE, (event: UiEvent) => {
      widget[axis] = Math.min(max, Math.max(0, widget[axis] + event[axis] - last));
      last = event[axis];
      moveCallBack?.(Math.round(((widget[axis] - min) / (max - min)) * 10) / 10);
    });
  },
};
