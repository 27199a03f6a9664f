/*
 * Holds the server's latest answers on talents and gifts, and works out from them and the
 * configuration tables what a screen asks for. A handler stores its reply first and dispatches the
 * event afterwards, so a listener that reads back gets the new state. Talent levels follow from
 * one number, the last learned id, and change together with it. Resonances, the atlas and income
 * are computed anew at each call from what `TreasureEquipLogic` knows about activated and awakened
 * treasures.
 */
import { fClass, fSingle, FSingleBase, mtrace } from '#src/framework';
import type { Row } from '#src/game/config/GameCfg';
import type {
  GiftInfo,
  JewelleryChallengeSC,
  JewelleryGetDrawGiftSC,
  JewelleryGiftInfoSC,
  JewelleryTalentSC,
} from '#src/gen/messages';
import { entriesInForce, incomeFactor } from './effectsInForce';
import { type GiftRow, TreasureEquipCfg, type TreasureRow } from './TreasureEquipCfg';
import { GIFT_SHOP_TYPE_GIFT, mtreasureEquipConst, TREASURE_AREAS } from './TreasureEquipConst';
import { mtreasureEquipEvent } from './TreasureEquipEvent';
import { TreasureEquipLogic } from './TreasureEquipLogic';

const { PAVILION } = mtreasureEquipEvent;
const { TREASURE_GIFT_STATUS, TREASURE_GIFT_TYPE, TREASURE_RESONANCE_SORT_TYPE: SORT } = mtreasureEquipConst;

/**
 * `active` is worked out when the list is built, so a list kept by a caller does not follow later
 * awakenings.
 */
export type Resonance = Row<'treasure_resonance'> & { active: boolean };

/** The progress that a tier asks for. */
export const thresholdOf = (tier: GiftRow): number => ('DrawNum' in tier ? tier.DrawNum : tier.UnlockProgress);

/** Talents, resonances, the atlas, the two gift shops, and the results of challenges. */
@fSingle
@fClass('TreasurePavilionLogic')
export class TreasurePavilionLogic extends FSingleBase {
  /**
   * Null until the first reply. The points and the last id then read as 0, and the checks for a
   * full or an open level answer false.
   */
  private talent: JewelleryTalentSC | null = null;
  /**
   * Computed while the instance is being constructed, so the talent configuration has to be
   * readable by the first use of `instance`.
   */
  private levels = this.formatTalentData();
  /** By shop type, gift type and gift id. */
  private readonly gifts = new Map<number, Map<number, Map<number, GiftInfo>>>();

  static override get instance(): TreasurePavilionLogic {
    return this.single();
  }

  // ---- what the server tells ----

  onChallengeResp(reply: JewelleryChallengeSC): void {
    // Stars are recorded for a success alone, while the event goes out for a failed challenge too.
    if (reply.success === 1) TreasureEquipLogic.instance.updateChallenge(reply.modelId, reply.star);
    this.dispatchEventWith(PAVILION.CHALLENGE_FIGHT_RESULT, reply);
  }
  onTalentInfoResp(reply: JewelleryTalentSC): void {
    this.updateTalentData(reply);
    this.dispatchEventWith(PAVILION.TALENT_UPDATE);
  }
  /** The reply has no body; the new talents come as a push. */
  onActTalentResp(): void {}

  /**
   * The reply is the whole list for one pair of shop and gift type: it replaces that list and
   * leaves the others alone. An empty list is stored as well, which is how `hasGifts` tells an
   * empty answer from none.
   */
  onGiftsResp({ typeInfo: { shopType, giftType }, giftInfos }: JewelleryGiftInfoSC): void {
    const records = new Map(giftInfos.map(info => [info.giftId, info]));
    this.gifts.set(shopType, (this.gifts.get(shopType) ?? new Map<number, typeof records>()).set(giftType, records));
    this.dispatchEventWith(PAVILION.GIFTS_UPDATE, { shopType, giftType });
  }
  onPickGiftResp({ typeInfo: { shopType, giftType }, giftInfo }: JewelleryGetDrawGiftSC): void {
    const shop = this.gifts.get(shopType);
    const warn = (what: string) => mtrace.warn(`update single gift info error! ${what}`);
    if (!this.gifts.size) warn('all data is null!');
    else if (!shop) warn(`shopType data is null! ${shopType}`);
    else if (!shop.has(giftType)) warn(`giftType data is null! ${shopType}, ${giftType}`);
    // Without a list for this type the record is dropped after the warning. Starting a list with
    // it would make `hasGifts` true while the other gifts are still unknown. The event goes out in
    // either case.
    shop?.get(giftType)?.set(giftInfo.giftId, giftInfo);
    this.dispatchEventWith(PAVILION.GIFTS_UPDATE_SINGLE, { shopType, giftType, giftId: giftInfo.giftId });
  }

