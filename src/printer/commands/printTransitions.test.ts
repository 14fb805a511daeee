/*
 * Tests how a requested transition overlays the reported status, when it is done and how it
 * expires. The requests live in a store shared by the whole module, so each test must leave it
 * empty; fake timers stand in for the timeouts.
 */
import { act, renderHook } from '@testing-library/react-native';

import { makeJob } from '../model/makers';
import { normalizeSuggestedPrintFromNats } from '../model/normalizeNatsPrints';
import type { PrinterState } from '../model/normalizedStatus';
import {
  beginPrintTransition,
  clearPrintTransition,
  isTransitionDone,
  type PrintTransitionKind,
  refinePrintTransition,
  resetPrintTransitions,
  usePrintTransition,
} from './printTransitions';

beforeEach(() => jest.useFakeTimers());
// The reset comes first, while the fake timers that it has to clear are still installed. It runs
// in `act` because it changes a store that rendered hooks may still read.
afterEach(async () => {
  await act(resetPrintTransitions);
  jest.useRealTimers();
});

test.each<[PrintTransitionKind, PrinterState, PrinterState]>([
  ['pausing', 'printing', 'pausing'],
  ['pausing', 'pausing', 'pausing'],
  ['pausing', 'paused', 'paused'],
  ['pausing', 'offline', 'offline'],
  ['aborting', 'printing', 'aborting'],
  ['aborting', 'pausing', 'aborting'],
  ['aborting', 'paused', 'aborting'],
  ['aborting', 'preprint', 'preprint'],
  ['aborting', 'offline', 'offline'],
  ['starting', 'ready', 'preprint'],
  ['starting', 'finished', 'preprint'],
  ['starting', 'unknown', 'preprint'],
  ['starting', 'not_ready', 'not_ready'],
  ['starting', 'printing', 'printing'],
  ['starting', 'offline', 'offline'],
])('while %s, a printer that reports %s shows as %s', (kind, reported, shown) => {
  // The reported state wins once it has caught up: a pause overlays 'printing' but leaves 'paused'
  // as it is.
  expect(refinePrintTransition({ state: reported, labelKey: 'IDLE', online: true }, kind).state).toBe(shown);
});

test('a start is done as soon as the printer reports a print', () => {
  expect(isTransitionDone({ id: 1, kind: 'starting' }, 'preprint', false)).toBe(false);
  expect(isTransitionDone({ id: 1, kind: 'starting' }, 'preprint', true)).toBe(true);
  // An active print settles only a start; a pause goes on while the state is still 'printing'.
  expect(isTransitionDone({ id: 1, kind: 'pausing' }, 'printing', true)).toBe(false);
});

test('a start brings a print to show at once', async () => {
  const { result } = await renderHook(() => usePrintTransition('A'));
  await act(() => void beginPrintTransition('A', 'starting', normalizeSuggestedPrintFromNats(makeJob())));
  expect(result.current?.print).toMatchObject({
    name: 'Bracket',
    jobGuid: 'job-1',
    guid: null,
    outcome: null,
    currentLayer: 0,
    totalLayers: 200,
    progressPct: 0,
    remainingTimeMs: 7_200_000,
  });
});

test('a failed pause does not take back the abort that followed it', async () => {
  const { result } = await renderHook(() => usePrintTransition('A'));
  let pause = 0;
  let abort = 0;
  await act(() => {
    pause = beginPrintTransition('A', 'pausing');
    abort = beginPrintTransition('A', 'aborting');
    // The abort has already replaced the pause, so the pause's id no longer matches and nothing is
    // cleared.
    clearPrintTransition('A', pause);
  });
  expect(result.current?.kind).toBe('aborting');
  await act(() => clearPrintTransition('A', abort));
  expect(result.current).toBeNull();
});

test('each transition lives its full time, and only its own printer shows it', async () => {
  const { result } = await renderHook(() => [usePrintTransition('A')?.kind, usePrintTransition('B')?.kind]);
  await act(() => void beginPrintTransition('A', 'pausing'));
  await act(() => jest.advanceTimersByTime(20_000));
  await act(() => {
    beginPrintTransition('A', 'aborting');
    beginPrintTransition('B', 'starting');
  });
  // 49,999 ms after the pause began, beyond its 30,000, so a timer left over from it would have
  // ended the abort by now.
  await act(() => jest.advanceTimersByTime(29_999));
  expect(result.current).toEqual(['aborting', 'starting']);
  await act(() => jest.advanceTimersByTime(1));
  expect(result.current).toEqual([undefined, 'starting']);
  // Together with the 30,000 ms already gone, this reaches the 90,000 that a start may last.
  await act(() => jest.advanceTimersByTime(60_000));
  expect(result.current).toEqual([undefined, undefined]);
});
