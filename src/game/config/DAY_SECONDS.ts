/**
 * Seconds in a day of 24 hours: 24 × 60 × 60.
 */
export const DAY_SECONDS = 86_400;
