/*
 * Sends recruitment requests and carries the server's replies and pushes into RecruitLogic, which
 * keeps the state and dispatches the events that announce changes. The three draw replies take one
 * path: the result event first, then the fallback list for a player who has left the main screen,
 * then the score event. Replies about the prayer target and the wish lists are dropped while a
 * newer save is still unanswered, so a late answer cannot undo a later choice. The table at the
 * end ties packet ids to the handlers.
 */
import { mmodule, mtrace } from '#src/framework';
import type { ItemNum } from '#src/game/config/ItemNum';
import { ModuleName } from '#src/game/config/ModuleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { muiUtil } from '#src/game/shell/UIUtil';
import type * as M from '#src/gen/messages';
import { mRecruitEventEvent } from './RecruitEvent';
import { RecruitLogic } from './RecruitLogic';

const EVENT = mRecruitEventEvent.RECRUIT_EVENT_ID;

/** Where the player has left before the answer, the cards are not dealt; what came of the draw is shown all the same. */
function showIfLeft(heroes: readonly M.SummonRole[], items: readonly ItemNum[]): void {
  if (mmodule.isShowByModule(ModuleName.RecruitMainModule)) return;
  // The paid draw has ended without the main screen, so the flag is cleared here; left set, it
  // would hold back that screen's next entrance.
  RecruitLogic.instance.Set_zmAnim = false;
  // Heroes come first, as items, and only the new ones; the other rewards follow. Two heroes of
  // whom one is new, with one ticket, give a list of two entries.
  muiUtil.showReward([...RecruitLogic.instance.getNewHeroItems(heroes), ...items]);
}

