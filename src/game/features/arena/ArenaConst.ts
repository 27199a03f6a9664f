import { ITEM_ID } from '#src/game/config/ItemId';

export const marenaConst = {
  LANG_KEY: 'ARENA',
  ArenaUI: {
    Main: 'ArenaMainUI',
    CombatMain: 'CompCombatMain',
    CombatRank: 'CompRank',
    CombatRewards: 'CompRankRewards',
  },
  /** The hub's entries: ranked duel, peak contest, sword tournament, and one that is not open. */
  RankType: {
    Combat: 'Combat',
    Combat_Top: 'Combat_Top',
    Top_On_Forbidden: 'Top_On_Forbidden',
    Heros_War: 'Heros_War',
  },
  RankPage: { Local: 1, World: 2 },
  ArenaRecordType: { Attack: 1, Defend: 2 },
  TicketID: ITEM_ID.COMBAT_COIN,
  /** What duels pay, and the arena's shop takes. */
  CombatScoreID: 3010052,
  /** Stands for the score that decides the tier. */
  HonorScoreID: ITEM_ID.COMBAT_SCORE,
  Arean_Rank_Top_Tags: ['T_icon_ranking1', 'T_icon_ranking2', 'T_icon_ranking3'],
  /** Gives a duel between players its field and music, and the foes where the other has no line-up. */
  DUEL_MISSION: 1,
} as const;

export type ArenaType = keyof typeof marenaConst.RankType;

/** Where the mark of an attack shows. */
export const ArenaRedNode = { Lobby: 'lobby', Arena: 'arena', Combat: 'combat' } as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    CombatRankRewardsModule: { rankType?: ArenaType };
    /** `isSeasonOver`: the tiers were not lost in a fight. */
    CombatRankChangeModule: { curRankId: number; nextRankId: number; isSeasonOver?: boolean };
    CombatRecordModule: { type?: 1 | 2 };
  }
}
