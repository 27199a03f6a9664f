/*
 * Keeps the player's treasure records as the server reports them, and works out which growth step
 * is open, what it costs and how the effects read. Replies about growth pass through store, which
 * files the record by area, tells listeners, subscribes to the materials now needed and refreshes
 * the red dots. Costs and texts are computed from the record and the config tables at each call. A
 * record is found just for ids in the activated set, so the two are filled together. Draw totals,
 * open pools and building profits are answered here as well.
 */
import { fClass, fSingle, FSingleBase, mmodule } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import { ITEM_TYPE } from '#src/game/config/ItemId';
import { ModuleName } from '#src/game/config/ModuleName';
import type { BagStack } from '#src/game/features/bag/BagConst';
import { BagLogic } from '#src/game/features/bag/BagLogic';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { muser } from '#src/game/player/UserData';
import { isOpenOn } from '#src/game/shell/isOpenOn';
import { showAnswer } from '#src/game/shell/showAnswer';
import { muiUtil } from '#src/game/shell/UIUtil';
import type {
  CostItemInfo,
  ItemListInfo,
  JewelleryDrawInfoSC,
  JewelleryDrawSC,
  JewelleryInfo,
  JewelleryInfoSC,
} from '#src/gen/messages';
import { TreasureEquipCfg, type TreasureRow } from './TreasureEquipCfg';
import {
  type FragmentPick,
  LEVEL_STEP,
  type Meterial,
  mtreasureEquipConst,
  PATCH_COLUMNS,
  TREASURE_STATUS,
} from './TreasureEquipConst';
import { mtreasureEquipEvent } from './TreasureEquipEvent';
import { TreasureFragmentLogic } from './TreasureFragmentLogic';
import { TreasureRedDotLogic } from './TreasureRedDotLogic';
import { attrLines, effectEntries, type EffectEntry, effectLines, type EffectSection } from './treasureTexts';

const { TREASURE_EQUIP_EVENT: EVENT, DRAW } = mtreasureEquipEvent;
const {
  TREASURE_ACTIVE_PAGES,
  TREASURE_EQUIP_FRAGMENT_NORMAL_URL,
  TREASURE_EQUIP_QUALITY_TYPE,
  TREASURE_CHALLENGE_START_LEV,
} = mtreasureEquipConst;

type Grown = { info: JewelleryInfo };
type ByArea<T> = Map<number, Map<number, T>>;
type AttrPair = readonly [attrId: number, value: number];

/**
 * The id must be in the base table. The assertion only quiets the type check, so an unknown id
 * fails where the caller reads a field of the row.
 */
const rowOf = (treasureId: number): TreasureRow => TreasureEquipCfg.getBaseConfig(treasureId)!;
const held = (itemId: number): number => BagLogic.instance.getItemNumById(itemId);

/**
 * A column that is zero or missing is dropped. The quality goes in as a third element, by which
 * later code tells a generic cost from a plain one: a BulePatch of 2 becomes [3092102, 2, 3] in
 * the test.
 */
const genericCosts = (row: Partial<Row<'treasure_awake'>>): Meterial[] =>
  PATCH_COLUMNS.filter(([column]) => row[column]).map(([column, quality]) => [
    TREASURE_EQUIP_FRAGMENT_NORMAL_URL[quality],
    row[column]!,
    quality,
  ]);

/** The growth panel celebrates by itself, unless it has closed, or turned to another treasure, before the answer. */
function celebrateLate({ modelId: treasureId }: JewelleryInfo, subPageIndex: number): void {
  if (!isOpenOn(ModuleName.TreasureEquipUpgradeModule, { treasureId }))
    showAnswer(ModuleName.TreasureEquipActivePreviewModule, { treasureId, subPageIndex });
}

/**
 * Makes the area's inner map at its first treasure. Map.set returns the map, so the inner one is
 * filled and filed in one expression; a second value for the same treasure replaces the first.
 */
function put<T>(areas: ByArea<T>, { TreasureType, TreasureID }: TreasureRow, value: T): void {
  areas.set(TreasureType, (areas.get(TreasureType) ?? new Map<number, T>()).set(TreasureID, value));
}

