/*
 * Tests the command hooks as a screen uses them, with a fake link that records each request and
 * lets the test take, refuse or fail it. inView sets the printer that the hook finds when it
 * renders, and settle lets promises and state updates run under fake timers. The tests follow a
 * press through waiting, sending, retrying and ending, also when the screen, the printer in view
 * or the session changes meanwhile.
 */
import { act, renderHook } from '@testing-library/react-native';
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';

import { Status_UserFacingState as UserFacingState } from '../../protocol/velmarin/devlane/tavocielo/v1/status_pb';
import { createFakeLink } from '../../realtime/commands/fakeLink';
import { usePrinterLink, type PrinterLink } from '../../realtime/commands/usePrinterLink';
import { trackEvent } from '../../telemetry/analytics';
import { createTestQueryClient } from '../../ui/testing';
import { makePrintingStatus } from '../model/makers';
import { usePausePrint, useResumePrint } from './commandHooks';
import { resetPrintTransitions } from './printTransitions';
import { COMMAND_LIFETIME_MS } from './runCommand';

jest.mock('../../realtime/commands/usePrinterLink');
/**
 * Jest moves mock factories above the imports and lets them refer to outer variables only if their
 * names begin with "mock".
 */
const mockSignOutListeners = new Set<() => void>();
jest.mock('../../session/session', () => ({
  onSignOutBegin: (listener: () => void) => {
    mockSignOutListeners.add(listener);
    return () => mockSignOutListeners.delete(listener);
  },
}));
// Only trackEvent is replaced. The event names stay real, so the expectations below check the
// strings that are sent.
jest.mock('../../telemetry/analytics', () => ({
  ...jest.requireActual<object>('../../telemetry/analytics'),
  trackEvent: jest.fn(),
}));

/**
 * Takes effect at the next render, so a mounted hook needs a rerender to see another printer.
 */
function inView(link: PrinterLink | null) {
  jest.mocked(usePrinterLink).mockReturnValue(link);
}

/**
 * Shared by all tests in the file. Each test that has a printer gives it a name of its own, which
 * keeps their commands apart.
 */
const queryClient = createTestQueryClient();
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
/**
 * One fake millisecond is enough to run what is due now, but not a retry or a time limit.
 */
const settle = () => act(async () => jest.advanceTimersByTimeAsync(1));

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(trackEvent).mockClear();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});

afterEach(() => {
  resetPrintTransitions();
  jest.useRealTimers();
});

it('sends one command when it is pressed twice, and can be sent again when that one has ended', async () => {
  const printer = createFakeLink('one');
  inView(printer.link);
  const { result } = await renderHook(usePausePrint, { wrapper });

  result.current.mutate('p1');
  // Has the same variable as the press under way, so it is dropped. A different print would wait
  // its turn, as in the next test.
  result.current.mutate('p1');
  await settle();
  expect(result.current.isPending).toBe(true);
  expect(printer.asked).toHaveLength(1);

  printer.asked[0]!.take();
  await settle();
  expect(result.current.isPending).toBe(false);
  result.current.mutate('p1');
  await settle();
  expect(printer.asked).toHaveLength(2);
});

it('keeps a command that waits its turn for the printer it was meant for', async () => {
  const [first, second] = [createFakeLink('two'), createFakeLink('three')];
  inView(first.link);
  const { result, rerender } = await renderHook(usePausePrint, { wrapper });
  result.current.mutate('p1');
  result.current.mutate('p2');
  await settle();
  expect(first.asked).toHaveLength(1);

  inView(second.link);
  await rerender({});
  await settle();
  // The hook now speaks for the second printer, which has nothing under way, although p2 still
  // waits for the first.
  expect(result.current.isPending).toBe(false);
  first.asked[0]!.take();
  await settle();

  expect(first.asked.map(({ fields }) => fields)).toEqual([{ printGuid: 'p1' }, { printGuid: 'p2' }]);
  expect(second.asked).toEqual([]);
});

it('does what was pressed, and tells of it, although its screen has gone', async () => {
  const printer = createFakeLink('four');
  inView(printer.link);
  const { result, unmount } = await renderHook(usePausePrint, { wrapper });
  const onError = jest.fn();
  result.current.mutate('p1');
  result.current.mutate('p2', { onError });
  await settle();

  await unmount();
  printer.asked[0]!.take();
  await settle();
  printer.asked[1]!.refuse('BAD_PARAMETERS');
  await settle();

  // TanStack Query drops callbacks passed to mutate once the component is gone, so this call has
  // to reach the user by another way.
  expect(onError).toHaveBeenCalledTimes(1);
});

