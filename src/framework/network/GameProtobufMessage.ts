/*
 * Turns a packet id and fields into a frame to send, and a received frame back into id, sequence,
 * flag and decoded content.
 */
import { fClass } from '../core/decorators';
import { ProtoManager } from '../proto/ProtoManager';
import { ClientMessage } from './ClientMessage';
import { ERROR_FLAG, ERROR_PACKET, readFrame, writeFrame } from './gameFrame';

@fClass('GameProtobufMessage')
export class GameProtobufMessage extends ClientMessage {
  /** The request that this refuses; 0 for any other message. */
  refusedId = 0;

  setMessage(packetId: number, fields?: object | null): void {
    // Packet id 0 leaves the message as it was, without writing a frame.
    if (!packetId) return;
    this.packetId = packetId;
    this.write(ProtoManager.encodeMsg2Bytes(packetId, fields));
  }

  write(body?: Uint8Array | null): void {
    this.bytes = writeFrame(this.packetId, body);
  }

  /** False where the bytes are no frame. */
  parser(bytes: Uint8Array): boolean {
    const frame = readFrame(bytes);
    if (!frame) return false;
    const isRefusal = frame.flag === ERROR_FLAG;
    // Set before decoding, because the id selects how the body is read. A refusal of packet 257
    // gets the id ERROR_PACKET and keeps 257 in refusedId.
    this.packetId = isRefusal ? ERROR_PACKET : frame.packetId;
    // Clearing a message does not reset this field, so one from the pool needs the 0 written here.
    this.refusedId = isRefusal ? frame.packetId : 0;
    this.sequenceId = frame.sequenceId;
    this.flag = frame.flag;
    this.content = ProtoManager.decodeBytes2Msg(this.packetId, frame.body);
    return true;
  }
}
