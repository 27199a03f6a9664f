/*
 * Gives typed lookups into the meridian tables. The fields made with `by` each search one table by
 * one column, and the methods build on them to pick a direction, a hero's set or a list of
 * acupoints. Rows that should exist but do not are reported through `miss`, so callers have to
 * handle an empty result but need not report it again.
 */
import { fClass, fConfig } from '#src/framework';
import type { List } from '#src/gen/tables';
import { GameCfg, type Id, miss, type Row } from '#src/game/config/GameCfg';
import { Json_Meridians } from '#src/game/config/JsonCfg';

/** Meridians, their acupoints, and the acupressure techniques that they teach. */
@fConfig
@fClass('KnightMeridiansCfg')
export class KnightMeridiansCfg extends GameCfg {
  static override preloadCfg = [Json_Meridians];

  static getMeridiansCfgByMeridiansId = this.by('meridian_main', 'MeridianID');
  static getAcupointCfgByAcupointId = this.by('meridian_acupoint', 'MeridianAcupoint');
  static getMeridiansSkillCfgBySkillId = this.by('meridian_skill', 'MeridianSkill');
  static getMeridiansSkillCfgByMeridiansId = this.by('meridian_skill', 'MeridianId');
  static getMeridiansAttrCfgByAttrId = this.by('meridian_attr', 'MeridianAttrID');
  /**
   * Gives several rows for one meridian, one of which is picked by direction below.
   */
  static getMeridiansAttrCfgById = this.by('meridian_attr', 'MeridianId');

  /** The bonus of a meridian that is completed in that direction. */
  static getMeridiansAttrCfgByIdAndDir(meridiansId: Id, dir: number): Row<'meridian_attr'> | null {
    // Without rows the result is returned as it came. The report below is only for a meridian that
    // has rows, but none whose Type equals `dir`.
    const rows = this.getMeridiansAttrCfgById(meridiansId);
    return rows && (rows.find(row => row.Type === dir) ?? miss('not find meriaidians with dir !!!', meridiansId, dir));
  }

  /** A hero's set of meridians. */
  static getMeridiansCfgByMeridiansCfgId(configId: Id): Row<'meridian_role'> | null {
    return (
      this.getCfgByNameAndKey('meridian_role', 'ConfigID')?.[configId] ??
      miss('not fing meridians cfg info!!!', configId)
    );
  }

  static getMeridiansIdListByConfigId(configId: Id): List<number> | undefined {
    // Undefined where the set is missing, so the caller brings its own fallback, unlike the
    // acupoint list below.
    return this.getMeridiansCfgByMeridiansCfgId(configId)?.MeridianList;
  }

  /** In ring order. The last one completes the meridian. */
  static getAcupointIdListByMeridiansId(meridiansId: Id): List<number> {
    const list = this.getMeridiansCfgByMeridiansId(meridiansId)?.MeridianAcupoint;
    // An empty list in the table is reported and still returned. A missing row gives an empty list
    // too, so callers can take the length without a check.
    if (list?.length === 0) miss('not fing acupoint list cfg info!!!', meridiansId);
    return list ?? [];
  }
}
