import { fClass, fConfig } from '#src/framework';
import type { List } from '#src/gen/tables';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import { Json_Tower } from '#src/game/config/JsonCfg';
import { mtowerConst } from './TowerConst';

const { MAIN, DRAGON, TIGER, FINCH, BASALTIC } = mtowerConst.TOWER_ID;
/** Each tower's floors lie in a table of its own. */
const FLOORS = {
  [MAIN]: 'main_tower',
  [DRAGON]: 'subone_tower',
  [TIGER]: 'subtwo_tower',
  [FINCH]: 'subthree_tower',
  [BASALTIC]: 'subfour_tower',
} as const;

@fConfig
@fClass('TowerCfg')
export class TowerCfg extends GameCfg {
  static override preloadCfg = [Json_Tower];

  /** The floors whose first ascent has a reward of its own. */
  static getTowerPeriodRewCfg(towerId: number): List<Row<'subone_tower'>> {
    return this.getFilterCfgByNameAndKey(FLOORS[towerId as keyof typeof FLOORS], 'KeyRewardID') ?? [];
  }
}
