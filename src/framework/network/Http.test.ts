/*
 * Tests which handler hears the outcome of a request, how addresses are built and what reaches the
 * log. The platform's send is replaced by one that records the request and answers with whatever
 * `next` returns. Handlers push a label and their value to `heard`, and settle waits for that list
 * to grow before a case looks at it.
 */
import { afterEach, beforeEach, expect, test } from 'vitest';
import { mtrace } from '#src/framework';
import { Http, HTTP_ERROR } from '#src/framework/network/Http';
import { type HttpAnswer, type HttpRequest, httpPlatform } from '#src/framework/network/httpPlatform';

const { send } = httpPlatform;
let requests: HttpRequest[];
let heard: unknown[];
let next: () => Promise<HttpAnswer>;

const answers = (text: string, status = 200) => void (next = () => Promise.resolve({ status, text }));
const hear = (what: string) => (value: unknown) => void heard.push([what, value]);
/** Until one more is heard. */
async function settle(): Promise<void> {
  // The length is taken once at the start. If no handler is called, the loop goes on until the
  // test runner's own time limit.
  for (const { length } = heard; heard.length === length;) await new Promise(setImmediate);
}

beforeEach(() => {
  requests = [];
  heard = [];
  httpPlatform.send = (request, signal) => {
    requests.push(request);
    // A pending answer loses the race when the signal aborts, so time-outs and aborts reject as a
    // failed request does.
    return Promise.race([next(), new Promise<never>((_, reject) => signal.addEventListener('abort', reject))]);
  };
  Http.setDefFailFunc(hear('default fail'));
  Http.setDefErrFunc(hear('default error'));
});
afterEach(() => {
  httpPlatform.send = send;
  Http.setDefFailFunc(null);
  Http.setDefErrFunc(null);
});

const url = 'http://a/b';
// Each case runs with handlers of its own and then without. `{}` has no code 0 and so is a
// refusal, while `null` is valid JSON but no record and so an error. Status 500 is judged before
// the body, whose code 0 is never looked at.
test.each([
  { text: '{"code":0}', own: ['ok', { code: 0 }] },
  {
    text: '{"code":3,"msg":"x"}',
    own: ['fail', { code: 3, msg: 'x' }],
    other: ['default fail', { code: 3, msg: 'x', __url: url }],
  },
  { text: '{}', own: ['fail', {}] },
  {
    text: '',
    own: ['error', { url, errorType: 'onjsonerror' }],
    other: ['default error', { url, errType: 'onjsonerror' }],
  },
  { text: 'null', own: ['error', { url, errorType: 'onjsonerror' }] },
  {
    text: '{"code":0}',
    status: 500,
    own: ['error', { url, errorType: 'onstatuserror', status: 500 }],
    other: ['default error', { url, errType: 'onstatuserror', status: 500 }],
  },
])('status $status with $text', async ({ text, status, own, other }) => {
  answers(text, status);
  Http.callApi('http://a', '/b', {}, hear('ok'), 'POST', hear('fail'), hear('error'));
  await settle();
  expect(heard).toEqual([own]);
  heard = [];
  Http.callApi('http://a', '/b', {}, hear('ok'));
  await settle();
  // Cases without `other` only require that exactly one default handler was called.
  expect(heard).toEqual([other ?? expect.anything()]);
  mtrace.takeFaults();
});

test('no answer at all goes to the default handler, whatever the call brought', async () => {
  // Status -1 stands for no answer. The call's own error handler is passed each time but never
  // called, as it hears only bad statuses and bodies.
  const lost = (errType: string) => ['default error', { url, errType, status: -1 }];
  const call = (seconds?: number) => Http.callApi('http://a', '/b', {}, null, 'POST', null, hear('error'), seconds);
  next = () => Promise.reject(new Error('no net'));
  call();
  await settle();
  next = () => new Promise(() => {});
  // Zero seconds make the timer abort the request with the time-out as its reason; the bare
  // abort() below gives no such reason and is reported as an abort.
  call(0);
  await settle();
  call().abort();
  await settle();
  expect(heard).toEqual([lost(HTTP_ERROR.ERROR), lost(HTTP_ERROR.TIMEOUT), lost(HTTP_ERROR.ABORT)]);
});

test('an address that has a query gets another one, and no value can write into it', async () => {
  answers('{"code":0}');
  Http.get('http://a/v?t=5', null, { channelId: 'a&b=1' }, hear('ok'));
  // No settling is needed, because the request is handed to send before the call returns.
  expect(requests[0]).toMatchObject({ method: 'GET', body: null });
  // The value's `&` and `=` are encoded, so `a&b=1` stays one parameter. The device fields come
  // last, as they are added to the caller's fields.
  expect(requests[0]!.url).toMatch(/^http:\/\/a\/v\?t=5\?channelId=a%26b%3D1&_os=\w+&_platform=\w+&_browserType=\w+$/);
});

test("a login SDK's answer is sent whole and logged without its token", async () => {
  const lines: string[] = [];
  // The first argument is the logger itself, which is left out.
  mtrace.setLogHook((...line) => lines.push(JSON.stringify(line.slice(1))));
  answers('{"code":0}');
  const extraParam = JSON.stringify({ userID: 7, token: 'Regen-im-Krug' });
  Http.callApi('http://a', '/b', { extraParam }, hear('ok'));
  await settle();
  mtrace.setLogHook(null);
  expect(JSON.parse(requests[0]!.body!)).toMatchObject({ extraParam });
  // Shows that lines were captured at all; without it the next check would also pass on an empty
  // log.
  expect(lines.join()).toContain('http://a/b');
  expect(lines.join()).not.toContain('Regen-im-Krug');
});
