/*
 * Forwards requests to the native host through one shared `bridge`, which is read at call time, so
 * a newly set one serves from the next call. On Android and iOS, static methods are called by
 * class and method name, on Android with a signature built from the arguments. Without a bridge,
 * native calls return undefined, while links and copying fall back to what the browser offers, as
 * they do when the host lacks the optional function.
 */
import { backButton } from '#src/engine';
import { mtrace } from '../log/mtrace';
import { mcrypto } from './mcrypto';

/** What a native host offers: calls of its classes' static methods. */
export interface NativeBridge {
  os: 'android' | 'ios' | 'other';
  callStatic(className: string, method: string, signature: string | null, args: unknown[]): unknown;
  readFile?(path: string): Uint8Array;
  openUrl?(url: string): void;
  /** The script engine calls it for each uncaught exception; a later callback replaces it. */
  setErrorCallback?(callback: (location: string, message: string, stack: string) => void): void;
  copyText?(text: string): void;
  terminate?(): void;
}

/**
 * JNI type codes, in which a number is declared as an int.
 */
const CODES: Record<string, string> = { boolean: 'Z', number: 'I', string: 'Ljava/lang/String;' };

let bridge: NativeBridge | null = null;

function checkAndroidSign(returnCode = 'V', args: unknown[] = []): string | undefined {
  const wrong = args.find(a => !CODES[typeof a]);
  // `find` gives undefined both for no offender and for an argument that is undefined, so the
  // latter needs its own test.
  if (wrong !== undefined || args.includes(undefined))
    return void mtrace.error('---->>签名错误 type == ', typeof wrong, ',msg == ', wrong);
  // A string and a boolean give '(Ljava/lang/String;Z)V'.
  return `(${args.map(a => CODES[typeof a]).join('')})${returnCode}`;
}

function callStaticMethod(className: string, method: string, returnCode = 'V', ...args: unknown[]): unknown {
  if (bridge?.os === 'android') {
    const sign = checkAndroidSign(returnCode, args);
    if (!sign) return undefined;
    mtrace.log('callStaticMethod==>', className, method, '签名==', sign);
    return bridge.callStatic(className, method, sign, args);
  }
  // A selector that takes arguments ends in a colon, so 'md5' with a path becomes 'md5:', while
  // 'initBugly:debug:' stays.
  if (bridge?.os === 'ios')
    return bridge.callStatic(className, args.length && !method.endsWith(':') ? `${method}:` : method, null, args);
  return undefined;
}

const helper = (android: string, ios: string, returnCode: string, ...args: unknown[]) =>
  bridge?.os === 'android'
    ? callStaticMethod('com/utils/Helper', android, returnCode, ...args)
    : callStaticMethod('Helper', ios, returnCode, ...args);

/** Access to the native host application; in a browser, limited to what the page can do. */
export const mapp = {
  get bridge(): NativeBridge | null {
    return bridge;
  },
  set bridge(value: NativeBridge | null) {
    bridge = value;
  },
  checkAndroidSign,
  callStaticMethod,
  openUrl(url: string): void {
    if (bridge?.openUrl) bridge.openUrl(url);
    else globalThis.open?.(url, '_blank', 'noopener');
  },
  copyText(text: string): void {
    if (bridge?.copyText) bridge.copyText(text);
    else
      void globalThis.navigator?.clipboard
        ?.writeText(text)
        .catch((error: unknown) => mtrace.warn('copy refused', error));
  },
  getFileMd5(path: string): string | undefined {
    // Without a bridge this goes to the helper too and yields undefined; a host of kind 'other'
    // reads the file and the digest is computed here.
    if (bridge?.os !== 'other') return helper('md5', 'md5', CODES.string!, path) as string | undefined;
    return bridge.readFile && mcrypto.getMD5String(bridge.readFile(path));
  },
  // With a bridge that has no `terminate`, nothing happens.
  terminateApp: () => (bridge ? bridge.terminate?.() : backButton.leavePage()),
  initBugly: (appId: string, debug: boolean) => void helper('initBugly', 'initBugly:debug:', 'V', appId, debug),
  getAppVersion: () => (helper('getAppVersion', 'getAppVersion', CODES.string!) as string) ?? '1.0.0',
};
