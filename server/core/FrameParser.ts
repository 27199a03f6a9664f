// WebSocket frames (RFC 6455), for both ends.

export const OP = { CONTINUE: 0, TEXT: 1, BINARY: 2, CLOSE: 8, PING: 9, PONG: 10 } as const;
/**
 * The parser itself reports PROTOCOL, BAD_TEXT and TOO_BIG as faults, and takes NORMAL for a close
 * that carries no code.
 */
export const CLOSE = {
  NORMAL: 1000,
  PROTOCOL: 1002,
  UNSUPPORTED: 1003,
  BAD_TEXT: 1007,
  POLICY: 1008,
  TOO_BIG: 1009,
} as const;

/**
 * `fatal` makes malformed bytes throw instead of turning into replacement characters; isUtf8
 * relies on that.
 */
const utf8 = new TextDecoder('utf-8', { fatal: true });

export interface FrameEvents {
  /** A whole message, put together from its fragments. */
  message(data: Buffer, isText: boolean): void;
  ping(data: Buffer): void;
  close(code: number): void;
  /** The other end broke the rules; nothing more will be read. */
  fault(code: number): void;
}

/**
 * Chunks pile up in push until `need` bytes are there, then next takes one frame off the front.
 * After a close or a fault `ended` stays true and further input is dropped.
 */
export class FrameParser {
  private chunks: Buffer[] = [];
  private size = 0;
  /**
   * The first two bytes tell how long the rest of the header is.
   */
  private need = 2;
  private ended = false;
  private fragments: Buffer[] = [];
  private length = 0;
  /**
   * The kind of the message in progress, 0 between messages.
   */
  private opcode = 0;

  constructor(
    /** Clients mask what they send, servers don't. */
    private masked: boolean,
    private mostBytes: number,
    private events: FrameEvents,
  ) {}

  push(chunk: Buffer): void {
    this.chunks.push(chunk);
    this.size += chunk.length;
    // One chunk may hold several frames. For a frame that is cut short, wait has raised `need`, so
    // the chunks are not joined again until enough has come.
    while (!this.ended && this.size >= this.need && this.next());
    if (this.ended) this.chunks = [];
  }

  /** Reads one frame; false where it isn't all here yet. */
  private next(): boolean {
    const data = this.chunks.length === 1 ? this.chunks[0]! : Buffer.concat(this.chunks);
    this.chunks = [data];
    const first = data[0]!;
    const masked = data[1]! >= 128;
    const short = data[1]! & 127;
    // Two bytes, then 2 or 8 for a longer length, then 4 for the mask: a masked payload of 300
    // bytes starts at 8.
    const body = (short === 126 ? 4 : short === 127 ? 10 : 2) + (masked ? 4 : 0);
    if (this.wait(body)) return false;
    const length = short === 126 ? data.readUInt16BE(2) : short === 127 ? Number(data.readBigUInt64BE(2)) : short;
    const opcode = first & 15;
    const whole = first >= 128;
    // Checked before waiting for the payload, so a length over the limit is refused by its header
    // alone and never collected.
    const fault = this.check(first, masked, opcode, whole, length);
    if (fault) return this.fail(fault);
    const end = body + length;
    if (this.wait(end)) return false;
    // A copy, since unmasking writes in place and would otherwise change the caller's chunk.
    const payload = Buffer.from(data.subarray(body, end));
    if (masked) for (let i = 0; i < length; i++) payload[i]! ^= data[body - 4 + (i & 3)]!;
    this.chunks = end < data.length ? [data.subarray(end)] : [];
    this.size -= end;
    this.need = 2;
    return this.take(opcode, whole, payload);
  }

  private wait(bytes: number): boolean {
    this.need = bytes;
    return this.size < bytes;
  }

  private check(first: number, masked: boolean, opcode: number, whole: boolean, length: number): number {
    const control = opcode >= 8;
    const known = control ? opcode <= OP.PONG : opcode <= OP.BINARY;
    // A continuation needs a message in progress, a new text or binary frame needs none. Control
    // frames may come between fragments.
    const inOrder = control || (opcode === OP.CONTINUE) === !!this.opcode;
    if (first & 0x70 || masked !== this.masked || !known || !inOrder || (control && (!whole || length > 125)))
      return CLOSE.PROTOCOL;
    // The limit holds for the sum of the fragments: with 70,000 allowed, 70,000 bytes and then 1
    // more are too many.
    return !control && this.length + length > this.mostBytes ? CLOSE.TOO_BIG : 0;
  }

  private take(opcode: number, whole: boolean, payload: Buffer): boolean {
    if (opcode === OP.PING) this.events.ping(payload);
    else if (opcode === OP.CLOSE) return this.takeClose(payload);
    else if (opcode !== OP.PONG) return this.takeData(opcode, whole, payload);
    return true;
  }

  private takeClose(payload: Buffer): boolean {
    if (payload.length === 1) return this.fail(CLOSE.PROTOCOL);
    // Set before the event, and false stops the loop in push, so frames behind the close are not
    // read. The code is big-endian: bytes 3 and 232 give 1000.
    this.ended = true;
    this.events.close(payload.length ? payload.readUInt16BE(0) : CLOSE.NORMAL);
    return false;
  }

  private takeData(opcode: number, whole: boolean, payload: Buffer): boolean {
    // Continuations carry opcode 0, so the first frame's kind is kept for the whole message.
    this.opcode ||= opcode;
    if (payload.length) this.fragments.push(payload);
    this.length += payload.length;
    if (!whole) return true;
    const isText = this.opcode === OP.TEXT;
    const message = this.fragments.length === 1 ? payload : Buffer.concat(this.fragments);
    this.fragments = [];
    this.opcode = this.length = 0;
    // Checked on the whole message only, because a character may be split between two fragments.
    if (isText && !isUtf8(message)) return this.fail(CLOSE.BAD_TEXT);
    this.events.message(message, isText);
    return true;
  }

  /**
   * Returns false so that callers can pass it on and end the loop in push.
   */
  private fail(code: number): false {
    this.ended = true;
    this.events.fault(code);
    return false;
  }
}

function isUtf8(data: Buffer): boolean {
  try {
    utf8.decode(data);
    return true;
  } catch {
    return false;
  }
}

/** One frame, ready to be written; clients give a mask of four bytes. */
export function frame(opcode: number, payload: Uint8Array, mask?: Uint8Array): Buffer {
  const { length } = payload;
  // Masked, 200 bytes need 2 + 2 + 4 bytes of head, and the second byte is 128 | 126 = 254.
  const extra = length < 126 ? 0 : length < 65536 ? 2 : 8;
  const head = Buffer.alloc(2 + extra + (mask ? 4 : 0));
  head[0] = 128 | opcode;
  head[1] = (mask ? 128 : 0) | (extra === 0 ? length : extra === 2 ? 126 : 127);
  if (extra === 2) head.writeUInt16BE(length, 2);
  if (extra === 8) head.writeBigUInt64BE(BigInt(length), 2);
  if (!mask) return Buffer.concat([head, payload]);
  head.set(mask, 2 + extra);
  // `map` makes a new array, so the caller's payload stays unmasked.
  return Buffer.concat([head, payload.map((byte, i) => byte ^ mask[i & 3]!)]);
}

export function closeFrame(code: number, mask?: Uint8Array): Buffer {
  const payload = Buffer.alloc(2);
  payload.writeUInt16BE(code);
  return frame(OP.CLOSE, payload, mask);
}
