/*
 * Holds the client's state of the towers and answers what screens ask about it. TowerProto hands
 * server replies to the setters, which as a rule store them and dispatch an event; listeners then
 * read the new state through the getters. Reward states and red dots are not stored but worked out
 * on each call from floors, claims and config tables. A tower without data reads as floor 0,
 * closed and without sweeps, so the getters also work before the first reply. The auto-next
 * choices come from the device, not the server.
 */
import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import { mrankConst } from '#src/game/features/rank/RankConst';
import { RankLogic } from '#src/game/features/rank/RankLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import type {
  BuyInfiniteTowerListSC,
  BuyInfiniteTowerSC,
  InfiniteRecordListSC,
  InfiniteStageRecordSC,
  InfiniteTowerFightSC,
  InfiniteTowerInfo,
  MopUpSC,
  RequstRewardSC,
  RequstStageRewardListSC,
  TowerProgressSC,
} from '#src/gen/messages';
import { AutoNextChoices } from './AutoNextChoices';
import { type FloorRow, TowerCfg } from './TowerCfg';
import { ALL_TOWERS, mtowerConst, SUB_TOWERS } from './TowerConst';
import { mtowerEvent } from './TowerEvent';

const { REW_STATE, TOWER_ID, TOWER_UNLOCK_STATUS } = mtowerConst;

/** The reward for bringing all sub-towers to floor `tier`; `ok` of `tot` are there. */
export interface SubTowerReward {
  tier: number;
  ok: number;
  tot: number;
  rewardId: number;
  canGet: boolean;
}

/** The five towers: floors cleared, today's counts, rewards taken. */
@fSingle
@fClass('TowerLogic')
export class TowerLogic extends FSingleBase {
  private towers = new Map<number, InfiniteTowerInfo>();
  /** Tower to the floors whose stage rewards were taken. */
  private readonly claimed = new Map<number, readonly number[]>();
  /**
   * Ids of the progress rewards taken. getAllSubTowerCurRew uses only how many there are, as the
   * index of the next table row.
   */
  private progressTaken: number[] = [];
  private boughtGifts = new Set<number>();
  private readonly autoNext = new AutoNextChoices();

  constructor() {
    super();
    // Fields are initialised once super() returns, so autoNext exists here. muser.myData must be
    // set by now, since restoring reads through it.
    this.initAutoNext();
  }

  static override get instance(): TowerLogic {
    return this.single();
  }

  // ---- replies ----

  setTowerInfo(list: readonly InfiniteTowerInfo[]): void {
    // The whole map is replaced: a tower absent from the list falls back to floor 0 and closed.
    // The reply's own objects are kept, and fights and sweeps later change them in place.
    this.towers = new Map(list.map(tower => [tower.towerId, tower]));
    this.dispatchEventWith(mtowerEvent.TOWER_INFO);
  }

  setAllSubProgressList(list: readonly number[]): void {
    // Copied because setAllSubProgressRew pushes to it later, which must not alter the reply's
    // list.
    this.progressTaken = [...list];
  }

  setFightInfo(reply: InfiniteTowerFightSC): void {
    const { towerId, currLayer, challengeTimes } = reply;
    const tower = this.towers.get(towerId);
    // A fight result for a tower that isn't listed is dropped, and neither event goes out.
    if (!tower) return;
    tower.currLayer = currLayer;
    this.dispatchEventWith(mtowerEvent.TOWER_TIER_CHANGE, { towerId });
    tower.challengeTimes = challengeTimes ?? 0;
    this.dispatchEventWith(mtowerEvent.TOWER_FIGHT, reply);
  }

  setMopup(reply: MopUpSC): void {
    const tower = this.towers.get(reply.towerInfo.towerId);
    // Merged into the entry, so fields the reply leaves out keep their values. Unlike a fight
    // result, the event goes out even for an unlisted tower.
    if (tower) Object.assign(tower, reply.towerInfo);
    this.dispatchEventWith(mtowerEvent.TOWER_MOPUP, reply);
  }

