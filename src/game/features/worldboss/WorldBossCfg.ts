/*
 * Gives finders over the world boss tables, each built once as a static field when the class loads
 * and keyed by the column it names.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_WorldBoss } from '#src/game/config/JsonCfg';

/** The world boss. */
@fConfig
@fClass('WorldBossCfg')
export class WorldBossCfg extends GameCfg {
  static override preloadCfg = [JSON_WorldBoss];

  static getWorldBossParamCfg = this.by('world_boss_base', 'PacketParam');
  static getWorldBossCfgByActId = this.by('world_boss', 'ActivityID');
  static getWorldBossDiffById = this.by('world_boss_difficulty', 'BossID');
}
