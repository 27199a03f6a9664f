export const mtravelConst = {
  /** Of the player's own small figure. */
  PLAYER_SCALE: 0.2,
} as const;

declare module '../../framework/screen/ScreenData' {
  interface ScreenData {
    TravelMazeModule: {
      /** The first maze, which is played before the lobby is known. */
      isPrologue?: boolean;
      /** Comes from the opening options. */
      isNewPlayer?: boolean;
    };
  }
}
