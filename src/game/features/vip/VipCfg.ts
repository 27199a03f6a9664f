/*
 * Gives the rest of the program typed lookups in the VIP tables: levels, privileges, privilege
 * functions and texts. Some go straight to a key, while the two searches at the end walk a whole
 * table.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_VipUpgrade } from '#src/game/config/JsonCfg';

/** The VIP levels and their privileges. */
@fConfig
@fClass('VipCfg')
export class VipCfg extends GameCfg {
  static override preloadCfg = [Json_VipUpgrade];

  static getOrignVipLevelCfg = this.rows('vip_upgrade');
  static getVipLevelCfg = this.by('vip_upgrade', 'Level');
  static getVipPrivilegeCfg = this.by('vip_privilege', 'PrivilegeID');
  static getLevelPrivilegeCfg = this.by('vip_privilege_function', 'FunctionID');

  static getVipTextCfg(textId: number): string {
    // A text without a row becomes an empty string, so callers can show the result unchecked.
    return this.getCfgByNameAndKey('vip_text', 'TextID', textId)?.[0]?.Text ?? '';
  }

  /** The first privilege of that type. */
  static getVipScureID(type: number): number | null {
    // Table order decides when several privileges share a `FunctionID`.
    return this.getCfgSrc('vip_privilege')?.find(row => row.FunctionID === type)?.PrivilegeID ?? null;
  }

  /** The first level that grants the privilege. */
  static getVipPrivilegeID(privilegeId: number): Row<'vip_upgrade'> | null {
    // This is the lowest such level only while the table lists its levels in rising order.
    return this.getCfgSrc('vip_upgrade')?.find(row => row.PrivilegeID.includes(privilegeId)) ?? null;
  }
}
