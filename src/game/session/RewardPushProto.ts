/*
 * Turns two reward packets into something the player sees. Importing the module binds both
 * handlers; the general one chooses the display from windType, the other always opens PropModule.
 */
import { mmodule } from '../../framework';
import type { AloneRewardShowInfoSc, RewardShowInfoSc } from '../../gen/messages';
import { ModuleName } from '../config/ModuleName';
import { mwinTypeConst } from '../config/WinTypeConst';
import { RewardUICfg } from '../reward/RewardUICfg';
import { mpopupUtil } from '../shell/PopupUtil';
import { muiUtil } from '../shell/UIUtil';
import { PacketID } from './PacketID';
import { mprotoUtil } from './ProtoUtil';

const { REWARD_HANG_UP_TYPE, REWARD_TYPE_GANG_PARTY_ANSWER, REWARD_TYPE_GANG_PARTY_BOX, REWARD_TYPE_GANG_PARTY_BONUS, REWARD_TYPE_WUJI_BOX_REWARD } =
  mwinTypeConst;
/** Shown at once, whatever else waits to be shown. */
const AT_ONCE: readonly number[] = [REWARD_TYPE_GANG_PARTY_ANSWER, REWARD_TYPE_GANG_PARTY_BOX, REWARD_TYPE_GANG_PARTY_BONUS, REWARD_TYPE_WUJI_BOX_REWARD];

/** Shows what the server gave, in the manner of why it did. */
export const mrewardPushProto = {
  rewardPushRes({ itemlList: list, windType }: RewardShowInfoSc): void {
    // An empty list shows nothing, so no empty window opens.
    if (!list.length) return;
    // The order decides: a type listed in AT_ONCE opens PropModule even if its config has a
    // RewarduiType, and REWARD_HANG_UP_TYPE reaches showReward3 only if its config has none.
    if (AT_ONCE.includes(windType)) mmodule.showGuiModule(ModuleName.PropModule, { list, windType });
    else if (RewardUICfg.getRewardUICfgById(windType)?.RewarduiType) mpopupUtil.propToast({ itemData: list.map(({ itemId, num }) => ({ itemId, itemNum: num })) });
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
