export const mknightFetterConst = {
  /** What a bond asks for. */
  KNIGHT_FETTER_CON_TYPE: { SKILL: 1053, EQUIP: 1006, KNIGHT: 1007, EQUIP_QUALITY: 1029 },
  /** What it gives. */
  KNIGHT_GAIN_TYPE: { ACTIVATE_ATTR: 0, SKILL_COMPREHEND_PERCENT: 1 },
  KNIGHT_FETTER_STATUS: { NOT: 0, CAN_ACTIVE: 1, ACTIVED: 2 },
  FETTER_ACHIEVE_RELATE_TYPE: { AND: 1, OR: 2 },
} as const;
