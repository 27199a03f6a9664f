import type { ActivityInfo } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';

/** Business types: the rebate, the top-up streak and the day's tiers. */
const WELFARE_TYPE = { SPECIAL_RECHARE: 301, CHARGING_REWARD: 1501, DAILY_OVER: 1601 } as const;

export const mWelfareConst = {
  LANG_KEY: 'WELFARE',
  /** Yuan to recharge within a day for that day to count in the streak. */
  CHARRGE_TAG_NUM: 6,
  WELFARE_TYPE,
  /** The page of each tab. */
  WELFARE_CONFIG: {
    [WELFARE_TYPE.SPECIAL_RECHARE]: ModuleName.WelfareRebateModule,
    [WELFARE_TYPE.CHARGING_REWARD]: ModuleName.WelfChargingModule,
    [WELFARE_TYPE.DAILY_OVER]: ModuleName.WelfDailyOverModule,
  } as Readonly<Partial<Record<number, string>>>,
  RECEIVESTATE_PAGE: { CANNOT_RECEIVE: 'canNotReceive', CAN_RECEIVE: 'canReceive', RECEIVED: 'received' },
  /** Whether a row is a grand prize. */
  BETTER_RECEIVE_SELECTED_PAGE: { YES: 'yes', NO: 'no' },
  /** The `status` of a tier of the day. */
  DAILY_STATUS: { AHEAD: 0, DUE: 1, CLAIMED: 2 },
  /** The `type` of a rebate claim. */
  FREE_REWARD: 1,
} as const;

export interface WelfarePageData {
  activityInfo: ActivityInfo;
  fromModule?: string;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    /** It opens on the tab of `page`, or else on the first. */
    WelfareMainModule: { page?: string };
    WelfChargingModule: WelfarePageData;
    WelfDailyOverModule: WelfarePageData;
    WelfareRebateModule: WelfarePageData;
  }
}
