/*
 * Checks what the platform adapters share, mostly on a `WindowsSDK` made anew for each test: the
 * choice of adapter, room on the screen, open functions, brand, login, copying and links. The
 * bridge, settings, screen size and stubbed globals are shared by all tests, so the hook after
 * each test puts them back.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import { mapp, mtrace } from '#src/framework';
import { mglobal } from '#src/game/config/GlobalData';
import { AndroidU8SDK } from '#src/game/platform/AndroidU8SDK';
import { FuncIsOpenConst } from '#src/game/platform/PlatformConst';
import { OrbelSDK } from '#src/game/platform/OrbelSDK';
import { PlatformSdk } from '#src/game/platform/PlatformSdk';
import { WeiXinu8SDK } from '#src/game/platform/WeiXinu8SDK';
import { WindowsSDK } from '#src/game/platform/WindowsSDK';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { soon } from '#test/soon';
import { NativeStandIn } from '#test/standIns/NativeStandIn';

let sdk: WindowsSDK;
beforeEach(() => (sdk = new WindowsSDK()));
afterEach(() => {
  // An expectation that throws skips the `native.close()` at the end of its test, so the bridge is
  // cleared here too.
  mapp.bridge = null;
  mglobal.cfg = {};
  engine.screen.resize(750, 1334);
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

test('each platform has its adapter', () => {
  expect(PlatformSdk.choose()).toBe(WindowsSDK);
  for (const [os, adapter] of [
    ['other', WindowsSDK],
    ['ios', OrbelSDK],
    ['android', AndroidU8SDK],
  ] as const) {
    const native = new NativeStandIn(os);
    expect(PlatformSdk.choose()).toBe(adapter);
    native.close();
  }
  vi.stubGlobal('miniGameHost', {});
  expect(PlatformSdk.choose()).toBe(WeiXinu8SDK);
});

// The design is 1334 high, so a height of 1500 leaves 166. An inset of 50 takes that down to 116,
// which still exceeds the 80 that a long screen needs, but an inset above 10 rules it out.
test.each([
  { height: 1334, top: 0, topAdd: 0, more: 0, long: false },
  { height: 1500, top: 0, topAdd: 0, more: 166, long: true },
  { height: 1500, top: 60, topAdd: 50, more: 116, long: false },
])('a window $height high with $top covered has $more to spare', ({ height, top, topAdd, more, long }) => {
  engine.screen.resize(750, height, 1, { top, right: 0, bottom: 0, left: 0 });
  expect([sdk.widgetTopAdd(), sdk.winHeightAdd(), sdk.checkIsLongNoTop()]).toEqual([topAdd, more, long]);
  // Logo positions are worked out in the constructor, so an adapter built before the resize would
  // keep the old ones. The spare height is halved: 40 + 166 / 2 gives 123.
  expect(new WindowsSDK().getVestCfg()).toMatchObject({ logoName: 'C_ty_logo2', logoY: 40 + more / 2 });
});

test('the settings open functions and close none', () => {
  const { H5_LOGIN, PROTOCOL, EVALUATION, WORKER_IMAGE } = FuncIsOpenConst;
  const open = () => [H5_LOGIN, PROTOCOL, EVALUATION, WORKER_IMAGE].map(id => sdk.checkFuncIsOpen(id));
  expect(open()).toEqual([true, true, false, false]);
  // The platform's value and the setting are joined by "or": the 1 opens EVALUATION, while the 0
  // closes nothing.
  mglobal.cfg = { funcOpen: { 4: 0, 6: 1 } };
  expect(open()).toEqual([true, true, true, false]);
});

// The name 'toString' exists on any plain object, so it shows that brands are looked up among own
// properties alone. With an empty `file` nothing is stored, reading fails, and the default brand
// is used.
test.each([
  { file: '{"vestName":"brask"}', logo: 'C_ty_logo_brask', fault: '' },
  { file: '{"vestName":"toString"}', logo: 'C_ty_logo_vrel', fault: 'not find vestName!!!!' },
  { file: '', logo: 'C_ty_logo_vrel', fault: 'not fund local manifest' },
])('an application with the edition file "$file" is of the brand $logo', ({ file, logo, fault }) => {
  const native = new NativeStandIn('other');
  if (file) native.put('/app/platformCfg.json', file);
  expect(sdk.getVestCfg().logoName).toBe(logo);
  expect(mtrace.takeFaults()).toEqual(fault ? [expect.stringContaining(fault)] : []);
  native.close();
});

// The adapter keeps one pending login, and a second call replaces it; the first promise then stays
// unsettled.
test('of two who log in at once the second hears the answer', async () => {
  const first = vi.fn();
  void sdk.login().then(first);
  const second = sdk.login();
  const login = { platformAccountID: '1234', platformToken: 'hush', channelID: 1, appID: 1, sdkplatform: 1 as const };
  sdk.loginSuccess(login);
  expect(await second).toBe(login);
  expect([first.mock.calls.length, sdk.getLoginDataDic()]).toEqual([0, login]);
  // The success cleared the pending login, so this call gets a promise of its own, which the
  // failure rejects with the SDK's error as it came.
  const third = sdk.login();
  sdk.loginFail('cancelled');
  await expect(third).rejects.toBe('cancelled');
  mtrace.takeFaults();
});

test('what a browser refused to copy is not called copied', async () => {
  const toast = vi.spyOn(mpopupUtil, 'toast').mockReturnValue();
  const writeText = vi.fn(() => Promise.resolve());
  vi.stubGlobal('navigator', { userAgent: 'node', clipboard: { writeText } });
  sdk.copyText('77', true, '{0} 好了');
  // The browser's clipboard answers through a promise, so the toast comes after `copyText` has
  // returned.
  await soon(() => expect(toast).toHaveBeenCalledWith('77 好了'));
  writeText.mockRejectedValue(new Error('refused'));
  const answer = await new Promise(resolve => sdk.copyTBL('78', resolve));
  expect(answer).toBe(false);
});

// Without a native bridge, addresses open if their protocol is http or https. An empty one brings
// up the notice that the page isn't available; a refused protocol is logged as a fault and shows
// no notice.
test.each([
  { url: 'https://a.test/x', opens: true },
  { url: 'javascript:alert(1)', opens: false },
  { url: '', opens: false },
])('$url opens: $opens', ({ url, opens }) => {
  const open = vi.fn();
  vi.stubGlobal('open', open);
  // Addresses are resolved against the page's own, so the check needs a location to read.
  vi.stubGlobal('location', { href: 'https://game.test/' });
  const toast = vi.spyOn(mpopupUtil, 'toastNotOpen').mockImplementation(() => {});
  sdk.openUrl(url);
  expect(toast).toHaveBeenCalledTimes(url ? 0 : 1);
  expect(open.mock.calls.length).toBe(opens ? 1 : 0);
  mtrace.takeFaults();
});
