/*
 * Asks the server for the maze list and hands the content of two answers on to WorldMazeLogic. The
 * request carries no fields.
 */
import type { MazeFreeExpeditionSC, MazeListInfoSC } from '../../gen/messages';
import { GameProxy } from '../session/GameProxy';
import { PacketID } from '../session/PacketID';
import { mprotoUtil } from '../session/ProtoUtil';
import { WorldMazeLogic } from './WorldMazeLogic';

export const mworldMazeProto = {
  mazeListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_LIST),

  mazeListRes: ({ mazeDefList }: MazeListInfoSC): void => WorldMazeLogic.instance.setMazeListInfo(mazeDefList),
  mazeFreeTreasureRes: ({ infos }: MazeFreeExpeditionSC): void => WorldMazeLogic.instance.onSetTrasureFreeData(infos),
};

// Runs as a side effect of importing this module; without the import neither packet has its
// handler from here.
mprotoUtil.bind(mworldMazeProto, {
  [PacketID.WS_MSG_WORLD_MAZE_LIST]: mworldMazeProto.mazeListRes,
  [PacketID.WS_MSG_WORLD_MAZE_FREE_TREASURE]: mworldMazeProto.mazeFreeTreasureRes,
});
