/*
 * Preloads the auction table and finds a row of `auction_base` by its `ActivityID`, such as 102
 * for the guild.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Auction } from '#src/game/config/JsonCfg';

/** The help texts of the auction houses. */
@fConfig
@fClass('AuctionCfg')
export class AuctionCfg extends GameCfg {
  static override preloadCfg = [Json_Auction];

  static getAuctionCfg = this.by('auction_base', 'ActivityID');
}
