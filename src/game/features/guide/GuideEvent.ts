export const GUIDE_EVENT_ID = {
  /** bus: whatever the guide pointed at may have gone; it moves on. */
  UPDATE_GUIDE_NEXT: 'UPDATE_GUIDE_NEXT',
  /** FuncPreviewLogic, with the server's message. */
  UPDATE_GUIDE_RESULT: 'UPDATE_GUIDE_RESULT',
  /** UnlockLogic: more functions are open. */
  UPDATE_UNLOCK: 'UPDATE_UNLOCK',
} as const;

export const mguideEvent = { GUIDE_EVENT_ID };
