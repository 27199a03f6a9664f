import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Wuji } from '#src/game/config/JsonCfg';

/** The star challenges. */
@fConfig
@fClass('WujiCfg')
export class WujiCfg extends GameCfg {
  static override preloadCfg = [Json_Wuji];

  static getGlobalListCfg = this.by('starchallenge_global', 'Name');
  static getChapterCfg = this.by('starchallenge_chapters', 'ChapterID');
  static getLevelCfg = this.by('starchallenge_level', 'LevelID');
  /** What a star asks of the heroes. */
  static getStarLimitCfg = this.by('starchallenge_limit', 'LimitID');
  /** Ranges of stars and what a quick win pays there. */
  static getQuickWinsRewardCfg = this.rows('starchallenge_box');

  static getChapterListCfg() {
    return this.getCfgByKey('starchallenge_chapters');
  }

  static getTextCfg() {
    return this.getCfgByNameAndKey('starchallenge_text', 'TextID');
  }
}
