/*
 * Sends the requests for login, registration, server list and versions. A login reply is reduced
 * to known fields and handed to `LoginLogic`. The server list and client version requests take
 * account and token from the user's login info, so that must be filled before them. Two variables
 * of the module remember the newest login and the last registration, to drop late replies and hold
 * back a doubled registration.
 */
import { mlang, mtrace } from '#src/framework';
import { Http, type HttpReply, HttpReqType } from '#src/framework/network/Http';
import { device } from '#src/framework/network/httpPlatform';
import { mglobal } from '#src/game/config/GlobalData';
import type { PlatformLogin } from '#src/game/platform/PlatformTypes';
import type { LoginInfo } from '#src/game/player/LoginInfo';
import { muser } from '#src/game/player/UserData';
import { mpopupUtil } from '#src/game/shell/PopupUtil';
import { mthinkUtil } from '#src/game/shell/analytics/ThinkUtil';
import { LoginLogic } from './LoginLogic';
import type { ServerListReply } from './ServerList';
import { mwebApiConst } from './WebApiConst';

const { HTTP_API } = mwebApiConst;
const TEXTS = ['jsonVerion', 'verion', 'appVer'] as const;
const ADDRESSES = ['jsonAddr', 'resAddr', 'appUrl'] as const;

const isAddress = (value: unknown): value is string => typeof value === 'string' && /^https?:\/\//.test(value);
/**
 * A function, so that account and token are read at the time of each request and not once at load.
 */
const credentials = () => ({ username: muser.myData.loginInfo.account, token: muser.myData.loginInfo.token });

/** Picks the well-typed fields of a login reply; returns nothing without a token. */
function readLogin(data: Record<string, unknown> | undefined): LoginInfo | null {
  if (!data || typeof data.token !== 'string' || !data.token) return null;
  // A missing or non-numeric `pay` becomes 0, while '2' becomes 2.
  const info: LoginInfo = { token: data.token, pay: Number(data.pay) || 0 };
  // A field of the wrong type is left out without failing the login; only the token is required.
  for (const key of TEXTS) if (typeof data[key] === 'string') info[key] = data[key];
  for (const key of ADDRESSES) if (isAddress(data[key])) info[key] = data[key];
  return info;
}

/** A new login cancels the previous one, whose late replies are ignored. */
let latest: PlatformLogin | null = null;

function login(info: PlatformLogin, onOk?: () => void, onFail?: () => void): void {
  // Replies are matched by object identity, not by account, so each attempt needs an object of its
  // own.
  latest = info;
  const { platformAccountID: username, platformToken: password, channelID, appID, sdkplatform, extraParam } = info;
  // An app id that is not a number goes out as 0, and an empty `extraParam` is left out
  // altogether.
  const fields = {
    username,
    password,
    channelId: channelID,
    platform: device.os(),
    appId: Number(appID) || 0,
    sdkplatform,
    ...(extraParam && { extraParam }),
    version: mglobal.version,
  };
  // Shared by a refusal, a timeout and a reply without a token, so all of them respect a newer
  // login.
  const failed = (said: string) => {
    if (info !== latest) return;
    mtrace.log(said);
    mpopupUtil.toast(said); // a wrong password must not look like a dead button
    onFail?.();
  };
  mthinkUtil.identify(username);
  mthinkUtil.gameLogin();
  Http.callApi<Record<string, unknown>>(
    mglobal.web,
    HTTP_API.LOGIN,
    fields,
    ({ data }) => {
      if (info !== latest) return;
      const known = readLogin(data);
      if (!known) return failed('请求失败');
      // `readLogin` doesn't return the account or password, so they are added from the request.
      // This runs before `onOk`, which can then rely on the login having been handed over.
      LoginLogic.instance.onLoginApiSucc({ ...known, account: username, password });
      onOk?.();
    },
    HttpReqType.POST,
    ({ msg }) => failed(msg || '请求失败'),
    () => failed('请求超时'),
  );
}

let registration: AbortController | null = null;

/** One at a time: a second one would only be told that the name is taken. */
function register(account: string, password: string, onOk?: () => void): void {
  // The controller stays here after its request has ended, so `isOpen` decides; a finished
  // registration doesn't block the next.
  if (registration && Http.isOpen(registration)) return;
  registration = Http.callApi(mglobal.web, HTTP_API.REGISTER, { username: account, password }, () => {
    Object.assign(muser.myData.loginInfo, { account, password });
    mpopupUtil.toast(mlang.text('LOGIN').REG_SUCC);
    onOk?.();
  });
}

function getServerList(onOk?: () => void): void {
  mthinkUtil.getServerList();
  Http.callApi<ServerListReply>(mglobal.web, HTTP_API.GET_SERVER_LIST, credentials(), ({ data }) => {
    // A reply without data still reaches the logic, as an empty object, and `onOk` follows.
    LoginLogic.instance.setServerList(data ?? {});
    onOk?.();
  });
}

function getClientNewVer(onOk: (reply: HttpReply<Partial<LoginInfo>>) => void): void {
  Http.callApi(
    mglobal.web,
    HTTP_API.CLIENT_VERSION,
    { ...credentials(), platform: device.os(), version: mglobal.version },
    onOk,
  );
}

/** From the address that the login named. A lost line is an error too. */
function getVersion<Data>(
  channelId: string,
  onOk: (reply: HttpReply<Data>) => void,
  onFail: ((reply: HttpReply<Data>) => void) | null,
  onError: (() => void) | null,
  address: string,
): void {
  // `onError` fills the last two places, so both kinds of broken request end in the same callback.
  Http.get<Data>(address, null, { channelId }, onOk, onFail, onError, onError);
}

/** The requests to the account service. */
export const mloginApi = { login, register, getServerList, getClientNewVer, getVersion };
