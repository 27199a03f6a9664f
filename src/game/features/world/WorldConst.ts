export const mworldConst = {
  WORLD_LANG: 'WORLD',
  /** Which deeds a list shows. */
  WORLD_EVENT_STATE: { ING: 'ing', OVER: 'over', ALL: 'all' },
  /** `NOT_READ` is in progress, with a part that the player has not seen. */
  WORLD_TASK_STATUS: { NOT_OVER: 0, COMPLETE: 1, NOT_READ: 2 },
  /** The column `Initial` of buildings and options. */
  WORLD_INITIAL: { DEFAULT: 0, SHOW_NEED_UNLOCK: 1, HIDE: 2 },
  BUILD_TYPE: { NORMAL: 0, PRACTICE: 1, FACTION: 2, RANDOM: 3 },
  /** The faction maps, which are no regions. */
  FACTION_MAP: [101, 102] as readonly number[],
  /** The rows of figures below a region or a building. */
  EXT_INFO_ID: { PROGRESS: 0, RND_EVT_NUM: 1, PRATICE: 2 },
  /** The pages of the earning's detail popup. */
  TAX_ENTRY: { TAX: 0, BOX: 1 },
  WORLD_UI_RES: { WORLD_TAX_DETAIL: 'WorldTaxDetail', WORLD_BOX_DETAIL: 'WorldBoxDetail' },

  /** In a character's placement: no faction. */
  BUILD_POS_ZERO: 0,
  NPC_CHAT_TYPE: { UNLOCK: 1, TASK: 2 },
  NPC_EVT_RET: { SUCC: 1, FAIL: 2 },
  WORLD_NPC_DAILY_EXCHANGE_HELPER_CONTENT_ID: 1000004,

  MAZE_TYPE: { LOW: 1, HIGH: 2 },
  /** Options that mark a maze's first and last rooms. */
  MAZE_OPT_ID: { EXIT: 1, START: 2 },
  MAZE_OPT_HIDE_FLAG: 1,
  MAZE_MAX_NUM: 2,
  MAZE_OPT_TYPE: { BOSS_FIGHT: 1, CREAM_FIGHT: 2, NORMAL_FIGHT: 3, KEY_DIALOG: 4, NORMAL_DIALOG: 5 },
  WORLD_RM_DIFFICULTY_MIN: 1,
  RANDOM_MAZE_ROW_COL: { ROW: 12, COL: 7, WIDTH: 120, HEIGHT: 120, COL_PADDING: 80, ROW_PADDING: 120 },
  LINE_TYPE: { X_AXIS: 4, Y_AXIS: 1, L_POLY: 2, R_POLY: 3 },
  WORLD_MAZE_TREASURE_HELPER_CONTENT_ID: 16,
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** `openByUseTreasure`: the map scrolls to the new maze instead of the first region. */
    WorldMainModule: { toTreasure?: boolean; openByUseTreasure?: boolean };
    WorldBuildModule: { mapId: number };
    WorldBuildRoomModule: { mapId: number; buildId: number };
    WorldBuildEarnModule: { mapId: number };
    /** `entry` is a `TAX_ENTRY`: an earning has `profitId`, a box `boxId` and `boxLev`. */
    WorldTaxDetailModule: {
      mapId: number;
      buildId: number;
      entry?: number;
      profitId?: number;
      boxId?: number;
      boxLev?: number;
    };
    WorldEventDescModule: { taskId: number };
    WorldMazeEnterTipModule: { mapId: number; mazeId: number };
    WorldNpcChatModule: { npcId: number; mapId: number; buildId: number; gridId: number; optId: number };
    WorldNpcFavorUpModule: { npcId: number; oFavLev: number; cFavLev: number; giftId: number };
  }
}
