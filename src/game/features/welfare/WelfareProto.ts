/*
 * Carries the recharge-reward packets between the server and `WelfareLogic`. The streak's record
 * is asked for, while the record of the daily tiers is taken in as a push. Claims change nothing
 * locally: the rows change once the server's message has passed through the logic and its event.
 */
import type * as msg from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { WelfareLogic } from './WelfareLogic';

export const mwelfareInfoProto = {
  getContiunouRechargeReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CONTINUOU_RECHARGE),
  getContiunouRechargeRes: (reply: msg.ChargingRewardSC): void => WelfareLogic.instance.getContiunouRechargeRes(reply),

  /** Answered by the update push. */
  getContiunouRechargeRewardReq: (rewardId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CONTINUOU_RECHARGE_REQ, { rewardId }),
  contiunouRechargeUpdateRes: (push: msg.ChargingRewardUpdateSC): void =>
    WelfareLogic.instance.contiunouRechargeUpdate(push),

  getDailyOverchargeRes: (push: msg.DailyOverchargeSC): void => WelfareLogic.instance.getDailyOverchargeRes(push),
  dailyOverchargeChangeRes: (push: msg.DailyOverchargeChangeSC): void =>
    WelfareLogic.instance.getDailyOverChangeRes(push),

  dailyOverchargeDrawReq(dailyId: number): void {
    // The claim must name the activity, which is known only from the record; until that has
    // arrived, a tap sends nothing.
    const record = WelfareLogic.instance.dailyOverchargeData;
    if (record) GameProxy.sendMessage(PacketID.WS_MSG_DAILY_OVER_DRAW, { actId: record.actId, dailyId });
  },
  getDailyOverchargeDrawRes: (reply: msg.DailyOverchargeDrawSC): void =>
    WelfareLogic.instance.getDailyOverchargeDrawRes(reply),
};

// Runs on import. The streak's claim packet has no handler here, because its result arrives under
// the `CHANGE` id.
mprotoUtil.bind(mwelfareInfoProto, {
  [PacketID.WS_MSG_CONTINUOU_RECHARGE]: mwelfareInfoProto.getContiunouRechargeRes,
  [PacketID.WS_MSG_CONTINUOU_RECHARGE_CHANGE]: mwelfareInfoProto.contiunouRechargeUpdateRes,
  [PacketID.WS_MSG_DAILY_OVER]: mwelfareInfoProto.getDailyOverchargeRes,
  [PacketID.WS_MSG_DAILY_OVER_CHANGE]: mwelfareInfoProto.dailyOverchargeChangeRes,
  [PacketID.WS_MSG_DAILY_OVER_DRAW]: mwelfareInfoProto.getDailyOverchargeDrawRes,
});
