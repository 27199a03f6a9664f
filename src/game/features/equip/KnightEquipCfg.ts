/*
 * Answers questions about equipment from the config tables: its limits, the costs and bonuses of
 * stars and strengthening, its evolution and its suit. Most methods start from an equipment id,
 * fetch its row, and use level, quality, position and weapon type from it to find the matching row
 * of another table. Nothing here changes state of the player; star and strengthening levels are
 * passed in by the caller. A failed lookup ends in null, an empty list, 0 or -1, depending on the
 * method, and many of them record it through `miss`.
 */
import { fClass, fConfig } from '#src/framework';
import type { List } from '#src/gen/tables';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import type { Pairs } from '#src/game/config/ItemNum';
import { Json_Equip } from '#src/game/config/JsonCfg';
import { mknightConst } from '#src/game/features/knight/KnightConst';
import { mknightEquipConst } from './KnightEquipConst';

type Equip = Row<'equipment'>;

/** A star's bonus on the equipment's own attributes, in percent, and the star from which it holds. */
export interface EquipStarRate {
  Rate: number;
  lv: number;
}

/** Equipment: its stars, its strengthening, its next form and what it adds. */
@fConfig
@fClass('KnightEquipCfg')
export class KnightEquipCfg extends GameCfg {
  static override preloadCfg = [Json_Equip];

  /**
   * `by` makes a lookup on one column. An EquipID leads to a single row, while an EquipLv leads to
   * a list of rows that the methods below narrow further.
   */
  static getEquipmentCfg = this.by('equipment', 'EquipID');
  static getEquipmentStarCfg = this.by('equipment_star', 'EquipLv');
  static getEquipLvCfg = this.by('equipment_lv', 'EquipLv');
  static getEquipEvolutionCfg = this.by('equipment_evolution', 'EquipLv');
  static getEquipResonateCfg = this.by('equipment_resonate', 'ResonateType');
  static getEquipEffectCfg = this.by('equipment_effect', 'EffectSuit');
  static getEquipTexTCfg = this.by('equipment_text', 'TextType');
  static getEquipLayerCfg = this.by('equipment_layer', 'LayerID');

  /**
   * Nested by level, quality, position, weapon type and star, in that order.
   */
  static getEquipStarForLvPos() {
    return this.getCfgByNameAndKey('equipment_star', 'eqStarLvPos');
  }

  /**
   * Nested like the star index, with the strengthening level as the innermost key.
   */
  static getEquipStrongForLvPos() {
    return this.getCfgByNameAndKey('equipment_strength', 'eqStrongLvPos');
  }

  static getEquipResoByTypeLv(type: Id, level: Id): Row<'equipment_resonate'> | null {
    const found = this.getCfgByNameAndKey('equipment_resonate', '_ResonateType')?.[type]?.[level];
    // `miss` records the ids that were not found and gives null, so callers have to expect null.
    return found ?? miss('not find resoType resoLv cfg!!!', type, level);
  }

  /** The weapon type is 0 for every place but the weapon's. */
  static getEquipPositionCfg(positionId: Id, weaponType: Id): Row<'equipment_position'> | null {
    const found = this.getCfgByNameAndKey('equipment_position', '_PosWeaponType')?.[positionId]?.[weaponType];
    return found ?? miss('not find position weapontype cfg!!!', positionId, weaponType);
  }

  static getEquipWeaponTypeCfg(weaponType: Id): Row<'equipment_weapontype'> | null {
    const found = this.getCfgByNameAndKey('equipment_weapontype', 'WeaponType')?.[weaponType];
    return found ?? miss('not find weapontype cfg ：equipment_weapontype', weaponType);
  }

  static getEquipPosLvCfg(position: Id, equipLv: Id, quality: Id): Row<'equipment_lv'> | null {
    // The index goes by level, then position, then quality. That differs both from the order of
    // the parameters and from the star index, where quality comes before position.
    const found = this.getCfgByNameAndKey('equipment_lv', 'eqLvPosQWType')?.[equipLv]?.[position]?.[quality];
    return found ?? miss('not find posType lv cfg!!!', position, equipLv, quality);
  }

  /** How far equipment of that level and quality goes. */
  static getEquipLvMaxCfg(equipId: Id): Row<'equipment_lv'> | null {
    // Position and weapon type are not compared: the first row with this level and quality sets
    // the limits.
    const equip = this.getEquipmentCfg(equipId);
    return (equip && this.getEquipLvCfg(equip.EquipLv)?.find(row => row.EquipQuality === equip.EquipQuality)) ?? null;
  }

  // ---- stars ----

