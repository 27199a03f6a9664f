/*
 * Saves game worlds and opens new ones from the result, to see that state survives, gains what was
 * added since and stays plain data. It also checks that a seed fixes a whole run, that failing
 * features let players in, and that the server's tables match the client's.
 */
import { expect, test } from 'vitest';
import type { Feature } from '#server/core/Feature';
import { gameShape } from '#server/core/GameServer';
import { mended } from '#server/core/Shape';
import { PlayerState, SharedState } from '#server/core/State';
import { type TableName, tables } from '#server/core/Tables';
import { GameCfg } from '#src/game/config/GameCfg';
import { PacketID } from '#src/game/net/PacketID';
import { customGame } from '#test/customGame';
import { openLocalGame } from '#test/localGame';
import { PlayedGame } from '#test/playedGame';

/**
 * Declared once for the whole module: a second state of the same class and name throws.
 */
const notes = new PlayerState('test notes', () => ({ visits: 0, motto: 'default' }));
const ledger = new SharedState('test ledger', () => ({ lines: [] as string[] }));

test('a saved world gets the fields and the hooks that were added since, once', () => {
  const old = customGame();
  const player = old.game.createPlayer('a', 'veteran');
  player.data.states['test notes'] = { visits: 3 };
  const write = (line: string): Feature => ({ veteran: ({ game }) => void ledger.of(game).lines.push(line) });
  // `early` stands first but waits for `late`, so the lines must come out as first, second.
  const features = { early: { ...write('second'), after: ['late'] }, late: write('first') };
  const second = customGame(features, { saved: old.game.save() });
  // The hooks ran in the second world already. Were that not saved, this third one would add both
  // lines again.
  const { game, log } = customGame(features, { saved: second.game.save() });
  expect(notes.of(game.players.get('a')!)).toEqual({ visits: 3, motto: 'default' });
  expect(ledger.of(game).lines).toEqual(['first', 'second']);
  expect(game.players.get('a')!.data.states.stacks).toEqual(player.data.states.stacks);
  expect([game.bots.length, log]).toEqual([60, []]);
});

test('a check and a login that fail keep nobody out', () => {
  const { game } = customGame();
  game.createPlayer('a').data.states['test secrets'] = { word: '' };
  const fail = () => {
    throw new Error('oh');
  };
  const secrets = new PlayerState('test secrets', () => ({ word: 'default' }), fail);
  // Asking for the state runs the failing check, which is logged and passed over; then the hook
  // itself fails. That makes the two log entries expected below.
  const broken: Feature = { atLogin: player => (secrets.of(player), fail()) };
  const { join, log } = customGame({ broken }, { saved: game.save() });
  // The state was completed at login, so asking again does not repeat the check or its log entry.
  expect(secrets.of(join('a').player)).toEqual({ word: '' });
  expect(log).toEqual([expect.stringContaining('test secrets'), expect.stringContaining('atLogin')]);
});

test('one seed gives one run, with or without a restart in between', () => {
  const run = (seed: number, restart: boolean) => {
    let { game, join } = customGame({}, { seed });
    const first = join('a');
    first.send(PacketID.WS_MSG_GM, { cmd: 'fightTest2', para1: '1' });
    first.leave();
    // No seed is given here: the chance must go on from what was saved.
    if (restart) ({ game, join } = customGame({}, { saved: game.save() }));
    const guest = join('a');
    guest.send(PacketID.WS_MSG_GM, { cmd: 'fightTest2', para1: '1' });
    return JSON.stringify([guest.got(PacketID.WS_MSG_FIGHT_INFO), game.save()]);
  };
  expect(run(7, true)).toBe(run(7, false));
  expect(run(8, false)).not.toBe(run(7, false));
});

test('all features together save nothing but plain data', async () => {
  const { server, log } = await openLocalGame();
  server.game.createPlayer('a', 'veteran');
  server.game.clock.forward(8 * 86_400);
  const saved = server.game.save();
  expect(JSON.parse(JSON.stringify(saved))).toEqual(saved);
  const misfits: string[] = [];
  // Keyed by id, so that a misfit's place names its player.
  const players = Object.fromEntries(saved.players.map(player => [player.id, player]));
  // Called only for its notes: it reports the place of each value that does not fit its shape, and
  // the mended copy is dropped.
  mended(gameShape, [{ ...saved, players }], at => misfits.push(at.join(' ')));
  expect(misfits).toEqual([]);
  expect(log).toEqual([]);
});

test('tables have the client’s rows, and an unknown one is an error', async () => {
  await PlayedGame.as('newcomer');
  for (const table of ['item', 'equipment', 'globalid', 'reward_maintrip'] as const)
    expect(tables.rows(table)).toEqual(GameCfg.getCfgSrc(table));
  // The cast gets a name past the compiler that the type does not allow.
  expect(() => tables.rows('nothing' as TableName)).toThrow('no table nothing');
});
