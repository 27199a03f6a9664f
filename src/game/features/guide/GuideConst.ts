import type { UiObject } from '#src/uikit';

/** Steps, guides and functions that code knows by number. */
export const mguideConst = {
  GUIDE_LEFT_UI: {
    BTN_FULI: 1001,
    BTN_FIRST_RECHARGE: 1002,
    BTN_ACT: 1003,
    BTN_TIME: 1004,
    BTN_TASK: 2001,
    BTN_FRIEND: 2002,
  },
  GUIDE_POS_UI: {
    GUIDE_POS_230: 230,
    /** Teaches dragging in a line-up. */
    GUIDE_POS_703: 703,
    /** The tower's reward. */
    GUIDE_POS_202: 202,
    /** A whole-screen step whose finger points at the second empty place. */
    GUIDE_POS_320: 320,
    /** The road's idle reward. */
    GUIDE_POS_32: 32,
    /** Pointers at the battle speed. */
    GUIDE_POS_900: 900,
    GUIDE_POS_901: 901,
    /** The pointer at auto-challenge. */
    GUIDE_POS_904: 904,
  },
  GUIDE_ID: {
    /** The first room of the first maze. */
    GUIDE_ID_1: 1,
    /** The start of the second road node. */
    GUIDE_ID_3: 3,
    /** Goes on when a hero is moved from the second place. */
    GUIDE_ID_4: 4,
    /** The second room of the first maze. */
    GUIDE_ID_23: 23,
  },
  /** Functions whose red dots and buttons wait until they are open. */
  GUIDE_UNLOCK_ID: {
    UNLOCK_ID_4006: 4006,
    UNLOCK_ID_4003: 4003,
    UNLOCK_ID_2005: 2005,
    TREASURE_CHALLENGE: 4032,
    UNLOCK_ARENA_ID: 2009,
  },
  /**
   * The column `NeedReturn`: whether the player is led back to the lobby first. Only for guides that go on behind the
   * door; one that just points at a new door waits for his next visit.
   */
  GUIDE_NEED_RETURN_TYPE: { YES: 1, NO: 0 },
  GUIDE_ARROW_TYPE: { VERTICAL: 0, HORIZONTAL: 1 },
} as const;

/** The `funcType` that claims the rewards of all functions at once. */
export const CLAIM_ALL = 1;
/** In the column `UnlockCondition`: the progress is a mission, whose battle screen starts the guide. */
export const MISSION_CONDITION = 1;

/** The open data of the guide's overlay. */
export interface GuideViewData {
  /** A row of `guide_pos`. In pointer mode it only gives the tip. */
  curPosId?: number;
  /** Objects to point at in turn, the last first. */
  nodeArray?: UiObject[];
  /** Pointer mode: no guide runs, and any tap closes the overlay. */
  isTouchNext?: boolean;
  /** A `GUIDE_ARROW_TYPE`. */
  dir?: number;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    GuideMainModule: GuideViewData;
  }
}
