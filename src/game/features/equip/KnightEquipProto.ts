import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { ConsumeInfo, EvolEquipSC } from '#src/gen/messages';
import { KnightEquipLogic } from './KnightEquipLogic';

export const mknightEquipProto = {
  /** `roleUId` is empty for a piece in the bag. */
  EvolEquipReq: (roleUId: string, equipUId: string, consume: ConsumeInfo[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_EVOL_EQU, { roleUId, equipUId, consume }),
  EvolEquipRes: (reply: EvolEquipSC): void => KnightEquipLogic.instance.onEvolEquip(reply),
};

mprotoUtil.bind(mknightEquipProto, { [PacketID.WS_MSG_EQUIP_EVOL_EQU]: mknightEquipProto.EvolEquipRes });
