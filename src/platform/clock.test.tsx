/*
 * Checks the shared clock under fake timers that start at noon: readers drawn at different moments
 * change together, are drawn again only for a new value, and catch up when the app becomes active.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { ageInMinutes, useAge } from './clock';

const MINUTE_MS = 60_000;
const NOON = new Date(2026, 4, 12, 12).getTime();

beforeEach(() => jest.useFakeTimers({ now: NOON }));
afterEach(() => jest.useRealTimers());

it('gives the same age to all who show it, whenever they were drawn, and draws only what has changed', async () => {
  const drawn = { early: 0, late: 0 };
  const show = (who: keyof typeof drawn) =>
    renderHook(() => {
      drawn[who] += 1;
      return useAge(NOON);
    });
  const early = await show('early');
  // The late reader appears 58 s into the minute; if it counted from its own start, it would not
  // reach 1 together with the early one 2 s later.
  await act(() => jest.advanceTimersByTime(MINUTE_MS - 2000));
  const late = await show('late');
  expect([early.result.current, late.result.current]).toEqual([0, 0]);
  await act(() => jest.advanceTimersByTime(2000));
  expect([early.result.current, late.result.current]).toEqual([1, 1]);
  // One drawing for the start and one for the step from 0 to 1; the ticks between read an equal
  // value and draw nothing.
  expect(drawn).toEqual({ early: 2, late: 2 });

  await act(() => jest.advanceTimersByTime(59 * MINUTE_MS));
  drawn.early = 0;
  // This goes from minute 60 to minute 119, which still reads as 119 - 59 = 60, so no drawing is
  // due.
  await act(() => jest.advanceTimersByTime(59 * MINUTE_MS));
  expect([early.result.current, drawn.early]).toEqual([60, 0]);

  await late.unmount();
  await act(() => jest.advanceTimersByTime(MINUTE_MS));
  expect(early.result.current).toBe(120);
  await early.unmount();
  // nobody reads it: it lets the phone rest
  jest.advanceTimersByTime(MINUTE_MS);
  expect(jest.getTimerCount()).toBe(0);
});

it('tells the present age as soon as the user comes back', async () => {
  const changed = jest.spyOn(AppState, 'addEventListener');
  const { result } = await renderHook(() => useAge(NOON));
  // the phone stops the app's timers while it is away
  jest.setSystemTime(NOON + 20 * MINUTE_MS);
  // Setting the system time runs no timers, so the test calls the clock's own listener to play the
  // return.
  const [, listener] = changed.mock.calls.at(-1)! as [string, (state: AppStateStatus) => void];
  await act(() => listener('active'));
  expect(result.current).toBe(20);
});

it('is never below nothing, for a time by a clock that runs ahead', () => {
  expect(ageInMinutes(NOON + MINUTE_MS, NOON)).toBe(0);
});
