import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID as P } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';

/** What they tell counts by the day or changes with it. It is only stored and shown, so it may come at any time. */
const DAILY = [
  P.WS_MSG_TASK_INFO,
  P.WS_MSG_GET_HANGUP_INFO,
  P.WS_MSG_STOP_INFO,
  P.WS_MSG_AUCTION_INFO,
  P.WS_MSG_GET_MAIL_LIST,
  P.WS_MSG_RECRUIT_WISH_ROLE,
  P.WS_MSG_CONTINUOU_RECHARGE,
  P.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO,
  P.WS_MSG_ACTIVITY_WARORDER_ALL,
  P.WS_MSG_TOWER_ALL_INFO,
  P.WS_MSG_KNIGHTTRIAL_INFO,
  P.WS_MSG_WUJI_CHAPTER_INFO,
  P.WS_MSG_CLOUD_SPACE_ALL,
  P.WS_MSG_ARENA_PLAY_INFO,
  P.WS_MSG_PEAK_MAIN,
  P.WS_MSG_PEAK_INFO,
  P.WS_MSG_SWORD_TASK_INFO,
  P.WS_MSG_WORLD_BOSS_INFO,
  P.WS_MSG_CROSSSERVER_OPEN,
  P.WS_MSG_CROSSSERVER_INFO,
  P.WS_MSG_RANK_LIKELEFT_INFO,
  P.WS_MSG_WORLD_BUILD_PROGRESS_RED_DOT, // before the maps, which show both dots
  P.WS_MSG_WORLD_NPC_RED_DOT,
  P.WS_MSG_WORLD_INFO,
  P.WS_MSG_WORLD_MAP_INFO,
  P.WS_MSG_WORLD_NPC_LIST,
  P.WS_MSG_WORLD_NPC_INFO,
  P.WS_MSG_RESOURCE_MISSION,
  P.WS_MSG_WORLD_MAZE_FREE_TREASURE,
  P.WS_MSG_OFFER_REWARD_INFO,
] as const;
/** Refused to a player who has left the guild. */
const OF_GUILD = [P.WS_MSG_JUNTO_GET_GANG_INFO, P.WS_MSG_JUNTO_NOTICE_INFO, P.WS_MSG_JUNTO_PLAYERPACKET] as const;

export const mdayDataProto = {
  /** What the client asks for anew when a day begins: the activities, and whatever else it has asked that day. */
  toGetDayUpDataReq(): void {
    mactivityProto.activityListReq();
    GameProxy.askAgain(DAILY);
    if (muser.myData.checkIsInJunto()) GameProxy.askAgain(OF_GUILD);
    // The list drops the details, which the maze screen needs.
    if (!mmodule.isShowByModule(ModuleName.WorldMazeMainModule)) GameProxy.askAgain([P.WS_MSG_WORLD_MAZE_LIST]);
  },
};
