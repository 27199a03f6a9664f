import type { AloneRewardShowInfoSc, RewardShowInfoSc } from '#src/gen/messages';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { LobbyLogic } from '#src/game/features/lobby/LobbyLogic';
import { RewardUICfg } from './RewardUICfg';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';

const {
  REWARD_HANG_UP_TYPE,
  REWARD_TYPE_GANG_PARTY_ANSWER,
  REWARD_TYPE_GANG_PARTY_BOX,
  REWARD_TYPE_GANG_PARTY_BONUS,
  REWARD_TYPE_PLAYER_LVUP,
  REWARD_TYPE_REPEAT_LOGIN_AWARD,
  REWARD_TYPE_WUJI_BOX_REWARD,
} = mwinTypeConst;
/** Shown at once, whatever else waits to be shown. */
const AT_ONCE: readonly number[] = [
  REWARD_TYPE_GANG_PARTY_ANSWER,
  REWARD_TYPE_GANG_PARTY_BOX,
  REWARD_TYPE_GANG_PARTY_BONUS,
  REWARD_TYPE_WUJI_BOX_REWARD,
];

/** Shows pushed rewards in the popup that their window type selects. */
export const mrewardPushProto = {
  rewardPushRes({ itemlList: list, windType }: RewardShowInfoSc): void {
    if (!list.length) return;
    // The celebration shows the gift. There is none before the town has been seen.
    if (windType === REWARD_TYPE_PLAYER_LVUP && LobbyLogic.instanceJustGet()?.isLevelQueued) return;
    // What came right before the last line was lost. Who had all his answers has seen it.
    if (windType === REWARD_TYPE_REPEAT_LOGIN_AWARD && !GameProxy.instance.mayHaveMissed) return;
    if (AT_ONCE.includes(windType)) muiUtil.showReward(list, undefined, { windType, zindex: POPUP_ZINDEX.AT_ONCE });
    else if (RewardUICfg.getRewardUICfgById(windType)?.RewarduiType)
      mpopupUtil.propToast({ itemData: list.map(({ itemId, num }) => ({ itemId, itemNum: num })) });
    else if (windType === REWARD_HANG_UP_TYPE) muiUtil.showReward3(list);
    else muiUtil.showReward(list);
  },

  rewardShowinfo: ({ itemlList: list }: AloneRewardShowInfoSc): void =>
    muiUtil.showReward(list, undefined, { zindex: POPUP_ZINDEX.AT_ONCE }),
};

mprotoUtil.bind(mrewardPushProto, {
  [PacketID.WS_MSG_REWARD_PUSH]: mrewardPushProto.rewardPushRes,
  [PacketID.WS_MSG_REWARD_SHOWINFO]: mrewardPushProto.rewardShowinfo,
});
