/*
 * Looks up the tower tables: global data, texts, floors, progress rewards and gifts. Floor lookups
 * take a tower id, which FLOOR_TABLES turns into that tower's own table, so one set of methods
 * serves all five towers. The list getters fall back to an empty array, so TowerLogic can search
 * or index them without a check.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type Row } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { Json_Tower } from '#src/game/config/JsonCfg';
import { MissionCfg } from '#src/game/features/battle/MissionCfg';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import type { List } from '#src/gen/tables';
import { FLOOR_TABLES } from './TowerConst';

export type FloorRow = Row<'subone_tower'>;

/** What the first win of a floor's or tier's fight brings. */
export function firstClearReward(stage: { MissionID: number } | null): ItemNum[] {
  // A null stage, as getTowerTierCfg may return, or a mission that isn't found ends as an empty
  // list.
  const mission = stage && MissionCfg.getMissionCfg(stage.MissionID);
  return mission ? RewardCfg.getRewardCfg(mission.RewardID, true) : [];
}

@fConfig
@fClass('TowerCfg')
export class TowerCfg extends GameCfg {
  static override preloadCfg = [Json_Tower];

  static getTowerGlobalCfg = this.by('tower_global', 'TowerID');
  static getTowerTextCfg = this.by('tower_text', 'TextID');
  static getMainTowerTierCfg = this.by('main_tower', 'TierNumber');

  static getSubtowerProgressCfg(): List<Row<'subtower_progress'>>;
  static getSubtowerProgressCfg(tier: number): Row<'subtower_progress'> | null;
  static getSubtowerProgressCfg(tier?: number) {
    // Compared with undefined, not tested for truth, so tier 0 would still be a row lookup.
    if (tier === undefined) return this.getCfgSrc('subtower_progress') ?? [];
    return this.getCfgByNameAndKey('subtower_progress', 'TierNumber', tier);
  }

  static getMainTowerProgressRewCfg(): List<Row<'service_reward'>>;
  static getMainTowerProgressRewCfg(tier: number): Row<'service_reward'> | null;
  static getMainTowerProgressRewCfg(tier?: number) {
    if (tier === undefined) return this.getCfgSrc('service_reward') ?? [];
    return this.getCfgByNameAndKey('service_reward', 'TierNumber', tier);
  }

  /**
   * Row order counts: FloorList takes the first currLayer + 7 rows as the lowest floors, so at
   * floor 13 it asks for 20. The id has to be a key of FLOOR_TABLES, as the `!` checks nothing at
   * run time.
   */
  static getTowerCfg(towerId: number): List<FloorRow> {
    return this.getCfgSrc(FLOOR_TABLES[towerId]!) ?? [];
  }

  static getTowerTierCfg(towerId: number, tier: number): FloorRow | null {
    return this.getCfgByNameAndKey(FLOOR_TABLES[towerId]!, 'TierNumber', tier);
  }

  static getTowerTierRewCfg(towerId: number, tier: number): ItemNum[] {
    return firstClearReward(this.getTowerTierCfg(towerId, tier));
  }

  /** The floors that have a stage reward. */
  static getTowerPeriodRewCfg(towerId: number): List<FloorRow> {
    return this.getFilterCfgByNameAndKey(FLOOR_TABLES[towerId]!, 'KeyRewardID') ?? [];
  }

  /** The floors of the main tower that sell a gift. */
  static getMainTowerGiftCfg(): List<Row<'main_tower'>> {
    return this.getFilterCfgByNameAndKey('main_tower', 'RewardID') ?? [];
  }
}
