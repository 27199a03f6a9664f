import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { Json_Task } from '#src/game/config/JsonCfg';

/** Tasks and the boxes for having done many. */
@fConfig
@fClass('TaskCfg')
export class TaskCfg extends GameCfg {
  static override preloadCfg = [Json_Task];

  static getTaskCfg = this.by('task', 'TaskID');
  static getTaskListCfgByType = this.by('task', 'TaskType');
  static getTaskLivenessListCfgByType = this.by('task_liveness_reward', 'TaskType');
  static getTaskTipsCfg = this.by('task_completetips', 'TaskType');
}
