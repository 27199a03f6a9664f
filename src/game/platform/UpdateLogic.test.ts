import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import { mcrypto, mevent, mlang, mtrace, ScheduleManager } from '#src/framework';
import { httpPlatform } from '#src/framework/network/httpPlatform';
import { mglobal } from '#src/game/config/GlobalData';
import { AndroidU8SDK } from '#src/game/platform/AndroidU8SDK';
import { Platform, setPlatform } from '#src/game/platform/Platform';
import { UpdateLogic } from '#src/game/platform/UpdateLogic';
import type { UpdateManifest } from '#src/game/platform/UpdateManifest';
import { muser } from '#src/game/player/UserData';
import { MainLogic } from '#src/game/features/login/MainLogic';
import type { AlertData } from '#src/game/shell/alerts/AlertLogic';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import texts from '../../../assets/zh-CN/lang/UPDATE.json';
import { soon } from '#test/soon';
import { NativeStandIn } from '#test/standIns/NativeStandIn';

/** What each version consists of; every text but one names the version it first came with. */
const VERSIONS = {
  '1.0.0': { version: '1.0.0', code: 'code 1.0', same: 'same', 'ui/a': 'a 1.0', 'ui/b': 'b 1.0' },
  '1.1.0': { version: '1.1.0', code: 'code 1.1', same: 'same', 'ui/a': 'a 1.0', 'ui/b': 'b 1.1', 'ui/c': 'c 1.1' },
  '1.2.0': { version: '1.2.0', code: 'code 1.2', same: 'same', 'ui/a': 'a 1.2', 'ui/b': 'b 1.0', 'ui/c': 'c 1.1' },
} as const;
type Version = keyof typeof VERSIONS;
const HOME = 'https://files.test/';

/**
 * The length of the text serves as its size in bytes, which holds only while the texts are plain
 * ASCII. The file "version" is listed like any other asset, so it is updated with them.
 */
const manifest = (version: Version): string => {
  const assets = Object.fromEntries(
    Object.entries(VERSIONS[version]).map(([path, text]) => [
      path,
      { md5: mcrypto.getMD5String(text), size: text.length },
    ]),
  );
  return JSON.stringify({
    version,
    assets,
    packageUrl: '',
    remoteManifestUrl: '',
    remoteVersionUrl: '',
  } satisfies UpdateManifest);
};

/**
 * Kept because the tests assign send directly, which vi.restoreAllMocks doesn't undo.
 */
const { send } = httpPlatform;
let host: NativeStandIn;
/**
 * The answer to the update request, read anew at each request; null plays a lost connection.
 */
let document: object | null;
let asked: AlertData | undefined;

beforeEach(() => {
  engine.start(() => {});
  // Taken before the spy is set. Looked up inside the mock, it would be the mock itself and
  // recurse without end.
  const { text } = mlang;
  vi.spyOn(mlang, 'text').mockImplementation(key => (key === 'UPDATE' ? texts : text(key)) as never);
  // Keeps the question instead of showing it, so that a test can answer through yesFunc or noFunc.
  vi.spyOn(mpopupUtil, 'alert').mockImplementation(data => void (asked = data));
  vi.spyOn(MainLogic, 'restartGame').mockReturnValue();
  httpPlatform.send = async () => {
    if (!document) throw new Error('no line');
    return { status: 200, text: JSON.stringify(document) };
  };
});
afterEach(() => {
  UpdateLogic.destroy();
  ScheduleManager.destroy();
  engine.stop();
  host.close();
  httpPlatform.send = send;
  vi.restoreAllMocks();
});

/** A phone with this version of the application, which has not run yet. */
function install(version: Version): void {
  // The first install finds no earlier phone to close.
  host?.close();
  host = new NativeStandIn('android');
  // The application's own version stays 1.0.0 whichever files are installed.
  host.answers.getAppVersion = '1.0.0';
  put(version);
}
/**
 * Used alone, it writes new installed files and leaves the rest of the phone as it is, as when an
 * application is installed over an older one.
 */