it('drops what is under way or waits when the user signs out, and tells nobody', async () => {
  const printer = createFakeLink('seven');
  inView(printer.link);
  const { result } = await renderHook(usePausePrint, { wrapper });
  const results = Promise.all([result.current.mutateAsync('p1'), result.current.mutateAsync('p2')]);
  await settle();

  mockSignOutListeners.forEach((listener) => listener());

  // Both promises resolve with undefined instead of rejecting, so no error handler runs. The
  // second command had not been sent and must not be sent now.
  await expect(results).resolves.toEqual([undefined, undefined]);
  expect(printer.asked).toHaveLength(1);
  expect(trackEvent).not.toHaveBeenCalled();
  // A listener left behind would pile up with each command and keep it alive after its end.
  expect(mockSignOutListeners.size).toBe(0);
});

it('sends nothing that has become too old to be what the user wants', async () => {
  const printer = createFakeLink('five');
  inView(printer.link);
  const { result } = await renderHook(usePausePrint, { wrapper });
  const onError = jest.fn();
  result.current.mutate('p1', { onError });
  await settle();
  printer.asked[0]!.fail('NoResponders');

  // Moves the clock without firing timers, as sleep does. The retry comes due only in the next
  // step and has to find by the clock that its command has expired.
  jest.setSystemTime(Date.now() + COMMAND_LIFETIME_MS + 1); // the phone slept
  await act(async () => jest.advanceTimersByTimeAsync(2000));

  expect(printer.asked).toHaveLength(1);
  expect(onError).toHaveBeenCalledTimes(1);
  expect(trackEvent).toHaveBeenCalledWith(
    'printer_command_failed',
    expect.objectContaining({ command: 'pause', cause: 'timeout', serial: 'five' }),
  );
});

it('ends a pause without a word when the user resumes the same print', async () => {
  const printer = createFakeLink('six');
  inView(printer.link);
  const { result } = await renderHook(() => ({ pause: usePausePrint(), resume: useResumePrint() }), { wrapper });
  const ended = jest.fn();
  result.current.pause.mutate('p1', { onSuccess: ended, onError: ended });
  result.current.pause.mutate('p2');
  await settle();
  // Leaves the pause without an answer, so that it would be tried again if the resume did not take
  // its place.
  printer.asked[0]!.fail('TimeoutError');

  result.current.resume.mutate('p1');
  await settle();
  await act(async () => jest.advanceTimersByTimeAsync(1000));

  // The resume goes ahead of the waiting pause of p2, and the pause of p1 is not repeated after
  // it.
  expect(printer.asked.map(({ name, fields }) => ({ name, ...fields }))).toEqual([
    { name: 'requestPausePrint', printGuid: 'p1' },
    { name: 'requestResumePrint', printGuid: 'p1' },
    { name: 'requestPausePrint', printGuid: 'p2' },
  ]);
  expect(ended).not.toHaveBeenCalled();
});

it('says that a pause which the printer took was never carried out, unless its effect was seen', async () => {
  const printer = createFakeLink('eight');
  inView(printer.link);
  const { result } = await renderHook(usePausePrint, { wrapper });
  const onError = jest.fn();
  const pause = async (printGuid: string) => {
    result.current.mutate(printGuid, { onError });
    await settle();
    printer.asked.at(-1)!.take();
    await settle();
  };

  await pause('print-1');
  // The broadcast shows the pause, so a full minute may pass afterwards without a complaint.
  printer.link.dataStore.setState({ status: makePrintingStatus({}, UserFacingState.PAUSED) });
  await act(async () => jest.advanceTimersByTimeAsync(60_000));
  expect(onError).not.toHaveBeenCalled();

  // The store still holds the paused status from before. It must not count for this print, so the
  // missing effect is reported once within 30 seconds.
  await pause('print-2');
  await act(async () => jest.advanceTimersByTimeAsync(30_000));
  expect(onError).toHaveBeenCalledTimes(1);
});

it('fails at once where no printer can be reached', async () => {
  inView(null);
  const { result } = await renderHook(usePausePrint, { wrapper });

  await expect(act(() => result.current.mutateAsync('p1'))).rejects.toThrow('NATS not connected');
  expect(trackEvent).toHaveBeenCalledWith(
    'printer_command_failed',
    expect.objectContaining({ cause: 'offline', serial: null }),
  );
});
