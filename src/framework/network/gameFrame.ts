// One game message: packet id (4 bytes), sequence id (4), flag (2), all most significant byte first, then the body.

export const FRAME_HEAD = 10;
export const ERROR_FLAG = 1;
/** Where frames with the error flag go, whatever id they carry. */
export const ERROR_PACKET = 65535;

export interface GameFrame {
  packetId: number;
  sequenceId: number;
  flag: number;
  body: Uint8Array;
}

export function writeFrame(packetId: number, body?: Uint8Array | null, flag = 0): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(FRAME_HEAD + (body?.length ?? 0));
  const head = new DataView(bytes.buffer);
  head.setUint32(0, packetId);
  head.setUint16(8, flag);
  if (body) bytes.set(body, FRAME_HEAD);
  return bytes;
}

/** Nothing where the bytes are shorter than a header. The body is a view, not a copy. */
export function readFrame(bytes: Uint8Array): GameFrame | null {
  if (bytes.length < FRAME_HEAD) return null;
  const head = new DataView(bytes.buffer, bytes.byteOffset, FRAME_HEAD);
  return {
    packetId: head.getUint32(0),
    sequenceId: head.getUint32(4),
    flag: head.getUint16(8),
    body: bytes.subarray(FRAME_HEAD),
  };
}
