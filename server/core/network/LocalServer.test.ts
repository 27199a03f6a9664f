import { once } from 'node:events';
import fs from 'node:fs';
import http from 'node:http';
import os from 'node:os';
import path from 'node:path';
import { buffer } from 'node:stream/consumers';
import { gunzipSync } from 'node:zlib';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { WebSocket } from 'ws';
import { DAY } from '#server/core/calendar';
import { LocalServer } from '#server/core/network/LocalServer';
import { StateFile } from '#server/core/StateFile';
import { PacketID } from '#src/game/net/PacketID';
import { Guest } from '#test/Guest';
import { loadSchemas } from '#test/localGame';
import { Visitor } from '#test/Visitor';

const IMMUTABLE = 'public, max-age=31536000, immutable';
const SCRIPT = 'console.log(1);'.repeat(500);

let logged: string[];
let folder: string;
let server: LocalServer;
let address: string;
let visitor: Visitor;
const options = () => ({
  files: path.join(folder, 'dist'),
  state: path.join(folder, 'state/all.json'),
  passwordCost: 2,
  log: (text: string) => void logged.push(text),
});

beforeEach(async () => {
  loadSchemas();
  logged = [];
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'server-'));
  fs.mkdirSync(path.join(folder, 'dist/assets'), { recursive: true });
  fs.writeFileSync(path.join(folder, 'dist/index.html'), '<h1>一卷江湖</h1>');
  fs.writeFileSync(path.join(folder, 'dist/assets/page.0123abcd.png'), 'x');
  fs.writeFileSync(path.join(folder, 'dist/assets/Icon-0123abcd.webp'), 'x');
  fs.writeFileSync(path.join(folder, 'dist/main-aB3_x-Yz.js'), SCRIPT);
  fs.writeFileSync(path.join(folder, 'secret.txt'), 'x');
  await start();
});
afterEach(async () => {
  vi.useRealTimers();
  await server.close();
  fs.rmSync(folder, { recursive: true });
});

async function start(): Promise<void> {
  server = await LocalServer.open(options());
  address = await server.listen();
  visitor = new Visitor(address);
}

async function restart(): Promise<void> {
  await server.close();
  await start();
}

/** Sends path and headers as they stand, which fetch would tidy. */
async function get(url: string, headers = {}) {
  const { hostname, port } = new URL(address);
  const [reply] = (await once(http.get({ hostname, port, path: url, headers }), 'response')) as [http.IncomingMessage];
  const body = await buffer(reply);
  return { status: reply.statusCode, cache: reply.headers['cache-control'], tag: reply.headers.etag, body };
}

test('from registration to the game, and on with the same login after a restart, for a month', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  expect(await visitor.register()).toEqual({ code: 0 });
  const token = await visitor.logIn();
  expect(await visitor.enter(token)).toMatchObject({ playerId: '100001', isNew: 1 });
  expect(await visitor.enter('older')).toEqual({ message: '账号在别处登录过，请重新登录' });
  await restart();
  expect(await visitor.enter(token)).toMatchObject({ playerId: '100001', isNew: 0 });
  expect(fs.readFileSync(options().state, 'utf8')).not.toContain(token);
  vi.setSystemTime(Date.now() + 31 * DAY);
  expect(await visitor.enter(token)).toEqual({ message: '登录已失效，请重新登录' });
});

test('a change is on the disk within a second', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  await restart();
  await visitor.register();
  await visitor.enter(await visitor.logIn());
  server.game.players.get('阿盏')!.data.name = '改过的名字';
  vi.advanceTimersByTime(1000);
  expect(fs.readFileSync(options().state, 'utf8')).toContain('改过的名字');
});

/** Both in the first guild and on every board. */
async function makeTwoFriends(): Promise<void> {
  for (const name of ['阿盏', '老客']) {
    await new Visitor(address, name).register();
    server.game.createPlayer(name, 'veteran').data.name = `${name}二`;
  }
}

const ROW = /^\["game","players","100002"\]\t.*\n/gm;
const removeCopies = () => {
  const folder = path.dirname(options().state);
  for (const file of fs.readdirSync(folder)) if (/\d-\d/.test(file)) fs.rmSync(path.join(folder, file));
};

