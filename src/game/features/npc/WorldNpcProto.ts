import type { ActiveNPCOptionSC, ActiveNPCUpdateSC, AllRndNPCSC, NPCDataSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WorldLogic } from '#src/game/features/world/WorldLogic';

export const mworldNpcProto = {
  npcPay: (optId: number, npcId: number, ShopID: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_PAY, { npcId, optId, ShopID, num }),

  onGetNpcInfoResp: (message: NPCDataSC): void => WorldLogic.instance.initNpcData(message),
  onFetNpcMapInfo: (reply: AllRndNPCSC): void => WorldLogic.instance.initNpcListInfo(reply),
  onGetNpcRedDot: (reply: ActiveNPCOptionSC): void => WorldLogic.instance.initNPCRedDotInfo(reply),
  onUpdateNpcRedDot: (message: ActiveNPCUpdateSC): void => WorldLogic.instance.updateNPCRedDotInfo(message),
};

mprotoUtil.bind(mworldNpcProto, {
  [PacketID.WS_MSG_WORLD_NPC_INFO]: mworldNpcProto.onGetNpcInfoResp,
  [PacketID.WS_MSG_WORLD_NPC_LIST]: mworldNpcProto.onFetNpcMapInfo,
  [PacketID.WS_MSG_WORLD_NPC_RED_DOT]: mworldNpcProto.onGetNpcRedDot,
  [PacketID.WS_MSG_WORLD_NPC_UPDATE_RED_DOT]: mworldNpcProto.onUpdateNpcRedDot,
});