function put(version: Version): void {
  for (const [path, text] of Object.entries({ ...VERSIONS[version], 'project.manifest': manifest(version) }))
    host.put(`/app/${path}`, text);
}

/** From now on this is the newest. */
function publish(version: Version): void {
  // Each version has its own folder on the web, but the addresses of the manifest and the version
  // file are shared, so the last call decides what they hold.
  for (const [path, text] of Object.entries(VERSIONS[version]))
    host.web.set(`${HOME}${version}/${path}`, new TextEncoder().encode(text));
  host.web.set(`${HOME}manifest`, new TextEncoder().encode(manifest(version)));
  host.web.set(`${HOME}version`, new TextEncoder().encode(JSON.stringify({ version })));
  document = {
    code: 0,
    version,
    packageUrl: `${HOME}${version}`,
    remoteManifestUrl: `${HOME}manifest`,
    remoteVersionUrl: `${HOME}version`,
  };
  // A new object also drops an appVer or appUrl that a test has added, so those have to be set
  // after publish.
  muser.myData = new muser.UserData();
  muser.myData.setLoginInfo({ verion: version, resAddr: `${HOME}document` });
}

/** A cold start, and the account login. Tells how it went on. */
async function start(): Promise<'plays' | 'restarts' | 'asks' | 'is cut' | 'hangs'> {
  UpdateLogic.destroy();
  const { stepsLeft } = host;
  host.start();
  // Carried over host.start(), so that the limit a test has set applies to this start.
  host.stepsLeft = stepsLeft;
  // Read from the file the game finds, so it is the downloaded version where an update is in place
  // and the installed one otherwise.
  mglobal.version = host.find('version')!;
  asked = undefined;
  let went: 'plays' | 'restarts' | undefined;
  setPlatform(new AndroidU8SDK());
  try {
    UpdateLogic.instance.checkUpdate(
      false,
      () => (went = 'plays'),
      () => (went = 'restarts'),
    );
    const waits = () => !went && !asked;
    // Each round lets waiting promises go on and then moves the engine by 0.1. A start that
    // neither ends nor asks within 100 rounds counts as hanging.
    for (let i = 0; i < 100 && waits(); i++) {
      await new Promise(setImmediate);
      engine.frame.step(0.1);
    }
  } catch {
    // the power went while the game waited for it
  }
  // Comes first, so that a start which ran out of steps counts as cut even if it had already
  // called back or asked.
  if (host.stepsLeft < 0) return 'is cut';
  return went ?? (asked ? 'asks' : 'hangs');
}

/** What the game finds of the files that any version has. */
const found = () => Object.fromEntries(Object.keys(VERSIONS['1.2.0']).map(name => [name, host.find(name)]));

// The two clients need different files for 1.2.0. From 1.0.0, "ui/b" stays and "ui/c" is new; from
// 1.1.0, "ui/c" stays and "ui/b" goes back to "b 1.0".
test.each<{ from: string; make(): Promise<void>; was: Version }>([
  { from: 'as it was installed', make: async () => install('1.0.0'), was: '1.0.0' },
  {
    from: 'updated before',
    async make() {
      install('1.0.0');
      publish('1.1.0');
      await start();
    },
    was: '1.1.0',
  },
])(
  'an update of a client $from may be cut at any step: the next start finds one whole version, and finishes',
  async ({ make, was }) => {
    const seen = new Set<string | undefined>();
    // Allows 0 steps, then 1, then 2, each time on a newly made phone, until the update gets
    // through uncut. Thus each step is once the one where it stops.
    for (let steps = 0, done = false; !done; steps++) {
      // Ends the loop with a failure if the update never gets through.
      expect(steps).toBeLessThan(100);
      await make();
      publish('1.2.0');
      host.stepsLeft = steps;
      done = (await start()) === 'restarts';
      host.start();
      const version = host.find('version') as Version;
      seen.add(version);
      // All files have to belong to the version found; a mixture of two versions fails here.
      for (const [path, text] of Object.entries(VERSIONS[version]))
        expect(host.find(path), `${path} after ${steps} steps`).toBe(text);

      // What was half there is fetched, the rest isn't.
      expect(await start()).toBe(version === '1.2.0' ? 'plays' : 'restarts');
      host.start();
      expect(found()).toEqual(VERSIONS['1.2.0']);
      expect(await start()).toBe('plays');
      // Neither the staging folder nor the one for the old update may be left once the game plays.
      expect([...host.files.keys()].filter(path => /_(temp|old)/.test(path))).toEqual([]);
    }
    // Shows that cuts fell on both sides of the exchange; otherwise the checks above would have
    // covered only one of the outcomes.
    expect(seen).toContain(was);
    expect(seen).toContain('1.2.0');
    mtrace.takeFaults();
  },
);

