import { fClass, fSingle, FSingleBase, mmodule, ModuleManager, mtime, mtrace } from '#src/framework';
import type {
  ActivityHintSC,
  ActivityInfo,
  PushGiftBagInfo,
  PushGiftBagInfoSC,
  RemoveGiftBagInfoSC,
} from '#src/gen/messages';
import type { Row } from '#src/game/config/GameCfg';
import { mglobal } from '#src/game/config/GlobalData';
import { ModuleName } from '#src/game/config/ModuleName';
import { lastTimes } from '#src/game/player/lastTimes';
import { muser } from '#src/game/player/UserData';
import { DayDataUpLogic } from '#src/game/shell/day/DayDataUpLogic';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { TapRun } from '#src/game/shell/TapRun';
import { mcommonUtil } from '#src/game/widgets/CommonUtil';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { ItemCfg } from '#src/game/features/bag/ItemCfg';
import { VipLogic } from '#src/game/features/vip/VipLogic';
import { ActivityCfg } from './ActivityCfg';
import {
  type ActivityEntry,
  type ActivityView,
  type LeftEntry,
  mactivityConst,
  type PushGiftEntry,
} from './ActivityConst';
import { mactivityProto } from './ActivityProto';
import { ActiviyEvent } from './ActiviyEvent';
import { OfferRecords } from './OfferRecords';
import { TeachingRecords } from './TeachingRecords';

const { ACTIVITY_ENTER_TYPE, ACTIVITY_TYPE } = mactivityConst;

/** Offers, by the id that each has while it runs. */
@fSingle
@fClass('ActivityLogic')
export class ActivityLogic extends FSingleBase {
  readonly offers = new OfferRecords(this);
  readonly teaching = new TeachingRecords(this);

  /** In the order in which the server listed them; also those that have closed. */
  private readonly _activityInfoMap = new Map<number, ActivityInfo>();
  /** Activity to its gifts by id. */
  private readonly _giftInfoMap = new Map<number, Map<number, PushGiftBagInfo>>();
  /** Gifts that have arrived and have not been shown yet. */
  private _oTipPushGift: PushGiftBagInfoSC | null = null;

  static override get instance(): ActivityLogic {
    return this.single();
  }

  // ---- what the server tells ----

  setActivityListInfo(list: readonly ActivityInfo[]): void {
    this._activityInfoMap.clear();
    this.updateActivityListInfo(list);
    this.tellEntrances();
  }

  /** Each kind tells its details itself. */
  updateActivityListInfo(list: readonly ActivityInfo[]): void {
    for (const info of list) {
      this._activityInfoMap.set(info.id, info);
      mactivityProto.activityInfoDetailReq(info.id);
    }
  }

