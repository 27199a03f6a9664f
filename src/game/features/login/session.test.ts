/*
 * Plays sessions against the local server and checks where the player ends when the login, the
 * first replies or the running line fail. The shared `game` is started before each test and closed
 * after it; some tests put the game of a named player in its place. Trouble is set on the server
 * through its flags, by dropping or cutting the line, or by replacing `open`. Then game time is
 * run, and the screens, toasts or message ids are compared with what the player should meet.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { character, passPrologue } from '#server/base/character';
import { engine } from '#src/engine';
import { AudioManager, mmodule, mtime } from '#src/framework';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { SoundId } from '#src/game/config/SoundConst';
import { GameProxy } from '#src/game/net/GameProxy';
import { muser } from '#src/game/player/UserData';
import { AudioLogic } from '#src/game/shell/AudioLogic';
import { forwardDevice } from '#test/device';
import { PlayedGame } from '#test/playedGame';
import { mserverEvent } from '#src/game/net/ServerEvent';

let game: PlayedGame;
beforeEach(async () => void (game = await PlayedGame.start()));
afterEach(() => game.close());

/**
 * A function, not a constant: `game` is assigned anew before each test and again inside some of
 * them, so the server has to be looked up at every use.
 */
const server = () => game.local.server.game;

/**
 * An exclusive bound: the filter that reads it uses `>`, so 3010000 itself is not among the
 * compared ids.
 */
const FIRST_CURRENCY = 3010000;

/** What the player can press, with nothing lying over it, and where that leads once the server is well again. */
const WAYS_ON = {
  login: ['LoginMainModule.m_bottom.m_btnLogin', () => game.shown('LoginEnterModule')],
  retry: ['AlertModule.m_btnYes', () => entered()],
  restart: ['AlertModule.m_btnYes', () => game.shown('LoginMainModule')],
} as const;

/**
 * Waits until the screen has opened and is shown, then runs half a second more before it checks
 * that the loading screen is gone. The default is the screen where a new player ends.
 */
async function entered(screen = 'FirstCartoonModule'): Promise<void> {
  await game.opens(screen);
  await game.shown(screen);
  await game.run(0.5);
  expect(mmodule.isShowByModule('LoadingMainModule')).toBe(false);
}

async function play(): Promise<void> {
  await game.enter();
  await entered();
}

test('a new player comes from the login to the prologue, a known one to the lobby', async () => {
  const sent: number[] = [];
  // Registered before the login; later, the 257 that opens the expected list would be missed.
  GameProxy.instance.addEvent(GameProxy.instance, mserverEvent.SEND_MSG, ({ data }) => sent.push(data));
  await play();
  expect(mmodule.isModuleOpened('LoginEnterModule')).toBe(false);
  // A run of this id counts once, since the filter keeps a 6658 only if the id before it differs:
  // 6658, 6658, 515 becomes 6658, 515. The test so does not depend on the number of activities.
  const ofOneActivity = 6658;
  // Each activity is asked for its details.
  expect(sent.filter((id, i, all) => id !== 6658 || all[i - 1] !== id)).toEqual([
    257,
    ...FIRST,
    ofOneActivity,
    515,
    529,
  ]);

  const player = server().players.get('a')!;
  // The character is changed on the server alone. The drop that follows makes the client log in
  // again and fetch it, so one test can go through three stages of a player without a new game.
  Object.assign(character.of(player), { gotOpeningReward: 1 });
  server().drop();
  await entered('TravelMazeModule');
  expect(game.data.TravelMazeModule).toMatchObject({ isPrologue: true });
  Object.assign(character.of(player), { travelId: 2 });
  server().drop();
  await entered('MainSceneModule');
  expect(game.data.ToastModule).toMatchObject({ msg: '重连成功' });
});

/** Lets the server misbehave, and tells where the player is to end: at a button with nothing over it. */
interface Trouble {
  name: string;
  /**
   * When `does` is called: before the login, while some of the first replies are still held back,
   * or after the first screen has come.
   */
  when: 'enter' | 'burst' | 'play';
  does(): void;
  /**
   * With 'game' the player must get back without pressing anything; the other values name the
   * button in `WAYS_ON` that he needs.
   */
  ends: keyof typeof WAYS_ON | 'game';
}

const gone = () => void (server().trouble.deaf = true);
/**
 * Returns the action instead of doing it, so that a row of the table can hold it. Inside another
 * action it therefore needs a second call, as in `silent(336)()`.
 */
