/*
 * Carries the star challenge's traffic between the screens and the server. Screens send through
 * the request functions, and the handlers pass what comes back to WujiLogic, on which the screens
 * listen for events. Nothing is stored here. The table at the end ties packet ids to handlers when
 * the module loads, so a new reply needs both a handler and an entry there.
 */
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  StarChallengeChapterSC,
  StarChallengeChapterUpdateSC,
  StarChallengeDrawCS,
  StarChallengeDrawSC,
  StarChallengeFastSC,
  StarChallengeFightSC,
  StarChallengeRecordListSC,
  StarChallengeStageRecordCS,
  StarChallengeStageRecordSC,
} from '#src/gen/messages';
import type { LevelRef } from './WujiConst';
import { WujiLogic } from './WujiLogic';

/** The items of boxes and quick wins are shown by the reward push, not from these replies. */
export const mwujiProto = {
  onWujiChapterInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WUJI_CHAPTER_INFO),
  onWujiChapterInfoResp: (reply: StarChallengeChapterSC): void => WujiLogic.instance.setChapterListInfo(reply),

  // No request here asks for this one; it arrives as a push.
  onWujiChapterUpdateResp: (push: StarChallengeChapterUpdateSC): void => WujiLogic.instance.updateChapterListData(push),

  onWujiQuickWinsReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WUJI_QUICK_WINS),
  onWujiQuickWinsResp: (reply: StarChallengeFastSC): void => WujiLogic.instance.updateQuickWinsData(reply),

  // The rewardId is a single box's id from the chapter reward panel, or ALL_BOXES when the main
  // screen empties a full chapter.
  onWujiGetRewardBoxReq: (box: StarChallengeDrawCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WUJI_GET_REWARD_BOX, box),
  onWujiGetRewardBoxResp: (reply: StarChallengeDrawSC): void => WujiLogic.instance.updateGetBoxData(reply),

  onWujiBattleReq: (level: LevelRef): void => GameProxy.sendMessage(PacketID.WS_MSG_WUJI_BATTLE, level),
  onWujiBattleResp({ chapterId, levelId, limitIds, rewardList, fightResult }: StarChallengeFightSC): void {
    // One reply feeds two owners. The chapter data goes in first, because the main screen's
    // end-of-battle callback reads stars and red dots from WujiLogic, and the fight result is
    // handed over after it.
    WujiLogic.instance.updateBattleData(chapterId, levelId, limitIds, rewardList);
    BattleLogic.instance.setFightInfo(fightResult);
  },

  onWujiPassRecordReq: (level: LevelRef): void => GameProxy.ask(PacketID.WS_MSG_WUJI_PASS_RECORD, level),
  onWujiPassRecordResp: (reply: StarChallengeRecordListSC): void => WujiLogic.instance.showRecordList(reply),

  onWujiLevelRecordReq: (record: StarChallengeStageRecordCS): void =>
    GameProxy.ask(PacketID.WS_MSG_WUJI_LEVEL_RECORD, record),
  onWujiLevelRecordResp: (reply: StarChallengeStageRecordSC): void => WujiLogic.instance.showRecord(reply),
};

// No handler uses `this`, so they can be passed as plain function values.
mprotoUtil.bind(mwujiProto, {
  [PacketID.WS_MSG_WUJI_CHAPTER_INFO]: mwujiProto.onWujiChapterInfoResp,
  [PacketID.WS_MSG_WUJI_CHAPTER_UPDATE]: mwujiProto.onWujiChapterUpdateResp,
  [PacketID.WS_MSG_WUJI_QUICK_WINS]: mwujiProto.onWujiQuickWinsResp,
  [PacketID.WS_MSG_WUJI_GET_REWARD_BOX]: mwujiProto.onWujiGetRewardBoxResp,
  [PacketID.WS_MSG_WUJI_BATTLE]: mwujiProto.onWujiBattleResp,
  [PacketID.WS_MSG_WUJI_PASS_RECORD]: mwujiProto.onWujiPassRecordResp,
  [PacketID.WS_MSG_WUJI_LEVEL_RECORD]: mwujiProto.onWujiLevelRecordResp,
});
