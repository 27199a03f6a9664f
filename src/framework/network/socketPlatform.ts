export interface SocketEvents {
  open(): void;
  /** Binary messages come as ArrayBuffer. */
  message(data: unknown): void;
  /** A close may follow. */
  error(): void;
  close(): void;
}

export interface SocketLike {
  readonly readyState: number;
  send(data: Uint8Array<ArrayBuffer>): void;
  close(): void;
}

export const SOCKET_OPEN = 1;

type OpenSocket = (url: string, events: SocketEvents, certificate: string | null) => SocketLike;

/** A native host's WebSocket takes the certificate file as a third argument. */
type NativeSocket = new (url: string, protocols: string[], certificate: string) => WebSocket;

const browserSocket: OpenSocket = (url, events, certificate) => {
  const socket = certificate ? new (WebSocket as NativeSocket)(url, [], certificate) : new WebSocket(url);
  socket.binaryType = 'arraybuffer';
  socket.addEventListener('open', () => events.open());
  socket.addEventListener('message', ({ data }) => events.message(data));
  socket.addEventListener('error', () => events.error());
  socket.addEventListener('close', () => events.close());
  return socket;
};

/** The socket factory. Tests and other platforms replace it. */
export const socketPlatform = {
  /** null on a platform without sockets. */
  open: (typeof WebSocket === 'undefined' ? null : browserSocket) as OpenSocket | null,
};
