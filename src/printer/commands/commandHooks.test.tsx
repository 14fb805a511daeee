import { act, renderHook } from '@testing-library/react-native';
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';

import { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import { createNatsDataStore, type NatsDataState } from '../../realtime/broadcasts/dataStore';
import { useNatsDataStore } from '../../realtime/PrinterNatsProvider';
import { RpcFailureError } from '../../realtime/commands/rpcFailure';
import { usePrinterNatsContext, type PrinterNatsContextValue } from '../../realtime/commands/usePrinterNatsContext';
import { trackEvent } from '../../telemetry/analytics';
import { createTestQueryClient } from '../../ui/testing';
import { makePrintingStatus, makeStatus } from '../model/makers';
import { usePausePrint, useStartJob } from './commandHooks';
import { COMMAND_LIFETIME_MS } from './runCommand';

jest.mock('../../realtime/commands/usePrinterNatsContext');
jest.mock('../../realtime/PrinterNatsProvider');
const mockSignOutListeners = new Set<() => void>();
jest.mock('../../session/session', () => ({
  onSignOutBegin: (listener: () => void) => {
    mockSignOutListeners.add(listener);
    return () => mockSignOutListeners.delete(listener);
  },
}));
jest.mock('../../telemetry/analytics', () => ({
  ...jest.requireActual<object>('../../telemetry/analytics'),
  trackEvent: jest.fn(),
}));

interface SentPause {
  printGuid: string;
  signal: AbortSignal;
  answer: () => void;
  fail: (error: Error) => void;
}

/** A printer that lets the test answer each pause. */
function makePrinter(natsSerial: string) {
  const pauses: SentPause[] = [];
  const pausePrint = (printGuid: string, { signal }: { signal: AbortSignal }) =>
    new Promise((resolve, reject) => {
      pauses.push({ printGuid, signal, answer: () => resolve({ reply: {} }), fail: reject });
      signal.addEventListener('abort', () => reject(new Error('Aborted')));
    });
  return { pauses, context: { natsSerial, pausePrint } as unknown as PrinterNatsContextValue };
}

function inView(context: PrinterNatsContextValue | null) {
  jest.mocked(usePrinterNatsContext).mockReturnValue(context);
}

const queryClient = createTestQueryClient();
const wrapper = ({ children }: { children: ReactNode }) => (
  <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
);
const settle = () => act(async () => jest.advanceTimersByTimeAsync(1));

beforeEach(() => {
  jest.useFakeTimers();
  jest.mocked(trackEvent).mockClear();
  jest.mocked(useNatsDataStore).mockReturnValue(createNatsDataStore());
  jest.spyOn(console, 'warn').mockImplementation(() => {});
});

afterEach(() => jest.useRealTimers());

it('sends one command when it is pressed twice, and can be sent again when that one has ended', async () => {
  const printer = makePrinter('one');
  inView(printer.context);
  const { result } = await renderHook(usePausePrint, { wrapper });

  result.current.mutate('p1');
  result.current.mutate('p1');
  await settle();
  expect(result.current.isPending).toBe(true);
  expect(printer.pauses).toHaveLength(1);

  printer.pauses[0]!.answer();
  await settle();
  expect(result.current.isPending).toBe(false);
  result.current.mutate('p1');
  await settle();
  expect(printer.pauses).toHaveLength(2);
});

it('keeps a command that waits its turn for the printer it was meant for', async () => {
  const [first, second] = [makePrinter('two'), makePrinter('three')];
  inView(first.context);
  const { result, rerender } = await renderHook(usePausePrint, { wrapper });
  result.current.mutate('p1');
  result.current.mutate('p2');
  await settle();
  expect(first.pauses).toHaveLength(1);

  inView(second.context);
  await rerender({});
  await settle();
  expect(result.current.isPending).toBe(false);
  first.pauses[0]!.answer();
  await settle();

  expect(first.pauses.map(({ printGuid }) => printGuid)).toEqual(['p1', 'p2']);
  expect(second.pauses).toEqual([]);
});

it('does what was pressed, and tells of it, although its screen has gone', async () => {
  const printer = makePrinter('four');
  inView(printer.context);
  const { result, unmount } = await renderHook(usePausePrint, { wrapper });
  const onError = jest.fn();
  result.current.mutate('p1');
  result.current.mutate('p2', { onError });
  await settle();

  await unmount();
  printer.pauses[0]!.answer();
  await settle();
  printer.pauses[1]!.fail(new Error('refused'));
  await settle();

  expect(onError).toHaveBeenCalledTimes(1);
});

it('drops what is under way or waits when the user signs out, and tells nobody', async () => {
  const printer = makePrinter('seven');
  inView(printer.context);
  const { result } = await renderHook(usePausePrint, { wrapper });
  const results = Promise.all([result.current.mutateAsync('p1'), result.current.mutateAsync('p2')]);
  await settle();

  mockSignOutListeners.forEach((listener) => listener());

  await expect(results).resolves.toEqual([undefined, undefined]);
  expect(printer.pauses).toHaveLength(1);
  expect(trackEvent).not.toHaveBeenCalled();
  expect(mockSignOutListeners.size).toBe(0);
});

it('gives up a command that has become too old to be what the user wants', async () => {
  const printer = makePrinter('five');
  inView(printer.context);
  const { result } = await renderHook(usePausePrint, { wrapper });
  const onError = jest.fn();
  result.current.mutate('p1', { onError });

  await act(async () => jest.advanceTimersByTimeAsync(COMMAND_LIFETIME_MS));

  expect(printer.pauses[0]!.signal.aborted).toBe(true);
  expect(onError).toHaveBeenCalledTimes(1);
  expect(trackEvent).toHaveBeenCalledWith(
    'printer_command_failed',
    expect.objectContaining({ command: 'pause', cause: 'timeout', serial: 'five' }),
  );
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

const named = (name: string, message = '') => Object.assign(new Error(message), { name });
const idle = { status: makeStatus() };
const printing = { status: makePrintingStatus({ jobGuid: 'job-1' }) };

it.each<[string, Error, Partial<NatsDataState>, Partial<NatsDataState>, boolean]>([
  ['the printer has begun although its reply got lost', named('TimeoutError'), idle, printing, true],
  ['the printer does not begin', named('TimeoutError'), idle, idle, false],
  ['the link is lost and its return shows the print', named('RequestError', 'connection closed'), idle, printing, true],
  ['the link is lost and its return shows no print', named('RequestError', 'connection closed'), idle, idle, false],
  ['the printer refuses', new RpcFailureError(ReplyError.INVALID_STATE_FOR_REQUEST, ''), idle, printing, false],
  ['the job was printing before', named('TimeoutError'), printing, printing, false],
])('tells of a start what became of it: %s', async (_case, failure, before, after, hasWorked) => {
  const store = createNatsDataStore();
  store.setState(before);
  jest.mocked(useNatsDataStore).mockReturnValue(store);
  const startPrint = async () => {
    if (failure.name !== 'RequestError') store.setState(after);
    throw failure;
  };
  inView({ natsSerial: 'six', startPrint } as unknown as PrinterNatsContextValue);
  const { result } = await renderHook(() => useStartJob('dashboard'), { wrapper });
  const callbacks = { onSuccess: jest.fn(), onError: jest.fn() };

  result.current.mutate({ jobGuid: 'job-1' }, callbacks);
  await settle();
  store.setState(after);
  await act(async () => jest.advanceTimersByTimeAsync(10_000));

  expect(callbacks.onSuccess).toHaveBeenCalledTimes(hasWorked ? 1 : 0);
  expect(callbacks.onError).toHaveBeenCalledTimes(hasWorked ? 0 : 1);
});
