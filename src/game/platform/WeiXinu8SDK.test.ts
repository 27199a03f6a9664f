import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { mmodule, mtrace } from '#src/framework';
import { CommonCfg } from '#src/game/config/CommonCfg';
import type { ShareInfo } from '#src/game/platform/host/MiniGameHost';
import { Platform } from '#src/game/platform/Platform';
import { FuncIsOpenConst, ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { soon } from '#test/soon';
import { MiniGameStandIn } from '#test/standIns/MiniGameStandIn';
import { PlayedGame } from '#test/playedGame';
import { pressEnter } from '#test/pressEnter';

let game: PlayedGame;
let host: MiniGameStandIn;
// Only the host is prepared here; each test starts the game itself, so it can change the host's
// answers first.
beforeEach(async () => {
  host = new MiniGameStandIn();
  host.answers.login = { data: { userID: 1234, token: '1', isNew: 1 } };
});
afterEach(() => {
  game.close();
  host.close();
  vi.restoreAllMocks();
});

test('login, reports, payment, sharing and restart go through the mini-game host', async () => {
  host.hasUpdate = true;
  // The first login is refused, which must show up as a logged fault and not stop the game.
  host.answers.login = new Error('no code');
  game = await PlayedGame.start();
  expect(host.said('setKeepScreenOn')).toEqual([{ keepScreenOn: true }]);
  expect(host.said('create')).toEqual([host.settings]);
  const open = (id: keyof typeof FuncIsOpenConst) => Platform.checkFuncIsOpen(FuncIsOpenConst[id]);
  expect([open('PROTOCOL'), open('H5_LOGIN'), open('SUBPACKAGE_SCRIPT')]).toEqual([false, false, true]);
  await game.run(1);
  expect(mtrace.takeFaults().join()).toContain('登录失败回调:');

  await game.local.login('1234');
  host.answers.login = { data: { userID: 1234, token: '1', isNew: 1 } };
  game.world.tap('LoginMainModule.m_bottom.m_btnLogin');
  await pressEnter(game);
  expect(Platform.getLoginDataDic()).toMatchObject({
    platformAccountID: '1234',
    channelID: 5,
    appID: '77',
    sdkplatform: 1,
  });
  // The host answers the update check only now. checkNewVision holds the login until then, so the
  // login module closes after this step.
  host.updateChecked();
  await game.run(1);
  expect(mmodule.isModuleOpened('LoginEnterModule')).toBe(false);
  const { playerId, playerName } = muser.myData.attrInfo;
  const role = {
    userID: 1234,
    roleID: playerId,
    roleName: playerName,
    roleLevel: '1',
    serverID: '1',
    serverName: '半山客栈',
  };
  // Creating the player and entering the game are reported as types 1 and 3, in this order.
  expect(host.said('report')).toEqual([
    { ...role, eventType: 1 },
    { ...role, eventType: 3 },
  ]);
  const player = { userID: '1', roleId: '2', roleLevel: '7', roleName: '', serverId: '1', serverName: '' };
  // LevelUp has no event number and sends nothing, so the payment is the only entry after the
  // first two.
  Platform.platformReport(ReportType.LevelUp, player);
  Platform.platformReport(ReportType.PayMoney, player, { rechargeId: 106, orderID: 'o1', payAmount: 600 });
  expect(host.said('report').slice(2)).toMatchObject([{ eventType: 2, payAmount: '600', orderID: 'o1' }]);

  const tracked = vi.spyOn(mthinkUtil, 'pay').mockReturnValue();
  const pay = () =>
    Platform.pay(
      { actId: 0, uniqueID: 1, rechargeId: 106, orderId: 'o1', extension: 'x' },
      CommonCfg.getAccRechargeCfg(106)!,
    );
  pay();
  // A price of 6 yuan becomes 600 hundredths and, at ten to a yuan, 60 of the game's currency. The
  // userID is a number again because it is read back from the stored account.
  expect(host.said('requestPayment')).toEqual([
    {
      orderID: 'o1',
      channelID: 5,
      userID: 1234,
      zoneid: '1',
      amt: 60,
      money: 600,
      ratio: 10,
      cusShare: { sendMessageTitle: 'Ostrivale充值', sendMessageImg: 'https://pay.test/' },
      extension: 'x',
    },
  ]);
  // Lets the first payment settle before the host's answer is changed to a refusal.
  await game.run(0.1);
  host.answers.requestPayment = new Error('cancelled');
  pay();
  await game.run(0.1);
  // Both attempts report state 0 at their start; only the paid one adds state 1.
  expect(tracked.mock.calls.map(([state, , , , price]) => [state, price])).toEqual([
    [0, 600],
    [1, 600],
    [0, 600],
  ]);

  // The player went on with the old version, until the new one was there and he agreed.
  const goOn = vi.fn();
  Platform.checkNewVision(goOn); // as another login does
  // The host's answer is already known, so the callback runs at once and not a second time.
  expect(goOn).toHaveBeenCalledExactlyOnceWith(true);
  host.updateReady();
  const [modal, ...more] = host.said('showModal') as { success(result: { confirm: boolean }): void }[];
  // Two checks must still give one dialog, because the listeners are registered once per host.
  expect(more).toEqual([]);
  // A version that is ready is not applied until the player confirms.
  expect(host.said('applyUpdate')).toEqual([]);
  modal!.success({ confirm: true });
  expect(host.said('applyUpdate')).toHaveLength(1);
});

test('each timeline gets a title of its own, friends always the same; what was not copied is not called copied', async () => {
  game = await PlayedGame.start();
  const random = vi.spyOn(Math, 'random');
  // The timeline receives a function, which picks a title whenever it is called.
  const [share] = host.said('onShareTimeline') as (() => ShareInfo)[];
  const titles = [0, 0.99].map(chance => (random.mockReturnValue(chance), share!().title));
  expect(titles).toEqual(['九宫奇幻 解围合州', '西方巍巍 大哉昆仑']);
  // Friends receive a finished object. Its title was drawn at the start, before Math.random was
  // replaced, so it is left out of the comparison.
  expect(host.said('onShareAppMessage')).toMatchObject([
    { imageUrl: 'https://share.test/', imageUrlId: 'share', query: '' },
  ]);

  const toast = vi.spyOn(mpopupUtil, 'toast').mockReturnValue();
  Platform.copyText('77', true, '{0}');
  await soon(() => expect(toast).toHaveBeenCalledWith('77'));
  host.answers.setClipboardData = new Error('refused');
  // A refusal by the host must reach the caller as false.
  expect(await new Promise(resolve => Platform.copyTBL('78', resolve))).toBe(false);
});
