/*
 * Runs the shared screen helpers of muiUtil in a shell world that is opened before each test and
 * closed after it. The tests call a helper, let the world's time pass with run, and then ask the
 * module manager which screens are up or read the texts and sizes of the built components.
 * Callbacks are spies, so that the number of calls can be checked along with what is visible.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type FViewModule, mevent, mmodule, mmoduleEvent, mtrace } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { LoginCfg } from '#src/game/features/login/LoginCfg';
import { muiUtil } from '#src/game/shell/UIUtil';
import type { LoadingMainGui } from '#src/gen/gui/Loading';
import type { TipsMaskGui } from '#src/gen/gui/Common';
import { UiComponent } from '#src/uikit';
import { openShell } from '#test/shellWorld';
import type { World } from '#test/world';

let world: World;
beforeEach(async () => void (world = await openShell()));
afterEach(() => world.close());

const isUp = (name: string) => mmodule.isModuleShow(name);

test('screens open one above the other, each once the one before has shown', async () => {
  const done = vi.fn();
  muiUtil.showMultModuleByNames([], done);
  // An empty list reports done at once. This call stays in the spy's count, which is why the end
  // of the test expects 2.
  expect(done).toHaveBeenCalledOnce();
  const names = ['TravelHangUpRwTip', 'AuctionActLimitTip', 'PeakActLimitTip'];
  muiUtil.showMultModuleByNames(names, done);
  // The second screen is requested in the first one's showCallback, so it cannot be up right after
  // the call.
  expect(mmodule.isShowByModule(names[1]!)).toBe(false);
  await world.run(1);
  expect([...names.map(isUp), done.mock.calls.length]).toEqual([true, true, true, 2]);
});

// The last column is how often the spy is called in total. It is passed both as the screen's
// showCallback and as endCallBack, yet one call is expected over a real screen and over none, and
// 0 where the screen cannot be shown.
test.each([
  ['a screen', 'AuctionActLimitTip', 1],
  ['nothing', undefined, 1],
  ['a screen that does not exist', 'CharacterSetModule', 0],
])('the ink leaves again over %s', async (_, name, told) => {
  const done = vi.fn();
  muiUtil.showTransitionWillModule(name, { showCallback: done }, done);
  await world.run(0.2);
  expect([isUp('TransitionAniModule'), done.mock.calls.length]).toEqual([true, 0]);
  await world.run(2);
  expect([isUp('TransitionAniModule'), done.mock.calls.length]).toEqual([false, told]);
  if (told && name) expect(isUp(name)).toBe(true);
  mtrace.takeFaults();
});

test('the loading screen follows what is told, and its texts have fallbacks', async () => {
  const gui = () => (mmodule.getManager().getModule('LoadingMainModule') as FViewModule<LoadingMainGui>).guiComp;
  const bar = () => [gui().m_progressBar.min, gui().m_progressBar.value, gui().m_progressBar.titleObject!.visible];
  vi.spyOn(LoginCfg, 'getLoadingCfg').mockReturnValueOnce(undefined); // its table has not come yet
  muiUtil.showLoading({});
  await world.run(0.5);
  expect([...bar(), gui().m_lblDesc.text, gui().m_lblTit.text]).toEqual([0, 0, false, '资源加载中...', '']);
  mevent.dispatchFEventWith(mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, {});
  // The mocked lookup was undefined just once, so the next progress event finds the table and
  // fills the title that was empty before.
  expect(gui().m_lblTit.text).not.toBe('');
  // A current value of 0 lies below the minimum of 5 and shows as 5. An empty title stays empty,
  // unlike an absent one, which gets a tip.
  muiUtil.showLoading({ minValue: 5, curValue: 0, maxValue: 50, desc: '检查更新', title: '' });
  expect([...bar(), gui().m_lblDesc.text, gui().m_lblTit.text]).toEqual([5, 5, true, '检查更新', '']);
  mevent.dispatchFEventWith(mmoduleEvent.LOAD_MODULE_ASSET_PROGRESS, {
    completedCount: 3,
    totalCount: 12,
    descText: '3/12',
  });
  expect([gui().m_progressBar.max, gui().m_progressBar.value, gui().m_lblDesc.text]).toEqual([12, 3, '3/12']);
  world.tap(gui().m_btnAge);
  await world.run(0.5);
  world.tap('TipEmptyCloseModule.m_listCtx'); // it lies above the loading screen
});

test.each([
  ['shows', 'AuctionActLimitTip'],
  ['cannot be built', ModuleName.CharacterSetModule],
])('a screen that %s takes its loading screen along', async (_, name) => {
  mmodule.showGuiModule<string>(name, { showLoading: true, msg: '' });
  await world.run(1);
  expect(isUp('LoadingMainModule')).toBe(false);
  mtrace.takeFaults();
});

test('a tips mask covers its component once, and leaves with an empty text', () => {
  const node = new UiComponent();
  node.setSize(400, 200);
  // The second call finds the mask of the first and changes its text, so one child with the second
  // text is left.
  for (const text of ['甲', '乙']) muiUtil.showTxtTipsMask(node, text);
  const masks = node.children as unknown as TipsMaskGui[];
  expect(masks.map(mask => [mask.m_bg.width, mask.m_bg.height, mask.m_compTips.m_lblTips.text])).toEqual([
    [400, 200, '乙'],
  ]);
  muiUtil.showTxtTipsMask(node, '');
  expect(node.numChildren).toBe(0);
  node.dispose();
});
