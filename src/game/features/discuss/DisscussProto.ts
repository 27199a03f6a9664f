/*
 * Sends the requests of comment threads and turns their answers into events on DisscussLogic. A
 * request goes out through GameProxy under a packet id, and the table at the end binds the same id
 * to the handler of its answer. List and like answers are dispatched whole, while the answer to a
 * new comment or a reply is cut down to its auditInfo. The request functions return nothing, so a
 * screen learns the outcome by listening for the events.
 */
import { type EventWith, mtrace } from '#src/framework';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil } from '#src/game/net/ProtoUtil';
import type { AuditInfo, CommentLikeSC, CommentListSC, CommentNoteSC, PublishCommentSC } from '#src/gen/messages';
import { mdisscussEvent } from './DisscussEvent';
import { DisscussLogic } from './DisscussLogic';

const { UPDATE_LIST, UPDATE_DISSCUSS, UPDATE_DISSCUSS_LIKE } = mdisscussEvent.DISSCUSS_EVENT_ID;

/**
 * The log entry comes first, so the trace has it even if a listener throws.
 */
function report<T>(event: EventWith<T>, data: T): void {
  mtrace.log(event, data);
  DisscussLogic.instance.dispatchEventWith(event, data);
}

/**
 * Comments and replies share this path. DisscussLogic.onTaken is called before the listeners of
 * UPDATE_DISSCUSS hear of the text.
 */
function onTaken(text: AuditInfo): void {
  DisscussLogic.instance.onTaken(text);
  report(UPDATE_DISSCUSS, text);
}

/** Nothing is stored: the open thread screen keeps what it shows. */
export const mdisscusseProto = {
  /** Page 0 is answered as page 1. */
  getDisscussReq: (configId: number, functionId: number, sortType: number, page: number): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_DISSCUSS_LIST, { functionId, configId, sortType, page }),
  onGetDisscussResp: (reply: CommentListSC): void => report(UPDATE_LIST, reply),

  sendDisscussReq: (configId: number, functionId: number, content: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_DISSCUSS_SEND, { functionId, configId, content }),
  onSendDisscussResp: ({ auditInfo }: PublishCommentSC): void => onTaken(auditInfo),

  /** A reply to the comment `uid`. */
  sendAudiReq: (configId: number, functionId: number, uid: string, content: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_DISSCUSS_REPLAY_SEND, { functionId, configId, uid, content }),
  onSendAudiResp: ({ auditInfo }: CommentNoteSC): void => onTaken(auditInfo),

  sendLikeReq: (configId: number, functionId: number, uid: string): void =>
    GameProxy.sendMessage(PacketID.WS_MSG_DISSCUSS_LIKE, { functionId, configId, uid }),
  onSendLikeResp: (reply: CommentLikeSC): void => report(UPDATE_DISSCUSS_LIKE, reply),
};

// The handlers are handed over as bare functions. That works because none of them uses `this`.
mprotoUtil.bind(mdisscusseProto, {
  [PacketID.WS_MSG_DISSCUSS_LIST]: mdisscusseProto.onGetDisscussResp,
  [PacketID.WS_MSG_DISSCUSS_SEND]: mdisscusseProto.onSendDisscussResp,
  [PacketID.WS_MSG_DISSCUSS_REPLAY_SEND]: mdisscusseProto.onSendAudiResp,
  [PacketID.WS_MSG_DISSCUSS_LIKE]: mdisscusseProto.onSendLikeResp,
});
