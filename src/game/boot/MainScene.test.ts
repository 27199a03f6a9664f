/*
 * Runs the start of the game in a test world, from the loading of code to the login screen, and
 * checks what the boot view tells the player on the way. Failures are made by replacing
 * `engine.assets.read`, the `scripts` table or `fetch`, so the real retry code runs. The boot view
 * is a static of MainSceneLoad and outlives each world, so its state carries over from one start
 * to the next.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { engine, SceneNode } from '#src/engine';
import { mmodule, mtrace } from '#src/framework';
import { Http } from '#src/framework/network/Http';
import { bootTexts } from '#src/game/boot/bootTexts';
import { mglobal } from '#src/game/config/GlobalData';
import { MainSceneLoad } from '#src/game/boot/MainSceneLoad';
import { Platform } from '#src/game/platform/Platform';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UiRoot, type UiSkeleton } from '#src/uikit';
import { soon } from '#test/soon';
import { World } from '#test/world';

const { view } = MainSceneLoad;
let world: World;
afterEach(() => {
  world.close();
  // Without this, a later test could find files already loaded and never reach the reader it has
  // replaced.
  engine.assets.removeAll();
  vi.restoreAllMocks();
});

test('the game starts, and starts again', async () => {
  world = await World.start();
  const { myData } = muser;
  expect(mmodule.isModuleOpened('LoginMainModule')).toBe(true);
  // Counted with the login screen open, so that the same state after two restarts must give the
  // same number; a node left behind by either run would raise it.
  const nodes = SceneNode.alive;
  for (let i = 0; i < 2; i++) {
    Platform.restartGame();
    expect(view.shown).toBe(true);
    await world.booted();
    expect([view.shown, mmodule.isModuleOpened('LoginMainModule')]).toEqual([false, true]);
  }
  expect(muser.myData).not.toBe(myData);
  expect(SceneNode.alive).toBe(nodes);
  expect(mtrace.takeFaults()).toEqual([]);
});

test('a ripple spreads where a finger comes down', async () => {
  world = await World.start();
  const ripple = UiRoot.inst.getChild('spineNode') as UiSkeleton;
  expect(ripple.content.animation).toBe('');
  engine.input.begin(0, 300, 400);
  // The input counts y from the bottom of the screen and the UI from the top, hence the
  // subtraction.
  expect([ripple.content.animation, ripple.x, engine.screen.size.height - ripple.y]).toEqual(['dianji', 300, 400]);
  engine.input.end(0);
});

test('the bar creeps while code is loading, and leaps with what has come', async () => {
  // This promise never settles, so the code never arrives and the bar moves by time alone.
  engine.assets.scripts = { Framework: () => new Promise(() => {}) };
  world = new World(root => void root.addComponent(MainSceneLoad));
  const boot = engine.root!.getComponent(MainSceneLoad)!;
  const seen = () => [view.desc, Math.round(view.width)];
  expect(seen()).toEqual(['资源加载中...0/100', 0]);
  await world.run(1.05);
  // The full bar is 694 wide, and 5 percent of that is 34.7, rounded to 35.
  expect(seen()).toEqual(['资源加载中...5/100', 35]);
  await world.run(9);
  // The expected figures are 30 + 0.7 × value, rounded down: 45 gives 61.5 and shows as 61. The
  // first 30 belong to the loading of code.
  const steps = [0, 45, 60, 75, 90, 100].map(value => (boot.showLoadingProgress(value, 100), seen()));
  expect(steps.map(([desc]) => desc)).toEqual([30, 61, 72, 82, 93, 100].map(n => `资源加载中...${n}/100`));
  expect(steps.at(-1)![1]).toBe(694);
});

const text = (content: string) => new TextEncoder().encode(content);
test.each([
  { what: 'no settings', file: /resources\/global/, gives: null, says: bootTexts.noSettings },
  {
    what: 'settings that are cut off',
    file: /resources\/global/,
    gives: '{"version": "1.',
    says: bootTexts.noSettings,
  },
  { what: 'a list for settings', file: /resources\/global/, gives: '[]', says: bootTexts.noSettings },
  { what: 'no fonts', file: /Loading\/3500/, gives: null, says: bootTexts.noAssets },
  { what: 'no language table', file: /zh-CN\/lang/, gives: null, says: bootTexts.noAssets },
  { what: 'a common bundle without its list', file: /Common\/bundle/, gives: null, says: bootTexts.noAssets },
  { what: 'no schema', file: /LoginMsg|PlayerLogin/, gives: null, says: bootTexts.badData },
  { what: 'a schema that is none', file: /PlayerLogin/, gives: 'message {', says: bootTexts.badData },
  { what: 'no login screen', file: /Login\/bundle/, gives: null, says: bootTexts.noAssets },
])('with $what the player is told, and may try again', async ({ file, gives, says }) => {
  world = World.boot();
  const { read } = engine.assets;
  let broken = true;
  // Replaced right after World.boot, without waiting in between, so that the start already meets
  // the broken file. `null` stands for a file that is absent, a string for one with the wrong
  // content.
  engine.assets.read = url => {
    if (!broken || !file.test(url)) return read(url);
    if (gives === null) throw new Error('status 404');
    return text(gives);
  };
  await world.booted();
  expect(view.trouble?.text).toBe(says);
  // Taking the faults also empties the list, so the check at the end sees only those of the second
  // attempt.
  expect(mtrace.takeFaults()).not.toEqual([]);

  broken = false;
  const { again } = view.trouble!;
  // The views clear the trouble before they call `again`, and the test does the same in their
  // place.
  view.trouble = null;
  again();
  await world.booted();
  expect({ shown: view.shown, trouble: view.trouble, faults: mtrace.takeFaults() }).toEqual({
    shown: false,
    trouble: null,
    faults: [],
  });
});

test('settings of the run before do not choose the account service', async () => {
  world = World.boot();
  const { read } = engine.assets;
  engine.assets.read = url =>
    /resources\/global/.test(url)
      ? text(
          '{"web":"a","web_eval":"b","funcOpen":{"6":1},"langs":{"zh-CN":{"bundle":"zh-CN","res":"lang"}},"lang":"zh-CN"}',
        )
      : read(url);
  await world.booted();
  // Two starts are needed: the first leaves its settings in `mglobal`, and only the second could
  // be misled by them when it chooses between `web` and `web_eval`.
  Platform.restartGame();
  await world.booted();
  expect(mglobal.web).toBe('a');
});

test('code that fails to load is asked for again, after the rest, and in the end the player is told', async () => {
  world = World.boot();
  world.close();
  const asked: string[] = [];
  let failures = 1;
  const script = (name: string) => () => {
    asked.push(name);
    // The count goes down only when Framework is asked for, as the name is compared first.
    return name === 'Framework' && failures-- > 0 ? Promise.reject(new Error('status 503')) : Promise.resolve();
  };
  const start = async () => {
    asked.length = 0;
    engine.assets.removeAll();
    engine.assets.scripts = { Framework: script('Framework'), Script: script('Script') };
    world = new World(root => void root.addComponent(MainSceneLoad));
    await world.booted();
  };
  await start();
  // The failed script is asked for again only after Script has had its turn.
  expect(asked).toEqual(['Framework', 'Script', 'Framework']);
  expect(view.shown).toBe(false);
  world.close();

  // Enough failures to use up the quick retries and bring up the message, yet few enough for the
  // later attempts to succeed within the five seconds below.
  failures = 6;
  await start();
  expect(view.trouble?.text).toBe(bootTexts.noCode);
  await world.run(5); // and goes on by itself
  expect(view.shown).toBe(false);
  mtrace.takeFaults();
});

test.each([
  { answer: { code: 3, msg: '满员' }, said: 'code:3 满员' },
  { answer: { code: 3 }, said: 'code:3 请求失败' },
])('a refusal nobody takes is a toast: $said', async ({ answer, said }) => {
  world = await World.start();
  const toast = vi.spyOn(mpopupUtil, 'toast').mockReturnValue();
  vi.spyOn(globalThis, 'fetch').mockResolvedValue(Response.json(answer));
  Http.callApi('http://service', '/user/login', {});
  await soon(() => expect(toast).toHaveBeenCalledWith(said));
});

test.each([
  { name: 'no line', reply: () => Promise.reject(new TypeError('failed')), ends: '\nonerror\nstatus:-1' },
  {
    name: 'a broken service',
    // Made anew at each call, because the body of a Response can be read only once.
    reply: () => Promise.resolve(new Response('', { status: 500 })),
    ends: '\nonstatuserror\nstatus:500',
  },
  { name: 'an answer that is none', reply: () => Promise.resolve(new Response('<html>')), ends: '\nonjsonerror' },
])('$name is an alert', async ({ reply, ends }) => {
  world = await World.start();
  const alert = vi.spyOn(mpopupUtil, 'alert').mockReturnValue();
  vi.spyOn(globalThis, 'fetch').mockImplementation(reply);
  Http.callApi('http://service', '/user/login', {});
  // A status of -1 counts as true and gets its own line, while the answer that is no JSON comes
  // without a status and ends after the error type.
  await soon(() => expect(alert).toHaveBeenCalledWith({ msg: `请求发生错误url:http://service/user/login${ends}` }));
  mtrace.takeFaults();
});