test.each([
  {
    name: 'whose row is cut has the last good one',
    damage: (text: string) => text.replace(/(\["game","players","100002"\]\t.{99}).*/, '$1'),
    found: { playerId: '100002', playerName: '老客二' },
  },
  {
    name: 'who is in no copy starts anew',
    damage(text: string) {
      removeCopies();
      return text.replace(/(\["game","players","100002"\]\t.{99}).*/, '$1');
    },
    found: { isNew: 1 },
  },
  {
    name: 'with an edited row that has no list of heroes has the last good one',
    damage: (text: string) => text.replace(ROW, row => row.replace(/"heroes":\[/, '"heroes":null,"were":[')),
    found: { playerId: '100002', playerName: '老客二' },
  },
  {
    name: 'with a wrong letter in a field’s name has the last good one',
    damage: (text: string) => text.replace(ROW, row => row.replace('"states":', '"statfs":')),
    found: { playerId: '100002', playerName: '老客二' },
  },
  {
    name: 'with another’s row starts anew',
    damage: (text: string) => text.replace(/(100002"\]\t).*/, `$1${/100001"\]\t(.*?)\t/.exec(text)![1]}`),
    found: { isNew: 1 },
  },
  {
    name: 'with such a row and no copy keeps the rest',
    damage(text: string) {
      removeCopies();
      return text.replace(ROW, row => row.replace(/"heroes":\[/, '"heroes":null,"were":['));
    },
    found: { playerId: '100002', playerName: '老客二' },
  },
  {
    name: 'whose account was emptied has the last good one',
    damage: (text: string) => text.replace(/(\["accounts","byName","老客"\]\t).*/g, '$1null'),
    found: { playerId: '100002', playerName: '老客二' },
  },
  {
    name: 'whose row is gone has the last good one',
    damage: (text: string) => text.replace(ROW, ''),
    found: { playerId: '100002', playerName: '老客二' },
  },
  {
    name: 'who is gone from all files starts anew',
    damage(text: string) {
      removeCopies();
      return text.replace(ROW, '');
    },
    found: { playerId: '100003' },
  },
  {
    name: 'whom an older server saved badly starts anew',
    damage() {
      const { world, players } = server.game.save();
      const game = { world, players: players.map(one => (one.id === '100002' ? { ...one, states: null } : one)) };
      return JSON.stringify({ accounts: Object.values(server.accounts.save()), game });
    },
    found: { playerId: '100002', playerName: '老客二' },
  },
])('a damaged player $name, and the others keep theirs', async ({ damage, found }) => {
  const { state } = options();
  await makeTwoFriends();
  await restart();
  await server.close();
  fs.writeFileSync(`${state}.4711.tmp`, 'left by a killed process');
  fs.writeFileSync(state, damage(fs.readFileSync(state, 'utf8')));
  await start();
  expect(logged.splice(0).join()).toMatch(/damaged/);
  const [friend, damaged] = ['阿盏', '老客'].map(name => new Visitor(address, name));
  expect(await damaged!.enter(await damaged!.logIn())).toMatchObject(found);
  expect(await friend!.enter(await friend!.logIn())).toMatchObject({
    playerId: '100001',
    playerName: '阿盏二',
    isNew: 0,
  });
  const guest = Guest.logIn(server.game, '阿盏', await friend!.logIn());
  expect(
    guest.ask(PacketID.WS_MSG_RANKID_LIST_INFO, { rankId: 101, startIndex: 1, endIndex: 50, cross: 0 }),
  ).toBeTruthy();
  server.game.clock.forward(86_400);
  expect(logged.filter(text => !text.includes('100002: lineups is damaged'))).toEqual([]);
  expect(fs.readdirSync(path.dirname(state)).filter(file => file.endsWith('tmp'))).toEqual([]);
});

test('a lost state is missed, and its copies outlast those of the world that begins instead', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  await visitor.register();
  await restart();
  await server.close();
  const { state } = options();
  const copies = () => fs.readdirSync(path.dirname(state)).filter(file => /\d-\d/.test(file));
  const [name] = copies();
  const copy = path.join(path.dirname(state), name!);
  const old = fs.readFileSync(copy, 'utf8');
  fs.rmSync(state);
  await start();
  expect(logged.splice(0)).toEqual([expect.stringContaining(copy)]);
  for (let day = 0; day < 5; day++) {
    vi.setSystemTime(Date.now() + DAY);
    await restart();
  }
  expect([fs.readFileSync(`${copy}.old-1`, 'utf8'), copies().length, logged]).toEqual([old, 4, []]);
  await server.close();
  fs.copyFileSync(`${copy}.old-1`, state);
  await start();
  expect(await visitor.logIn()).toMatch(/\w{40}/);
});

test('a copy that cannot be read stops no start, and stays', async () => {
  await visitor.register();
  await server.close();
  const [copy] = new StateFile(options().state).copies();
  fs.rmSync(copy!);
  fs.mkdirSync(copy!);
  await start();
  expect(logged).toEqual([expect.stringContaining(`${copy}.old-1`)]);
  expect(fs.existsSync(`${copy}.old-1`)).toBe(true);
  expect(await visitor.logIn()).toMatch(/\w{40}/);
});

test('several lost worlds and the present one keep apart, in the files of an earlier server too', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const { state } = options();
  const files = () => fs.readdirSync(path.dirname(state)).map(name => path.join(path.dirname(state), name));
  const copyWith = (name: string) =>
    files().find(file => /\d-\d/.test(file) && fs.readFileSync(file, 'utf8').includes(`"byName","${name}"`))!;
  const players = () => [...server.game.players.keys()];
  const playAs = async (name: string) => {
    vi.setSystemTime(Date.now() + 1000);
    const player = new Visitor(address, name);
    await player.register();
    await player.enter(await player.logIn());
    await restart();
    await server.close();
  };
  await playAs('阿盏');
  fs.rmSync(state);
  await start();
  await playAs('老客');
  // As the earlier server called them, with a damaged name of the copy in the first row.
  fs.renameSync(copyWith('阿盏'), `${state}.2026-12-28`);
  fs.renameSync(copyWith('老客'), `${state}.world-2.2026-12-28`);
  fs.writeFileSync(state, fs.readFileSync(state, 'utf8').replace(/"\.\d+-.*?"/, '".world-2.2026-12-'));
  await start();
  expect(players()).toEqual(['老客']);
  await server.close();
  fs.rmSync(state);
  await start();
  await playAs('新客');
  for (const name of ['阿盏', '老客', '新客', '阿盏']) {
    fs.copyFileSync(copyWith(name), state);
    vi.setSystemTime(Date.now() + 1000);
    await restart();
    expect(players()).toEqual([name]);
    await server.close();
  }
});

test('what is saved change by change is the whole state', async () => {
  await visitor.register();
  server.game.createPlayer('阿盏', 'veteran');
  const guest = Guest.logIn(server.game, '阿盏', await visitor.logIn());
  for (const line of ['item 3010002 500', 'time 10 0', 'fightTest2 1', 'time 72 30', 'fightTest2 1', 'level 55']) {
    const [cmd = '', para1, para2] = line.split(' ');
    guest.send(PacketID.WS_MSG_GM, { cmd, para1, para2 });
    guest.send(PacketID.WS_MSG_HEART_BEAT);
    server.save();
  }
  const { state } = new StateFile(options().state).read();
  const { world, players } = server.game.save();
  expect(JSON.parse(JSON.stringify(state))).toEqual({
    accounts: { byName: { 阿盏: expect.anything() } },
    game: { world, players: Object.fromEntries(players.map(player => [player.id, player])) },
  });
});

test('while the state cannot be written, players are told and nobody new is taken in', async () => {
  await visitor.register();
  const token = await visitor.logIn();
  const socket = await visitor.connect();
  await visitor.ask(socket, PacketID.WS_MSG_LOGIN, { userName: '阿盏', token });
  const { state } = options();
  fs.rmSync(path.dirname(state), { recursive: true });
  fs.writeFileSync(path.dirname(state), 'no folder');
  const other = new Visitor(address, '新客');
  expect(await other.register()).toMatchObject({ code: 6 });
  const told = await visitor.ask(socket, PacketID.WS_MSG_HEART_BEAT, undefined, PacketID.WS_MSG_TIP_MSG);
  expect(told).toMatchObject({ message: expect.stringContaining('留不住') });
  fs.rmSync(path.dirname(state));
  expect(await other.register()).toEqual({ code: 0 });
  expect(fs.readFileSync(state, 'utf8')).toMatch(/阿盏[^]*新客/);
  expect(logged).toEqual([expect.stringContaining('not being saved'), expect.stringContaining('again')]);
  socket.close();
});

test('a disk that has become read-only does not keep the server from ending', async () => {
  const write = vi.spyOn(fs, 'writeFileSync').mockImplementation(() => {
    throw new Error('EROFS');
  });
  expect(() => server.end()).not.toThrow();
  write.mockRestore();
  await restart();
  expect(server.save()).toBe(true);
});

test.each<{ headers: Record<string, string>; status: number }>([
  { headers: { Origin: 'http://localhost:5173', Host: 'localhost:80' }, status: 200 },
  { headers: { Origin: 'https://elsewhere.test' }, status: 403 },
  { headers: { Origin: 'http://127.0.0.1.elsewhere.test' }, status: 403 },
  { headers: { Origin: 'null' }, status: 403 },
  { headers: { Host: 'rebound.test:8000' }, status: 403 },
])('on loopback, $headers gets $status', async ({ headers, status }) => {
  expect((await get('/', headers)).status).toBe(status);
  const opened = visitor.connect({ headers });
  if (status === 200) (await opened).close();
  else await expect(opened).rejects.toThrow('403');
});

test.each([
  {
    name: 'a flood of pings',
    code: 1006,
    act: (socket: WebSocket) => Array.from({ length: 500 }, () => socket.ping()),
  },
  { name: 'a text', code: 1003, act: (socket: WebSocket) => socket.send('hello') },
  { name: 'an oversized message', code: 1009, act: (socket: WebSocket) => socket.send(Buffer.alloc(100_000)) },
])('$name ends the connection with code $code', async ({ code, act }) => {
  const socket = await visitor.connect();
  socket.ping();
  await once(socket, 'pong');
  socket.on('error', () => {}); // a reset while it still writes
  act(socket);
  expect(await new Promise(resolve => socket.once('close', resolve))).toBe(code);
});

test('whoever floods the server with questions holds up nobody else', async () => {
  const arrived: string[] = [];
  const enter = async (name: string) => {
    const player = new Visitor(address, name);
    await player.register();
    const token = await player.logIn();
    const socket = await player.connect();
    await player.ask(socket, PacketID.WS_MSG_LOGIN, { userName: name, token });
    socket.on('message', () => arrived.push(name));
    return { player, socket };
  };
  const [flood, other] = [await enter('阿盏'), await enter('老客')];
  for (let i = 0; i < 100; i++) flood.player.send(flood.socket, PacketID.WS_MSG_SWORD_ROLELIST_INFO);
  await other.player.ask(other.socket, PacketID.WS_MSG_HEART_BEAT);
  expect(arrived.length).toBeLessThan(50);
  for (const { socket } of [flood, other]) socket.terminate();
});

test('texts are compressed, and a part of a file can be asked for', async () => {
  const { body } = await get('/main-aB3_x-Yz.js', { 'Accept-Encoding': 'gzip' });
  expect(gunzipSync(body).toString()).toBe(SCRIPT);
  expect(await get('/main-aB3_x-Yz.js', { Range: 'bytes=0-6' })).toMatchObject({
    status: 206,
    body: Buffer.from('console'),
  });
});

test('the agreements that the settings name are served', async () => {
  const { userAgreement, privacyAgreement, fallInLove } = JSON.parse(
    fs.readFileSync('assets/resources/global.json', 'utf8'),
  );
  for (const page of [userAgreement, privacyAgreement, fallInLove])
    expect(String((await get(`/${page}`)).body)).toContain('<li>');
});

test.each([
  { url: '/', status: 200, cache: 'no-cache' },
  { url: '/assets/page.0123abcd.png?x=1', status: 200, cache: IMMUTABLE },
  { url: '/assets/Icon-0123abcd.webp', status: 200, cache: IMMUTABLE },
  { url: '/main-aB3_x-Yz.js', status: 200, cache: IMMUTABLE },
  { url: '/assets', status: 404 },
  { url: '/../secret.txt', status: 404 },
  { url: '/..%2fsecret.txt', status: 404 },
  { url: '/%2e%2e/secret.txt', status: 404 },
  { url: '/%00', status: 404 },
  { url: '/%', status: 404 },
])('GET $url: $status', async ({ url, status, cache }) => {
  expect(await get(url)).toMatchObject({ status, cache });
});

test('closes although a connection hangs', async () => {
  server.game.trouble.deaf = true;
  const hanging = visitor.connect().catch(() => 'never opened');
  await get('/');
  await server.close();
  expect(await hanging).toBe('never opened');
});

test('an unchanged file is not sent again', async () => {
  const { tag } = await get('/');
  expect((await get('/', { 'If-None-Match': tag })).status).toBe(304);
});

test.each([
  { name: 'no JSON', url: 'user/login', body: '{', status: 400 },
  { name: 'too much of it', url: 'user/login', body: JSON.stringify('x'.repeat(20_000)), status: 400 },
  { name: 'another site’s form', url: 'user/login', body: '{}', type: 'text/plain', status: 415 },
  { name: 'an unknown call', url: 'user/else', body: '{}', status: 404 },
])('refuses $name', async ({ url, body, type, status }) => {
  expect((await visitor.post(url, body, type)).status).toBe(status);
});

test.each([
  ['bytes=1-2', 206, 'h1'],
  ['bytes=-3', 206, 'h1>'],
  ['bytes=17-999', 206, '/h1>'],
  ['bytes=999-', 416, ''],
  ['bytes=0-1,4-5', 200, '<h1>一卷江湖</h1>'],
])('the range %s of a file is answered with %i', async (range, status, body) => {
  const reply = await fetch(address, { headers: { range, 'Accept-Encoding': 'identity' } });
  expect([reply.status, await reply.text()]).toEqual([status, body]);
});
