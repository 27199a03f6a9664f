import { mapp, mfGlobal, mtrace } from '../../framework';
import { mglobal } from '../boot/GlobalData';

let enabled = false;
let lastError = '';

const className = (): string => (mapp.bridge?.os === 'android' ? 'com/utils/ThinkUtil' : 'ThinkUtil');

/** Calls the analytics service of the host application. */
function callNative(method: string, iosMethod: string, ...args: string[]): void {
  mapp.callStaticMethod(className(), mapp.bridge?.os === 'android' ? method : iosMethod, undefined, ...args);
}

function track(event: string, props: Record<string, unknown> = {}): void {
  mtrace.log('think track===>', event, props);
  if (enabled) callNative('track', 'track:jsonStr:', event, JSON.stringify(props));
}

/** Tells the analytics service what players do. Without it, and before it is switched on, all is only logged. */
export const mthinkUtil = {
  /** Only phones have the service. */
  setEnable(on: boolean): void {
    enabled = on && (mapp.bridge?.os === 'android' || mapp.bridge?.os === 'ios');
    mfGlobal.setOnError(message => this.gameError(message));
    if (!enabled) return;
    Object.assign(globalThis, {
      onThinkInit() {
        callNative('enableAutoTrack', 'enableAutoTrack');
        track('game_start');
      },
    });
    const { thinkAppId = '', thinkUrl = '' } = mglobal.cfg;
    callNative('init', 'init:serverUrl:sCb:', thinkAppId, thinkUrl, 'onThinkInit');
  },

  setSdkStart: (): void => track('sdk_start'),
  startLoading: (): void => track('start_loading'),

  /** An error that nothing caught; the same one again says nothing new. */
  gameError(msg: string): void {
    if (msg === lastError) return mtrace.warn('重复 errorMsg!!!!');
    lastError = msg;
    mtrace.error(msg);
    if (enabled) track('game_error', { msg });
  },
};
