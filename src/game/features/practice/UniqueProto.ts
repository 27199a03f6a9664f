/*
 * Carries the messages of the practice rooms between the server and `UniqueLogic`. The request
 * functions only send; answers reach the handlers through the table bound at the end. A handler
 * updates `UniqueLogic` first and announces the change afterwards, so listeners read the new
 * state. Record replies are announced on `UniqueLogic`; a start, a speed-up and a claim go out on
 * the event bus.
 */
import { mevent, mtrace } from '#src/framework';
import type { ComprehendCS, ReduceTimeCS } from '#src/gen/fields';
import type * as msg from '#src/gen/messages';
import { POPUP_ZINDEX } from '#src/game/shell/alerts/PopupLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import { PkgBundleName } from '#src/game/config/PkgBundleName';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { RoomAddress } from './UniqueConst';
import { muniqueEvent } from './UniqueEvent';
import { UniqueLogic } from './UniqueLogic';

const { UPDATE_RECORD, UPDATE_UNIQUE_CAMPREHEND, UPDATE_UNIQUE_REDUCETIME, UPDATE_UNIQUE_REWARD } =
  muniqueEvent.UNIQUE_EVENT_ID;
const SUCCESS = 0;
/** The `itemType` of the book that was aimed at. */
const MAIN_KIND = 0;

export const muniqueProto = {
  sendUniqueCamprehendSkillReq: (room: RoomAddress): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_COMPREHAND_SKILL, room),
  onUniqueCamprehendSkillResp({ comperhendInfo }: msg.ComprehendSkillSC): void {
    mtrace.log('practice room', comperhendInfo.buildId);
    UniqueLogic.instance.updateUniqueData(comperhendInfo);
    UniqueLogic.instance.dispatchEventWith(UPDATE_RECORD, comperhendInfo);
  },

  sendUniqueCamprehendReq: (fields: ComprehendCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_COMPREHAND, fields),
  onUniqueCamprehendResp({ comperhendInfo }: msg.ComprehendSC): void {
    mtrace.log('comprehension started', comperhendInfo.buildId);
    UniqueLogic.instance.updateUniqueData(comperhendInfo);
    // Carries no data, so listeners fetch the new record from `UniqueLogic`.
    mevent.dispatchFEventWith(UPDATE_UNIQUE_CAMPREHEND);
  },

  /** The item 0 with the count 0 asks for the free completion. */
  sendUniqueReduceTimeReq: (fields: ReduceTimeCS): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_REDUCETIME, fields),
  onUniqueReduceTimeResp({ mapId, buildId, endTime }: msg.ReduceTimeSC): void {
    mtrace.log('comprehension sped up', buildId, endTime);
    // The reply brings only the new end, and the other fields of the record stay.
    UniqueLogic.instance.updateTime(mapId, buildId, endTime);
    mevent.dispatchFEventWith(UPDATE_UNIQUE_REDUCETIME);
  },

  sendUniqueRewardReq: (room: RoomAddress): void => GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_GETREWARD, room),
  onUniqueRewardResp({ mapId, buildId, retCode, itemList: list, itemType }: msg.GetRewardSC): void {
    mtrace.log('comprehension claimed', buildId, retCode);
    // An `endTime` of 0 makes the room empty for `getRoomStatus`. With any other code the record
    // keeps its time, so a finished room stays finished.
    if (retCode === SUCCESS) UniqueLogic.instance.updateTime(mapId, buildId, 0);
    // Only a reward of the main kind gets this title picture; for others `titleImg` is undefined.
    const titleImg = itemType === MAIN_KIND ? `ui://${PkgBundleName.Unique}/J_lw_title` : undefined;
    muiUtil.showReward(list, undefined, { titleImg, zindex: POPUP_ZINDEX.AT_ONCE });
    mevent.dispatchFEventWith(UPDATE_UNIQUE_REWARD, { mapId, buildId });
  },

  getAllPracticeRoomReq: (): void => GameProxy.sendMessage(PacketID.WS_MSG_UNIQUE_GETALLROOM),
  // Rebuilds all summaries, while the push below refiles a single room. `UniqueLogic` announces
  // both itself.
  onGetAllPracticeRoomRes: (reply: msg.ComprehendSingleListSC): void => UniqueLogic.instance.setAllRooms(reply),
  onPushPracticeRoomChange: (push: msg.PushComprehendSingleSC): void => UniqueLogic.instance.updateOneRoom(push),
};

// Runs when this module is first imported, so replies have handlers only after that. The handlers
// don't use `this` and can be passed as bare functions. The room-state packet has no request here:
// it comes as a push. A new reply needs its entry in this table.
mprotoUtil.bind(muniqueProto, {
  [PacketID.WS_MSG_UNIQUE_COMPREHAND_SKILL]: muniqueProto.onUniqueCamprehendSkillResp,
  [PacketID.WS_MSG_UNIQUE_COMPREHAND]: muniqueProto.onUniqueCamprehendResp,
  [PacketID.WS_MSG_UNIQUE_REDUCETIME]: muniqueProto.onUniqueReduceTimeResp,
  [PacketID.WS_MSG_UNIQUE_GETREWARD]: muniqueProto.onUniqueRewardResp,
  [PacketID.WS_MSG_UNIQUE_GETALLROOM]: muniqueProto.onGetAllPracticeRoomRes,
  [PacketID.WS_MSG_UNIQUE_ROOM_STATE_CHAGNE]: muniqueProto.onPushPracticeRoomChange,
});
