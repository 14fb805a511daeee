/*
 * Checks what carryOut makes of replies, refusals, lost requests and broadcasts. The first group
 * runs on fake timers over a fake link: a test settles the recorded requests by hand and writes
 * broadcasts into the data store. The second group sends commands through a broker started anew
 * for each test, to a test printer that answers, keeps silent or does not listen. Both look at the
 * outcome and at how often something was asked.
 */
import type { MessageInitShape } from '@bufbuild/protobuf';
import type { NatsConnection } from '@nats-io/nats-core';

import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { ReplyPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_pause_print_pb';
import { ReplyStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/reply_start_print_pb';
import { RequestPausePrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_pause_print_pb';
import { RequestStartPrintSchema } from '../../protocol/velmarin/devlane/shared/v1/request_start_print_pb';
import { createNatsDataStore } from '../broadcasts/dataStore';
import type { NatsBrokerConnection } from '../broker/brokerConnection';
import { ask } from '../services/sendRequest';
import { startTestBroker, type TestBroker, type TestPrinter } from '../testBroker';
import { carryOut, COMMAND_LIMITS, type Command } from './carryOut';
import { createFakeLink } from './fakeLink';
import { openPrinterAccess } from './printerLink';
import { classifyRpcFailure, NoAnswerError, RpcFailureError } from './rpcFailure';

const PAUSE = 'print.request.pause';
const START = 'print.request.start';
const signal = new AbortController().signal;

/** Its effect shows as a job among the favourites. */
const command = (changes: Partial<Command> = {}): Command => ({
  request: ask('requestPausePrint', { printGuid: 'p1' }),
  isRepeatable: true,
  // A field is null until the printer has said something new about it, and that counts as no
  // effect.
  hasEffect: ({ favoriteJobGuids }) => favoriteJobGuids?.includes('done') ?? false,
  ...changes,
});

/**
 * Handles the rejection at once, so that a test can await it late, and makes an unexpected success
 * visible as a value.
 */
const failureOf = (outcome: Promise<unknown>) =>
  outcome.then(
    () => 'no failure',
    (error: unknown) => error,
  );

describe('finds out what became of a command', () => {
  beforeEach(() => jest.useFakeTimers());
  afterEach(() => jest.useRealTimers());

  const DONE = { favoriteJobGuids: ['done'] };
  // Even with 0 ms this lets pending promise callbacks run, which the fake clock alone would not
  // do.
  const tick = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

  // Starts a command without waiting for its outcome: end() gives 'open' until the promise
  // settles, then the result or the error. What is in `known` enters the store before carryOut
  // begins, so it counts as known before the command.
  async function give(changes?: Partial<Command>, known = {}, isAway = false) {
    const { link, asked } = createFakeLink();
    link.isAway = async () => isAway;
    link.dataStore.setState(known);
    let end: unknown = 'open';
    carryOut(link, command(changes), { signal }).then(
      (done) => (end = done),
      (error: unknown) => (end = error),
    );
    await tick();
    return { asked, say: link.dataStore.setState, end: () => end };
  }

  test('done, when the effect is seen, and not asked again', async () => {
    const { asked, say, end } = await give();
    say(DONE);
    // Takes the effect away again before the command could go on. Having been seen once must be
    // enough.
    say({ favoriteJobGuids: [] });
    await tick();
    expect(end()).toBe('done');
    // The effect has aborted the attempts, so this late timeout leads to no repeat, although a
    // pause is repeatable and 20 s would leave time for one.
    asked[0]!.fail('TimeoutError');
    await tick(20_000);
    expect(asked).toHaveLength(1);
  });

  test('a start is done as soon as its print is seen, whenever the reply comes', async () => {
    const { say, end } = await give({ isRepeatable: false });
    // A start is not repeatable, but it is no addition either, so the effect ends the wait for a
    // reply that never comes.
    say(DONE);
    await tick();
    expect(end()).toBe('done');
  });

  test('what was known before the press shows nothing', async () => {
    const { asked, say, end } = await give({}, DONE);
    // News about another field must not make the old favourites count as an effect. Only the reply
    // below settles the command.
    say({ jobs: [] });
    await tick();
    expect(end()).toBe('open');
    asked[0]!.take();
    await tick();
    expect(end()).toBe('done');
  });

  test('unknown, when no reply comes and nothing is seen for 10 s', async () => {
    const { asked, end } = await give({ isRepeatable: false });
    // A closed connection leaves open whether the request arrived, so carryOut remembers it as
    // lost and lets the broadcasts decide.
    asked[0]!.fail('RequestError', 'connection closed');
    // The decision time of 10,000 ms counts from the sending, and the fake clock has not moved
    // since: at 9,999 the command is open, one more millisecond ends it.
    await tick(9_999);
    expect(end()).toBe('open');
    await tick(1);
    expect(end()).toBeInstanceOf(NoAnswerError);
    expect(classifyRpcFailure(end())).toBe('offline');
    expect(asked).toHaveLength(1);
  });

  test('a repeat waits until the printer has been heard over the new link', async () => {
    const { asked, say, end } = await give();
    // Once a request is lost, the next attempt waits up to 2000 ms for isCaughtUp before it sends.
    // So after 1000 ms still only one request is out.
    say({ isCaughtUp: false });
    asked[0]!.fail('RequestError', 'connection closed');
    await tick(1000);
    expect(asked).toHaveLength(1);
    // The effect comes together with the catching up and aborts the attempts, so the waiting
    // repeat is dropped and not sent.
    say({ ...DONE, isCaughtUp: true });
    await tick();
    expect(end()).toBe('done');
    expect(asked).toHaveLength(1);
  });

  // With no reply lost, broadcasts turn only a refusal about the printer's state into 'alreadySo',
  // and never one of an addition, whose effect may be somebody else's. A code that the command
  // itself lists in alreadySo needs no broadcast at all.
  test.each<[string, keyof typeof ReplyError, Partial<Command>, object | null, string]>([
    ['somebody else was quicker', 'INVALID_STATE_FOR_REQUEST', {}, DONE, 'alreadySo'],
    ['the printer cannot do it now', 'INVALID_STATE_FOR_REQUEST', {}, null, 'refused'],
    ['the printer does not want it', 'BAD_PARAMETERS', {}, DONE, 'refused'],
    ['somebody else added the same', 'TASK_REQUEST_IN_PROGRESS', { isAddition: true }, DONE, 'refused'],
    [
      'nothing is left to do',
      'REQUESTED_DATA_NOT_FOUND',
      { alreadySo: ['REQUESTED_DATA_NOT_FOUND'] },
      null,
      'alreadySo',
    ],
  ])('refused: %s', async (_case, code, changes, told, expected) => {
    const { asked, say, end } = await give(changes);
    asked[0]!.refuse(code);
    await tick(1);
    // Comes 1 ms after the refusal, within the 500 ms that carryOut still watches for the effect.
    if (told) say(told);
    await tick(COMMAND_LIMITS.refusalMs);
    expect(end() instanceof RpcFailureError ? 'refused' : end()).toBe(expected);
  });

  // When all attempts met no responder, nothing can have been done, and carryOut asks isAway to
  // tell a printer that is off from one that lacks the command.
  test.each([
    ['is offline when it gives no sign of life either', true, 'PrinterAwayError'],
    ['lacks the command when it does', false, 'NoResponders'],
  ])('a printer in which nobody takes a request %s', async (_case, isAway, name) => {
    const { asked, end } = await give({}, {}, isAway);
    // Uses up the three attempts. Each 2000 ms tick covers the longest pause allowed between two
    // of them.
    for (let attempt = 0; attempt < 3; attempt += 1) {
      asked[attempt]!.fail('NoResponders');
      await tick(2000);
    }
    expect(end()).toMatchObject({ name });
  });

  test('a printer that does not answer is asked for a sign of life while its reply may still come', async () => {
    const isAway = jest.fn(async () => true);
    const { link, asked } = createFakeLink();
    link.isAway = isAway;
    // The failure comes during the ticks below, before the test awaits it, so it needs a handler
    // from the start.
    const failure = failureOf(carryOut(link, command({ isRepeatable: false }), { signal }));
    await tick();
    asked[0]!.fail('TimeoutError');
    await tick();
    expect(isAway).toHaveBeenCalledTimes(1);
    await tick(COMMAND_LIMITS.decisionMs);
    expect(await failure).toBeInstanceOf(NoAnswerError);
  });

  // Nothing new is heard in either case. For a repeatable command carryOut finally judges by the
  // whole store, where the old favourites show the wanted state. For a start they may stem from an
  // earlier print, so the refusal stands.
  test.each([
    ['a pause is refused because the print was paused before', true, 'alreadySo'],
    ['a start is no success because its job was printing before', false, expect.any(RpcFailureError)],
  ])('%s', async (_case, isRepeatable, expected) => {
    const { asked, end } = await give({ isRepeatable }, DONE);
    asked[0]!.refuse('TASK_REQUEST_IN_PROGRESS');
    await tick(COMMAND_LIMITS.refusalMs);
    expect(end()).toEqual(expected);
  });

  test('a refusal over a new link is judged when the printer has been heard over it', async () => {
    const { asked, say, end } = await give();
    say({ isCaughtUp: false });
    asked[0]!.refuse('INVALID_STATE_FOR_REQUEST');
    // The 500 ms after a refusal begin only when the printer has been heard again, for which
    // carryOut waits up to 10 s. So the command is still open after 3 s.
    await tick(3000);
    expect(end()).toBe('open');
    say({ ...DONE, isCaughtUp: true });
    await tick();
    expect(end()).toBe('alreadySo');
  });

  test('after a sleep of the phone the printer has time to show what it did', async () => {
    const { asked, say, end } = await give({ isRepeatable: false });
    // Moves the clock by an hour without firing timers, as a sleeping phone does. More than three
    // decision times have passed, so carryOut grants a full 10 s from now. Without that rule only
    // 500 ms would be left, and the news after 5 s would come too late.
    jest.setSystemTime(Date.now() + 3_600_000);
    asked[0]!.fail('TimeoutError');
    await tick(5000);
    say(DONE);
    await tick();
    expect(end()).toBe('done');
  });

  // A refusal shows that the first request did nothing, so the other one may follow. After a
  // timeout the first may have started its print, and asking for the other could print twice.
  test.each<[string, (asked: ReturnType<typeof createFakeLink>['asked']) => void, string[]]>([
    ['after a refusal', ([first]) => first!.refuse('REQUESTED_DATA_NOT_FOUND'), ['item', 'job']],
    ['never when it may have worked', ([first]) => first!.fail('TimeoutError'), ['item']],
  ])('asks otherwise %s', async (_case, answer, expected) => {
    const otherwise = ask('requestStartPrint', { jobGuid: 'job' });
    const request = { ...ask('requestStartJobFromQueue', { queueItemGuid: 'item' }), otherwise };
    const { asked } = await give({ request, isRepeatable: false });
    answer(asked);
    await tick(20_000);
    expect(asked.flatMap(({ fields }) => Object.values(fields))).toEqual(expected);
  });
});

describe('over a real broker', () => {
  // Hides jest's own `test` within this group, so the cases here are declared with `it`.
  let test: TestBroker;
  let printer: TestPrinter;
  let connection: NatsConnection;
  // Reads the variable at each call, so it gives the connection of the current test. Its call
  // count shows how many attempts asked for one.
  const connect = jest.fn(async () => connection);
  const broker = {
    waitForConnection: connect,
    checkConnection: async () => {},
    getHealth: () => ({ isRealtimeUnavailable: false }),
  } as unknown as NatsBrokerConnection;
  // Nothing feeds broadcasts into the store here, so waiting for them is cut short. Reply time and
  // retries stay as they are in COMMAND_LIMITS.
  const limits = { ...COMMAND_LIMITS, decisionMs: 50, catchUpMs: 1, refusalMs: 1 };
  const start = command({ request: ask('requestStartPrint', { jobGuid: 'j1' }), isRepeatable: false });

  interface Terms {
    serial?: string;
    model?: 'tavocielo' | 'tavonook';
    decisionMs?: number;
  }
  const give = (
    what: Command,
    { serial = 'ab_12', model = 'tavocielo', decisionMs = limits.decisionMs }: Terms = {},
  ) => {
    const { askPrinter } = openPrinterAccess(broker, model, serial);
    return carryOut({ askPrinter, dataStore: createNatsDataStore(), isAway: async () => false }, what, {
      signal,
      limits: { ...limits, decisionMs },
    });
  };

  beforeEach(async () => {
    // Clears the recorded calls but keeps the default implementation.
    connect.mockClear();
    test = await startTestBroker();
    printer = await test.startPrinter('tavocielo', 'ab_12');
    connection = await test.connect();
  });
  afterEach(() => test.close());

  async function setListening(commands: boolean) {
    test.broker.printers.get('ab_12')!.commands = commands;
    await test.broker.apply();
  }

  /** Answers the pause requests with the given replies in turn; null keeps silent. */
  async function answerPauses(...replies: (MessageInitShape<typeof ReplyPausePrintSchema> | null)[]) {
    const printGuids: string[] = [];
    let arrive = () => {};
    const arrived = new Promise<void>((resolve) => (arrive = resolve));
    await printer.answer(PAUSE, RequestPausePrintSchema, ReplyPausePrintSchema, ({ printGuid }) => {
      printGuids.push(printGuid);
      arrive();
      // The guid is added first, so the first request reads index 0. A request beyond the last
      // given reply finds nothing there and gets silence.
      return replies[printGuids.length - 1] ?? null;
    });
    return { printGuids, arrived };
  }

  /** The printer hears every start and says nothing. */
  async function hearStarts() {
    const jobs: string[] = [];
    let arrive = () => {};
    const arrived = new Promise<void>((resolve) => (arrive = resolve));
    await printer.answer(START, RequestStartPrintSchema, ReplyStartPrintSchema, ({ jobGuid }) => {
      jobs.push(jobGuid);
      arrive();
      return null;
    });
    return { jobs, arrived };
  }

  it('never repeats a refused command, and names the refusal', async () => {
    const refusal = { replyError: ReplyError.BAD_PARAMETERS, errorMessage: 'No' };
    const { printGuids } = await answerPauses({ reply: { case: 'failure', value: refusal } });

    expect(String(await failureOf(give(command())))).toBe('RpcFailureError: No (BAD_PARAMETERS)');
    expect(printGuids).toEqual(['p1']);
  });

  it('sends a pause again over the new link', async () => {
    const { printGuids, arrived } = await answerPauses(null, {
      reply: { case: 'printPaused', value: { printGuid: 'p1' } },
    });
    // a busy machine is slow to connect
    const pausing = give(command(), { decisionMs: COMMAND_LIMITS.decisionMs });
    // The printer must have the request before the link closes, so that the reply is what gets
    // lost.
    await arrived;
    // Has to be in place before the close: by default the repeat would get the old connection,
    // which is then closed.
    connect.mockReturnValueOnce(test.connect());
    await connection.close();

    await expect(pausing).resolves.toBe('done');
    expect(printGuids).toHaveLength(2);
  });

  it('does not start a second print when the first request was lost with its link', async () => {
    const { jobs, arrived } = await hearStarts();
    const failure = failureOf(give(start));
    await arrived;
    // The start has arrived and its reply cannot come any more. As it is not repeatable, carryOut
    // asks for no second connection and gives up after the short decision time.
    await test.broker.stop('SIGKILL');

    expect(await failure).toBeInstanceOf(NoAnswerError);
    expect(jobs).toEqual(['j1']);
    expect(connect).toHaveBeenCalledTimes(1);
  });

  it('starts a print again when nobody was there to hear the first request', async () => {
    await printer.answer(START, RequestStartPrintSchema, ReplyStartPrintSchema, () => ({
      reply: { case: 'printStarted' as const, value: { printGuid: 'p1' } },
    }));
    await setListening(false);
    // The first attempt meets nobody, and the printer begins to listen only when the second asks
    // for its connection. A request that nobody took cannot have printed, so even a start may go
    // out again.
    connect.mockResolvedValueOnce(connection).mockImplementationOnce(async () => {
      await setListening(true);
      return connection;
    });

    await expect(give(start)).resolves.toBe('done');
    expect(connect).toHaveBeenCalledTimes(2);
  });

  it('gives up after three attempts that reach nobody', async () => {
    await setListening(false);
    expect(classifyRpcFailure(await failureOf(give(start)))).toBe('noResponders');
    expect(connect).toHaveBeenCalledTimes(3);
  });

  // None of these failures can be mended by another attempt, hence a single call of connect.
  it.each([
    ['a printer of someone else', () => give(command(), { serial: 'not_mine' }), 'denied'],
    ['a serial that is a wildcard', () => give(command(), { serial: '*' }), 'unknown'],
    [
      'a mixer that the model lacks',
      () => give(command({ request: ask('requestConfirmTankMixer', {}) }), { model: 'tavonook' }),
      'unknown',
    ],
  ])('fails at once for %s', async (_case, send, cause) => {
    const failure = await failureOf(send());
    expect(classifyRpcFailure(failure)).toBe(cause);
    // Rules out a success by itself, as the text 'no failure' might also be classified as
    // 'unknown'.
    expect(failure).not.toBe('no failure');
    expect(connect).toHaveBeenCalledTimes(1);
  });
});
