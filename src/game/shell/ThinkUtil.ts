/*
 * Forwards game events and player properties to a static class in the host application, and logs
 * each one whether or not it is sent. The named methods end in `track`, for events with JSON
 * properties, or in `setMethod`, for a single string value. Both pass through `callNative` only
 * while `enabled` is set, so `setEnable` has to come first for anything to leave the game.
 */
import { mapp, mfGlobal, mtrace } from '../../framework';
import { mglobal } from '../boot/GlobalData';
import { muser } from '../player/UserData';
import { LoginLogic } from '../session/LoginLogic';

let enabled = false;
let lastError = '';

const className = (): string => (mapp.bridge?.os === 'android' ? 'com/utils/ThinkUtil' : 'ThinkUtil');

/** Calls the analytics service of the host application. */
function callNative(method: string, iosMethod: string, ...args: string[]): void {
  // Android takes the bare method name, iOS a selector with one colon for each argument: `track`
  // with two arguments becomes `track:jsonStr:`.
  mapp.callStaticMethod(className(), mapp.bridge?.os === 'android' ? method : iosMethod, undefined, ...args);
}

function track(event: string, props: Record<string, unknown> = {}): void {
  mtrace.log('think track===>', event, props);
  if (enabled) callNative('track', 'track:jsonStr:', event, JSON.stringify(props));
}

function setMethod(method: string, value: string): void {
  mtrace.log('think', method);
  // With `login`, Android gets `login` and iOS `login:`, so this suits only methods that take
  // exactly one argument.
  if (enabled) callNative(method, `${method}:`, value);
}

const where = () => ({ channel_id: mglobal.sdkChannelId, server_id: LoginLogic.instance.selServer.id });
const account = () => ({ open_id: muser.myData.loginInfo.account, account_id: muser.myData.loginInfo.account });

/** Tells the analytics service what players do. Without it, and before it is switched on, all is only logged. */
export const mthinkUtil = {
  /** Only phones have the service. */
  setEnable(on: boolean): void {
    // Without a bridge this stays false even if `on` is true.
    enabled = on && (mapp.bridge?.os === 'android' || mapp.bridge?.os === 'ios');
    // Set before the early return, so uncaught errors are logged even where the service is off.
    mfGlobal.setOnError(message => this.gameError(message));
    if (!enabled) return;
    // `init` below is given this callback only by name, so it must be global before that call.
    Object.assign(globalThis, {
      onThinkInit() {
        callNative('enableAutoTrack', 'enableAutoTrack');
        track('game_start');
      },
    });
    const { thinkAppId = '', thinkUrl = '' } = mglobal.cfg;
    callNative('init', 'init:serverUrl:sCb:', thinkAppId, thinkUrl, 'onThinkInit');
  },

  identify(_accountId: string): void {}, // only mini-games
  setId: (userId: string): void => setMethod('login', userId),
  pullSdk: (): void => track('game_pullsdk'),
  sdkLoginDone: (): void => track('sdk_login_done'),
  gameLogin: (): void => track('game_login'),
  getServerList: (): void => track('get_server_list'),
  enterGame: (): void => track('enter_game'),

  roleNew: (): void => track('role_new', { new_time: Date.now(), role_name: muser.myData.attrInfo.playerName }),
  networkError(): void {
    this.setSuperProperties();
    track('network_error');
  },
  setName(): void {
    track('set_name', { role_name: muser.myData.attrInfo.playerName });
    this.setSuperProperties();
    this.setUser();
  },

  setSuperProperties(): void {
    const { attrInfo } = muser.myData;
    // A network error can come before the player's attributes exist; the event is then still
    // tracked, without new properties.
    if (!attrInfo) return;
    const { fight, playerId, level, playerName } = attrInfo;
    const own = { fight_power: fight, role_id: playerId, role_level: level, role_name: playerName };
    setMethod('setSuperProperties', JSON.stringify({ ...where(), ...own, open_id: muser.myData.loginInfo.account, version: mglobal.version }));
  },
  setUser(): void {
    const { power, playerId, level, playerName } = muser.myData.attrInfo;
    const own = { role_name: playerName, fight_power: power, role_id: playerId, role_level: level };
    setMethod('userSet', JSON.stringify({ ...where(), ...own, ...account() }));
  },
  setUserOnce: (): void => setMethod('userSetOnce', JSON.stringify({ register_time: Date.now(), role_id: muser.myData.attrInfo.playerId, ...account() })),

  setSdkStart: (): void => track('sdk_start'),
  startLoading: (): void => track('start_loading'),

  /** An error that nothing caught; the same one again says nothing new. */
  gameError(msg: string): void {
    // Only the latest message is compared: A, A, B, A reports A, B and A again.
    if (msg === lastError) return mtrace.warn('重复 errorMsg!!!!');
    lastError = msg;
    mtrace.error(msg);
    if (enabled) track('game_error', { msg });
  },
};
