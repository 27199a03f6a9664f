/*
 * Fetches the notices for the account that is logged in, stores them in `NoticeLogic` and then
 * hands the same list to the caller; a reply without notices counts as an empty list.
 */
import { Http } from '../../framework/network/Http';
import { mglobal } from '../boot/GlobalData';
import { muser } from '../player/UserData';
import { mwebApiConst } from '../session/WebApiConst';
import { type Notice, NoticeLogic } from './NoticeLogic';

export const mnoticeApi = {
  getNotice(done: (list: Notice[]) => void): void {
    const { account: username, token } = muser.myData.loginInfo;
    Http.callApi<{ notices?: Notice[] }>(mglobal.web, mwebApiConst.HTTP_API.NOTICE, { username, token }, ({ data }) => {
      const list = data?.notices ?? [];
      NoticeLogic.instance.setNotice(list);
      done(list);
    });
  },
};