  // ---- talents ----

  get hasTalentInfo(): boolean {
    return !!this.talent;
  }
  /** Unspent points. */
  get talentValue(): number {
    return this.talent?.talentValue ?? 0;
  }
  /** The last one learned; talents are learned in the order of their ids. */
  get talentId(): number {
    return this.talent?.talentId ?? 0;
  }
  /** Levels by talent type. */
  get formatedTalentData(): ReadonlyMap<number, number> {
    return this.levels;
  }

  updateTalentData(talent: JewelleryTalentSC): void {
    // Has to come before the levels, whose default argument reads the last id from `talent`.
    this.talent = talent;
    this.levels = this.formatTalentData();
  }
  /**
   * With ids 1, 2 and 3 of the types 1, 2 and 1, a last id of 3 gives level 2 to type 1 and level
   * 1 to type 2. Passing another id answers for that state without changing the stored levels.
   */
  formatTalentData(lastId = this.talentId): Map<number, number> {
    // Types without a learned talent are listed at 0 too, and the `!` below relies on finding each
    // type here.
    const levels = new Map(TreasureEquipCfg.getTalentAllTypes().map(type => [type, 0]));
    for (const { Talent_ID, Talent_Type } of TreasureEquipCfg.getAllTalents() ?? [])
      if (Talent_ID <= lastId) levels.set(Talent_Type, levels.get(Talent_Type)! + 1);
    return levels;
  }
  isTalentFullLevel(type: number, level = this.levels.get(type) ?? 0): boolean {
    return !!this.talent && level >= TreasureEquipCfg.getTalentMaxLevel(type);
  }
  /** Whether the type's next level is open; the points are not looked at. */
  checkCondition(type: number): boolean {
    // At the highest level there is no next row, and the answer is false. With 4 as the last id, a
    // next level whose `Pre_ID` is 4 is open, and one with 5 is not.
    const next = TreasureEquipCfg.getTalentConfigByType(type, (this.levels.get(type) ?? 0) + 1);
    return !!this.talent && !!next && next.Pre_ID <= this.talentId;
  }
  /** -1 when all are learned. */
  getNextLearnType(): number {
    // Relies on ids that follow each other without a gap.
    return TreasureEquipCfg.getTalentConfig(this.talentId + 1)?.Talent_Type ?? -1;
  }

  /** What treasures, resonances and talents make of an item's income. */
  getIncomeFactor(itemId: number): number {
    // Entries of 500 and 1000 for the same item add up to 1 + 1500 / 10000 = 1.15; without any the
    // factor is 1.
    return incomeFactor(
      entriesInForce(TreasureEquipLogic.instance.getAllActiveTreasures(), this.talentId, {
        // `entriesInForce` destructures this row at once, so an active treasure must have one. A
        // missing effect or entry is skipped there.
        treasure: id => TreasureEquipCfg.getBaseConfig(id)!,
        resonances: () => TreasureEquipCfg.getAllResonances() ?? [],
        talents: () => TreasureEquipCfg.getAllTalents() ?? [],
        effect: (id, level) => TreasureEquipCfg.getEffectConfig(id, level),
        entry: (id, level) => TreasureEquipCfg.getEffectEntry(id, level),
      }),
      itemId,
    );
  }

  // ---- resonances and the atlas ----

  isResonanceActive({ Treasure_List }: Row<'treasure_resonance'>): boolean {
    return Treasure_List.every(id => TreasureEquipLogic.instance.isTreasureAwaken(id));
  }
  /**
   * Two awakened of three give [2, 3]. An unknown id gives [0, 0], so take care before dividing.
   */
  getResonanceProgress(resonanceId: number): [awakened: number, all: number] {
    const ids = TreasureEquipCfg.getResonanceConfig(resonanceId)?.Treasure_List ?? [];
    return [ids.filter(id => TreasureEquipLogic.instance.isTreasureAwaken(id)).length, ids.length];
  }
  getResonanceEffect(resonanceId: number): string {
    const row = TreasureEquipCfg.getResonanceConfig(resonanceId);
    return (row && TreasureEquipCfg.getFirstEntry(row)?.text) ?? '';
  }

