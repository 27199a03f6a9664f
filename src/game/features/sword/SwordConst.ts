import type { TeamPosInfo } from '#src/game/lineup/TeamPosInfo';
import type { HuaShanSwordFightMatchInfo } from '#src/gen/messages';
import type { Rows } from '#src/gen/tables';

/** In the player's own store: when the notices were last shown, and when skipping fights was switched on. */
export const mstorageKeyConst = {
  SwordSignNoticeTime: 'SwordSignNoticeTime',
  SwordMatchNoticeTime: 'SwordMatchNoticeTime',
  swordFightSkip: 'swordFightSkip',
} as const;

export const mswordConst = {
  LANG_KEY: 'SWORD',
  MAIN_PAGE: { SIGN: 'sign', SCORE: 'score', SHOP: 'shop' },
  /** Rows of `swordfight_text`. */
  TEXT_ID: { HELP_SIGN: 1, HELP_MATCH: 2 },
  /** In progress, done, claimed. */
  TASK_STATE: { TASKS_TATE_1: 1, TASKS_TATE_2: 2, TASKS_TATE_3: 3 },
  TASK_TYPE: { DAILY: 1, SEASON: 2 },
  /** Shown to a player who has never signed up. */
  FIRST_GROUP: 1,
  /** In one purchase. */
  MOST_COINS: 10,
} as const;

export type SwordGroup = Rows['swordfight_group'];

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** 0 for the sign-up, 1 for the matches. */
    SwordNoticeSignModule: { showType: number };
    SwordNoticeMatchModule: { showType: number };
    SwordSignModule: { cfg: SwordGroup };
    SwordSignConfirmModule: { cfg: SwordGroup };
    SwordFSRoleModule: {
      cfg: SwordGroup;
      fid: number;
      /** Replaces the stored line-up. */
      formation?: { posList: TeamPosInfo[][] };
      /** Gets the edited teams when the screen closes, saved or not. */
      callBack?: (teams: TeamPosInfo[][]) => void;
    };
    SwordMatchModule: { groupId: number; myScore?: number };
    SwordMatchRewDescModule: { groupID?: number };
    SwordPreVSModule: {
      groupId: number;
      fightMatchData: HuaShanSwordFightMatchInfo;
      /** Takes the place of the score match's fight request. */
      startFightReqFunc?: () => void;
    };
    SwordRankCModule: { groupId: number; preRank: number; curRank: number };
  }
}
