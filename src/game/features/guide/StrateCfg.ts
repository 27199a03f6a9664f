import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Strategy } from '#src/game/config/JsonCfg';

export type StrategyTable = 'strategy_lineup' | 'strategy_resource' | 'strategy_qa';

/** Advice: line-ups, resources, questions. */
@fConfig
@fClass('StrateCfg')
export class StrateCfg extends GameCfg {
  static override preloadCfg = [Json_Strategy];

  /** The tabs. */
  static getStrategyTotal = this.rows('strategy_total');

  /** The rows of a tab by their `Number`, which runs from 1 without gaps. */
  static getStrategyCfg<Table extends StrategyTable>(table: Table) {
    return this.getCfgByNameAndKey(table, 'Number');
  }
}
