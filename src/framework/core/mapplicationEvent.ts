import type { UiEvent, UiObject } from '#src/uikit';
import { withData } from '../events/EventName';

export interface CapturedTouch {
  owner: UiObject;
  evt: UiEvent;
  downTargets: readonly UiObject[];
}

/** The application's events on the event bus. */
export const mapplicationEvent = {
  /** A touch began, moved or ended, anywhere. */
  CAPTURE_TOUCH: withData<CapturedTouch>('CAPTURE_TOUCH'),
  ON_WIN_RESIZE: 'ON_WIN_RESIZE',
} as const;
