/*
 * Plays registration, login, server choice and entry through the game's screens, against the local
 * server of a `PlayedGame` that is started anew for each test. The wrapper that `beforeEach` puts
 * round `httpPlatform.send` notes each request in `asked` and passes it on. Tests that need late,
 * altered or made-up answers replace `send` once more, often with a promise they resolve by hand,
 * which lets them choose the order of events. Game time moves on while a test awaits the game's
 * helpers, so the pauses between taps are part of what is tested.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import { GameCfg } from '#src/game/config/GameCfg';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { ServerListModel } from '#src/game/features/login/ServerList';
import { mfGlobal, mmodule, mtrace } from '#src/framework';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { Platform } from '#src/game/platform/Platform';
import { muser } from '#src/game/player/UserData';
import { type UiInput, type UiList, UiPackage } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';
import { pressEnter } from '#test/pressEnter';

let game: PlayedGame;
let asked: { url: string; body: Record<string, unknown> }[];
beforeEach(async () => {
  game = await PlayedGame.start();
  asked = [];
  // The sender is taken out before it is replaced. If the wrapper called `httpPlatform.send`
  // instead, it would call itself without end.
  const { send } = httpPlatform;
  httpPlatform.send = (request, signal) => {
    asked.push({ url: request.url, body: JSON.parse(request.body!) });
    return send(request, signal);
  };
});
afterEach(() => {
  // The promise of `close` is returned so that the runner waits for the game to end before the
  // next test starts one.
  vi.restoreAllMocks();
  return game.close();
});

const tap = (path: string) => game.world.tap(path);
const text = (path: string) => (game.world.find(path) as UiInput).text;
/**
 * Undefined as long as no toast has been given any data, which lets a test check for silence as
 * well as for a message.
 */
const said = () => (game.data.ToastModule as { msg?: string } | undefined)?.msg;

test('an account is registered, and stands in the login screen', async () => {
  const fill = (...texts: string[]) =>
    ['m_inputAccount', 'm_inputPwd', 'm_inputPwd1'].forEach((name, i) =>
      game.type(`RegisterModule.${name}`, texts[i]!),
    );
  tap('LoginMainModule.m_bottom.m_btnReg');
  await game.shown('RegisterModule');
  // The rows follow the order of the checks: with both password fields empty, the missing password
  // is told first. In the last row only a trailing blank differs, so the passwords must be
  // compared untrimmed.
  for (const [texts, message] of [
    [['', 'b', 'b'], '请输入账号'],
    [['a', '', ''], '请输入密码'],
    [['a', 'b', ''], '请确认密码'],
    [['a', 'b', 'b '], '两次密码输入不一致，请重新输入密码'],
  ] as const) {
    fill(...texts);
    tap('RegisterModule.m_btnReg');
    await game.run(2);
    expect(said()).toBe(message);
  }
  // None of the four refused forms may have caused a request; the checks come before the network.
  expect(asked).toEqual([]);
  fill('gast', 'regen', 'regen');
  // Submitting the last field has to register just as the button does.
  (game.world.find('RegisterModule.m_inputPwd1') as UiInput).submit();
  await game.until('the login screen', () => !mmodule.isShowByModule('RegisterModule'));
  expect([text('LoginMainModule.m_bottom.m_inputAccount'), text('LoginMainModule.m_bottom.m_inputPwd')]).toEqual([
    'gast',
    'regen',
  ]);
  // The screen opens a second time and must not show the account typed before.
  tap('LoginMainModule.m_bottom.m_btnReg');
  await game.run(1);
  expect(text('RegisterModule.m_inputAccount')).toBe('');
});

test('taps in a hurry log in once; a refused login may be tried at once', async () => {
  await game.local.login('a');
  const logins = () => asked.filter(({ url }) => url === '/user/login').length;
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', 'wrong');
  // Both taps fall into the same moment, with no game time between them, and may cause only one
  // request.
  for (let i = 0; i < 2; i++) tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.run(0.2);
  expect(logins()).toBe(1);
  // Only 0.2 seconds have been played since the wrong password was sent. The block on hurried taps
  // must therefore end with the refusal and not after a longer fixed pause, or the second request
  // would be missing.
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.shown('LoginEnterModule');
  expect(logins()).toBe(2);
});

