/*
 * Looks up breakthrough stages and innate skills in the config tables, by single key, by skill and
 * level, or as the next stage after a given one.
 */
import { fClass, fConfig } from '#src/framework';
import type { List } from '#src/gen/tables';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';

/** The heroes' breakthrough stages and innate skills. */
@fConfig
@fClass('KnightStageCfg')
export class KnightStageCfg extends GameCfg {
  static getKnightStageCfg = this.by('role_layer', 'LayerID');
  static getKnightGeniusCfg = this.by('role_genius', 'RoleID');
  static getKnightGeniusKeyCfg = this.by('role_genius_pos', 'PosID');
  static getKnightGeniusSkillCfgArray = this.by('role_genius_upgrade', 'SkillID');

  static getKnightStageCfgArray(): List<Row<'role_layer'>> {
    return this.getCfgSrc('role_layer') ?? [];
  }

  /** None after the last, nor after one that leads nowhere. */
  static getKnightNextStageCfg(layerId: Id): Row<'role_layer'> | null {
    const stage = this.getKnightStageCfg(layerId);
    const stages = this.getKnightStageCfgArray();
    // The next stage is the next row of the table, not the id plus one: with rows 10, 11 and 20,
    // stage 11 leads to 20. `indexOf` compares by identity, so the lookup and the list must hold
    // the same row objects.
    return stage && stage.IsLayerMax > 0 ? (stages[stages.indexOf(stage) + 1] ?? null) : null;
  }

  static getKnightGeniusSkillCfg(skillId: Id, level: Id): Row<'role_genius_upgrade'> | null {
    // Goes through a nested index, first by skill and then by level; a gap at either step is
    // logged by `miss`.
    const found = this.getCfgByNameAndKey('role_genius_upgrade', '_SkillIdLevel')?.[skillId]?.[level];
    return found ?? miss('not find cfg from role_genius_upgrade!!!', skillId, level);
  }
}