/** The player's treasures, and the rules by which they grow. */
@fSingle
@fClass('TreasureEquipLogic')
export class TreasureEquipLogic extends FSingleBase {
  /** The records of activated treasures. */
  readonly mTreasureEquipData: ByArea<JewelleryInfo> = new Map();
  /**
   * Config rows by area and then by treasure id, filled once in the constructor, so the tables
   * must be loaded before the logic is constructed.
   */
  readonly mTreasureEquipCfg: ByArea<TreasureRow> = new Map();

  /** Only grows: a full list does not shorten it. */
  private readonly activated = new Set<number>();
  private readonly drawTotals = new Map<number, number>();
  private readonly drawPools = new Map<number, readonly number[]>();
  /**
   * Items that already have a change callback. Without this set each new record would register
   * another one for the same item.
   */
  private readonly listenedMeterials = new Set<number>();
  /**
   * Set by the first full list; onFragmentChange holds back its checks until then.
   */
  private hasList = false;

  constructor() {
    super();
    for (const row of TreasureEquipCfg.getAllTreasures()) put(this.mTreasureEquipCfg, row, row);
    this.addRelationLogic(BagLogic.instance);
    BagLogic.instance.addItemTypeChangeFunc(ITEM_TYPE.TREASURE_EQUIP_FRAGMENT, this.onFragmentChange, this);
  }

  static override get instance(): TreasureEquipLogic {
    return this.single();
  }

  // ---- what the server tells ----

  onUpdateTreasureData({ actInfos }: Pick<JewelleryInfoSC, 'actInfos'>): void {
    this.hasList = true;
    for (const records of this.mTreasureEquipData.values()) records.clear();
    // The red dots wait for the whole list, hence false: one refresh below instead of one per
    // treasure. TREASURE_EQUIP_UPDATE still goes out for each record, at a time when later ones
    // are not yet stored.
    for (const info of actInfos) this.store(info, false);
    TreasureRedDotLogic.instance.updateRedData();
    this.dispatchEventWith(EVENT.TREASURE_EQUIP_UPDATE_ALL, actInfos);
  }
  onTreasureEquipActivate({ info }: Grown): void {
    // The argument is evaluated first, so the record is stored before listeners hear of the
    // activation. The same holds for the three growth replies below.
    this.dispatchEventWith(EVENT.TREASURE_EQUIP_ACTIVE, this.store(info));
    // Here the detail panel counts too: open on this treasure, it keeps the preview from showing.
    // Otherwise celebrateLate still asks about the growth panel.
    if (!isOpenOn(ModuleName.TreasureEquipDetailModule, { treasureId: info.modelId }))
      celebrateLate(info, TREASURE_ACTIVE_PAGES.ACTIVE);
  }
  onTreasureUpgrade({ info }: Grown): void {
    this.dispatchEventWith(EVENT.TREASURE_EQUIP_UPGRADE_LEV, this.store(info));
  }
  onTreasureUpStar({ info }: Grown): void {
    this.dispatchEventWith(EVENT.TREASURE_EQUIP_UPGRADE_STAR, this.store(info));
    celebrateLate(info, TREASURE_ACTIVE_PAGES.STAR);
  }
  onTreasureAwake({ info }: Grown): void {
    this.dispatchEventWith(EVENT.TREASURE_EQUIP_AWAKE, this.store(info));
    celebrateLate(info, TREASURE_ACTIVE_PAGES.AWAKE);
  }
  onTreasureDraw(reply: JewelleryDrawSC): void {
    // Stored before the event, so a listener that reads getDrawTotal or drawTimes gets the new
    // total.
    this.updateDrawTotal(reply.drawType, reply.total);
    this.dispatchEventWith(DRAW.DRAW_ONE, reply);
    // The player may have left before the answer.
    if (!mmodule.isShowByModule(ModuleName.TreasureDrawMainModule))
      muiUtil.showReward(reply.drawInfos.map(({ itemId, count }) => ({ itemId, num: count })));
  }
  onTreasureDrawInfo({ drawType, total, unlockDrawTypes }: JewelleryDrawInfoSC): void {
    this.updateDrawTotal(drawType, total);
    this.drawPools.set(drawType, unlockDrawTypes);
    this.dispatchEventWith(DRAW.AREA_UPDATE, unlockDrawTypes);
  }
  updateDrawTotal(drawType: number, total: number): void {
    this.drawTotals.set(drawType, total);
  }
  updateChallenge(treasureId: number, star: number): void {
    const challenges = this.getTreasureEquipData(treasureId)?.challenges;
    // Changes the stored record in place and sends no event. A star already in the list is not
    // added twice, and without a record nothing happens.
    if (challenges && !challenges.includes(star)) challenges.push(star);
  }
  clean(): void {
    this.mTreasureEquipData.clear();
    this.drawTotals.clear();
  }

