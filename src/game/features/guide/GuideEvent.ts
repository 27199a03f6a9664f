import { withData } from '#src/framework';
import type { SceneFunctionRewardListSC } from '#src/gen/messages';

export const GUIDE_EVENT_ID = {
  /** bus: whatever the guide pointed at may have gone; it moves on. */
  UPDATE_GUIDE_NEXT: 'UPDATE_GUIDE_NEXT',
  /** bus: closes the guide's pointer. */
  CLOSE_HIDE: 'CLOSE_HIDE',
  /** Fired on `FuncPreviewLogic`. */
  UPDATE_GUIDE_RESULT: withData<SceneFunctionRewardListSC>('UPDATE_GUIDE_RESULT'),
  /** UnlockLogic: more functions are open. */
  UPDATE_UNLOCK: 'UPDATE_UNLOCK',
} as const;

export const mguideEvent = { GUIDE_EVENT_ID };
