export const mcommonType = {
  /** Milliseconds that must lie between two taps on a dialogue. */
  CLICK_TIME: 100,
} as const;