  static getEquipStarCfg_L_Q_P_T_S(
    equipLv: Id,
    quality: Id,
    position: Id,
    weaponType: Id,
    starLv: Id,
  ): Row<'equipment_star'> | null {
    // Needs a row for exactly this star, unlike getEquipStarCfg, which falls back to a lower one.
    const found = this.getEquipStarForLvPos()?.[equipLv]?.[quality]?.[position]?.[weaponType]?.[starLv];
    if (found) return found;
    const key = `EquipLv:${equipLv} EquipQuality:${quality} EquipPosition:${position} WeaponType:${weaponType} StarLv:${starLv}`;
    return miss(`not find equipment_star cfg ${key}!!!`);
  }

  /**
   * The bonus rate for that many stars. Below the first threshold it returns the first rate; -1 if there are no rates.
   */
  static getEquipStarCfg(equipLv: Id, equip: Equip, star: number): EquipStarRate | -1 {
    const all = this.getEquipmentStarCfg(equipLv);
    if (!all) return -1;
    // The list for a level mixes all kinds of equipment, so the thresholds of other kinds have to
    // go first.
    const rows = all.filter(row => isSameKind(row, equip));
    // Relies on the rows being in ascending order of StarLv. With thresholds 1, 3 and 5, star 4
    // finds row 3, and star 0 finds none and takes row 1.
    const row = rows.findLast(({ StarLv }) => StarLv <= star) ?? rows[0];
    if (row) return { Rate: row.Rate, lv: row.StarLv };
    // Reached when the level has star rows but none for this kind of equipment.
    miss('getEquipStarCfg Lvinfo.length!!!', equipLv, equip.EquipID);
    return -1;
  }

  /**
   * The limit itself can't be passed: with a limit of 5, star 4 may rise and star 5 may not. A
   * missing limit row counts as 0.
   */
  static equipCanUpStar(equipLv: Id, star: number, position: Id, quality: Id, _weaponType?: Id): boolean {
    const most = this.getEquipPosLvCfg(position, equipLv, quality)?.StarLvMax ?? 0;
    return most > mknightEquipConst.NO_STAR_LV_MAX && star < most;
  }

  /**
   * The price of a step is on the row of the star it leads to. An empty list therefore means that
   * no such row was found, not only that the step is free.
   */
  static getUpStarCost(equipId: Id, star: number): Pairs {
    return this.starRow(equipId, star + 1)?.Props ?? [];
  }

  /**
   * Reads the row of exactly this star, and gives 0 when the row or the attribute is absent.
   */
  static getUpStarAttr(star: number, attrId: Id, equipId: Id): number {
    return star > 0 ? (this.starRow(equipId, star)?._StarAttr?.[attrId] ?? 0) : 0;
  }

  // ---- strengthening ----

  static getEquipStrongCfg_L_Q_P_T_S(
    equipLv: Id,
    quality: Id,
    position: Id,
    weaponType: Id,
    strongLv: Id,
  ): Row<'equipment_strength'> | null {
    // A missing row gives null without a recorded fault, in contrast to the star lookup.
    return this.getEquipStrongForLvPos()?.[equipLv]?.[quality]?.[position]?.[weaponType]?.[strongLv] ?? null;
  }

  static getEquipStrongMinLv(equipId: Id): Row<'equipment_strength'> | null {
    // JavaScript lists integer keys of an object in ascending order, so the loop returns the
    // lowest level on its first pass. With no rows at all it doesn't run, and the miss below is
    // reached.
    const levels = this.strongRows(equipId);
    // Ids are walked from the lowest on.
    for (const level in levels) return levels[level]!;
    return miss('not find equipment_strength cfg by equipId !!!', equipId);
  }

  static getStrongAttr(strongLv: number, attrId: Id, equipId: Id): number {
    return strongLv > 0 ? (this.strongRows(equipId)?.[strongLv]?._StrengthAttr?.[attrId] ?? 0) : 0;
  }

  /**
   * Adds up the rows from fromLv + 1 to toLv: with costs of 30 for level 3 and 40 for level 4,
   * going from 2 to 4 needs 70. Null means that the target can't be reached or the tables lack it,
   * while 0 means that nothing more is needed.
   */
  static getEquipStrongLvNeedExp(equipId: Id, fromLv: number, toLv: number): number | null {
    const first = this.getEquipStrongMinLv(equipId);
    const most = this.getEquipLvMaxCfg(equipId)?.StrongLvMax;
    if (!first || most === undefined) return null;
    if (toLv > most) return miss('toLevel error >max!!!', equipId, toLv, most);
    if (toLv < first.StrongLv) return miss('toLevel error <min !!!', equipId, toLv, first.StrongLv);
    // For the lowest level its own cost is returned whatever fromLv is, even when the two are
    // equal.
    if (toLv === first.StrongLv) return first.StrengthExp;
    const levels = this.strongRows(equipId);
    let exp = 0;
    // Starts no lower than the first row, so a fromLv of 0 adds no levels that don't exist. If
    // fromLv is not below toLv, the loop doesn't run and the sum stays 0.
    for (let level = Math.max(fromLv + 1, first.StrongLv); level <= toLv; level++)
      exp += levels?.[level]?.StrengthExp ?? 0;
    return exp;
  }

