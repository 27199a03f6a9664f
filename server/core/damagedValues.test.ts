/*
 * Plays one world, keeps its saved rows, and opens a new server on them five times, from the
 * second round on with twelve random damages. The first round has just the unknown id in the
 * ladder, and so gives the data of the two other players that each round must load unchanged. All
 * three then enter, a night passes, the server closes, and the log may hold no line but those
 * about damage.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { expect, onTestFinished, test } from 'vitest';
import { HandClock } from '#server/core/Clock';
import { LocalServer } from '#server/core/network/LocalServer';
import { Random } from '#server/core/Random';
import { PacketID } from '#src/game/net/PacketID';
import { Guest } from '#test/Guest';
import { loadSchemas } from '#test/localGame';

const NIGHT = 26 * 3600;
const ODD = ['2026-12-01', 5, true, null, [], {}, ['x'], { x: 1 }];
/** The arena's, from which the peak contest seats its players. */
const LADDER = '["game","world","states","boards","scores","208"]';
/**
 * As `typeof null` is 'object', null and {} count as alike and never replace each other. A 7 can
 * become anything in `ODD` but the 5, so a choice is left whatever the value.
 */
const isAlike = (a: unknown, b: unknown) => typeof a === typeof b && Array.isArray(a) === Array.isArray(b);

/** A world with three players, of whom the first gets the damage. `folder` has its file and the copy of the day. */
async function playedWorld() {
  loadSchemas();
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'damage-'));
  onTestFinished(() => fs.rmSync(folder, { recursive: true }));
  const state = path.join(folder, 'state.json');
  const log: string[] = [];
  const open = async () => {
    const clock = new HandClock();
    const server = await LocalServer.open({ clock, state, passwordCost: 2, log: text => void log.push(text) });
    const enter = async (name: string) => {
      const account = { username: name, password: '1' };
      await server.accounts.call('/user/register', account);
      const { data } = (await server.accounts.call('/user/login', account))!;
      return Guest.logIn(server.game, name, data!.token as string);
    };
    return { server, clock, enter };
  };
  const { server, enter } = await open();
  // 受损 must stay first: the test damages the row of player 100001 and takes that to be his.
  for (const name of ['受损', '老客']) server.game.createPlayer(name, 'veteran');
  for (const name of ['受损', '老客', '新客']) await enter(name);
  server.game.clock.forward(NIGHT);
  await server.close();
  const rows = fs.readFileSync(state, 'utf8').trim().split('\n');
  // A later row for the same place replaces the earlier one in the map, so the newest text of each
  // place is left.
  return { state, log, open, latest: new Map(rows.filter(Boolean).map(row => row.split('\t') as [string, string])) };
}

/** Gives some value in it another type. */
function damage(text: string, random: Random): string {
  const root = { value: JSON.parse(text) as unknown };
  let [at, key]: [Record<string, unknown>, string] = [root, 'value'];
  for (;;) {
    const value = at[key];
    const keys = typeof value === 'object' && value ? Object.keys(value) : [];
    // A row is replaced as a whole only if it has nothing inside. Otherwise the walk goes at least
    // one level down, then stops with a chance of one in five, or where there is nothing to enter.
    if (!keys.length || (at !== root && random.chance(0.2))) break;
    [at, key] = [value as Record<string, unknown>, random.pick(keys)];
  }
  at[key] = random.pick(ODD.filter(odd => !isAlike(odd, at[key])));
  return JSON.stringify(root.value);
}

test('values of another type and an unknown id in the saved state harm nobody else, with a copy or without', async () => {
  const { state, log, open, latest } = await playedWorld();
  const copies = fs.readdirSync(path.dirname(state)).filter(file => /\d-\d/.test(file));
  const copy = path.join(path.dirname(state), copies[0]!);
  const copied = fs.readFileSync(copy);
  const places = [...latest.keys()].filter(place => /"world","states"|"100001"/.test(place));
  const othersOf = ({ game }: LocalServer) =>
    JSON.stringify(['老客', '新客'].map(name => game.players.get(name)!.data));
  let before = '';
  for (let seed = 0; seed < 5; seed++) {
    const random = new Random({ seed });
    const rows = new Map(latest);
    if (seed)
      for (let i = 0; i < 12; i++) {
        const place = random.chance(0.5) ? '["game","players","100001"]' : random.pick(places);
        rows.set(place, damage(rows.get(place)!, random));
      }
    rows.set(LADDER, rows.get(LADDER)!.replace('"900005"', '"nobody"'));
    for (const file of fs.readdirSync(path.dirname(state))) fs.rmSync(path.join(path.dirname(state), file));
    fs.writeFileSync(state, [...rows].map(([place, text]) => `${place}\t${text}\n`).join('') + '\n');
    // Rounds 1 and 3 find the copy of the day beside the state; the others do without, as the
    // folder has just been emptied.
    if (seed % 2) fs.writeFileSync(copy, copied);
    const { server, clock, enter } = await open();
    before ||= othersOf(server);
    expect(othersOf(server)).toBe(before);
    for (const name of ['受损', '老客', '新客'])
      (await enter(name)).ask(PacketID.WS_MSG_GET_PACKAGE_LIST, { bagType: 1 });
    server.game.clock.forward(NIGHT);
    clock.advance(10);
    await server.close();
    // `splice` empties the log, so each round answers for its own lines, and the first also for
    // those of `playedWorld`.
    expect(log.splice(0).filter(text => !text.includes('damaged'))).toEqual([]);
  }
});
