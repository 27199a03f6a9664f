import type { Rows } from '#src/gen/tables';

/** The dialogue option that everybody offers and that is never locked. */
export const FAREWELL_OPTION = 1000000;
/** The `IntimacyCost` of the highest favour level. */
export const TOP_LEVEL_COST = -1;

export interface NpcVisit {
  npcId: number;
  /** The room option that holds the character. */
  optionId: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    WorldSeeModule: { npcId: number; level?: number };
    WorldGiftModule: NpcVisit & { npcoptionConfig: Readonly<Rows['world_npcoption']> };
    WorldChallengeModule: NpcVisit & { consultId: number; optionDes: string };
    WorldTurntableModule: NpcVisit;
    WorldNpcDailyGiftUIModule: NpcVisit & { mapId: number; buildId: number };
    WorldNpcFavorBoxUIModule: { npcId: number };
    /** The layer and degree are those that were beaten. */
    WorldDrawNumGetUIModule: { addNum: number; chNum: number; chDegree: number };
  }
}
