/*
 * Asks for an upgrade over plain HTTP and, once the server agrees, carries binary messages in
 * WebSocket frames over the raw stream. Bytes from the stream go through the parser, whose
 * callbacks hand messages to the events, answer pings or end the connection. The ready state goes
 * from 0 to 1 to 3 and guards the ending, so that the owner hears of it once.
 */
import { randomBytes } from 'node:crypto';
import http from 'node:http';
import type { Duplex } from 'node:stream';
import { CLOSE, closeFrame, frame, FrameParser, OP } from '#server/core/FrameParser';
import type { SocketEvents, SocketLike } from '#src/framework/network/socketPlatform';

const MOST_BYTES = 64 * 1024 * 1024;

/** The browser's WebSocket for Node, as far as the game uses it. */
export class NodeSocket implements SocketLike {
  readyState = 0;
  private stream: Duplex | null = null;

  constructor(
    url: string,
    private events: SocketEvents,
  ) {
    const headers = {
      Connection: 'Upgrade',
      Upgrade: 'websocket',
      'Sec-WebSocket-Key': randomBytes(16).toString('base64'),
      'Sec-WebSocket-Version': '13',
    };
    const request = http.get(url.replace(/^ws/, 'http'), { headers });
    request.on('upgrade', (_, stream, head) => this.open(stream, head));
    // An ordinary response means that the server declined to upgrade, so it counts as a failure.
    request.on('response', () => this.fail());
    request.on('error', () => this.fail());
  }

  send(data: Uint8Array): void {
    // Frames from a client must be masked, hence the four random bytes. Before the upgrade there
    // is no stream, and the data is dropped silently.
    this.stream?.write(frame(OP.BINARY, data, randomBytes(4)));
  }

  close(): void {
    this.stream?.end(closeFrame(CLOSE.NORMAL, randomBytes(4)));
  }

  private open(stream: Duplex, head: Buffer): void {
    this.stream = stream;
    this.readyState = 1;
    const parser = new FrameParser(false, MOST_BYTES, {
      // The copy has a buffer of exactly the message's length, whereas a Node buffer may be a view
      // into a larger one.
      message: data => this.events.message(new Uint8Array(data).buffer),
      ping: data => void stream.write(frame(OP.PONG, data, randomBytes(4))),
      close: () => this.close(),
      fault: () => this.fail(),
    });
    stream.on('data', (chunk: Buffer) => parser.push(chunk));
    stream.on('error', () => this.fail());
    stream.on('close', () => this.end());
    this.events.open();
    // The head holds bytes that came along with the upgrade. They are parsed after the open event,
    // so no message precedes it.
    parser.push(head);
  }

  private fail(): void {
    if (this.readyState === 3) return;
    this.events.error();
    this.stream?.destroy();
    // Destroying the stream brings its own close event later, which then finds state 3 and does
    // nothing.
    this.end();
  }

  private end(): void {
    if (this.readyState === 3) return;
    this.readyState = 3;
    this.events.close();
  }
}
