/** On the event bus: an achievement has progressed, been reached or been claimed. */
export const machievementEvent = {
  ACHIEVEMENT_EVENT: { UPDATE_CHIEVEN_DATA: 'UPDATE_CHIEVEN_DATA', UPDATE_GIFT_DATA: 'UPDATE_GIFT_DATA' },
} as const;
