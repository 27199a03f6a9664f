import type { MazeSettleMentSC } from '#src/gen/messages';

/** The exploration degree of a maze in which everything is done. */
export const FULLY_EXPLORED = 100;
/** The `boxId` of a maze whose end box was opened. */
export const BOX_TAKEN = 1;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** `showBag` is set from the tap on the bag button until the reply. */
    WorldMazeMainModule: { mazeId: number; mapId: number; showBag?: boolean };
    WorldMazeMapModule: { mapId: number };
    WorldMazeBagModule: { mazeId: number };
    WorldMazeEndBoxModule: { result: MazeSettleMentSC };
    WorldMazeSummaryModule: { result: MazeSettleMentSC };
    /** `isWorld` takes the text from the world's table instead of the mazes'. */
    WorldMazeTreasuerHelperModule: { textId?: number; isTop?: boolean; isWorld?: boolean };
  }
}