test('of two logins under way the last one counts', async () => {
  const { send } = httpPlatform;
  const answers: (() => void)[] = [];
  httpPlatform.send = async (request, signal) => {
    const reply = await send(request, signal);
    // The server has already answered at this point; only the delivery is held back. Each login
    // adds its own release to `answers`, in the order in which the replies came.
    if (request.url.includes('/login')) await new Promise<void>(resolve => answers.push(resolve));
    return reply;
  };
  await game.local.login('a');
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  for (let i = 0; i < 2; i++) {
    tap('LoginMainModule.m_bottom.m_btnLogin');
    // The pause sets the second tap apart from a hurried one, so that it can start a login of its
    // own while the first is still unanswered.
    await game.run(1.5);
  }
  // The older login is answered first and gets half a second to do harm. It must neither raise a
  // message nor keep the later one from leading on to the announcements.
  for (const answer of answers) {
    answer();
    await game.run(0.5);
  }
  await game.shown('NoticeMainModule');
  expect(said()).toBeUndefined();
});

// The reply claims success with code 0 but has no usable token: an empty one, a number, no data,
// or a bare string. The login must stop there without a fault being recorded, so the data has to
// be checked before it is used.
test.each([{ token: '' }, { token: 5 }, null, 'yes'])('a login that brings %j is none', async data => {
  httpPlatform.send = () => Promise.resolve({ status: 200, text: JSON.stringify({ code: 0, data }) });
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.run(2);
  expect(mmodule.isShowByModule('LoginEnterModule')).toBe(false);
  expect(mtrace.takeFaults()).toEqual([]);
});

test('a registration that is pressed again before its answer is one', async () => {
  const { send } = httpPlatform;
  let answer = () => {};
  const late = new Promise<void>(resolve => (answer = resolve));
  httpPlatform.send = async (request, signal) => {
    const reply = await send(request, signal);
    await late;
    return reply;
  };
  tap('LoginMainModule.m_bottom.m_btnReg');
  await game.shown('RegisterModule');
  for (const name of ['m_inputAccount', 'm_inputPwd', 'm_inputPwd1']) game.type(`RegisterModule.${name}`, 'gast');
  // The second tap follows the first at once, the third comes 1.5 seconds later. A guard against
  // quick taps alone would let the third one through; the button has to stay blocked until the
  // answer is there.
  for (const seconds of [0, 1.5, 0.1]) {
    tap('RegisterModule.m_btnReg');
    await game.run(seconds);
  }
  answer();
  await game.run(3);
  expect(said()).toBe('注册成功！');
});

test('announcements that come late keep nobody from the game', async () => {
  const { send } = httpPlatform;
  let answer = () => {};
  const late = new Promise<void>(resolve => (answer = resolve));
  httpPlatform.send = async (request, signal) => {
    // The request itself is held, not its reply, so the announcements are still outstanding while
    // the player agrees and enters.
    if (request.url.includes('notice')) await late;
    return send(request, signal);
  };
  await game.local.login('a');
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.shown('LoginEnterModule');
  tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  tap('LoginEnterModule.m_bottom.m_btnEnter');
  await game.opens('FirstCartoonModule');
  // The answer arrives when the comic is already open, and must be dropped instead of opening a
  // screen over it.
  answer();
  await game.run(1);
  expect(mmodule.isShowByModule('NoticeMainModule')).toBe(false);
});

test('announcements that were asked for twice and closed do not open again', async () => {
  await pressLogin();
  await game.dismiss('NoticeMainModule');
  const { send } = httpPlatform;
  const answers: (() => void)[] = [];
  // This is put in place after the announcements of the login itself have been closed, so it holds
  // only what the two taps ask for.
  httpPlatform.send = async (request, signal) => {
    await new Promise<void>(resolve => answers.push(resolve));
    return send(request, signal);
  };
  for (let i = 0; i < 2; i++) tap('LoginEnterModule.m_btnNotice');
  // Nothing is awaited after the taps, so this release exists only if a tap sends its request at
  // once. The first answer is outdated by the second request and must open nothing; the second
  // opens the screen, which then stays closed once dismissed.
  answers[0]!();
  await game.run(0.5);
  expect(mmodule.isShowByModule('NoticeMainModule')).toBe(false);
  answers[1]!();
  await game.dismiss('NoticeMainModule');
  await game.run(0.5);
  expect(mmodule.isShowByModule('NoticeMainModule')).toBe(false);
});

