import type {
  AchieveGiftInfoSC,
  AchieveGiftUpdateSC,
  AchievesInfoSC,
  AchievesUpdateSC,
  PickAchieveGiftSC,
  PickAchieveSC,
} from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { AchievementLogic } from './AchievementLogic';

export const machievementProto = {
  onGetAchieveListResp: (message: AchievesInfoSC): void => AchievementLogic.instance.initAllRewardData(message),
  onAchieveUpdateResp: (message: AchievesUpdateSC): void => AchievementLogic.instance.updateRewardData(message),
  onGetAchieveRewardResp: ({ achieveId }: PickAchieveSC): void =>
    AchievementLogic.instance.updateRewardDataGetStatus(achieveId),
  onGetAchieveGiftListResp: (message: AchieveGiftInfoSC): void => AchievementLogic.instance.initAllGiftData(message),
  onGiftUpdateResp: (message: AchieveGiftUpdateSC): void => AchievementLogic.instance.updateGiftData(message),
  onGetAchieveGiftResp: ({ giftId }: PickAchieveGiftSC): void =>
    AchievementLogic.instance.updateGiftDataGetStatus(giftId),
};

mprotoUtil.bind(machievementProto, {
  [PacketID.WS_MSG_ACHIEVE_INFO]: machievementProto.onGetAchieveListResp,
  [PacketID.WS_MSG_ACHIEVE_UPDATE]: machievementProto.onAchieveUpdateResp,
  [PacketID.WS_MSG_ACHIEVE_GET_ACHIVEN]: machievementProto.onGetAchieveRewardResp,
  [PacketID.WS_MSG_ACHIEVE_GIFT_INFO]: machievementProto.onGetAchieveGiftListResp,
  [PacketID.WS_MSG_ACHIEVE_GIFT_UPDATE]: machievementProto.onGiftUpdateResp,
  [PacketID.WS_MSG_ACHIEVE_GET_GIFT]: machievementProto.onGetAchieveGiftResp,
});
