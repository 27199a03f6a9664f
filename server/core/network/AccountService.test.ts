/*
 * Runs the account service with a clock set by hand and a cheap hash, and checks its reply codes,
 * the use of the token, the limit on guesses and the order of hashing in a flood. Each case opens
 * its own service, so accounts and failures don't carry over, but the clock is shared and keeps
 * what a case has added to it.
 */
import { expect, test } from 'vitest';
import { AccountService, passwordHash } from '#server/core/network/AccountService';
import { HandClock } from '#server/core/Clock';

const clock = new HandClock();
const open = (hash = passwordHash(2)) => new AccountService({ clock, hash, hasPlayer: account => account === '老客' });
const me = { username: '老客', password: '0815' };

test('registers once, logs in, and keeps no password', async () => {
  const service = open();
  const codes: (number | undefined)[] = [];
  const call = async (path: string, body: unknown) => codes.push((await service.call(path, body))?.code);
  await call('/user/login', me);
  await call('/user/register', me);
  await call('/user/register', me);
  await call('/user/register', { username: ' ', password: 'x' });
  // A value that is no text counts as an empty name, so the list gets the same 3 as the blank name
  // before it.
  await call('/user/register', { username: ['a'], password: 'x' });
  await call('/user/register', null);
  await call('/user/login', { ...me, password: '0816' });
  await call('/user/login', me);
  await call('/user/elsewhere', me);
  // A login to an account that doesn't exist yet gets the same 1 as a wrong password. The unknown
  // path gives null, whose code reads as undefined.
  expect(codes).toEqual([1, 0, 2, 3, 3, 3, 1, 0, undefined]);
  expect(JSON.stringify(service.save())).not.toContain('0815');
});

test('the token opens the server list, notices and version, and nothing else does', async () => {
  const service = open();
  await service.call('/user/register', me);
  const { token } = (await service.call('/user/login', { ...me, version: '1.0.0' }))!.data!;
  const asked = { username: '老客', token, version: '1.0.0' };
  const list = await service.call('/user/server_list', asked, '192.168.0.7:4108');
  // The empty object asks only that a second server is listed, as the lengths of the lists must
  // agree.
  expect(list!.data).toMatchObject({
    nSvr: 1,
    selfSvr: [{ server_id: 1 }],
    servers: [{ id: 1, status: 1, ip_extranet: '192.168.0.7', port: 4108, protocol: 'ws' }, {}],
  });
  expect((await service.call('/user/sys_notice', asked))!.data!.notices).toMatchObject([{ title: '客栈告示' }]);
  expect((await service.call('/user/client_version', asked))!.data).toMatchObject({ verion: '1.0.0' });
  expect(service.loginFault('老客', token as string)).toBe(undefined);
  for (const wrong of [{ ...asked, token: '' }, { ...asked, username: '新客', token: '' }, {}])
    expect((await service.call('/user/server_list', wrong))!.code).toBe(5);
  expect(service.loginFault('新客', '')).toContain('已失效');
});

// `owner` is the code that the right password gets straight after the guesses. 61 seconds outlast
// the minute that failures are kept; with the clock an hour back, their end lies more than a
// minute ahead, which drops them too. Guesses from b, or at names that nobody has, count under
// other keys than the owner's from a.
test.each([
  { name: 'an account', of: () => me.username, from: 'a', owner: 4, wait: 61 },
  { name: 'an account before the clock is set back', of: () => me.username, from: 'a', owner: 4, wait: -3600 },
  { name: 'an account from elsewhere', of: () => me.username, from: 'b', owner: 0, wait: 0 },
  { name: 'names that nobody has', of: (i: number) => `${i}`, from: 'a', owner: 0, wait: 0 },
])('of many guesses at $name ten a minute are tried, and its owner gets $owner', async ({ of, from, owner, wait }) => {
  const service = open();
  await service.call('/user/register', me);
  const guess = (i: number) => service.call('/user/login', { username: of(i), password: `${i}` }, undefined, from);
  // All sixty start before the first hash is done. As each attempt is counted before its hashing,
  // ten go on to a 1 and fifty get a 4.
  const guesses = await Promise.all(Array.from({ length: 60 }, (_, i) => guess(i)));
  expect(guesses.filter(reply => reply!.code === 1)).toHaveLength(10);
  expect((await service.call('/user/login', me, undefined, 'a'))!.code).toBe(owner);
  clock.advance(wait);
  expect((await service.call('/user/login', me, undefined, 'a'))!.code).toBe(0);
});

test.each(['elsewhere', 'flood'])('a flood of newcomers holds up no login from %s', async from => {
  // Threads may end in another order than they began.
  const inOrder = async (password: string) => Buffer.from(password);
  const service = open(inOrder);
  await service.call('/user/register', me);
  const order: string[] = [];
  const call = async (path: string, username: string, from: string) => {
    const reply = await service.call(path, { ...me, username }, undefined, from);
    order.push(`${path} ${reply!.code}`);
  };
  const calls = Array.from({ length: 200 }, (_, i) => call('/user/register', `${i}`, 'flood'));
  // Even from the flood's own address the login queues under an owner of its own, `login flood`
  // beside `register flood`, so it needn't wait behind all the newcomers.
  calls.push(call('/user/login', me.username, from));
  for (let i = 0; i < 150; i++) calls.push(call('/user/register', `late ${i}`, 'flood'));
  await Promise.all(calls);
  const hashed = order.filter(one => !one.endsWith('4'));
  expect([hashed.indexOf('/user/login 0') < 5, hashed.length < 120]).toEqual([true, true]);
});

test.each([
  { username: '老 客', code: 0 },
  { username: ' 老客', code: 3 },
  { username: '老客\u3000', code: 3 },
  { username: '老\n客', code: 3 },
  { username: '老\u001b[2J', code: 3 },
  { username: '老\u200b客', code: 3 },
  { username: '\u202e客老', code: 3 },
])('registering $username gives code $code', async ({ username, code }) => {
  expect((await open().call('/user/register', { ...me, username }))!.code).toBe(code);
});
