/*
 * Joins client and server by queueing each open, send and close on the server's clock, while
 * `readyState` goes from 0 through 1 to 3, or straight to 3, and never back.
 */
import type { GameServer } from '#server/core/GameServer';
import type { SocketEvents, SocketLike } from '#src/framework/network/socketPlatform';

/** A client's socket that leads to a game server in the same process. All arrives when the server's clock moves. */
export class MemorySocket implements SocketLike {
  readyState = 0;
  private client: ReturnType<GameServer['open']> | null = null;

  constructor(
    private game: GameServer,
    private events: SocketEvents,
  ) {
    if (!game.trouble.deaf) this.soon(() => this.open());
  }

  send(data: Uint8Array<ArrayBuffer>): void {
    // Copied at once, since the caller may reuse its array before the delivery.
    const copy = data.slice();
    this.soon(() => this.client?.receive(copy));
  }

  close(): void {
    this.soon(() => this.end());
  }

  private open(): void {
    if (this.readyState) return;
    this.readyState = 1;
    this.client = this.game.open({
      send: bytes => {
        const { buffer } = bytes.slice();
        // Checked on delivery, not on sending: what is still queued when the socket ends is
        // dropped.
        this.soon(() => this.readyState === 1 && this.events.message(buffer));
      },
      close: () => this.soon(() => this.end()),
      cut: () =>
        this.soon(() => {
          this.events.error();
          this.end();
        }),
    });
    this.events.open();
  }

  private end(): void {
    // Either side may close, or one of them twice; the client still hears of it once.
    if (this.readyState === 3) return;
    this.readyState = 3;
    this.client?.closed();
    this.events.close();
  }

  private soon(run: () => void): void {
    this.game.clock.after(0, run);
  }
}
