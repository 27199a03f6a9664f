import { afterEach, expect, test, vi } from 'vitest';
import { mapp, mfGlobal, mmodule, mtrace, type NativeBridge } from '#src/framework';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { UiRichText } from '#src/uikit';
import { World } from '#test/world';

const bridge = { os: 'android', callStatic: vi.fn(), terminate: vi.fn() } satisfies NativeBridge;
let world: World;
// The bridge and the local storage belong to globals that outlive a world, so both are reset here
// for the next test.
afterEach(() => {
  mapp.bridge = null;
  mfGlobal.localStorage?.clear(true);
  world.close();
  mtrace.takeFaults();
});

const start = async () => {
  mapp.bridge = bridge;
  world = World.boot();
  await world.booted();
};

test('a phone asks before the first start, and never again once the player has agreed', async () => {
  await start();
  expect(mmodule.isModuleOpened('PermissionModule')).toBe(true);
  const text = world.find('PermissionModule.m_richCtx') as UiRichText;
  expect(text.textHeight).toBeGreaterThan(300);

  world.tap('PermissionModule.m_btnNo');
  await world.run(1);
  world.tap('AlertModule.m_btnYes'); // thinks again
  await world.run(1);
  expect([bridge.terminate.mock.calls.length, LoginLogic.instance.isAgreePermission()]).toEqual([0, false]);
  world.tap('PermissionModule.m_btnNo');
  await world.run(1);
  world.tap('AlertModule.m_btnNo');
  await world.run(1);
  // Refusing twice asks the bridge to terminate once and stores no agreement. The notice is still
  // open beneath, so it can be accepted next.
  expect([bridge.terminate.mock.calls.length, LoginLogic.instance.isAgreePermission()]).toEqual([1, false]);

  world.tap('PermissionModule.m_btnYes');
  await world.run(0.3);
  await world.booted();
  expect(mmodule.isModuleOpened('LoginMainModule')).toBe(true);
  expect(bridge.callStatic.mock.calls.filter(([name]) => name.includes('Think'))).toEqual([]); // the settings don't ask for it
  // The storage is not cleared between the two worlds, so the second start finds the agreement and
  // goes straight to the login.
  world.close();

  await start();
  expect([mmodule.isModuleOpened('LoginMainModule'), mmodule.isModuleOpened('PermissionModule')]).toEqual([
    true,
    false,
  ]);
});

test('the documents open from the notice, which stays', async () => {
  const open = vi.spyOn(muiUtil, 'openPrivacy').mockReturnValue();
  await start();
  const text = world.find('PermissionModule.m_richCtx') as UiRichText;
  text.label.handlers.get('onClickPrivacy')!('');
  expect(open).toHaveBeenCalledOnce();
  expect(mmodule.isModuleOpened('PermissionModule')).toBe(true);
});
