import { NoticeLogic } from '#src/game/features/notice/NoticeLogic';
import { muser } from '#src/game/player/UserData';
import { LoginLogic } from '#src/game/features/login/LoginLogic';
import type { GalleryEntry } from './GalleryEntry';
import { openScreen } from './openScreen';

const at = { status: 1, recommend: 1, ip_extranet: 'localhost', port: 80, protocol: 'ws' };

function knowServers(): void {
  const names = ['半山客栈', '柳汀渡口', '候船棚', '旧书院', '听雨楼', '一碗粥铺', '长亭外', '灯笼巷', '棋盘岭'];
  LoginLogic.instance.setServerList({
    zones: [
      { id: 1, name: '半山镇' },
      { id: 2, name: '柳汀渡' },
    ],
    servers: names.map((name, i) => ({
      ...at,
      id: i + 1,
      name,
      zone_id: 1,
      recommend: i < 2 ? 1 : 0,
      status: i === 2 ? 2 : 1,
    })),
    selfSvr: names.slice(0, 7).map((_, i) => ({ server_id: i + 1 })),
    nSvr: 1,
    newSvr: [2],
  });
  NoticeLogic.instance.setHasAutoTipNotice(true);
}

export const entries: GalleryEntry[] = [
  {
    screen: 'LoginMainModule',
    open() {
      muser.myData.loginInfo.account = 'qingfeng_07';
      return openScreen('LoginMainModule');
    },
  },
  {
    screen: 'LoginEnterModule',
    open() {
      knowServers();
      return openScreen('LoginEnterModule');
    },
  },
  {
    screen: 'ChooseServerModule',
    async open() {
      knowServers();
      await openScreen('LoginEnterModule');
      await openScreen('ChooseServerModule');
    },
  },
  {
    screen: 'NoticeMainModule',
    open() {
      const content = '屋顶漏雨的地方，都放好盆了。\n楼上请走慢些。';
      NoticeLogic.instance.setNotice([
        { title: '客栈告示', content },
        { title: '寻伞', content },
        { title: '招跑堂', content },
      ]);
      return openScreen('NoticeMainModule');
    },
  },
  {
    screen: 'ReconnectTipModule',
    async open() {
      await openScreen('LoginMainModule');
      await openScreen('ReconnectTipModule');
    },
  },
];
