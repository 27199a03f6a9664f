import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_Rank } from '#src/game/config/JsonCfg';

/** The leaderboards and their progress rewards. */
@fConfig
@fClass('RankCfg')
export class RankCfg extends GameCfg {
  static override preloadCfg = [Json_Rank];

  static getRankCfgById = this.by('ranklist', 'RankID');
  /** For ids from the server, which need not have a row. */
  static findRankCfg = this.pick('ranklist', 'RankID');
  /** Without the boards that are not open. */
  static getRankCfgByType = this.by('ranklist', 'RankType');
  static getRankRewCfgById = this.by('rank_rate_reward', 'RankID');
  static getRankRewCfgByRateId = this.by('rank_rate_reward', 'RateID');
  static getRankDescCfgById = this.by('rank_rate_desc', 'RankID');

  static getAllRewCfg() {
    return this.getRankRewCfgById();
  }

  static hasProRewByRankId(rankId: number): boolean {
    return !!this.getAllRewCfg()?.[rankId];
  }

  static hasFirstRewByRankId(rankId: number): boolean {
    return !!this.getAllRewCfg()?.[rankId]?.[0]?.ChampiontRewardID;
  }

  /** The boards of that type that have progress rewards. */
  static getRankRewCfgByType(rankType: number): Row<'ranklist'>[] {
    return (this.getCfgSrc('ranklist') ?? []).filter(
      row => row.RankType === rankType && this.hasProRewByRankId(row.RankID),
    );
  }
}
