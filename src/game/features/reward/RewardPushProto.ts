import { mmodule } from '#src/framework';
import type { AloneRewardShowInfoSc, RewardShowInfoSc } from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { mwinTypeConst } from '#src/game/config/WinTypeConst';
import { RewardUICfg } from './RewardUICfg';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';

const {
  REWARD_HANG_UP_TYPE,
  REWARD_TYPE_GANG_PARTY_ANSWER,
  REWARD_TYPE_GANG_PARTY_BOX,
  REWARD_TYPE_GANG_PARTY_BONUS,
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
    if (AT_ONCE.includes(windType)) mmodule.showGuiModule(ModuleName.PropModule, { list, windType });
    else if (RewardUICfg.getRewardUICfgById(windType)?.RewarduiType)
      mpopupUtil.propToast({ itemData: list.map(({ itemId, num }) => ({ itemId, itemNum: num })) });
    else if (windType === REWARD_HANG_UP_TYPE) muiUtil.showReward3(list);
    else muiUtil.showReward(list);
  },

  rewardShowinfo({ itemlList: list }: AloneRewardShowInfoSc): void {
    if (list.length) mmodule.showGuiModule(ModuleName.PropModule, { list });
  },
};

mprotoUtil.bind(mrewardPushProto, {
  [PacketID.WS_MSG_REWARD_PUSH]: mrewardPushProto.rewardPushRes,
  [PacketID.WS_MSG_REWARD_SHOWINFO]: mrewardPushProto.rewardShowinfo,
});
