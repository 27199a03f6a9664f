import { mevent } from '#src/framework';
import type { Fields } from '#src/gen/fields';
import type {
  PlayerGuideSC,
  TriggerGuideSC,
  PushSceneFunctionSingleSC,
  SceneFunctionRewardListSC,
  SceneFunctionSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { FuncPreviewLogic } from './FuncPreviewLogic';
import { GUIDE_EVENT_ID } from './GuideEvent';
import { GuideLogic } from './GuideLogic';
import { UnlockLogic } from './UnlockLogic';

export const mguideProto = {
  // ---- functions ----

  getGuideReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GUIDE_INFO),
  onGetGuideInfoResp: ({ functionList }: SceneFunctionSC): void => UnlockLogic.instance.updateAllUnlock(functionList),
  onUpdateUnlockResp: ({ functionInfo }: PushSceneFunctionSingleSC): void =>
    UnlockLogic.instance.updateAllUnlock(functionInfo),

  /** The rewards of functions that have opened. Not to be confused with `getGuideListReq`. */
  getGuidelistReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GUID_REWARD_INFO),
  onGetGuidelistResp: (message: SceneFunctionRewardListSC): void => FuncPreviewLogic.instance.setGuideRewData(message),

  /** `funcType` 0 claims the reward of `functionId`, 1 claims all. */
  getGuideRewardReq: (fields: Fields['RequestFunctionRewardCS']): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_GUIDE_GET_REWARD, fields),
  /** The goods and the new list come as pushes. */
  onGetGuideRewardResp: (): void => {},

  // ---- guides ----

  getGuideListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_GUIDE_LIST),
  onGetGuideListResp: ({ infos }: PlayerGuideSC): void => GuideLogic.instance.initGuide(infos),

  /** `complete` is 1 at the end of a guide and 0 after a key step. */
  updateGuideCompleteReq: (guideId: number, nodeId: number, complete: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_GUIDE_COM, { guideId, nodeId, complete }),
  /** The guide goes on without waiting for an answer. */
  onUpdateGuideCompleteResp: (): void => {},

  onUpdateGuideResp({ guideId }: TriggerGuideSC): void {
    GuideLogic.instance.updateSinleGuideData([{ guideId, nodeId: 0 }]);
    mevent.dispatchFEventWith(GUIDE_EVENT_ID.TRIGGER_GUIDE);
  },
};

mprotoUtil.bind(mguideProto, {
  [PacketID.WS_MSG_GUIDE_INFO]: mguideProto.onGetGuideInfoResp,
  [PacketID.WS_MSG_GUID_REWARD_INFO]: mguideProto.onGetGuidelistResp,
  [PacketID.WS_MSG_GUIDE_GET_REWARD]: mguideProto.onGetGuideRewardResp,
  [PacketID.WS_MSG_GUIDE_UPDATE_INFO]: mguideProto.onUpdateUnlockResp,
  [PacketID.WS_MSG_GUIDE_LIST]: mguideProto.onGetGuideListResp,
  [PacketID.WS_MSG_GUIDE_COM]: mguideProto.onUpdateGuideCompleteResp,
  [PacketID.WS_MSG_GUIDE_UPDATE]: mguideProto.onUpdateGuideResp,
});
