export const mknightEquipConst = {
  /** Equipment whose most stars are not above it has none. */
  NO_STAR_LV_MAX: 0,
} as const;