  private store(info: JewelleryInfo, updateRed = true): JewelleryInfo {
    const { modelId, star } = info;
    const row = rowOf(modelId);
    // The set and the record must both hold the treasure before the costs are worked out:
    // getTreasureEquipData returns null for an id outside the set, and the quick costs below would
    // be empty.
    this.activated.add(modelId);
    put(this.mTreasureEquipData, row, info);
    this.dispatchEventWith(EVENT.TREASURE_EQUIP_UPDATE, info);
    // Covers the items needed up to the next quick target. Later levels can need others, which are
    // picked up when the next record is stored.
    for (const [itemId] of this.calculateQuickUpLevMeterials(modelId)) this.listenToMeterial(itemId, modelId, false);
    // Takes the plain items of the star price, whether or not the level cap is reached. Fragments
    // are left out, as their changes come through onFragmentChange.
    for (const [itemId] of TreasureEquipCfg.getStarConfig(row.Quality, star)?.Cast ?? [])
      this.listenToMeterial(itemId, modelId, true);
    if (updateRed) TreasureRedDotLogic.instance.updateRedData(modelId);
    return info;
  }

  /** A material lies in the bag or, as a currency, in the wallet. */
  private listenToMeterial(itemId: number, treasureId: number, isStar: boolean): void {
    // Comes before the early return: several treasures can need one item, and each needs its own
    // relation although the item is subscribed to once.
    TreasureRedDotLogic.instance.addMeterialRelation(itemId, treasureId);
    if (this.listenedMeterials.has(itemId)) return;
    this.listenedMeterials.add(itemId);
    const check = () => TreasureRedDotLogic.instance.checkUpMeterials(itemId, isStar);
    BagLogic.instance.addItemChangeFunc(itemId, check, this);
    this.addRelationLogic(muser.myData);
    muser.myData.addPropertyChangeFunc(muser.PROPERTY_PLAYER_ATTR, itemId, check, this);
  }

  private onFragmentChange(item: Pick<ItemListInfo, 'itemId'>): void {
    this.dispatchEventWith(EVENT.TREASURE_FRAGMENT_CHANGE, item);
    // The bag comes before the list at a login, when every treasure would pass for one to activate.
    if (!this.hasList) return;
    TreasureRedDotLogic.instance.checkFragmentsMerge(item.itemId);
    TreasureFragmentLogic.instance.setFrags(item.itemId);
  }

  // ---- treasures ----

  get activedTreasureNum(): number {
    return this.activated.size;
  }
  get allTreasureNum(): number {
    return this.getAllTreasureBaseCongfig().length;
  }

