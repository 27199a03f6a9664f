import { fClass, fConfig } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { GameCfg } from '#src/game/config/GameCfg';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { Json_Unique } from '#src/game/config/JsonCfg';

/** What can be comprehended in a practice room, and from what. */
@fConfig
@fClass('UniqueCfg')
export class UniqueCfg extends GameCfg {
  static override preloadCfg = [Json_Unique];

  static getMaterialCfgFormId = this.by('comprehend_item', 'Id');
  static getComprehendAttributeCfg = this.by('comprehend_attribute', 'TargetSkill');
  static getLibraryCfgFormId = this.by('comprehend_skill', 'LibraryID');

  static getUniqueHelperCfg() {
    return this.getCfgByNameAndKey('comprehend_learning', 'ExplainID');
  }

  /** With so many seconds left or fewer, a comprehension is finished for free. */
  static getFreeSeconds(): number {
    return Number(CommonCfg.getGlobalId(GLOBAL_ID.COMP_UNIQUE_MIN_TIME)?.Value[0] ?? 0);
  }
}
