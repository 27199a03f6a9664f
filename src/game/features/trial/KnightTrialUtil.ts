/*
 * Ties trial ids to leaderboard ids; the wide Record type lets an arbitrary number be looked up,
 * giving undefined when unlisted.
 */
import { mrankConst } from '#src/game/features/rank/RankConst';

const { RANK_ID } = mrankConst;

export const mknightTrialUtil = {
  /** Each trial's leaderboard. */
  TRIALID_2_RANKID: {
    100901: RANK_ID.KNIGHT_TRIAL_BOSS1,
    100902: RANK_ID.KNIGHT_TRIAL_BOSS2,
    100903: RANK_ID.KNIGHT_TRIAL_BOSS3,
    100904: RANK_ID.KNIGHT_TRIAL_BOSS4,
    100905: RANK_ID.KNIGHT_TRIAL_BOSS5,
  } as Readonly<Record<number, number>>,
};
