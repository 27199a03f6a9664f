/*
 * Gives lookups into three task tables, by id or by type, and adds up the liveness of daily and
 * weekly tasks once when the tables are formatted, so that asking for a total later scans no rows.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg, type TableDict } from '#src/game/config/GameCfg';
import { Json_Task } from '#src/game/config/JsonCfg';
import { mtaskConst } from './TaskConst';

const { DAY, WEEK } = mtaskConst.TASK_TYPE;

/** Tasks and the boxes for having done many. */
@fConfig
@fClass('TaskCfg')
export class TaskCfg extends GameCfg {
  static override preloadCfg = [Json_Task];

  static getTaskCfg = this.by('task', 'TaskID');
  static getTaskListCfgByType = this.by('task', 'TaskType');
  static getTaskLivenessCfg = this.by('task_liveness_reward', 'KeyID');
  static getTaskLivenessListCfgByType = this.by('task_liveness_reward', 'TaskType');
  static getTaskTipsCfg = this.by('task_completetips', 'TaskType');

  /** The liveness of all daily tasks together, and of all weekly ones. */
  private static mTaskLivenessTot: Partial<Record<number, number>> = {};

  static override formatCfgByJson(tables: TableDict, force?: boolean): void {
    super.formatCfgByJson(tables, force);
    const rows = this.getCfgSrc('task') ?? [];
    // Two DAY rows worth 10 and 20 and one WEEK row worth 30 give `{ 1: 30, 2: 30 }`. Main-line
    // tasks are not summed, so their total reads as 0.
    const sum = (type: number) => rows.reduce((all, row) => all + (row.TaskType === type ? row.TaskLiveness : 0), 0);
    this.mTaskLivenessTot = { [DAY]: sum(DAY), [WEEK]: sum(WEEK) };
  }

  static getTaskLivenessTotByType(type: number): number {
    return this.mTaskLivenessTot[type] ?? 0;
  }
}
