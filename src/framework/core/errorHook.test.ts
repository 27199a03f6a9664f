/*
 * Drives exceptions from several sources into the error hook and checks the text that it receives.
 * Each test opens a shell world and then calls `startRun`, which installs the handlers for the
 * platform found at that moment and sets `heard` as the hook. The page and native tests replace
 * the platform's side with stubs and call the captured listeners directly.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { fClass, FDispatcher, JTimer, LocalStorage, mapp, mfGlobal, mmodule, mtrace } from '#src/framework';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UiTween } from '#src/uikit';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
const heard = vi.fn();

function startRun(): void {
  LocalStorage.emptyExistName();
  mfGlobal.initFramework();
  mfGlobal.setOnError(heard);
}

beforeEach(async () => void (world = await openShell()));
// The hook and the bridge are module state that would outlast the test, so both are taken back
// before the world closes.
afterEach(() => {
  mfGlobal.setOnError(null);
  mapp.bridge = null;
  heard.mockReset();
  vi.unstubAllGlobals();
  mtrace.takeFaults();
  world.close();
});

@fClass('ErrorSource')
class Source extends FDispatcher {}

function fail(): never {
  throw new Error('torn');
}

test.each<[string, () => unknown]>([
  ['a timer', () => JTimer.scheduleOnce(new Source(), fail)],
  ['a tween', () => UiTween.to(0, 1, 0.1).onComplete(fail)],
  [
    'an event handler',
    () => {
      // The source is its own target, which works because `fClass` gives it the name that
      // `addEvent` demands of a target.
      const source = new Source();
      source.addEvent(source, 'RING', fail);
      source.dispatchEventWith('RING');
    },
  ],
  [
    'a hook of a screen',
    async () => {
      mpopupUtil.toast('甲');
      await world.run(0.5);
      mmodule.getManager().getModule('ToastModule')!.binder!.beforeHide = fail;
      mmodule.hideModule('ToastModule');
    },
  ],
])('an exception in %s reaches the error hook with its stack', async (_, cause) => {
  startRun();
  await cause();
  await world.run(0.5);
  // A caught exception has no file or position, hence the empty source and the zeros. The `s` flag
  // lets the pattern cross the lines of the stack to find `fail`.
  expect(heard.mock.calls).toEqual([
    [expect.stringMatching(/^torn\|source:\|lineNo:0\|colNo:0\|error:Error: torn\n.*fail/s)],
  ]);
});

test('a page reports only the first error of a run', () => {
  const listeners: Record<string, (event: object) => void> = {};
  // The stub must be in place before `startRun`, because installing is what registers the
  // listeners captured here.
  vi.stubGlobal('addEventListener', (type: string, listener: () => void) => (listeners[type] = listener));
  startRun();
  for (const message of ['torn', 'worse']) listeners.error!({ message, filename: 'a.js', lineno: 3, colno: 4 });
  expect(heard.mock.calls).toEqual([['torn|source:a.js|lineNo:3|colNo:4|error:']]);
});

test('a native host reports only the first error of each run', () => {
  let tell: (location: string, message: string, stack: string) => void;
  // With a bridge set, installing passes the callback to the host and adds no page listeners.
  mapp.bridge = { os: 'android', callStatic: vi.fn(), setErrorCallback: callback => (tell = callback) };
  for (const run of ['first', 'second']) {
    // Each start clears the mark of a reported error, so 'second' gets through while both 'worse'
    // are dropped.
    startRun();
    for (const message of [run, 'worse']) tell!('a.js:3', message, 'at a');
  }
  expect(heard.mock.calls.flat()).toEqual(['first|source:a.js:3|error:at a', 'second|source:a.js:3|error:at a']);
});
