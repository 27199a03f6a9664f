import { withData } from '#src/framework';
import type { RankProgressRewardSC } from '#src/gen/messages';

export const mrankEvent = {
  RANK_RED_UPDATE: 'RANK_RED_UPDATE',
  RANK_PROGRESS_REW_UPDATE: withData<RankProgressRewardSC>('RANK_PROGRESS_REW_UPDATE'),
} as const;
