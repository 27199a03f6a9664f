/*
 * Holds the connection to the analytics service and picks the way each call takes. `start` decides
 * whether anything is sent and, where an adapter has handed in a factory through `setMiniGame`,
 * creates the service's object; so the factory must be there before `start`. Afterwards `track`
 * and `call` log first, then use that object if there is one, or else the native bridge, with
 * values as JSON text.
 */
import { mapp, mtrace } from '#src/framework';
import { withoutSecrets } from '#src/framework/log/withoutSecrets';
import { mglobal } from '#src/game/config/GlobalData';

export type Props = Record<string, unknown>;
/**
 * Each name serves twice, as a member of the mini-game object and as the name of the native
 * method, so a new one must exist on both sides.
 */
type Method = 'login' | 'setSuperProperties' | 'userSet' | 'userSetOnce';

/** The service's own object in mini-games. */
export interface MiniGameService {
  track(event: string, props: Props): void;
  login(id: string): void;
  identify(id: string): void;
  init(): void;
  setSuperProperties(props: Props): void;
  userSet(props: Props): void;
  userSetOnce(props: Props): void;
}
interface MiniGameSettings {
  appId: string;
  serverUrl: string;
  autoTrack: { appShow: boolean; appHide: boolean };
  name: string;
}

let enabled = false;
let miniGame: MiniGameService | null = null;
let createMiniGame: ((settings: MiniGameSettings) => MiniGameService) | null = null;

const isAndroid = (): boolean => mapp.bridge?.os === 'android';
const isPhone = (): boolean => isAndroid() || mapp.bridge?.os === 'ios';

/**
 * Reached only when enabled without a mini-game object, which `start` allows on phones alone; so
 * whatever is not Android here is iOS.
 */
function callNative(android: string, ios: string, ...args: string[]): void {
  mapp.callStaticMethod(
    isAndroid() ? 'com/utils/ThinkUtil' : 'ThinkUtil',
    isAndroid() ? android : ios,
    undefined,
    ...args,
  );
}

/** The way to the analytics service: through the host application on phones, through an object of its own in mini-games. */
export const thinkService = {
  get enabled(): boolean {
    return enabled;
  },

  /** For the adapter of a platform that has such an object. */
  setMiniGame(create: typeof createMiniGame): void {
    createMiniGame = create;
  },

  /** Phones follow the settings' switch; a mini-game with the service's object sends whatever the switch says. */
  start(wanted: boolean, onStarted: () => void): void {
    enabled = !!createMiniGame || (wanted && isPhone());
    // Drops the object of an earlier start, so that a restart cannot go on using it.
    miniGame = null;
    if (!enabled) return;
    const { thinkAppId = '', thinkMiniAppId = '', thinkUrl: serverUrl = '' } = mglobal.cfg;
    if (createMiniGame) {
      miniGame = createMiniGame({
        appId: thinkMiniAppId,
        serverUrl,
        autoTrack: { appShow: true, appHide: true },
        name: 'thinkingData',
      });
      return onStarted();
    }
    const onThinkInit = () => {
      callNative('enableAutoTrack', 'enableAutoTrack');
      onStarted();
    };
    // The native side gets the callback as a name, not as a function, so it must be found on the
    // global object under just the name passed to `init`.
    Object.assign(globalThis, { onThinkInit });
    callNative('init', 'init:serverUrl:sCb:', thinkAppId, serverUrl, 'onThinkInit');
  },

  track(event: string, props: Props = {}): void {
    mtrace.log('think track===>', event, withoutSecrets(props));
    if (!enabled) return;
    if (miniGame) miniGame.track(event, props);
    else callNative('track', 'track:jsonStr:', event, JSON.stringify(props));
  },

  call(method: Method, value: string | Props): void {
    mtrace.log('think call===>', method);
    if (!enabled) return;
    // The cast joins the differing parameter types and is gone at run time, so the method still
    // has `miniGame` as its `this`.
    if (miniGame) (miniGame[method] as (value: string | Props) => void)(value);
    else callNative(method, method, typeof value === 'string' ? value : JSON.stringify(value));
  },

  // Acts only in mini-games; on phones, or before `start`, there is no object and nothing happens.
  identify(accountId: string): void {
    miniGame?.login(accountId);
    miniGame?.identify(accountId);
    miniGame?.init();
  },
};
