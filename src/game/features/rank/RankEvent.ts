import { withData } from '#src/framework';
import type {
  RankGroupTypeListSC,
  RankInfoSC,
  RankLikeSC,
  RankProgressInfoSC,
  RankProgressRewardSC,
} from '#src/gen/messages';

/** Fired on `RankLogic`. */
export const mrankEvent = {
  RANK_TYPE_UPDATE: withData<RankGroupTypeListSC>('RANK_TYPE_UPDATE'),
  RANK_IDLIST_UPDATE: withData<RankInfoSC>('RANK_IDLIST_UPDATE'),
  RANK_LIKE_UPDATE: withData<RankLikeSC>('RANK_LIKE_UPDATE'),
  RANK_LIKELEFT_UPDATE: 'RANK_LIKELEFT_UPDATE',
  RANK_PROGRESS_UPDATE: withData<RankProgressInfoSC>('RANK_PROGRESS_UPDATE'),
  RANK_PROGRESS_REW_UPDATE: withData<RankProgressRewardSC>('RANK_PROGRESS_REW_UPDATE'),
  RANK_RED_UPDATE: 'RANK_RED_UPDATE',
} as const;
