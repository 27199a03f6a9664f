import { machievementProto } from '#src/game/features/achievement/AchievementProto';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { mtaskProto } from '#src/game/features/task/TaskProto';
import { mauctionProto } from '#src/game/features/auction/AuctionProto';
import { mbagConst } from '#src/game/features/bag/BagConst';
import { muserInfoProto } from '#src/game/features/profile/UserInfoProto';
import { mswordProto } from '#src/game/features/sword/SwordProto';
import { mcloudSpaceProto } from '#src/game/features/cloudspace/CloudSpaceProto';
import { mcrossServerProto } from '#src/game/features/crossserver/CrossServerProto';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mknightTrialProto } from '#src/game/features/trial/KnightTrialProto';
import { muser } from '#src/game/player/UserData';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { WorldResInstanceLogic } from '#src/game/features/world/WorldResInstanceLogic';
import { mworldResInstanceProto } from '#src/game/features/world/WorldResInstanceProto';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { mworldNpcProto } from '#src/game/features/npc/WorldNpcProto';
import { muniqueProto } from '#src/game/features/practice/UniqueProto';
import { mwujiProto } from '#src/game/features/wuji/WujiProto';
import { PacketID as P, type PacketId, type Request } from '#src/game/net/PacketID';

export interface FirstRequest {
  id: PacketId;
  fields?: () => object;
  /** The feature's own sender, in place of `fields`. */
  sender?: () => void;
  /** The first screen waits for the reply. */
  awaited?: boolean;
  /** Only then. */
  when?: () => boolean;
}

const ask = (id: PacketId, when?: () => boolean): FirstRequest => ({ id, when });
const need = <Id extends PacketId>(id: Id, fields?: () => Request<Id> & object): FirstRequest => ({
  id,
  fields,
  awaited: true,
});

