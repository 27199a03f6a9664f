/*
 * Checks GM commands by both ways in: packets from a guest, which the game may decline to obey,
 * and lines typed at the server, which act on whoever joined last. Both ways end in the same
 * lookup of commands, so a bad word or number is refused alike. Cases set up a game or server of
 * their own, so clearing `obeysGm` in one leaves the others alone.
 */
import { expect, test } from 'vitest';
import { levelOf } from '#server/base/character';
import { runTyped } from '#server/base/gm';
import { LocalServer } from '#server/core/network/LocalServer';
import { ITEM_ID } from '#src/game/config/ItemId';
import { PacketID as P } from '#src/game/net/PacketID';
import { customGame } from '#test/customGame';
import type { Guest } from '#test/Guest';

function type(guest: Guest, line: string): void {
  const [cmd = '', para1, para2] = line.split(' ');
  guest.send(P.WS_MSG_GM, { cmd, para1, para2 });
}

test('gives goods, a level and a road node', () => {
  const { join } = customGame();
  const guest = join('a');
  for (const line of ['item 3010002 50', 'level 30', 'node 12']) type(guest, line);
  expect(guest.player.count(ITEM_ID.INGOT)).toBe(250);
  const seen = join('b').ask(P.WS_MSG_LOOK_PLAYER_INFO, { playerId: guest.player.id, serverId: 1, fid: 102 });
  expect(seen).toMatchObject({ lv: 30, travelId: 12 });
});

// The gloves fail on their count alone: equipment stops at 999 pieces, other goods at 100,000,000.
// `constructor` finds nothing because commands are looked up in a Map, not on a plain object.
test.each([
  'item 5 1',
  'item 3010002 -1',
  'item 3312101 100000',
  'level 61',
  'level',
  'node x',
  'time -1',
  'constructor',
  '',
])('refuses "%s" and changes nothing', line => {
  const { game, join, log } = customGame();
  const guest = join('a');
  const before = JSON.stringify(game.save());
  // Refusals are worded in Chinese, so a stray TypeError with its English text can't pass for one.
  expect(() => type(guest, line)).toThrow(/\p{Script=Han}/u);
  expect([JSON.stringify(game.save()) === before, log]).toEqual([true, []]);
});

test('a line typed where the server runs is for whoever came in last, and says so', () => {
  const { game, join } = customGame();
  expect(runTyped(game, 'level 30')).toContain('nobody');
  const [first, last] = [join('a'), join('b')];
  game.obeysGm = false; // that is for strangers
  // The echo loses only its outer spaces; the double one inside stays, though the parser splits
  // there once.
  expect([' level  30 ', 'level x', 'fly'].map(line => runTyped(game, line))).toEqual([
    '掌柜0002 (b): level  30',
    expect.stringMatching(/^掌柜0002 \(b\): 要一个/),
    expect.stringContaining('item'),
  ]);
  expect([first, last].map(({ player }) => levelOf(player))).toEqual([1, 30]);
});

test.each([
  { host: '127.0.0.1', obeys: true },
  { host: '0.0.0.0', obeys: false },
])('listening on $host, it obeys: $obeys', async ({ host, obeys }) => {
  const server = await LocalServer.open();
  await server.listen(0, host);
  await server.close();
  expect(server.game.obeysGm).toBe(obeys);
});

test('strangers get only the commands that the client itself sends', () => {
  const { game, join } = customGame();
  const guest = join('a');
  game.obeysGm = false;
  expect(() => type(guest, 'level 30')).toThrow('GM');
  type(guest, 'fightTest2 1');
  expect(guest.got(P.WS_MSG_FIGHT_INFO)).toMatchObject([{ missionId: 1, rewardList: [] }]);
});