/** The first list of servers that is asked for comes when the returned function is called. */
function holdServerList(): () => void {
  const { send } = httpPlatform;
  let answer = () => {};
  let late: Promise<void> | null = new Promise<void>(resolve => (answer = resolve));
  httpPlatform.send = async (request, signal) => {
    const reply = await send(request, signal);
    if (!request.url.includes('server_list')) return reply;
    // The first server list to come back takes the promise and leaves null behind. Awaiting null
    // holds nothing up, so later lists pass while the first is still kept. `late` has to be
    // cleared before the wait, or a second list would be held too.
    const mine = late;
    late = null;
    await mine;
    return reply;
  };
  return answer;
}

/**
 * Plays 1.5 seconds after the tap instead of waiting for a screen, because some callers hold back
 * the very reply that would open it.
 */
async function pressLogin(): Promise<void> {
  await game.local.login('a');
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.run(1.5);
}

/**
 * The announcements are dismissed first, then the box is ticked. Without the tick, the enter
 * button brings up the question about the agreements.
 */
async function tapEnter(): Promise<void> {
  await game.dismiss('NoticeMainModule');
  tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  tap('LoginEnterModule.m_bottom.m_btnEnter');
}

test('a server list that comes late is waited for with a sign, and does not cover the game', async () => {
  const answer = holdServerList();
  await pressLogin();
  expect(game.isWaiting).toBe(true);
  // The second login gets its server list at once, since only the first is held. The player enters
  // with it, and the old list that arrives afterwards must not bring the enter screen back.
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await pressEnter(game);
  answer();
  await game.run(1);
  expect(mmodule.isShowByModule('LoginEnterModule')).toBe(false);
});

test('what was asked before a restart is not answered after it', async () => {
  const answer = holdServerList();
  await pressLogin();
  // The list belongs to the login before the restart. When it is released over the new login
  // screen, it must not carry the player forward.
  Platform.restartGame();
  await game.shown('LoginMainModule');
  answer();
  await game.run(1);
  expect(mmodule.isShowByModule('LoginEnterModule')).toBe(false);
});

test('only who agrees comes in, on the chosen server', async () => {
  await game.local.login('a');
  await game.logIn('a');
  await game.dismiss('NoticeMainModule');
  // The box is not ticked yet, so entering asks first. Answering no must leave the player on this
  // screen, where the test goes on.
  tap('LoginEnterModule.m_bottom.m_btnEnter');
  await game.shown('AlertModule');
  tap('AlertModule.m_btnNo');
  await game.run(1);

  tap('LoginEnterModule.m_bottom.m_selServer');
  await game.shown('ChooseServerModule');
  await game.run(1);
  expect(LoginLogic.instance.selServer.id).toBe(1);
  // `ServerListModel` puts the player's own servers first in the zone list, so index 2 is the
  // second real zone.
  tap('ChooseServerModule.m_listGroup.2');
  await game.run(0.1);
  tap('ChooseServerModule.m_listAllServer.0');
  await game.run(1);
  expect(mmodule.isShowByModule('ChooseServerModule')).toBe(false);
  expect(LoginLogic.instance.selServer).toMatchObject({ id: 2, name: '候船棚' });
  expect(text('LoginEnterModule.m_bottom.m_selServer.m_lblName')).toBe('候船棚');

  // That one is closed for maintenance.
  tap('LoginEnterModule.m_bottom.m_btnCheckAgree');
  tap('LoginEnterModule.m_bottom.m_btnEnter');
  await game.run(1);
  expect([game.toasts, game.screens, game.server.online]).toEqual([
    ['服务器正在维护，请稍后再来'],
    ['LoginEnterModule', 'ToastModule'],
    [],
  ]);
  // It opens, which the first tap from then on finds out.
  const { send } = httpPlatform;
  // The reply is changed as text: status 2 becomes 1 and the server gains an address. Replies
  // without that text pass unaltered, and only the first match in a reply is replaced.
  httpPlatform.send = async (...request) => {
    const reply = await send(...request);
    return {
      ...reply,
      text: reply.text.replace('"status":2', '"status":1,"ip_extranet":"b","port":1,"protocol":"ws"'),
    };
  };
  for (let taps = 0; taps < 2; taps++) {
    tap('LoginEnterModule.m_bottom.m_btnEnter');
    await game.run(1);
  }
  await game.opens('FirstCartoonModule');
  // The refreshed list must not put its default server in the place of the chosen one.
  expect(LoginLogic.instance.selServer).toMatchObject({ id: 2, name: '候船棚' });
});

