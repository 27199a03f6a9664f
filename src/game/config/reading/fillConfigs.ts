import { reportCaught } from '#src/engine';
import { mclass } from '#src/framework';
import { GameCfg, type TableDict } from '../GameCfg';

/**
 * The accessors in the order in which they fill their tables: a table belongs to the first that lists it, and what
 * one derives may rest on those before it.
 */
export const CFG_ORDER = [
  'ItemCfg',
  'KnightStageCfg',
  'MissionCfg',
  'CommonCfg',
  'TreasureEquipCfg',
  'ActivityCfg',
  'BusinessCfg',
  'TravelCfg',
  'KnightEquipCfg',
  'VipCfg',
  'SpecificSetCfg',
  'FactionCfg',
  'RewardCfg',
  'JuntoCfg',
  'AchievementCfg',
  'TowerCfg',
  'RankCfg',
  'WorldCfg',
  'CloudSpaceCfg',
  'KnightMeridiansCfg',
  'KnightSkillCfg',
  'RoleCfg',
  'AccompanyGiftCfg',
  'ActivityLimitCfg',
  'ArenaCfg',
  'AuctionCfg',
  'ChatCfg',
  'CrossServerCfg',
  'KnightSoulJadeCfg',
  'KnightTrialCfg',
  'LoginCfg',
  'MailCfg',
  'WelfareCfg',
  'MainScenePoisitionCfg',
  'MysteryCelebrationCfg',
  'PeakCfg',
  'RewardUICfg',
  'ShareCfg',
  'StrateCfg',
  'SwordCfg',
  'TaskCfg',
  'UniqueCfg',
  'WorldBossCfg',
  'WujiCfg',
];

/** Fills all accessors in one step, so that the tables are never partly visible: all are filled, or none. */
export function fillConfigs(tables: TableDict): boolean {
  try {
    for (const name of CFG_ORDER) mclass.getClassByName<typeof GameCfg>(name)!.formatCfgByJson(tables);
    return true;
  } catch (error) {
    reportCaught(error, 'config tables can not be filled!!!');
    GameCfg.forget();
    return false;
  }
}
