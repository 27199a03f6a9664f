/*
 * Tests the connection of GameProxy and the way packets reach their handlers, against a local game
 * that is opened anew before each test. A watcher records the events of the proxy, `game.run` lets
 * seconds pass, and `take` returns the record and empties it, so a comparison sees only what came
 * since the last one. Trouble on the server side is switched on through `game.server.game`.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fClass, mtrace } from '#src/framework';
import { socketPlatform } from '#src/framework/network/socketPlatform';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { GameProxy } from '#src/game/net/GameProxy';
import { PacketID } from '#src/game/net/PacketID';
import { mprotoUtil, onlyWhole } from '#src/game/net/ProtoUtil';
import { type LocalGame, openLocalGame } from '#test/localGame';
import { mserverEvent } from '#src/game/net/ServerEvent';

@fClass('ProxyWatcher')
class Watcher {
  /**
   * With `declare` no field is emitted, so an instance gets no own undefined property that would
   * hide a name set on the prototype.
   */
  declare readonly fClassName: string;
  isValid = true;
  events: (string | number)[] = [];
}

let game: LocalGame;
let proxy: GameProxy;
let watcher: Watcher;
/**
 * Read when the module loads, before a test has run, so that afterEach can put this same function
 * back.
 */
const { open } = socketPlatform;

beforeEach(async () => {
  game = await openLocalGame();
  proxy = GameProxy.instance;
  watcher = new Watcher();
  // An event with data is recorded by its data and one without by its name: a sent heartbeat shows
  // up as 336, a new connection as CONNECTED.
  for (const name of Object.values(mserverEvent))
    proxy.addEvent(watcher, name, ({ data }) => watcher.events.push(data ?? name));
});
afterEach(() => {
  // Tests change the shared instance, for example `isBackGround` and the leave to reconnect, and
  // that must not reach the next test.
  GameProxy.destroy();
  socketPlatform.open = open;
});

const take = () => watcher.events.splice(0);
const { CONNECT_ING, CONNECTED, CLOSED, SERVER_ERROR, CONNECT_FAIL } = mserverEvent;

test('while not connected a request is dropped and nobody is told', () => {
  GameProxy.sendMessage(PacketID.WS_MSG_HEART_BEAT);
  proxy.connectServer('memory', 1, 'ws');
  // There is a client by now, but it is connected only once time has run, so this request is
  // dropped like the first.
  GameProxy.sendMessage(PacketID.WS_MSG_HEART_BEAT);
  expect(take()).toEqual([]);
  game.run(0.1);
  GameProxy.sendMessage(PacketID.WS_MSG_HEART_BEAT);
  expect(take()).toEqual([CONNECTED, 336]);
});

test('without a whole address nothing is tried', () => {
  proxy.connectServer('memory', 1, '');
  // Long enough for a late event to show, had an attempt been started after all.
  game.run(6);
  expect(take()).toEqual([]);
  expect(mtrace.takeFaults().join()).toContain('should set ip ,port or protocol first');
});

test.each([
  { name: 'first connection, no answer', may: false, back: false, before: 'deaf', events: [CONNECT_FAIL] },
  {
    name: 'broken after login, server gone',
    may: true,
    back: false,
    before: 'cut',
    events: [CONNECTED, CONNECT_ING, CONNECT_ING, CONNECT_ING, CONNECT_FAIL],
  },
  { name: 'broken in the background', may: true, back: true, before: 'cut', events: [CONNECTED, SERVER_ERROR] },
  { name: 'broken before login', may: false, back: false, before: 'cut', events: [CONNECTED, SERVER_ERROR] },
  { name: 'closed by the server', may: true, back: false, before: 'drop', events: [CONNECTED, CLOSED] },
] as const)('$name', ({ may, back, before, events }) => {
  proxy.setCanReconnect(may);
  proxy.isBackGround = () => back;
  // For this case the server must be deaf before the first attempt. In the others the connection
  // has to stand first, and the deafness set afterwards meets only the new attempts.
  if (before === 'deaf') game.server.game.trouble.deaf = true;
  proxy.connectServer('memory', 1, 'ws');
  game.run(0.1);
  game.server.game.trouble.deaf = true;
  // `cut` ends in the error callback, which may try again; `drop` ends in the closed callback,
  // which only reports, even though reconnecting is allowed.
  if (before !== 'deaf') game.server.game[before]();
  // Must outlast all the tries. After a login the cut starts the first, two timeouts start the
  // second and third, and the third timeout finds `tries` at 3 and reports CONNECT_FAIL.
  game.run(20);
  expect(take()).toEqual(events);
});

