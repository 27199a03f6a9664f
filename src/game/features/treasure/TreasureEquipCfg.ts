import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_TreasureEquip } from '#src/game/config/JsonCfg';

/** Treasures, how they grow and how they are drawn. */
@fConfig
@fClass('TreasureEquipCfg')
export class TreasureEquipCfg extends GameCfg {
  static override preloadCfg = [Json_TreasureEquip];

  static getBaseConfig = this.by('treasure_base', 'TreasureID');
  static getQualityCfg = this.by('treasure_quality', 'TreasureQuality');
  static getAwakeCfg = this.pick('treasure_awake', 'Quality');
  static getDrawBaseConfig = this.by('treasure_draw_base', 'DrawType');
  static getEffectProfit = this.by('treasure_entry_profit', 'ProfitID');

  static getEntryBox(boxId: number, level: number): Row<'treasure_entry_box'> | undefined {
    return this.getCfgByNameAndKey('treasure_entry_box', 'BoxID', boxId)?.find(row => row.Box === level);
  }

  static getStarConfig(quality: number, star: number): Row<'treasure_star'> | undefined {
    return this.getCfgByNameAndKey('treasure_star', 'Quality', quality)?.[star];
  }
  static getMaxStar(quality: number): number {
    return this.getCfgByNameAndKey('treasure_star', 'Quality', quality)?.at(-1)?.StarLV ?? 0;
  }
  /** What the next level asks for. */
  static getUpgradeConfig(quality: number, star: number, level: number): Row<'treasure_upgrade'> | undefined {
    return this.getCfgByNameAndKey('treasure_upgrade', 'Quality', quality)?.find(
      row => row.StarLV === star && row.Lev === level + 1,
    );
  }
}
