/*
 * Links the task packets to `TaskLogic`: the `Req` members send a request and give nothing back,
 * and the answer handlers pass the message on. No task state changes here when a request goes out,
 * so a claimed reward shows after the answer has come.
 */
import type {
  PickTaskRewardSC,
  TaskCompletionTipsSC,
  TaskInfoSC,
  TaskLivenessSC,
  TaskUpdateSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { TaskLogic } from './TaskLogic';

export const mtaskProto = {
  getTaskInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TASK_INFO),
  onTaskInfoRes: (message: TaskInfoSC): void => TaskLogic.instance.setTaskInfo(message),
  onTaskUpdate: ({ taskData }: TaskUpdateSC): void => TaskLogic.instance.updateTask(taskData),

  getTaskRewReq: (taskId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_TASK_GET_REWARD, { taskId }),
  onGetTaskRewRes: (message: PickTaskRewardSC): void => TaskLogic.instance.onGetTaskRew(message),

  /** Claims every box of the day, or of the week, that is reached. */
  getTaskLivenessRewReq: (type: number): void => GameProxy.sendMessage(PacketID.WS_MSG_TASK_LIVENESS, { type }),
  onGetTaskLivenessRes: (message: TaskLivenessSC): void => TaskLogic.instance.updateLiveness(message),

  onTaskTipsRes: (message: TaskCompletionTipsSC): void => TaskLogic.instance.onTaskTips(message),
};

// Three packet ids serve for both the request and its answer. Updates and finished-task tips have
// no request here and arrive when the server sends them.
mprotoUtil.bind(mtaskProto, {
  [PacketID.WS_MSG_TASK_INFO]: mtaskProto.onTaskInfoRes,
  [PacketID.WS_MSG_TASK_UPDATE]: mtaskProto.onTaskUpdate,
  [PacketID.WS_MSG_TASK_GET_REWARD]: mtaskProto.onGetTaskRewRes,
  [PacketID.WS_MSG_TASK_LIVENESS]: mtaskProto.onGetTaskLivenessRes,
  [PacketID.WS_MSG_TASK_TIPS]: mtaskProto.onTaskTipsRes,
});
