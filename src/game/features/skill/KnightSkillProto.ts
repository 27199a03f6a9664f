/*
 * Carries the skill messages between the client and the server. The `to…` methods send a request
 * through GameProxy, and the `on…` methods hand the reply to KnightSkillLogic, which keeps the
 * state that the skill checks read. A request returns nothing, so its outcome shows only once the
 * reply has been handled. Loading the module also runs the bind call at the end, which ties packet
 * ids to the reply handlers.
 */
import type * as M from '#src/gen/messages';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { KnightSkillLogic } from './KnightSkillLogic';
import type { SkillPlace } from './SkillConst';

/**
 * Looks the instance up at each call, so loading this module doesn't need KnightSkillLogic to be
 * ready.
 */
const logic = (): KnightSkillLogic => KnightSkillLogic.instance;

/** How a request names a skill. */
export const skillAddress = ({ roleUId, slotId, gridId }: SkillPlace): M.LvUpSkillCS => ({
  roleUId,
  treePos: slotId,
  gridId,
});

/**
 * Compares hero and skill only; slot, tree and grid play no part. Both must match, since two
 * heroes may have the same skill id.
 */
export const isAbout = (place: SkillPlace, reply: { roleUId: string; skill: M.SkillInfo }): boolean =>
  reply.roleUId === place.roleUId && reply.skill.skillId === place.skillId;

export const mknightSkillProto = {
  /** The list also comes with a hero's details. */
  toRoleSkillInfoReq: (roleUId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_LIST_INFO, { roleUId }),
  onRoleSkillInfoRes: (reply: M.RoleSkillInfoSC): void => logic().setRoleSkillInfo(reply),

  // Has no request beside it in this object: the message arrives without being asked for here.
  onGotSkillTreeResp: (reply: M.GotSkillTreeSC): void => logic().setGotSkillTree(reply),

  toUnlockTreeGridReq: (body: M.UnlockGrideCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_UNLOCK_TREE_GRID, body),
  onUnlockTreeGridResp: (reply: M.UnlockGrideSC): void => logic().setUnlockTreeGrid(reply),

  toSkillStudyReq: (body: M.StudySkillCS): void => GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_STUDY, body),
  onSkillStudyResp: (reply: M.SkillDataSC): void => logic().setStudyInfo(reply),

  toUseTreeSkillReq: (body: M.UseTreeSkillCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_USE_TREE_SKILL, body),
  onUseTreeSkillResp: (reply: M.UseTreeSkillSC): void => logic().setUseTreeSkill(reply),

  toSkillUpMasteryReq: (body: M.MasterySkillCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_MASTERY, body),
  onSkillUpMasteryResp: (reply: M.SkillDataSC): void => logic().setSkillUpMastery(reply),

  toSkillUpLvReq: (body: M.LvUpSkillCS): void => GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP, body),
  onSkillUpLvResp: (reply: M.SkillDataSC): void => logic().setSkillUpLv(reply),

  toSkillBreakReq: (body: M.BreakSkillCS): void => GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_BREAK, body),
  // Shares setSkillBreak with the break-done reply below, so a change to that setter affects both
  // the start and the completion of a break.
  onSkillBreakResp: (reply: M.SkillDataSC): void => logic().setSkillBreak(reply),

  toUseItemReduceBreakCdReq: (body: M.DecBreakTimeCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_USER_ITEM, body),
  // Goes to setSkillBreakCd and not to setSkillBreak, which keeps a shortened wait apart from a
  // break that starts or ends.
  onUseItemReduceBreakCdResp: (reply: M.SkillDataSC): void => logic().setSkillBreakCd(reply),

  toSkillBreakDoneReq: (body: M.CompleteBreakCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_BREAK_DONE, body),
  onSkillBreakDoneResp: (reply: M.SkillDataSC): void => logic().setSkillBreak(reply),

  toBreakFightReq: (body: M.BreakSkillFightCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_SKILL_BREAK_FIGHT, body),
  onBreakFightResp(reply: M.BreakSkillFightSC): void {
    // The skill state takes the reply first, so it is already updated when BattleLogic receives
    // the fight result.
    logic().setSkillBreakFight(reply);
    BattleLogic.instance.setFightInfo(reply.fightResult);
  },
};

// A request and its reply share one packet id, so the ids used for sending above appear here again
// as keys. The handlers are passed as bare function references and must not rely on `this`. A new
// reply needs an entry here as well as a handler, or this table won't route it.
mprotoUtil.bind(mknightSkillProto, {
  [PacketID.WS_MSG_KNIGHT_SKILL_LIST_INFO]: mknightSkillProto.onRoleSkillInfoRes,
  [PacketID.WS_MSG_KNIGHT_SKILL_GOT_TREE]: mknightSkillProto.onGotSkillTreeResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_UNLOCK_TREE_GRID]: mknightSkillProto.onUnlockTreeGridResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_STUDY]: mknightSkillProto.onSkillStudyResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_USE_TREE_SKILL]: mknightSkillProto.onUseTreeSkillResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_MASTERY]: mknightSkillProto.onSkillUpMasteryResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_LEVEL_UP]: mknightSkillProto.onSkillUpLvResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_BREAK]: mknightSkillProto.onSkillBreakResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_USER_ITEM]: mknightSkillProto.onUseItemReduceBreakCdResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_DONE]: mknightSkillProto.onSkillBreakDoneResp,
  [PacketID.WS_MSG_KNIGHT_SKILL_BREAK_FIGHT]: mknightSkillProto.onBreakFightResp,
});
