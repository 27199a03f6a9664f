import { engine, reportCaught } from '#src/engine';
import { fClass } from '../core/decorators';
import { mtrace } from '../log/mtrace';
import { withoutSecrets } from '../log/withoutSecrets';
import { device, httpPlatform } from './httpPlatform';

export const HttpReqType = { GET: 'GET', POST: 'POST' } as const;
export type HttpReqType = (typeof HttpReqType)[keyof typeof HttpReqType];

export const HTTP_ERROR = {
  ABORT: 'onabort',
  ERROR: 'onerror',
  TIMEOUT: 'ontimeout',
  /** An empty body, or one that is no JSON record. */
  JSONERR: 'onjsonerror',
  STATUSERR: 'onstatuserror',
} as const;
export type HttpErrorType = (typeof HTTP_ERROR)[keyof typeof HTTP_ERROR];

/** What every service answers: code 0 is success. */
export interface HttpReply<Data = unknown> {
  code: number;
  msg?: string;
  data?: Data;
  /** Where it came from, for the default handler. */
  __url?: string;
}
export interface HttpFault {
  url: string;
  errType: HttpErrorType;
  status?: number;
}

type Fields = Record<string, unknown>;
type OnReply<Data> = (reply: HttpReply<Data>) => void;
type OnError = (error: { url: string; errorType: HttpErrorType; status?: number }) => void;

const SECONDS = 10;
const HEADERS = {
  'Access-Control-Allow-Origin': '*',
  'Access-Control-Allow-Methods': 'GET, POST',
  'Access-Control-Allow-Headers': 'x-requested-with,content-type,authorization',
  'Content-Type': 'application/json',
  Authorization: 'Bearer token',
};

const query = (fields: object): string =>
  `?${Object.entries(fields)
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
    .join('&')}`;

let defaultFail: ((reply: HttpReply) => void) | null = null;
let defaultError: ((fault: HttpFault) => void) | null = null;
/** Counts the application's runs. */
let run = 0;
/** When those without an answer were sent, in seconds. */
const open = new Map<AbortController, number>();

/**
 * A client for JSON services. Each call reports at most one result; outcomes without a handler go to the default
 * handlers.
 */
@fClass('Http')
export class Http {
  /** For refusals (a code other than 0) whose call has no handler of its own. */
  static setDefFailFunc(handler: ((reply: HttpReply) => void) | null): void {
    defaultFail = handler;
  }
  /** For requests that got no proper reply. Only bad statuses and bodies go to the call's own handler first. */
  static setDefErrFunc(handler: ((fault: HttpFault) => void) | null): void {
    defaultError = handler;
  }

  /** For a restart: what was asked before it gets no answer any more. */
  static forgetAll(): void {
    run++;
    open.clear();
  }

  static isOpen(request: AbortController): boolean {
    return open.has(request);
  }

  /** For how many seconds the oldest request has had no answer; 0 while all have one. */
  static get waited(): number {
    const [since = engine.frame.time] = open.values();
    return engine.frame.time - since;
  }

  static callApi<Data = unknown>(
    base: string,
    path: string | null,
    fields: Fields,
    onOk?: OnReply<Data> | null,
    method: HttpReqType = HttpReqType.POST,
    onRefused?: OnReply<Data> | null,
    onError?: OnError | null,
    seconds = SECONDS,
    /** For callers that must continue after a network failure; the default handler runs first. */
    onLost?: (() => void) | null,
  ): AbortController {
    Object.assign(fields, { _os: device.os(), _platform: device.platform(), _browserType: device.browserType() });
    const isGet = method === HttpReqType.GET;
    const address = base + (path ?? '');
    const url = isGet ? address + query(fields) : address;
    const known = withoutSecrets(fields) as object;
    const said = isGet ? address + query(known) : address;
    mtrace.log('api========>', said, isGet ? null : known, method);

    const failed = (errorType: HttpErrorType, status?: number) => {
      mtrace.error('callApi==error=>', said, errorType, status);
      if (onError) onError({ url, errorType, status });
      else defaultError?.({ url, errType: errorType, status });
    };
    const askedIn = run;
    const answered = (status: number, text: string) => {
      if (run !== askedIn) return;
      if (status < 200 || status > 399) return failed(HTTP_ERROR.STATUSERR, status);
      const reply = parse<Data>(text);
      if (!reply) return failed(HTTP_ERROR.JSONERR);
      mtrace.log('callApi==>', said, withoutSecrets(reply));
      if (reply.code === 0) onOk?.(reply);
      else if (onRefused) onRefused(reply);
      else defaultFail?.(Object.assign(reply, { __url: url }));
    };
    const request = new AbortController();
    open.set(request, engine.frame.time);
    const timer = setTimeout(() => request.abort(HTTP_ERROR.TIMEOUT), seconds * 1000);
    const lost = () => {
      if (run !== askedIn) return;
      const { aborted, reason } = request.signal;
      const errType = !aborted
        ? HTTP_ERROR.ERROR
        : reason === HTTP_ERROR.TIMEOUT
          ? HTTP_ERROR.TIMEOUT
          : HTTP_ERROR.ABORT;
      defaultError?.({ url, errType, status: -1 });
      onLost?.();
    };
    httpPlatform
      .send({ method, url, headers: HEADERS, body: isGet ? null : JSON.stringify(fields) }, request.signal)
      .finally(() => {
        clearTimeout(timer);
        open.delete(request);
      })
      .then(({ status, text }) => answered(status, text), lost)
      .catch((error: unknown) => reportCaught(error, 'callApi callback failed', said));
    return request;
  }

  static get<Data = unknown>(
    base: string,
    path: string | null,
    fields: Fields,
    onOk?: OnReply<Data> | null,
    onRefused?: OnReply<Data> | null,
    onError?: OnError | null,
    onLost?: (() => void) | null,
  ): AbortController {
    return this.callApi(base, path, fields, onOk, HttpReqType.GET, onRefused, onError, SECONDS, onLost);
  }
}

function parse<Data>(text: string): HttpReply<Data> | null {
  try {
    const reply = JSON.parse(text) as HttpReply<Data> | null;
    return typeof reply === 'object' ? reply : null;
  } catch {
    return null;
  }
}
