import type { CrossUnlockGiveRw } from '#src/gen/messages';

export const mCrossServerConst = {
  LANG_KEY: 'CROSSSERVER',
  GIVE_ITEM_TYPE: { PROP: 1, YUANBAO: 2 },
  CROSS_STAGE: { CY: 1, LJ: 2 },
  CROSSSERVER_PAGE: { 1: 'CHUYU', 2: 'LIANGJIAN' },
  /** In one request. */
  MOST_HAND_INS: 10,
} as const;

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    CrossServerGiveTipModule: { stage: number };
    CrossServerGiveResultModule: { list: readonly CrossUnlockGiveRw[] };
    /** A group of `handin_show`. */
    CrossServerHelpModule: { rewardId: number };
    /** `reward` names the table of the rank rewards. */
    CrossServerRankModule: { rankId: number; reward: string };
    CrossServerRewardModule: { reward: string };
    CrossServerTipModule: { txt: string };
  }
}
