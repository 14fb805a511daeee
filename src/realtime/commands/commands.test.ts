/*
 * Runs the printer commands against a broker started afresh for each test, with a test printer on
 * the other side that answers or stays silent. The mocked connect hands out the app's connection,
 * so its call count is the number of attempts a command made. Tests about timeouts hold the clock
 * only once the broker is up and the answers are registered, then move it on by hand.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { NatsConnection } from '@nats-io/nats-core';

import { ReplyAddJobToQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_add_job_to_queue_pb';
import { ReplyDismissWarningSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_dismiss_warning_pb';
import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_pause_print_pb';
import { ReplyResolvePrintVoteSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_resolve_print_vote_pb';
import { ReplyStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_print_pb';
import { RequestAddJobToQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_add_job_to_queue_pb';
import { RequestDismissWarningSchema } from '../../protocol/velmarin/devlane/shared/v1/request_dismiss_warning_pb';
import { RequestPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_pause_print_pb';
import { RequestResolvePrintVoteSchema } from '../../protocol/velmarin/devlane/shared/v1/request_resolve_print_vote_pb';
import { RequestStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_print_pb';
import {
  addJobToQueue,
  confirmTankMixer,
  dismissWarning,
  launchFirmwareUpdate,
  pausePrint,
  resolvePrintVote,
  startPrint,
} from './commands';
import { classifyRpcFailure, RpcFailureError } from './rpcFailure';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';

const PAUSE = 'print.request.pause';
const START = 'print.request.start';
/**
 * Equal to the timeout in RPC of commands.ts. A smaller value would leave the held clock short of
 * the timeout, and the awaited command would not settle.
 */
const COMMAND_TIMEOUT_MS = 3000;

jest.setTimeout(20_000); // a busy machine starts brokers slowly

const givenUp = { signal: AbortSignal.abort() };

type PauseReply = MessageInitShape<typeof ReplyPausePrintSchema>;

const paused: PauseReply = { reply: { case: 'printPaused', value: { printGuid: 'p1' } } };
const refusal = (replyError: ReplyError, errorMessage = '') =>
  ({ reply: { case: 'failure', value: { replyError, errorMessage } } }) as const;

let test: TestBroker;
let printer: TestPrinter;
let connection: NatsConnection;
/**
 * Reads connection when called, not when defined, so one mock serves the connection that
 * beforeEach makes for each test.
 */
const connect = jest.fn(async () => connection);

beforeEach(async () => {
  connect.mockClear();
  test = await startTestBroker();
  printer = await test.startPrinter('tavocielo', 'ab_12');
  connection = await test.connect();
});

afterEach(async () => {
  // Goes first, so that nothing in closing the broker waits on a clock that stands still.
  jest.useRealTimers();
  await test.close();
});

/** Lets the app's clock be moved on by hand; the broker and its sockets keep real time. */
function holdClock() {
  // setTimeout and Date are faked, so timeouts and retry delays wait for the test, while the
  // listed functions stay real and let socket traffic and promises go on.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'] });
}

async function setListening(commands: boolean) {
  test.broker.printers.get('ab_12')!.commands = commands;
  await test.broker.apply();
}

/** Answers the pause requests with the given replies in turn; null keeps silent. Counts them. */
async function answerPauses(...replies: (PauseReply | null)[]) {
  const arrivals: (() => void)[] = [];
  // The executor runs at once, so arrivals fills in the order of replies: arrived[0] resolves with
  // the first request. A request beyond the list is still counted but gets no answer.
  const arrived = replies.map(() => new Promise<void>((resolve) => arrivals.push(resolve)));
  const printGuids: string[] = [];
  await printer.answer(PAUSE, RequestPausePrintSchema, ReplyPausePrintSchema, ({ printGuid }) => {
    printGuids.push(printGuid);
    arrivals[printGuids.length - 1]?.();
    return replies[printGuids.length - 1] ?? null;
  });
  return { printGuids, arrived };
}

it('reaches the printer and gives its reply', async () => {
  const { printGuids } = await answerPauses(paused);

  const { reply } = await pausePrint(connect, 'tavocielo', 'ab_12', 'p1');

  expect(reply.case).toBe('printPaused');
  expect(printGuids).toEqual(['p1']);
});