const silent = (id: number) => () => void server().trouble.silent.add(id);

test.each<Trouble>([
  { name: 'a server that never answers', when: 'enter', does: gone, ends: 'login' },
  { name: 'no reply to the login', when: 'enter', does: silent(257), ends: 'login' },
  {
    name: 'a login that is refused',
    when: 'enter',
    does: () => void server().trouble.refused.set(257, '满员'),
    ends: 'login',
  },
  { name: 'closed before the reply to the login', when: 'enter', does: () => closeAtLogin(), ends: 'login' },
  { name: 'one of the first replies is missing', when: 'enter', does: silent(513), ends: 'retry' },
  { name: 'the line breaks among the first replies', when: 'burst', does: () => server().cut(), ends: 'game' },
  { name: 'the server closes among the first replies', when: 'burst', does: () => server().drop(), ends: 'game' },
  { name: 'the line breaks', when: 'play', does: () => server().cut(), ends: 'game' },
  { name: 'the server closes the line', when: 'play', does: () => server().drop(), ends: 'game' },
  { name: 'the line breaks and the server is gone', when: 'play', does: () => (server().cut(), gone()), ends: 'retry' },
  {
    name: 'the server closes the line and is gone',
    when: 'play',
    // Compare the row above: with the server gone, a cut line ends at the question whether to
    // retry, a dropped one at the login.
    does: () => (server().drop(), gone()),
    ends: 'login',
  },
  {
    name: 'the server closes the line, and the next one at once',
    when: 'play',
    // `closeAtLogin` comes first, so that the connection made after the drop already meets the
    // replaced `open`.
    does: () => (closeAtLogin(), server().drop()),
    ends: 'game',
  },
  {
    name: 'the server closes the line, and the next two at once',
    when: 'play',
    does: () => (closeAtLogin(2), server().drop()),
    ends: 'game',
  },
  {
    name: 'the server closes the line, and the next three at once',
    when: 'play',
    // The border of what the client bears by itself: after two closed connections it still gets
    // into the game, after the third it is back at the login.
    does: () => (closeAtLogin(3), server().drop()),
    ends: 'login',
  },
  {
    name: 'the line breaks, and the login has been replaced meanwhile',
    when: 'play',
    // The refusal is set before the cut, so the login that follows the break is the one that meets
    // it.
    does: () => (server().trouble.refused.set(257, '登录已失效'), server().cut()),
    ends: 'login',
  },
  { name: 'heartbeats without an answer', when: 'play', does: silent(336), ends: 'game' },
  {
    name: 'heartbeats without an answer, and the server is gone',
    when: 'play',
    does: () => (silent(336)(), gone()),
    ends: 'retry',
  },
  { name: 'kicked', when: 'play', does: () => server().kick('打烊了'), ends: 'restart' },
])('$when: $name leads to $ends', async ({ when, does, ends }) => {
  if (when === 'play') await play();
  else if (when === 'enter') {
    does();
    await game.enter();
  } else {
    // Both ids belong to `FIRST`. Without their replies the client is still busy with its first
    // requests when the player's data is there, which is the moment this case needs.
    server().trouble.silent.add(11009).add(268);
    await game.enter();
    await game.until('the login', () => !!muser.myData.attrInfo?.playerId);
    // The held ids are freed before the trouble starts, or the login after it would miss the same
    // replies and could not reach the game.
    server().trouble.silent.clear();
  }
  game.wanted.length = 0;
  if (when !== 'enter') does();
  if (ends === 'game') return entered();
  // The part before the first dot is the screen to wait for: 'AlertModule.m_btnYes' gives
  // 'AlertModule'.
  const [button, leadsOn] = WAYS_ON[ends];
  await game.shown(button.split('.')[0]!);
  await game.run(1);
  // The server recovers only now, when the client has settled at its button. Any earlier, the
  // client might come back by itself and the button would prove nothing.
  Object.assign(server().trouble, { deaf: false, silent: new Set(), refused: new Map() });
  if (ends === 'login') await game.tap('AlertModule.m_btnYes'); // the reason
  game.world.tap(button);
  await leadsOn();
});

test('a line that breaks again and again comes back each time', async () => {
  await play();
  // The loop waits for the connection, not for a screen, so the next cut may fall while the data
  // of the login is still on its way. The screen is checked once, after the last break.
  for (let i = 0; i < 3; i++) {
    server().cut();
    await game.until('the next login', () => GameProxy.instance.isConnected);
  }
  await entered();
});

