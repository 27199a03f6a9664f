/*
 * Sends the hero requests and spreads the server's messages over the stores for skills, equipment,
 * heroes and line-ups. Handlers that receive full hero data fill those stores first and call
 * `KnightDetailLogic` afterwards, so that whatever it triggers finds the new values. Replies are
 * matched to handlers by packet id in the table at the end; the request functions themselves
 * return nothing.
 */
import type * as M from '#src/gen/messages';
import { KnightEquipLogic } from '#src/game/features/equip/KnightEquipLogic';
import { KnightSkillLogic } from '#src/game/features/skill/KnightSkillLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { muser } from '#src/game/player/UserData';
import { KnightDetailLogic } from './KnightDetailLogic';
import { mknightEvent } from './KnightEvent';
import { KnightFormationLogic } from './KnightFormationLogic';

/**
 * Looked up at each call, so that loading this module does not yet need the instance.
 */
const logic = () => KnightDetailLogic.instance;

/** A part that is absent leaves its store as it is. */
function setKnightSingleInfo({ skillInfo, equipInfo, roleInfo }: M.SingleRoleInfoSC): void {
  if (skillInfo) KnightSkillLogic.instance.setRoleSkillInfo(skillInfo);
  if (equipInfo) KnightEquipLogic.instance.setRoleEquipInfo(equipInfo);
  if (roleInfo) muser.myData.doUpdateRoleInfo(roleInfo);
}

/** Before a hero changes, an old copy is kept: success screens compare the two. */
export const mknightProto = {
  /** Skills and equipment, of one hero or of several. */
  kinghtDetailReq: (roleUIds: string | string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_DETIAL_INFO, { roleUIdList: [roleUIds].flat() }),
  // Takes two shapes of reply: one with a `roleInfoList` of several heroes, or a single hero's
  // data, which is wrapped in an array to go through the same loop.
  kinghtDetailRes(reply: M.RoleDetailInfoSC | M.SingleRoleInfoSC): void {
    for (const hero of 'roleInfoList' in reply ? reply.roleInfoList : [reply]) {
      setKnightSingleInfo(hero);
      // Called per hero and only after his data is stored, so a reply with three heroes leads to
      // three calls.
      logic().onGetKnightDetail(hero);
    }
  },

  optKnightInfoReq: (opt: number, type: number, roleUId: string, consumeItems?: M.ConsumeItem[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_OPT_KNIGHT_INFO, { opt, roleUId, type, consumeItems }),
  optKnightInfoRes(reply: M.OptKnightInfoSC): void {
    // Has to come before the update, or the copy would already hold the new values.
    muser.myData.doCopyOldRoleInfo(reply.roleInfo.roleUId);
    logic().optKnightInfoUpdate(reply);
  },

  biographyRes(push: M.BiographySC): void {
    // Same order as in `optKnightInfoRes`: copy first, then change.
    muser.myData.doCopyOldRoleInfo(push.roleUId);
    logic().updateBiography(push);
  },
  biographyListRes: (push: M.KnightAttrListSC): void => logic().setKnightAttrList(push),

  firstRoleRewardReq: (roleUId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_FIRS_BIOGRAPHY_REWARD, { roleUId }),
  firstRoleRewardRes: (reply: M.FirstRoleRewardSC): void => logic().setKnightHBRewGeted(reply),

  // The copy is taken when the request is sent, not when the reply comes, and `knightResetRes`
  // takes none. A reset therefore has to be requested through this function for the comparison to
  // have its old side.
  knightResetReq(roleUId: string, type: number): void {
    muser.myData.doCopyOldRoleInfo(roleUId);
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_RESET, { roleUId, type });
  },
  knightResetRes(reply: M.ResetKnightSC): void {
    // The stores come first, so that the attribute update and the reset notice after it work on
    // the hero as he is now. A reply without `roleAllInfo` goes straight to those two.
    if (reply.roleAllInfo) setKnightSingleInfo(reply.roleAllInfo);
    logic().updateAttrInfo(reply);
    logic().setKnightReset(reply);
  },

  formationListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_FORMATION_LIST),
  formationListRes: ({ preFmtList }: M.PreFormationSC): void =>
    KnightFormationLogic.instance.setFormationList(preFmtList),
  setFormationReq(preset: M.Formation): void {
    // Stored and noted as a pending save before the message leaves, so the answer finds the note
    // that `setFormationInfo` checks.
    KnightFormationLogic.instance.saveFormation(preset);
    GameProxy.sendMessage(PacketID.WS_MSG_SET_FORMATION, preset);
  },
  // Does not always overwrite the preset: `KnightFormationLogic` decides whether this answer still
  // counts.
  setFormationRes: ({ fmt }: M.SetPreFormationSC): void => KnightFormationLogic.instance.setFormationInfo(fmt),

  toKnightPowerPassRoleList: (): void => GameProxy.sendMessage(PacketID.WS_MSG_POWER_PASS_ROLE_LIST),
  onKnightPowerPassRoleListRes: ({ roleUIdList }: M.SendLinkEldersSC): void =>
    logic().setKnightPowerPassList(roleUIdList),
  /** The outcome arrives at `optKnightInfoRes`. */
  toKnightPowerPassToRole: (roleUId: string, type: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_POWER_PASS_TO_ROLE, { roleUId, type }),

  toKnightMaxLevelPreviewReq: (cfgId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_MAX_LV_PREVIEW, { cfgId }),
  onKnightMaxLevelPreviewResp(reply: M.RoleMaxLvPropertViewSC): void {
    // The event below carries no data, so the preview must be in the logic before listeners are
    // called.
    logic().setKnightMaxLevelPreviewInfo(reply);
    logic().dispatchEventWith(mknightEvent.KNIGHT_EVENT.KNIGHT_MAX_LEVEL_PREVIEW);
  },

  GetRoleShowsRes: (push: M.GetRoleShowSC): void => logic().RoleShowsInfo(push),
  onKnightInfoUpdateRes: (push: M.SendRoleInfoAttrSC): void => logic().setKnightInfoArrayUpdate(push),
  onPushCleanAllLocalKnightDetail: (): void => logic().setShouldCleanAllDetail(true),
};

