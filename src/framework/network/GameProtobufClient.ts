import { reportCaught } from '#src/engine';
import { fClass } from '../core/decorators';
import { StoreManager } from '../core/StoreManager';
import { mtrace } from '../log/mtrace';
import { Client } from './Client';
import { GameProtobufMessage } from './GameProtobufMessage';

type RecvHook = (message: GameProtobufMessage) => void;

/** Decodes incoming frames into game messages and dispatches them. */
@fClass('GameProtobufClient')
export class GameProtobufClient extends Client {
  private hook: RecvHook | null = null;

  /** Called with every message before its handlers, also where it has none. */
  setOnRecvHook(hook: RecvHook | null): void {
    this.hook = hook;
  }

  protected override onData(bytes: Uint8Array): void {
    const message = StoreManager.new(GameProtobufMessage);
    if (message.parser(bytes)) this.onGetProtoData(message);
    else {
      mtrace.warn('GameProtoBufClient frame too short', bytes.length);
      message.dispose();
    }
  }

  onGetProtoData(message: GameProtobufMessage): void {
    const { packetId, content } = message;
    this.attempt(packetId, () => this.hook?.(message));
    const list = this.handlers.get(packetId);
    if (list) {
      this.attempt(packetId, () => {
        for (const { handler, receiver } of list) handler.call(receiver, content);
      });
    } else mtrace.log('GameProtoBufClient 未设置用于处理 PacketID=', packetId);
    message.dispose();
  }

  /** An exception in a handler must not block the next packet. */
  private attempt(packetId: number, run: () => void): void {
    try {
      run();
    } catch (error) {
      reportCaught(error, 'GameProtoBufClient handler failed, PacketID=', packetId);
    }
  }
}
