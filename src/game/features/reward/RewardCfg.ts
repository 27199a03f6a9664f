import { fClass, fConfig, mtrace } from '#src/framework';
import { GameCfg, type Id, type Row } from '#src/game/config/GameCfg';
import { type ItemNum, toItemNums } from '#src/game/config/ItemNum';
import { tableByMenu } from '#src/game/config/tableByMenu';

/** Some tables know one list, others up to four. */
export type RewardRow = Row<'reward_base'> & Partial<Row<'reward_maintrip'>>;

/** Rewards; the id says in which table one stands. */
@fConfig
@fClass('RewardCfg')
export class RewardCfg extends GameCfg {
  static getWordRewardCfg = this.by('reward_world', 'RewardID');
  static getTravelRewardCfg = this.by('reward_maintrip', 'RewardID');
  static getSingledoutRewardCfg = this.by('reward_singledout', 'RewardID');

  /** As a list it holds what is sure to come or may come, but not the fourth list. */
  static getRewardCfg(rewardId: Id, asList?: false): RewardRow | null;
  static getRewardCfg(rewardId: Id, asList: true): ItemNum[];
  static getRewardCfg(rewardId: Id, asList = false): RewardRow | ItemNum[] | null {
    const table = tableByMenu('reward_menu', 'reward_base', rewardId);
    if (!table) mtrace.error('rewardId not find name!!!', rewardId);
    const row: RewardRow | null = this.getCfgByNameAndKey(table as 'reward_base', 'RewardID', rewardId);
    if (!asList) return row;
    return [row?.RewardList1, row?.RewardList2, row?.RewardList3].flatMap(toItemNums);
  }

  static getRewardItemCfg(rewardId: Id): ItemNum | null {
    return toItemNums(this.getRewardCfg(rewardId)?.RewardList1.slice(0, 1))[0] ?? null;
  }
}
