/*
 * Links the achievement code to the server. The request functions send a packet by its id and
 * return at once, and the `on...` functions hand each message to the AchievementLogic singleton,
 * which holds the data. No state is kept here, so a caller learns the outcome of a request only
 * through that logic. The bind call at the end runs when the module is loaded and ties packet ids
 * to handlers, so the module has to be imported before a reply can be routed.
 */
import type {
  AchieveGiftInfoSC,
  AchieveGiftUpdateSC,
  AchievesInfoSC,
  AchievesUpdateSC,
  PickAchieveCS,
  PickAchieveGiftCS,
  PickAchieveGiftSC,
  PickAchieveSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { AchievementLogic } from './AchievementLogic';

export const machievementProto = {
  getAchieveListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ACHIEVE_INFO),
  onGetAchieveListResp: (message: AchievesInfoSC): void => AchievementLogic.instance.initAllRewardData(message),
  onAchieveUpdateResp: (message: AchievesUpdateSC): void => AchievementLogic.instance.updateRewardData(message),
  getAchieveRewardReq: (request: PickAchieveCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN, request),
  onGetAchieveRewardResp: (reply: PickAchieveSC): void => AchievementLogic.instance.updateRewardDataGetStatus(reply),

  getAchieveGiftListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ACHIEVE_GIFT_INFO),
  onGetAchieveGiftListResp: (message: AchieveGiftInfoSC): void => AchievementLogic.instance.initAllGiftData(message),
  onGiftUpdateResp: (message: AchieveGiftUpdateSC): void => AchievementLogic.instance.updateGiftData(message),
  getAchieveGiftReq: (request: PickAchieveGiftCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_ACHIEVE_GET_GIFT, request),
  onGetAchieveGiftResp: (reply: PickAchieveGiftSC): void => AchievementLogic.instance.updateGiftDataGetStatus(reply),
};

// Four ids serve both a request above and its reply. The two UPDATE ids have a handler but no
// request here.
mprotoUtil.bind(machievementProto, {
  [PacketID.WS_MSG_ACHIEVE_INFO]: machievementProto.onGetAchieveListResp,
  [PacketID.WS_MSG_ACHIEVE_UPDATE]: machievementProto.onAchieveUpdateResp,
  [PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN]: machievementProto.onGetAchieveRewardResp,
  [PacketID.WS_MSG_ACHIEVE_GIFT_INFO]: machievementProto.onGetAchieveGiftListResp,
  [PacketID.WS_MSG_ACHIEVE_GIFT_UPDATE]: machievementProto.onGiftUpdateResp,
  [PacketID.WS_MSG_ACHIEVE_GET_GIFT]: machievementProto.onGetAchieveGiftResp,
});