  getTreasureEquipData(treasureId: number): JewelleryInfo | null {
    // Asking the set first also lets an id without a table row give null, where the lookup of its
    // area would fail.
    if (!this.activated.has(treasureId)) return null;
    return this.mTreasureEquipData.get(this.getTreasureType(treasureId))?.get(treasureId) ?? null;
  }
  isTreasureActive(treasureId: number): boolean {
    return this.activated.has(treasureId);
  }
  isTreasureAwaken(treasureId: number): boolean {
    return !!this.getTreasureEquipData(treasureId)?.awaken;
  }
  /** Its area. */
  getTreasureType(treasureId: number): number {
    return rowOf(treasureId).TreasureType;
  }
  /** One of `TREASURE_STATUS`. */
  getTreasureStatus(treasureId: number): number {
    // The record decides first, so leftover fragments do not turn an active treasure back to
    // READY.
    if (this.getTreasureEquipData(treasureId)) return TREASURE_STATUS.ACTIVE;
    const { ActivateItem, ItemNum } = rowOf(treasureId);
    // Exactly enough counts as ready: with an ItemNum of 10, 10 fragments give READY and 9 give
    // LACKING.
    return held(ActivateItem) >= ItemNum ? TREASURE_STATUS.READY : TREASURE_STATUS.LACKING;
  }
  getTreasureFragmentId(treasureId: number): number {
    return rowOf(treasureId).ActivateItem;
  }
  fragId2TreasureId(itemId: number): number | null {
    return TreasureEquipCfg.fragId2TreasureId(itemId);
  }
  getTreasureCfgByFragmentId(itemId: number): TreasureRow | null {
    return TreasureEquipCfg.getBaseConfigByFragId(itemId);
  }
  getCondition(treasureId: number): number {
    return rowOf(treasureId).Condition;
  }
  getBaseImgUrl(treasureId: number): string {
    const quality = TreasureEquipCfg.getQualityConfig(rowOf(treasureId).Quality);
    return quality?.[this.isTreasureAwaken(treasureId) ? 'AwakeBase' : 'Base'] ?? '';
  }
  /**
   * Gives 0 for a treasure without InspireType, for a level without a row and for a row without a
   * weapon type. A caller that already has the row can pass it and spare the lookup.
   */
  getTreasureWeaponType(treasureId: number, level: number, { InspireType } = rowOf(treasureId)): number {
    return (InspireType && TreasureEquipCfg.getInsprieAttrConfig(InspireType, level)?.WeaponType) || 0;
  }

  // ---- areas ----

  getAllTreasureBaseCongfig(): TreasureRow[] {
    return TreasureEquipCfg.getAllTreasures();
  }
  getAllActiveTreasures(): JewelleryInfo[] {
    return [...this.mTreasureEquipData.keys()].flatMap(area => this.recordsOf(area));
  }
  /**
   * Returns a new array, so a caller may sort it without touching the map; the rows in it are
   * shared.
   */
  getAreaAllTreasures(area = 1): TreasureRow[] {
    return [...(this.mTreasureEquipCfg.get(area)?.values() ?? [])];
  }
  /** Those that the player has activated or holds fragments of, unless `all`. */
  getTreasureEquipByAreaId(area: number, all = false): TreasureRow[] {
    return this.getAreaAllTreasures(area).filter(
      row => all || held(row.ActivateItem) > 0 || this.getTreasureEquipData(row.TreasureID),
    );
  }
  getActiveTreasureNum(area = 1): number {
    return this.recordsOf(area).length;
  }
  getAreaFullStarNums(area: number): number {
    return this.recordsOf(area).filter(({ modelId, star }) => this.isFullStar(modelId, star)).length;
  }
  /** The area 0 stands for all. */
  getAwakenTreasureNum(area = 0): number {
    return (area ? this.recordsOf(area) : this.getAllActiveTreasures()).filter(info => info.awaken > 0).length;
  }
  private recordsOf(area: number): JewelleryInfo[] {
    return [...(this.mTreasureEquipData.get(area)?.values() ?? [])];
  }

  // ---- which steps are open ----

