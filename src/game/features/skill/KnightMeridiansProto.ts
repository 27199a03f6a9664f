/*
 * Carries messages about a hero's meridians between the client and the server. The request
 * functions send a packet id with its fields through GameProxy, and return nothing. The answers
 * come back apart from the requests: the table at the end ties packet ids to the functions that
 * hand a reply to KnightMeridiansLogic. No state is kept here, so whoever sends a request sees its
 * outcome through that logic.
 */
import type * as M from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { KnightMeridiansLogic } from './KnightMeridiansLogic';

/**
 * Fetched at the time of a call, so loading this module does not yet ask for the instance.
 */
const logic = (): KnightMeridiansLogic => KnightMeridiansLogic.instance;

export const mknightMeridiansProto = {
  getMeridiansInfoReq: (roleUId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_INFO, { roleUId }),
  getMeridiansInfoRes: (reply: M.MeridiansSC): void => logic().setRoleMeridiansInfo(reply),

  meridiansOptReq: (roleUId: string, opt: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_PRACTICE, { roleUId, opt }),
  meridiansOptRes: (reply: M.PracticeSC): void => logic().setRoleMeridiansOpt(reply),

  acupointActiveOrSurmountReq: (roleUId: string, meridiansId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_ACUPOINT_ACTIVE, { roleUId, meridiansId }),
  acupointActiveOrSurmountRes: (reply: M.ActiveAcupointSC): void => logic().setRoleAcupointActiveOrSurmount(reply),

  meridiansReverseReq: (roleUId: string, meridiansId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_REVERSE, { roleUId, meridiansId }),
  meridiansReverseRes: (reply: M.RebuildMridiansSC): void => logic().setRoleReverseMeridians(reply),

  // Has no request beside it here; it is reached through its packet id alone.
  meridiansNewRes: (reply: M.NewMeridiansSC): void => logic().setRoleNewMeridians(reply),

  meridiansUseMedicineReq: (roleUId: string, itemId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_MEDICINE_MAXVP, { roleUId, itemId }),
  // Answers meridiansUseMedicineReq: the names differ, but both go by
  // WS_MSG_MERIDIANS_MEDICINE_MAXVP.
  merigiansGetMaxvpRes: (reply: M.UseMedicineSC): void => logic().setRoleUseMedicine(reply),

  selMeridiansDirReq: (roleUId: string, meridiansId: number, dir: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_SET_DIR, { roleUId, meridiansId, dir }),
  selMeridiansDirRes: (reply: M.SelMeridianDirSC): void => logic().setRoleMeridiansDir(reply),

  getPracticeRolesReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_MERIDIANS_PRACTICE_ROLE),
  // Passes on the practiceStatus of the reply, not the whole reply as its neighbours do.
  setPracticeRolesRes: (reply: M.PracticeRolesSC): void => logic().setPracticeRoles(reply.practiceStatus),

  addNewMeridiansSkillRes: (reply: M.NewMeridiansSkillSC): void => logic().addNewMeridiansSkill(reply),
};

// Comes after the object, because it reads the finished functions from it. They are handed over as
// bare references, which works since they are arrow functions and use no `this`. A new answer
// needs an entry here as well as a function above.
mprotoUtil.bind(mknightMeridiansProto, {
  [PacketID.WS_MSG_MERIDIANS_INFO]: mknightMeridiansProto.getMeridiansInfoRes,
  [PacketID.WS_MSG_MERIDIANS_PRACTICE]: mknightMeridiansProto.meridiansOptRes,
  [PacketID.WS_MSG_MERIDIANS_ACUPOINT_ACTIVE]: mknightMeridiansProto.acupointActiveOrSurmountRes,
  [PacketID.WS_MSG_MERIDIANS_REVERSE]: mknightMeridiansProto.meridiansReverseRes,
  [PacketID.WS_MSG_MERIDIANS_NEW]: mknightMeridiansProto.meridiansNewRes,
  [PacketID.WS_MSG_MERIDIANS_MEDICINE_MAXVP]: mknightMeridiansProto.merigiansGetMaxvpRes,
  [PacketID.WS_MSG_MERIDIANS_SET_DIR]: mknightMeridiansProto.selMeridiansDirRes,
  [PacketID.WS_MSG_MERIDIANS_PRACTICE_ROLE]: mknightMeridiansProto.setPracticeRolesRes,
  [PacketID.WS_MSG_MERIDIANS_NEW_SKILL]: mknightMeridiansProto.addNewMeridiansSkillRes,
});
