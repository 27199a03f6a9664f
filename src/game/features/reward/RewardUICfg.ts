import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_RewardUI } from '#src/game/config/JsonCfg';

/** How rewards of each window type are shown. */
@fConfig
@fClass('RewardUICfg')
export class RewardUICfg extends GameCfg {
  static override preloadCfg = [Json_RewardUI];

  static getRewardUICfgById = this.by('rewardui_type', 'ID');
}
