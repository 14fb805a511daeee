import { createFakeLink } from '../../realtime/commands/fakeLink';
import { resetPrintTransitions } from './printTransitions';
import { runCommand, type CommandedLink } from './runCommand';

const tick = (ms = 0) => jest.advanceTimersByTimeAsync(ms);

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});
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
  await tick(20_000);
  expect(asked.length > 1).toBe(isSentAgain);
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
  expect(await Promise.all(answers)).toEqual([undefined, 'done', 'done']);
});
