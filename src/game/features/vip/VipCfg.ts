import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_VipUpgrade } from '#src/game/config/JsonCfg';

/** The levels of good customers, and the privileges that come with them. */
@fConfig
@fClass('VipCfg')
export class VipCfg extends GameCfg {
  static override preloadCfg = [Json_VipUpgrade];

  static getVipUpgradeCfg = this.by('vip_upgrade', 'Level');
  static getVipPrivilegeCfg = this.by('vip_privilege', 'PrivilegeID');
  static getVipPrivilegeFunctionCfg = this.by('vip_privilege_function', 'FunctionID');

  /** The first privilege of that type. */
  static getVipScureID(type: number): number | null {
    return this.getCfgSrc('vip_privilege')?.find(row => row.FunctionID === type)?.PrivilegeID ?? null;
  }

  /** The first level that grants the privilege. */
  static getVipPrivilegeID(privilegeId: number): Row<'vip_upgrade'> | null {
    return this.getCfgSrc('vip_upgrade')?.find(row => row.PrivilegeID.includes(privilegeId)) ?? null;
  }
}