test('each zone shows its servers from the first', async () => {
  await game.local.login('a');
  await game.logIn('a');
  await game.dismiss('NoticeMainModule');
  // Zones alternate, so each gets ten servers: index 0 gives id 1 in zone 1, index 1 gives id 2 in
  // zone 2.
  const servers = Array.from({ length: 20 }, (_, i) => ({
    id: i + 1,
    name: `${i + 1}`,
    zone_id: (i % 2) + 1,
    status: 1,
  }));
  const zones = [1, 2].map(id => ({ id, name: `${id}` }));
  LoginLogic.instance.setServerList({ zones, servers });
  await game.tap('LoginEnterModule.m_bottom.m_selServer');
  await game.tap('ChooseServerModule.m_listGroup.1');
  const { scrollPane } = game.find<UiList>('ChooseServerModule.m_listAllServer');
  scrollPane.scrollBottom();
  // Proves that the list is long enough to scroll; otherwise the final check for 0 would hold even
  // if nothing were reset.
  expect(scrollPane.posY).toBeGreaterThan(0);
  await game.tap('ChooseServerModule.m_listGroup.2');
  expect(scrollPane.posY).toBe(0);
});

test('who says yes to the agreements has agreed, and comes in', async () => {
  await game.local.login('a');
  await game.logIn('a');
  await game.dismiss('NoticeMainModule');
  expect(game.texts('LoginEnterModule')).not.toContain('清理');
  tap('LoginEnterModule.m_bottom.m_btnEnter');
  await game.shown('AlertModule');
  await game.run(0.5);
  tap('AlertModule.m_btnYes');
  await game.opens('FirstCartoonModule');
  expect(LoginLogic.instance.isAgreePrivacy()).toBe(true);
});

test('damaged tables are told at the login, and loaded again', async () => {
  // The tables are marked as not loaded and their bundle is dropped, so that the login has to read
  // them again and meets the nine zero bytes served for each table.
  GameCfg.setAllInit(false);
  engine.assets.removeBundle('JsonConfig');
  const { read } = engine.assets;
  engine.assets.read = (url, fresh) => (/JsonConfig\/.*\.bin/.test(url) ? new Uint8Array(9) : read(url, fresh));
  await game.local.login('a');
  await game.logIn('a');
  await game.shown('AlertModule');
  expect(game.texts('AlertModule')).toContain('游戏数据没有读全，请重试');
  expect(mtrace.takeFaults().length).toBeGreaterThan(0);
  // The real reader has to be back before the alert is confirmed, since the confirmation starts
  // the loading again.
  engine.assets.read = read;
  await game.run(0.5);
  tap('AlertModule.m_btnYes');
  await game.until('the tables', () => GameCfg.isAllInited);
});

test('files that do not come hold the player at the enter button, and trying again brings him in', async () => {
  // Both the bundle and the UI package go, so that the files must be fetched again and the failing
  // reader is reached.
  engine.assets.removeBundle('SceneMap');
  UiPackage.remove('SceneMap');
  const { read } = engine.assets;
  engine.assets.read = (url, fresh) =>
    url.includes('SceneMap/') ? Promise.reject(new Error('gone')) : read(url, fresh);
  await pressLogin();
  await tapEnter();
  await game.shown('AlertModule');
  // The failure has to be told before the loading screen takes over, while the enter button can
  // still be used.
  expect(mmodule.isShowByModule('LoadingMainModule')).toBe(false);
  expect(mtrace.takeFaults().join()).toContain('SceneMap');
  engine.assets.read = read;
  await game.run(0.5);
  tap('AlertModule.m_btnYes');
  await game.opens('FirstCartoonModule');
});

