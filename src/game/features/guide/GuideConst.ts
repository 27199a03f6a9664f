/** Steps and guides that code knows by number. */
export const mguideConst = {
  GUIDE_POS_UI: {
    /** Teaches dragging in a line-up. */
    GUIDE_POS_703: 703,
  },
  GUIDE_ID: {
    /** Goes on when a hero is moved from the second place. */
    GUIDE_ID_4: 4,
  },
  /** Functions whose red dots wait until they are open. */
  GUIDE_UNLOCK_ID: { UNLOCK_ID_4006: 4006, UNLOCK_ID_4003: 4003 },
} as const;
