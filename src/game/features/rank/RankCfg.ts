import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Rank } from '#src/game/config/JsonCfg';

/** The leaderboards. */
@fConfig
@fClass('RankCfg')
export class RankCfg extends GameCfg {
  static override preloadCfg = [Json_Rank];

  static getRankListCfg = this.pick('ranklist', 'RankID');
}
