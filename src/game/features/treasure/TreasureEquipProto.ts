/*
 * Ties the treasure messages to the logics: request functions send a packet through GameProxy, and
 * response functions hand the reply to the equip, pavilion or draw logic. Requests return nothing;
 * the result arrives later through the table at the end, which maps a packet id to the function
 * for its reply. Request and reply share that id. No state is kept here, so the outcome is to be
 * read from the logics or their events.
 */
import { mtrace } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type {
  CostItemInfo,
  JewelleryActivateSC,
  JewelleryAwakenSC,
  JewelleryChallengeSC,
  JewelleryDrawExchangeInfoSC,
  JewelleryDrawInfoSC,
  JewelleryDrawSC,
  JewelleryGetDrawGiftSC,
  JewelleryGiftInfoSC,
  JewelleryInfoSC,
  JewelleryTalentSC,
  JewelleryUpLvSC,
  JewelleryUpStarSC,
} from '#src/gen/messages';
import { TreasureDrawLogic } from './TreasureDrawLogic';
import { mtreasureEquipEvent } from './TreasureEquipEvent';
import { TreasureEquipLogic } from './TreasureEquipLogic';
import { TreasurePavilionLogic } from './TreasurePavilionLogic';

/**
 * The logics are looked up inside the functions, when a reply arrives, so binding the table does
 * not create them.
 */
export const mtreasureEquipProto = {
  allTreasureDetailReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DETAIL),
  allTreasureDetailRes: (reply: JewelleryInfoSC): void => TreasureEquipLogic.instance.onUpdateTreasureData(reply),

  // ---- growth ----

  activateTreasureReq: (modelId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_ACTIVATE, { modelId }),
  activateTreasureRes: (reply: JewelleryActivateSC): void => TreasureEquipLogic.instance.onTreasureEquipActivate(reply),

  // Sends no costs, unlike the star and the awakening. Without a second argument quick goes out as
  // 0.
  upgradeLevelReq: (modelId: number, quick = 0): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_UP_LEVEL, { modelId, quick }),
  upgradeLevelRes: (reply: JewelleryUpLvSC): void => TreasureEquipLogic.instance.onTreasureUpgrade(reply),

  // The costs name bag stacks by uid and count, the form in which checkNeedMeterials fills its out
  // list. That list is complete only if the check returned true.
  upgradeStarReq: (modelId: number, costInfos: CostItemInfo[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_UP_STAR, { modelId, costInfos }),
  upgradeStarRes: (reply: JewelleryUpStarSC): void => TreasureEquipLogic.instance.onTreasureUpStar(reply),

  treasureAwakeReq: (modelId: number, costInfos: CostItemInfo[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_AWAKE, { modelId, costInfos }),
  treasureAwakeRes: (reply: JewelleryAwakenSC): void => TreasureEquipLogic.instance.onTreasureAwake(reply),

  // ---- the pavilion ----

  treasureChallengeReq: (modelId: number, star: number, dlgId: number, option: number, param: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_CHALLENGE, { modelId, star, dlgId, option, param }),
  treasureChallengeResp: (reply: JewelleryChallengeSC): void => TreasurePavilionLogic.instance.onChallengeResp(reply),

  treasureTalentInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_TALENT),
  treasureTalentInfoResp: (reply: JewelleryTalentSC): void => TreasurePavilionLogic.instance.onTalentInfoResp(reply),

  treasureActTalentReq: (talentId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_ACT_TALENT, { talentId }),
  // Passes on nothing from the reply, unlike the other responses, so the logic learns just that an
  // answer has come.
  treasureActTalentResp: (): void => TreasurePavilionLogic.instance.onActTalentResp(),

  // Gifts are told apart by shop type and gift type together. The pair is nested in typeInfo, as
  // it is in the reply that onGiftsResp reads.
  treasureGiftsReq: (shopType: number, giftType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_GIFT, { typeInfo: { shopType, giftType } }),
  treasureGiftsResp: (reply: JewelleryGiftInfoSC): void => TreasurePavilionLogic.instance.onGiftsResp(reply),

  treasurePickGiftReq: (shopType: number, giftType: number, giftId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DRAW_GIFT, { typeInfo: { shopType, giftType }, giftId }),
  treasurePickGiftResp: (reply: JewelleryGetDrawGiftSC): void => TreasurePavilionLogic.instance.onPickGiftResp(reply),

  // ---- draws ----

  drawReq: (drawType: number, pool: number, count: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DRAW, { drawType, type: pool, count }),
  // Besides drawReq this can answer sendExchangeRewardReq, so do not assume here that a plain draw
  // was asked for.
  drawRes: (reply: JewelleryDrawSC): void => TreasureEquipLogic.instance.onTreasureDraw(reply),

  // The reply brings the total and the open pools of this draw type; until the first one
  // getDrawPools gives undefined for it.
  treasureDrawInfoReq: (drawType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DRAW_INFO, { drawType }),
  treasureDrawInfoResp: (reply: JewelleryDrawInfoSC): void => TreasureEquipLogic.instance.onTreasureDrawInfo(reply),

  sendScoreDrawInfoReq: (drawType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE_INFO, { drawType }),
  onScoreDrawInfoResp(reply: JewelleryDrawExchangeInfoSC): void {
    mtrace.log('--珍宝抽奖兑换总信息--', reply);
    // The score is set before the event, which carries no data, so listeners can read the new
    // value from TreasureDrawLogic.
    TreasureDrawLogic.instance.setDrawScore(reply.drawType, reply.unCostDrawTimes);
    TreasureDrawLogic.instance.dispatchEventWith(mtreasureEquipEvent.DRAW.DRAW_REWARD_UPDATE);
  },

  /** Has no reply of its own: a reward is pushed, or the reply of a draw. */
  sendExchangeRewardReq: (drawType: number, exchangeType: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE, { drawType, exchangeType }),
};

