/*
 * Damages frames and feeds them to both ends of the connection, to check that neither the client
 * nor the local server stops working. The first two tests push frames to the client through
 * `game.server.garble` and look at what the handlers receive; the third opens lines of its own to
 * the server and sends it what a player might. Each test gets a freshly played game, so wrecked
 * player data does not leak into the next. `answers` closes two of them with an ordinary question
 * and its reply.
 */
import { beforeEach, expect, test } from 'vitest';
import { writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { GLOBAL_ID } from '#src/game/config/GlobalId';
import { GameProxy } from '#src/game/net/GameProxy';
import { PACKET_PACKAGE, PacketID, PACKETID_2_PROTO } from '#src/game/net/PacketID';
import { muser } from '#src/game/player/UserData';
import { brokenFrames } from '#test/samples/brokenFrames';
import { PlayedGame } from '#test/playedGame';

let game: PlayedGame;
beforeEach(async () => void (game = await PlayedGame.as('newcomer')));

/** Whether the client is still on its line, and takes in what the server says. */
async function answers(): Promise<boolean> {
  // The stored level is wiped first, so reading 1 afterwards proves that the question went out,
  // the reply came back and its handler ran.
  muser.myData.attrInfo[GLOBAL_ID.USER_LEVEL] = 0;
  GameProxy.sendMessage(PacketID.WS_MSG_PLAYER_ATTR);
  await game.run(0.1);
  return muser.myData.attrInfo[GLOBAL_ID.USER_LEVEL] === 1;
}

const encode = (name: string, fields: object) =>
  ProtoManager.encodeMsg2BytesByPackage(PACKET_PACKAGE.LOGIN, name, fields)!;

test('the client takes ten thousand broken frames, and no handler gets half a message', async () => {
  const notWhole: number[] = [];
  const faults: string[] = [];
  let whole = 0;
  for (const [id, { PACKAGE, S_C }] of Object.entries(PACKETID_2_PROTO)) {
    const type = S_C && ProtoManager.getMessageClsByPackageAndName(PACKET_PACKAGE[PACKAGE as 'LOGIN'], S_C);
    // Bytes are how a reply arrives that has no schema or could not be decoded, so they pass. An
    // object must satisfy its message type: `verify` gives a reason when it does not, and nothing
    // when it does.
    const check = (message: object) => {
      if (message instanceof Uint8Array) return;
      if (type && !type.verify(message as Record<string, unknown>)) whole++;
      else notWhole.push(Number(id));
    };
    // This handler runs beside the game's own, which the check of the level at the end relies on.
    GameProxy.instance.addResFunc(Number(id), check, {});
  }
  const attr = { level: 3, exp: 5, sign: '慢一点', personal: { 1: 1, 2: 7 }, title: 2 };
  const stack = { uuid: 'a', itemId: 3010031, num: 2, extData: { slv: '0' } };
  const frames = [
    writeFrame(PacketID.WS_MSG_PLAYER_ATTR, encode('PlayerAttrSC', attr)),
    writeFrame(
      PacketID.WS_MSG_GET_PACKAGE_LIST,
      encode('BagItemInfoSC', { itemlList: [stack, stack], minBagSize: 1, maxBagSize: 2 }),
    ),
  ];
  for (const frame of brokenFrames(frames, 1024 * 1024)) {
    game.server.garble(frame);
    game.local.clock.advance(0);
    // Complaints about the frames themselves are expected and dropped here; an exception inside a
    // handler is what counts as a fault.
    faults.push(...game.takeFaults().filter(line => line.includes('handler failed')));
  }
  expect(notWhole).toEqual([]);
  // Without this the test would also pass if each frame were thrown away, since `notWhole` would
  // then be empty as well.
  expect(whole).toBeGreaterThan(100);
  expect(faults).toEqual([]);
  expect(muser.myData.attrInfo[GLOBAL_ID.USER_LEVEL], 'the real handlers took what came whole').not.toBe(1);
  expect(await answers()).toBe(true);
});

test('a message cut anywhere before its last required field arrives as bytes', async () => {
  const got: object[] = [];
  GameProxy.instance.addResFunc(PacketID.WS_MSG_PLAYER_ATTR, (message: object) => got.push(message), {});
  const frame = writeFrame(
    PacketID.WS_MSG_PLAYER_ATTR,
    encode('PlayerAttrSC', { level: 3, exp: 5, personal: { 1: 1 }, title: 200 }),
  );
  // The last round sends the frame uncut. A frame of 30 bytes would give lengths 10 to 30, which
  // is 21 messages; `pop` takes the whole one and leaves 20, the `frame.length - 10` expected
  // below.
  for (let length = 10; length <= frame.length; length++) game.server.garble(frame.slice(0, length));
  await game.run(0.1);
  game.takeFaults();
  const whole = got.pop();
  expect(got).toHaveLength(frame.length - 10);
  expect(got.every(message => message instanceof Uint8Array)).toBe(true);
  expect(whole).toMatchObject({ level: 3, title: 200 });
});

test('the server takes ten thousand broken frames of a player and loses nobody', async () => {
  const token = await game.local.login('客人');
  const login = writeFrame(PacketID.WS_MSG_LOGIN, encode('LoginCS', { userName: '客人', token }));
  const sent: Uint8Array[] = [];
  let closed = 0;
  // Opens a line and logs in on it at once, because the frames that follow are those of a player.
  // Replies are collected in `sent`, and `closed` counts the lines that the server ends.
  const enter = () => {
    const client = game.server.open({ send: bytes => void sent.push(bytes), close: () => closed++, cut: () => {} });
    client.receive(login);
    return client;
  };
  const formation = {
    id: 102,
    subId: 0,
    teamCount: 1,
    teamList: [{ posList: [{ pos: 2, roleUId: '100002_1021304' }] }],
  };
  const save = writeFrame(PacketID.WS_MSG_FACTION_INFO_UPDATE, encode('SetFightFormationCS', { formation }));
  const frames = [
    save,
    writeFrame(PacketID.WS_MSG_PLAYER_NAME, encode('PlayerNameCS', { name: '阿盏', type: 0 })),
    login,
  ];
  let client = enter();
  for (const frame of brokenFrames(frames, 70_000, 2)) {
    const before = closed;
    client.receive(frame);
    game.local.clock.advance(0.05);
    // A line that has been closed must be replaced, or the remaining frames would no longer reach
    // the server as a player's.
    if (closed > before) client = enter(); // too large a frame ends its line
  }
  expect(closed).toBeGreaterThan(10);
  // Emptied so that the reply to the one intact request stands alone. The server answers a saved
  // formation with the very bytes of the request.
  sent.length = 0;
  client.receive(save);
  expect(sent).toEqual([save]);
  // The listed beginnings are the server's ordinary remarks on bad input; any other line means
  // that something failed inside it.
  expect(game.takeFaults().filter(line => !/^(a frame of|no packet|no feature|too much)/.test(line))).toEqual([]);
  expect(await answers()).toBe(true);
});
