import type { ActivityInfo, PushGiftBagInfo } from '#src/gen/messages';
import type { List } from '#src/gen/tables';
import type { Id } from '#src/game/config/GameCfg';
import { ModuleName } from '#src/game/config/ModuleName';

const ACTIVITY_TYPE = {
  GOLD_SHOP: 101,
  FIRST_CHARGE: 201,
  REBATE: 301,
  PUSH_GIFT: 401,
  ACTIVITY_501: 501,
  ACTIVITY_502: 502,
  ACTIVITY_503: 503,
  ACTIVITY_601: 601,
  ACTIVITY_602: 602,
  ACTIVITY_603: 603,
  ACTIVITY_701: 701,
  ACTIVITY_801: 801,
  ACTIVITY_802: 802,
  ACTIVITY_803: 803,
  ACTIVITY_901: 901,
  ACTIVITY_999: 999,
  ACTIVITY_1000: 1000,
  ACTIVITY_1001: 1001,
  ACTIVITY_1002: 1002,
  ACTIVITY_1101: 1101,
  ACTIVITY_1201: 1201,
  ACTIVITY_1701: 1701,
  ACTIVITY_1801: 1801,
} as const;

/** Totals of payments arrive in hundredths. */
export const CENTS = 100;
/** The windows of a daily event: its notice, and its open hours. */
export const LIMIT_WINDOW = { NOTICE: 1, OPEN: 2 } as const;
/** The trigger of the offers whose parameter is an item that has run short. */
export const RUNS_SHORT = 2066;
/** `firstRecharge` of a player who has been shown the offer for a first payment. */
export const OFFER_SEEN = 2;
export const CARD_STATUS = { INACTIVE: 0, CLAIMABLE: 1, CLAIMED: 2 } as const;
export const FUND_STATE = { AHEAD: 1, DUE: 2, CLAIMED: 3 } as const;

export const mactivityConst = {
  LANG_KEY: 'ACTIVITY',
  /** Kinds of offers: `businessID` of an activity. */
  ACTIVITY_TYPE,
  /** The screen of each kind; others have none of their own. */
  ACTIVITY_CONFIG: {
    [ACTIVITY_TYPE.FIRST_CHARGE]: ModuleName.FirstChargeMainUIModule,
    [ACTIVITY_TYPE.REBATE]: ModuleName.WelfareRebateModule,
    [ACTIVITY_TYPE.PUSH_GIFT]: ModuleName.ActivityPushModule,
    [ACTIVITY_TYPE.ACTIVITY_501]: ModuleName.ActivityLoginModule,
    [ACTIVITY_TYPE.ACTIVITY_502]: ModuleName.ActivityLoginModule,
    [ACTIVITY_TYPE.ACTIVITY_601]: ModuleName.ActivityMonthlyCardModule,
    [ACTIVITY_TYPE.ACTIVITY_602]: ModuleName.ActBPModule,
    [ACTIVITY_TYPE.ACTIVITY_603]: ModuleName.ActivityPrivilegeGiftModule,
    [ACTIVITY_TYPE.ACTIVITY_701]: ModuleName.ActivityGreatWayModule,
    [ACTIVITY_TYPE.ACTIVITY_801]: ModuleName.ActCycleGiftModule,
    [ACTIVITY_TYPE.ACTIVITY_802]: ModuleName.ActCycleGiftModule,
    [ACTIVITY_TYPE.ACTIVITY_803]: ModuleName.ActCycleGiftModule,
    [ACTIVITY_TYPE.ACTIVITY_901]: ModuleName.ActivityFundModule,
    [ACTIVITY_TYPE.ACTIVITY_999]: ModuleName.ActivityVQModule,
    [ACTIVITY_TYPE.ACTIVITY_1000]: ModuleName.ActivitySpecialMallModule,
    [ACTIVITY_TYPE.ACTIVITY_1001]: ModuleName.ActivitySpecialMallModule,
    [ACTIVITY_TYPE.ACTIVITY_1002]: ModuleName.ActivitySpecialMallModule,
    [ACTIVITY_TYPE.ACTIVITY_1101]: ModuleName.ActivityJuntoTopTenModule,
    [ACTIVITY_TYPE.ACTIVITY_1201]: ModuleName.MysteryCelebration,
    [ACTIVITY_TYPE.ACTIVITY_1701]: ModuleName.ActivityDailyRechargeModule,
    [ACTIVITY_TYPE.ACTIVITY_1801]: ModuleName.ActivitySpurtModule,
  } as Readonly<Record<number, string>>,
  /** Where an activity is listed: in the lobby, in the hub behind the shop button, on the banners. */
  ACTIVITY_ENTER_TYPE: { MAIN_Left: 1, MAIN_STORE: 2, MAIN_BANNER: 21 },

  BANNER_TYPE: { DAILY: 0, OPEN: 1 },
  /** Locked, on sale, sold out. */
  ACT_CYCLEGIFT_ITEM_STATUS: { NOT_UNLOCK: 1, UNLOCK: 2, NOT_PAY: 3 },
  GET_STATE: { LOCK: 0, UNLOCK: 1, GOT: 2 },
  /** Not registered, registered, reward claimed. */
  PELLOR_STATUS: { ZERO: 0, ONE: 1, TWO: 2 },
  /** The fourteen-day road: days in a period, and periods. */
  GreatWay: { DAY_ID: 7, POINTTYPE: 2 },
  /** Of its tasks: locked, in progress, done, claimed. */
  TASKINFO_STATUS: { ZERO: 0, ONE: 1, TWO: 2, THREE: 3 },
  /** Tracks of the battle pass, and the states of its button. */
  WARORDER_TYPE: { NULL: 0, DAILY: 1, MAZE: 2, ARENA: 3, CLUB: 4 },
  BTN_STATE: { GRAY: 0, GET: 1, CONTINUE: 2, ALL: 3, GOT: 4 },
  PRIVILEGE_GIFT_TYPE: { OFFER_HIGH: 1, OFFER_LUXURY: 2, TRAVEL: 3, RECRUIT: 4, HANGUP: 5, BATTLE_SKIP: 6 },

  /** Of the events that open at certain hours. */
  ACT_LIMIT_STATE: { SIGN: 'sign', PRE: 'pre', OPEN: 'open', FINISH: 'finish' },
  ACTIVITY_LIMIT_ID: {
    ACTIVITY_LIMIT_101: 101,
    ACTIVITY_LIMIT_102: 102,
    ACTIVITY_LIMIT_201: 201,
    ACTIVITY_LIMIT_301: 301,
  },
  ACTIVITY_LIMIT_TYPE: {
    ACTIVITY_LIMIT_TYPE_101: 1,
    ACTIVITY_LIMIT_TYPE_201: 2,
    ACTIVITY_LIMIT_TYPE_102: 4,
    ACTIVITY_LIMIT_TYPE_301: 6,
  },
  /** The alert of each kind. */
  ACTIVITY_LIMIT_TIP: {
    1: ModuleName.WorldBossActLimitTip,
    2: ModuleName.JuntoDinnerActLimitTip,
    4: ModuleName.AuctionActLimitTip,
    6: ModuleName.PeakActLimitTip,
  } as Readonly<Record<number, string>>,
  ACTIVITY_BANNER_ENTERTYPE: { ZERO: 0, ONE: 1 },
} as const;

