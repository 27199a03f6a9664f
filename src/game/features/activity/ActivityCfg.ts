/*
 * Gives typed access to the config tables of activities, battle passes and sprints. Most accessors
 * are built from a table name and a key column; the methods after them search those indexes
 * further, by batch or unique id, or turn them into arrays and Maps. Rows of the business table
 * also pass through a callback that builds an extra index of priorities, which
 * `getActivityPriority` reads. Absent data comes back as null or as an empty collection, depending
 * on the method, so callers must check which one they get.
 */
import { fClass, fConfig, mtrace } from '#src/framework';
import type { Index, List, Tables } from '#src/gen/tables';
import type { RawRow } from '#src/game/config/reading/formatTable';
import { GameCfg, type Id, miss, type Row, type TableName } from '#src/game/config/GameCfg';
import { JSON_ACTIVITY, JSON_Business, JSON_OpenSpurt } from '#src/game/config/JsonCfg';

/** Activity, batch and entry place to the priority there. */
type Priorities = Record<Id, Record<Id, Record<Id, number>>>;
/** Tables whose rows are kept by batch. */
type BatchTable = { [T in TableName]: 'Batch' extends keyof Tables[T] ? T : never }[TableName];

/** Business activities with their offers, the battle pass and the sprints of the rank lists. */
@fConfig
@fClass('ActivityCfg')
export class ActivityCfg extends GameCfg {
  static override preloadCfg = [JSON_Business, JSON_ACTIVITY, JSON_OpenSpurt];

  /**
   * `this` is the class here, and each field holds the accessor function that the inherited
   * builder returns. The lookup happens when that function is called, as `getSpurtRank` does
   * below.
   */
  static getAccRechargeCfg = this.by('accrecharge_config', 'Batch');
  static getContloginCfg = this.by('contlogin_config', 'Batch');
  static getActivityMonthlyCardcfg = this.by('monthly_card', 'Batch');
  static getPopupCfgByTriggerCondition = this.by('popup_config', 'TriggerCondition');
  static getActivityTextCfgByTextId = this.by('activitytext_config', 'TextID');
  static getCycleGiftCfgByGiftId = this.by('cycle_gift_config', 'GiftID');
  static getActivityPrivilegeGiftCfg = this.by('privilege_gift', 'PrivilegeID');
  static getActivityTeachingcfg = this.by('teaching_task', 'DayID');
  static getActivityTeachinglivenesscfg = this.by('teaching_liveness', 'TaskType');
  static getBattlepass = this.by('battle_pass', 'BattlePassID');
  static getBattlepassDaily = this.by('battlepass_daily', 'BattlePassLevel');
  static getBattlepassMaze = this.by('battlepass_maze', 'BattlePassLevel');
  static getBattlepassArena = this.by('battlepass_arena', 'BattlePassLevel');
  static getBattlepassClub = this.by('battlepass_club', 'BattlePassLevel');
  static getBattlepassText = this.by('battlepass_text', 'TextID');
  static getFundCfg = this.by('fund_config', 'Type');
  static getActivityJuntoTopTenCfg = this.rows('activity_cluborder');
  static getShoptotal = this.rows('shoponsale_total');
  static getActivityLimit = this.rows('activity_limit');
  static getActivityLimitByActId = this.by('activity_limit', 'ActivityID');
  static getBusinessGiftCfg = this.by('business_gift', 'BusinessID');
  static getSpurtCfgBySpurtId = this.by('ranksprint', 'SprintID');
  static getSpurtTargetDesc = this.pick('ranksprint_rate_desc', 'SprintID');

  /** The places where an activity is listed, with its priority in each. */
  static override forEachItemCallback(table: string, row: RawRow): void {
    // The callback is given the table's name because it can be called for others; only this table
    // has the columns read below.
    if (table !== 'business_config') return;
    const { BusinessID, Batch, Position, Priority } = row as unknown as Row<'business_config'>;
    // Creates the levels on first use. Rows with the same activity and batch share one record, and
    // a later row overwrites an earlier priority for the same place.
    const places = ((priorities()[BusinessID] ??= {})[Batch] ??= {});
    Position.forEach((place, i) => {
      // The two columns run in parallel: positions [1, 21] with priorities [5, 3] give { 1: 5, 21:
      // 3 }. A missing or zero priority is logged, yet still stored.
      if (!Priority[i]) mtrace.error('优先级配置错误!!!', table, place);
      places[place] = Priority[i]!;
    });
  }