// A handler is reached only through its entry here; a new reply needs both the function and a line
// in this table. It runs when the module is loaded.
mprotoUtil.bind(mknightProto, {
  [PacketID.WS_MSG_KNIGHT_DETIAL_INFO]: mknightProto.kinghtDetailRes,
  [PacketID.WS_MSG_OPT_KNIGHT_INFO]: mknightProto.optKnightInfoRes,
  [PacketID.WS_MSG_KNIGHT_BIOGRAPHY]: mknightProto.biographyRes,
  [PacketID.WS_MSG_FIRS_BIOGRAPHY_REWARD]: mknightProto.firstRoleRewardRes,
  [PacketID.WS_MSG_KNIGHT_BIOGRAPHY_LIST]: mknightProto.biographyListRes,
  [PacketID.WS_MSG_KNIGHT_RESET]: mknightProto.knightResetRes,
  [PacketID.WS_MSG_KNIGHT_SHOW]: mknightProto.GetRoleShowsRes,
  [PacketID.WS_MSG_FORMATION_LIST]: mknightProto.formationListRes,
  [PacketID.WS_MSG_SET_FORMATION]: mknightProto.setFormationRes,
  [PacketID.WS_MSG_POWER_PASS_ROLE_LIST]: mknightProto.onKnightPowerPassRoleListRes,
  [PacketID.WS_MSG_KNIGHT_INFO_UPDATE]: mknightProto.onKnightInfoUpdateRes,
  [PacketID.WS_MSG_KNIGHT_RESET_ALL_LOCAL]: mknightProto.onPushCleanAllLocalKnightDetail,
  [PacketID.WS_MSG_KNIGHT_MAX_LV_PREVIEW]: mknightProto.onKnightMaxLevelPreviewResp,
});