// Runs once the object above exists, when the module is loaded. A new reply needs an entry here as
// well as a function. The functions are passed without their object, which works because none of
// them uses this. The exchange packet has no entry, as it gets no reply under its own id.
mprotoUtil.bind(mtreasureEquipProto, {
  [PacketID.WS_MSG_TREASURE_DETAIL]: mtreasureEquipProto.allTreasureDetailRes,
  [PacketID.WS_MSG_TREASURE_ACTIVATE]: mtreasureEquipProto.activateTreasureRes,
  [PacketID.WS_MSG_TREASURE_UP_LEVEL]: mtreasureEquipProto.upgradeLevelRes,
  [PacketID.WS_MSG_TREASURE_UP_STAR]: mtreasureEquipProto.upgradeStarRes,
  [PacketID.WS_MSG_TREASURE_AWAKE]: mtreasureEquipProto.treasureAwakeRes,
  [PacketID.WS_MSG_TREASURE_CHALLENGE]: mtreasureEquipProto.treasureChallengeResp,
  [PacketID.WS_MSG_TREASURE_TALENT]: mtreasureEquipProto.treasureTalentInfoResp,
  [PacketID.WS_MSG_TREASURE_ACT_TALENT]: mtreasureEquipProto.treasureActTalentResp,
  [PacketID.WS_MSG_TREASURE_GIFT]: mtreasureEquipProto.treasureGiftsResp,
  [PacketID.WS_MSG_TREASURE_DRAW_GIFT]: mtreasureEquipProto.treasurePickGiftResp,
  [PacketID.WS_MSG_TREASURE_DRAW]: mtreasureEquipProto.drawRes,
  [PacketID.WS_MSG_TREASURE_DRAW_INFO]: mtreasureEquipProto.treasureDrawInfoResp,
  [PacketID.WS_MSG_TREASURE_DRAW_EXCHANGE_INFO]: mtreasureEquipProto.onScoreDrawInfoResp,
});
