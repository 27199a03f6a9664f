import type { OfferData } from '#src/game/features/activity/ActivityConst';

/** An item and its count. */
export type RewardPair = readonly [number, number];

/** In a claim request: every level that can be claimed. */
export const ALL_LEVELS = -1;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** `track` is the one to show; if absent, one with something to claim. */
    ActBPModule: OfferData & { track?: number };
    /** `score` is what the track lacks to its next level, `cost` its price in ingots. */
    ActBPBuyModule: { type: number; score: number; cost: number };
    /** `normalList` comes at once, `seniorList` over the whole season. */
    ActBPSeniorModule: { id: number; rechargeId: number; normalList: RewardPair[]; seniorList: RewardPair[] };
    ActBPHelperModule: { textArr: string[] };
  }
}
