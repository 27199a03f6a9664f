import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { Json_SoulJade } from '#src/game/config/JsonCfg';
import { RoleCfg } from '#src/game/features/knight/RoleCfg';

/** Soul jades and their levels. */
@fConfig
@fClass('KnightSoulJadeCfg')
export class KnightSoulJadeCfg extends GameCfg {
  static override preloadCfg = [Json_SoulJade];

  static getKnightSoulJadeMatch = this.by('exquisite_match', 'RoleLocation');
  static getKnightSoulJadePos = this.by('exquisite_position', 'PositionID');
  static getKnightSoulJadeGlobal = this.by('exquisite_global', 'ExquisiteType');

  /** The type of jade that a hero's slot takes; slots count from 1. */
  static getRoleSoulJadeTypeByIndex(roleId: Id, slot: number): number {
    const role = RoleCfg.getRole(roleId);
    return (role && this.getKnightSoulJadeMatch(role.RoleLocation)?.ExquisiteType[slot - 1]) ?? 0;
  }

  /** Triples with the attribute's id first and its value last; the fight value is one of them. */
  static getSoulJadeCurLevelAttr(itemId: Id, level: number): Row<'exquisite_upgrade'>['StrengthAttr'] | null {
    const rule = this.getCfgByNameAndKey('exquisite_config', 'ExquisiteID', itemId)?.UpgradeID;
    const row = rule ? this.getCfgByNameAndKey('exquisite_upgrade', '_UpgradeIDStrongLv')?.[rule]?.[level] : null;
    return row?.StrengthAttr ?? miss('not find soul jade level cfg!!!', itemId, level);
  }
}
