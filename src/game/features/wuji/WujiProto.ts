import type {
  StarChallengeChapterSC,
  StarChallengeChapterUpdateSC,
  StarChallengeDrawSC,
  StarChallengeFastSC,
} from '#src/gen/messages';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WujiLogic } from './WujiLogic';

export const mwujiProto = {
  onWujiChapterInfoResp: (message: StarChallengeChapterSC): void => WujiLogic.instance.setChapterListInfo(message),
  onWujiChapterUpdateResp: (message: StarChallengeChapterUpdateSC): void =>
    WujiLogic.instance.updateChapterListData(message),
  onWujiQuickWinsResp: ({ fastNum }: StarChallengeFastSC): void => WujiLogic.instance.updateQuickWinsData(fastNum),
  onWujiGetRewardBoxResp: (message: StarChallengeDrawSC): void => WujiLogic.instance.updateGetBoxData(message),
};

mprotoUtil.bind(mwujiProto, {
  [PacketID.WS_MSG_WUJI_CHAPTER_INFO]: mwujiProto.onWujiChapterInfoResp,
  [PacketID.WS_MSG_WUJI_CHAPTER_UPDATE]: mwujiProto.onWujiChapterUpdateResp,
  [PacketID.WS_MSG_WUJI_QUICK_WINS]: mwujiProto.onWujiQuickWinsResp,
  [PacketID.WS_MSG_WUJI_GET_REWARD_BOX]: mwujiProto.onWujiGetRewardBoxResp,
});
