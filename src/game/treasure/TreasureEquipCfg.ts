/*
 * Finds a treasure's row in treasure_base by its TreasureID; TreasureEquipLogic reads the
 * activation item and amount from it.
 */
import { fClass, fConfig } from '../../framework';
import { GameCfg } from '../config/GameCfg';
import { Json_TreasureEquip } from '../config/JsonCfg';

/** Treasures. */
@fConfig
@fClass('TreasureEquipCfg')
export class TreasureEquipCfg extends GameCfg {
  static override preloadCfg = [Json_TreasureEquip];

  static getBaseConfig = this.by('treasure_base', 'TreasureID');
}
