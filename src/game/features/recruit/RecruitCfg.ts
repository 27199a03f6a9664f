import { fClass, mstring } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';

/** The pools that heroes are drawn from. `CommonCfg` fills its tables. */
@fClass('RecruitCfg')
export class RecruitCfg extends GameCfg {
  static getSummonBaseCfg = this.by('summon_base', 'SummonType');
  static getSummonShowCfg = this.by('summon_show', 'SummonType');
  static getPoolHeroes = this.by('summon_pool_advance', 'SummonType');
  static getWishCfg = this.by('summon_wish', 'Camp');
  static getPrayerRewards = this.by('jianghu_pool', 'Type');
  static getPrayerTargets = this.by('select_pool', 'SelectID');

  /** What a pool gives for spending and for drawing. */
  static getScoreExchangeCfg(poolType: number): Row<'summon_scoreexchange'> | null {
    return this.getCfgByNameAndKey('summon_scoreexchange', 'SummonType')?.[poolType]?.[0] ?? null;
  }

  /** The line for a draw's luck value. The rows of every pool count, and a later pool's match wins. */
  static getLuckText(oValue: number): string | null {
    const row = Object.values(this.getCfgByNameAndKey('european_show', 'SummonType') ?? {})
      .flatMap(
        rows => rows.find(({ EuropeanMin, EuropeanMax }) => EuropeanMin <= oValue && oValue <= EuropeanMax) ?? [],
      )
      .at(-1);
    return row ? mstring.replaceString(row.ShowWords, String(oValue)) : null;
  }
}
