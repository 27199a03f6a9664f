import { fClass, JTimer } from '#src/framework';
import { mtaskConst } from '../TaskConst';
import { TaskLogic } from '../TaskLogic';
import { mtaskProto } from '../TaskProto';
import { TaskModelBase } from './TaskModelBase';

const { DAY, WEEK } = mtaskConst.TASK_TYPE;
const CLAIM_SECONDS = 0.3;

/** Any claim button claims all that is done, one task after another, also after the screen has closed. */
abstract class ClaimAllModel extends TaskModelBase {
  protected override onClickGetRew(): void {
    const due = () => TaskLogic.instance.getAllCanPickTasks(this.nTaskType);
    const ids = due();
    if (!ids.length) return;
    // A second press starts anew, so that no task is claimed twice.
    JTimer.stopScheduleByTarget(this);
    const claimNext = () => {
      const id = ids.shift()!;
      if (due().includes(id)) mtaskProto.getTaskRewReq(id);
    };
    JTimer.schedule(this, CLAIM_SECONDS, claimNext, ids.length);
  }
}

@fClass('TaskDayModel')
export class TaskDayModel extends ClaimAllModel {
  protected override readonly nTaskType = DAY;
}

@fClass('TaskWeekModel')
export class TaskWeekModel extends ClaimAllModel {
  protected override readonly nTaskType = WEEK;
}

/** The main line has no liveness, and claims one task at a time. */
@fClass('TaskTravelModel')
export class TaskTravelModel extends TaskModelBase {}
