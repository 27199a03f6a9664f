import type { JewelleryDrawInfoSC, JewelleryDrawSC, JewelleryInfo, JewelleryInfoSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { TreasureEquipLogic } from './TreasureEquipLogic';

const onGrown = ({ info }: { info: JewelleryInfo }): void => TreasureEquipLogic.instance.onUpdateTreasure(info);

export const mtreasureEquipProto = {
  allTreasureDetailReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DETAIL),

  allTreasureDetailRes: ({ actInfos }: JewelleryInfoSC): void =>
    TreasureEquipLogic.instance.onUpdateTreasureData(actInfos),
  activateTreasureRes: onGrown,
  upgradeLevelRes: onGrown,
  upgradeStarRes: onGrown,
  treasureAwakeRes: onGrown,
  drawRes: ({ drawType, total }: JewelleryDrawSC): void => TreasureEquipLogic.instance.setDrawTotal(drawType, total),
  treasureDrawInfoResp: ({ drawType, total }: JewelleryDrawInfoSC): void =>
    TreasureEquipLogic.instance.setDrawTotal(drawType, total),
};

mprotoUtil.bind(mtreasureEquipProto, {
  [PacketID.WS_MSG_TREASURE_DETAIL]: mtreasureEquipProto.allTreasureDetailRes,
  [PacketID.WS_MSG_TREASURE_ACTIVATE]: mtreasureEquipProto.activateTreasureRes,
  [PacketID.WS_MSG_TREASURE_UP_LEVEL]: mtreasureEquipProto.upgradeLevelRes,
  [PacketID.WS_MSG_TREASURE_UP_STAR]: mtreasureEquipProto.upgradeStarRes,
  [PacketID.WS_MSG_TREASURE_AWAKE]: mtreasureEquipProto.treasureAwakeRes,
  [PacketID.WS_MSG_TREASURE_DRAW]: mtreasureEquipProto.drawRes,
  [PacketID.WS_MSG_TREASURE_DRAW_INFO]: mtreasureEquipProto.treasureDrawInfoResp,
});
