/*
 * Times how long three large messages take to encode and decode, by the game's own functions and
 * by the codec alone, so that the difference shows what the game's layer adds. The payloads are
 * built in memory, and each is framed once so that both decoders read the same bytes. The schemas
 * have to be loaded before a codec can be looked up.
 */
import { GameProtobufMessage } from '#src/framework/network/GameProtobufMessage';
import { FRAME_HEAD, writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PACKET_PACKAGE, PacketID } from '#src/game/session/PacketID';
import type { BagItemInfoSC, FightSC, RoleInfoListSC } from '#src/gen/fields';
import { loadSchemas } from './localGame';

const many = <T>(count: number, make: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i));

/** Thirty rounds of seven against seven. */
function fight(): FightSC {
  const team = (side: number) => many(7, i => ({ roleUId: `${side}_${i}`, roleId: 1020101 + i, level: 90, breakLv: 72, side, pos: i + 1, hp: 913_000, hpMax: 913_000, quality: 7 }));
  const event = (i: number) => ({ stepId: i, attId: `1_${i % 7}`, evtId: 3, paramList: [`2_${i % 7}`, '-18230', '0', '1'] });
  // Sides alternate while places count to seven, so the 14 turns of a round use each fighter once:
  // turn 9 is 2_2, an id that team(2) also makes.
  const turn = (i: number) => ({ roleUId: `${1 + (i % 2)}_${i % 7}`, fightEvents: many(6, event), harm: 18230, recovery: 0 });
  return {
    idA: '100001',
    nameA: '掌柜',
    idB: '0',
    nameB: '无面先生',
    result: { result: 1, star: 3 },
    processList: [{ rolesA: team(1), rolesB: team(2), roundList: many(30, id => ({ id, attackInfo: many(14, turn) })) }],
  };
}

const extData = { slv: '40', sExp: '120', star: '5', fight: '18230', tExp: '900' };
const bag = (): BagItemInfoSC => ({
  itemlList: many(999, i => ({ uuid: `100001_${i}`, itemId: 3312101 + i, num: 1, type: 3, extData })),
  minBagSize: 0,
  maxBagSize: 999,
});
const heroes = (): RoleInfoListSC => ({
  roleList: many(48, i => ({
    roleUId: `100001_${i}`,
    roleId: 1020101 + i,
    level: 90,
    exp: 1_820_000,
    quality: 7,
    breakLv: 72,
    exquisiteList: many(6, pos => ({ roleUId: `100001_${i}`, uuid: `${i}_${pos}`, itemId: 3230101, slv: 12, pos, fight: 900 })),
  })),
});

export interface ProtoTime {
  name: string;
  bytes: number;
  /** Milliseconds a message, by the game's own road and by the codec library alone. */
  encode: { ours: number; alone: number };
  decode: { ours: number; alone: number };
}

/** The largest messages, there and back. */
export function protoBench(rounds = 200): ProtoTime[] {
  loadSchemas();
  return [
    measure('a fight', PacketID.WS_MSG_FIGHT_INFO, 'FightSC', fight(), rounds),
    measure('a full bag', PacketID.WS_MSG_GET_PACKAGE_LIST, 'BagItemInfoSC', bag(), rounds),
    measure('the hero list', PacketID.WS_MSG_LOAD_ROLE_INFO, 'RoleInfoListSC', heroes(), rounds),
  ];
}

function measure(name: string, id: number, type: string, fields: object, rounds: number): ProtoTime {
  const codec = ProtoManager.getMessageClsByPackageAndName(PACKET_PACKAGE.LOGIN, type)!;
  const frame = writeFrame(id, codec.encode(fields).finish());
  // A view into the frame, not a copy: the codec alone gets the message without the head, which
  // message.parser takes whole.
  const body = frame.subarray(FRAME_HEAD);
  const message = new GameProtobufMessage();
  // The medians come back in the order of the runs, so names and functions must be reordered
  // together.
  const [encode, encodeAlone, decode, decodeAlone] = medians(rounds, [
    () => writeFrame(id, ProtoManager.encodeMsg2BytesByPackage(PACKET_PACKAGE.LOGIN, type, fields)),
    () => codec.encode(fields).finish(),
    () => message.parser(frame),
    () => codec.decode(body),
  ]);
  return { name, bytes: body.length, encode: { ours: encode!, alone: encodeAlone! }, decode: { ours: decode!, alone: decodeAlone! } };
}

/** In turns, so that what slows the machine slows all of them. */
function medians(rounds: number, runs: (() => unknown)[]): number[] {
  const times = runs.map((): number[] => []);
  for (let i = 0; i < rounds; i++) {
    runs.forEach((run, k) => {
      const start = performance.now();
      run();
      times[k]!.push(performance.now() - start);
    });
  }
  // The comparator is needed because sort compares as text by default. For 200 rounds this takes
  // index 100, so a few slow rounds, such as the first ones, hardly count.
  return times.map(list => list.sort((a, b) => a - b)[rounds >> 1]!);
}
