/*
 * Reads the tournament's tables, partly through lookups that `by` builds on a key column and
 * partly through methods that go over the rows, with an empty list or null where there is nothing
 * to give.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import type { Pairs } from '#src/game/config/ItemNum';
import { Json_Sword } from '#src/game/config/JsonCfg';

/** The sword tournament. */
@fConfig
@fClass('SwordCfg')
export class SwordCfg extends GameCfg {
  static override preloadCfg = [Json_Sword];

  static getSwordGroupById = this.by('swordfight_group', 'GroupID');
  static getSwordRankRewardCfg = this.by('swordfight_rankreward', 'GroupID');
  static getSwordFightTaskCfg = this.by('swordfight_task', 'TaskType');
  static getSwordAttemdCfg = this.by('swordfight_attendance', 'TaskType');
  static getSwordTextCfg = this.by('swordfight_text', 'TextID');

  static getSwordFightGroupCfg() {
    return this.getCfgSrc('swordfight_group') ?? [];
  }

  static getTaskTypes(): number[] {
    return this.getCfgSrc('swordfight_attendance')?.map(row => row.TaskType) ?? [];
  }

  /**
   * Both ends of a range count: a row for ranks 2 to 5 rewards 2 and 5 alike. An unknown group or
   * a rank outside its ranges gives null.
   */
  static getRankRewardByGroupID(groupId: number, rank: number): Pairs | null {
    const rows = this.getSwordRankRewardCfg(groupId);
    return rows?.find(({ RankStart, RankEnd }) => RankStart <= rank && rank <= RankEnd)?.RewardItem ?? null;
  }
}
