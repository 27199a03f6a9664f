import type { Duplex } from 'node:stream';
import type { WebSocket } from 'ws';
import type { Line } from './Session';

/** A client that does not read what it asks for is cut off. */
const MAX_UNREAD_BYTES = 16 * 1024 * 1024;
/** Each ping queues a pong, which costs far more memory than its few bytes. */
const MAX_PINGS_PER_SECOND = 20;
const CLOSE_NORMAL = 1000;
const CLOSE_UNSUPPORTED_DATA = 1003;

/** The server's end of an open WebSocket. */
export class WebSocketLine implements Line {
  private pings = { since: 0, count: 0 };

  constructor(
    private webSocket: WebSocket,
    private socket: Duplex,
  ) {}

  listen(client: { receive(bytes: Uint8Array): void; closed(): void }): void {
    const { webSocket } = this;
    webSocket.on('message', (data: Buffer, isBinary) => {
      if (isBinary) client.receive(data);
      else webSocket.close(CLOSE_UNSUPPORTED_DATA);
    });
    webSocket.on('ping', data => this.pong(data));
    webSocket.on('close', () => client.closed());
    // A malformed or oversized frame: the library closes the connection with the matching code.
    webSocket.on('error', () => client.closed());
  }

  send(bytes: Uint8Array): void {
    this.webSocket.send(bytes);
    if (this.webSocket.bufferedAmount > MAX_UNREAD_BYTES) this.webSocket.terminate();
  }

  close(): void {
    this.webSocket.close(CLOSE_NORMAL);
  }

  /** Sends an invalid frame, which clients report as an error. */
  cut(): void {
    if (this.socket.writable) this.socket.end(Buffer.from([0xff, 0]));
  }

  private pong(data: Buffer): void {
    const now = performance.now();
    if (now - this.pings.since > 1000) this.pings = { since: now, count: 0 };
    if (++this.pings.count > MAX_PINGS_PER_SECOND) this.webSocket.terminate();
    else if (!this.webSocket.bufferedAmount) this.webSocket.pong(data);
  }
}
