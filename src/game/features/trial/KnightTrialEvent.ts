/*
 * Names the events fired on KnightTrialLogic after server replies; those wrapped in withData hand
 * the reply to their listeners, the others are dispatched without data.
 */
import { withData } from '#src/framework';
import type { ChallengeRecordListSC, ChallengeSC, ChallengeStageRecordSC, ChallengeSweepSC } from '#src/gen/messages';

export const mknightTrialEvent = {
  GET_INFO: 'GET_INFO',
  FIGHT: withData<ChallengeSC>('FIGHT'),
  SWEEP: withData<ChallengeSweepSC>('SWEEP'),
  RECORD_INFO: withData<ChallengeRecordListSC>('RECORD_INFO'),
  /** The statistics of one clear record. */
  RECORD_DETAIL_INFO: withData<ChallengeStageRecordSC>('RECORD_DETAIL_INFO'),
  STAGE_REWARD: 'STAGE_REWARD',
} as const;
