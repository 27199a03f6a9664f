/*
 * Reads the welfare tables: the tabs come as a whole list, the streak's rewards as the rows of one
 * `Lv`, and a daily tier as a single row.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Welfare } from '#src/game/config/JsonCfg';

/** The tables of the recharge rewards. */
@fConfig
@fClass('WelfareCfg')
export class WelfareCfg extends GameCfg {
  static override preloadCfg = [Json_Welfare];

  static getWelfareCfg = this.rows('welfare_total');
  static getChargingRewardCfgByLv = this.by('continuoustopup_config', 'Lv');
  static getDailyOverCfg = this.by('daily_overcharge', 'ID');
}
