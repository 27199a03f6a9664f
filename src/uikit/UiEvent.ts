import type { UiObject } from './objects/UiObject';

/** The names of the toolkit's events. */
export const UI_EVENT = {
  TOUCH_BEGIN: 'touchBegin',
  TOUCH_MOVE: 'touchMove',
  TOUCH_END: 'touchEnd',
  CLICK: 'click',
  DRAG_START: 'dragStart',
  DRAG_MOVE: 'dragMove',
  DRAG_END: 'dragEnd',
  SIZE_CHANGED: 'sizeChanged',
  POSITION_CHANGED: 'positionChanged',
  /** The player switched a toggle, moved a slider or chose from a combo box, or a controller changed its page. */
  STATUS_CHANGED: 'statusChanged',
  /** The player typed. */
  TEXT_CHANGED: 'textChanged',
  /** The player pressed Enter in an input of one line. */
  SUBMIT: 'submit',
  /** Typing in an input begins, and ends. */
  FOCUS_IN: 'focusIn',
  FOCUS_OUT: 'focusOut',
  CLICK_ITEM: 'clickItem',
  SCROLL: 'scroll',
  SCROLL_END: 'scrollEnd',
  /** Pulled past the start or the end, and let go. */
  PULL_DOWN_RELEASE: 'pullDownRelease',
  PULL_UP_RELEASE: 'pullUpRelease',
} as const;

/** An event that bubbles from its target up to the root. */
export class UiEvent {
  stopped = false;
  /** For clicks: set once a listener has played or suppressed the click sound. */
  sounded = false;
  /** The object whose listeners are running. */
  sender: UiObject;

  constructor(
    readonly type: string,
    /** The deepest object hit, or the object that fired the event. */
    readonly initiator: UiObject,
    readonly touchId = -1,
    /** In the root's space, y downward. */
    readonly x = 0,
    readonly y = 0,
    readonly data: unknown = undefined,
  ) {
    this.sender = initiator;
  }

  /** The objects that have captured the touch. */
  readonly captors: UiObject[] = [];

  stop(): void {
    this.stopped = true;
  }

  /** Called while a touch begins: its moves and its end then go to this object, wherever they happen. */
  capture(object = this.sender): void {
    if (!this.captors.includes(object)) this.captors.push(object);
  }
}
