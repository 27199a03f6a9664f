import type { NowCrossUnlockStageSC } from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { CrossServerLogic } from './CrossServerLogic';

export const mcrossServerProto = {
  onCrossServerOpenRes: ({ stage }: NowCrossUnlockStageSC): void => CrossServerLogic.instance.updateCrossOpen(stage),
};

mprotoUtil.bind(mcrossServerProto, { [PacketID.WS_MSG_CROSSSERVER_OPEN]: mcrossServerProto.onCrossServerOpenRes });
