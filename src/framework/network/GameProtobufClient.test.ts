/*
 * Tests the game client from socket event to packet handler, with a fake socket in place of the
 * platform's. Each case starts with a client that is already connecting to a server; the case then
 * fires events, feeds frames as hex text or steps the engine's clock. What the owner hears is
 * collected in `seen`, which gives the order as well as the number of reports.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Bundle, engine } from '#src/engine';
import { fClass, mtrace } from '#src/framework';
import { GameProtobufClient } from '#src/framework/network/GameProtobufClient';
import { GameProtobufMessage } from '#src/framework/network/GameProtobufMessage';
import { type SocketEvents, type SocketLike, socketPlatform } from '#src/framework/network/socketPlatform';
import { loadSchemas } from '#test/localGame';
import { NativeStandIn } from '#test/standIns/NativeStandIn';

/** Does only what it is told. */
class FakeSocket implements SocketLike {
  static last: FakeSocket;
  readyState = 0;
  closed = 0;
  sent: string[] = [];
  constructor(
    readonly url: string,
    readonly events: SocketEvents,
  ) {
    FakeSocket.last = this;
  }
  send(data: Uint8Array): void {
    this.sent.push(Buffer.from(data).toString('hex'));
  }
  close(): void {
    this.closed++;
  }
  do(event: 'open' | 'error' | 'close'): void {
    // The client sends only while readyState is open, so the flag must change before the event
    // fires.
    if (event === 'open') this.readyState = 1;
    this.events[event]();
  }
  receive(hex: string): void {
    // The copy gives an ArrayBuffer of exactly these bytes; a Buffer's own may be a larger shared
    // pool.
    this.events.message(new Uint8Array(Buffer.from(hex, 'hex')).buffer);
  }
}

@fClass('ClientOwner')
class Owner {
  seen: string[] = [];
}

let owner: Owner;
let client: GameProtobufClient;
const { open } = socketPlatform;

beforeEach(() => {
  loadSchemas();
  socketPlatform.open = (url, events) => new FakeSocket(url, events);
  owner = new Owner();
  client = new GameProtobufClient();
  // An ordinary function, not an arrow, so that `this` is the owner the client calls it with.
  const see = (word: string) =>
    function (this: Owner) {
      this.seen.push(word);
    };
  client.setClientCb(owner, see('connected'), null, see('closed'), see('error'), see('timeOut'));
  client.connect('host', 80);
});
afterEach(() => {
  client.dispose();
  socketPlatform.open = open;
});

/**
 * Quarter-second steps: 6 seconds are 24 steps, enough to pass the connect limit of 5 seconds.
 */
const seconds = (count: number) => {
  for (let i = 0; i < count * 4; i++) engine.frame.step(0.25);
};

// In the refused case the error only marks the attempt as failed, the close after it is ignored,
// and the timer reports timeOut. In the case closed before it opened, the late open finds its
// handlers abandoned.
test.each([
  { name: 'open, then closed', events: ['open', 'close', 'error'], seen: ['connected', 'closed'] },
  { name: 'open, then broken', events: ['open', 'error', 'close'], seen: ['connected', 'error'] },
  { name: 'refused', events: ['error', 'close'], seen: ['timeOut'] },
  { name: 'closed before it opened', events: ['close', 'open'], seen: ['closed'] },
  { name: 'never answered', events: [], seen: ['timeOut'] },
] as const)('an attempt reports one ending: $name', ({ events, seen }) => {
  for (const event of events) FakeSocket.last.do(event);
  // Also run for attempts that have already ended, to show that no time-out follows.
  seconds(6);
  expect(owner.seen).toEqual(seen);
  expect(client.isConnected).toBe(false);
});

test('a socket that was given up says nothing more', () => {
  const old = FakeSocket.last;
  client.connect('other', 81, 'wss');
  expect(FakeSocket.last.url).toBe('wss://other:81');
  expect(old.closed).toBe(1);
  // The second connect closed this socket and dropped its handlers, so neither these events nor
  // the frame below reach the owner.
  for (const event of ['open', 'error', 'close'] as const) old.do(event);
  old.receive('00000101000000000000');
  expect(owner.seen).toEqual([]);
});

