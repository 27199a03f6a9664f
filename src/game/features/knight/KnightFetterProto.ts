/*
 * Links the fetter messages to `KnightFetterLogic`. Requests go out through `GameProxy` and return
 * nothing; the outcome comes back through the reply handlers, which hand the message on unchanged
 * for the logic to store and announce.
 */
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { PushFetterInfoSC, RoleFetterActivitySC, RoleFetterListSC } from '#src/gen/messages';
import { KnightFetterLogic } from './KnightFetterLogic';

export const mknightFetterProto = {
  fetterInfoReq: (roleUId: string): void => GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_FETTER_LIST, { roleUId }),
  fetterInfoResp: (reply: RoleFetterListSC): void => KnightFetterLogic.instance.onGetFetterList(reply),

  fetterActivityReq: (roleUId: string, orderId: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_KNIGHT_FETTER_ACTIVE, { roleUId, orderId }),
  fetterActivityResp: (reply: RoleFetterActivitySC): void => KnightFetterLogic.instance.onActiveFetter(reply),

  fetterUpdateResp: (push: PushFetterInfoSC): void => KnightFetterLogic.instance.onUpdateFetterInfo(push),
};

// Runs once, when the module is loaded, so the module must be imported before the first of these
// messages arrives. The update has no request: the server sends it by itself.
mprotoUtil.bind(mknightFetterProto, {
  [PacketID.WS_MSG_KNIGHT_FETTER_LIST]: mknightFetterProto.fetterInfoResp,
  [PacketID.WS_MSG_KNIGHT_FETTER_ACTIVE]: mknightFetterProto.fetterActivityResp,
  [PacketID.WS_MSG_KNIGHT_FETTER_UPDATE]: mknightFetterProto.fetterUpdateResp,
});
