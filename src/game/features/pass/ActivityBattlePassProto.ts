/*
 * Hands the server's full list of battle pass tracks to ActivityBattlePassLogic; the handler is
 * bound to its packet when this module loads.
 */
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { WarOrderAllSC } from '#src/gen/messages';
import { ActivityBattlePassLogic } from './ActivityBattlePassLogic';

export const mbattlePassProto = {
  warOrderAllRes: ({ warOrderList }: WarOrderAllSC): void =>
    ActivityBattlePassLogic.instance.setBattlePassAll(warOrderList),
};

mprotoUtil.bind(mbattlePassProto, { [PacketID.WS_MSG_ACTIVITY_WARORDER_ALL]: mbattlePassProto.warOrderAllRes });