  updateActivityRedPoint({ id, hint }: ActivityHintSC): void {
    const info = this._activityInfoMap.get(id);
    if (!info || info.hint === hint) return;
    info.hint = hint;
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_RED_POINT_UPDATE);
  }

  closeActivity(id: number): void {
    const info = this._activityInfoMap.get(id);
    if (!info) return;
    info.endTime = info.startTime;
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_CLOSE, id);
    this.tellEntrances();
  }

  /** An activity's entrance may stand in any of the town's lists. */
  tellEntrances(): void {
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_UPDATE_MAIN_LEFT);
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_UPDATE_MAIN_RIGHT);
  }

  // ---- which there are ----

  getActivityInfoById(id: number): ActivityInfo | null {
    return this._activityInfoMap.get(id) ?? null;
  }
  getActivityArrayByBusinessId(businessId: number): ActivityInfo[] {
    return [...this._activityInfoMap.values()].filter(info => info.businessID === businessId);
  }
  getActivityInfoByBusinessId(businessId: number): ActivityInfo | null {
    return this.getActivityArrayByBusinessId(businessId)[0] ?? null;
  }

  checkActivityOpenById(id: number): boolean {
    const info = this.getActivityInfoById(id);
    return !!info && isOpen(info);
  }
  /** The last that is open. */
  getActivityBusinessID(businessId: number): ActivityInfo | null {
    return this.getActivityArrayByBusinessId(businessId).findLast(info => isOpen(info) && hasRow(info)) ?? null;
  }

  getActivityOpenList(): ActivityEntry[] {
    return this.entries(() => true);
  }
  getActivityArray(place: number, sorted = false): ActivityEntry[] {
    const list = this.entries(row => row.Position.includes(place));
    return sorted ? list.sort((a, b) => inOrder(a.activityInfo, b.activityInfo, place)) : list;
  }
  private entries(isWanted: (row: Row<'business_config'>) => boolean): ActivityEntry[] {
    return [...this._activityInfoMap.values()].flatMap((activityInfo): ActivityEntry | ActivityEntry[] => {
      const row = ActivityCfg.getActivityCfg(activityInfo.businessID, activityInfo.batch);
      if (!row || !isOpen(activityInfo) || !isWanted(row)) return [];
      // Without an address nobody can register. The gift for it is still to be had.
      if (row.BusinessID === ACTIVITY_TYPE.ACTIVITY_999 && !mglobal.pellorUrl && !activityInfo.hint) return [];
      if (row.BusinessID !== ACTIVITY_TYPE.PUSH_GIFT) return { activityInfo, incidentallyInfo: null };
      const gifts = [...(this._giftInfoMap.get(activityInfo.id)?.values() ?? [])];
      return gifts
        .filter(({ endTime }) => endTime > mtime.getTime())
        .map(gift => ({ activityInfo, incidentallyInfo: gift }));
    });
  }

  /** Of the gift bags only the one that ends first is listed. */
  getLeftActivity(): LeftEntry[] {
    const { MAIN_Left } = ACTIVITY_ENTER_TYPE;
    const list = this.getActivityArray(MAIN_Left).flatMap(({ activityInfo: info, incidentallyInfo }): LeftEntry[] =>
      incidentallyInfo ? [] : [{ info, isRed: !!info.hint }],
    );
    const [bag] = this.getAllPushGifts(true);
    if (bag?.info) list.push({ info: bag.info, giftInfo: bag.giftInfo, isRed: false });
    return list.sort((a, b) => inOrder(a.info, b.info, MAIN_Left));
  }

  /** Open or not. */
  getRebateActivity(): LeftEntry[] {
    const rebates = this.getActivityArrayByBusinessId(ACTIVITY_TYPE.REBATE).filter(hasRow);
    return rebates.map(info => ({ info, isRed: this.offers.getFirstrebateRed(info) }));
  }

  /** One of a kind. The sprint stays for some days after its end. */
  getActivityBannerArray(): ActivityEntry[] {
    const { MAIN_Left, MAIN_STORE, MAIN_BANNER } = ACTIVITY_ENTER_TYPE;
    const kinds = new Map<number, ActivityEntry>();
    for (const entry of [MAIN_Left, MAIN_STORE, MAIN_BANNER].flatMap(place => this.getActivityArray(place, true)))
      if (!kinds.has(entry.activityInfo.businessID)) kinds.set(entry.activityInfo.businessID, entry);
    const shown = [...kinds.values()].filter(
      ({ activityInfo: { businessID, batch } }) => ActivityCfg.getActivityCfg(businessID, batch)?.ActivityShow,
    );
    const sprint = this.getActivityInfoByBusinessId(ACTIVITY_TYPE.ACTIVITY_1801);
    const days = ActivityCfg.getActivityCfg(ACTIVITY_TYPE.ACTIVITY_1801, 1)?.ActivityDay ?? 0;
    if (sprint && DayDataUpLogic.instance.getServerStartDay() <= days)
      shown.push({ activityInfo: sprint, incidentallyInfo: null });
    return shown;
  }

  checkActivityRedPointById(id: number): boolean {
    return !!this.getActivityInfoById(id)?.hint;
  }
  checkActivityRedPointByEnterId(place: number): boolean {
    return this.getActivityArray(place).some(({ activityInfo }) => activityInfo.hint);
  }
  /** Of the lobby's shop button. */
  updateBtnShopNumRed(withFirstCharge = false): boolean {
    const isListed = () => this.getLeftActivity().some(({ info }) => info.businessID === ACTIVITY_TYPE.FIRST_CHARGE);
    if (withFirstCharge && isListed() && this.offers.getFirstChargeRed()) return true;
    return this.checkActivityRedPointByEnterId(ACTIVITY_ENTER_TYPE.MAIN_STORE) || VipLogic.instance.cheakRed();
  }

  /** Reports that an offer's screen was seen, and whether the player came from the lobby. */
  uploadEvent(view: ActivityView): void {
    if (view.uniqueId === undefined) mtrace.error('should not occur this!!!', view);
    mthinkUtil.activityShow(view.activityId, view.uniqueId, view.fromModule === ModuleName.MainSceneModule ? 0 : 1);
  }

  /**
   * Starts a purchase for real money; `price` is in yuan. A player with enough recharge cards is offered those first.
   * `hasAgreed`: to this thing at this price, in the dialog that has just closed.
   */
  payOrder(activityId: number, uniqueId: number, price: number, what: string, hasAgreed = false): void {
    const itemId = mbagConst.RECHARGE_CARD;
    const num = price * (Number(ItemCfg.getItemCfgById(itemId)?.Param1) || 1);
    const payMoney = (isAgreed: boolean) => this.payMoney(activityId, uniqueId, price, what, isAgreed);
    if (num < 0 || BagLogic.instance.getItemNumById(itemId) < num) return payMoney(hasAgreed);
    const ways = { activityId, uniqueId, itemId, num, what, price, payMoney: () => payMoney(true) };
    mmodule.showGuiModule(ModuleName.ActivityRechargeModule, ways);
  }

  /** One question, here or in a dialog before, stands between a tap and the player's money. */
  private payMoney(activityId: number, uniqueId: number, num: number, what: string, hasAgreed: boolean): void {
    const payCallback = () => mactivityProto.activityToPayOrderReq(activityId, uniqueId);
    if (hasAgreed && TapRun.instance.isFresh) payCallback();
    else mmodule.showGuiModule(ModuleName.ActivityAlertModule, { num, what, payCallback });
  }

  // ---- gifts that are offered for a while ----

  initAllPushGift(message: PushGiftBagInfoSC): void {
    this._giftInfoMap.clear();
    this.addGifts(message);
  }

  onUpdatePushGift(message: PushGiftBagInfoSC): void {
    this._oTipPushGift = message;
    this.addGifts(message);
    this.checkAndShowTipPushGift();
    this.tellEntrances();
  }

  private addGifts({ actId, giftBagInfos }: PushGiftBagInfoSC): void {
    const gifts = this._giftInfoMap.get(actId) ?? new Map<number, PushGiftBagInfo>();
    for (const gift of giftBagInfos) gifts.set(gift.giftBagId, gift);
    this._giftInfoMap.set(actId, gifts);
  }

  removeGift({ actId, giftBagId }: RemoveGiftBagInfoSC): void {
    this._giftInfoMap.get(actId)?.delete(giftBagId);
    this.dispatchEventWith(ActiviyEvent.ACTIVITY_PUSH_UPDATE);
    this.tellEntrances();
  }

  /** Takes the id of the activity, not of a gift. */
  getGiftInfoByGiftId(id: number): ReadonlyMap<number, PushGiftBagInfo> | undefined {
    const gifts = this._giftInfoMap.get(id);
    return gifts?.size ? gifts : undefined;
  }

  /** The one that ends first comes first; those that have ended can be dropped. */
  getAllPushGifts(prune = false): PushGiftEntry[] {
    const now = mtime.getTime();
    if (prune)
      for (const gifts of this._giftInfoMap.values())
        for (const { giftBagId, endTime } of gifts.values()) if (endTime <= now) gifts.delete(giftBagId);
    const all = [...this._giftInfoMap].flatMap(([id, gifts]) =>
      [...gifts.values()].map(giftInfo => ({ info: this._activityInfoMap.get(id) ?? null, giftInfo })),
    );
    return all.sort((a, b) => a.giftInfo.endTime - b.giftInfo.endTime);
  }

  /** Only while no other screen covers the lobby. */
  checkAndShowTipPushGift(): void {
    const last = this._oTipPushGift?.giftBagInfos.at(-1);
    if (!this._oTipPushGift || !ModuleManager.instance.isModuleTop(ModuleName.MainSceneModule)) return;
    const { actId } = this._oTipPushGift;
    this._oTipPushGift = null;
    if (!last) return;
    const data = { actId, selGiftId: last.giftBagId };
    const isOffered = () => this.getAllPushGifts(true).some(({ giftInfo }) => giftInfo.giftBagId === last.giftBagId);
    mpopupUtil.showPop(ModuleName.ActivityPushModule, data, null, POPUP_ZINDEX.ORDINARY, isOffered);
  }
  checkShowPushGift(): void {
    this.checkAndShowTipPushGift();
  }
  /** The screen shows all bags, so none is left to announce. */
  onPushGiftsSeen(): void {
    this._oTipPushGift = null;
  }
  showLoginActivity(): void {
    this.checkAndShowTipPushGift();
  }

  // ---- the gift for coming, which offers itself once a day, unless it was taken ----

  getLoginActivity(): void {
    const info = this.offers._loginActivity && this.getActivityInfoById(this.offers._loginActivity.actId);
    if (info?.hint && this.showDayPop(ACTIVITY_TYPE.ACTIVITY_501)) this.showModuleByActivityData(info);
  }

  /** True once a day of the game, unless the player has looked at it himself. */
  showDayPop(businessId: number): boolean {
    const key = `${muser.myData.loginInfo.account}_Activity${businessId}`;
    if (!mcommonUtil.isTimeDayReset(lastTimes.get('loginGift', key), mtime.getTime())) return false;
    lastTimes.note('loginGift', key);
    return true;
  }

  /** Each kind has a screen of its own. */
  showModuleByActivityData(activityInfo: ActivityInfo): void {
    const screen = mactivityConst.ACTIVITY_CONFIG[activityInfo.businessID];
    const fromModule = ModuleManager.instance.getTopModule()?.moduleName;
    const isWaiting = () => this.checkActivityRedPointById(activityInfo.id);
    if (screen) mpopupUtil.showPop(screen, { activityInfo, fromModule }, null, POPUP_ZINDEX.LOWER, isWaiting);
  }
}

const priority = ({ businessID, batch }: ActivityInfo, place: number): number =>
  ActivityCfg.getActivityPriority(businessID, batch, place) ?? 0;

const inOrder = (a: ActivityInfo, b: ActivityInfo, place: number): number =>
  priority(b, place) - priority(a, place) || a.id - b.id;

const hasRow = ({ businessID, batch }: ActivityInfo): boolean => !!ActivityCfg.getActivityCfg(businessID, batch);

/** Without an end it never closes. */
function isOpen({ startTime, endTime }: ActivityInfo): boolean {
  const now = mtime.getTime();
  return startTime <= now && (!endTime || now <= endTime);
}
