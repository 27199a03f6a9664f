import type { RoleSkillInfoSC, SkillDataSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { KnightSkillLogic } from './KnightSkillLogic';

const onSkill = (message: SkillDataSC): void => KnightSkillLogic.instance.updateSkill(message);

export const mknightSkillProto = {
  onRoleSkillInfoRes: (message: RoleSkillInfoSC): void => KnightSkillLogic.instance.setRoleSkillInfo(message),
  onSkillStudyResp: onSkill,
  onSkillUpMasteryResp: onSkill,
  onSkillUpLvResp: onSkill,
  onSkillBreakResp: onSkill,
  onSkillBreakDoneResp: onSkill,
};

mprotoUtil.bind(mknightSkillProto, {
  [PacketID.WS_MSG_KNIGHT_SKILL_LIST_INFO]: mknightSkillProto.onRoleSkillInfoRes,
  [PacketID.WS_MSG_KNIGHT_SKILL_STUDY]: mknightSkillProto.onSkillStudyResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_MASTERY]: mknightSkillProto.onSkillUpMasteryResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP]: mknightSkillProto.onSkillUpLvResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_BREAK]: mknightSkillProto.onSkillBreakResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_DONE]: mknightSkillProto.onSkillBreakDoneResp,
});
