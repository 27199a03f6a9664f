/*
 * Measures the CPU time that the game server takes, in this very process: once for a start from an
 * old state, once for a crowd that is only online. The two run one after the other, because the
 * counter covers the whole process and would mix them. Each has its own state file in a temporary
 * folder, which is removed even after a failure.
 */
import fs from 'node:fs';
import os from 'node:os';
import path from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { DAY, SECOND } from '#server/core/calendar';
import { HandClock } from '#server/core/Clock';
import { LocalServer } from '#server/core/network/LocalServer';
import { writeFrame } from '#src/framework/network/gameFrame';
import { PacketID } from '#src/game/net/PacketID';
import type { Row } from './Row';

const PLAYERS = 400;
/** The client's. */
const HEARTBEAT_MS = 10 * SECOND;
const YEARS_AWAY = 5;

/**
 * `cpuUsage` counts microseconds for the whole process, so the work of the bench itself is
 * included.
 */
const usedMs = (): number => {
  const { user, system } = process.cpuUsage();
  return (user + system) / 1000;
};

/** What the server of `npm start` costs with many players, without the network. */
export async function measure(): Promise<Row[]> {
  const folder = fs.mkdtempSync(path.join(os.tmpdir(), 'bench-'));
  try {
    return [await afterYears(path.join(folder, 'old.json')), await atRest(path.join(folder, 'full.json'))];
  } finally {
    fs.rmSync(folder, { recursive: true });
  }
}

async function afterYears(state: string): Promise<Row> {
  // The first server runs on a clock set back 1825 days and is closed to leave its state behind.
  // The second opens the same file without that clock and meets the gap.
  const before = await LocalServer.open({ state, clock: new HandClock(Date.now() - YEARS_AWAY * 365 * DAY) });
  before.game.createPlayer('a', 'veteran');
  await before.close();
  const start = usedMs();
  const server = await LocalServer.open({ state });
  const value = (usedMs() - start) / SECOND;
  await server.close();
  return { name: `server: start of a state last run ${YEARS_AWAY} years ago`, value, unit: 's', limit: 3 };
}

/** Everybody sends heartbeats, and nothing else. */
async function atRest(state: string): Promise<Row> {
  fs.writeFileSync(state, JSON.stringify(await crowd()));
  const server = await LocalServer.open({ state, passwordCost: 2 });
  const lines: ReturnType<typeof server.game.open>[] = [];
  // A line is online only after three steps: the account is registered, its login gives a token,
  // and the token goes into the first message on the line.
  for (const account of server.game.players.keys()) {
    const me = { username: account, password: 'x' };
    await server.accounts.call('/user/register', me);
    const reply = await server.accounts.call('/user/login', me);
    // The connection drops what the server sends, so no network is part of the cost.
    const line = server.game.open({ send() {}, close() {}, cut() {} });
    const login = { userName: account, token: reply!.data!.token };
    line.receive(writeFrame(PacketID.WS_MSG_LOGIN, server.game.protocol.encode('LoginCS', login)));
    lines.push(line);
  }
  let next = 0;
  const heartbeat = writeFrame(PacketID.WS_MSG_HEART_BEAT, null);
  // One heartbeat every 10000 / 400 = 25 ms, to the next line in turn. Each line gets its own
  // every 10 seconds, and the load is even instead of coming in bursts.
  const beat = setInterval(() => lines[next++ % PLAYERS]!.receive(heartbeat), HEARTBEAT_MS / PLAYERS);
  await setTimeout(3 * SECOND); // what the logins have changed is saved
  const start = { used: usedMs(), time: performance.now() };
  // Twenty seconds, in which each line's turn comes about twice.
  await setTimeout(2 * HEARTBEAT_MS);
  // With fewer players online, the value would be for a smaller crowd than the row's name says.
  if (server.game.online.length !== PLAYERS) throw new Error(`only ${server.game.online.length} are online`);
  // CPU time as a share of the time passed: 1000 ms in 20000 are 5 %.
  const value = (100 * (usedMs() - start.used)) / (performance.now() - start.time);
  clearInterval(beat);
  await server.close();
  // The first load average is that of the last minute. On 8 cores, a load of 9 marks the row as
  // disturbed.
  const disturbed = os.loadavg()[0]! > os.cpus().length;
  return { name: `server: ${PLAYERS} veterans online, at rest`, value, unit: '% CPU', limit: 10, disturbed };
}

/** One veteran many times, as making each would take long. */
async function crowd() {
  const { game } = await LocalServer.open();
  const model = game.createPlayer('model', 'veteran');
  const { world, players } = game.save();
  const text = JSON.stringify(model.data);
  // The ids count up from the model's. The replacement works on the text, so it also reaches ids
  // inside longer strings, and parsing it anew gives each copy its own objects.
  const copies = Array.from({ length: PLAYERS }, (_, i) => {
    const id = String(Number(model.id) + i);
    return { ...(JSON.parse(text.replaceAll(model.id, id)) as typeof model.data), account: `guest ${i}` };
  });
  // Players without an account stay. The model goes, as the first copy has its id.
  return { accounts: [], game: { world, players: [...players.filter(({ account }) => !account), ...copies] } };
}
