export const mactivityType = {
  /** The pages of a sprint's tab. */
  ActSpurtToggleState: { LOCK: 0, SPURT: 1, OVER: 2 },
} as const;
