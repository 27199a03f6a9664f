import { GameProxy } from '../session/GameProxy';
import { PacketID } from '../session/PacketID';

export const mactivityProto = {
  /** The reply replaces the whole list. */
  activityListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_ACTIVITY_LIST),
};