it('never repeats a refused command, and names the refusal', async () => {
  // The first attempt already brings a reply, so nothing marks the command as possibly done
  // before, and the refusal is thrown.
  const { printGuids } = await answerPauses(refusal(ReplyError.INVALID_STATE_FOR_REQUEST, 'Busy'));

  const failure: unknown = await pausePrint(connect, 'tavocielo', 'ab_12', 'p1').catch((error: unknown) => error);

  expect(failure).toBeInstanceOf(RpcFailureError);
  expect(String(failure)).toBe('RpcFailureError: Busy (INVALID_STATE_FOR_REQUEST)');
  expect(classifyRpcFailure(failure)).toBe('rejected');
  expect(printGuids).toHaveLength(1);
});

it('repeats a pause whose reply did not come, and takes a refusal of the repeat for done', async () => {
  const { arrived } = await answerPauses(null, refusal(ReplyError.INVALID_STATE_FOR_REQUEST));
  holdClock();

  const pausing = pausePrint(connect, 'tavocielo', 'ab_12', 'p1');
  // The request must be out before the clock moves; otherwise its timeout would start only after
  // the 3000 ms were spent.
  await arrived[0];
  await jest.advanceTimersByTimeAsync(COMMAND_TIMEOUT_MS);
  // The wait before the repeat runs on the held clock too, so it needs its own step; then the
  // second request meets the refusal.
  await jest.advanceTimersByTimeAsync(375);

  await expect(pausing).resolves.toMatchObject({ reply: { case: 'failure' } });
});

it('starts a print once, also when the reply does not come', async () => {
  const startedJobs: string[] = [];
  const arrived = new Promise<void>((resolve) => {
    void printer.answer(START, RequestStartPrintSchema, ReplyStartPrintSchema, ({ jobGuid }) => {
      startedJobs.push(jobGuid);
      resolve();
      return null;
    });
  });
  // A flush waits for the broker's answer, so the subscription is known there before the request
  // is sent. Without it the request could find no responder and be repeated.
  await printer.connection.flush();
  holdClock();

  const failure = startPrint(connect, 'tavocielo', 'ab_12', 'j1').catch((error: unknown) => error);
  await arrived;
  await jest.advanceTimersByTimeAsync(COMMAND_TIMEOUT_MS);

  expect(classifyRpcFailure(await failure)).toBe('timeout');
  expect(connect).toHaveBeenCalledTimes(1);
  expect(startedJobs).toEqual(['j1']);
});

it('starts a print again when nobody was there to hear the first request', async () => {
  await printer.answer(START, RequestStartPrintSchema, ReplyStartPrintSchema, () => ({
    reply: { case: 'printStarted' as const, value: { printGuid: 'p1' } },
  }));
  await setListening(false);
  // The first attempt gets the link while nobody listens; the second call turns listening on
  // before it hands out the link, so only the repeat is heard.
  connect.mockResolvedValueOnce(connection).mockImplementationOnce(async () => {
    await setListening(true);
    return connection;
  });

  await expect(startPrint(connect, 'tavocielo', 'ab_12', 'j1')).resolves.toMatchObject({
    reply: { case: 'printStarted' },
  });
  expect(connect).toHaveBeenCalledTimes(2);
});

it('does not start a second print over a new link when the first one was lost with the request', async () => {
  const arrived = new Promise<void>((resolve) => {
    void printer.answer(START, RequestStartPrintSchema, ReplyStartPrintSchema, () => {
      resolve();
      return null;
    });
  });
  await printer.connection.flush();

  const failure = startPrint(connect, 'tavocielo', 'ab_12', 'j1').catch((error: unknown) => error);
  await arrived;
  // The printer has the request by now, so the loss of the link leaves open whether the print
  // began, and startPrint must not repeat it.
  await test.broker.stop('SIGKILL');

  expect(classifyRpcFailure(await failure)).toBe('offline');
  expect(connect).toHaveBeenCalledTimes(1);
});