  isFullLevel(treasureId: number, level: number, star: number): boolean {
    // A cap of 0 means that this star has no levels to gain. Otherwise the level must equal the
    // cap of this very star: with caps of 8 and 15 for stars 0 and 1, level 8 is full at star 0
    // and no longer full at star 1.
    const cap = TreasureEquipCfg.getMaxLev(rowOf(treasureId).Quality, star);
    return cap === 0 || cap === level;
  }
  /**
   * Without a record the star is undefined, which equals no top star, so the answer is false.
   */
  isFullStar(treasureId: number, star = this.getTreasureEquipData(treasureId)?.star): boolean {
    return star === TreasureEquipCfg.getMaxStar(rowOf(treasureId).Quality);
  }
  isAwakeQuality(quality: number): boolean {
    return TreasureEquipCfg.checkAwakeQuality(quality);
  }
  isChallengeQuality(quality: number): boolean {
    return quality >= TREASURE_EQUIP_QUALITY_TYPE.YELLOW;
  }
  /** There are fragments enough; the silver is not looked at. */
  canActivate(treasureId: number): boolean {
    return !this.isTreasureActive(treasureId) && this.getTreasureStatus(treasureId) === TREASURE_STATUS.READY;
  }
  canUpLevel(treasureId: number): boolean {
    const info = this.getTreasureEquipData(treasureId);
    return !!info && !this.isFullLevel(treasureId, info.lv, info.star);
  }
  canUpStar(treasureId: number): boolean {
    const info = this.getTreasureEquipData(treasureId);
    // The star step needs a full level and canUpLevel one that is not full, so the two are not
    // open at once.
    return !!info && !this.isFullStar(treasureId) && this.isFullLevel(treasureId, info.lv, info.star);
  }
  /** Stays true after the awakening. */
  canAwake(treasureId: number): boolean {
    return this.isFullStar(treasureId) && this.isAwakeQuality(rowOf(treasureId).Quality);
  }
  canChallenge(treasureId: number): boolean {
    const info = this.getTreasureEquipData(treasureId);
    if (!info || !this.isChallengeQuality(rowOf(treasureId).Quality)) return false;
    // One challenged star in the record is enough, even below the starting star.
    return info.star >= TREASURE_CHALLENGE_START_LEV || info.challenges.length > 0;
  }
  /** The page of the growth panel. */
  getUpgradeEntry(treasureId: number, awake = false): number {
    const { LEVEL, STAR, AWAKE, NONE, NONE2 } = mtreasureEquipConst.TREASURE_EQUIP_UPGRADE_PAGES;
    if (!this.getTreasureEquipData(treasureId)) return LEVEL;
    if (awake) return this.isTreasureAwaken(treasureId) ? NONE : AWAKE;
    // The star page goes before the level page, and NONE2 is left when neither step is open. In
    // the test, level 8 at star 0 gives page 1, and level 15 at the top star gives page 4.
    if (this.canUpStar(treasureId)) return STAR;
    return this.canUpLevel(treasureId) ? LEVEL : NONE2;
  }

  // ---- costs ----

