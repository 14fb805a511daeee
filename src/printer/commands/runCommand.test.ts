/*
 * Runs commands against a fake link whose requests the tests answer, refuse or let fail by hand.
 * They cover repeated sending, superseded answers, the report of a command never carried out, and
 * effects that belong to something else. Time is faked, so waits for retries and transitions pass
 * at once.
 */
import { createFakeLink } from '../../realtime/commands/fakeLink';
import { makePrintingStatus, makeQueueItem } from '../model/makers';
import { resetPrintTransitions } from './printTransitions';
import { runCommand, type CommandedLink } from './runCommand';

/**
 * The async variant also lets pending promises go on, so `tick()` without a time is enough for a
 * command to reach the link.
 */
const tick = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
// Transitions outlive their command and their test, so they are ended before the fake timers go.
afterEach(() => {
  resetPrintTransitions();
  jest.useRealTimers();
});

test.each<[string, boolean, (link: CommandedLink) => Promise<unknown>]>([
  ['start', false, (link) => runCommand('start-job', link, { jobGuid: 'job' })],
  ['queue entry', false, (link) => runCommand('add-to-queue', link, 'job')],
  ['firmware update', false, (link) => runCommand('launch-firmware-update', link, undefined)],
  ['pause', true, (link) => runCommand('pause', link, 'print')],
  ['abort', true, (link) => runCommand('abort', link, 'print')],
])('when the reply to a %s gets lost, it is sent again: %s', async (_command, isSentAgain, give) => {
  const { link, asked } = createFakeLink();
  const end = give(link).catch(() => 'unknown');
  await tick();
  asked[0]!.fail('TimeoutError');
  // Stays within `COMMAND_LIFETIME_MS`, after which `beforeSend` would refuse to send again.
  await tick(20_000);
  expect(asked.length > 1).toBe(isSentAgain);
  // Takes whatever was sent again, so that a repeatable command can end as 'done'.
  asked.slice(1).forEach(({ take }) => take());
  expect(await end).toBe(isSentAgain ? 'done' : 'unknown');
});

test('an answer takes the place of the last one to the same printer, and of none to another', async () => {
  const [one, other] = [createFakeLink('one'), createFakeLink('other')];
  const answers = [
    runCommand('confirm-build-platform', one.link, false),
    runCommand('confirm-build-platform', other.link, true),
    runCommand('confirm-build-platform', one.link, true),
  ];
  await tick();
  [...one.asked, ...other.asked].forEach(({ take }) => take());
  // The first answer gives undefined instead of an error because a later one about the same
  // platform aborted its signal. The other printer's turn has another serial in its key and is
  // untouched.
  expect(await Promise.all(answers)).toEqual([undefined, 'done', 'done']);
});

test.each<[string, (printer: ReturnType<typeof createFakeLink>) => void, number]>([
  ['it had been done before', ({ asked }) => asked[0]!.refuse('REQUESTED_DATA_NOT_FOUND'), 0],
  [
    'the printer cannot be heard',
    ({ asked, link }) => {
      // The reply alone does not end the transition. It expires while the printer is not caught
      // up, and then its silence proves nothing.
      asked[0]!.take();
      link.dataStore.setState({ isCaughtUp: false });
    },
    0,
  ],
  ['the printer says nothing of it', ({ asked }) => asked[0]!.take(), 1],
])('whether an abort was never carried out, when %s', async (_case, answer, times) => {
  const printer = createFakeLink();
  const onNeverDone = jest.fn();
  void runCommand('abort', printer.link, 'print', { onNeverDone });
  await tick();
  answer(printer);
  // Longer than the 30 seconds after which the transition of an abort expires.
  await tick(60_000);
  expect(onNeverDone).toHaveBeenCalledTimes(times);
});

test('a start has failed when the printer refuses it and begins with the job of somebody else', async () => {
  const { link, asked } = createFakeLink();
  const end = runCommand('start-job', link, { jobGuid: 'job-2' }).catch((error: Error) => error.name);
  await tick();
  // A new print does begin, but its job is 'job-1', so it must not pass for the effect of starting
  // 'job-2'.
  link.dataStore.setState({ status: makePrintingStatus({ jobGuid: 'job-1' }) });
  asked[0]!.refuse('TASK_REQUEST_IN_PROGRESS');
  await tick(20_000);
  expect(await end).toBe('RpcFailureError');
});

test('a second copy in the queue is not taken for done because the first one shows', async () => {
  const { link, asked } = createFakeLink();
  // An empty queue, not an unknown one, gives the copies a count of zero to start from.
  link.dataStore.setState({ printQueue: [] });
  const ends = ['first', 'second'].map(() =>
    runCommand('add-to-queue', link, 'job').catch((error: Error) => error.name),
  );
  await tick();
  asked[0]!.take();
  // heard together with the reply
  setTimeout(() => link.dataStore.setState({ printQueue: [makeQueueItem('job')] }), 0);
  await tick(1);
  // The one copy in the queue belongs to the first command, so the second, whose reply is lost,
  // has nothing to show for it.
  asked[1]!.fail('TimeoutError');
  await tick(20_000);
  expect(await Promise.all(ends)).toEqual(['done', 'NoAnswerError']);
});
