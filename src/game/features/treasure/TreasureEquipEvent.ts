export const mtreasureEquipEvent = {
  TREASURE_EQUIP_EVENT: {
    TREASURE_RED_DOT_UPADTE: 'TREASURE_RED_DOT_UPADTE',
    /** With the treasure. */
    TREASURE_RED_DOT_UPADTE_SINGLE: 'TREASURE_RED_DOT_UPADTE_SINGLE',
  },
  /** With the ticket's stack. */
  DRAW: { TICKETS_UPADTE: 'TICKETS_UPADTE' },
} as const;
