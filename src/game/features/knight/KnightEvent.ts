export const mknightEvent = {
  KNIGHT_EVENT: {
    /** A hero's equipment and skills are there, with the server's message. */
    GET_KNIGHT_DETAIL: 'GET_KNIGHT_DETAIL',
    /** The handbook's reward was claimed, with the server's message. */
    HB_REW_GETED: 'HB_REW_GETED',
  },
  KNIGHT_SKILL_EVENT: {
    /** With the hero and the skill. */
    SKILL_STATE_CHANGE: 'SKILL_STATE_CHANGE',
  },
} as const;
