/*
 * Runs the mini-game transport against fake hosts whose callbacks the tests fire by hand.
 * Installing it overwrites members of shared platform objects, so the originals are kept at load
 * time and put back after each test. Requests then go through the replaced sender and connections
 * through the replaced socket factory, just as a caller would use them.
 */
import { afterEach, expect, test, vi } from 'vitest';
import type { MiniGameRuntime } from '#src/engine/minigame/MiniGameRuntime';
import { device, httpPlatform } from '#src/framework/network/httpPlatform';
import { useMiniGameNet } from '#src/framework/network/miniGameNet';
import { SOCKET_OPEN, socketPlatform } from '#src/framework/network/socketPlatform';

/**
 * The device members are copied, because installing changes that same object in place and a bare
 * reference would change with it.
 */
const before = { send: httpPlatform.send, open: socketPlatform.open, device: { ...device } };
afterEach(() => {
  httpPlatform.send = before.send;
  socketPlatform.open = before.open;
  Object.assign(device, before.device);
});

function use(host: object): void {
  useMiniGameNet({ getSystemInfoSync: () => ({ platform: 'ios' }), ...host } as unknown as MiniGameRuntime);
}
const ASK = { method: 'POST', url: 'https://host.test/user/login', headers: {}, body: '{}' };

test('requests bring the status and the text, fail with the line, and can be given up', async () => {
  const abort = vi.fn();
  const answers: ((options: Parameters<MiniGameRuntime['request']>[0]) => void)[] = [
    ({ success }) => success!({ statusCode: 500, data: 'sorry' }),
    ({ fail }) => fail!({ errMsg: 'offline' }),
    () => {},
  ];
  // Each request takes the next answer off the list, so the order of the list is the order of the
  // requests below.
  use({ request: (options: Parameters<MiniGameRuntime['request']>[0]) => (answers.shift()!(options), { abort }) });
  const control = new AbortController();
  expect(await httpPlatform.send(ASK, control.signal)).toEqual({ status: 500, text: 'sorry' });
  await expect(httpPlatform.send(ASK, control.signal)).rejects.toThrow('offline');
  // The third answer calls neither callback, so the abort alone can settle this promise.
  const silent = httpPlatform.send(ASK, control.signal);
  control.abort();
  await expect(silent).rejects.toThrow('aborted');
  expect(abort).toHaveBeenCalled();
  expect([device.os(), device.platform()]).toEqual(['iOS', 'minigame']);
});

test('a connection sends exactly the bytes of a frame, and knows when it is open', () => {
  const heard: Record<string, (event?: object) => void> = {};
  const sent: ArrayBuffer[] = [];
  // Keeps the listener under its event name, to be fired later as the host would.
  const on = (name: string) => (hear: () => void) => void (heard[name] = hear);
  const socket = {
    onOpen: on('open'),
    onMessage: on('message'),
    onError: on('error'),
    onClose: on('close'),
    send: ({ data }: { data: ArrayBuffer }) => sent.push(data),
    close: vi.fn(),
  };
  use({ connectSocket: () => socket });
  const events = { open: vi.fn(), message: vi.fn(), error: vi.fn(), close: vi.fn() };
  const line = socketPlatform.open!('wss://host.test', events, null);
  expect(line.readyState).not.toBe(SOCKET_OPEN);
  heard.open!();
  expect(line.readyState).toBe(SOCKET_OPEN);
  // The view covers two bytes of a four-byte buffer; handing over its buffer unchanged would send
  // 1, 2, 3, 4.
  line.send(new Uint8Array([1, 2, 3, 4]).subarray(1, 3));
  expect(new Uint8Array(sent[0]!)).toEqual(new Uint8Array([2, 3]));
  const data = new ArrayBuffer(1);
  heard.message!({ data });
  expect(events.message).toHaveBeenCalledWith(data);
  heard.close!();
  expect([line.readyState === SOCKET_OPEN, events.close.mock.calls.length]).toEqual([false, 1]);
});
