import type { MazeFreeExpeditionSC, MazeListInfoSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WorldMazeLogic } from './WorldMazeLogic';

export const mworldMazeProto = {
  mazeListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_LIST),

  mazeListRes: ({ mazeDefList }: MazeListInfoSC): void => WorldMazeLogic.instance.setMazeListInfo(mazeDefList),
  mazeFreeTreasureRes: ({ infos }: MazeFreeExpeditionSC): void => WorldMazeLogic.instance.onSetTrasureFreeData(infos),
};

mprotoUtil.bind(mworldMazeProto, {
  [PacketID.WS_MSG_WORLD_MAZE_LIST]: mworldMazeProto.mazeListRes,
  [PacketID.WS_MSG_WORLD_MAZE_FREE_TREASURE]: mworldMazeProto.mazeFreeTreasureRes,
});
