import { withData } from '#src/framework';
import type {
  BuyInfiniteTowerSC,
  InfiniteRecordListSC,
  InfiniteStageRecordSC,
  InfiniteTowerFightSC,
  MopUpSC,
  RequstRewardSC,
  RequstStageRewardListSC,
  TowerProgressSC,
} from '#src/gen/messages';

export const mtowerEvent = {
  TOWER_INFO: 'TOWER_INFO',
  /** After every fight, also a lost one; before `TOWER_FIGHT`. */
  TOWER_TIER_CHANGE: withData<{ towerId: number }>('TOWER_TIER_CHANGE'),
  TOWER_FIGHT: withData<InfiniteTowerFightSC>('TOWER_FIGHT'),
  /** A sweep or a one-key challenge was answered. */
  TOWER_MOPUP: withData<MopUpSC>('TOWER_MOPUP'),
  /** The tower's claimed stages, as the server lists them. */
  TOWER_PERIOD_REWGETED: withData<RequstStageRewardListSC>('TOWER_PERIOD_REWGETED'),
  /** The same after a claim. */
  TOWER_PERIOD_GETREW: withData<RequstRewardSC>('TOWER_PERIOD_GETREW'),
  TOWER_GIFT_INFO: 'TOWER_GIFT_INFO',
  TOWER_BUY_GIFT: withData<BuyInfiniteTowerSC>('TOWER_BUY_GIFT'),
  TOWER_GET_ALL_PROGRESS_REW: withData<TowerProgressSC>('TOWER_GET_ALL_PROGRESS_REW'),
  TOWER_PASS_RECORD_INFO: withData<InfiniteRecordListSC>('TOWER_PASS_RECORD_INFO'),
  TOWER_PASS_RECORD_ID_INFO: withData<InfiniteStageRecordSC>('TOWER_PASS_RECORD_ID_INFO'),
} as const;
