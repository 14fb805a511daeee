/*
 * Runs startJob against a test broker with a fake printer that answers both the start of a queue
 * item and the start of a job. Both answers push the guid they received into `started`, so its
 * content and order tell which requests reached the printer. The tests cover both sides of the
 * fallback: a refusal or an undelivered request leads on to startPrint, while a lost reply must
 * not.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';

import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyStartJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_job_from_queue_pb';
import { ReplyStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_print_pb';
import { RequestStartJobFromQueueSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_job_from_queue_pb';
import { RequestStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_print_pb';
import * as rpc from '../../realtime/commands/commands';
import { classifyRpcFailure } from '../../realtime/commands/rpcFailure';
import { startTestBroker, type TestBroker, type TestPrinter } from '../../realtime/testBroker';
import { startJob } from './startJob';

jest.setTimeout(20_000); // a busy machine starts brokers slowly

type StartReply = MessageInitShape<typeof ReplyStartJobFromQueueSchema>;

let test: TestBroker;
let printer: TestPrinter;
let started: string[];

beforeEach(async () => {
  started = [];
  test = await startTestBroker();
  printer = await test.startPrinter('tavocielo', 'ab_12');
  await printer.answer('print.request.start', RequestStartPrintSchema, ReplyStartPrintSchema, ({ jobGuid }) => {
    started.push(jobGuid);
    return { reply: { case: 'printStarted' as const, value: { printGuid: 'p1' } } };
  });
});

afterEach(async () => {
  // The clock must be real again before the broker closes, because one test leaves fake timers
  // behind.
  jest.useRealTimers();
  await test.close();
});

/** Resolves when the printer has received the start of the queue's item. */
async function answerItemStart(reply: StartReply | null): Promise<{ arrived: Promise<void> }> {
  // The promise below runs its executor at once, so `arrive` is already the real resolver when the
  // printer gets its first request.
  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => {
    arrive = resolve;
  });
  await printer.answer(
    'print_queue.request.start_job',
    RequestStartJobFromQueueSchema,
    ReplyStartJobFromQueueSchema,
    ({ queueItemGuid }) => {
      started.push(queueItemGuid);
      arrive();
      return reply;
    },
  );
  return { arrived };
}

async function start(overrides: Partial<Parameters<typeof startJob>[0]> = {}) {
  const connection = await test.connect();
  // Both commands share the one connection, opened before startJob runs, so connecting takes no
  // part in what is timed.
  const connect = async () => connection;
  const commands = {
    startJobFromQueue: (guid: string) => rpc.startJobFromQueue(connect, 'tavocielo', 'ab_12', guid),
    startPrint: (guid: string) => rpc.startPrint(connect, 'tavocielo', 'ab_12', guid),
    ...overrides,
  };
  // Empty options carry no abort signal, so only the kind of error decides between fallback and
  // rethrow.
  return startJob(commands, { jobGuid: 'job', queueItemGuid: 'item' }, {});
}

it('starts the job itself after the printer refused the item', async () => {
  await answerItemStart({
    reply: { case: 'failure', value: { replyError: ReplyError.REQUESTED_DATA_NOT_FOUND, errorMessage: 'Gone' } },
  });

  await expect(start()).resolves.toMatchObject({ reply: { case: 'printStarted' } });
  expect(started).toEqual(['item', 'job']);
});

it('starts the job itself when the start of the item reached nobody', async () => {
  // This error is no RpcFailureError, so the fallback here rests on isUndeliveredError accepting
  // it.
  const noResponders = Object.assign(new Error('no responders'), { name: 'NoResponders' });
  const startJobFromQueue = () => Promise.reject(noResponders);

  await expect(start({ startJobFromQueue })).resolves.toMatchObject({ reply: { case: 'printStarted' } });
  expect(started).toEqual(['job']);
});

it('never starts a second print when the reply does not come', async () => {
  const { arrived } = await answerItemStart(null);
  // Faked before start(), so that the request's timeout runs on the fake clock. What is left out
  // stays real, since the exchange with the broker has to go on while the timers stand still.
  jest.useFakeTimers({ doNotFake: ['nextTick', 'setImmediate', 'queueMicrotask', 'performance'] });

  // The catch is attached at once, so a rejection during the waits below does not count as
  // unhandled.
  const failure = start().catch((error: unknown) => error);
  // Without this wait the timeout could fire before the request reached the printer, and `started`
  // would be empty.
  await arrived;
  await jest.advanceTimersByTimeAsync(3000);

  expect(classifyRpcFailure(await failure)).toBe('timeout');
  expect(started).toEqual(['item']);
});

it('never starts a second print when the link was lost with the reply', async () => {
  const { arrived } = await answerItemStart(null);

  const failure = start().catch((error: unknown) => error);
  await arrived;
  // The broker dies only after the request has arrived, so the failure counts as offline but not
  // as undelivered, and startJob rethrows it.
  await test.broker.stop('SIGKILL');

  expect(classifyRpcFailure(await failure)).toBe('offline');
  expect(started).toEqual(['item']);
});
