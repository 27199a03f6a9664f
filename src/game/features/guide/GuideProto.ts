import type { PushSceneFunctionSingleSC, SceneFunctionRewardListSC, SceneFunctionSC } from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { FuncPreviewLogic } from './FuncPreviewLogic';
import { UnlockLogic } from './UnlockLogic';

export const mguideProto = {
  /** The rewards of functions that have opened. */
  getGuidelistReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GUID_REWARD_INFO),

  onGetGuideInfoResp: ({ functionList }: SceneFunctionSC): void => UnlockLogic.instance.updateAllUnlock(functionList),
  onUpdateUnlockResp: ({ functionInfo }: PushSceneFunctionSingleSC): void =>
    UnlockLogic.instance.updateAllUnlock(functionInfo),
  onGetGuidelistResp: (message: SceneFunctionRewardListSC): void => FuncPreviewLogic.instance.setGuideRewData(message),
};

mprotoUtil.bind(mguideProto, {
  [PacketID.WS_MSG_GUIDE_INFO]: mguideProto.onGetGuideInfoResp,
  [PacketID.WS_MSG_GUIDE_UPDATE_INFO]: mguideProto.onUpdateUnlockResp,
  [PacketID.WS_MSG_GUID_REWARD_INFO]: mguideProto.onGetGuidelistResp,
});
