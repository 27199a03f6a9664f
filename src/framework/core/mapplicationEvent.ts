/** What the application tells over the event bus. */
export const mapplicationEvent = {
  /** {owner, evt, downTargets}: a touch began, moved or ended, anywhere. */
  CAPTURE_TOUCH: 'CAPTURE_TOUCH',
  ON_WIN_RESIZE: 'ON_WIN_RESIZE',
} as const;
