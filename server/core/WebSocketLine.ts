import { createHash } from 'node:crypto';
import type { IncomingMessage } from 'node:http';
import type { Duplex } from 'node:stream';
import { CLOSE, closeFrame, frame, FrameParser, OP } from './FrameParser';
import type { Line } from './Session';

const GUID = '258EAFA5-E914-47DA-95CA-C5AB0DC85B11';
/** A client that doesn't read what it asks for is cut off. */
const MOST_UNREAD_BYTES = 16 * 1024 * 1024;
const MS_TO_CLOSE = 2000;

export const acceptKey = (key: string): string =>
  createHash('sha1')
    .update(key + GUID)
    .digest('base64');

/** Answers the handshake. Nothing for a request that is none; it gets its refusal. */
export function accept(request: IncomingMessage, socket: Duplex): boolean {
  const { upgrade = '', 'sec-websocket-key': key = '', 'sec-websocket-version': version } = request.headers;
  const valid = request.method === 'GET' && upgrade.toLowerCase() === 'websocket' && /^[\w+/]{22}==$/.test(key);
  if (valid && version === '13') {
    socket.write(
      `HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: ${acceptKey(key)}\r\n\r\n`,
    );
    return true;
  }
  socket.end(
    `HTTP/1.1 ${valid ? '426 Upgrade Required' : '400 Bad Request'}\r\nSec-WebSocket-Version: 13\r\nConnection: close\r\n\r\n`,
  );
  return false;
}

/** The server's end of a WebSocket whose handshake is done. */
export class WebSocketLine implements Line {
  private closing = false;
  private parser: FrameParser;

  constructor(
    private socket: Duplex,
    mostBytes: number,
    onMessage: (bytes: Uint8Array) => void,
    onClosed: () => void,
  ) {
    this.parser = new FrameParser(true, mostBytes, {
      message: (data, isText) => (isText ? this.bye(CLOSE.UNSUPPORTED) : onMessage(data)),
      ping: data => this.write(frame(OP.PONG, data)),
      close: () => this.bye(CLOSE.NORMAL),
      fault: code => this.bye(code),
    });
    socket.on('close', onClosed);
    socket.on('end', () => socket.end());
    socket.on('data', (chunk: Buffer) => {
      if (!this.closing) this.parser.push(chunk);
    });
  }

  /** What arrived together with the handshake. */
  feed(chunk: Buffer): void {
    if (chunk.length) this.parser.push(chunk);
  }

  send(bytes: Uint8Array): void {
    this.write(frame(OP.BINARY, bytes));
    if (this.socket.writableLength > MOST_UNREAD_BYTES) this.socket.destroy();
  }

  close(): void {
    this.bye(CLOSE.NORMAL);
  }

  /** A frame that breaks the rules: clients report it as an error. */
  cut(): void {
    this.write(Buffer.from([0xff, 0]));
    this.closing = true;
    this.socket.end();
  }

  private bye(code: number): void {
    if (this.closing) return;
    this.write(closeFrame(code));
    this.closing = true;
    this.socket.end();
    setTimeout(() => this.socket.destroy(), MS_TO_CLOSE).unref();
  }

  private write(data: Buffer): void {
    if (!this.closing && this.socket.writable) this.socket.write(data);
  }
}
