/*
 * Runs `endSpanListeners` against a minimal client whose listeners sit in a set, with fake timers
 * moving the clock.
 */
import { endSpanListeners } from './endSpanListeners';

test('keeps who listens from the start, and of the later ones those whose navigation can still be measured', () => {
  jest.useFakeTimers();
  const listeners = new Set<() => void>();
  const client = {
    on(_hook: string, callback: () => void) {
      listeners.add(callback);
      return () => void listeners.delete(callback);
    },
  };
  const [lasting, old, young, newest] = [() => {}, () => {}, () => {}, () => {}];
  client.on('spanEnd', lasting);
  endSpanListeners(client as never);

  client.on('spanEnd', old);
  jest.advanceTimersByTime(6 * 60_000);
  client.on('spanEnd', young);
  jest.advanceTimersByTime(6 * 60_000);
  client.on('spanEnd', newest);
  // When `newest` arrives, `old` is 12 minutes old, beyond the limit of 11, and `young` only 6.
  // `lasting` was added before the patch and is not tracked.
  expect([...listeners]).toEqual([lasting, young, newest]);
});
