/*
 * Runs a real server on a free local port and talks to it over HTTP and WebSocket. Each test gets
 * a new temporary folder with a small built game, and both server and folder go away afterwards.
 * The helpers reach the server through the shared `address`, and the clean-up closes whatever
 * `server` holds then, so a test that restarts must store the new server and address in the same
 * variables.
 */
import fs from 'node:fs';
import http from 'node:http';
import os from 'node:os';
import path from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { LocalServer } from '#server/core/LocalServer';
import { readFrame, writeFrame } from '#src/framework/network/gameFrame';
import { ProtoManager } from '#src/framework/proto/ProtoManager';
import { PacketID } from '#src/game/net/PacketID';
import { loadSchemas } from '#test/localGame';
import { NodeSocket } from '#test/NodeSocket';

let folder: string;
let server: LocalServer;
let address: string;
/**
 * A function, because `folder` is known only once `beforeEach` has run. Within a test each call
 * gives the same state path, so a second server finds what the first one saved.
 */
const options = () => ({
  files: path.join(folder, 'dist'),
  state: path.join(folder, 'state/all.json'),
  passwordCost: 2,
  log: () => {},
});

beforeEach(async () => {
  loadSchemas();
  folder = fs.mkdtempSync(path.join(os.tmpdir(), 'server-'));
  fs.mkdirSync(path.join(folder, 'dist/assets'), { recursive: true });
  fs.writeFileSync(path.join(folder, 'dist/index.html'), '<h1>一卷江湖</h1>');
  fs.writeFileSync(path.join(folder, 'dist/assets/page.0123abcd.png'), 'x');
  // Lies beside `dist`, so a path that climbs out of the served folder would find a real file
  // here.
  fs.writeFileSync(path.join(folder, 'secret.txt'), 'x');
  server = await LocalServer.open(options());
  address = await server.listen();
});
afterEach(async () => {
  await server.close();
  fs.rmSync(folder, { recursive: true });
});

/**
 * `url` has no leading slash, as `address` ends in one. Refusals come with an empty body, which is
 * no JSON, so only a 200 is parsed.
 */
const post = async (url: string, body: string, type = 'application/json') => {
  const reply = await fetch(address + url, { method: 'POST', body, headers: { 'Content-Type': type } });
  return {
    status: reply.status,
    body: reply.status === 200 ? ((await reply.json()) as { code: number; data?: Record<string, string> }) : null,
  };
};

/** Logs in on a new line and gives the reply. */
function enter(userName: string, token: string): Promise<object> {
  return new Promise((resolve, reject) => {
    const socket = new NodeSocket(address.replace('http', 'ws'), {
      open: () =>
        socket.send(writeFrame(PacketID.WS_MSG_LOGIN, ProtoManager.encodeMsg2Bytes(257, { userName, token }))),
      error: () => reject(new Error('no line')),
      close: () => {},
      message(data) {
        // A set flag marks an error message. It resolves the promise too, so a refused login can
        // be compared like a granted one.
        const { flag, body } = readFrame(new Uint8Array(data as ArrayBuffer))!;
        resolve(ProtoManager.decodeBytes2Msg(flag ? PacketID.WS_MSG_ERR : PacketID.WS_MSG_LOGIN, body));
        socket.close();
      },
    });
  });
}

/** Sends the path as it stands, which fetch would tidy. */
const get = (url: string, headers = {}) =>
  new Promise<{ status: number; cache: string | undefined; tag: string | undefined }>(resolve => {
    const { hostname, port } = new URL(address);
    http.get({ hostname, port, path: url, headers }, reply => {
      reply.resume();
      resolve({ status: reply.statusCode!, cache: reply.headers['cache-control'], tag: reply.headers.etag });
    });
  });

test('from registration to the game, and again after a restart', async () => {
  const me = { username: '阿盏', password: '算盘' };
  expect((await post('user/register', JSON.stringify(me))).body).toEqual({ code: 0 });
  const login = async () => (await post('user/login', JSON.stringify(me))).body!.data!.token!;
  expect(await enter('阿盏', await login())).toMatchObject({ playerId: '100001', isNew: 1 });
  expect(await enter('阿盏', 'wrong')).toEqual({ message: '登录已失效，请重新登录' });
  // `close` writes the state before it stops. The same id with `isNew` 0 then shows that the
  // player came back along with the account.
  await server.close();
  server = await LocalServer.open(options());
  address = await server.listen();
  expect(await enter('阿盏', await login())).toMatchObject({ playerId: '100001', isNew: 0 });
});

test.each([
  { url: '/', status: 200, cache: 'no-cache' },
  { url: '/assets/page.0123abcd.png?x=1', status: 200, cache: 'public, max-age=31536000, immutable' },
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
  // The server now leaves the upgrade unanswered, so the socket hangs in its handshake.
  server.game.trouble.deaf = true;
  const events: string[] = [];
  const see = (word: string) => () => void events.push(word);
  const hanging = new NodeSocket(address.replace('http', 'ws'), {
    open: see('open'),
    message: see('message'),
    error: see('error'),
    close: see('close'),
  });
  // A full round trip gives the hanging connection time to reach the server before it closes.
  await get('/');
  await server.close();
  expect(events).not.toContain('open');
  expect(hanging.readyState).not.toBe(1);
});

test('an unchanged file is not sent again', async () => {
  const { tag } = await get('/');
  expect((await get('/', { 'If-None-Match': tag })).status).toBe(304);
});

// The long body is valid JSON of 20,002 bytes with its quotes, over the limit of 16,384. Rows
// without `type` get the default of `post`.
test.each([
  { name: 'no JSON', url: 'user/login', body: '{', status: 400 },
  { name: 'too much of it', url: 'user/login', body: JSON.stringify('x'.repeat(20_000)), status: 400 },
  { name: 'another site’s form', url: 'user/login', body: '{}', type: 'text/plain', status: 415 },
  { name: 'an unknown call', url: 'user/else', body: '{}', status: 404 },
])('refuses $name', async ({ url, body, type, status }) => {
  expect((await post(url, body, type)).status).toBe(status);
});

// The page has 21 bytes: 4 for the opening tag, 12 for four characters of 3 bytes each, 5 for the
// closing tag. So 17-999 is cut to bytes 17 to 20, while 999 lies past the end. Two ranges at once
// get the full page.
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
