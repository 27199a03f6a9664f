/*
 * Sends the requests about soul jades and applies the replies. A handler first writes the jades it
 * received into the player's hero records, then shows any goods, and finally tells the listeners
 * through `KnightSoulJadeLogic`. That order matters, because both the listeners and the search for
 * new bonuses read the hero records. Handlers are bound to their packet ids at the end, as the
 * module loads.
 */
import type { ItemNum } from '#src/game/config/ItemNum';
import { mknightEvent } from '#src/game/features/knight/KnightEvent';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import { muser } from '#src/game/player/UserData';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import type * as M from '#src/gen/messages';
import { KnightSoulJadeLogic } from './KnightSoulJadeLogic';

const EVENT = mknightEvent.KNIGHT_SOUL_JADE_EVENT;

/** With a hero, what the change has switched on is announced after the listeners have redrawn. */
function tell(event: keyof typeof EVENT, gainerUId?: string): void {
  // The logic object is the one that dispatches, so listeners have to register there and not on
  // this module.
  KnightSoulJadeLogic.instance.dispatchEventWith(event);
  if (gainerUId) KnightSoulJadeLogic.instance.checkNewSuitOrResonanceActive(gainerUId);
}

const showGoods = (list: ItemNum[]): void =>
  muiUtil.showReward(list, undefined, { isSort: true, zindex: POPUP_ZINDEX.AT_ONCE });

export const mknightSoulJadeProto = {
  // `putOnMap` goes from slot to the uuid of a stack, the shape that `getOneKeyDressMap` returns.
  toSoulJadeDressOnReq: (roleUId: string, putOnMap: Record<number, string>): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_DRESS_ON, { roleUId, putOnMap }),
  onSoulJadeDressOnRes({ roleUId, exquisiteList }: M.PlayerExquisiteSC): void {
    muser.myData.updateRoleSoulJade(roleUId, exquisiteList);
    tell(EVENT.DRESS_ON, roleUId);
  },

  toSoulJadeExchangeReq: (roleUId: string, pos: number, roleUIdSrc: string, posSrc: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_EXCHANGE, { roleUId, pos, roleUIdSrc, posSrc }),
  onSoulJadeExchangeRes({ roleUId, exquisiteList, roleUIdSrc, exquisiteSrcList }: M.ExchangeExquisiteSC): void {
    muser.myData.updateRoleSoulJade(roleUId, exquisiteList);
    // Both heroes must be up to date before the event goes out, or a listener would see the
    // exchanged jades in a half-changed state. New bonuses are announced only for `roleUId`, not
    // for the hero on the other side.
    muser.myData.updateRoleSoulJade(roleUIdSrc, exquisiteSrcList);
    tell(EVENT.EXCHANGE, roleUId);
  },

  /** `ALL_SLOTS` takes off every jade. */
  toSoulJadeDressOffReq: (roleUId: string, pos: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_DRESS_OFF, { roleUId, pos }),
  onSoulJadeDressOffRes({ roleUId, exquisiteList }: M.PlayerExquisiteSC): void {
    muser.myData.updateRoleSoulJade(roleUId, exquisiteList);
    // No hero is passed, so nothing is announced after taking jades off.
    tell(EVENT.DRESS_OFF);
  },

  toSoulJadeUpLevelReq: (roleUId: string, pos: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_UP_LEVEL, { roleUId, pos }),
  onSoulJadeUpLevelRes({ roleUId, exquisite }: M.LvUpExquisiteSC): void {
    // The reply carries a single jade, so only that one is updated and not the whole list. A
    // higher level is followed by the search for new bonuses, as with dressing.
    muser.myData.updateRoleSoulJadeInfo(roleUId, exquisite);
    tell(EVENT.UP_LEVEL, roleUId);
  },

  toSoulJadeSmeltReq: (meltingList: string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_SMELT, { meltingList }),
  // The reply names only the goods gained. The smelted jades are not removed from the bag here.
  onSoulJadeSmeltRes({ meltingRwList }: M.MeltingExquisiteSC): void {
    showGoods(meltingRwList);
    tell(EVENT.SMELT);
  },

  toSoulJadeResetBagReq: (resetList: string[]): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_RESET_BAG, { resetList }),
  // Uses nothing from the reply: it only passes on that the reset has happened, and unlike the
  // reset of a worn jade it shows no goods.
  onSoulJadeResetBagRes: (): void => tell(EVENT.RESET_BAG),

  toSoulJadeResetDressReq: (roleUId: string, pos: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_SOUL_JADE_RESET_DRESS, { roleUId, pos }),
  onSoulJadeResetDressRes({ roleUId, exquisite, resetRwList }: M.ResetRoleExquisiteSC): void {
    // The jade is updated before the goods are shown and the event is sent, so whatever reads the
    // hero from then on finds the reset level.
    muser.myData.updateRoleSoulJadeInfo(roleUId, exquisite);
    showGoods(resetRwList);
    tell(EVENT.RESET_DRESS);
  },
};

mprotoUtil.bind(mknightSoulJadeProto, {
  [PacketID.WS_MSG_SOUL_JADE_DRESS_ON]: mknightSoulJadeProto.onSoulJadeDressOnRes,
  [PacketID.WS_MSG_SOUL_JADE_EXCHANGE]: mknightSoulJadeProto.onSoulJadeExchangeRes,
  [PacketID.WS_MSG_SOUL_JADE_DRESS_OFF]: mknightSoulJadeProto.onSoulJadeDressOffRes,
  [PacketID.WS_MSG_SOUL_JADE_UP_LEVEL]: mknightSoulJadeProto.onSoulJadeUpLevelRes,
  [PacketID.WS_MSG_SOUL_JADE_SMELT]: mknightSoulJadeProto.onSoulJadeSmeltRes,
  [PacketID.WS_MSG_SOUL_JADE_RESET_BAG]: mknightSoulJadeProto.onSoulJadeResetBagRes,
  [PacketID.WS_MSG_SOUL_JADE_RESET_DRESS]: mknightSoulJadeProto.onSoulJadeResetDressRes,
});
