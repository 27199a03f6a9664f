import type {
  DivineLandStageInfoSC,
  InfiniteTowerSC,
  RequstRewardSC,
  RequstStageRewardListSC,
} from '#src/gen/messages';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { TowerLogic } from './TowerLogic';

export const mtowerProto = {
  towerAllInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TOWER_ALL_INFO),

  onTowerAllInfoRes: (message: DivineLandStageInfoSC): void => TowerLogic.instance.setAllInfo(message),
  onTowerInfoRes: (message: InfiniteTowerSC): void => TowerLogic.instance.setTowerInfo(message),
  onTowerPeriodRewInfoRes: (message: RequstStageRewardListSC): void => TowerLogic.instance.setPeriodRewGeted(message),
  onTowerGetPeriodRewRes: (message: RequstRewardSC): void => TowerLogic.instance.setPeriodGetRew(message),
};

mprotoUtil.bind(mtowerProto, {
  [PacketID.WS_MSG_TOWER_ALL_INFO]: mtowerProto.onTowerAllInfoRes,
  [PacketID.WS_MSG_TOWER_INFO]: mtowerProto.onTowerInfoRes,
  [PacketID.WS_MSG_TOWER_PERIOD_REW_INFO]: mtowerProto.onTowerPeriodRewInfoRes,
  [PacketID.WS_MSG_TOWER_GET_PERIOD_REW]: mtowerProto.onTowerGetPeriodRewRes,
});
