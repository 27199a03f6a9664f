export const mknightTrialConst = {
  TRIAL_ID: { BOSS_1: 100901, BOSS_2: 100902, BOSS_3: 100903, BOSS_4: 100904, BOSS_5: 100905 },
  /** How many tiers the ladder lists from the highest passed one upwards. */
  TIER_LIMIT: 10,
  /** Rows of `herochallenge_text`. */
  TEXT_ID: { DESC: 1 },
} as const;

/** In place of a tier: every stage reward that is due. */
export const ALL_STAGES = -1;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    KnightTrialChallengeModule: { trialId: number };
    KnightTrialPeriodRewModule: { trialId: number };
    KnightTrialRecordModule: { trialId: number; tierNum: number };
  }
}
