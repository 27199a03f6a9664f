/*
 * Owns at most one ClientSocket, relays its events to one owner and stores handlers by packet id
 * for a subclass to call. Incoming bytes go to onData, which is empty here, so handlers run only
 * where a subclass overrides it. Closing keeps callbacks and handlers, so that connect can follow;
 * dispose drops them as well.
 */
import { fClass } from '../core/decorators';
import type { ClientMessage } from './ClientMessage';
import { ClientSocket, type DataFunc, type SocketFunc } from './ClientSocket';

// oxlint-disable-next-line typescript/no-explicit-any -- messages of all types pass through here
export type ResFunc = (message: any) => void;

interface Registration {
  handler: ResFunc;
  receiver: object;
}

/** Connects to one server at a time and keeps what handles its packets. */
@fClass('Client')
export class Client {
  protected handlers = new Map<number, Registration[]>();
  private socket: ClientSocket | null = this.newSocket();
  private owner: object | null = null;
  private onConnected: SocketFunc | null = null;
  private onClosed: SocketFunc | null = null;
  private onError: SocketFunc | null = null;
  private onTimeOut: SocketFunc | null = null;

  get isConnected(): boolean {
    return this.socket?.connected ?? false;
  }
  get serverUrl(): string {
    return this.socket?.serverUrl ?? '';
  }

  setClientCb(
    owner: object,
    connected?: SocketFunc | null,
    _data?: DataFunc | null,
    closed?: SocketFunc | null,
    error?: SocketFunc | null,
    timeOut?: SocketFunc | null,
  ): void {
    // The data callback is ignored, since bytes go to onData. The socket's listeners look these
    // fields up when an event fires, so they may be set before or after connect.
    this.owner = owner;
    this.onConnected = connected ?? null;
    this.onClosed = closed ?? null;
    this.onError = error ?? null;
    this.onTimeOut = timeOut ?? null;
  }

  connect(host: string, port: string | number, scheme = 'ws'): void {
    // A fresh socket is needed for each attempt, because a ClientSocket forgets its callbacks when
    // an attempt ends.
    this.close();
    this.socket = this.newSocket();
    this.socket.connectByUrl(`${scheme}://${host}:${port}`);
  }

  /** The message goes back to its pool, sent or not. */
  sendMessage(message: ClientMessage | null): void {
    if (!message) return;
    // Nothing is queued: if the socket is not open, the message is dropped and still disposed of.
    this.sendBytes(message.bytes);
    message.dispose();
  }

  sendBytes(bytes: Uint8Array<ArrayBuffer> | null): void {
    this.socket?.send(bytes);
  }

  addResFunc(packetId: number, handler: ResFunc, receiver: object): void {
    // Handlers of one packet id are kept in the order they were added, and adding the same one
    // twice makes it run twice.
    const list = this.handlers.get(packetId);
    if (list) list.push({ handler, receiver });
    else this.handlers.set(packetId, [{ handler, receiver }]);
  }

  clearResFunc(): void {
    this.handlers = new Map();
  }
  clearCallbacks(): void {
    this.onConnected = this.onClosed = this.onError = this.onTimeOut = null;
  }
  close(): void {
    this.socket?.dispose();
    this.socket = null;
  }

  dispose(): void {
    this.clearCallbacks();
    this.clearResFunc();
    this.close();
    this.owner = null;
  }

  protected onData(_bytes: Uint8Array): void {}

  private newSocket(): ClientSocket {
    const socket = new ClientSocket();
    socket.setSocketCb(
      this,
      () => this.onConnected?.call(this.owner),
      bytes => this.onData(bytes),
      () => this.onClosed?.call(this.owner),
      () => this.onError?.call(this.owner),
      () => this.onTimeOut?.call(this.owner),
    );
    return socket;
  }
}
