import { afterEach, expect, test, vi } from 'vitest';
import { mtrace } from '#src/framework';
import { mglobal } from '#src/game/config/GlobalData';
import { CommonCfg } from '#src/game/config/CommonCfg';
import { Platform } from '#src/game/platform/Platform';
import { ReportType } from '#src/game/platform/PlatformConst';
import { muser } from '#src/game/player/UserData';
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

test("login, reports, payment and restart go through the publisher's SDK", async () => {
  const said = vi.spyOn(console, 'log');
  host = new NativeStandIn('ios');
  // Since isInited is false, the adapter has to call init itself.
  host.answers = { isInited: false, getChannelId: 8, getAppVersion: '1.0.0' };
  host.put('/app/project.manifest', '{"version":"1.0.0","assets":{}}');
  const settings = { appID: '77', channelID: 8, appKey: 'abcdef', urlDomain: 'https://sdk.test/' };
  host.put('/app/platformCfg.json', JSON.stringify({ vestName: 'vrel', orbel: settings }));
  game = await PlayedGame.start();
  expect(host.said('init:')).toEqual([
    {
      ...settings,
      dnsDomain: 'sdk.test',
      reYunKey: '',
      reYunEnabled: false,
      reYunLogEnabled: false,
      TYRZSDKAPPID: '',
      TYRZSDKAPPKEY: '',
    },
  ]);
  expect(host.said('login:sCb:')).toEqual(['window.onLoginResp', 'window.onSwitchLoginOut']);

  // Any ret but 0 is a failure. The fault must be reported, yet without the token the reply
  // carries.
  host.tell('window.onLoginResp', { ret: 3, token: 'opens-the-account' });
  const faults = mtrace.takeFaults().join();
  expect(faults).toContain('登录失败回调:');
  expect(faults).not.toContain('opens-the-account');
  await game.run(1);
  game.world.tap('LoginMainModule.m_bottom.m_btnLogin');
  await game.local.login('1234');
  // The ids come as numbers here and have to be strings afterwards, while the channel, which
  // getChannelId answers, stays the number 8 in the login data.
  host.tell('window.onLoginResp', { ret: 0, userID: 1234, token: '1', appId: 77 });
  expect(Platform.getLoginDataDic()).toMatchObject({
    platformAccountID: '1234',
    channelID: 8,
    appID: '77',
    sdkplatform: 2,
  });
  expect([mglobal.sdkChannelId, mglobal.sdkAppId, mglobal.sdkUserId]).toEqual(['8', '77', '1234']);

  await pressEnter(game);
  const { playerId, playerName } = muser.myData.attrInfo;
  const role = {
    userID: 1234,
    roleID: playerId,
    roleName: playerName,
    roleLevel: '1',
    serverID: '1',
    serverName: '半山客栈',
  };
  expect(host.said('uploadGameRoleInfo:')).toEqual([
    { ...role, opType: 2 },
    { ...role, opType: 3 },
  ]);
  Platform.platformReport(ReportType.LevelUp, {
    userID: '1',
    roleId: '2',
    roleLevel: '7',
    roleName: '',
    serverId: '1',
    serverName: '',
  });
  // LevelUp is 4 among our report types but 5 for the SDK.
  expect(host.said('uploadGameRoleInfo:').at(-1)).toMatchObject({ opType: 5, roleLevel: '7' });

  const order = {
    actId: 0,
    uniqueID: 1,
    rechargeId: 106,
    orderId: 'o1',
    extension: '{"gameCallbackUrl":"https://back.test","extension":"x"}',
  };
  const product = CommonCfg.getAccRechargeCfg(106)!;
  Platform.pay(order, product);
  const request = {
    money: 6,
    cpOrderID: 'o1',
    gameCallbackUrl: 'https://back.test',
    extension: 'x',
    productID: 'sample.ingot.6',
    roleID: playerId,
    serverID: '1',
  };
  expect(host.said('pay:sCb:')).toMatchObject([request, 'window.onPayResp']);
  // The count stays at two, the request and the callback name of the first payment, because pay
  // returns before it calls the SDK when the extension can't be parsed.
  Platform.pay({ ...order, extension: '' }, product);
  expect(host.said('pay:sCb:')).toHaveLength(2);
  expect(mtrace.takeFaults().join()).toContain('an order that can not be paid');

  host.tell('window.onSwitchLoginOut');
  expect(host.did).toContain('restart');
  await game.shown('LoginMainModule');
  // Covers the console output of the whole run, so a log line added anywhere on this path that
  // shows the key fails here.
  expect(JSON.stringify(said.mock.calls)).not.toContain(settings.appKey);
});
