import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Peak } from '#src/game/config/JsonCfg';

/** The peak contest's groups, stages and single values. */
@fConfig
@fClass('PeakCfg')
export class PeakCfg extends GameCfg {
  static override preloadCfg = [Json_Peak];

  /** By group, the best first. */
  static getGroupCfg = () => this.getCfgByNameAndKey('peak_group', 'Group');
  static getGroupCfgByGroup = this.by('peak_group', 'Group');
  static getRaceAdvanceCfgById = this.by('peak_advance', 'AdvancedStage');
  static getPeakConstCfgById = this.by('peak_constant', 'Id');

  /** The value of a `PEAK_CONST`. */
  static text(id: number): string {
    return String(this.getPeakConstCfgById(id)?.Value ?? '');
  }
  static numbers(id: number): number[] {
    return this.text(id).split(',').filter(Boolean).map(Number);
  }
}
