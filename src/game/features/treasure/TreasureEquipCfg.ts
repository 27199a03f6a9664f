/*
 * Answers lookups on the treasure tables, covering growth, effects, the pavilion and draws.
 * Loading the tables also builds a few derived maps, for gifts, challenge counts and star limits,
 * and the getters on these read only the maps. Other getters go to an index of the table by key
 * and then pick a row by level, star or position. A missing row comes back as `undefined`, `null`,
 * 0 or an empty list depending on the getter, so callers must handle that case.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row, type TableDict } from '#src/game/config/GameCfg';
import { Json_TreasureEquip } from '#src/game/config/JsonCfg';
import { GIFT_SHOP_TYPE_DRAW, GIFT_SHOP_TYPE_GIFT, mtreasureEquipConst } from './TreasureEquipConst';

export { GIFT_SHOP_TYPE_DRAW, GIFT_SHOP_TYPE_GIFT };

export type TreasureRow = Row<'treasure_base'>;
/** One tier of a gift. */
export type GiftRow = Row<'treasure_gift'> | Row<'treasure_draw_gift'>;
/** The gifts of one type in one shop; `ids` has an entry for each tier. */
interface Gifts {
  /**
   * By gift id, its tiers in the order of the rows.
   */
  tiers: Map<number, GiftRow[]>;
  ids: number[];
}

/** The values of an index, in ascending key order. */
const valuesOf = <T>(index: Readonly<Record<number | string, T | undefined>> | null): T[] =>
  Object.values(index ?? {}) as T[];

/**
 * Groups rows by gift type, then by gift id. Two rows of gift 7 give one `tiers` entry with both
 * rows, but `ids` becomes [7, 7].
 */
function giftsByType(rows: readonly GiftRow[]): Map<number, Gifts> {
  const types = new Map<number, Gifts>();
  for (const row of rows) {
    const gifts: Gifts = types.get(row.GiftType) ?? { tiers: new Map(), ids: [] };
    gifts.tiers.set(row.GiftID, [...(gifts.tiers.get(row.GiftID) ?? []), row]);
    gifts.ids.push(row.GiftID);
    types.set(row.GiftType, gifts);
  }
  return types;
}

/** Treasures, how they grow and how they are drawn. */
@fConfig
@fClass('TreasureEquipCfg')
export class TreasureEquipCfg extends GameCfg {
  static override preloadCfg = [Json_TreasureEquip];

  /**
   * By shop type, then by gift type.
   */
  private static allGifts = new Map<number, Map<number, Gifts>>();
  /**
   * By treasure id, the number of its challenge rows.
   */
  private static talentValueMap = new Map<number, number>();
  /**
   * By quality, the highest star in the table.
   */
  private static quality2star = new Map<number, number>();
  /**
   * By quality and then star, the level limit.
   */
  private static quality2star2Lev = new Map<number, Map<number, number>>();

  /**
   * The base class goes first because the steps after it read the tables. Each map is replaced,
   * not added to, so loading again leaves no entries from earlier tables.
   */
  static override formatCfgByJson(tables: TableDict, force = false): void {
    super.formatCfgByJson(tables, force);
    // The index groups the rows by gift id, and `flat` joins the groups again, which leaves the
    // gifts in ascending id order.
    this.allGifts = new Map([
      [GIFT_SHOP_TYPE_DRAW, giftsByType(valuesOf(this.getCfgByNameAndKey('treasure_draw_gift', 'GiftID')).flat())],
      [GIFT_SHOP_TYPE_GIFT, giftsByType(valuesOf(this.getCfgByNameAndKey('treasure_gift', 'GiftID')).flat())],
    ]);
    this.talentValueMap = new Map(valuesOf(this.getAllChallenges()).map(rows => [rows[0]!.TreasureID, rows.length]));
    this.quality2star = new Map();
    this.quality2star2Lev = new Map();
    for (const { Quality, StarLV, LevLimit } of this.getCfgSrc('treasure_star') ?? []) {
      // `getMaxStar` reads the map that is being filled, so this keeps a running maximum: stars 0,
      // 2, 1 end at 2. The map must be emptied before the loop, or an old higher star would
      // survive.
      this.quality2star.set(Quality, Math.max(StarLV, this.getMaxStar(Quality)));
      this.quality2star2Lev.set(Quality, (this.quality2star2Lev.get(Quality) ?? new Map()).set(StarLV, LevLimit));
    }
  }