  getEquipUpLevelMeterials(treasureId: number, level = 0, star = 0): Meterial[] {
    // A full level has no next price. Otherwise the price is that of the level above: in the test,
    // level 3 pays what the row with Lev 4 states.
    if (this.isFullLevel(treasureId, level, star)) return [];
    const cost = TreasureEquipCfg.getUpgradeConfig(rowOf(treasureId).Quality, star, level)?.Cast ?? [];
    return cost.map(([itemId, num]) => [itemId, num]);
  }
  getQuickUpTargetLev(treasureId: number, level: number, star: number): number {
    // Without a row for the star there is no cap. The target is the next multiple of the step
    // above the level, so a level on a multiple moves on: with a step of 5 and a cap of 8, level 3
    // goes to 5, and level 5 to 8 instead of 10.
    const cap = TreasureEquipCfg.getMaxLev(rowOf(treasureId).Quality, star) ?? Infinity;
    return Math.min(cap, LEVEL_STEP * (Math.floor(level / LEVEL_STEP) + 1));
  }
  calculateQuickUpLevMeterials(treasureId: number): Meterial[] {
    // Also makes sure that the record read below exists.
    if (!this.canUpLevel(treasureId)) return [];
    const { lv, star } = this.getTreasureEquipData(treasureId)!;
    const sums = new Map<number, number>();
    // Stops before the target, since each level pays for the one above it. From 3 to 5 the prices
    // 70_4 and 71_1,70_5 add up to 9 of item 70 and 1 of item 71, in the order in which the items
    // first appear.
    for (let level = lv; level < this.getQuickUpTargetLev(treasureId, lv, star); level++)
      for (const [itemId, num] of this.getEquipUpLevelMeterials(treasureId, level, star))
        sums.set(itemId, (sums.get(itemId) ?? 0) + num);
    return [...sums];
  }
  getEquipUpStarMeterials(treasureId: number, star: number): Meterial[] {
    const { Quality, ActivateItem } = rowOf(treasureId);
    const row = TreasureEquipCfg.getStarConfig(Quality, star);
    // Does not ask whether the level cap is reached; checkStarMeterialsEnough does so through
    // canUpStar before it comes here.
    if (!row || this.isFullStar(treasureId, star)) return [];
    // Own fragments lead, then the plain items. Whatever is not an id with a positive count falls
    // out: a SelfPatch of 5 with 70_30,71_0 leaves 91_5 and 70_30.
    const pairs = [[ActivateItem, row.SelfPatch], ...row.Cast].filter(pair => pair.length === 2 && pair[1]! > 0);
    return [...pairs.map(([itemId, num]): Meterial => [itemId!, num!]), ...genericCosts(row)];
  }
  getEquipAwakeMeterials(treasureId: number): Meterial[] {
    const { Quality } = rowOf(treasureId);
    // Up to GREEN there is no price. A quality without a row has none either, as the empty object
    // has no column to charge. canPay answers false for both.
    return Quality > TREASURE_EQUIP_QUALITY_TYPE.GREEN
      ? genericCosts(TreasureEquipCfg.getAwakeConfig(Quality) ?? {})
      : [];
  }

  /** Generic fragments: those of treasures at their full star. */
  getItemsByQuality(quality: number): BagStack[] {
    return BagLogic.instance.goodListBack(ITEM_TYPE.TREASURE_EQUIP_FRAGMENT).filter(({ itemId, ItemQuality }) => {
      const treasureId = ItemQuality === quality && this.fragId2TreasureId(itemId);
      // A treasure at its full star has no star price left, so its fragments can pay for others.
      // One without a record is not at its full star, and its fragments stay out.
      return treasureId && this.isFullStar(treasureId);
    });
  }
  getItemUuid(itemId: number): string {
    return BagLogic.instance.getItemInfoByItemId(itemId)[0]?.uuid ?? '';
  }

  /** Whether the picks pay the costs; they are appended to `out`. Without `includePlain` the bag pays plain items. */
  checkNeedMeterials(
    costs: readonly Meterial[],
    selection: ReadonlyMap<number, FragmentPick>,
    out: CostItemInfo[],
    includePlain = true,
  ): boolean {
    // Stops at the first cost that is not paid, so out can be partly filled when the answer is
    // false. Use it only when the answer is true.
    return costs.every(([itemId, num, quality]) => {
      // The bag settles this cost, so nothing goes into out.
      if (quality === undefined && !includePlain) return held(itemId) >= num;
      // Picks are grouped by the quality they pay for; those for plain items lie under 0.
      const pick = selection.get(quality ?? 0);
      for (const [picked, count] of pick ?? []) if (count > 0) out.push({ uid: this.getItemUuid(picked), count });
      // Compares the sum of the group, so small picks pay together and a surplus is accepted: 2
      // and 3 pay for 4.
      return this.countMap(pick) >= num;
    });
  }
  /** For the quick level-up, not just for one level. */
  checkLevelMeterialsEnough(treasureId: number): boolean {
    return this.canPay(this.calculateQuickUpLevMeterials(treasureId));
  }
  checkStarMeterialsEnough(treasureId: number): boolean {
    if (!this.canUpStar(treasureId)) return false;
    return this.canPay(this.getEquipUpStarMeterials(treasureId, this.getTreasureEquipData(treasureId)!.star));
  }
  checkAwakeMeterialsEnough(treasureId: number): boolean {
    // The second check is needed because canAwake does not turn false once the treasure is
    // awakened.
    if (!this.canAwake(treasureId) || this.isTreasureAwaken(treasureId)) return false;
    return this.canPay(this.getEquipAwakeMeterials(treasureId));
  }
  /** False for no cost at all. */
  private canPay(costs: readonly Meterial[]): boolean {
    const generic = (quality: number) => this.getItemsByQuality(quality).reduce((sum, { num }) => sum + num, 0);
    // On an empty list every gives true, so without the length check a treasure at its full level
    // would pass as one that can be paid for.
    return (
      costs.length > 0 && costs.every(([itemId, num, quality]) => (quality ? generic(quality) : held(itemId)) >= num)
    );
  }