  setTowerPeriodRewGeted(reply: RequstStageRewardListSC): void {
    // Replaces the tower's whole list, as the setter for a claim does too, so a reply has to name
    // all claimed floors and not just new ones.
    this.claimed.set(reply.towerId, reply.stageRewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_PERIOD_REWGETED, reply);
  }

  setTowerPeriodGetRew(reply: RequstRewardSC): void {
    this.claimed.set(reply.towerId, reply.stageRewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_PERIOD_GETREW, reply);
  }

  setHasBuyGiftInfo({ buyRewardList }: BuyInfiniteTowerListSC): void {
    this.boughtGifts = new Set(buyRewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_GIFT_INFO);
  }

  setBuyGift(reply: BuyInfiniteTowerSC): void {
    this.boughtGifts.add(reply.id);
    muiUtil.showReward(reply.rewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_BUY_GIFT, reply);
  }

  setAllSubProgressRew(reply: TowerProgressSC): void {
    // Pushed before the event, so a listener that asks getAllSubTowerCurRew already gets the next
    // row.
    this.progressTaken.push(reply.id);
    muiUtil.showReward(reply.rewardList);
    this.dispatchEventWith(mtowerEvent.TOWER_GET_ALL_PROGRESS_REW, reply);
  }

  setTowerRecordList(reply: InfiniteRecordListSC): void {
    this.dispatchEventWith(mtowerEvent.TOWER_PASS_RECORD_INFO, reply);
  }

  setTowerRecordIdInfo(reply: InfiniteStageRecordSC): void {
    this.dispatchEventWith(mtowerEvent.TOWER_PASS_RECORD_ID_INFO, reply);
  }

  // ---- floors and counts ----

  getTowerTier(towerId: number): Partial<InfiniteTowerInfo> & { currLayer: number } {
    return this.towers.get(towerId) ?? { currLayer: 0 };
  }
  getMainTowerTier(): number {
    return this.getTowerTier(TOWER_ID.MAIN).currLayer;
  }
  isTowerOpen(towerId: number): boolean {
    return this.getTowerTier(towerId).unlockStatus === TOWER_UNLOCK_STATUS.UNLOCK;
  }
  /** The main tower never closes. */
  canEnter(towerId: number): boolean {
    return towerId === TOWER_ID.MAIN || this.isTowerOpen(towerId);
  }
  hasSubOpen(): boolean {
    return SUB_TOWERS.some(id => this.isTowerOpen(id));
  }
  getFreeWipeLeft(towerId: number): number {
    return this.getTowerTier(towerId).freeTimes ?? 0;
  }
  hasFreeWipeOutNum(towerId: number): boolean {
    return this.getFreeWipeLeft(towerId) > 0;
  }
  getBuyWipeLeft(towerId: number): number {
    return this.getTowerTier(towerId).buyTimes ?? 0;
  }
  hasBuyWipeOutNum(towerId: number): boolean {
    return this.getBuyWipeLeft(towerId) > 0;
  }
  hasChallengeNum(towerId: number): boolean {
    return towerId === TOWER_ID.MAIN || (this.getTowerTier(towerId).challengeTimes ?? 0) > 0;
  }
  hasPassTier(towerId: number, floor: number): boolean {
    return this.getTowerTier(towerId).currLayer >= floor;
  }
  isTierPass(towerId: number, floor: number): boolean {
    return this.hasPassTier(towerId, floor);
  }
  hasPassTopTier(towerId: number): boolean {
    // Without a config row the top is Infinity, so the tower doesn't count as finished.
    return this.hasPassTier(towerId, TowerCfg.getTowerGlobalCfg(towerId)?.MaxTower ?? Infinity);
  }

  // ---- rewards ----

  stageRewardHasGet(towerId: number, floor: number): boolean {
    return !!this.claimed.get(towerId)?.includes(floor);
  }

