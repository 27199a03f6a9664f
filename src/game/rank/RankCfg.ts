/*
 * Declares the rank table for preloading and gives access to its ranklist, picked by RankID.
 */
import { fClass, fConfig } from '../../framework';
import { GameCfg } from '../config/GameCfg';
import { Json_Rank } from '../config/JsonCfg';

/** The leaderboards. */
@fConfig
@fClass('RankCfg')
export class RankCfg extends GameCfg {
  static override preloadCfg = [Json_Rank];

  static getRankListCfg = this.pick('ranklist', 'RankID');
}
