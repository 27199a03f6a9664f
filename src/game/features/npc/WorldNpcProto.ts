/*
 * Sends the requests about characters in the world to the server and routes what comes back to the
 * shared logic singletons. A request returns nothing: its answer arrives later under the same
 * packet id, through the table bound at the end, and most handlers just pass it to WorldLogic.
 * Packets for an unlocked option, a risen favour level and a changed red dot have a handler but no
 * request here, so they come as pushes. The fight and the wheel need more care, because their
 * handlers also decide what is shown and when.
 */
import { mmodule } from '#src/framework';
import type { GiftData } from '#src/gen/fields';
import type * as msg from '#src/gen/messages';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import { BattleLogic } from '#src/game/features/battle/BattleLogic';
import { CommonEventLogic } from '#src/game/features/guide/CommonEventLogic';
import { mworldEvent } from '#src/game/features/world/WorldEvent';
import { WorldLogic } from '#src/game/features/world/WorldLogic';

/** `optId` is always the room option that holds the character. */
export const mworldNpcProto = {
  getNpcInfoReq: (npcId: number, optId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_INFO, { npcId, optId }),
  onGetNpcInfoResp: (reply: msg.NPCDataSC): void => WorldLogic.instance.initNpcData(reply),

  // Gifts travel as GIFT and exchanges as GIVING, while the answer to a gift is typed
  // NPCGivingDataSC. Pair a request with its handler by packet id, not by the similar names.
  setNpcGiveGiftReq: (npcId: number, optId: number, gifts: GiftData[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_GIFT, { npcId, optId, gifts }),
  onNpcGiveGiftResp: (reply: msg.NPCGivingDataSC): void => WorldLogic.instance.updateInitmacy(reply),
  onNpcFavorUpResp: (push: msg.NPCFavLvUpSC): void => WorldLogic.instance.onNpcIntimacyUp(push),

  exchangeNpcGiftReq: (npcId: number, optId: number, gifts: GiftData[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_GIVING, { npcId, optId, gifts }),
  exchangeNpcGiftResp: (reply: msg.NPCExchangeSC): void => WorldLogic.instance.onNpcExchange(reply),

  setHelperAffairReq: (optId: number, dlgId: number, option: number, para: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_EVT, { optId, dlgId, option, para }),
  onGetHelperAffairResp(reply: msg.NPCEvtSC): void {
    // The affair is recorded before the event moves on, so a dialogue step that follows from the
    // result can already read the new state.
    WorldLogic.instance.updateNpcAffair(reply);
    CommonEventLogic.instance.updateEvent(reply.result);
  },

  // From here on optId comes before npcId, the reverse of the gift requests. Both are plain
  // numbers, so the compiler does not notice a swap.
  setNpcBattle: (optId: number, npcId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_BATTLE, { optId, npcId }),
  onSetNpcBattleResp(reply: msg.NPCChallengeSC): void {
    const [world, battle] = [WorldLogic.instance, BattleLogic.instance];
    // The new progress goes into WorldLogic when the reply arrives, but the battle-over event that
    // makes the screen show it waits for the end of the fight.
    world.updateNpcBattle(reply, (hasGained, addNum, chNum, chDegree) => {
      const closeCallback = () => world.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_BATTLE_OVER);
      // Taken before the replacement is installed, because a lookup inside the new function could
      // find that function itself. It holds what the starter of the fight wanted done at the end,
      // such as the analytics record.
      const before = battle.battleData.battleEndFunc;
      battle.setFightEndFunc((...outcome) => {
        before?.(...outcome);
        // With draws gained, the event is left to the popup's closeCallback, so that the progress
        // display does not run underneath it. Without a gain there is no popup and the event goes
        // out directly.
        if (hasGained) mmodule.showGuiModule(ModuleName.WorldDrawNumGetUI, { addNum, chNum, chDegree, closeCallback });
        else closeCallback();
      });
    });
    battle.setFightInfo(reply.fightInfo);
  },

  npcTurnta: (optId: number, npcId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_TURNTA, { optId, npcId }),
  onNpcTurntaResp(reply: msg.NPCDrawSC): void {
    // The result is stored in either case. The popup is only for a closed wheel, since an open one
    // shows the prize after it has stopped turning.
    WorldLogic.instance.updateTurn(reply);
    // The player may have left before the answer.
    if (!mmodule.isShowByModule(ModuleName.WorldTurntableModule)) muiUtil.showReward(reply.drawItems);
  },

  getNpcBox: (optId: number, npcId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_BOX, { optId, npcId }),
  onGetNpcBoxResp: (reply: msg.NPCPickBoxSC): void => WorldLogic.instance.updatePick(reply),

  npcPay: (optId: number, npcId: number, ShopID: number, num: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_PAY, { npcId, optId, ShopID, num }),
  onNpcPayResp(reply: msg.NPCShopBuySC): void {
    // An answer without a shop item, or with a ShopID of 0, raises no event. Otherwise the whole
    // reply is the event's payload, and nothing is stored here.
    if (reply.shopItem?.ShopID) WorldLogic.instance.dispatchEventWith(mworldEvent.UPDATE_WORLD_NPC_PAY, reply);
  },

  getNpcList: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_LIST),
  onFetNpcMapInfo: (reply: msg.AllRndNPCSC): void => WorldLogic.instance.initNpcListInfo(reply),
  onUnlockNpc: (push: msg.NPCOptOpenSC): void => WorldLogic.instance.updateUnlockNpc(push),

  getWorldNPCRedDot: (): void => GameProxy.sendMessage(PacketID.WS_MSG_WORLD_NPC_RED_DOT),
  onGetNpcRedDot: (reply: msg.ActiveNPCOptionSC): void => WorldLogic.instance.initNPCRedDotInfo(reply),
  onUpdateNpcRedDot: (push: msg.ActiveNPCUpdateSC): void => WorldLogic.instance.updateNPCRedDotInfo(push),
};

