/*
 * Passes the stage in the server's cross-server message on to CrossServerLogic; loading the module
 * binds the handler to its packet id.
 */
import type { NowCrossUnlockStageSC } from '../../gen/messages';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { CrossServerLogic } from './CrossServerLogic';

export const mcrossServerProto = {
  onCrossServerOpenRes: ({ stage }: NowCrossUnlockStageSC): void => CrossServerLogic.instance.updateCrossOpen(stage),
};

mprotoUtil.bind(mcrossServerProto, { [PacketID.WS_MSG_CROSSSERVER_OPEN]: mcrossServerProto.onCrossServerOpenRes });
