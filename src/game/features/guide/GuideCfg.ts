import { fClass } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';

/** The tables of function unlocks and guide steps. `CommonCfg` fills them. */
@fClass('GuideCfg')
export class GuideCfg extends GameCfg {
  static getFunctionCfgByFunctionId = this.by('scene_function', 'FunctionID');
  static getFunctionCfgByPanel = this.by('scene_function', 'Panel');
  static getFunctionCfgBySection = this.by('scene_function', 'Section');
  static getGuideCfgByOrderFunctionId = this.by('guide_pos', 'NodeID');
  static getGuideCfgByGuideId = this.by('functionguide', 'GuideID');
  static getSpecialCfg = this.rows('special_shield');

  /** Functions that are announced before they open. */
  static getFunPreViewCfg() {
    return this.getFilterCfgByNameAndKey('scene_function', 'FunctionPreview');
  }

  static getGuideCfg() {
    return this.getGuideCfgByGuideId();
  }
}
