/*
 * Checks how command failures turn into telemetry reports, with the reporting function mocked.
 * Each test passes an error to `reportRpcFailure` and reads the latest report, so earlier calls
 * need no clearing.
 */
import { reportUserFacingFailure } from '../../telemetry/failureReport';
import { NatsNotConnectedError } from '../broker/brokerErrors';
import { replyErrorName, reportRpcFailure, RpcFailureError } from './rpcFailure';

// Jest hoists this above the imports, so `rpcFailure` receives the mock as well.
jest.mock('../../telemetry/failureReport', () => ({ reportUserFacingFailure: jest.fn() }));

const report = jest.mocked(reportUserFacingFailure);

test('a code without a name goes by its number', () => {
  // 7 has an entry in the enum, 99 has none and falls back to its digits.
  expect([7, 99].map(replyErrorName)).toEqual(['REQUESTED_DATA_NOT_FOUND', '99']);
});

// Codes 4 and 13 are both refusals, but only a state refusal is lowered to a warning. The last two
// rows share an unknown error: the fallback "ok" alone lowers the level and drops the toast.
test.each([
  ['a printer in the wrong state', new RpcFailureError(4, ''), undefined, 'warning', 'toast'],
  ['a printer that refuses', new RpcFailureError(13, ''), undefined, 'error', 'toast'],
  ['no connection', new NatsNotConnectedError('NATS not connected'), undefined, 'warning', 'toast'],
  ['an unknown failure', new Error('x'), 'unreachable', 'error', 'toast'],
  ['a failure that the REST service made good', new Error('x'), 'ok', 'warning', undefined],
])('reports %s as serious as it is', (_case, error, fallback, level, surface) => {
  reportRpcFailure('pause', error, 'ab_12', fallback);

  expect(report.mock.lastCall?.[0]).toMatchObject({ area: 'printer-command', op: 'pause', error, level });
  expect(report.mock.lastCall?.[0].surface).toBe(surface);
});

test('a report names the refusal, the broker state and the recovery', () => {
  reportRpcFailure('pause', new RpcFailureError(10, 'Busy'), 'ab_12');
  expect(report.mock.lastCall?.[0]).toMatchObject({
    tags: { 'rpc.reply_error': 'TASK_REQUEST_IN_PROGRESS' },
    context: { serial: 'ab_12', reply_error: 'TASK_REQUEST_IN_PROGRESS' },
    fingerprint: undefined,
  });

  // The diagnostics travel whole in the context, while the tag takes just their `state`.
  const diagnostics = { waited_ms: 5000, state: 'connecting' };
  reportRpcFailure('pause', new NatsNotConnectedError('NATS not connected', diagnostics), 'ab_12', 'ok');
  expect(report.mock.lastCall?.[0]).toMatchObject({
    tags: { 'nats.state': 'connecting', 'rest.fallback': 'ok' },
    context: { nats: diagnostics },
    fingerprint: ['ui-failure', 'printer-command', 'pause', 'offline', 'recovered'],
  });
});
