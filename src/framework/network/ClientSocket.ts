/*
 * Wraps a platform socket in a small state machine: idle, connecting, connected and back to idle.
 * An attempt starts a timer and a new set of event handlers; the set's identity tells its events
 * from those of an abandoned socket. An ending first resets all state and then calls its listener.
 * Callbacks must be set before each attempt, since the reset clears them.
 */
import { engine, reportCaught } from '#src/engine';
import { fClass } from '../core/decorators';
import { JTimer } from '../core/FSingleBase';
import { mtrace } from '../log/mtrace';
import { mapp } from '../utils/mapp';
import { SOCKET_OPEN, type SocketEvents, type SocketLike, socketPlatform } from './socketPlatform';

export type SocketFunc = () => void;
export type DataFunc = (bytes: Uint8Array) => void;

interface Callbacks {
  connected?: SocketFunc | null;
  data?: DataFunc | null;
  closed?: SocketFunc | null;
  error?: SocketFunc | null;
  timeOut?: SocketFunc | null;
}

const CONNECT_SECONDS = 5;
/** The asset made of wss.pem: the certificate authorities that an Android host's sockets trust. */
const CERTIFICATE = 'wss';

/** One connection at a time. Each attempt reports at most one ending: closed, error or time-out. */
@fClass('ClientSocket')
export class ClientSocket {
  private socket: SocketLike | null = null;
  /** The handlers of the current attempt. An abandoned socket may still fire events. */
  private events: SocketEvents | null = null;
  private isConnected = false;
  private connecting = false;
  private url = '';
  private certificate: string | null = null;
  private timer: JTimer | null = null;
  private owner: object | null = null;
  private callbacks: Callbacks = {};

  constructor() {
    if (!socketPlatform.open) throw new Error('WebSocket Error!!!!!!');
    // Only an Android host gets a certificate file; elsewhere the opener receives null unless
    // setCA was called.
    const file = mapp.bridge?.os === 'android' && engine.assets.getBundle('resources')?.fileOf(CERTIFICATE);
    if (!file) return;
    this.setCA(file);
    mtrace.log('ca=============>', this.certificate);
  }

  get connected(): boolean {
    return this.isConnected;
  }
  get serverUrl(): string {
    return this.url;
  }

  setSocketCb(
    owner: object,
    connected?: SocketFunc | null,
    data?: DataFunc | null,
    closed?: SocketFunc | null,
    error?: SocketFunc | null,
    timeOut?: SocketFunc | null,
  ): void {
    this.owner = owner;
    this.callbacks = { connected, data, closed, error, timeOut };
  }

  setCA(path: string): void {
    this.certificate = path;
  }

  connectByUrl(url: string): void {
    if (!url) return mtrace.error('Socket connectByUrl url should not be empty!!!');
    // A second attempt is refused, not queued; the running one goes on untouched.
    if (this.connecting || this.isConnected) {
      return mtrace.error('Socketsocket is connecting or connected!!!', this.connecting, this.isConnected);
    }
    mtrace.log('Socket ===正在连接服务器:', url);
    this.connecting = true;
    this.url = url;
    this.timer?.stop();
    // Started before the socket is opened, so that an opener that throws still ends in a time-out
    // after 5 seconds. A successful open stops it.
    this.timer = JTimer.timeOut(this, CONNECT_SECONDS, this.onTimeOut);
    this.events = this.newEvents();
    try {
      this.socket = socketPlatform.open!(url, this.events, this.certificate);
    } catch (error) {
      mtrace.error('Socket can not open', url, error); // the timeout ends this attempt like any other failure
    }
  }

  send(bytes: Uint8Array<ArrayBuffer> | null): void {
    const { socket } = this;
    // Both checks are needed: the platform socket can already be closing while its close event,
    // which clears the flag, has yet to arrive.
    if (!socket || !this.isConnected || socket.readyState !== SOCKET_OPEN) {
      return mtrace.warn('send() not connected####', socket?.readyState, this.isConnected);
    }
    if (!bytes?.length) return mtrace.warn('send() can not send empty data');
    socket.send(bytes);
  }

  dispose(): void {
    mtrace.warn('Sokcet dispose', this.url);
    this.url = '';
    this.certificate = null;
    this.reset();
    this.owner = null;
  }

  private newEvents(): SocketEvents {
    // Set by an error, so that the close event that usually follows is not taken for a second
    // ending.
    let failed = false;
    const events: SocketEvents = {
      open: () => {
        // Events of an earlier attempt stop here, because `this.events` then holds another set or
        // null.
        if (this.events !== events) return;
        mtrace.warn('Socket connected', this.url);
        this.timer?.stop();
        this.timer = null;
        this.isConnected = true;
        this.connecting = false;
        this.run(this.callbacks.connected);
      },
      error: () => {
        if (this.events !== events) return;
        failed = true;
        // An error while connecting ends nothing yet: the timer goes on and the owner hears
        // timeOut. Once connected, the same event ends the connection at once with the error
        // callback.
        if (this.connecting) mtrace.error('Socket error', this.url, this.connecting);
        else this.end(this.callbacks.error);
      },
      close: () => {
        if (this.events !== events || failed) return;
        mtrace.error('Socket closed', this.url);
        this.end(this.callbacks.closed);
      },
      message: data => {
        if (this.events !== events) return;
        if (data instanceof ArrayBuffer) this.run(this.callbacks.data, new Uint8Array(data));
        else mtrace.warn('Socket message is not binary', this.url);
      },
    };
    return events;
  }

  private onTimeOut(): void {
    mtrace.warn('Socket connect time out', this.url);
    this.end(this.callbacks.timeOut);
  }

  private end(callback?: SocketFunc | null): void {
    // The callback was passed in before the reset clears the field it came from. Resetting first
    // lets the listener start a new attempt straight away, as both flags are false by then.
    this.reset();
    this.run(callback);
  }

  private reset(): void {
    const { socket } = this;
    this.isConnected = this.connecting = false;
    // Cleared before close() is called, so that a close event fired from within it is ignored.
    this.socket = this.events = null;
    socket?.close();
    this.callbacks = {};
    this.timer?.stop();
    this.timer = null;
  }

  /** An exception in a listener does not affect the connection. */
  private run(callback?: DataFunc | SocketFunc | null, data?: Uint8Array): void {
    try {
      callback?.call(this.owner, data!);
    } catch (error) {
      reportCaught(error, 'Socket callback failed');
    }
  }
}
