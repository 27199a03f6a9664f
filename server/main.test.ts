/*
 * Starts the built server as a child process and drives it from outside, through HTTP requests,
 * sockets, signals and its standard input. Each test gets a temporary folder with one state path,
 * which successive or rival processes share. `start` resolves once a process has printed its
 * address or ended, and `end` waits until it is gone. The tests do not build the server, so
 * `.build/server/main.mjs` must exist before they run.
 */
import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import fs from 'node:fs';
import net from 'node:net';
import os from 'node:os';
import path from 'node:path';
import { text } from 'node:stream/consumers';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PacketID } from '#src/game/net/PacketID';
import { loadSchemas } from '#test/localGame';
import { Visitor } from '#test/Visitor';

const YEAR = 365 * 86_400_000;
/** Only ends what hangs: a busy machine must not reach it. */
const PATIENCE = 600_000;

let folder: string;
let state: string;
let children: ChildProcess[];

beforeEach(() => {
  loadSchemas();
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'main-'));
  state = path.join(folder, 'state.json');
  children = [];
});
afterEach(async () => {
  // The processes must be gone before their folder is removed, or one could still write into it.
  for (const child of children) await end(child, 'SIGKILL');
  fs.rmSync(folder, { recursive: true });
});

/** From another folder than the project's. Gives the address, or what the process said before it ended. */
async function start(port = 0) {
  // Port 0 lets the system choose a free one, so servers can run side by side. The state is a bare
  // file name, which must resolve against `cwd` although the server then changes its folder.
  const options = ['--port', `${port}`, '--state', path.basename(state), '--veteran'];
  const child = spawn(process.execPath, [path.resolve('.build/server/main.mjs'), ...options], { cwd: folder });
  children.push(child);
  const said = text(child.stderr).catch(() => '');
  // A process that ends first yields its exit code, such as 1, in which no address is found. Only
  // then is stderr awaited to its end, as a running server keeps it open.
  const [line] = (await Promise.race([once(child.stdout, 'data'), once(child, 'exit')])) as [unknown];
  const address = /http\S+/.exec(String(line))?.[0] ?? '';
  return { child, address, said: address ? '' : await said, visitor: new Visitor(address) };
}

async function end(child: ChildProcess, signal: NodeJS.Signals): Promise<void> {
  // A process ended by a signal has no exit code, so both are asked; waiting for an `exit` already
  // past would hang.
  if (child.exitCode !== null || child.signalCode) return;
  child.kill(signal);
  await once(child, 'exit');
}

test.each(['SIGKILL', 'SIGHUP'] as const)(
  'after %s at once the player is there, and the state is free',
  async signal => {
    const first = await start();
    expect(await first.visitor.register()).toEqual({ code: 0 });
    const token = await first.visitor.logIn();
    await first.visitor.enter(token);
    // SIGKILL leaves no time to save, so the file must already hold the player; SIGHUP still runs
    // the server's exit handler. While the file is missing, the read throws and `waitFor` tries
    // again.
    if (signal === 'SIGKILL')
      await vi.waitFor(() => expect(fs.readFileSync(state, 'utf8')).toMatch(/"100001"\][^]*\n\n$/), PATIENCE);
    await end(first.child, signal);
    const { visitor } = await start();
    expect(await visitor.enter(token)).toMatchObject({ playerId: '100001', isNew: 0 });
  },
);

test('of all who start with one state, one runs, and the others say where', async () => {
  const killed = await start();
  await killed.visitor.register();
  await end(killed.child, 'SIGKILL');
  // By now its number belongs to another process.
  const lock = path.join(
    folder,
    fs.readdirSync(folder).find(name => name.includes('lock'))!,
  );
  // The number now names a living process, this one, so a lock judged by that alone would seem
  // held.
  fs.writeFileSync(lock, fs.readFileSync(lock, 'utf8').replace(`${killed.child.pid}`, `${process.pid}`));
  const racers = await Promise.all([start(), start(), start()]);
  // The losers' addresses are empty, so the longest comes first.
  const [winner, ...others] = racers.toSorted((a, b) => b.address.length - a.address.length);
  expect(others.map(({ address }) => address)).toEqual(['', '']);
  // Asking for the winner's port shows that the state is checked first: the process ends instead
  // of moving to a free port.
  const late = await start(Number(new URL(winner!.address).port));
  expect([late.child.exitCode, late.said]).toEqual([1, expect.stringContaining(winner!.address)]);
  expect(await winner!.visitor.logIn()).toMatch(/\w{40}/);
  for (const file of fs.readdirSync(folder)) fs.rmSync(path.join(folder, file));
  // It may just be saving, so a file alone does not show that it has its lock again.
  await vi.waitFor(() => expect(fs.readdirSync(folder).join()).toContain('lock'), PATIENCE);
  expect((await start()).said).toContain(winner!.address);
});

