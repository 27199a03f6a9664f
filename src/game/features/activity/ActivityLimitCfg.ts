/*
 * Declares which config is preloaded for limited events and builds one static lookup per table,
 * each pairing a table name with its key column through the inherited helper.
 */
import { fClass, fConfig } from '#src/framework';
import { GameCfg } from '#src/game/config/GameCfg';
import { JSON_ActivityLimit } from '#src/game/config/JsonCfg';

/** Events that open at certain hours. */
@fConfig
@fClass('ActivityLimitCfg')
export class ActivityLimitCfg extends GameCfg {
  static override preloadCfg = [JSON_ActivityLimit];

  static getActivityLimitCfg = this.by('activity_limit', 'ActivityID');
  static getActivityBoxbatchCfg = this.by('activity_boxbatch', 'BatchID');
  static getActivityLimitTextCfg = this.by('activity_limittext', 'TextId');
  static getActivityBoxCfg = this.by('activity_box', 'BoxID');
}
