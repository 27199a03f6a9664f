/*
 * Holds the latest server record of each kind of offer and derives from it what screens ask for,
 * such as red dots and fund states. Handlers in ActivityProto pass the messages in. An update
 * stores its message first and then dispatches an event or calls tellEntrances on the owning
 * ActivityLogic, except for festival gifts and daily specials, where ActivityProto dispatches.
 * Lookups by business type go through that object's activity list.
 */
import type { Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import type {
  AccRechargeInfoSC,
  ActivityInfo,
  CycleGiftBaseInfoSC,
  DailySpecialBuySC,
  FestivalGiftInfo,
  FestivalGiftInfoSC,
  FirRechargeRec,
  FirRechargInfoSC,
  FundInfo,
  FundInfoSC,
  LoginAwardInfoSC,
  MonthCardInfo,
  MonthCardInfoSC,
} from '#src/gen/messages';
import { ActivityCfg } from './ActivityCfg';
import { FUND_STATE, mactivityConst } from './ActivityConst';
import type { ActivityLogic } from './ActivityLogic';
import { ActiviyEvent } from './ActiviyEvent';

const { NOT_UNLOCK } = mactivityConst.ACT_CYCLEGIFT_ITEM_STATUS;

/**
 * Both fields must be zero: a row with Price 0 and RechargeID 7 is not free, since it is bought
 * through a recharge product.
 */
export const isFree = ({ Price, RechargeID }: { Price: number; RechargeID: number }): boolean => !Price && !RechargeID;

/** The days of a first-charge tier that can be claimed now. */
export const daysDue = (tier: FirRechargeRec | undefined): number[] =>
  tier?.canPick.filter(day => !tier.picked.includes(day)) ?? [];

/** A `FUND_STATE` by row id. */
export const fundStates = (fund: FundInfo | undefined): Record<number, number> =>
  JSON.parse(fund?.pickState || '{}') as Record<number, number>;

/**
 * A missing table or an unknown type gives an empty list, so callers need no null check.
 */
export const fundRows = (type: number, batch: number): Row<'fund_config'>[] =>
  ActivityCfg.getFundCfg()?.[type]?.filter(({ Batch }) => Batch === batch) ?? [];

/** The last record of each kind of offer. */
export class OfferRecords {
  /**
   * Keyed by activity id, with the red dot worked out once on arrival.
   */
  private readonly _cycleGiftInfo = new Map<number, { info: CycleGiftBaseInfoSC; isRedDot: boolean }>();
  private fundInfo: FundInfoSC | null = null;
  /** By business type, batch and gift. */
  private readonly _festivalGiftDic = new Map<string, FestivalGiftInfo>();
  private DailySpecialBuy: DailySpecialBuySC | null = null;
  readonly mapGiftInfo = new Map<number, FestivalGiftInfoSC>();
  private readonly _rebateInfoMap = new Map<number, AccRechargeInfoSC>();
  private readonly _monthCardInfo = new Map<number, MonthCardInfo[]>();
  _fistChargeData: FirRechargInfoSC | null = null;
  _loginActivity: LoginAwardInfoSC | null = null;
  /** What a first charge's claim brings. Its answer has no list. */
  firstChargeClaim: ItemNum[] = [];

  constructor(private readonly logic: ActivityLogic) {}

  updateRebateInfo(message: AccRechargeInfoSC): void {
    this._rebateInfoMap.set(message.actId, message);
    this.logic.dispatchEventWith(ActiviyEvent.ACTIVITY_UPDATE_REBATE_DATA);
    this.logic.tellEntrances();
  }
  getRebateInfoByactId(id: number): AccRechargeInfoSC | undefined {
    return this._rebateInfoMap.get(id);
  }
  /** A tier is reached and its free reward not claimed. */
  getFirstrebateRed({ id }: ActivityInfo): boolean {
    return !!this.getRebateInfoByactId(id)?.accRecs.some(({ status, freeStatus }) => status === 1 && !freeStatus);
  }

  updateFistChargeData(message: FirRechargInfoSC): void {
    this._fistChargeData = message;
    this.logic.tellEntrances();
  }
  getFirstChargeRed(): boolean {
    // One due day in one tier is enough: canPick [1, 2] with picked [1] leaves day 2, so the
    // result is true. Without a record it is false.
    return Object.values(this._fistChargeData?.recMap ?? {}).some(tier => daysDue(tier).length);
  }

  updateLoginActivity(message: LoginAwardInfoSC): void {
    this._loginActivity = message;
    this.logic.tellEntrances();
  }

  MonthCardInfodata({ actId, cardList }: MonthCardInfoSC): void {
    this._monthCardInfo.set(actId, cardList);
    this.logic.dispatchEventWith(ActiviyEvent.ACTIVITY_CARD_INFO);
  }
  getCardInfoData(activityId: number): MonthCardInfo[] | undefined {
    return this._monthCardInfo.get(activityId);
  }

  updateCycleGiftInfo(info: CycleGiftBaseInfoSC): void {
    // The dot means that an unlocked free gift is left. With a Limit of 1, buyCount 0 lights it
    // and buyCount 1 does not. A gift without a config row never lights it.
    const isRedDot = info.giftList.some(({ giftId, status, buyCount }) => {
      const row = ActivityCfg.getCycleGiftCfgByGiftId(giftId);
      return status !== NOT_UNLOCK && row && isFree(row) && buyCount < row.Limit;
    });
    this._cycleGiftInfo.set(info.actId, { info, isRedDot });
    this.logic.dispatchEventWith(ActiviyEvent.ACTIVITY_CYCLE_GIFT);
  }
  /**
   * Takes a business id, while the records are keyed by activity id, so the activity list
   * translates. isRedDotByCycleActId takes the activity id directly.
   */
  getCycleGiftInfo(businessId: number): CycleGiftBaseInfoSC | undefined {
    const activity = this.logic.getActivityInfoByBusinessId(businessId);
    return activity ? this._cycleGiftInfo.get(activity.id)?.info : undefined;
  }
  isRedDotByCycleActId(id: number): boolean {
    return !!this._cycleGiftInfo.get(id)?.isRedDot;
  }

  onFundInfoUpdate(message: FundInfoSC): void {
    this.fundInfo = message;
    this.logic.dispatchEventWith(ActiviyEvent.ACTIVITY_FUNDINFO_UPDATE);
  }
  getFundInfo(): FundInfoSC | null {
    return this.fundInfo;
  }
  /** For each type of fund: its batch, and whether it is bought and has something to claim. */
  onCheakRedFundType(): { type: number; red: boolean; batch: number }[] {
    // Object keys are strings, and the strict comparison with info.type below needs numbers.
    const types = Object.keys(ActivityCfg.getFundCfg() ?? {}).map(Number);
    return types.map(type => {
      const fund = this.fundInfo?.infoList.find(info => info.type === type);
      // Before the server has sent this fund, batch 1 is assumed.
      if (!fund) return { type, red: false, batch: 1 };
      const [first] = fundRows(type, fund.batch);
      // A purchase is recorded under the FundId of the batch's first row: for rows 11, 12 and 13
      // only 11 is looked for in buyState.
      const isBought = !!first && fund.buyState.includes(first.FundId);
      return { type, red: isBought && Object.values(fundStates(fund)).includes(FUND_STATE.DUE), batch: fund.batch };
    });
  }

  setActivityFestivalGiftInfo(message: FestivalGiftInfoSC): void {
    const { actId, batch, giftList } = message;
    // The key needs the activity's businessID, so a message for an unknown activity is not stored.
    if (!this.logic.getActivityInfoById(actId)) return;
    this.mapGiftInfo.set(actId, message);
    // The batch is part of the key, so gifts of earlier batches stay beside the new ones.
    for (const gift of giftList) this._festivalGiftDic.set(this.festivalKey(actId, batch, gift.giftId), gift);
  }
  getActivityFestivalGiftInfo(id: number, batch: number, giftId: number): FestivalGiftInfo | undefined {
    return this._festivalGiftDic.get(this.festivalKey(id, batch, giftId));
  }
  private festivalKey(id: number, batch: number, giftId: number): string {
    // Business type 5, batch 2 and gift 31 give '5,2,31'. Activities of the same type share
    // entries. Once the activity has left the list the first part is empty, and the lookup finds
    // nothing.
    return [this.logic.getActivityInfoById(id)?.businessID, batch, giftId].join();
  }

  onDailySpecial(message: DailySpecialBuySC): void {
    this.DailySpecialBuy = message;
  }
  get dailySpecial(): DailySpecialBuySC | null {
    return this.DailySpecialBuy;
  }
}