// A new packet needs an entry here as well as a handler. The handlers are listed as plain function
// references and none of them uses `this`; they reach their state through the singletons.
mprotoUtil.bind(mworldNpcProto, {
  [PacketID.WS_MSG_WORLD_NPC_INFO]: mworldNpcProto.onGetNpcInfoResp,
  [PacketID.WS_MSG_WORLD_NPC_GIFT]: mworldNpcProto.onNpcGiveGiftResp,
  [PacketID.WS_MSG_WORLD_NPC_EVT]: mworldNpcProto.onGetHelperAffairResp,
  [PacketID.WS_MSG_WORLD_NPC_BATTLE]: mworldNpcProto.onSetNpcBattleResp,
  [PacketID.WS_MSG_WORLD_NPC_TURNTA]: mworldNpcProto.onNpcTurntaResp,
  [PacketID.WS_MSG_WORLD_NPC_BOX]: mworldNpcProto.onGetNpcBoxResp,
  [PacketID.WS_MSG_WORLD_NPC_PAY]: mworldNpcProto.onNpcPayResp,
  [PacketID.WS_MSG_WORLD_NPC_LIST]: mworldNpcProto.onFetNpcMapInfo,
  [PacketID.WS_MSG_WORLD_NPC_UNLOCK]: mworldNpcProto.onUnlockNpc,
  [PacketID.WS_MSG_WORLD_NPC_RED_DOT]: mworldNpcProto.onGetNpcRedDot,
  [PacketID.WS_MSG_WORLD_NPC_FAVOR_UP]: mworldNpcProto.onNpcFavorUpResp,
  [PacketID.WS_MSG_WORLD_NPC_GIVING]: mworldNpcProto.exchangeNpcGiftResp,
  [PacketID.WS_MSG_WORLD_NPC_UPDATE_RED_DOT]: mworldNpcProto.onUpdateNpcRedDot,
});
