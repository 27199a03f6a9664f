import { afterEach, expect, test, vi } from 'vitest';
import { engine } from '#src/engine';
import { mmodule, mtime, mtrace } from '#src/framework';
import { mglobal } from '#src/game/config/GlobalData';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import { NativeStandIn } from '#test/standIns/NativeStandIn';
import { PlayedGame } from '#test/playedGame';
import { pressEnter } from '#test/pressEnter';

let game: PlayedGame;
let host: NativeStandIn;
afterEach(() => {
  game.close();
  host.close();
  vi.restoreAllMocks();
});

test("login, reports, payment, exit and restart go through the shop's SDK", async () => {
  vi.spyOn(LoginLogic.prototype, 'isAgreePermission').mockReturnValue(true);
  host = new NativeStandIn('android');
  // With `isInited` false the adapter goes on to call `init`; with true it would stop after the
  // question.
  host.answers = { isInited: false, isSupportExit: true, getAppVersion: '1.0.0' };
  host.put('/app/project.manifest', '{"version":"1.0.0","assets":{}}');
  host.put('/app/platformCfg.json', '{"vestName":"brask"}');
  game = await PlayedGame.start();
  expect(host.did).toEqual(['screen on true']);
  expect(host.calls.map(([name]) => name)).toEqual(['isInited', 'init', 'getAppVersion', 'login']);

  // A refusal leaves the login screen, whose button tries again.
  const [answer] = host.said('login') as string[];
  // `answer` is the function name that the adapter passed along with `login`. Null in place of a
  // reply makes `onLoginResp` fail the login.
  host.tell(answer!, null);
  expect(mtrace.takeFaults().join()).toContain('登录失败回调:');
  await game.run(1);
  game.world.tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.local.login('1234');
  // The numeric `userID` and `appId` must come out as strings, while `channelId` stays a number in
  // the login record. The extra field `more` survives in `extraParam`, which holds the whole
  // reply.
  const reply = { userID: 1234, token: '1', channelId: 12, appId: 9, more: true };
  host.tell(answer!, reply);
  expect(Platform.getLoginDataDic()).toEqual({
    platformAccountID: '1234',
    platformToken: '1',
    channelID: 12,
    appID: '9',
    sdkplatform: 1,
    extraParam: JSON.stringify(reply),
  });
  expect([mglobal.sdkChannelId, mglobal.sdkAppId, mglobal.sdkUserId]).toEqual(['12', '9', '1234']);

  await pressEnter(game);
  const { playerId, playerName } = muser.myData.attrInfo;
  const role = { roleId: playerId, serverId: 1, serverName: '半山客栈', roleName: playerName };
  expect(host.said('updateUserExtraData')).toMatchObject([
    { dataType: 1 },
    { ...role, dataType: 2 },
    { ...role, dataType: 3, roleLevel: '1' },
  ]);

  // The report carries the current time twice, so the clock is fixed for the comparison below.
  // That compares the JSON as text, so the order of the keys matters too.
  vi.spyOn(mtime, 'getTime').mockReturnValue(55);
  Object.assign(muser.myData.attrInfo, { level: 7, playerName: '' });
  Platform.platformReport(ReportType.LevelUp);
  expect(host.calls.at(-1)![1]).toBe(
    `{"dataType":4,"roleId":"${playerId}","roleLevel":"7","roleCreateTime":55,"serverId":1,"serverName":"半山客栈","roleName":"","roleLevelUpTime":55}`,
  );
  // The paid amount is in hundredths: 650 becomes '6.5' and 600 becomes '6', without trailing
  // zeros.
  for (const [payAmount, price] of [
    [650, '6.5'],
    [600, '6'],
  ] as const) {
    Platform.platformReport(ReportType.PayMoney, undefined, { rechargeId: 106, orderID: 'o', payAmount });
    expect(host.said('reportPay').at(-1)).toEqual({
      type: '元宝600枚',
      name: '元宝600枚',
      payStatus: 'true',
      price,
      id: '106',
      amount: '1',
    });
  }

  // Here the price is the product's own 6 from the recharge table, not an amount in hundredths as
  // in the report above.
  Platform.pay(
    { actId: 0, uniqueID: 1, rechargeId: 106, orderId: 'o1', extension: 'x' },
    CommonCfg.getAccRechargeCfg(106)!,
  );
  expect(host.said('pay')).toMatchObject([
    'window.onPayResp',
    { buyNum: 1, price: 6, orderId: 'o1', extension: 'x', productId: '106', roleId: playerId, serverId: '1', vip: '' },
  ]);

  // The back key first asks whether the SDK has an exit of its own and, since the host says yes,
  // leaves the rest to it.
  const before = host.calls.length;
  engine.input.emit('keydown', 'GoBack');
  expect(host.calls.slice(before)).toEqual([['isSupportExit'], ['exit']]);

  // A logout that starts in the SDK drops the stored login and restarts the game, so the login
  // screen has to open anew.
  host.tell('window.onSwitchLoginOut');
  expect(host.did.at(-1)).toBe('restart');
  expect(mmodule.isModuleOpened('LoginMainModule')).toBe(false);
  await game.shown('LoginMainModule');
  expect(Platform.getLoginDataDic()).toBe(null);
});
