export const mtravelConst = {
  /** Of the player's own small figure. */
  PLAYER_SCALE: 0.2,
  /** So many different things lying about call the player back. */
  PROP_MAX: 5,
  /** Minutes from one look at the idle income to the next. */
  HANGUPINFO_TIME: 5,
  ACROES_CLUE_READ_STATUS: { NOT_READ: 0, READED: 1 },
  /** What the travel screen opens on. */
  TRAVEL_VIEW_TYPE: { HANGUP: 1, TRAVEL: 2, TRAVE_REWARD: 3, TRAVE_MAZE: 4, TRAVE_COME_ACROES: 5, TRAVE_COME_TASK: 6 },
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** One of `TRAVEL_VIEW_TYPE`. */
    TravelMainViewModule: { type?: number };
    TravelMazeModule: {
      /** The first maze, which is played before the lobby is known. */
      isPrologue?: boolean;
      /** Comes from the opening options. */
      isNewPlayer?: boolean;
    };
  }
}
