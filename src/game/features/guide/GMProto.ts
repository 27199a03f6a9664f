import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';

export const gmProto = {
  GMReq: (cmd: string, para1?: string, para2?: string, para3?: string, para4?: string, para5?: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_GM, { cmd, para1, para2, para3, para4, para5 }),
};