test('an address the platform refuses ends like a server that never answers', () => {
  socketPlatform.open = () => {
    throw new SyntaxError('bad address');
  };
  client.connect('ho st', 80);
  seconds(6);
  expect(owner.seen).toEqual(['timeOut']);
});

test('a request without content is a bare header', () => {
  const message = new GameProtobufMessage();
  message.setMessage(336);
  client.sendMessage(message);
  // The first message was sent before this and is dropped. Disposal also cleared its packet id and
  // bytes, so it has to be set again.
  FakeSocket.last.do('open');
  message.setMessage(336);
  client.sendMessage(message);
  // The first four bytes are the packet id: hex 150 is 336. The other six are zero, as there is no
  // body.
  expect(FakeSocket.last.sent).toEqual(['00000150000000000000']);
});

test('frames reach the hook first, then each handler in turn', () => {
  const got: unknown[] = [];
  client.setOnRecvHook(message => got.push(['hook', message.packetId, message.sequenceId, message.flag]));
  client.addResFunc(65535, (m: { message: string }) => got.push(m.message), owner);
  client.addResFunc(65535, (m: { message: string }) => got.push(`${m.message}!`), owner);
  client.addResFunc(257, (m: Uint8Array) => got.push(m.length), owner);
  FakeSocket.last.do('open');
  // Packet 257, sequence 7, flag 1, then a body that decodes to "hi". The flag marks a refusal, so
  // the message arrives as packet 65535 and the handler of 257 is not called.
  FakeSocket.last.receive('000001010000000700010a026869');
  // With flag 2 the packet keeps its id 257; the empty body gives its handler a length of 0.
  FakeSocket.last.receive('00000101000000070002');
  // Five bytes are too short for a frame, so not even the hook is called.
  FakeSocket.last.receive('0000010100');
  expect(got).toEqual([['hook', 65535, 7, 1], 'hi', 'hi!', ['hook', 257, 7, 2], 0]);
});

test('a handler that fails costs neither the next frame nor the message pool', () => {
  let calls = 0;
  client.addResFunc(
    536,
    () => {
      calls++;
      throw new Error('oops');
    },
    owner,
  );
  FakeSocket.last.do('open');
  // Hex 218 is packet 536. The exception is caught around the handlers, so the message is still
  // disposed of and the second frame is handled.
  FakeSocket.last.receive('00000218000000000000');
  FakeSocket.last.receive('00000218000000000000');
  expect(calls).toBe(2);
  expect(mtrace.takeFaults().join()).toContain('oops');
});

test('a packet without a handler is logged each time', () => {
  const lines: unknown[] = [];
  mtrace.setLogHook((_logger, _method, _time, _tag, ...values) => lines.push(values.join('')));
  FakeSocket.last.do('open');
  // Hex 130 is packet 304, the number in the expected line.
  for (let i = 0; i < 3; i++) FakeSocket.last.receive('00000130000000000000');
  mtrace.setLogHook(null);
  expect(lines.filter(line => line === 'GameProtoBufClient 未设置用于处理 PacketID=304')).toHaveLength(3);
});

test.each([
  ['android', 'assets/resources/wss.0a1b.pem'],
  ['ios', null],
] as const)('on %s a socket is opened with the certificate file %s', (os, file) => {
  const assets = { wss: [{ type: 'text' as const, file: 'wss.0a1b.pem' }] };
  const resources = new Bundle('resources', { name: 'resources', version: '', assets }, engine.assets);
  const getBundle = vi.spyOn(engine.assets, 'getBundle').mockReturnValue(resources);
  const opened = vi.spyOn(socketPlatform as { open: NonNullable<typeof open> }, 'open');
  const host = new NativeStandIn(os);
  client.connect('host', 443, 'wss');
  host.close();
  getBundle.mockRestore();
  expect(opened.mock.lastCall![2]).toBe(file);
});
