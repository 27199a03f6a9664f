/*
 * Checks how game messages are turned into bytes and back, above all what callers get when that
 * fails. Encoding answers with an empty body or null, decoding with the untouched input, and the
 * faults taken from the log tell the error cases from the quiet ones. The schemas are loaded once,
 * since the tested class keeps them in static tables that the tests share.
 */
import { beforeAll, expect, test } from 'vitest';
import { mtrace } from '#src/framework';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PACKET_PACKAGE, PacketID } from '#src/game/net/PacketID';
import { loadSchemas } from '#test/localGame';

beforeAll(loadSchemas);

/**
 * Lets null through, so a failed encoding (null) stays distinct from an empty body ('').
 */
const hex = (bytes: Uint8Array | null) => bytes && Buffer.from(bytes).toString('hex');
const { LOGIN, ERROR } = PACKET_PACKAGE;

// In the body 0801, 08 is field 1 with wire type 0 and 01 is its value; the unknown key adds
// nothing. A packet without a request message logs an error but still gives an empty body, whereas
// a named message without a schema gives null and just a warning, which is not counted as a fault.
test.each([
  { name: 'heartbeat without fields', id: PacketID.WS_MSG_HEART_BEAT, fields: null, body: '', fault: '' },
  {
    name: 'heartbeat with fields',
    id: PacketID.WS_MSG_HEART_BEAT,
    fields: { a: 1 },
    body: '',
    fault: 'not find proto info !!!',
  },
  { name: 'an id without messages', id: 6790, fields: { a: 1 }, body: '', fault: 'not find proto info !!!' },
  {
    name: 'a request and a key it does not know',
    id: PacketID.WS_MSG_GET_PACKAGE_LIST,
    fields: { bagType: 1, extra: 'x' },
    body: '0801',
    fault: '',
  },
  {
    name: 'a required value missing',
    id: PacketID.WS_MSG_PLAYER_NAME,
    fields: { name: 'a' },
    body: null,
    fault: 'encode msg error!!!',
  },
  {
    name: 'a value of the wrong kind',
    id: PacketID.WS_MSG_GET_PACKAGE_LIST,
    fields: { bagType: 'x' },
    body: null,
    fault: 'encode msg error!!!',
  },
  { name: 'a message nobody described', id: PacketID.WS_MSG_KNIGHT_LIST_INFO, fields: { a: 1 }, body: null, fault: '' },
])('encodes $name', ({ id, fields, body, fault }) => {
  expect(hex(ProtoManager.encodeMsg2Bytes(id, fields))).toBe(body);
  expect(mtrace.takeFaults()).toEqual(fault ? [expect.stringContaining(fault)] : []);
});

test('a password or token never reaches the log', () => {
  // The number given as userName makes encoding fail, which is what brings the fields, token
  // included, to the logging code.
  ProtoManager.encodeMsg2Bytes(PacketID.WS_MSG_LOGIN, { userName: 1, token: 'hush' });
  // The lookahead searches the whole text for the token, across line breaks because of the s flag.
  expect(mtrace.takeFaults().join()).toMatch(/^(?!.*hush).*encode msg error/s);
});

test('absent fields read as their defaults, 64-bit numbers as numbers', () => {
  const bytes = ProtoManager.encodeMsg2BytesByPackage(LOGIN, 'LoginSC', {
    playerId: '1',
    playerName: 'a',
    currentTime: 1893988800000,
  })!;
  const message = ProtoManager.decodeBytes2MsgByPackage(LOGIN, 'LoginSC', bytes);
  expect(message).toMatchObject({ playerId: '1', currentTime: 1893988800000 });
  // gangId was not set above: it reads as 0 yet stays out of the JSON below.
  expect(message).toHaveProperty('gangId', 0);
  expect(JSON.parse(JSON.stringify(message))).toEqual({ playerId: '1', playerName: 'a', currentTime: 1893988800000 });
  // An empty body is a valid message where no field is required.
  const bag = ProtoManager.decodeBytes2MsgByPackage(LOGIN, 'ItemListInfo', new Uint8Array());
  expect(bag).toMatchObject({ extData: {} });
  expect(bag).toHaveProperty('num', 0);
});

test.each([
  {
    name: 'a body that lacks a required field',
    id: PacketID.WS_MSG_PLAYER_ATTR,
    bytes: [8, 1],
    fault: 'decode msg error!!!',
  },
  { name: 'an empty body for such a message', id: PacketID.WS_MSG_HEART_BEAT, bytes: [], fault: 'decode msg error!!!' },
  { name: 'a reply without a schema', id: PacketID.WS_MSG_ACCOMPANY_GIFT, bytes: [8, 1], fault: '' },
  { name: 'a packet without a reply', id: PacketID.WS_MSG_GM, bytes: [8, 1], fault: '' },
])('hands back the bytes of $name', ({ id, bytes, fault }) => {
  const body = Uint8Array.from(bytes);
  // Identity matters here, not equal content: the caller must get its own array back.
  expect(ProtoManager.decodeBytes2Msg(id, body)).toBe(body);
  expect(mtrace.takeFaults()).toEqual(fault ? [expect.stringContaining(fault)] : []);
});

test('messages are found by bare name under a registered package only', () => {
  expect([...ProtoManager.proto_packages.keys()].sort()).toEqual([ERROR, LOGIN, 'google.protobuf'].sort());
  // The registered packages share one namespace, so LoginSC, read under LOGIN above, is found
  // through ERROR as well.
  expect(ProtoManager.getMessageClsByPackageAndName(ERROR, 'LoginSC')?.name).toBe('LoginSC');
  expect(ProtoManager.getMessageClsByPackageAndName('google.protobuf', 'Any')).toBeNull();
  expect(ProtoManager.getMessageClsByPackageAndName('elsewhere', 'LoginSC')).toBeNull();
});