/** An activity where it is listed; one that carries gifts stands there once for each. */
export interface ActivityEntry {
  activityInfo: ActivityInfo;
  incidentallyInfo: PushGiftBagInfo | null;
}

/** A gift that is offered for a while. */
export interface PushGiftEntry {
  info: ActivityInfo | null;
  giftInfo: PushGiftBagInfo;
}

export interface LeftEntry {
  info: ActivityInfo;
  isRed: boolean;
  giftInfo?: PushGiftBagInfo;
}

/** `uniqueId` is a batch or a gift bag. */
export interface ActivityView {
  activityId: number;
  uniqueId: number | undefined;
  fromModule?: string;
}

/** What a pack holds and costs. A `RechargeID` goes before a `Price` in ingots. */
export interface PackRow {
  GiftName: string;
  ChargedGift: List<readonly [Id, Id]>;
  Price: number;
  RechargeID: number;
}

/** Openers name the activity in either way. */
export interface OfferData {
  activityInfo?: ActivityInfo | null;
  activityId?: number;
  fromModule?: string;
}

declare module '#src/framework/screen/ScreenData' {
  interface ScreenData {
    ActivityEnterModule: { fromModule?: string };
    /** `what` costs `num` yuan. */
    ActivityAlertModule: { num: number; what: string; payCallback?: () => void };
    /** With `jump` it opens on the page `index`. */
    ActivitySpecialMallModule: OfferData & { jump?: boolean; index?: number };
    ActGiftOpenServerModule: { activityId: number; dataCfg: { Banner: List<string> } };
    ActivityMonthlyCardModule: OfferData;
    ActivityPrivilegeGiftModule: OfferData;
    ActivityFundModule: OfferData;
    ActivityLoginModule: OfferData;
    ActivityGoldShopModule: OfferData;
    ActCycleGiftModule: OfferData;
    ActivityCycleGiftTipModule: { activityId: number; itemData: { cfg: PackRow; data: { giftId: number } } };
    /** `payMoney` runs where the player keeps his cards. */
    ActivityRechargeModule: {
      activityId: number;
      uniqueId: number;
      itemId: number;
      num: number;
      what: string;
      /** In yuan. */
      price: number;
      payMoney: () => void;
    };
    ActivityJuntoTopTenModule: { activityId: number };
    ActivityGreatWayModule: OfferData;
    FirstChargeMainUIModule: OfferData;
    /** It opens on the bag `giftInfo`, or else on the one that ends last, even if another has just arrived. */
    ActivityPushModule: OfferData & { actId?: number; selGiftId?: number; giftInfo?: PushGiftBagInfo };
  }
}
