/*
 * Sends the burst of requests that follows a login, and names the replies to wait for before the
 * remaining ones go out. `sendFirstRequests` calls the protos of the features in turn and awaits
 * nothing. `AWAITED_REPLIES` holds packet ids only, so the caller has to match incoming replies
 * against it and then call `sendLastRequests`. List and burst belong together: if a request is
 * dropped here, an id that stays in the list stands for a reply nobody has asked for.
 */
import { machievementProto } from '#src/game/features/achievement/AchievementProto';
import { mactivityProto } from '#src/game/features/activity/ActivityProto';
import { mauctionProto } from '#src/game/features/auction/AuctionProto';
import { mbagProto } from '#src/game/features/bag/BagProto';
import { mcloudSpaceProto } from '#src/game/features/cloudspace/CloudSpaceProto';
import { mcrossServerProto } from '#src/game/features/crossserver/CrossServerProto';
import { mguideProto } from '#src/game/features/guide/GuideProto';
import { mjuntoProto } from '#src/game/features/junto/JuntoProto';
import { mknightProto } from '#src/game/features/knight/KnightProto';
import { mmailProto } from '#src/game/features/mail/MailProto';
import { mworldMazeProto } from '#src/game/features/maze/WorldMazeProto';
import { mworldNpcProto } from '#src/game/features/npc/WorldNpcProto';
import { muniqueProto } from '#src/game/features/practice/UniqueProto';
import { muserInfoProto } from '#src/game/features/profile/UserInfoProto';
import { mrankProto } from '#src/game/features/rank/RankProto';
import { mrecruitProto } from '#src/game/features/recruit/RecruitProto';
import { mstoreProto } from '#src/game/features/store/StoreProto';
import { mswordProto } from '#src/game/features/sword/SwordProto';
import { mtaskProto } from '#src/game/features/task/TaskProto';
import { mtravelProto } from '#src/game/features/travel/TravelProto';
import { mknightTrialProto } from '#src/game/features/trial/KnightTrialProto';
import { mlevelPrivilegeProto } from '#src/game/features/vip/LevelPrivilegeProto';
import { mvipProto } from '#src/game/features/vip/VipProto';
import { mwelfareInfoProto } from '#src/game/features/welfare/WelfareProto';
import { WorldLogic } from '#src/game/features/world/WorldLogic';
import { mworldProto } from '#src/game/features/world/WorldProto';
import { WorldResInstanceLogic } from '#src/game/features/world/WorldResInstanceLogic';
import { mworldResInstanceProto } from '#src/game/features/world/WorldResInstanceProto';
import { mwujiProto } from '#src/game/features/wuji/WujiProto';
import { PacketID as P } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { mmarqueeProto } from '#src/game/shell/toasts/MarqueeProto';
import { mloginProto } from './LoginProto';

/** The first screen waits for these replies. */
export const AWAITED_REPLIES: readonly number[] = [
  P.WS_MSG_PLAYER_ATTR,
  P.WS_MSG_MAIN_WALLET,
  P.WS_MSG_GET_PACKAGE_LIST,
  P.WS_MSG_PUSH_PLAY_SETTING,
  P.WS_MSG_LOAD_ROLE_INFO,
  P.WS_MSG_AFFAIR_INFO,
  P.WS_MSG_PERSONAL_ITEM,
  P.WS_MSG_ROLE_TITLE_DATA,
  P.WS_MSG_GET_LEVEL_PRIVILEGE,
  P.WS_MSG_TRAVEL_STAGE_REWARD,
  P.WS_MSG_RESOURCE_MISSION,
  P.WS_MSG_SWORD_SCENCE_INFO,
];

/** What a client that has just logged in asks for. */
export function sendFirstRequests(): void {
  // The calls run in one go and their results are dropped. An exception thrown by one of them
  // would keep all those below it from being sent.
  mloginProto.loginPlayerAttrReq();
  mguideProto.getGuideReq();
  mguideProto.getGuideListReq();
  mloginProto.loginWalletReq();
  mloginProto.loadRoleinfoListReq();
  mmailProto.mailListReq();
  mactivityProto.activityListReq();
  mactivityProto.activityToOrderListReq();
  mactivityProto.reqWarOrderAll();
  mknightProto.toKnightPowerPassRoleList();
  mloginProto.settingReq();
  mbagProto.packageListReq();
  mworldNpcProto.getNpcList();
  mworldNpcProto.getWorldNPCRedDot();
  mtravelProto.getMeetClueList();
  machievementProto.getAchieveGiftListReq();
  machievementProto.getAchieveListReq();
  mtravelProto.getHangUpInfo();
  mtravelProto.affairInfoReq();
  mrecruitProto.getRecruitCommReq();
  mrecruitProto.getJHL();
  mrecruitProto.getRecruitWishRoleListReq();
  mrecruitProto.sendScoreRecruitInfoReq();
  muserInfoProto.toGetPersonalItemReq();
  muserInfoProto.toGetRoleTitleDataReq();
  mwelfareInfoProto.getContiunouRechargeReq();
  mguideProto.getGuidelistReq();
  mtaskProto.getTaskInfoReq();
  mmarqueeProto.getRollListReq();
  mknightTrialProto.bossInfoReq();
  mstoreProto.getShopInfo();
  mlevelPrivilegeProto.getInitLevelPrivilegeReq();
  // Nothing is awaited here, so the check goes by what the player's data holds at this moment, not
  // by a reply that one of the requests above has still to bring.
  if (muser.myData.checkIsInJunto()) mjuntoProto.getGangInfoReq();
  mtravelProto.getMeetInfo();
  mjuntoProto.toJuntoOfferRewardInfo();
  mjuntoProto.toPlayerPacketReq();
  mactivityProto.onPrivilegeGiftInfoReq();
  mauctionProto.auctionInfoReq();
  mactivityProto.onActivityLimitSignInfoReq();
  // The mission is looked up when the request is made, so it is the one the logic knows now,
  // before any reply to this burst.
  mworldResInstanceProto.getEventListReq(WorldResInstanceLogic.instance.getResInstanceMission());
  mtravelProto.onTravelStageRewardReq();
  mactivityProto.onCheckVQStatusReq();
  mworldMazeProto.mazeListReq();
  mworldMazeProto.mazeFreeTreasureReq();
  mworldProto.worldInfoReq();
  muniqueProto.getAllPracticeRoomReq();
  mcrossServerProto.crossServerOpenReq();
  mvipProto.toVipInfoReq();
  mswordProto.toGetScenceInfoReq();
  mswordProto.toGetTaskInoReq();
  // `restoreBuildProgress` is called on every pass, and the server is asked for the progress only
  // when it returns something falsy. The call is thus a step of its own, not just a test.
  if (!WorldLogic.instance.restoreBuildProgress()) mworldProto.worldBuildProgressReq();
  mrankProto.toGetRankRedReq();
  mcloudSpaceProto.toGetCloudSpaceAllDataReq();
  mwujiProto.onWujiChapterInfoReq();
}

/** And when the awaited replies are there. */
export function sendLastRequests(): void {
  // Formations are left out of the first burst and asked for once the awaited replies are in,
  // `WS_MSG_LOAD_ROLE_INFO` among them.
  mloginProto.loadFormationListReq();
  mknightProto.formationListReq();
}
