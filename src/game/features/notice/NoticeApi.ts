/*
 * Fetches the announcements with the account and token of the current login and stores them in
 * NoticeLogic.
 */
import { Http } from '#src/framework/network/Http';
import { mglobal } from '#src/game/config/GlobalData';
import { muser } from '#src/game/player/UserData';
import { mwebApiConst } from '#src/game/features/login/WebApiConst';
import { type Notice, NoticeLogic } from './NoticeLogic';

export const mnoticeApi = {
  getNotice(done: (list: Notice[]) => void): void {
    const { account: username, token } = muser.myData.loginInfo;
    Http.callApi<{ notices?: Notice[] }>(mglobal.web, mwebApiConst.HTTP_API.NOTICE, { username, token }, ({ data }) => {
      // An answer without data or notices counts as an empty list. It is stored before done runs,
      // so the callback can already open the notice window.
      const list = data?.notices ?? [];
      NoticeLogic.instance.setNotice(list);
      done(list);
    });
  },
};
