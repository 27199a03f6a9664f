import { withData } from '#src/framework';
import type { RequstRewardSC, RequstStageRewardListSC } from '#src/gen/messages';

export const mtowerEvent = {
  TOWER_INFO: 'TOWER_INFO',
  /** The tower's claimed stages, as the server lists them. */
  TOWER_PERIOD_REWGETED: withData<RequstStageRewardListSC>('TOWER_PERIOD_REWGETED'),
  /** The same after a claim. */
  TOWER_PERIOD_GETREW: withData<RequstRewardSC>('TOWER_PERIOD_GETREW'),
  TOWER_GIFT_INFO: 'TOWER_GIFT_INFO',
} as const;