  /** A `REW_STATE`. */
  getPeriodRewState(towerId: number, floor: number): number {
    if (this.stageRewardHasGet(towerId, floor)) return REW_STATE.GETED;
    return this.hasPassTier(towerId, floor) ? REW_STATE.CAN_GET : REW_STATE.NOT_OVER;
  }

  /** The first floor whose stage reward can be taken. */
  hasPeriodRew(towerId: number): FloorRow | undefined {
    const stages = TowerCfg.getTowerPeriodRewCfg(towerId);
    // With as many claims as reward floors there is nothing to search. Claims can have gaps: at
    // floor 20 with 10, 15 and 20 claimed, 3 of 4 are taken and the search finds floor 5.
    if ((this.claimed.get(towerId)?.length ?? 0) >= stages.length) return undefined;
    return stages.find(row => this.getPeriodRewState(towerId, row.TierNumber) === REW_STATE.CAN_GET);
  }

  /** The next stage reward to reach, `need` floors further up. */
  getCurPeriodRew(towerId: number): { rewardId: number; need: number; toTier: number } | undefined {
    // At the top no reward lies ahead, so this returns before a search that would end in the error
    // below.
    if (this.hasPassTopTier(towerId)) return undefined;
    const tower = this.getTowerTier(towerId);
    // Passes over rewards that are due but not taken: at floor 13 with 5 claimed, 10 is CAN_GET
    // and 15 is the first NOT_OVER, so `need` is 15 - 13 = 2. This relies on rows in ascending
    // floor order.
    const next = TowerCfg.getTowerPeriodRewCfg(towerId).find(
      row => this.getPeriodRewState(towerId, row.TierNumber) === REW_STATE.NOT_OVER,
    );
    if (!next) return void mtrace.error('getCurPeriodRew not find nextLayer!!!', towerId, tower);
    return { rewardId: next.KeyRewardID, need: next.TierNumber - tower.currLayer, toTier: next.TierNumber };
  }

  /** Progress rewards are taken in table order; none is left after the last. */
  getAllSubTowerCurRew(): SubTowerReward | undefined {
    // With two rewards taken this reads index 2, the third row. If three of the four sub-towers
    // have reached its tier, `ok` is 3 and `canGet` stays false.
    const row = TowerCfg.getSubtowerProgressCfg()[this.progressTaken.length];
    if (!row) return undefined;
    const ok = SUB_TOWERS.filter(id => this.hasPassTier(id, row.TierNumber)).length;
    const tot = SUB_TOWERS.length;
    return { tier: row.TierNumber, ok, tot, rewardId: row.RewardID, canGet: ok >= tot };
  }

  hasBuyGift(id: number): boolean {
    return this.boughtGifts.has(id);
  }

  // ---- red dots ----

  /** The gift sale is switched off. */
  hasTowerGiftCanBuy(): boolean {
    return false;
  }

  showRedByTowerId(towerId: number): boolean {
    if (!this.isTowerOpen(towerId)) return false;
    // Free sweeps count only once floor 1 is cleared: a tower at floor 0 with 2 free sweeps gets
    // no dot from them.
    return (
      (towerId === TOWER_ID.MAIN && RankLogic.instance.getRankHasRed(mrankConst.RANK_ID.TOWER_MAIN)) ||
      !!this.hasPeriodRew(towerId) ||
      this.hasTowerGiftCanBuy() ||
      (this.hasFreeWipeOutNum(towerId) && this.hasPassTier(towerId, 1))
    );
  }
  hasOneTowerRed(): boolean {
    return ALL_TOWERS.some(id => this.showRedByTowerId(id));
  }

  // ---- auto-next ----

  initAutoNext(): void {
    this.autoNext.restore(ALL_TOWERS);
  }
  autoNextChange(towerId: number, on: boolean): void {
    this.autoNext.set(towerId, on);
  }
  isAutoNext(towerId: number): boolean {
    return this.autoNext.isOn(towerId);
  }
}
