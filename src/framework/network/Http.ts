import { fClass } from '../core/decorators';
import { mtrace } from '../log/mtrace';
import { withoutSecrets } from '../log/withoutSecrets';

export const HttpReqType = { GET: 'GET', POST: 'POST' } as const;
type Method = (typeof HttpReqType)[keyof typeof HttpReqType];

export const HTTP_ERROR = { ABORT: 'onabort', ERROR: 'onerror', TIMEOUT: 'ontimeout', JSONERR: 'onjsonerror', STATUSERR: 'onstatuserror' } as const;
type ErrorType = (typeof HTTP_ERROR)[keyof typeof HTTP_ERROR];

/** What every address answers; 0 is success. */
export interface HttpReply {
  code: number;
  msg?: string;
  data?: unknown;
  /** Where it came from, for the default handler. */
  __url?: string;
}
export interface HttpFault {
  url: string;
  errType: ErrorType;
  status?: number;
}
type OnReply = ((reply: HttpReply) => void) | null;
type OnError = ((fault: { url: string; errorType: ErrorType; status?: number }) => void) | null;

const HEADERS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST',
  'Access-Control-Allow-Headers': 'x-requested-with,content-type,authorization',
  'Content-Type': 'application/json',
  Authorization: 'Bearer token',
};
const PATIENCE = 10;

/** Requests to services that answer in JSON. Each ends in one callback, or in one of the default handlers. */
@fClass('Http')
export class Http {
  private static onFail: OnReply = null;
  private static onError: ((fault: HttpFault) => void) | null = null;

  /** For refusals that the caller doesn't take. */
  static setDefFailFunc(func: OnReply): void {
    this.onFail = func;
  }
  /** For requests that got no sound answer, where the caller doesn't take that. */
  static setDefErrFunc(func: ((fault: HttpFault) => void) | null): void {
    this.onError = func;
  }

  static get(base: string, path: string | null, params: Record<string, unknown>, onOk?: OnReply, onFail?: OnReply, onError?: OnError): AbortController {
    return this.callApi(base, path, params, onOk, HttpReqType.GET, onFail, onError);
  }

  static callApi(
    base: string,
    path: string | null,
    params: Record<string, unknown>,
    onOk?: OnReply,
    method: Method = HttpReqType.POST,
    onFail?: OnReply,
    onError?: OnError,
    seconds = PATIENCE,
  ): AbortController {
    Object.assign(params, hostFields());
    const query = method === HttpReqType.GET ? `?${Object.entries(params).map(([key, value]) => `${key}=${String(value)}`).join('&')}` : '';
    const url = `${base}${path ?? ''}${query}`;
    mtrace.log('api========>', `${base}${path ?? ''}`, withoutSecrets(params), method);
    const request = new AbortController();
    void this.send(url, method, method === HttpReqType.GET ? undefined : JSON.stringify(params), request, seconds).then(answer => {
      if ('reply' in answer) return this.take(url, answer.reply, onOk, onFail);
      const { errType, status } = answer;
      mtrace.error('callApi==error=>', `${base}${path ?? ''}`, errType, status);
      const answered = errType === HTTP_ERROR.JSONERR || errType === HTTP_ERROR.STATUSERR;
      if (onError && answered) onError({ url, errorType: errType, status });
      else this.onError?.({ url, errType, status });
    });
    return request;
  }

  private static take(url: string, reply: HttpReply, onOk?: OnReply, onFail?: OnReply): void {
    mtrace.log('callApi==>', url.split('?')[0], reply.code);
    if (reply.code === 0) onOk?.(reply);
    else if (onFail) onFail(reply);
    else this.onFail?.(Object.assign(reply, { __url: url }));
  }

  private static async send(
    url: string,
    method: Method,
    body: string | undefined,
    request: AbortController,
    seconds: number,
  ): Promise<{ reply: HttpReply } | Omit<HttpFault, 'url'>> {
    let late = false;
    const patience = setTimeout(() => {
      late = true;
      request.abort();
    }, seconds * 1000);
    let answer: Response;
    let text: string;
    try {
      answer = await fetch(url, { method, body, headers: HEADERS, signal: request.signal });
      text = await answer.text();
    } catch {
      return { errType: late ? HTTP_ERROR.TIMEOUT : request.signal.aborted ? HTTP_ERROR.ABORT : HTTP_ERROR.ERROR, status: -1 };
    } finally {
      clearTimeout(patience);
    }
    if (answer.status < 200 || answer.status >= 400) return { errType: HTTP_ERROR.STATUSERR, status: answer.status };
    try {
      const reply = JSON.parse(text) as HttpReply | null;
      if (reply && typeof reply === 'object') return { reply };
    } catch {
      // told below
    }
    return { errType: HTTP_ERROR.JSONERR };
  }
}

/** What every service is told of the device. */
function hostFields(): Record<string, string> {
  const { userAgent = '' } = globalThis.navigator ?? {};
  const find = (names: string[]) => names.find(name => userAgent.includes(name)) ?? 'unknown';
  return { _os: find(['Android', 'iPhone', 'iPad', 'Windows', 'Mac OS', 'Linux']), _platform: 'web', _browserType: find(['Edg', 'Firefox', 'Chrome', 'Safari']) };
}
