import type {
  HuaShanSwordFightSceneInfoSC,
  HuaShanSwordFightTaskAttendanceRewardSC,
  HuaShanSwordFightTaskInfoSC,
  HuaShanSwordFightTaskRewardSC,
} from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { SwordLogic } from './SwordLogic';

export const mswordProto = {
  onGetScenceInfoResp: (message: HuaShanSwordFightSceneInfoSC): void => SwordLogic.instance.setSwordScenceInfo(message),
  onGetTaskInfoResp: (message: HuaShanSwordFightTaskInfoSC): void => SwordLogic.instance.setSwordTaskInfo(message),
  onGetTaskRewResp: ({ task }: HuaShanSwordFightTaskRewardSC): void => SwordLogic.instance.updataSwordTaskInfo(task),
  onGetTaskAttEndRewResp: ({ taskType }: HuaShanSwordFightTaskAttendanceRewardSC): void =>
    SwordLogic.instance.setSwordTaskInfoData(taskType),
};

mprotoUtil.bind(mswordProto, {
  [PacketID.WS_MSG_SWORD_SCENCE_INFO]: mswordProto.onGetScenceInfoResp,
  [PacketID.WS_MSG_SWORD_TASK_INFO]: mswordProto.onGetTaskInfoResp,
  [PacketID.WS_MSG_SWORD_TASK_REWARD]: mswordProto.onGetTaskRewResp,
  [PacketID.WS_MSG_SWORD_TASK_ATTENDANCEREWARD]: mswordProto.onGetTaskAttEndRewResp,
});