it('sends a pause again over the new link', async () => {
  const { printGuids, arrived } = await answerPauses(null, paused);

  const pausing = pausePrint(connect, 'tavocielo', 'ab_12', 'p1');
  await arrived[0];
  const reconnected = test.connect();
  // Queued before the old link closes, because the repeat asks connect again and would otherwise
  // get the closed connection.
  connect.mockReturnValueOnce(reconnected);
  await connection.close();

  await expect(pausing).resolves.toMatchObject({ reply: { case: 'printPaused' } });
  expect(printGuids).toHaveLength(2);
});

it('counts a warning that is gone as dismissed, and any other refusal as a failure', async () => {
  // Taken one by one: the first call meets the refusal that dismissWarning accepts, the second one
  // that it does not.
  const answers = [ReplyError.REQUESTED_DATA_NOT_FOUND, ReplyError.BAD_PARAMETERS];
  await printer.answer(
    'notifications.request.dismiss_warning',
    RequestDismissWarningSchema,
    ReplyDismissWarningSchema,
    () => refusal(answers.shift()!),
  );

  await dismissWarning(connect, 'tavocielo', 'ab_12', 'w1');
  await expect(dismissWarning(connect, 'tavocielo', 'ab_12', 'w1')).rejects.toThrow(' (BAD_PARAMETERS)');
});

it('sends the position in the queue and the verdict as the caller gave them', async () => {
  const sent: unknown[] = [];
  await printer.answer(
    'print_queue.request.add_job',
    RequestAddJobToQueueSchema,
    ReplyAddJobToQueueSchema,
    ({ position }) => {
      sent.push(position.case);
      return {};
    },
  );
  await printer.answer(
    'print_history.request.resolve_vote',
    RequestResolvePrintVoteSchema,
    ReplyResolvePrintVoteSchema,
    ({ vote }) => {
      // The value is noted only for a real verdict; in the skipped case the false comes from the
      // comparison.
      sent.push([vote.case, vote.case === 'voteSuccess' && vote.value]);
      return {};
    },
  );
  const print = { jobGuid: 'j', printGuid: 'p' };

  await addJobToQueue(connect, 'tavocielo', 'ab_12', 'j', '');
  await addJobToQueue(connect, 'tavocielo', 'ab_12', 'j', 'q1');
  await resolvePrintVote(connect, 'tavocielo', 'ab_12', { ...print, success: false });
  await resolvePrintVote(connect, 'tavocielo', 'ab_12', print);

  expect(sent).toEqual(['atTheEnd', 'afterQueueItemGuid', ['voteSuccess', false], ['voteSkipped', false]]);
});

it('gives up after three attempts that reach nobody', async () => {
  await setListening(false);

  // This command repeats only when nobody listens, which is the case at each attempt here, so it
  // uses up all three.
  const failure = await launchFirmwareUpdate(connect, 'tavocielo', 'ab_12').catch((error: unknown) => error);

  expect(classifyRpcFailure(failure)).toBe('noResponders');
  expect(connect).toHaveBeenCalledTimes(3);
});

// The last column counts calls to connect. 0 means that the command failed before it asked for a
// link; 1 means that the broker's denial was not retried.
it.each([
  ['a printer of someone else', () => pausePrint(connect, 'tavocielo', 'not_mine', 'p1'), 'denied', 1],
  ['a serial that is a wildcard', () => pausePrint(connect, 'tavocielo', '*', 'p1'), 'unknown', 0],
  ['a mixer that the model lacks', () => confirmTankMixer(connect, 'tavonook', 'ab_12', true), 'unknown', 0],
  ['a command given up before it began', () => pausePrint(connect, 'tavocielo', 'ab_12', 'p1', givenUp), 'unknown', 0],
])('fails for %s', async (_case, send, cause, attempts) => {
  const failure = await send().then(
    () => 'no failure',
    (error: unknown) => error,
  );

  expect(classifyRpcFailure(failure)).toBe(cause);
  // Three rows expect 'unknown', which a plain string might be classified as too; this tells a
  // real failure from a command that went through.
  expect(failure).not.toBe('no failure');
  expect(connect).toHaveBeenCalledTimes(attempts);
});
