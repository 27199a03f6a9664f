import { fClass, fSingle, FSingleBase } from '#src/framework';
import { ActivityLogic } from '#src/game/features/activity/ActivityLogic';
import { WelfareCfg } from './WelfareCfg';

@fSingle
@fClass('WelfareLogic')
export class WelfareLogic extends FSingleBase {
  static override get instance(): WelfareLogic {
    return this.single();
  }

  /** One of its open activities has something to claim. */
  checkWelfarePositionRed(): boolean {
    return !!WelfareCfg.getWelfareCfg()?.some(
      ({ ActivityID }) => ActivityLogic.instance.getActivityBusinessID(ActivityID)?.hint,
    );
  }
}
