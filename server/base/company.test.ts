/*
 * Checks bots, boards and guilds against the rules that other features build on. Each test makes a
 * game of its own, so scores and memberships don't carry over. The first goes through a guest's
 * requests, as a client would; the others call the board and guild functions directly and compare
 * the state left after each change.
 */
import { expect, test } from 'vitest';
import { BOARD, clearScores, placeOf, reportScore, standings } from '#server/base/boards';
import { allGuilds, foundGuild, guildOf, joinGuild, leaveGuild } from '#server/base/guilds';
import { PacketID as P } from '#src/game/net/PacketID';
import { customGame } from '#test/customGame';

test('every bot can be looked at like a player, down to a hero', () => {
  const { game, join, log } = customGame();
  const guest = join('a');
  const seen = game.bots.map(({ id: playerId }) => {
    const profile = guest.ask(P.WS_MSG_LOOK_PLAYER_INFO, { playerId, serverId: 1, fid: 107 });
    const { roleId, level } = profile.formationSC.infos[0]!.posMap[1]!;
    expect(guest.ask(P.WS_MSG_LOOK_ROLE_INFO, { playerId, serverId: 1, roleId }).roleInfo.level).toBe(level);
    expect(profile.playerName).toMatch(/^\p{Script=Han}{2,6}$/u);
    // Places count from 1 and the list from 0, hence the step back.
    expect(standings(game, BOARD.POWER)[placeOf(game, BOARD.POWER, playerId) - 1]!.score).toBe(profile.power);
    return profile;
  });
  const kinds = (field: 'playerName' | 'gangName' | 'campId') => new Set(seen.map(one => one[field])).size;
  expect([kinds('playerName'), kinds('gangName'), kinds('campId'), log]).toEqual([60, 7, 2, []]);
  expect(() => guest.ask(P.WS_MSG_LOOK_PLAYER_INFO, { playerId: 'x', serverId: 1, fid: 107 })).toThrow('找不到');
});

test('boards put the best first, and of equals the earlier', () => {
  const { game } = customGame();
  const order = () =>
    standings(game, 'test')
      .map(entry => entry.id)
      .join('');
  for (const [id, score] of [
    ['a', 5],
    ['b', 9],
    ['c', 5],
    ['a', 5],
    ['d', 7],
  ] as const)
    reportScore(game, 'test', id, score);
  // `a` and `c` both have 5. Reporting the same 5 again doesn't cost `a` its earlier place.
  expect(order()).toBe('bdac');
  // A lower score replaces the 9, and `b` now ranks behind `c`, which had 5 first. Place 0 means
  // not on the board.
  reportScore(game, 'test', 'b', 5);
  clearScores(game, 'test', 'a');
  expect([order(), placeOf(game, 'test', 'b'), placeOf(game, 'test', 'a')]).toEqual(['dcb', 3, 0]);
});

test('a guild outlives its leader, but not its last member', () => {
  const { game } = customGame();
  const [leader, member] = [game.createPlayer('a'), game.createPlayer('b', 'veteran')];
  // Taken before the move, as `guildOf` follows the member to the new guild.
  const former = guildOf(member)!;
  const guild = foundGuild(leader, '新灶', 1);
  joinGuild(member, guild);
  leaveGuild(leader);
  expect([guild.leaderId, former.leaderId, former.memberIds.includes(member.id)]).toEqual([
    member.id,
    game.bots[0]!.id,
    false,
  ]);
  leaveGuild(member);
  expect(allGuilds(game)).not.toContain(guild);
});