  static getActivityPriority(businessId: Id, batch: Id, place: Id): number | null {
    const priority = priorities()[businessId]?.[batch]?.[place];
    // A stored 0 is reported like an absent entry but returned as 0; only an absent one becomes
    // null.
    if (!priority) miss('not find cfg from Business_Config!!!', businessId, batch, place);
    return priority ?? null;
  }

  static getActivityCfg(businessId: Id, batch: Id): Row<'business_config'> | null {
    // This index has two levels, business id and then batch; the optional chaining covers a gap at
    // either.
    const found = this.getCfgByNameAndKey('business_config', '_BusinessID')?.[businessId]?.[batch];
    return found ?? miss('not find cfg from Business_Config!!!', businessId, batch);
  }

  /**
   * An unknown batch gives an empty list, so callers can loop without a check.
   */
  static getGoldShopItemArray(batch: Id): List<Row<'goldingot_config'>> {
    return this.getCfgByNameAndKey('goldingot_config', 'Batch', batch) ?? [];
  }

  static getPopupCfg(batch: Id, uniqueId: number): Row<'popup_config'> | null {
    // The unique id is looked for only within the batch. An unknown batch or id gives null without
    // a log, unlike `getActivityGreatWaycfg`.
    return this.getStrategyCfg('popup_config', batch)?.find(row => row.UniqueID === uniqueId) ?? null;
  }

  static getActivityGreatWaycfg(batch: Id, uniqueId: number): Row<'teachingtask_config'> | null {
    const found = this.getStrategyCfg('teachingtask_config', batch)?.find(row => row.UniqueID === uniqueId);
    if (!found) console.error('找不到', 'teachingtask_config', uniqueId);
    return found ?? null;
  }

  static getActivityGiftFestivalCfg(businessId: Id, batch: Id): List<Row<'festival_gift_config'>> | null {
    const found = this.getCfgByNameAndKey('festival_gift_config', '_BusinessIDBatch')?.[businessId]?.[batch];
    return found ?? miss('not find cfg from festival_gift_config!!!', businessId, batch);
  }

  static getStrategyCfg<T extends BatchTable>(table: T, batch: Id): List<Row<T>> | null {
    // The casts are needed because the compiler can't work out that `Batch` is a column of every
    // T; BatchTable already limits T to such tables.
    return (this.getCfgByNameAndKey(table, 'Batch' as keyof Tables[T], batch) as List<Row<T>> | null) ?? null;
  }

  static getAccDailyChargeCfgByBatch(batch: Id, id: number): Row<'dailycharge_config'> | null {
    return this.getStrategyCfg('dailycharge_config', batch)?.find(row => row.ID === id) ?? null;
  }

  static getSpurtRank(): List<Row<'ranksprint'>> {
    // Object.values lists whole-number keys in rising order, so the sprints come by SprintID and
    // not by their place in the table. `getTop3SpurtId` takes the last match, so the highest id
    // wins there.
    return Object.values(this.getSpurtCfgBySpurtId() ?? {});
  }

  static getSpurtReward(): Map<number, List<Row<'ranksprint_reward'>>> {
    return byNumber(this.getCfgByNameAndKey('ranksprint_reward', 'SprintID'));
  }

  /**
   * `getCurrRankRate` takes the first `Rate` above the score, so the rows of a sprint have to
   * stand in rising order of `Rate`.
   */
  static getSpurtRate(): Map<number, List<Row<'ranksprint_rate_reward'>>> {
    return byNumber(this.getCfgByNameAndKey('ranksprint_rate_reward', 'SprintID'));
  }
}

/** Kept with the table, whichever accessor fills it. */
const priorities = (): Priorities =>
  (((GameCfg.allCfgs.business_config ?? {}) as { Position_Priority?: Priorities }).Position_Priority ??= {});
/**
 * Object keys are strings, so '12' has to become 12 or `get(12)` would find nothing. A null index
 * gives an empty Map. Each call builds a new Map, but the values in it are shared with the index
 * and must not be changed.
 */
const byNumber = <T>(index: Index<T> | null): Map<number, T> =>
  new Map(Object.entries(index ?? {}).map(([id, value]) => [Number(id), value]));
