import { ITEM_ID } from '#src/game/config/ItemId';
import type { PeakBattleInfo, PeakHistoryRankSC, PeakPlayerInfo } from '#src/gen/messages';

export const mpeakConst = {
  LANG_KEY: 'PEAK',
  /** Of the winners' figures. */
  ROLE_SCALE: 0.38,
  /** The stages, by the number of their players. */
  SCHEDULEDI: { THIRTY_TWO: 1, SIXTEEN: 2, EIGHT: 3, FOUR: 4, TWO: 5 },
  FINAL_SCHEDULE_ID: 5,
  IS_IN_RACE: { NO: 0, YES: 1 },
  PEAK_OPEN_STATE: { UNBEGIN: 0, READYING: 1, OPENED: 2, END: 3 },
  UI: { PeakDetail: 'PeakDetailUI', PeakBets: 'PeakBetsUI', PeakBattleResult: 'PeakBattleResult' },
  BETS_TYPE: { ATK: 0, DEF: 1 },
  MATCH_STATUS: { BEFORE: 1, PROCESS: 2, AFTER: 3 },
  STATUS_2_CTRL: { 1: 'before', 2: 'process', 3: 'after' },
  MATCH_RESULT: { NONE: 0, ATK: 1, DEF: 2, MISSING: 3 },
  RESULT_2_CTRL: { 0: 'none', 1: 'atk', 2: 'def', 3: 'null' },
  /** The number of stakes to choose from. */
  BETS_NUM: 6,
  BETS_ITEM_ID: ITEM_ID.INGOT,
  /** Odds are sent in hundredths. */
  BETS_MUL: 100,
  /** Rows of `peak_constant`. */
  PEAK_CONST: {
    STAKE_GRADE: 4,
    PEAK_SHOW_TITLE: 9,
    ENTER_DESC: 17,
    LOTTO_DESC: 18,
    PEAK_DESC: 19,
    START_TIME: 20,
    REWARD_SHOW: 22,
  },

  // The field `status` of three messages.
  ENROLL_STATUS: { WAITING: 0, STARTED: 1, ENDED: 2 },
  BATTLE_STATUS: { WAITING: 0, BEGUN: 1, ENDED: 2, BYE: 3 },
  BANNER_STATUS: { FIRST_LOGIN: 0, PREPARING: 1, RUNNING: 2 },
} as const;

export type MatchStatus = keyof typeof mpeakConst.STATUS_2_CTRL;
export type MatchResult = keyof typeof mpeakConst.RESULT_2_CTRL;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** The screen is the same during a contest and after it. */
    PeakGroupModule: { isHistory?: boolean };
    PeakDetailModule: { groupId: number; scheduleId: number };
    /** `betsType` is the side that is chosen at first. */
    PeakBetsModule: { data: PeakBattleInfo; betsType: number };
    PeakHistoryRankModule: PeakHistoryRankSC;
    PeakPreviousNoticeModule: { playerInfos?: PeakPlayerInfo[] };
  }
}
