import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Sword } from '#src/game/config/JsonCfg';

/** The sword tournament. */
@fConfig
@fClass('SwordCfg')
export class SwordCfg extends GameCfg {
  static override preloadCfg = [Json_Sword];

  static getSwordFightTaskCfg = this.by('swordfight_task', 'TaskType');
  static getSwordAttemdCfg = this.by('swordfight_attendance', 'TaskType');
}
