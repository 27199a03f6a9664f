import { fClass } from '../core/decorators';
import { StoreManager } from '../core/StoreManager';

/** A message on its way out or in. Handlers keep its content, never the message itself, which is used again. */
@fClass('ClientMessage')
export class ClientMessage {
  packetId = 0;
  sequenceId: number | null = null;
  flag = 0;
  /** Decoded; the body's bytes where that was not possible. */
  content: object | null = null;
  /** The whole frame to send. */
  bytes: Uint8Array<ArrayBuffer> | null = null;

  clear(): void {
    this.content = null;
    this.bytes = null;
    this.packetId = 0;
  }

  dispose(): void {
    this.clear();
    StoreManager.store(this);
  }
}