  // ---- treasures ----

  static getBaseConfig = this.by('treasure_base', 'TreasureID');
  /** None for an item that is no fragment. */
  static fragId2TreasureId = this.pick('treasure_base', 'frag2Treasure');
  static getQualityConfig = this.by('treasure_quality', 'TreasureQuality');

  /**
   * Goes from the fragment item to its treasure, and gives `null` for an item that is no fragment.
   */
  static getBaseConfigByFragId(itemId: number): TreasureRow | null {
    const treasureId = this.fragId2TreasureId(itemId);
    return treasureId ? this.getBaseConfig(treasureId) : null;
  }
  /**
   * Called without a key, the getter returns the whole index, which gives the treasures in
   * ascending id order.
   */
  static getAllTreasures(): TreasureRow[] {
    return valuesOf(this.getBaseConfig());
  }
  static checkAwakeQuality(quality: number): boolean {
    return !!this.getCfgByNameAndKey('treasure_quality', 'awakenQualityMap', quality);
  }

  // ---- growth ----

  static getAwakeConfig = this.pick('treasure_awake', 'Quality');

  /** What the level after `level` costs. */
  static getUpgradeConfig(quality: number, star = 0, level = 0): Row<'treasure_upgrade'> | undefined {
    // Rows are stored under the level they lead to: at level 4 the row with `Lev` 5 is returned.
    // When there is no such row, the result is `undefined`.
    return this.getCfgByNameAndKey('treasure_upgrade', 'Quality', quality)?.find(
      row => row.StarLV === star && row.Lev === level + 1,
    );
  }
  static getStarConfig(quality: number, star = 0): Row<'treasure_star'> | undefined {
    // `star` is a position among the rows of this quality, not compared with `StarLV`. The rows
    // must therefore start at star 0 and have no gaps.
    return this.getCfgByNameAndKey('treasure_star', 'Quality', quality)?.[star];
  }
  /**
   * An unknown quality gives 0, which looks the same as a quality whose only star is 0.
   */
  static getMaxStar(quality: number): number {
    return this.quality2star.get(quality) ?? 0;
  }
  static getMaxLev(quality: number, star: number): number | undefined {
    return this.quality2star2Lev.get(quality)?.get(star);
  }

  // ---- attributes and effects ----

  static getWeaponTypeConfig = this.pick('treasure_weapon', 'WeaponType');

  static getInsprieAttrConfig(inspireType: number, level: number): Row<'treasure_att'> | undefined {
    // `level` is a position here, while `getEffectConfig` searches for the matching `EffectLv`.
    // Reordering the rows would change this result but not that one.
    return this.getCfgByNameAndKey('treasure_att', 'InspireType', inspireType)?.[level];
  }
  static getEffectConfig(effectId: number, level: number): Row<'treasure_effect'> | undefined {
    return this.getCfgByNameAndKey('treasure_effect', 'EffectID', effectId)?.find(row => row.EffectLv === level);
  }
  static getEffectEntry(entryId: number, level = 0): Row<'treasure_effect_entry'> | undefined {
    return this.getCfgByNameAndKey('treasure_effect_entry', 'EntryID', entryId)?.[level];
  }
  /** The one entry that describes a talent or a resonance. */
  static getFirstEntry(row: { EffectID: number; EffectLv: number }): { text: string; level: number } | null {
    // Each pair holds an entry id and the entry's level, and only the first pair is used. No
    // effect row or an empty list gives `null`; a pair whose entry is missing still gives its
    // level, with an empty text.
    const pair = this.getEffectConfig(row.EffectID, row.EffectLv)?.EffectEntryList[0];
    return pair ? { text: this.getEffectEntry(pair[0], pair[1])?.EntryDesc ?? '', level: pair[1] } : null;
  }

  // ---- the world's buildings ----

  static getEffectProfit = this.by('treasure_entry_profit', 'ProfitID');

