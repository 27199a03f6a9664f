/*
 * Runs a game server in the test's own process and talks to it in encoded frames, as a client
 * would. Before each test a fresh game is opened; `enter` then logs an account in over a fake
 * connection and returns `ask`, which sends a request and hands back the decoded replies. Replies
 * arrive before `ask` returns unless a delay is set, so nothing has to be awaited, and time passes
 * when a test advances the clock. Tests that need a feature or a saved world of their own build
 * the game with `customGame`.
 */
import { beforeEach, expect, test } from 'vitest';
import type { Feature } from '#server/core/Feature';
import { Refusal } from '#server/core/Refusal';
import type { Player } from '#server/core/Player';
import { readFrame, writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PacketID, type PacketId, type Request } from '#src/game/net/PacketID';
import { customGame } from '#test/customGame';
import { type LocalGame, openLocalGame } from '#test/localGame';

let game: LocalGame;

beforeEach(async () => {
  game = await openLocalGame();
});

/** A client that notes what arrives as [packet id, message], and as words how its line ended. */
async function enter(account: string) {
  const token = await game.login(account);
  const got: [number, object][] = [];
  const ends: string[] = [];
  const client = game.server.game.open({
    send(bytes) {
      const { packetId, flag, body } = readFrame(bytes)!;
      // A refusal carries the id of the request it answers, with the error flag set. Its body is
      // therefore decoded as the error message, while the request's id is what gets noted.
      got.push([packetId, ProtoManager.decodeBytes2Msg(flag ? PacketID.WS_MSG_ERR : packetId, body)]);
    },
    close: () => ends.push('closed'),
    cut: () => ends.push('cut'),
  });
  const ask = <Id extends PacketId>(id: Id, fields?: Request<Id>) => {
    // Empties the array instead of replacing it: every `ask` returns the same live `got`, so a
    // result must be checked before the next call, and late packets still show up in it.
    got.length = 0;
    client.receive(writeFrame(id, ProtoManager.encodeMsg2Bytes(id, fields)));
    return got;
  };
  ask(PacketID.WS_MSG_LOGIN, { userName: account, token });
  return { ask, got, ends, player: game.server.game.players.get(account)! };
}

test('a new player finds what the world gives', async () => {
  const { ask, got } = await enter('a');
  expect(got).toMatchObject([[257, { playerId: '100001', isNew: 1, travelId: 1, gotOpeningReward: 0 }]]);
  expect(ask(PacketID.WS_MSG_PLAYER_ATTR)).toMatchObject([[258, { level: 1, power: 120, knightRoleExp: 300 }]]);
  expect(ask(PacketID.WS_MSG_MAIN_WALLET)[0]![1]).toMatchObject({
    walletLIst: expect.arrayContaining([
      { id: 3010001, num: 2000 },
      { id: 3010002, num: 200 },
    ]),
  });
  const roleUId = '100001_1021304';
  expect(ask(PacketID.WS_MSG_LOAD_ROLE_INFO)).toMatchObject([
    [513, { roleList: [{ roleUId, roleId: 1021304, breakLv: 50, isBattle: 1 }] }],
    [526, { knightAttrList: [{ roleUId }] }],
  ]);
  expect(ask(PacketID.WS_MSG_LOAD_LINEUP_LIST)).toMatchObject([
    [515, { formatList: [{ id: 102, teamList: [{ posList: [{ pos: 2, roleUId }] }] }] }],
  ]);
  // `isNew` falls to 0 because the first login set `lastLogin`; the id stays, as the player is
  // found by account.
  expect((await enter('a')).got).toMatchObject([[257, { playerId: '100001', isNew: 0 }]]);
});

test.each([
  { name: 'somebody else’s hero', teams: [[{ pos: 1, roleUId: '100009_1021304' }]] },
  {
    name: 'one hero in two places',
    teams: [
      [
        { pos: 1, roleUId: '100001_1021304' },
        { pos: 2, roleUId: '100001_1021304' },
      ],
    ],
  },
  { name: 'a place that is none', teams: [[{ pos: 8, roleUId: '100001_1021304' }]] },
])('refuses a line-up with $name', async ({ teams }) => {
  // The first player of a fresh game gets id 100001, which is why the table can spell out the hero
  // ids beforehand.
  const { ask } = await enter('a');
  const formation = { id: 102, subId: 0, teamCount: 1, teamList: teams.map(posList => ({ posList })) };
  expect(ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation })).toMatchObject([[516, { message: '这个阵容摆不开' }]]);
});

test('keeps no more line-ups and settings than a player can use', async () => {
  const { ask } = await enter('a');
  const formation = { id: 102, subId: 0, teamCount: 1, teamList: [] };
  expect(ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation: { ...formation, teamCount: 0 } })).toMatchObject([
    [516, { message: '没有这个阵容' }],
  ]);
  for (let i = 0; i < 300; i++) {
    ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation: { ...formation, subId: i } });
    ask(PacketID.WS_MSG_PLAY_SETTING, { optId: i, value: 1 });
    // A line may say only so much in a given time, so each pair of requests gets a second of its
    // own. Otherwise the server might close the line before the limits are reached.
    game.clock.advance(1);
  }
  expect(ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation })).toMatchObject([[516, { formation }]]);
  const listed = (packetId: PacketId) => Object.values(ask(packetId)[0]![1])[0];
  expect([listed(PacketID.WS_MSG_LOAD_LINEUP_LIST), listed(PacketID.WS_MSG_PUSH_PLAY_SETTING)]).toMatchObject([
    { length: 200 },
    { length: 100 },
  ]);
});