  /** In groups. A resonance belongs to the area of its first treasure. */
  getResonances(sortType: number): Resonance[][] {
    const rows = (TreasureEquipCfg.getAllResonances() ?? []).map(row => ({
      ...row,
      active: this.isResonanceActive(row),
    }));
    // Keys taken from the rows come in order of first appearance and leave no group empty: sizes
    // 3, 2, 3 make the groups [3, 3] and [2]. Keys that are passed in fix the order and the number
    // of groups, and some may then be empty.
    const groups = <Key>(keyOf: (row: Resonance) => Key, keys: readonly Key[] = [...new Set(rows.map(keyOf))]) =>
      keys.map(key => rows.filter(row => keyOf(row) === key));
    const size = (row: Resonance) => row.Treasure_List.length;
    const area = ({ Treasure_List: [first] }: Resonance) =>
      first ? TreasureEquipLogic.instance.getTreasureType(first) : 1;
    if (sortType === SORT.COUNT) return groups(size).sort((a, b) => size(a[0]!) - size(b[0]!));
    if (sortType === SORT.EFFECT) return groups(row => row.EntryType);
    if (sortType === SORT.AREA) return groups(area, TREASURE_AREAS);
    return groups(row => row.active, [true, false]);
  }

  /** Highest quality first; the index -1 stands for all areas. */
  getAtlasAreasureByAreaIndex(areaIndex = -1): TreasureRow[] {
    // Indexes count from 0 and areas from 1. `flatMap` builds a new array, so sorting in place
    // leaves the area lists as they were.
    return (areaIndex < 0 ? TREASURE_AREAS : [areaIndex + 1])
      .flatMap(area => TreasureEquipLogic.instance.getAreaAllTreasures(area))
      .sort((a, b) => b.Quality - a.Quality);
  }

  // ---- gifts ----

  getGiftIdsNoRepeat(shopType: number, giftType: number): number[] {
    return [...new Set(TreasureEquipCfg.getAllGiftIdsByType(shopType, giftType))];
  }
  /** The tiers of each gift. */
  getGiftListByIndex(shopType: number, giftType: number): GiftRow[][] {
    return this.getGiftIdsNoRepeat(shopType, giftType).map(id =>
      TreasureEquipCfg.getGiftCfgById(shopType, giftType, id)!,
    );
  }
  /** False before the server's first list. */
  hasGifts(shopType: number, giftType: number): boolean {
    return !!this.gifts.get(shopType)?.has(giftType);
  }
  getGiftData(shopType: number, giftType: number, giftId: number): GiftInfo | undefined {
    return this.gifts.get(shopType)?.get(giftType)?.get(giftId);
  }
  /** The tier on offer; the last one when all are taken. */
  getCurrentGift(shopType = GIFT_SHOP_TYPE_GIFT, giftType = 0, giftId = 0): GiftRow | undefined {
    const tiers = TreasureEquipCfg.getGiftCfgById(shopType, giftType, giftId);
    // `receiveOrder` serves as the index of the next tier. Of three tiers, 2 picks the third; 3
    // points past the end, and the last is used again. Without a record it is the first.
    return tiers?.[this.getGiftData(shopType, giftType, giftId)?.receiveOrder ?? 0] ?? tiers?.at(-1);
  }
  /** One of `TREASURE_GIFT_STATUS`. */
  getGiftPickState(shopType: number, giftType: number, giftId: number): number {
    const { CAN_GET, GET_OVER, UN_DO, CAN_BUY } = TREASURE_GIFT_STATUS;
    const base = giftType === TREASURE_GIFT_TYPE.GOODS ? CAN_BUY : CAN_GET;
    const record = this.getGiftData(shopType, giftType, giftId);
    // No record counts as not reached, whether the list is still on its way or lacks this gift.
    if (!record) return base + UN_DO;
    const tier = TreasureEquipCfg.getGiftCfgById(shopType, giftType, giftId)?.[record.receiveOrder];
    if (!tier) return base + GET_OVER;
    // Reaching the threshold is enough: at 10 asked for, a progress of 9 is not done and 10 is.
    return record.progress >= thresholdOf(tier) ? base : base + UN_DO;
  }
  /** A gift that costs nothing can be taken. Known only after the presents were asked for. */
  hasPresent(shopType: number): boolean {
    const { PRESENTS } = TREASURE_GIFT_TYPE;
    return this.getGiftIdsNoRepeat(shopType, PRESENTS).some(
      id => this.getGiftPickState(shopType, PRESENTS, id) === TREASURE_GIFT_STATUS.CAN_GET,
    );
  }
}
