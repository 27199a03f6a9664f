import { mapp } from '../utils/mapp';

export interface HttpRequest {
  method: string;
  url: string;
  headers: Readonly<Record<string, string>>;
  body: string | null;
}

export interface HttpAnswer {
  status: number;
  text: string;
}

/** Rejects if the server does not respond, or when the signal aborts. */
type SendRequest = (request: HttpRequest, signal: AbortSignal) => Promise<HttpAnswer>;

const fetchText: SendRequest = async ({ url, ...options }, signal) => {
  const response = await fetch(url, { ...options, signal });
  return { status: response.status, text: await response.text() };
};

/** The HTTP transport. Tests and other platforms replace it. */
export const httpPlatform = { send: fetchText };

const SYSTEMS: [RegExp, string][] = [
  [/android/i, 'Android'],
  [/iphone|ipad|ipod/i, 'iOS'],
  [/windows/i, 'Windows'],
  [/mac os/i, 'OS X'],
  [/linux/i, 'Linux'],
];
const BROWSERS: [RegExp, string][] = [
  [/micromessenger/i, 'wechat'],
  [/edg/i, 'edge'],
  [/firefox|fxios/i, 'firefox'],
  [/chrome|crios/i, 'chrome'],
  [/safari/i, 'safari'],
];

const find = (names: [RegExp, string][]): string =>
  names.find(([pattern]) => pattern.test(globalThis.navigator?.userAgent ?? ''))?.[1] ?? 'unknown';

/** The platform name sent to the account service. */
export const device = {
  os: (): string => ({ android: 'Android', ios: 'iOS', other: '' })[mapp.bridge?.os ?? 'other'] || find(SYSTEMS),
  platform: (): string => (mapp.bridge ? 'native' : 'browser'),
  browserType: (): string => find(BROWSERS),
};
