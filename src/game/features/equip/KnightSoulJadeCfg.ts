/*
 * Looks up the tables of soul jades. Most lookups are made by naming a table and its key column;
 * those with two keys go through an index nested by both. What a jade gives, costs and returns at
 * a level all comes from one row, found through the jade's own row and its upgrade id.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { Json_SoulJade } from '#src/game/config/JsonCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';
import type { List } from '#src/gen/tables';

/** Soul jades, their levels, slots, suits and resonances. */
@fConfig
@fClass('KnightSoulJadeCfg')
export class KnightSoulJadeCfg extends GameCfg {
  static override preloadCfg = [Json_SoulJade];

  static getKnightSoulJadeGlobal = this.by('exquisite_global', 'ExquisiteType');
  static getKnightSoulJadeById = this.by('exquisite_config', 'ExquisiteID');
  static getKnightSoulJadeResonance = this.by('exquisite_resonate', 'ResonateID');
  /**
   * The same table as above, but many rows share a location, so the answer is a list.
   */
  static getKnightSoulJadeResonanceArrayByLocation = this.by('exquisite_resonate', 'RoleLocation');
  static getKnightSoulJadeSuit = this.by('exquisite_suit', 'SuitID');
  static getKnightSoulJadeSuitArrayByLocation = this.by('exquisite_suit', 'RoleLocation');
  static getKnightSoulJadePos = this.by('exquisite_position', 'PositionID');
  static getKnightSoulJadeMatch = this.by('exquisite_match', 'RoleLocation');
  static getKnightSoulJadeHelpText = this.by('exquisite_text', 'TextID');

  static getKnightSoulJadeUpgrade(upgradeId: Id, level: Id): Row<'exquisite_upgrade'> | null {
    // The index is nested, first by upgrade id and then by level. Either key may be absent, and
    // both cases end in `miss`.
    const found = this.getCfgByNameAndKey('exquisite_upgrade', '_UpgradeIDStrongLv')?.[upgradeId]?.[level];
    return found ?? miss('not find cfg from exquisite_upgrade!!!', upgradeId, level);
  }

  static getKnightSoulJadeSuitByLocationAndQuality(location: Id, quality: Id): List<Row<'exquisite_suit'>> | null {
    const found = this.getCfgByNameAndKey('exquisite_suit', '_RoleLocationItemQuality')?.[location]?.[quality];
    return found ?? miss('not find cfg from exquisite_suit!!!', location, quality);
  }

  /** The type of jade that a hero's slot takes; slots count from 1. */
  static getRoleSoulJadeTypeByIndex(roleId: Id, slot: number): number {
    const role = RoleCfg.getRole(roleId);
    // Slot 3 reads the entry at index 2. An unknown hero, a location without a row and a slot
    // beyond the list give 0.
    return (role && this.getKnightSoulJadeMatch(role.RoleLocation)?.ExquisiteType[slot - 1]) ?? 0;
  }

  /** Triples with the attribute's id first and its value last; the fight value is one of them. */
  static getSoulJadeCurLevelAttr(itemId: Id, level: number): Row<'exquisite_upgrade'>['StrengthAttr'] | null {
    return this.levelRow(itemId, level)?.StrengthAttr ?? null;
  }

  /** Nothing at the top level. */
  static getSoulJadeUpGradeCostItem(itemId: Id, level: number): ItemNum[] {
    return toItemNums(this.levelRow(itemId, level)?.StrengthCost);
  }

  /** What comes back of a jade's levels when it is reset or smelted. */
  static getSoulJadeResetReturn(itemId: Id, level: number): ItemNum[] {
    // A jade at level 1 has no levels to give back, so the table is not asked.
    return level > 1 ? toItemNums(this.levelRow(itemId, level)?.ResetRatio) : [];
  }

  /**
   * Jades with the same `UpgradeID` share their level rows. An unknown jade gives null, which the
   * callers turn into null or an empty list.
   */
  private static levelRow(itemId: Id, level: number): Row<'exquisite_upgrade'> | null {
    const jade = this.getKnightSoulJadeById(itemId);
    return jade && this.getKnightSoulJadeUpgrade(jade.UpgradeID, level);
  }
}
