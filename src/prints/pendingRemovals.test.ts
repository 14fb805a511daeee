/*
 * Checks how a list hides rows whose removal is still pending, with fake timers in place of real
 * waiting. A begun removal ends when the list drops the row or time runs out, while a held one
 * ignores what the list says. The pending rows live outside the hook, so the tests change them
 * directly and must reset them afterwards.
 */
import { act, renderHook } from '@testing-library/react-native';

import {
  HOLD_TIMEOUT_MS,
  REMOVAL_TIMEOUT_MS,
  removalScope,
  resetPendingRemovals,
  rowRemoval,
  useWithoutPendingRemovals,
} from './pendingRemovals';

const QUEUE = removalScope('queue', 'CIEL-A');
const rows = (...keys: string[]) => keys.map((key) => ({ key }));

async function showList(initialRows = rows('a', 'b')) {
  const { result, rerender } = await renderHook((list: { key: string }[]) => useWithoutPendingRemovals(QUEUE, list), {
    initialProps: initialRows,
  });
  // A function, so that each call reads the latest render and not the first one.
  return { shown: () => result.current.map(({ key }) => key), rerender };
}

const { begin, hold, clear } = rowRemoval(QUEUE);
const pass = (ms: number) => act(async () => jest.advanceTimersByTime(ms));

beforeEach(() => jest.useFakeTimers());
// The reset runs while the fake timers are still installed, and inside `act` because it can update
// a list.
afterEach(async () => {
  await act(async () => resetPendingRemovals());
  jest.useRealTimers();
});

it('hides a removed row until the printer drops it, or brings it back when it never does', async () => {
  const { shown, rerender } = await showList();
  await act(async () => begin('a'));
  expect(shown()).toEqual(['b']);
  await rerender(rows('b'));
  // The render before this one ended the removal, so a row that returns under the same key is
  // shown again.
  await rerender(rows('a', 'b'));
  expect(shown()).toEqual(['a', 'b']);

  await act(async () => begin('b'));
  // Stops one millisecond short of the limit; the single one that follows brings the row back.
  await pass(REMOVAL_TIMEOUT_MS - 1);
  expect(shown()).toEqual(['a']);
  await pass(1);
  expect(shown()).toEqual(['a', 'b']);
});

it('keeps a row that waits for its turn hidden whatever the list says, and counts anew when its turn comes', async () => {
  const { shown, rerender } = await showList();
  await act(async () => hold('a'));
  await rerender(rows('b'));
  await rerender(rows('a', 'b'));
  expect(shown()).toEqual(['b']);

  // The hold has one second left when the removal begins. Were its timer to go on, it could bring
  // the row back before the new time is up.
  await pass(HOLD_TIMEOUT_MS - 1000);
  await act(async () => begin('a'));
  await pass(REMOVAL_TIMEOUT_MS - 1);
  expect(shown()).toEqual(['b']);
  await act(async () => clear('a'));
  expect(shown()).toEqual(['a', 'b']);
});

it('hides nothing in another list, nor for the next user', async () => {
  const { shown } = await showList();
  // Same printer and same key, but another list's scope, so the queue keeps its row.
  await act(async () => rowRemoval(removalScope('history', 'CIEL-A')).begin('a'));
  expect(shown()).toEqual(['a', 'b']);
  await act(async () => hold('a'));
  await act(async () => resetPendingRemovals());
  expect(shown()).toEqual(['a', 'b']);
});