test('files that came before a cut are not fetched again, unless another version has come out', async () => {
  install('1.0.0');
  publish('1.2.0');
  const fetched: string[] = [];
  const { download } = NativeStandIn.prototype;
  // The spy sits on the instance and passes each call on to the prototype's method, so files still
  // arrive while their addresses are noted.
  vi.spyOn(host, 'download').mockImplementation(url => (fetched.push(url), download.call(host, url)));
  // With one file missing the update fails, while the others can already be in the staging folder.
  host.web.delete(`${HOME}1.2.0/code`);
  expect(await start()).toBe('asks');
  expect(asked!.msg).toBe('更新失败,请重试');
  fetched.length = 0;
  publish('1.2.0');
  asked!.yesFunc!();
  // The version file and the manifest are asked for again, but of the assets only the one that was
  // missing.
  await soon(() => expect(fetched).toEqual([`${HOME}version`, `${HOME}manifest`, `${HOME}1.2.0/code`]));
  mtrace.takeFaults();

  install('1.0.0');
  publish('1.2.0');
  host.web.delete(`${HOME}1.2.0/code`);
  await start();
  // The staging folder may still hold files of 1.2.0. "ui/a" is "a 1.2" there and "a 1.0" in
  // 1.1.0, so a leftover taken over by mistake would show below.
  publish('1.1.0');
  expect(await start()).toBe('restarts');
  host.start();
  expect(host.find('ui/a')).toBe('a 1.0');
  mtrace.takeFaults();
});

const bytes = (text: string) => new TextEncoder().encode(text);
test.each([
  { name: 'no line', does: () => (document = null), says: '检测更新失败：error' },
  { name: 'a refusal', does: () => (document = { version: '1.2.0' }), says: '检测更新失败：fail' },
  { name: 'a changed file', does: () => host.web.set(`${HOME}1.2.0/code`, bytes('evil')), says: '更新失败,请重试' },
  { name: 'no manifest', does: () => host.web.delete(`${HOME}manifest`), says: '更新失败,请重试' },
  {
    name: 'a manifest that is none',
    does: () => host.web.set(`${HOME}manifest`, bytes('<html>')),
    says: '更新失败,请重试',
  },
  {
    name: 'a file outside the folder',
    // Only the first "ui/c" is replaced, which is the path in the list of assets. The new path
    // climbs out of the update's folder.
    does: () => host.web.set(`${HOME}manifest`, bytes(manifest('1.2.0').replace('ui/c', '../../app/code'))),
    says: '更新失败,请重试',
  },
])('with $name the player is asked, nothing changes, and a second try goes well', async ({ does, says }) => {
  install('1.0.0');
  publish('1.2.0');
  // Has to follow publish, which would put everything right again.
  does();
  expect(await start()).toBe('asks');
  expect(asked!.msg).toBe(says);
  // "ui/c" doesn't exist in 1.0.0; finding it would mean that part of the failed update is already
  // in use.
  expect(found()).toEqual({ ...VERSIONS['1.0.0'], 'ui/c': undefined });
  publish('1.2.0');
  asked!.yesFunc!();
  await soon(() => expect(found()).toEqual(VERSIONS['1.2.0']));
  mtrace.takeFaults();
  // The other answer to the same question ends the application.
  asked!.noFunc!();
  expect(host.did.at(-1)).toBe('end');
});