  static getEntryBox(boxId: number, level: number): Row<'treasure_entry_box'> | undefined {
    return this.getCfgByNameAndKey('treasure_entry_box', 'BoxID', boxId)?.find(row => row.Box === level);
  }
  static getBuildTreasureEarnCfg(buildId: number): (Row<'treasure_entry_profit'> | null)[] {
    const row = this.getCfgByNameAndKey('treasure_bulid', 'BuildID')?.[buildId];
    // Keeps the three positions: ids 11, 0, 12 give a row, `null` and a row. An unknown building
    // gives an empty list instead.
    return row ? [row.profit1, row.profit2, row.profit3].map(id => (id ? this.getEffectProfit(id) : null)) : [];
  }

  // ---- the pavilion ----

  static getChallengeConfig = this.pick('treasure_challenge', 'TreasureID');
  static getTalentConfig = this.pick('treasure_talent', 'Talent_ID');
  static talentIdToType = this.pick('treasure_talent', 'talentId2Type');
  static getResonanceConfig = this.pick('treasure_resonance', 'Resonance_ID');
  static getAllResonances = this.rows('treasure_resonance');
  static getAllTalents = this.rows('treasure_talent');
  private static getTalentsOfType = this.pick('treasure_talent', 'Talent_Type');

  static getAllChallenges() {
    return this.getCfgByNameAndKey('treasure_challenge', 'TreasureID');
  }
  static getTreasureTalentTotal(treasureId: number): number {
    return this.talentValueMap.get(treasureId) ?? 0;
  }
  /**
   * A star without a challenge row counts as 0.
   */
  static getChallengeTalentValue(treasureId: number, star: number): number {
    return this.getChallengeConfig(treasureId)?.find(row => row.Challenge_star === star)?.Challenge1_Talent ?? 0;
  }
  static getTalentConfigByType(type: number, level = 1): Row<'treasure_talent'> | undefined {
    return this.getTalentsOfType(type)?.find(row => row.Type_LV === level);
  }
  static getTalentAllTypes(): number[] {
    // Object keys are strings, so they are turned back into numbers for callers.
    return Object.keys(this.getCfgByNameAndKey('treasure_talent', 'Talent_Type') ?? {}).map(Number);
  }
  static getTalentMaxLevel(type: number): number {
    // The leading 0 is the result for an unknown type; without it, `Math.max` of nothing would be
    // `-Infinity`.
    return Math.max(0, ...(this.getTalentsOfType(type) ?? []).map(row => row.Type_LV));
  }
  static getGiftCfgById(shopType: number, giftType: number, giftId: number): GiftRow[] | undefined {
    return this.allGifts.get(shopType)?.get(giftType)?.tiers.get(giftId);
  }
  /**
   * A gift with three tiers appears three times, so callers that want each gift once must remove
   * the repeats.
   */
  static getAllGiftIdsByType(shopType: number, giftType: number): number[] | undefined {
    return this.allGifts.get(shopType)?.get(giftType)?.ids;
  }

  // ---- draws ----

  static getDrawBaseConfig = this.by('treasure_draw_base', 'DrawType');
  static getDrawExchageCfg = this.by('treasure_draw_exchange', 'DrawType');
  static getDrawShow = this.by('treasure_draw_show', 'DrawType');

  /** After how many draws which quality is sure. */
  static getSureDraws(drawType: number): Row<'treasure_draw_european'>[] {
    return valuesOf(this.getCfgByNameAndKey('treasure_draw_european', 'ID')).filter(row => row.DrawType === drawType);
  }

  /** The names of these pools, in the table's order. */
  static getDrawAreas(areas: readonly number[]): string[] {
    const row = this.getDrawBaseConfig(mtreasureEquipConst.DRAW_TYPE.TREASURE);
    // `TreasureTypeName` and `TreasureType` are matched by position. With types 1, 2, 3 and
    // `areas` [3, 1], the first and third names are returned, in that order.
    return row?.TreasureTypeName.filter((_, i) => areas.includes(row.TreasureType[i]!)) ?? [];
  }
  static getDrawItemShow(): Row<'treasure_item_show'>[] {
    return valuesOf(this.getCfgByNameAndKey('treasure_item_show', 'Item'));
  }
}
