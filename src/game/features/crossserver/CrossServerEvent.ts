import { withData } from '#src/framework';
import type { UnlockCrossGiveRankSC } from '#src/gen/messages';

/** Fired on `CrossServerLogic`. */
export const mcrossServerEvent = {
  /** Whether there is an entrance was told. */
  CROSSSERVER_OPEN: 'CROSSSERVER_OPEN',
  CROSSSERVER_UPDATE_DATA: 'CROSSSERVER_UPDATE_DATA',
  RANK_INFO: withData<UnlockCrossGiveRankSC>('RANK_INFO'),
  /** A stage's reward was drawn. */
  CROSSSERVER_UPDATE_UNLOCKRW: 'CROSSSERVER_UPDATE_UNLOCKRW',
  /** A hand-in was counted. */
  CROSSSERVER_UPDATE_MYSERVER: 'CROSSSERVER_UPDATE_MYSERVER',
} as const;