  // ---- texts ----

  getTreasureInspireAttr(treasureId: number, level: number, row = rowOf(treasureId)): string[] {
    return attrLines(row, level);
  }
  /**
   * The row has a default, so callers that only want to set levelled pass undefined in its place.
   */
  getTreasureBaseEffect(treasureId: number, level: number, row = rowOf(treasureId), levelled = false): EffectEntry[] {
    return effectEntries(row.BaseEffectID, level, levelled);
  }
  getTreasureStarEffect(treasureId: number, star: number, row = rowOf(treasureId), levelled = false): EffectEntry[] {
    return effectEntries(row.EffectID, star, levelled);
  }
  getTreasureAwakenEffect(treasureId: number, level = 1, row = rowOf(treasureId), levelled = false): EffectEntry[] {
    return effectEntries(row.AwakeEffectID, level, levelled);
  }

  getTreasureBaseAttr(treasureId: number, color?: string): string[] {
    const level = this.getTreasureEquipData(treasureId)?.lv ?? 0;
    return [...this.getTreasureInspireAttr(treasureId, level), ...this.baseEffectStrings(treasureId, color, true)];
  }
  getTreasureStarEffectStrings(treasureId: number, color?: string, showInactive = true): string[] {
    // Passes on whether there is a record, so an activated treasure at star 0 gets levelled
    // entries here, while getAlleffects and getAllEffects leave the flag out.
    return this.starEffectStrings(treasureId, color, showInactive, !!this.getTreasureEquipData(treasureId));
  }
  getTreasureAwakeEffectStrings(treasureId: number, color?: string, showInactive = true): string[] {
    // One flag serves twice: it levels the entries and marks the lines as active.
    const awake = this.isTreasureAwaken(treasureId);
    return effectLines(this.getTreasureAwakenEffect(treasureId, 1, undefined, awake), awake, { color, showInactive });
  }
  /** Without `levelled`, the entries of a treasure that has no star yet are those of level 0. */
  private starEffectStrings(
    treasureId: number,
    color: string | undefined,
    showInactive: boolean,
    levelled = false,
  ): string[] {
    const star = this.getTreasureEquipData(treasureId)?.star ?? 0;
    const entries = this.getTreasureStarEffect(treasureId, star, undefined, levelled || star > 0);
    // Active depends on the star alone, so at star 0 the lines are inactive even where the entries
    // are levelled.
    return effectLines(entries, star > 0, { color, showInactive });
  }
  private baseEffectStrings(treasureId: number, color: string | undefined, showInactive: boolean): string[] {
    const info = this.getTreasureEquipData(treasureId);
    const entries = this.getTreasureBaseEffect(treasureId, info?.lv ?? 0, undefined, !!info);
    return effectLines(entries, !!info, { color, showInactive });
  }

  /** All effect lines in one list, without the attributes. */
  getAlleffects(treasureId: number, color?: string, showInactive = true): string[] {
    return [
      ...this.baseEffectStrings(treasureId, color, showInactive),
      ...this.starEffectStrings(treasureId, color, showInactive),
      ...this.getTreasureAwakeEffectStrings(treasureId, color, showInactive),
    ];
  }