test('what no feature answers is refused and logged', async () => {
  const { ask } = await enter('a');
  // No client sends this one.
  expect(ask(PacketID.WS_MSG_KNIGHT_SHOW, { roleId: 7, isNew: 1 })).toMatchObject([
    [PacketID.WS_MSG_KNIGHT_SHOW, { message: '店里不办这件事' }],
  ]);
  // `turnAway` logs the packet's name before it refuses. `splice` also takes the entry out of the
  // log.
  expect(game.log.splice(0)).toEqual([expect.stringContaining('WS_MSG_KNIGHT_SHOW')]);
});

test('goods are given and spent all together or not at all', async () => {
  const { player, got } = await enter('a');
  const costs = [
    { itemId: 3010001, num: 1500 },
    { itemId: 3010031, num: 1 },
  ];
  expect(() => player.spend(costs)).toThrow(Refusal);
  // Either cost alone is covered by the 2000 at hand, but together they make 3000, so amounts of
  // one item must be summed before the check.
  expect(() => player.spend([costs[0]!, costs[0]!])).toThrow(Refusal);
  expect(() => player.give([costs[0]!, { itemId: 5, num: 1 }])).toThrow('item 5');
  // Subtracting a negative amount would add 5.
  expect(() => player.spend([{ itemId: 3010001, num: -5 }])).toThrow(Refusal);
  expect(player.count(3010001)).toBe(2000);
  got.length = 0;
  player.give([{ itemId: 9990, num: 2 }], 1);
  player.spend([{ itemId: 9990, num: 2 }]);
  // 1029 carries the new total, 2 and then 0, not the change. 1030 comes only with the gift and
  // repeats the 1 passed to `give`.
  expect(got).toMatchObject([
    [1029, { itemlList: [{ itemId: 9990, num: 2 }] }],
    [1030, { windType: 1, itemlList: [{ itemId: 9990, num: 2 }] }],
    [1029, { itemlList: [{ itemId: 9990, num: 0 }] }],
  ]);
});

test('a second login ends the first', async () => {
  const first = await enter('a');
  first.got.length = 0;
  // The server kicks the player's lines before it ties the new session to the player, so the new
  // line is spared.
  const second = await enter('a');
  expect(first.got).toMatchObject([[337, { hint: '你的账号在别处登录了' }]]);
  expect(first.ends).toEqual(['closed']);
  expect(second.ask(PacketID.WS_MSG_HEART_BEAT)).toMatchObject([[336, { timeStamp: game.clock.now() }]]);
});

test('misbehaves as told', async () => {
  const { ask, got, ends } = await enter('a');
  const { trouble } = game.server.game;
  trouble.refused.set(336, '不在家');
  expect(ask(PacketID.WS_MSG_HEART_BEAT)).toMatchObject([[336, { message: '不在家' }]]);
  trouble.refused.clear();
  trouble.silent.add(336);
  expect(ask(PacketID.WS_MSG_HEART_BEAT)).toEqual([]);
  trouble.silent.clear();
  trouble.late = 3;
  expect(ask(PacketID.WS_MSG_HEART_BEAT)).toEqual([]);
  game.clock.advance(3);
  expect(got).toHaveLength(1);
  // A cut does not go through the delay, so it shows at once although `late` is still 3; a clean
  // close would wait.
  game.server.game.cut();
  expect(ends).toEqual(['cut']);
});

test('ends a line that says too much, and one that never logs in', async () => {
  const { ask, ends } = await enter('a');
  // The clock stands still, so all of these fall into one moment. Once the line is ended its
  // session is forgotten and further requests are ignored, hence a single 'closed'.
  for (let i = 0; i < 1000; i++) ask(PacketID.WS_MSG_HEART_BEAT);
  expect(ends).toEqual(['closed']);
  let closed = 0;
  game.server.game.open({ send: () => {}, close: () => closed++, cut: () => {} });
  // Past the 15 seconds a connection has to log in.
  game.clock.advance(20);
  expect(closed).toBe(1);
});

test('ends a line whose few requests keep the server busy', () => {
  const slow: Feature = { answers: { [PacketID.WS_MSG_AUCTION_INFO]: () => clock.advance(0.9) } };
  const { clock, join, log } = customGame({ slow });
  const guest = join('a');
  const ask = (times: number) => {
    for (let i = 0; i < times; i++) {
      clock.advance(0.1);
      guest.send(PacketID.WS_MSG_AUCTION_INFO);
    }
    return log.length;
  };
  // Each request takes 0.1 seconds of waiting and 0.9 of work, so the line is busy nine tenths of
  // the time. Ten pass; among the next ten the line is closed with one log entry, and the rest are
  // dropped silently.
  expect([ask(10), ask(10)]).toEqual([0, 1]);
});

test.each([undefined, null, 'x', -1, 1e9])('a world that counts %j players goes on with those it has', count => {
  const { game, join } = customGame({});
  join('a').leave();
  const { world, players } = game.save();
  // One player is known, so a count below 1, above 1001 or not a number is replaced by 1, and 'b'
  // gets 100002. Believing 1e9 would make the server fill in a player for every missing id.
  const restored = customGame({}, { saved: { world: { ...world, players: count as never }, players } });
  expect([restored.join('a').player.id, restored.join('b').player.id]).toEqual(['100001', '100002']);
});

test('a player’s object is plain data', async () => {
  const { ask, player } = await enter('a');
  const formation = {
    id: 101,
    subId: 0,
    teamCount: 1,
    teamList: [{ posList: [{ pos: 1, roleUId: '100001_1021304' }] }],
  };
  ask(PacketID.WS_MSG_FACTION_INFO_UPDATE, { formation });
  const { data }: Player = player;
  // Saved data must survive JSON; a Map, for one, would come back as an empty object.
  expect(JSON.parse(JSON.stringify(data))).toEqual(data);
});
