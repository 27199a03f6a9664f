/*
 * Plays a game on slow or failing files and slow answers, and checks when the waiting sign shows
 * and what the player can do meanwhile. Late files are made by replacing engine.assets.read, late
 * answers by the server's trouble setting. The rank screen serves as the one whose files are held,
 * and they must be forgotten first, or an earlier test's copy would do.
 */
import { expect, test } from 'vitest';
import { engine } from '#src/engine';
import { mmodule } from '#src/framework';
import { ModuleName } from '#src/game/config/ModuleName';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { UiPackage } from '#src/uikit';
import { PlayedGame } from '#test/playedGame';

const FILES = /Rank\//;

/** Games of one worker share what has been loaded. */
function forgetFiles(): void {
  UiPackage.remove('Rank');
  engine.assets.removeBundle('Rank');
}

/** Until the returned function is called, the files don't come. */
function holdFiles(): () => void {
  forgetFiles();
  const { read } = engine.assets;
  let arrive = () => {};
  const late = new Promise<void>(resolve => (arrive = resolve));
  engine.assets.read = async (url, fresh) => {
    if (FILES.test(url)) await late;
    return read(url, fresh);
  };
  // Puts the reader back first, then lets the held reads go on. Those still use the reader kept
  // above.
  return () => {
    engine.assets.read = read;
    arrive();
  };
}

test('from a screen whose files are late the player may go back, and it opens the next time', async () => {
  const game = await PlayedGame.as('veteran');
  const arrive = holdFiles();
  mmodule.showGuiModule(ModuleName.RankMainModule);
  // 0.3 seconds lie within the logic's patience of 0.5, the further second goes beyond it.
  await game.run(0.3);
  expect(game.isWaiting).toBe(false);
  await game.run(1);
  expect(game.isWaiting).toBe(true);
  await game.tap('UnderWayModule.m_btnBack');
  expect([game.isWaiting, game.screens]).toEqual([false, [ModuleName.MainSceneModule]]);
  // Files that come after the player has left must not open the screen behind his back.
  arrive();
  await game.run(1);
  expect(game.screens).toEqual([ModuleName.MainSceneModule]);
  await game.open(ModuleName.RankMainModule);
});

test('the sign lies on no message, and comes back after it', async () => {
  const game = await PlayedGame.as('veteran');
  const arrive = holdFiles();
  mmodule.showGuiModule(ModuleName.RankMainModule);
  await game.run(1);
  // A message sets the loading time back to 0. After it closes, the sign needs more than half a
  // second again, which the following second gives.
  mpopupUtil.alert({ msg: '连接失败，请重试！' });
  await game.run(1);
  const seen = [game.isWaiting];
  mmodule.hideModule(ModuleName.AlertModule);
  await game.run(1);
  expect([...seen, game.isWaiting]).toEqual([false, true]);
  arrive();
  await game.shown(ModuleName.RankMainModule);
});

test('what a film leads on to can not be left while it loads: nothing else would follow', async () => {
  const game = await PlayedGame.as('veteran');
  await game.open(ModuleName.FirstCartoonModule);
  const arrive = holdFiles();
  mmodule.showGuiModule(ModuleName.RankMainModule);
  await game.run(1);
  expect(game.isWaiting).toBe(true);
  // Escape must change nothing here, as the screen below offers no way out. The rank screen still
  // opens once its files arrive.
  engine.input.emit('keydown', 'Escape');
  await game.run(0.5);
  arrive();
  await game.run(1);
  expect(game.screens).toContain(ModuleName.RankMainModule);
});

test('a screen whose files do not come says so, and may be tried again', async () => {
  const game = await PlayedGame.as('veteran');
  forgetFiles();
  const { read } = engine.assets;
  engine.assets.read = (url, fresh) => (FILES.test(url) ? Promise.reject(new Error('gone')) : read(url, fresh));
  mmodule.showGuiModule(ModuleName.RankMainModule);
  await game.shown(ModuleName.AlertModule);
  expect(game.takeFaults().join()).toContain('RankMainModule open failed');
  // The reader has to work again before the tap, since trying again reads the files anew.
  engine.assets.read = read;
  await game.tap('重试');
  await game.shown(ModuleName.RankMainModule);
});

const SHIP = { mapId: 2, mazeId: 202 };

test.each([
  ['the towers', null, 'MainSceneModule.m_bg.m_layer3.m_btnSwordTomb', 'TowerMainModule'],
  ['the tasks', null, 'MainSceneModule.m_btnTask', 'TaskMainModule'],
  ['a mail', 'MailModule', 'MailModule.m_listItem.0', 'MailDetailModule'],
  ["a tower's stage rewards", 'TowerUIModule', 'TowerUIModule.m_nextInfo', 'TowerPeriodRewModule'],
  ['earlier podiums', 'PeakMainModule', 'PeakMainModule.m_historyRankBtn', 'PeakHistoryRankModule'],
  ["a night's cheers", 'PeakGroupModule', 'PeakGroupModule.m_cheerInfoBtn', 'PeakCheerStatisticsModule'],
  ['a maze', 'WorldMazeEnterTipModule', 'WorldMazeEnterTipModule.m_btnEnter', 'WorldMazeMainModule'],
])(
  'on a slow line a tap on %s shows that it is under way, unless the player goes on',
  async (_, from, path, screen) => {
    const game = await PlayedGame.as('veteran');
    // The same ids go to whichever screen is opened first. Without one the test starts from the
    // main scene.
    const start = async () => void (from && (await game.open(from, { towerId: 100801, ...SHIP })));
    await start();
    await game.run(1);
    // At the first check the answer is still out. The 2.5 seconds run after it cover the whole
    // delay.
    game.server.trouble.late = 2.5;
    await game.tap(path, 1);
    expect([game.isWaiting, game.screens.includes(screen)]).toEqual([true, false]);
    await game.run(2.5);
    expect([game.isWaiting, game.screens.includes(screen)]).toEqual([false, true]);
    mmodule.hideModule(screen);
    await start();
    // Three seconds outlast the delay of 2.5, so that what the reopening asked for is not mistaken
    // for the second tap.
    await game.run(3);

    await game.tap(path, 0.2);
    // The player opens another screen before the sign is due, and it must then stay away.
    mmodule.showGuiModule(ModuleName.BagMainModule);
    await game.run(1);
    expect(game.isWaiting).toBe(false);
  },
);
