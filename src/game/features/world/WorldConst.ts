export const mworldConst = {
  BUILD_TYPE: { NORMAL: 0, PRACTICE: 1, FACTION: 2, RANDOM: 3 },
  /** The faction maps, which are no regions. */
  FACTION_MAP: [101, 102] as readonly number[],
  MAZE_TYPE: { LOW: 1, HIGH: 2 },
  /** Options that mark a maze's first and last rooms. */
  MAZE_OPT_ID: { EXIT: 1, START: 2 },
  MAZE_OPT_TYPE: { BOSS_FIGHT: 1, CREAM_FIGHT: 2, NORMAL_FIGHT: 3, KEY_DIALOG: 4, NORMAL_DIALOG: 5 },
  WORLD_RM_DIFFICULTY_MIN: 1,
  RANDOM_MAZE_ROW_COL: { ROW: 12, COL: 7, WIDTH: 120, HEIGHT: 120, COL_PADDING: 80, ROW_PADDING: 120 },
  LINE_TYPE: { X_AXIS: 4, Y_AXIS: 1, L_POLY: 2, R_POLY: 3 },
} as const;