  /**
   * Buys one level after another while the experience lasts. If level 2 costs 20 and level 3 costs
   * 30, 45 points from level 1 reach level 2 with a totNeedExp of 20; the other 25 are left for
   * the caller to work out.
   */
  static getEquipCanToLevelByExp(equipId: Id, strongLv: number, exp: number): { toLevel: number; totNeedExp: number } {
    // Without a limit row the loop never runs, and the given level comes back with a need of 0.
    const most = this.getEquipLvMaxCfg(equipId)?.StrongLvMax ?? 0;
    const levels = this.strongRows(equipId);
    const reached = { toLevel: strongLv, totNeedExp: 0 };
    for (let level = strongLv + 1; level <= most; level++) {
      const need = levels?.[level]?.StrengthExp;
      // Tested before adding, so totNeedExp never exceeds a non-negative `exp`. A gap in the rows
      // also ends the climb.
      if (need === undefined || reached.totNeedExp + need > exp) break;
      reached.totNeedExp += need;
      reached.toLevel = level;
    }
    return reached;
  }

  // ---- the rest ----

  /** The rows of its suit; none without a suit. */
  static getEffects(equip: Equip | null): List<Row<'equipment_effect'>> {
    // Missing equipment is treated like equipment without a suit. An unknown suit gives an empty
    // list as well, so callers can loop over the result unchecked.
    const suit = equip?.EffectSuit ?? mknightEquipConst.NO_EFFECT_SUIT;
    return suit === mknightEquipConst.NO_EFFECT_SUIT ? [] : (this.getEquipEffectCfg(suit) ?? []);
  }

  static getEquipFightByEquipID(equipId: Id): number {
    const equip = this.getEquipmentCfg(equipId);
    if (!equip) return 0;
    const [first] = equip.OriginAttr;
    // Another attribute in first place is recorded, but its value is still the one returned. An
    // empty list gives 0.
    if (first?.[0] !== mknightConst.ATTR_ID.FIGHT) miss('array first not 500!!!', equipId, equip.OriginAttr);
    return first?.[2] ?? 0;
  }

  /** What the next form costs. */
  static getEquipEvolution(
    _equipLv: Id,
    equip: Equip,
    rows: List<Row<'equipment_evolution'>> | null = this.getEquipEvolutionCfg(equip.EquipLv),
  ): { Props: Pairs; equipId: number; numables: Row<'equipment_evolution'>['EquipConsumables'] } | null {
    // `rows` may come from the caller, so the level is compared again here although the default
    // list already has only that level.
    const row = rows?.find(
      one => isSameKind(one, equip) && one.EquipLv === equip.EquipLv && one.LayerID === equip.LayerID,
    );
    // equipId is the id of the piece passed in, not of its next form.
    return row ? { Props: row.Props, equipId: equip.EquipID, numables: row.EquipConsumables } : null;
  }

  /** The layer of the pieces that its evolution consumes. */
  static getLayerConsume(equip: Equip): number {
    // The layer is not compared, unlike in getEquipEvolution, so the first row of this kind
    // decides. Without one the layer is 0.
    return this.getEquipEvolutionCfg(equip.EquipLv)?.find(row => isSameKind(row, equip))?.LayerConsume ?? 0;
  }

  /** None for level 0. */
  static strongRow(equipId: Id, level: number): Row<'equipment_strength'> | null {
    return this.strongRows(equipId)?.[level] ?? null;
  }

  /** None for no star. */
  static starRow(equipId: Id, star: number): Row<'equipment_star'> | null {
    // Returns before the lookup, so that equipment without stars doesn't leave a fault in the
    // trace.
    if (star < 1) return null;
    const equip = this.getEquipmentCfg(equipId);
    return (
      equip &&
      this.getEquipStarCfg_L_Q_P_T_S(equip.EquipLv, equip.EquipQuality, equip.EquipPosition, equip.WeaponType, star)
    );
  }

  /** Level to row. */
  private static strongRows(equipId: Id) {
    // Unknown equipment gives null and a missing branch of the index gives undefined, so callers
    // use `?.` or `??` to cover both.
    const equip = this.getEquipmentCfg(equipId);
    return (
      equip &&
      this.getEquipStrongForLvPos()?.[equip.EquipLv]?.[equip.EquipQuality]?.[equip.EquipPosition]?.[equip.WeaponType]
    );
  }
}

/**
 * The level is not part of the kind. Lists compared with it have to be picked by level first, or
 * checked for it as getEquipEvolution does.
 */
type Kind = Pick<Equip, 'EquipQuality' | 'EquipPosition' | 'WeaponType'>;
const isSameKind = (a: Kind, b: Kind): boolean =>
  a.EquipQuality === b.EquipQuality && a.EquipPosition === b.EquipPosition && a.WeaponType === b.WeaponType;
