import { fClass } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';

/** The pools that heroes are drawn from. `CommonCfg` fills its tables. */
@fClass('RecruitCfg')
export class RecruitCfg extends GameCfg {
  static getSummonBaseCfg = this.by('summon_base', 'SummonType');

  /** What a pool gives for spending and for drawing. */
  static getScoreExchangeCfg(poolType: number): Row<'summon_scoreexchange'> | null {
    return this.getCfgByNameAndKey('summon_scoreexchange', 'SummonType', poolType)?.[0] ?? null;
  }
}
