/*
 * Builds three large messages and times the game's way of writing and reading them beside the bare
 * codec. `compare` prepares one message, has `medians` run the four functions in turns, and
 * divides each time of the game by that of the codec. The schemas must be loaded first, since
 * `compare` looks up the codec by the message's name.
 */
import { GameProtobufMessage } from '#src/framework/network/GameProtobufMessage';
import { FRAME_HEAD, writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PACKET_PACKAGE, PacketID } from '#src/game/net/PacketID';
import type { BagItemInfoSC, FightSC, RoleInfoListSC } from '#src/gen/fields';
import { loadSchemas } from '#test/localGame';
import type { Row } from './Row';

const many = <T>(count: number, make: (i: number) => T): T[] => Array.from({ length: count }, (_, i) => make(i));

/** Thirty rounds of seven against seven. */
function fight(): FightSC {
  // Side 1 gets the ids `1_0` to `1_6` at positions 1 to 7. The turns and events below refer to
  // these ids.
  const team = (side: number) =>
    many(7, i => ({
      roleUId: `${side}_${i}`,
      roleId: 1020101 + i,
      level: 90,
      breakLv: 72,
      side,
      pos: i + 1,
      hp: 913_000,
      hpMax: 913_000,
      quality: 7,
    }));
  const event = (i: number) => ({
    stepId: i,
    attId: `1_${i % 7}`,
    evtId: 3,
    paramList: [`2_${i % 7}`, '-18230', '0', '1'],
  });
  // Sides alternate while the number runs through seven: turn 0 is `1_0`, turn 1 is `2_1`, turn 7
  // is `2_0`. In fourteen turns each of the fourteen fighters comes up once.
  const turn = (i: number) => ({
    roleUId: `${1 + (i % 2)}_${i % 7}`,
    fightEvents: many(6, event),
    harm: 18230,
    recovery: 0,
  });
  // Thirty rounds of 14 turns with 6 events each make 2520 events in one message.
  return {
    idA: '100001',
    nameA: '掌柜',
    idB: '0',
    nameB: '无面先生',
    result: { result: 1, star: 3 },
    processList: [
      { rolesA: team(1), rolesB: team(2), roundList: many(30, id => ({ id, attackInfo: many(14, turn) })) },
    ],
  };
}

/**
 * One object serves all items of the bag, yet its fields are written into the message again for
 * each of them.
 */
const extData = { slv: '40', sExp: '120', star: '5', fight: '18230', tExp: '900' };
const bag = (): BagItemInfoSC => ({
  itemlList: many(999, i => ({ uuid: `100001_${i}`, itemId: 3312101 + i, num: 1, type: 3, extData })),
  minBagSize: 0,
  maxBagSize: 999,
});
/**
 * Each of the 48 heroes carries 6 pieces, so the message nests 288 of them.
 */
const heroes = (): RoleInfoListSC => ({
  roleList: many(48, i => ({
    roleUId: `100001_${i}`,
    roleId: 1020101 + i,
    level: 90,
    exp: 1_820_000,
    quality: 7,
    breakLv: 72,
    exquisiteList: many(6, pos => ({
      roleUId: `100001_${i}`,
      uuid: `${i}_${pos}`,
      itemId: 3230101,
      slv: 12,
      pos,
      fight: 900,
    })),
  })),
});

const ROUNDS = 200;
/** The overhead that the game's message path may add to the codec's own time. */
const LIMIT = 1.5;

/** The largest messages, there and back, against the codec library alone. Needs no page. */
export async function measure(): Promise<Row[]> {
  loadSchemas();
  return [
    ...compare('a fight', PacketID.WS_MSG_FIGHT_INFO, 'FightSC', fight()),
    ...compare('a full bag', PacketID.WS_MSG_GET_PACKAGE_LIST, 'BagItemInfoSC', bag()),
    ...compare('the hero list', PacketID.WS_MSG_LOAD_ROLE_INFO, 'RoleInfoListSC', heroes()),
  ];
}

function compare(name: string, id: number, type: string, fields: object): Row[] {
  const codec = ProtoManager.getMessageClsByPackageAndName(PACKET_PACKAGE.LOGIN, type)!;
  const frame = writeFrame(id, codec.encode(fields).finish());
  // The codec gets the same bytes without the frame's head, so that both ways of reading decode
  // the same content.
  const body = frame.subarray(FRAME_HEAD);
  const message = new GameProtobufMessage();
  // The four medians come back in the order of the functions, so a change to one list needs the
  // same change in the other.
  const [encode, encodeAlone, decode, decodeAlone] = medians([
    () => writeFrame(id, ProtoManager.encodeMsg2BytesByPackage(PACKET_PACKAGE.LOGIN, type, fields)),
    () => codec.encode(fields).finish(),
    () => message.parser(frame),
    () => codec.decode(body),
  ]);
  // Reading in 0.9 ms where the codec needs 0.5 gives 1.8, which is over the limit of 1.5.
  return [
    { name: `message of ${name} (${body.length} bytes): read`, value: decode!, unit: 'ms', limit: null },
    {
      name: `message of ${name}: read, against the codec alone`,
      value: decode! / decodeAlone!,
      unit: 'x',
      limit: LIMIT,
    },
    {
      name: `message of ${name}: write, against the codec alone`,
      value: encode! / encodeAlone!,
      unit: 'x',
      limit: null,
    },
  ];
}

/** In turns, so that what slows the machine slows all of them. */
function medians(runs: (() => unknown)[]): number[] {
  const times = runs.map((): number[] => []);
  for (let i = 0; i < ROUNDS; i++) {
    // One round runs each function once; `k` keeps its times in its own list.
    runs.forEach((run, k) => {
      const start = performance.now();
      run();
      times[k]!.push(performance.now() - start);
    });
  }
  // Without the comparison, `sort` would order the numbers as text. Index 100 of 200 is the upper
  // of the middle two.
  return times.map(list => list.sort((a, b) => a - b)[ROUNDS >> 1]!);
}