  /** Attributes and effects by section. The preview shows the treasure fully grown, in light colours. */
  getAllEffects(treasureId: number, color?: string, showInactive = true, preview = false): EffectSection[] {
    const row = rowOf(treasureId);
    const topStar = TreasureEquipCfg.getMaxStar(row.Quality);
    // The top star's own cap can be 0, as in the test, so the preview takes the cap of the star
    // below: with caps of 8, 15 and 0 it shows level 15.
    const level =
      (preview ? TreasureEquipCfg.getMaxLev(row.Quality, topStar - 1) : this.getTreasureEquipData(treasureId)?.lv) ?? 0;
    // Levelled and active are both fixed to true, so the preview does not depend on the player's
    // record.
    const grown = (effectId: number, effectLv: number) =>
      effectLines(effectEntries(effectId, effectLv, true), true, { color, showInactive, light: true });
    const base = preview ? grown(row.BaseEffectID, level) : this.baseEffectStrings(treasureId, color, showInactive);
    const star = preview ? grown(row.EffectID, topStar) : this.starEffectStrings(treasureId, color, showInactive);
    const awake = preview
      ? grown(row.AwakeEffectID, 1)
      : this.getTreasureAwakeEffectStrings(treasureId, color, showInactive);
    // The first two sections stay even without lines; the third is left out then.
    return [
      { title: '基础', attr: [...attrLines(row, level), ...base] },
      { title: '奇效', attr: star },
      ...(awake.length ? [{ title: '觉醒', attr: awake }] : []),
    ];
  }

  // ---- draws ----

  /** None before the server has told it. */
  getDrawTotal(drawType: number): number | undefined {
    return this.drawTotals.get(drawType);
  }
  /** Those that are open, as the server last named them. */
  getDrawPools(drawType: number): readonly number[] | undefined {
    return this.drawPools.get(drawType);
  }
  /** Of all draw types. */
  get drawTimes(): number {
    return this.countMap(this.drawTotals);
  }
  /** The ticket, and how many of it. */
  getDrawIngotCost(drawType: number, times = 1): Meterial {
    // Takes just the first cost of the row. The draw type must have a row with at least one cost,
    // or reading it fails.
    const [itemId, num] = TreasureEquipCfg.getDrawBaseConfig(drawType)!.Cast[0]!;
    return [itemId, num * times];
  }
  getLeftTickets(drawType: number): number {
    return held(this.getDrawIngotCost(drawType)[0]);
  }

  // ---- the world's buildings ----

  getBuildEarnProfitSpeed(profitId: number): [itemId: number, speed: number] {
    const { ProfitType, ProfitSpeed, AddSpeed, TreasureID1, TreasureID2 } = TreasureEquipCfg.getEffectProfit(profitId)!;
    // Each active helper adds AddSpeed once: a speed of 10 with 2 added gives 14 for two helpers.
    const helpers = [TreasureID1, TreasureID2].filter(id => this.isTreasureActive(id));
    return [ProfitType, ProfitSpeed + AddSpeed * helpers.length];
  }
  getBuildActiveTreasures(buildId: number): Row<'treasure_entry_profit'>[] {
    // An empty array drops the row, so flatMap filters and also rids the result of undefined rows.
    return TreasureEquipCfg.getBuildTreasureEarnCfg(buildId).flatMap(row =>
      row && this.getTreasureEquipData(row.ActiviteTreasureID) ? row : [],
    );
  }

  // ---- lists ----

  countMap(counts: ReadonlyMap<number, number> | undefined): number {
    return [...(counts?.values() ?? [])].reduce((sum, count) => sum + count, 0);
  }
  /** The positions at which two lists differ; none unless they are equally long. */
  diff(a: readonly string[], b: readonly string[]): number[] {
    // Positions count from 0: [a, b] against [a, c] gives [1]. An empty result can mean equal
    // lists or unequal lengths.
    return a.length === b.length ? a.flatMap((line, i) => (line === b[i] ? [] : i)) : [];
  }
  getPower(attrs: readonly AttrPair[]): number {
    // Found by id, wherever it stands in the list; without it the power is 0. filterPower gives
    // the rest of the same list.
    return attrs.find(([id]) => id === mknightConst.ATTR_ID.FIGHT)?.[1] ?? 0;
  }
  filterPower(attrs: readonly AttrPair[]): AttrPair[] {
    return attrs.filter(([id]) => id !== mknightConst.ATTR_ID.FIGHT);
  }
}
