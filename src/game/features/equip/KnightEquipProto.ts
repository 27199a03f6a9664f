/*
 * Connects the server's equipment messages with `KnightEquipLogic`. The request functions only
 * send and change nothing locally; the state changes when the reply arrives and its handler passes
 * it on to the logic. The binding at the end assigns a handler to each packet id, and a request
 * shares its id with its reply.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type * as M from '#src/gen/messages';
import { KnightEquipLogic } from './KnightEquipLogic';

export const mknightEquipProto = {
  equipInfoReq: (roleUId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_INFO, { roleUId }),
  equipInfoRes: (reply: M.EquipInfoSC): void => KnightEquipLogic.instance.setRoleEquipInfo(reply),

  putOnEquipReq: (roleUId: string, equipUIds: string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_PUTON, { roleUId, equipUIds }),
  // The logic's instance is looked up when a message arrives, not when this object is built. The
  // same holds for the other handlers.
  putOnEquipRes: (reply: M.PutOnEquipSC): void => KnightEquipLogic.instance.putOnEquip(reply),

  /** `isAll` is one of `TAKE_OFF_TYPE`. */
  takeOffEquipReq: (roleUId: string, equipUId: string, isAll: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_TACK_OFF, { roleUId, equipUId, isAll }),
  takeOffEquipRes: (reply: M.TackOffEquipSC): void => KnightEquipLogic.instance.takeOffEquip(reply),

  strengthEquipReq: (roleUId: string, equipUId: string, consumes: M.ConsumeInfo[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_STRENGTH, { roleUId, equipUId, consumes }),
  strengthEquipRes: (reply: M.StrengthEquipSC): void => KnightEquipLogic.instance.onEquipStrength(reply),

  upStarEquipReq: (roleUId: string, equipUId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_UP_STAR, { roleUId, equipUId }),
  upStarEquipRes: (reply: M.UpStarEquipSC): void => KnightEquipLogic.instance.onEquipUpStar(reply),

  // Has no request beside it: the resonance levels are only ever received here.
  resonateUpdateRes: (push: M.ResonateUpdateSC): void => KnightEquipLogic.instance.onEquipResonate(push),

  /** `roleUId` is empty for a piece in the bag. */
  EvolEquipReq: (roleUId: string, equipUId: string, consume: M.ConsumeInfo[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_EQUIP_EVOL_EQU, { roleUId, equipUId, consume }),
  // Serves worn pieces and those in the bag alike; the logic tells them apart by whether the
  // hero's record holds the piece.
  EvolEquipRes: (reply: M.EvolEquipSC): void => KnightEquipLogic.instance.onEvolEquip(reply),
};

// Runs as the module loads, so the module has to be imported before replies can reach these
// handlers.
mprotoUtil.bind(mknightEquipProto, {
  [PacketID.WS_MSG_EQUIP_INFO]: mknightEquipProto.equipInfoRes,
  [PacketID.WS_MSG_EQUIP_PUTON]: mknightEquipProto.putOnEquipRes,
  [PacketID.WS_MSG_EQUIP_TACK_OFF]: mknightEquipProto.takeOffEquipRes,
  [PacketID.WS_MSG_EQUIP_STRENGTH]: mknightEquipProto.strengthEquipRes,
  [PacketID.WS_MSG_EQUIP_UP_STAR]: mknightEquipProto.upStarEquipRes,
  [PacketID.WS_MSG_EQUIP_RESONATE]: mknightEquipProto.resonateUpdateRes,
  [PacketID.WS_MSG_EQUIP_EVOL_EQU]: mknightEquipProto.EvolEquipRes,
});