test('a state that can be neither read nor kept ends the start in a sentence', async () => {
  fs.mkdirSync(state);
  const { child, said } = await start();
  // The dot matches no line break, so this allows exactly one line and no stack trace.
  expect([child.exitCode, said]).toEqual([1, expect.stringMatching(/^The state can't be kept in .*\n$/)]);
});

test('nothing that arrives ends the server', async () => {
  const { address, child, visitor } = await start();
  const { hostname, port } = new URL(address);
  const send = async (bytes: string) => {
    const socket = net.connect(Number(port), hostname);
    socket.on('error', () => {});
    socket.end(bytes);
    return text(socket).catch(() => '');
  };
  const host = `Host: ${hostname}\r\n`;
  expect(await send(`GET http://[ HTTP/1.1\r\n${host}Connection: close\r\n\r\n`)).toContain('400 Bad Request');
  const upgrade = 'Connection: Upgrade\r\nUpgrade: websocket\r\n';
  // Their answers are not checked, only that the server outlives them. One body promises 99 bytes
  // and brings 1.
  for (const request of [
    `GET http://[ HTTP/1.1\r\n${host}${upgrade}\r\n`,
    `GET / HTTP/1.1\r\nHost: [\r\n\r\n`,
    `POST http://[ HTTP/1.1\r\n${host}Content-Type: application/json\r\nContent-Length: 2\r\n\r\n{}`,
    `POST /user/login HTTP/1.1\r\n${host}Content-Type: application/json\r\nContent-Length: 99\r\n\r\n{`,
    '\0\r\n\r\n',
  ])
    await send(request);
  const socket = await visitor.connect();
  child.stderr!.destroy(); // nobody reads what is logged
  for (const bytes of ['', '\0', '\x01\x01\0\0\0\0\0\0\0\0\0\0']) socket.send(Buffer.from(bytes));
  expect(await visitor.register()).toEqual({ code: 0 });
  expect(child.exitCode).toBe(null);
});

test('a command typed where the server runs is obeyed', async () => {
  const { child, visitor } = await start();
  await visitor.register();
  const token = await visitor.logIn();
  const socket = await visitor.connect();
  await visitor.ask(socket, PacketID.WS_MSG_LOGIN, { userName: '阿盏', token });
  // The empty line gets no answer, so the first output is the command's.
  child.stdin.write('\nlevel 51\n');
  expect(String((await once(child.stdout, 'data'))[0])).toBe('掌柜0001 (阿盏): level 51\n');
  expect(await visitor.ask(socket, PacketID.WS_MSG_PLAYER_ATTR)).toMatchObject({ level: 51 });
});

test('days begin anew although the clock once stood a year ahead', async () => {
  const first = await start();
  await first.visitor.register();
  await end(first.child, 'SIGTERM');
  const later = (_: string, time: string) => `"rungUntil":${Number(time) + YEAR}`;
  fs.writeFileSync(state, fs.readFileSync(state, 'utf8').replace(/"rungUntil":(\d+)/g, later));
  const { visitor } = await start();
  // First, since a connection waits only some seconds for it.
  const token = await visitor.logIn();
  const socket = await visitor.connect();
  await visitor.ask(socket, PacketID.WS_MSG_LOGIN, { userName: '阿盏', token });
  // At noon, so that no day begins in between.
  const { timeStamp } = (await visitor.ask(socket, PacketID.WS_MSG_HEART_BEAT)) as { timeStamp: number };
  // 36 instead of 12 keeps the difference positive: 9 o'clock gives 27 % 24 = 3, and 15 o'clock
  // gives 21.
  const hoursToNoon = (36 - new Date(timeStamp).getHours()) % 24;
  visitor.send(socket, PacketID.WS_MSG_GM, { cmd: 'time', para1: `${hoursToNoon}` });
  // Uses up the day's free one, so that its return 24 hours later shows a new day.
  await visitor.ask(socket, PacketID.WS_MSG_OP_SPEEDUP);
  const { WS_MSG_GET_HANGUP_INFO } = PacketID;
  expect(await visitor.ask(socket, WS_MSG_GET_HANGUP_INFO)).toMatchObject({ freeNumber: 0 });
  visitor.send(socket, PacketID.WS_MSG_GM, { cmd: 'time', para1: '24' });
  expect(await visitor.ask(socket, WS_MSG_GET_HANGUP_INFO)).toMatchObject({ freeNumber: 1 });
});
