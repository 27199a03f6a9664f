/*
 * Gives access to the rows of the welfare_total table and names Json_Welfare as the data to
 * preload.
 */
import { fClass, fConfig } from '../../framework';
import { GameCfg } from '../config/GameCfg';
import { Json_Welfare } from '../config/JsonCfg';

/** What the inn gives back. */
@fConfig
@fClass('WelfareCfg')
export class WelfareCfg extends GameCfg {
  static override preloadCfg = [Json_Welfare];

  static getWelfareCfg = this.rows('welfare_total');
}
