import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';

export const gmProto = {
  /** No reply comes. Parameters past the fifth are dropped. */
  GMReq(cmd: string, ...[para1, para2, para3, para4, para5]: (string | undefined)[]): void {
    GameProxy.sendMessage(PacketID.WS_MSG_GM, { cmd, para1, para2, para3, para4, para5 });
  },
};