test('a screen that still loads when the line is lost does not come without the data of the player', async () => {
  game = await PlayedGame.as('veteran');
  const { read } = engine.assets;
  let arrive = () => {};
  const line = new Promise<void>(resolve => (arrive = resolve));
  // Each read now waits for `line`, so the screen asked for next keeps loading until `arrive` is
  // called.
  engine.assets.read = async url => line.then(() => read!(url));
  mmodule.showGuiModule('TaskMainModule');
  server().trouble.deaf = true;
  server().drop();
  await game.until('the loss', () => !muser.myData.attrInfo);
  // The files come only after the player's data has been cleared. The second that follows gives a
  // screen that opens regardless the time to fail on the missing data.
  arrive();
  await game.run(1);
  engine.assets.read = read;
  server().trouble.deaf = false;
  await game.reconnect();
  await game.open('TaskMainModule');
});

test('after a refused login another account may come in, and has its own money', async () => {
  game = await PlayedGame.as('veteran');
  // The ids are noted while the veteran is still logged in, because `attrInfo` belongs to whoever
  // is playing.
  const currencies = Object.keys(muser.myData.attrInfo).filter(id => Number(id) > FIRST_CURRENCY);
  server().trouble.refused.set(257, '登录已失效');
  server().cut();
  await game.shown('LoginMainModule');
  await game.tap('AlertModule.m_btnYes');
  server().trouble.refused.clear();
  passPrologue(server().createPlayer('b', 'newcomer'));
  await game.enter('b');
  await game.arrive();
  const shown = currencies.map(id => muser.myData.getPlayerAttrByItemId(Number(id)));
  // The ids are the veteran's, the amounts the newcomer's: a currency that only the veteran held
  // would show whether something of his was left behind.
  expect(shown).toEqual(currencies.map(id => game.player.count(Number(id))));
});

test('while the line is down the player is told, and then asked for as long as he likes', async () => {
  await play();
  const isTold = () => mmodule.isModuleOpened('ReconnectTipModule');
  server().trouble.deaf = true;
  server().trouble.silent.add(769);
  // This request gets no reply, so the client is waiting when the line breaks. The last check
  // shows that the wait has ended together with the tip.
  GameProxy.ask(769);
  await game.run(1);
  expect(game.isWaiting).toBe(true);
  server().cut();
  await game.run(1);
  expect(isTold()).toBe(true);
  await game.shown('AlertModule');
  // Half a minute without an answer from the player must not close the question.
  await game.run(30);
  expect([isTold(), mmodule.isModuleOpened('AlertModule'), game.isWaiting]).toEqual([false, true, false]);
});

test('a heartbeat that fell into the break does not end the new line', async () => {
  await play();
  await game.until('a heartbeat', () => game.timesSent(336) > 0);
  await game.run(9);
  const logins = game.timesSent(257);
  Object.assign(server().trouble, { deaf: true, late: 3 });
  server().cut();
  await game.run(9); // the first two attempts get no answer; the third comes at the time of the next heartbeat
  server().trouble.deaf = false;
  await entered();
  // Exactly one login more. If the heartbeat lost in the break counted against the new line, the
  // client would give that line up and log in a second time.
  expect(game.timesSent(257) - logins).toBe(1);
});

test.each(['drop', 'cut'] as const)(
  'a line lost in the background (%s) comes back when the player does',
  async loss => {
    await play();
    engine.input.emit('hide');
    server()[loss]();
    game.local.clock.advance(60); // a page out of sight gets no frames
    // After a minute out of sight the line is still down: it is the return that brings it back,
    // here without any question to the player.
    expect(GameProxy.instance.isConnected).toBe(false);
    engine.input.emit('show');
    await entered();
    expect(mmodule.isShowByModule('AlertModule')).toBe(false);
  },
);

test('a line that has died unnoticed in the background is given up ten seconds after the return', async () => {
  await play();
  await game.until('a heartbeat', () => game.timesSent(336) > 0);
  // Leaves a second for the reply to the heartbeat, so that the answers stop only once the page is
  // hidden.
  await game.run(1);
  engine.input.emit('hide');
  server().trouble.silent.add(336);
  game.local.clock.advance(60);
  engine.input.emit('show');
  // The two checks enclose the limit: after 9.5 seconds the line is still kept, after 10.5 it has
  // been given up.
  await game.run(9.5);
  expect(GameProxy.instance.isThisReconnect).toBe(false);
  await game.run(1);
  expect(GameProxy.instance.isThisReconnect).toBe(true);
  await entered();
});