export const mrecruitProto = {
  // ---- draws ----

  sendRecruitRoleReq(type: number, num: number, camp = 0): void {
    // One field serves ordinary and score draws alike, so a second request sent before the first
    // reply would replace the pool that the first reply belongs to. RecruitLogic.isDrawPending
    // tells whether a draw is still open.
    RecruitLogic.instance.drawnPool = type;
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_ROLE, { type, num, camp });
  },
  onSendRecruitRoleResp(reply: M.SummonRoleSC): void {
    mtrace.log('onSendRecruitRoleResp');
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_RESULT, reply);
    showIfLeft(reply.roleList, reply.disItems);
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_SCORE);
  },

  // Leaves drawnPool alone: after a prayer it still names the pool of the last ordinary or score
  // draw.
  sendRecruitJHLReq(roleId: number, num: number, moneyType: number): void {
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_JHL, { roleId, num, moneyType });
  },
  onsendRecruitJHLResp(reply: M.SummonSpecialSC): void {
    mtrace.log('onsendRecruitJHLResp');
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_JHL, reply);
    showIfLeft(reply.roleList, reply.items);
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_SCORE);
  },

  sendScoreRecruitReq(type: number): void {
    RecruitLogic.instance.drawnPool = type;
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_REQ_SCORE_RECRUIT, { type });
  },
  onScoreRecruitResp(reply: M.SummonScoreExchangeSC): void {
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_SCORE_RECRUIT_RESULT, reply);
    showIfLeft(reply.roleList, reply.disItems);
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_SCORE);
  },

  sendRecruitMarqueeReq: (heroes: { roleCfgId: number[] }): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_REQ_MARQUEE, heroes),

  // ---- counters ----

  getRecruitCommReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_BD),
  onGetRecruitCommReqResp(record: M.SummonTimesSC): void {
    mtrace.log('onGetRecruitCommReqResp');
    // Stored before the event goes out, so that a listener reading noviceDrawsLeft or wishUnlock
    // gets the new counters.
    RecruitLogic.instance.updateBdData(record);
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_BD, record);
  },

  sendScoreRecruitInfoReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_REQ_SCORE_EXCHANGE_INFO),
  onScoreRecruitInfoResp({ times }: M.SummonScoreExchangeInfoSC): void {
    mtrace.log('onScoreRecruitInfoResp', times);
    // Replaces the counters of all pools with a copy. A pool absent from the reply has no entry
    // afterwards, and exchangeRedDot counts it as 0.
    RecruitLogic.instance.recruitScore = { ...times };
  },
  onScoreRecruitInfoUpdateResp({ type, times }: M.SummonScoreExchangeUpdateSC): void {
    // Here times is the total for one pool, not a record by pool; it is assigned and not added,
    // and the other pools keep theirs.
    RecruitLogic.instance.recruitScore[type] = times;
    RecruitLogic.instance.dispatchEventWith(EVENT.UPDATE_RECRUIT_REWARD);
  },
  /** Has no reply: the reward and the new counter are pushed. */
  sendRechangeRewardReq: (type: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_REQ_EXCHANGE_REWARD, { type }),

  // ---- prayer target ----

  getJHL: (): void => GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_JHL_GET),
  saveJHL: (roleId: number): void => GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_JHL_SAVE, { roleId }),
  // Answers both the query and the save. With A saved and then B, the answer for A arrives while B
  // is still waiting and is ignored, and the answer for B is applied. This needs a request to stop
  // counting as waiting by the time its own reply is handled.
  onSaveJHLResp({ roleId }: M.SpecialTarSC): void {
    // Another choice may have been sent since.
    if (!GameProxy.instance.isWaitingFor(PacketID.WS_MSG_RECRUIT_JHL_SAVE))
      RecruitLogic.instance.updateJHLRoleId(roleId);
  },

  // ---- wish lists ----

  getRecruitWishRoleListReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_WISH_ROLE),
  onGetRecruitWishRoleListResp(reply: M.WishRoleSC): void {
    mtrace.log('onGetRecruitWishRoleListResp');
    RecruitLogic.instance.setWishRoles(reply);
  },

  // Each request carries all three lists, so a change to one camp must send the other two along as
  // they stand.
  sendSetRecruitWishRoleListReq: (justRoles: number[], villainRoles: number[], neutralRoles: number[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE, { justRoles, villainRoles, neutralRoles }),
  // Updates the confirmed lists only; the editor's working copy stays as it is, whereas the full
  // reply handled by setWishRoles resets it. This path also reports the player's own camp to
  // analytics.
  onSetRecruitWishRoleListResp(reply: M.SetWishRoleSC): void {
    mtrace.log('onSetRecruitWishRoleListResp');
    // A later change names all the wishes anew.
    if (!GameProxy.instance.isWaitingFor(PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE))
      RecruitLogic.instance.updateWishRoles(reply);
  },

  onCompletedAddRoleResp(push: M.RealizedAddSC): void {
    mtrace.log('onCompletedAddRoleResp');
    RecruitLogic.instance.addWishCompletedRoles(push);
  },
};

mprotoUtil.bind(mrecruitProto, {
  [PacketID.WS_MSG_RECRUIT_ROLE]: mrecruitProto.onSendRecruitRoleResp,
  [PacketID.WS_MSG_RECRUIT_JHL]: mrecruitProto.onsendRecruitJHLResp,
  [PacketID.WS_MSG_RECRUIT_BD]: mrecruitProto.onGetRecruitCommReqResp,
  [PacketID.WS_MSG_RECRUIT_JHL_GET]: mrecruitProto.onSaveJHLResp,
  [PacketID.WS_MSG_RECRUIT_JHL_SAVE]: mrecruitProto.onSaveJHLResp,
  [PacketID.WS_MSG_RECRUIT_WISH_ROLE]: mrecruitProto.onGetRecruitWishRoleListResp,
  [PacketID.WS_MSG_RECRUIT_WISH_SET_ROLE]: mrecruitProto.onSetRecruitWishRoleListResp,
  [PacketID.WS_MSG_RECRUIT_WISH_ADD_COMPLETED_ROLE]: mrecruitProto.onCompletedAddRoleResp,
  [PacketID.WS_MSG_RECRUIT_REQ_SCORE_EXCHANGE_INFO]: mrecruitProto.onScoreRecruitInfoResp,
  [PacketID.WS_MSG_RECRUIT_REQ_SCORE_RECRUIT]: mrecruitProto.onScoreRecruitResp,
  [PacketID.WS_MSG_RECRUIT_SCORE_EXCHANGE_UPDATE]: mrecruitProto.onScoreRecruitInfoUpdateResp,
});
