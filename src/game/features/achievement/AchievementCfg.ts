/*
 * Offers lookups into the achievement and gift tables by row id and by system. AchievementLogic
 * builds its records from the latter and uses the former to find the system of a claimed entry.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Achievement } from '#src/game/config/JsonCfg';

/** Achievements, and what can be bought for having many. */
@fConfig
@fClass('AchievementCfg')
export class AchievementCfg extends GameCfg {
  static override preloadCfg = [Json_Achievement];

  static getAchieveCfg = this.by('achieve_main', 'ID');
  /**
   * Called without a system, as AchievementLogic does, it gives the rows of all systems keyed by
   * `SysType`.
   */
  static getAchieveCfgBySysType = this.by('achieve_main', 'SysType');
  static getAchieveGiftCfg = this.by('achieve_gift', 'ID');
  static getAchieveGiftCfgBySysType = this.by('achieve_gift', 'SysType');
}
