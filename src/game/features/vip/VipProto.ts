/*
 * Connects the VIP packets with `VipLogic`. A request changes nothing on the client; the stored
 * level and gifts change when the server's message comes in, and `VipLogic` then tells the screens
 * by an event.
 */
import type { PlayerVipGiftSC, PlayerVipLevelSC, PlayerVipSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { VipLogic } from './VipLogic';

export const mvipProto = {
  toVipInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_VIP_INFO),
  toPlayerVipGiftReq: (level: number): void => GameProxy.sendMessage(PacketID.WS_MSG_VIP_BUY, { level }),

  onVipInfoResp: (message: PlayerVipSC): void => VipLogic.instance.setVipInfo(message),
  onPlayerVipLevelResp: (message: PlayerVipLevelSC): void => VipLogic.instance.updataVipLevel(message),
  onPlayerVipGiftResp: ({ giftInfo }: PlayerVipGiftSC): void => VipLogic.instance.updataVipGift(giftInfo),
};

// Runs on import, so this module must be loaded before the first VIP message arrives.
mprotoUtil.bind(mvipProto, {
  [PacketID.WS_MSG_VIP_INFO]: mvipProto.onVipInfoResp,
  [PacketID.WS_MSG_VIP_GRADE]: mvipProto.onPlayerVipLevelResp,
  [PacketID.WS_MSG_VIP_BUY]: mvipProto.onPlayerVipGiftResp,
});
