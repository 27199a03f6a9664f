import type {
  PickTaskRewardSC,
  TaskCompletionTipsSC,
  TaskInfoSC,
  TaskLivenessSC,
  TaskUpdateSC,
} from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { TaskLogic } from './TaskLogic';

export const mtaskProto = {
  onTaskInfoRes: (message: TaskInfoSC): void => TaskLogic.instance.setTaskInfo(message),
  onTaskUpdate: ({ taskData }: TaskUpdateSC): void => TaskLogic.instance.updateTask(taskData),
  onGetTaskRewRes: (message: PickTaskRewardSC): void => TaskLogic.instance.onGetTaskRew(message),
  onGetTaskLivenessRes: (message: TaskLivenessSC): void => TaskLogic.instance.updateLiveness(message),
  onTaskTipsRes: (message: TaskCompletionTipsSC): void => TaskLogic.instance.onTaskTips(message),
};

mprotoUtil.bind(mtaskProto, {
  [PacketID.WS_MSG_TASK_INFO]: mtaskProto.onTaskInfoRes,
  [PacketID.WS_MSG_TASK_UPDATE]: mtaskProto.onTaskUpdate,
  [PacketID.WS_MSG_TASK_GET_REWARD]: mtaskProto.onGetTaskRewRes,
  [PacketID.WS_MSG_TASK_LIVENESS]: mtaskProto.onGetTaskLivenessRes,
  [PacketID.WS_MSG_TASK_TIPS]: mtaskProto.onTaskTipsRes,
});
