export const GUIDE_EVENT_ID = {
  /** bus: whatever the guide pointed at may have gone; it moves on. */
  UPDATE_GUIDE_NEXT: 'UPDATE_GUIDE_NEXT',
} as const;

export const mguideEvent = { GUIDE_EVENT_ID };
