/*
 * Tests sendRest against a running test service, and describeRefreshRejection on errors built by
 * hand. The session gate keeps its state from one test to the next, so the tests that send set it
 * first. Recorded requests and log entries are emptied before each test, while the tokens are
 * stored once for the whole run.
 */
import { HttpError } from '../lib/http';
import { getHttpStats } from '../telemetry/stats';
import { getRequestEntries, resetRequestLog } from '../telemetry/requestLog';
import { describeRefreshRejection, sendRest } from './restClient';
import { setSessionGateState } from './sessionGate';
import { makeJwt, startTestService, type TestService } from './testService';
import { replaceTokens } from './tokenStore';

jest.mock('../config', () => require('./testService').testConfig());

const PUSH_PATH = '/skyhub/v1/my/push-tokens/delete/';

let service: TestService;

beforeAll(async () => {
  service = await startTestService();
  await replaceTokens('access', 'refresh');
});

afterAll(() => service.stop());

beforeEach(() => {
  service.forget();
  resetRequestLog();
});

it('sends nothing without a session, except what the sign-out has to take back', async () => {
  setSessionGateState('inactive');
  const request = { url: PUSH_PATH, method: 'POST', data: { token: 'push' } };
  await expect(sendRest(request)).rejects.toMatchObject({
    name: 'SessionInactiveError',
    message: `Refused ${PUSH_PATH}: no active session`,
  });
  // The refusal comes before both the sending and the log entry, so neither leaves a trace.
  expect(service.requests).toEqual([]);
  expect(getRequestEntries()).toEqual([]);

  // Here fail prepares a successful answer.
  service.fail(PUSH_PATH, { status: 200 });
  await sendRest({ ...request, allowWithoutSession: true });
  expect(service.requests).toMatchObject([{ authorization: 'Bearer access', body: '{"token":"push"}' }]);
});

it('records a cancelled request as failed, under the path that the caller gave', async () => {
  setSessionGateState('active');
  const controller = new AbortController();
  // A promise that never settles keeps the request open until the abort.
  service.fail('/slow/?page=2&tag=a&tag=b', new Promise(() => {}));
  const arrived = service.arrival('/slow/?page=2&tag=a&tag=b');
  const params = { page: 2, tag: ['a', 'b'], none: undefined };
  const call = sendRest({ url: '/slow/', params, signal: controller.signal });
  // Aborted sooner, the call could end before the request had reached the service.
  await arrived;
  controller.abort();
  await expect(call).rejects.toMatchObject({ cancelled: true, url: '/slow/', method: 'GET', status: undefined });
  expect(getRequestEntries()).toMatchObject([{ kind: 'rest', key: '/slow/', ok: false, bytes: null }]);
  // A cancelled request has no status, so sendLogged records 0.
  expect(getHttpStats()[0]).toMatchObject({ url: '/slow/', status: 0, ok: false });
});

// In the second case code goes before error, and as 7 is no string, no word is reported at all.
it.each([
  [
    { status: 400, data: { error: 'gone' } },
    { status: 400, error: 'gone' },
  ],
  [{ status: 401, data: { code: 7, error: 'gone' } }, { status: 401 }],
  [{ status: 401, data: 'text' }, { status: 401 }],
])('describes the refusal %j', (details, rejection) => {
  // The token's exp counts seconds: 2 becomes 2000 ms, and 2000 - 5000 = -3000, so it ran out
  // three seconds before this fixed time.
  jest.spyOn(Date, 'now').mockReturnValue(5000);
  const error = new HttpError({ url: '/' }, details);
  expect(describeRefreshRejection(error, makeJwt({ exp: 2 }))).toEqual({ ...rejection, refreshExpiresInMs: -3000 });
  expect(describeRefreshRejection(error, null)).toEqual(rejection);
  expect(describeRefreshRejection(new Error('other'), makeJwt({ exp: 2 }))).toEqual({});
  jest.restoreAllMocks();
});
