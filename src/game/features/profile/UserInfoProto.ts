/*
 * Connects the profile's network messages to UserInfoLogic. The to… functions send a request under
 * a packet id, and the on… functions hand what arrives to the single UserInfoLogic instance, which
 * updates its state or raises events. Nothing is returned to a sender: an answer comes back later
 * through the table bound at the end. No state is kept here.
 */
import type {
  CdKeyReceiveSC,
  GetPersonalSC,
  LookPlayerFormationSC,
  LookPlayerInfoSC,
  LookPlayerRoleSC,
  PersonalItemsSC,
  PersonalSettingSC,
  PlayerTitleResetSC,
  PlayerTitleSC,
  PlayerTitleUpSC,
  UpdatePlayerTitleSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { UserInfoLogic } from './UserInfoLogic';

export const muserInfoProto = {
  // ---- other players ----

  toGetPlayerInfoReq: (playerId: string, serverId: number, fid: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_LOOK_PLAYER_INFO, { playerId, serverId, fid }),
  // Passed on as an event and not stored, so a screen has to be listening when the reply comes.
  onGetPlayerInfoResp: (reply: LookPlayerInfoSC): void => UserInfoLogic.instance.getUserInfo(reply),

  toLookFormationReq: (playerId: string, serverId: number, fid: number, subId = 0): void =>
    GameProxy.ask(PacketID.WS_MSG_LOOK_PLAYER_FORMATION, { playerId, serverId, fid, subId }),
  onLookFormationResp: (reply: LookPlayerFormationSC): void => UserInfoLogic.instance.onLookFormation(reply),

  toGetPlayerRoleInfoReq: (roleId: number, playerId: string, serverId: number): void =>
    GameProxy.ask(PacketID.WS_MSG_LOOK_ROLE_INFO, { roleId, playerId, serverId }),
  onGetPlayerRoleInfoResp: (reply: LookPlayerRoleSC): void => UserInfoLogic.instance.getUserRoleInfo(reply),

  // ---- titles and prestige ----

  toGetRoleTitleDataReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ROLE_TITLE_DATA),
  // Replaces all three lists of claimed rewards and raises no event. Before it has come,
  // updateExpRedStatus warns and reports no box to claim.
  onGetRoleTitleDataResp: (reply: PlayerTitleSC): void => UserInfoLogic.instance.setRoleTitleData(reply),

  /** Answered by the update of the title data. */
  toGetExpRewardsReq: (rewardList: number[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_GET_EXP_REWARDS, { rewardList }),
  // Carries only what is newly claimed, because the logic appends it to the lists. A message that
  // repeated the full list would leave duplicates there.
  onUpdateRoleTitleDataResp: (message: UpdatePlayerTitleSC): void =>
    UserInfoLogic.instance.updateRoleTitleData(message),

  toRoleTitleLevelUpReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ROLE_TITLE_LEVEL_UP),
  // The logic reads the old title before it writes the new one, since the change screen shows
  // both.
  onRoleTitleLevelUpResp: (reply: PlayerTitleUpSC): void => UserInfoLogic.instance.updateTitleLevel(reply),

  toRoleTitleResetReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ROLE_TITLE_RESET),
  // Sets the title to 0 and also hands the former camp to the change screen.
  onRoleTitleResetResp: (reply: PlayerTitleResetSC): void => UserInfoLogic.instance.titleReSet(reply),

  onMoralMinimizeTipsResp: (): void => UserInfoLogic.instance.moralMinimizeTips(),
  onMoralMinimizeAgainTipsResp: (): void => UserInfoLogic.instance.moralMinimizeAgainTips(),

  // ---- gift codes ----

  /** One code a line. */
  toGetCdKeyRewardReq: (cdKey: string): void => GameProxy.sendMessage(PacketID.WS_MSG_USER_INFO_CDKEY, { cdKey }),
  // One reply answers all the codes sent together. The logic works through its infos in order and
  // waits at each reward until that is closed.
  onGetCdKeyRewardResp: (reply: CdKeyReceiveSC): void => UserInfoLogic.instance.setCdKeyReward(reply),

  // ---- looks ----

  toGetPersonalItemReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_PERSONAL_ITEM),
  onGetPersonalItemResp: (reply: PersonalItemsSC): void => UserInfoLogic.instance.getPersonalItem(reply),

  toChangePersonalSettingReq: (type: number, id: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_PERSONAL_CHANGE_SETTING, { type, id }),
  onGetPersonalSettingResp: (reply: PersonalSettingSC): void => UserInfoLogic.instance.updatePersonalSetting(reply),

  // No request above asks for this; it comes when the player gains a look.
  onUpdatePersonalItemResp: (message: GetPersonalSC): void => UserInfoLogic.instance.updatePersonalItem(message),
};

// Runs once, when the module is first imported, so the import alone makes the handlers reachable.
// Most replies share the id of their request. The claim of prestige boxes is the exception: it
// goes out as WS_MSG_GET_EXP_REWARDS and is answered under WS_MSG_ROLE_TITLE_DATA_UPDATA.
mprotoUtil.bind(muserInfoProto, {
  [PacketID.WS_MSG_LOOK_PLAYER_INFO]: muserInfoProto.onGetPlayerInfoResp,
  [PacketID.WS_MSG_LOOK_PLAYER_FORMATION]: muserInfoProto.onLookFormationResp,
  [PacketID.WS_MSG_LOOK_ROLE_INFO]: muserInfoProto.onGetPlayerRoleInfoResp,
  [PacketID.WS_MSG_ROLE_TITLE_DATA]: muserInfoProto.onGetRoleTitleDataResp,
  [PacketID.WS_MSG_ROLE_TITLE_DATA_UPDATA]: muserInfoProto.onUpdateRoleTitleDataResp,
  [PacketID.WS_MSG_ROLE_TITLE_LEVEL_UP]: muserInfoProto.onRoleTitleLevelUpResp,
  [PacketID.WS_MSG_ROLE_TITLE_RESET]: muserInfoProto.onRoleTitleResetResp,
  [PacketID.WS_MSG_MORAL_MINIMIZE_TIP]: muserInfoProto.onMoralMinimizeTipsResp,
  [PacketID.WS_MSG_MORAL_MINIMIZE_AGAIN_TIP]: muserInfoProto.onMoralMinimizeAgainTipsResp,
  [PacketID.WS_MSG_USER_INFO_CDKEY]: muserInfoProto.onGetCdKeyRewardResp,
  [PacketID.WS_MSG_PERSONAL_ITEM]: muserInfoProto.onGetPersonalItemResp,
  [PacketID.WS_MSG_PERSONAL_CHANGE_SETTING]: muserInfoProto.onGetPersonalSettingResp,
  [PacketID.WS_MSG_PERSONAL_GET_ITEM]: muserInfoProto.onUpdatePersonalItemResp,
});