test('progress is told in megabytes, and the game restarts a second after the end', async () => {
  install('1.0.0');
  publish('1.1.0');
  const told: unknown[] = [];
  // Notes only the data of each event, not its name, and sends nothing on.
  vi.spyOn(mevent, 'dispatchFEventWith').mockImplementation((...[, data]: unknown[]) => void told.push(data));
  const before = UpdateLogic.instance;
  expect(await start()).toBe('restarts');
  // Only the four files that differ count: 5 + 8 + 5 + 5 = 23 bytes. That is about 0.00002 MB,
  // hence 0.00 in the text while the counts stay exact.
  const total = [...'1.1.0code 1.1b 1.1c 1.1'].length / 1048576;
  expect(told.at(-1)).toEqual({ descText: '资源更新中...0.00MB/0.00MB', completedCount: total, totalCount: total });
  expect(UpdateLogic.instance).not.toBe(before);
  expect([UpdateLogic.instance.getAppVer(), UpdateLogic.instance.getClientVer()]).toEqual(['1.0.0', '1.0.0.100']);
});

test('a newer application is offered, and nothing is fetched for the old one', async () => {
  install('1.0.0');
  publish('1.2.0');
  const fetched = vi.spyOn(host, 'download');
  const { loginInfo } = muser.myData;
  Object.assign(loginInfo, { appVer: '2.0.0' });
  expect(await start()).toBe('restarts'); // without an address there is nothing to offer
  Object.assign(loginInfo, { appUrl: 'https://app.test/' });
  // The start before did download, so its calls must not count for the next one.
  fetched.mockClear();
  expect(await start()).toBe('asks');
  expect(asked!.msg).toBe('发现新版APP,是否前往下载？');
  expect(fetched).not.toHaveBeenCalled();
  asked!.yesFunc!();
  expect(host.did.slice(-2)).toEqual(['https://app.test/', 'end']);
});

test('an application installed over an older update puts it away', async () => {
  install('1.0.0');
  publish('1.1.0');
  await start();
  // The update to 1.1.0 still lies over the installed files, which are now newer than it.
  put('1.2.0');
  publish('1.2.0');
  await start();
  await soon(() => {
    // The engine is moved on between the checks, because the restart may wait for a timer.
    engine.frame.step(0.1);
    expect(host.did).toContain('restart');
  });
  host.start();
  expect(found()).toEqual(VERSIONS['1.2.0']);
  expect(await start()).toBe('plays');
});

test('who clears what was downloaded starts again with what was installed', async () => {
  install('1.0.0');
  publish('1.1.0');
  await start();
  await start();
  const toast = vi.spyOn(mpopupUtil, 'toast').mockReturnValue();
  const done = vi.fn();
  Platform.clearAllCache(done);
  // The installed version is found again at once, before the restart.
  expect([done.mock.calls, toast.mock.calls.length, host.find('version')]).toEqual([[[true]], 1, '1.0.0']);
  // Twelve frames of 0.1 make 1.2, enough for a restart that is delayed by a second.
  for (let i = 0; i < 12; i++) engine.frame.step(0.1);
  expect(host.did).toContain('restart');
});

test('after a reconnect only a client that was overtaken starts again', () => {
  install('1.0.0');
  publish('1.0.0');
  // Set by hand, since this test doesn't go through start().
  mglobal.version = '1.0.0';
  setPlatform(new AndroidU8SDK());
  UpdateLogic.instance.doCheckByReconnectLoginGameSucc();
  expect(host.did).not.toContain('restart');
  // Changes the version in the login data while the running client stays at 1.0.0.
  publish('1.1.0');
  UpdateLogic.instance.doCheckByReconnectLoginGameSucc();
  expect(host.did).toContain('restart');
});

test('a browser goes on at once', () => {
  const goOn = vi.fn();
  // No phone is installed here, and the callback has to run before checkUpdate returns.
  UpdateLogic.instance.checkUpdate(false, goOn);
  expect(goOn).toHaveBeenCalledOnce();
});