/** What a client that has just logged in asks for, in this order. */
export const FIRST_REQUESTS: readonly FirstRequest[] = [
  need(P.WS_MSG_PLAYER_ATTR),
  ask(P.WS_MSG_GUIDE_INFO),
  ask(P.WS_MSG_GUIDE_LIST),
  need(P.WS_MSG_MAIN_WALLET),
  need(P.WS_MSG_LOAD_ROLE_INFO),
  ask(P.WS_MSG_GET_MAIL_LIST),
  ask(P.WS_MSG_ACTIVITY_LIST),
  ask(P.WS_MSG_ACTIVITY_PAY_OVER_LIST),
  { id: P.WS_MSG_ACTIVITY_WARORDER_ALL, sender: () => mactivityProto.reqWarOrderAll() },
  ask(P.WS_MSG_POWER_PASS_ROLE_LIST),
  need(P.WS_MSG_PUSH_PLAY_SETTING),
  need(P.WS_MSG_GET_PACKAGE_LIST, () => ({ bagType: mbagConst.BAG_TYPE.PACKAGE })),
  { id: P.WS_MSG_WORLD_NPC_LIST, sender: () => mworldNpcProto.getNpcList() },
  { id: P.WS_MSG_WORLD_NPC_RED_DOT, sender: () => mworldNpcProto.getWorldNPCRedDot() },
  ask(P.WS_MSG_MEET_GETCLUE),
  { id: P.WS_MSG_ACHIEVE_GIFT_INFO, sender: () => machievementProto.getAchieveGiftListReq() },
  { id: P.WS_MSG_ACHIEVE_INFO, sender: () => machievementProto.getAchieveListReq() },
  ask(P.WS_MSG_GET_HANGUP_INFO),
  need(P.WS_MSG_AFFAIR_INFO),
  ask(P.WS_MSG_RECRUIT_BD),
  ask(P.WS_MSG_RECRUIT_JHL_GET),
  ask(P.WS_MSG_RECRUIT_WISH_ROLE),
  ask(P.WS_MSG_RECRUIT_REQ_SCORE_EXCHANGE_INFO),
  { id: P.WS_MSG_PERSONAL_ITEM, sender: () => muserInfoProto.toGetPersonalItemReq(), awaited: true },
  { id: P.WS_MSG_ROLE_TITLE_DATA, sender: () => muserInfoProto.toGetRoleTitleDataReq(), awaited: true },
  ask(P.WS_MSG_CONTINUOU_RECHARGE),
  ask(P.WS_MSG_GUID_REWARD_INFO),
  { id: P.WS_MSG_TASK_INFO, sender: () => mtaskProto.getTaskInfoReq() },
  ask(P.WS_MSG_GET_NOTICE_LIST),
  { id: P.WS_MSG_KNIGHTTRIAL_INFO, sender: () => mknightTrialProto.bossInfoReq() },
  ask(P.WS_MSG_STOP_INFO),
  need(P.WS_MSG_GET_LEVEL_PRIVILEGE),
  {
    id: P.WS_MSG_JUNTO_GET_GANG_INFO,
    sender: () => mjuntoProto.getGangInfoReq(),
    when: () => muser.myData.checkIsInJunto(),
  },
  ask(P.WS_MSG_MEET_INFO),
  { id: P.WS_MSG_OFFER_REWARD_INFO, sender: () => mjuntoProto.toJuntoOfferRewardInfo() },
  { id: P.WS_MSG_JUNTO_PLAYERPACKET, sender: () => mjuntoProto.toPlayerPacketReq() },
  ask(P.WS_MSG_ACTIVITY_PRIVILEGE_GIFT_INFO),
  { id: P.WS_MSG_AUCTION_INFO, sender: () => mauctionProto.auctionInfoReq() },
  { id: P.WS_MSG_ACTIVITY_LIMIT_SIGN_INFO, sender: () => mactivityProto.onActivityLimitSignInfoReq() },
  {
    id: P.WS_MSG_RESOURCE_MISSION,
    sender: () => mworldResInstanceProto.getEventListReq(WorldResInstanceLogic.instance.getResInstanceMission()),
    awaited: true,
  },
  need(P.WS_MSG_TRAVEL_STAGE_REWARD, () => ({ types: [1, 2] })),
  ask(P.WS_MSG_PELLOR_CHECK_STATUS),
  { id: P.WS_MSG_WORLD_MAZE_LIST, sender: () => mworldMazeProto.mazeListReq() },
  { id: P.WS_MSG_WORLD_MAZE_FREE_TREASURE, sender: () => mworldMazeProto.mazeFreeTreasureReq() },
  ask(P.WS_MSG_WORLD_INFO),
  { id: P.WS_MSG_UNIQUE_GETALLROOM, sender: () => muniqueProto.getAllPracticeRoomReq() },
  { id: P.WS_MSG_CROSSSERVER_OPEN, sender: () => mcrossServerProto.crossServerOpenReq() },
  ask(P.WS_MSG_VIP_INFO),
  { id: P.WS_MSG_SWORD_SCENCE_INFO, sender: () => mswordProto.toGetScenceInfoReq(), awaited: true },
  { id: P.WS_MSG_SWORD_TASK_INFO, sender: () => mswordProto.toGetTaskInoReq() },
  ask(P.WS_MSG_WORLD_BUILD_PROGRESS_RED_DOT, () => !WorldLogic.instance.restoreBuildProgress()),
  ask(P.WS_MSG_RANK_RED),
  { id: P.WS_MSG_CLOUD_SPACE_ALL, sender: () => mcloudSpaceProto.toGetCloudSpaceAllDataReq() },
  { id: P.WS_MSG_WUJI_CHAPTER_INFO, sender: () => mwujiProto.onWujiChapterInfoReq() },
];

/** And when the awaited replies are there. */
export const LAST_REQUESTS = [P.WS_MSG_LOAD_LINEUP_LIST, P.WS_MSG_FORMATION_LIST] as const;