test('a connection that comes back gives three fresh tries', () => {
  proxy.setCanReconnect(true);
  proxy.connectServer('memory', 1, 'ws');
  game.run(0.1);
  // Five rounds are more than the three tries. If `tries` were not set back to 0 on connecting,
  // the fourth cut would find it at 3 and give CONNECT_FAIL.
  for (let i = 0; i < 5; i++) {
    take();
    game.server.game.cut();
    game.run(0.3);
    expect(take()).toEqual([CONNECT_ING, CONNECTED]);
    expect(proxy.isThisReconnect).toBe(true);
  }
});

test('a second handler for one packet is refused', () => {
  const got: string[] = [];
  const first = { on: () => void got.push('first') };
  // Bound before connecting, because `connect` hands the bound handlers to the new client.
  mprotoUtil.bind(first, { [PacketID.WS_MSG_SHOW_FIRST_RECHARGE]: first.on });
  mprotoUtil.bind({}, { [PacketID.WS_MSG_SHOW_FIRST_RECHARGE]: () => void got.push('second') });
  // The refusal is a logged fault and not an exception, so the test goes on and can see which
  // handler stayed.
  expect(mtrace.takeFaults().join()).toContain('packet has a handler already!!! 355');
  proxy.connectServer('memory', 1, 'ws');
  game.run(0.1);
  game.server.game.garble(Uint8Array.from([0, 0, 1, 99, 0, 0, 0, 0, 0, 0]));
  game.run(0.1);
  expect(got).toEqual(['first']);
});

test('requests and handlers are typed by their packet', () => {
  // Never called: the compiler does the checking. An expect-error mark above a line that compiles
  // is itself an error, so types that become too loose fail the type check, not the test run.
  const check = () => {
    GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_NAME, { name: 'a', type: 0 });
    // @ts-expect-error a field name that does not exist
    GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_NAME, { nmae: 'a', type: 0 });
    // @ts-expect-error a request that needs its fields
    GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_NAME);
    // @ts-expect-error a request without any
    GameProxy.sendMessage(PacketID.WS_MSG_HEART_BEAT, { a: 1 });
    // Has no mark, as this request must compile without fields.
    GameProxy.sendMessage(PacketID.WS_MSG_RECRUIT_REQ_SCORE_EXCHANGE_INFO);
    // @ts-expect-error an id under which nothing travels
    GameProxy.sendMessage(PacketID.WS_MSG_PERSONAL_SETTING);
    // @ts-expect-error a handler of another message
    mprotoUtil.bind({}, { [PacketID.WS_MSG_PLAYER_NAME]: (m: { sign: string }) => void m });
  };
  expect(check).toBeTypeOf('function');
});

test.each([
  { reply: 'names a message that no schema defines', ids: [1283, 6964, 7207, 7217, 11270], arrives: true },
  { reply: 'names no message', ids: [6950], arrives: true },
  { reply: 'has a schema and is broken', ids: [PacketID.WS_MSG_PLAYER_ATTR], arrives: false },
])('bytes of a packet whose reply $reply reach its handler: $arrives', ({ ids, arrives }) => {
  for (const id of ids) {
    const body = new Uint8Array([255, 255]);
    const handler = vi.fn();
    // The wrapped handler gets what the decoder made of the bytes, just as it would for a real
    // packet.
    onlyWhole(id, handler)(ProtoManager.decodeBytes2Msg(id, body));
    // Where the bytes arrive, the handler is called once, with the undecoded body as its only
    // argument. The id is the message of the assertion, since one case loops over several packets.
    expect(handler.mock.calls, String(id)).toEqual(arrives ? [[body]] : []);
  }
  mtrace.takeFaults();
});
