/*
 * Links the maze packets with `WorldMazeLogic`: requests are sent from here, and replies are
 * handed to the logic, which stores or passes them on. No request returns its answer. It comes
 * later through the handler that the table at the end binds to the packet's id, mostly the same id
 * under which the request went out. `WorldMazeLogic` imports this object too, so its instance is
 * looked up inside the functions and not while the modules load.
 */
import type * as msg from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WorldMazeLogic } from './WorldMazeLogic';

/** A line of the story event of a room's option. */
type Line = [mazeId: number, mazeRoomId: number, optionId: number, dlgId: number];
/**
 * Reads the first four places and ignores the rest, so longer argument lists can be passed whole.
 * All four are plain numbers: the compiler won't notice two that are swapped.
 */
const fieldsOf = ([mazeId, mazeRoomId, optionId, dlgId]: [...Line, ...unknown[]]) => ({
  mazeId,
  mazeRoomId,
  optionId,
  dlgId,
});

export const mworldMazeProto = {
  // Its reply drops the details of all entered mazes, so it isn't for use while the player is
  // inside one.
  mazeListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_LIST),
  mazeListRes: (reply: msg.MazeListInfoSC): void => WorldMazeLogic.instance.setMazeListInfo(reply),

  mazeFreeTreasureReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_FREE_TREASURE),
  mazeFreeTreasureRes: (reply: msg.MazeFreeExpeditionSC): void => WorldMazeLogic.instance.onSetTrasureFreeData(reply),

  useTreasureReq: (itemId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_USE_TREASURE, { itemId }),
  useTreauseRes: ({ singleMazeInfo }: msg.UseTreasureMapSC): void =>
    WorldMazeLogic.instance.useTreasureSucc(singleMazeInfo),

  // The reply has to arrive before a room is opened or an option played, as the logic refuses both
  // for a maze without detail.
  mazeDetailReq: (mazeId: number): void => GameProxy.ask(PacketID.WS_MSG_WORLD_MAZE_DETAIL, { mazeId }),
  mazeDetailRes: (reply: msg.SingleMazeInfoSC): void => WorldMazeLogic.instance.setMazeDetail(reply),

  mazeRandDifficultySelReq: (mazeId: number, difficult: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_RAND_DIFFICULTY, { mazeId, difficult }),
  mazeRandDifficultyRes: (reply: msg.RandomMazeChooseSC): void =>
    WorldMazeLogic.instance.onSetRandomMazeDifficulty(reply),
  // Has no request of its own here; it only hands layouts of random mazes to the logic.
  mazeRandCfgRes: (push: msg.RandomMazeCfgSC): void => WorldMazeLogic.instance.onSetRandomMazeCfg(push),

  mazeGridOpenReq: (mazeId: number, mazeRoomId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN, { mazeId, mazeRoomId }),
  mazeGridOpenRes: (reply: msg.MazeRoomStartSC): void => WorldMazeLogic.instance.mazeRoomStart(reply),

  // After the four ids come `option` at index 4 and `para` at 5: the arguments 202, 20201,
  // 2020101, 4000801, 1 and '' send option 1 with an empty `para`.
  mazeEventReq: (...step: [...Line, option: number, para: string]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_EVENT, { ...fieldsOf(step), option: step[4], para: step[5] }),
  mazeEventRes: (reply: msg.MazeAffairSC): void => WorldMazeLogic.instance.setMazeEventRet(reply),

  mazeShopReq: (...line: Line): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_SHOP, fieldsOf(line)),
  mazeShopResp: (reply: msg.MazeShopSC): void => WorldMazeLogic.instance.onSetShopInfo(reply),

  // Built like the event: `ShopID` at index 4 and the number of pieces at 5.
  mazeShopBuyReq: (...order: [...Line, ShopID: number, num: number]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_SHOP_BUY, { ...fieldsOf(order), ShopID: order[4], num: order[5] }),
  mazeShopBuyResp: (reply: msg.MazeShopBuySC): void => WorldMazeLogic.instance.onSetShopBuyInfo(reply),

  // The bag is requested under the packet of the room, whose reply also carries the progress.
  mazeBagReq: (mazeId: number): void => GameProxy.ask(PacketID.WS_MSG_WORLD_MAZE_ROOM, { mazeId }),
  mazeRoomBagRes({ mazeId, process, rewardList }: msg.MazeRoomBaseInfoSC): void {
    // Causes two events, the progress first and then the bag; listeners of the first still see the
    // old bag. Without a detail neither is sent.
    WorldMazeLogic.instance.setMazeProcess(mazeId, process);
    WorldMazeLogic.instance.setBagItemsByMazeId(mazeId, rewardList);
  },

  mazeResultReq: (mazeId: number): void => GameProxy.ask(PacketID.WS_MSG_WORLD_MAZE_RESULT, { mazeId }),
  mazeResultRes: (reply: msg.MazeSettleMentSC): void => WorldMazeLogic.instance.setMazeResult(reply),

  mazeBossBoxReq: (mazeId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX, { mazeId }),
  mazeBossBoxRes: (reply: msg.MazeBossBoxSC): void => WorldMazeLogic.instance.mazeBossBox(reply),

  mazeExitReq: (mazeId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_MAZE_EXIT, { mazeId }),
  mazeExitRes: ({ mazeId }: msg.MazeSignOutSC): void => WorldMazeLogic.instance.mazeExit(mazeId),
};

// Runs once, when this module is loaded. A new reply needs an entry here, since its name alone
// binds nothing. The functions are passed bare, so none of them may rely on `this`.
mprotoUtil.bind(mworldMazeProto, {
  [PacketID.WS_MSG_WORLD_MAZE_LIST]: mworldMazeProto.mazeListRes,
  [PacketID.WS_MSG_WORLD_MAZE_EVENT]: mworldMazeProto.mazeEventRes,
  [PacketID.WS_MSG_WORLD_MAZE_DETAIL]: mworldMazeProto.mazeDetailRes,
  [PacketID.WS_MSG_WORLD_MAZE_RESULT]: mworldMazeProto.mazeResultRes,
  [PacketID.WS_MSG_WORLD_MAZE_USE_TREASURE]: mworldMazeProto.useTreauseRes,
  [PacketID.WS_MSG_WORLD_MAZE_EXIT]: mworldMazeProto.mazeExitRes,
  [PacketID.WS_MSG_WORLD_MAZE_GRID_OPEN]: mworldMazeProto.mazeGridOpenRes,
  [PacketID.WS_MSG_WORLD_MAZE_ROOM]: mworldMazeProto.mazeRoomBagRes,
  [PacketID.WS_MSG_WORLD_MAZE_RAND_CFG]: mworldMazeProto.mazeRandCfgRes,
  [PacketID.WS_MSG_WORLD_MAZE_RAND_DIFFICULTY]: mworldMazeProto.mazeRandDifficultyRes,
  [PacketID.WS_MSG_WORLD_MAZE_BOSS_BOX]: mworldMazeProto.mazeBossBoxRes,
  [PacketID.WS_MSG_WORLD_MAZE_FREE_TREASURE]: mworldMazeProto.mazeFreeTreasureRes,
  [PacketID.WS_MSG_WORLD_MAZE_SHOP]: mworldMazeProto.mazeShopResp,
  [PacketID.WS_MSG_WORLD_MAZE_SHOP_BUY]: mworldMazeProto.mazeShopBuyResp,
});
