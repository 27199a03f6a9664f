/*
 * Joins the cloud dungeon to the network: requests go out through GameProxy, and replies are bound
 * by packet id to handlers that pass them to CloudSpaceLogic. Nothing is returned to whoever sends
 * a request; the result shows up later as changed state and events of the logic. Apart from
 * healing the roster, the handlers keep no rules of their own.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  SingledOutAllSC,
  SingledOutBuySC,
  SingledOutCallShopSC,
  SingledOutChooseGridSC,
  SingledOutChooseRoleSC,
  SingledOutFightSC,
  SingledOutNextFloorSC,
  SingledOutPickRewardSC,
  SingledOutUseItemForMySelfSC,
} from '#src/gen/messages';
import { CloudSpaceLogic } from './CloudSpaceLogic';

/**
 * Fetched at each call, because CloudSpaceLogic imports this module too: read during loading, the
 * class might not be initialised yet.
 */
const logic = (): CloudSpaceLogic => CloudSpaceLogic.instance;

export const mcloudSpaceProto = {
  toGetCloudSpaceAllDataReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_SPACE_ALL),
  onCloudSpaceAllDataResp: (message: SingledOutAllSC): void => logic().onCloudSpaceAllDataUpdate(message),

  toSingledOutChooseRoleReq: (roleUIdList: string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_CHOOSE_ROLE, { roleUIdList }),
  onSingledOutChooseRoleResp: (message: SingledOutChooseRoleSC): void => logic().onChooseRoleUpdate(message),

  toDoBattleReq: (monsterId: number, roleUId: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_SPACE_FSTART, { monsterId, roleUId }),
  // `roleIdList` takes monster ids here, unlike the uid strings of the request for heroes.
  toUseItemForMonsterReq: (itemId: number, itemNum: number, roleIdList: number[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_MONSTER, { itemId, itemNum, roleIdList }),
  toDoFastBattleReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_FAST_FIGHTTING),
  /** Answers a fight, a poison and a quick fight. */
  onDoBattleResp: (message: SingledOutFightSC): void => logic().onBattleRes(message),

  toNextFloorReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR),
  toNextFloorResp: (message: SingledOutNextFloorSC): void => logic().onNextFloor(message),

  chooseGridEvtReq: (gridId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_CHOOSE_GRID, { gridId }),
  // Takes the answer to a tap as well as wheels the server spun unasked; onGetEvtReward tells them
  // apart by `serToCli` and holds the latter back while a fight's result is pending.
  chooseGridEvtResp: (message: SingledOutChooseGridSC): void => logic().onGetEvtReward(message),

  /** 0 claims every task that is reached. */
  toGetRewardReq: (id: number): void => GameProxy.sendOneOrAll(PacketID.WS_MSG_CLOUD_GET_REWARD, { id }, !id),
  onGetRewardResp: (message: SingledOutPickRewardSC): void => logic().onGetRewardResp(message),

  /** 0 calls the trader with the item. */
  toGetDisShopInfoReq: (gridId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_TRADER, { gridId }),
  onGetDisShopInfoResp: (message: SingledOutCallShopSC): void => logic().onGetDisShopData(message),

  toUseItemForSelfReq: (itemId: number, itemNum: number, roleIdList: string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_SELF, { itemId, itemNum, roleIdList }),
  onUseItemForSelfResp(message: SingledOutUseItemForMySelfSC): void {
    // The new hp must be in place before the logic is told, since onUseItemForMySelf fires
    // UPDATE_HERO_HP and listeners read the roster. A hero whom the reply leaves out keeps his hp.
    for (const hero of logic().roster)
      hero.hp = message.roleList.find(({ roleUId }) => roleUId === hero.roleUId)?.hp ?? hero.hp;
    logic().onUseItemForMySelf(message);
  },

  /** `id` is an entry's uuid, or the item id of the poison. */
  toBuyShopReq: (id: number, num = 1): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_BUY, { id, num }),
  onBuyShopResp: (message: SingledOutBuySC): void => logic().onBuyData(message),

  /** 1 lets the server spin the wheels. There is no reply. */
  toTellAutoRecevieSet: (val: number): void => GameProxy.sendMessage(PacketID.WS_MSG_CLOUD_AUTORECEVIE_SET, { val }),
};

// Poison and quick fight have no entry of their own, as their results come in through
// onDoBattleResp too.
mprotoUtil.bind(mcloudSpaceProto, {
  [PacketID.WS_MSG_CLOUD_SPACE_ALL]: mcloudSpaceProto.onCloudSpaceAllDataResp,
  [PacketID.WS_MSG_CLOUD_SPACE_FSTART]: mcloudSpaceProto.onDoBattleResp,
  [PacketID.WS_MSG_CLOUD_CHOOSE_ROLE]: mcloudSpaceProto.onSingledOutChooseRoleResp,
  [PacketID.WS_MSG_CLOUD_TRADER]: mcloudSpaceProto.onGetDisShopInfoResp,
  [PacketID.WS_MSG_CLOUD_BUY]: mcloudSpaceProto.onBuyShopResp,
  [PacketID.WS_MSG_CLOUD_TO_NEXT_FLOOR]: mcloudSpaceProto.toNextFloorResp,
  [PacketID.WS_MSG_CLOUD_CHOOSE_GRID]: mcloudSpaceProto.chooseGridEvtResp,
  [PacketID.WS_MSG_CLOUD_USE_ITEM_FOR_SELF]: mcloudSpaceProto.onUseItemForSelfResp,
  [PacketID.WS_MSG_CLOUD_GET_REWARD]: mcloudSpaceProto.onGetRewardResp,
});
