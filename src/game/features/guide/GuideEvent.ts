import { withData } from '#src/framework';
import type { SceneFunctionRewardListSC } from '#src/gen/messages';
import type { GuideViewData } from './GuideConst';

/** On the event bus, unless a logic is named. */
export const GUIDE_EVENT_ID = {
  /** On `FuncPreviewLogic`. */
  UPDATE_GUIDE_RESULT: withData<SceneFunctionRewardListSC>('UPDATE_GUIDE_RESULT'),
  /** A control that the overlay may be pointing at was used; it points at the next one. */
  UPDATE_GUIDE_NEXT: 'UPDATE_GUIDE_NEXT',
  /** The open overlay has a new step to show. */
  UPDATE_NEXT: withData<GuideViewData>('UPDATE_NEXT'),
  /** The step's target was touched. */
  COMPLETE_CUR_POS: 'COMPLETE_CUR_POS',
  /** A step is about to show, so screens remove their touch blockers. */
  HIDE_BOX: 'HIDE_BOX',
  /** The overlay closes its hole. */
  UPDATE_ZERO_WINDOW: 'UPDATE_ZERO_WINDOW',
  UPDATE_SCROLLVIEW_ENABLE: 'UPDATE_SCROLLVIEW_ENABLE',
  UPDATE_GUIDE_BOX: 'UPDATE_GUIDE_BOX',
  /** On `UnlockLogic`: more functions are open. */
  UPDATE_UNLOCK: 'UPDATE_UNLOCK',
  /** The server has triggered a guide. */
  TRIGGER_GUIDE: 'TRIGGER_GUIDE',
  /** Closes the overlay. */
  CLOSE_HIDE: 'CLOSE_HIDE',
} as const;

export const mguideEvent = { GUIDE_EVENT_ID };