test.each([
  {
    name: 'that lets nobody in',
    does: () => void (game.local.server.game.trouble.deaf = true),
    says: '连接失败，请重试！',
  },
  { name: 'that is full', does: () => void game.local.server.game.trouble.refused.set(257, '满员'), says: '满员' },
])('a server $name is told at the login screen', async ({ does, says }) => {
  // The account login succeeds first; the trouble is set only afterwards, so it strikes on
  // entering the game server.
  await pressLogin();
  does();
  await tapEnter();
  await game.until('the login screen', () => mmodule.isModuleOpened('LoginMainModule'), 60);
  // Ten more seconds pass before the check, so the message has to last beyond the return to the
  // login screen.
  await game.run(10);
  expect(game.texts('AlertModule')).toContain(says);
  tap('AlertModule.m_btnYes');
});

test("the browser's own storage is offered the login, and a returning player needs one tap", async () => {
  let kept: { id: string; password: string } | null = null;
  // `keptLogin` uses the browser's storage only if both this class and `navigator.credentials`
  // exist, so both are stubbed.
  vi.stubGlobal(
    'PasswordCredential',
    class {
      constructor(data: object) {
        Object.assign(this, data);
      }
    },
  );
  const credentials = {
    get: () => Promise.resolve(kept),
    store: (login: typeof kept) => Promise.resolve(void (kept = login)),
  };
  vi.stubGlobal('navigator', { credentials });
  await game.local.login('a');
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.shown('LoginEnterModule');
  expect(kept).toEqual({ id: 'a', password: '1' });
  // With the remembered password emptied, the one that appears in the field below can come only
  // from the stubbed storage.
  muser.myData.loginInfo.password = '';
  mmodule.showGuiModule('LoginMainModule');
  await game.shown('LoginMainModule');
  await game.run(0.2);
  expect(text('LoginMainModule.m_bottom.m_inputPwd')).toBe('1');
  // `restoreAllMocks` does not undo stubbed globals, so they are taken back here.
  vi.unstubAllGlobals();
});

test('neither password nor token is written down anywhere', async () => {
  const lines: string[] = [];
  const secret = 'Regen-im-Krug';
  // Each line is kept as JSON without its first argument, so a secret nested in a logged object is
  // found too.
  mtrace.setLogHook((...line) => lines.push(JSON.stringify(line.slice(1))));
  await game.local.server.accounts.call('/user/register', { username: 'gast', password: secret });
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'gast');
  game.type('LoginMainModule.m_bottom.m_inputPwd', secret);
  tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.shown('LoginEnterModule');
  const token = asked.find(({ url }) => url === '/user/server_list')!.body.token as string;
  expect(token).toMatch(/^\w{40,}$/);
  const kept = JSON.stringify(mfGlobal.localStorage);
  // The account name must be there: it shows that the login did write to the storage, so that
  // finding no secret in it means something.
  expect(kept).toContain('gast');
  for (const hidden of [secret, token]) expect([kept, ...lines].filter(line => line.includes(hidden))).toEqual([]);
});

test.each([
  { name: 'the one played last', reply: { nSvr: 3 }, chosen: 3 },
  { name: 'the first recommended where that is gone', reply: { nSvr: 9 }, chosen: 2 },
  {
    name: 'the first normal one where none is recommended',
    reply: {
      servers: [
        { id: 4, name: '', status: 2 },
        { id: 5, name: '', status: 1 },
      ],
    },
    chosen: 5,
  },
  { name: 'none', reply: { servers: [] }, chosen: undefined },
])('without a choice it is $name', ({ reply, chosen }) => {
  // By default 1 is normal, 2 and 3 are recommended and 4 is in maintenance. With `nSvr` 9, which
  // is not in the list, the choice falls to the first recommended, 2. A row's `reply` is spread
  // last and may replace the servers altogether.
  const server = (id: number, status: number, recommend: number) => ({ id, name: '', zone_id: 1, status, recommend });
  const servers = [server(1, 1, 0), server(2, 1, 1), server(3, 1, 1), server(4, 2, 1)];
  const model = new ServerListModel({ servers, newSvr: [1, 2, 4], ...reply });
  expect(model.lastLogin?.id).toBe(chosen);
  // Servers 1, 2 and 4 are listed as new, yet only 2 shows it: 1 has the recommend status for
  // full, and the maintenance of 4 is checked first. Server 3 is not new and gets the remaining
  // page.
  expect(servers.map(one => model.flagOf(one))).toEqual(['full', 'new', 'full', 'stop']);
});