test('the clock is right as soon as the player comes back, and music that had ended stays silent', async () => {
  game = await PlayedGame.as('veteran');
  const away = (seconds: number) => {
    engine.input.emit('hide');
    // The device and the game clock move by the same amount while the page is hidden, as in a real
    // absence.
    forwardDevice(seconds);
    game.local.clock.advance(seconds); // a page out of sight gets no frames
    engine.input.emit('show');
    return game.run(0.5);
  };
  const isPlaying = () => engine.audio.isMusicPlaying();
  await game.until('the music', isPlaying);
  await away(50);
  engine.input.emit('show'); // a host may tell twice
  expect(Math.abs(mtime.getTime() - server().clock.now())).toBeLessThan(1000);
  expect(isPlaying()).toBe(true);
  AudioLogic.instance.endMusic();
  // Gives the music two seconds to end before the page is hidden.
  await game.run(2);
  await away(1);
  expect(isPlaying()).toBe(false);
});

test.each(['before', 'in'])('music asked for %s the background is not heard there, but on the return', async moment => {
  game = await PlayedGame.as('veteran');
  const [isPlaying, leave] = [() => engine.audio.isMusicPlaying(), () => engine.input.emit('hide')];
  await game.until('the music', isPlaying);
  const { read } = engine.assets;
  // The async wrapper hands the file over later than the call. In the 'before' case the page is
  // thus hidden while the music is still loading.
  engine.assets.read = async url => read!(url);
  if (moment === 'in') leave();
  AudioLogic.instance.playById(SoundId.BGM_MAZE, true);
  if (moment === 'before') leave();
  const { music } = AudioLogic.instance;
  // Waits until the bundle holds the sound. Only then does the silence show that the background
  // keeps the music back, and not that it is still loading.
  await vi.waitFor(() => expect(engine.assets.getBundle('Sound')!.get(music)).not.toBeNull(), 10_000);
  engine.assets.read = read;
  expect(isPlaying()).toBe(false);
  engine.input.emit('show');
  await game.run(0.5);
  // `pauseMusic` returns what it has paused, which tells the newly requested music from the one
  // that played before.
  expect([isPlaying(), AudioManager.instance.pauseMusic()]).toEqual([true, music]);
});

test('an account service that does not answer leaves the login screen as it was', async () => {
  const { send } = httpPlatform;
  httpPlatform.send = () => Promise.reject(new Error('offline'));
  game.type('LoginMainModule.m_bottom.m_inputAccount', 'a');
  game.type('LoginMainModule.m_bottom.m_inputPwd', '1');
  game.world.tap(WAYS_ON.login[0]);
  await game.shown('AlertModule');
  expect(game.data.AlertModule).toMatchObject({ msg: expect.stringContaining('onerror') });
  game.world.tap('AlertModule.m_btnYes');
  await game.run(1);
  // The service is put back before the second try, which starts from the same login screen and
  // must succeed.
  httpPlatform.send = send;
  await game.enter();
  await entered();
});

/** Takes the next connections and closes each as soon as the client speaks. */
function closeAtLogin(times = 1): void {
  const { open } = server();
  server().open = line => {
    // The old `open` returns as the last of these connections is taken, not when it closes, so the
    // next attempt is a normal one. With `times` 3 the counter goes 2, 1, 0 and the fourth
    // connection is served. `times` must be at least 1, as a start at 0 never meets zero.
    if (!--times) server().open = open;
    return { receive: () => line.close(), closed: () => {} };
  };
}

/**
 * The ids that follow the login, in their exact order, since `toEqual` compares place by place.
 * The test above can read this constant because test bodies run only after the whole module has
 * been evaluated.
 */
const FIRST = [
  ...[
    258, 3585, 5889, 260, 513, 769, 6657, 6665, 8449, 533, 262, 1025, 4903, 4905, 2307, 4100, 4097, 2049, 1281, 2563,
    2564, 2566, 2576, 9730, 339,
  ],
  ...[
    10497, 3587, 5121, 272, 5377, 3841, 268, 2305, 7937, 8193, 8705, 9473, 9985, 10241, 1286, 352, 4353, 4364, 4865,
    3333, 10756, 356, 6951, 6947,
  ],
  ...[4880, 9223, 11521, 11009],
];
