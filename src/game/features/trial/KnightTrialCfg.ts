/*
 * Indexes the trial config by boss when the JSON tables are loaded, so later lookups need no table
 * names. A global row per boss names a separate tier table, and both are filed under the boss's
 * ChallengeID. The reward getters build on the tier lookup, and a boss or tier that is not found
 * ends in miss with the ids asked for. Until formatCfgByJson has run, both indexes are empty.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, miss, type Row, type TableDict } from '#src/game/config/GameCfg';
import type { ItemNum } from '#src/game/config/ItemNum';
import { Json_KnightTrial } from '#src/game/config/JsonCfg';
import { RewardCfg } from '#src/game/features/reward/RewardCfg';
import { firstClearReward } from '#src/game/features/tower/TowerCfg';
import type { List } from '#src/gen/tables';

export type BossRow = Row<'herochallenge_global'>;
export type TierRow = Row<'herochallenge_boss1'>;

/** The trial bosses, each with its tiers in a table of its own. */
@fConfig
@fClass('KnightTrialCfg')
export class KnightTrialCfg extends GameCfg {
  static override preloadCfg = [Json_KnightTrial];

  static getTextCfg = this.by('herochallenge_text', 'TextID');

  /** Both by trial id. */
  private static bosses: Record<number, BossRow> = {};
  private static tiers: Record<number, List<TierRow> | null> = {};

  static override formatCfgByJson(tables: TableDict, force = false): void {
    super.formatCfgByJson(tables, force);
    // Fresh objects keep bosses of an earlier load from surviving a reload.
    this.bosses = {};
    this.tiers = {};
    for (const boss of this.getCfgSrc('herochallenge_global') ?? []) {
      // The cast lets one row type serve all tier tables, which therefore have to share the
      // columns of herochallenge_boss1.
      const table = boss.BossChallenge as 'herochallenge_boss1';
      this.bosses[boss.ChallengeID] = boss;
      this.tiers[boss.ChallengeID] = this.getFilterCfgByNameAndKey(table, 'ChallengeNumber');
    }
  }

  /** Ascending. */
  static getTrailIdList(): number[] {
    // Object.keys yields integer keys in ascending numeric order, whatever order the table had.
    return Object.keys(this.bosses).map(Number);
  }

  static getGlobalBossCfg(): Readonly<Record<number, BossRow>>;
  static getGlobalBossCfg(id: number): BossRow | null;
  static getGlobalBossCfg(id?: number) {
    // Compared with undefined, so an id of 0 is still looked up and does not return the whole map.
    return id === undefined ? this.bosses : (this.bosses[id] ?? miss('not find boss global cfg!!!', id));
  }

  static getBossAllTierCfg(id: number): List<TierRow> | null {
    return this.tiers[id] ?? miss('not find boss all tier cfg!!!', id);
  }

  static getBossTierCfg(id: number, tier: number): TierRow | null {
    return this.tiers[id]?.find(row => row.ChallengeNumber === tier) ?? miss('not find boss tier cfg!!!', id, tier);
  }

  static getBossTierRewCfg(id: number, tier: number): ItemNum[] {
    return firstClearReward(this.getBossTierCfg(id, tier));
  }

  static getBossSweepRewCfg(id: number, tier: number): ItemNum[] {
    const row = this.getBossTierCfg(id, tier);
    return row ? RewardCfg.getRewardCfg(row.QuickFightReward, true) : [];
  }
}
