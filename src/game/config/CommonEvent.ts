import { withData } from '#src/framework';
import type { FightFormation } from '#src/gen/messages';

/** Events that cross features. */
export const mcommonEvent = {
  /** A line-up has been saved. */
  FORMATION_SC: withData<FightFormation>('FORMATION_SC'),
  FORMATION_LIST_SC: 'FORMATION_LIST_SC',
  DAY_DATA_REFRESH: 'DAY_DATA_REFRESH',
  DAY_DATA_SEC_UP: 'DAY_DATA_SEC_UP',
  GM_EVENT: { GM_SC: 'GM_SC' },
  ACT_LIMIT_REFRESH: 'ACT_LIMIT_REFRESH',
} as const;
