import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_Arena } from '#src/game/config/JsonCfg';

/** The arena's tiers. */
@fConfig
@fClass('ArenaCfg')
export class ArenaCfg extends GameCfg {
  static override preloadCfg = [JSON_Arena];

  /** What a ticket costs, by its place among the day's purchases. */
  static getPriceCfg = this.rows('arena_price');

  /** The scores at which the tier and the next one begin. The top tier ends where it begins; an unknown one is 0 to 0. */
  static getRankScoreRange(rankId: number): [number, number] {
    const ranks = this.getCfgByNameAndKey('arena_rank', 'RankID');
    const start = ranks?.[rankId]?.RankScore ?? 0;
    return [start, ranks?.[rankId + 1]?.RankScore ?? start];
  }
}
