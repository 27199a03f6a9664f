/*
 * Redirects the shared HTTP, socket and device objects to a mini-game host, so code that calls
 * through them needs no change. It has to run before a request or connection that should use the
 * host. Host callbacks are turned into a promise for requests, and into the common socket events
 * plus a tracked state for connections.
 */
import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import { device, type HttpAnswer, httpPlatform } from './httpPlatform';
import { SOCKET_OPEN, socketPlatform } from './socketPlatform';

const SYSTEMS: Record<string, string> = { ios: 'iOS', android: 'Android', windows: 'Windows', mac: 'OS X' };
const CLOSED = 3;

/** Requests and connections of a game inside a mini-game host. */
export function useMiniGameNet(host: MiniGameRuntime): void {
  const { platform } = host.getSystemInfoSync();
  Object.assign(device, {
    // A platform outside the table is passed on under its own name.
    os: () => SYSTEMS[platform] ?? platform,
    platform: () => 'minigame',
    browserType: () => 'wechat',
  });

  httpPlatform.send = ({ method, url, headers, body }, signal) =>
    new Promise<HttpAnswer>((resolve, reject) => {
      const task = host.request({
        url,
        method,
        header: headers,
        data: body ?? undefined,
        responseType: 'text',
        dataType: 'text',
        // An error status such as 500 resolves too; the caller has to look at it.
        success: ({ statusCode, data }) => resolve({ status: statusCode, text: String(data) }),
        fail: ({ errMsg }) => reject(new Error(errMsg)),
      });
      signal.addEventListener('abort', () => {
        task.abort();
        // Settles the promise even if the host reports nothing after an abort; once settled, this
        // has no effect.
        reject(new Error('aborted'));
      });
    });

  socketPlatform.open = (url, events) => {
    const socket = host.connectSocket({ url });
    let state = 0;
    // The state changes before the listener hears of it, so a handler for the open event can
    // already send.
    const enter = (next: number, tell: () => void) => () => {
      state = next;
      tell();
    };
    socket.onOpen(enter(SOCKET_OPEN, events.open));
    socket.onMessage(({ data }) => events.message(data));
    socket.onError(enter(CLOSED, events.error));
    socket.onClose(enter(CLOSED, events.close));
    return {
      get readyState() {
        return state;
      },
      // The host gets a whole ArrayBuffer, so a view of just a part is copied into a buffer of its
      // own length first.
      send: bytes =>
        socket.send({ data: bytes.length === bytes.buffer.byteLength ? bytes.buffer : bytes.slice().buffer }),
      close: () => socket.close({}),
    };
  };
}
