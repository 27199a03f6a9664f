import { withData } from '#src/framework';
import type { SummonRoleSC, SummonScoreExchangeSC, SummonSpecialSC, SummonTimesSC } from '#src/gen/messages';

/** Fired on `RecruitLogic`. */
export const mRecruitEventEvent = {
  RECRUIT_EVENT_ID: {
    UPDATE_RECRUIT_RESULT: withData<SummonRoleSC>('UPDATE_RECRUIT_RESULT'),
    UPDATE_RECRUIT_JHL: withData<SummonSpecialSC>('UPDATE_RECRUIT_JHL'),
    UPDATE_RECRUIT_BD: withData<SummonTimesSC>('UPDATE_RECRUIT_BD'),
    UPDATE_RECRUIT_WISH_ROLES: 'UPDATE_RECRUIT_WISH_ROLES',
    UPDATE_RECRUIT_WISH_COMPLETED_ROLES: 'UPDATE_RECRUIT_WISH_COMPLETED_ROLES',
    /** After every draw: the amount of the score item may have changed. */
    UPDATE_RECRUIT_SCORE: 'UPDATE_RECRUIT_SCORE',
    /** An exchange counter changed. */
    UPDATE_RECRUIT_REWARD: 'UPDATE_RECRUIT_REWARD',
    UPDATE_SCORE_RECRUIT_RESULT: withData<SummonScoreExchangeSC>('UPDATE_SCORE_RECRUIT_RESULT'),
  },
} as const;
