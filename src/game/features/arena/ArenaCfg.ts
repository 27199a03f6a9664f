import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { JSON_Arena } from '#src/game/config/JsonCfg';

/** The arena's tiers, guards, prices and texts. */
@fConfig
@fClass('ArenaCfg')
export class ArenaCfg extends GameCfg {
  static override preloadCfg = [JSON_Arena];
  static readonly ARENA_TEXT_ID = 1;

  static getRankCfg = this.by('arena_rank', 'RankID');
  static getRobotCfg = this.by('robot_cfg', 'RobotID');
  /** What a ticket costs, by its place among the day's purchases. */
  static getPriceCfg = this.rows('arena_price');

  /** By tier, the lowest first. */
  static getAllRankCfgs(): Map<number, Row<'arena_rank'>> {
    return new Map(Object.values(this.getRankCfg() ?? {}).map(row => [row.RankID, row]));
  }

  static getArenaText(textId?: number): Row<'arena_text'> | null {
    return this.getCfgByNameAndKey('arena_text', 'TextID', textId || this.ARENA_TEXT_ID);
  }

  /** The scores at which the tier and the next one begin. The top tier ends where it begins; an unknown one is 0 to 0. */
  static getRankScoreRange(rankId: number): [number, number] {
    const ranks = this.getRankCfg();
    const start = ranks?.[rankId]?.RankScore ?? 0;
    return [start, ranks?.[rankId + 1]?.RankScore ?? start];
  }

  static getRankIdByScore(score: number): number {
    return [...this.getAllRankCfgs().values()].findLast(row => score > 0 && row.RankScore <= score)?.RankID ?? 1;
  }
}
