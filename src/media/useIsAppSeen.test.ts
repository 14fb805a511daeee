/*
 * Checks when the app counts as seen, by sending app state changes by hand under a fake clock.
 * `tell` reaches the listener that the hook registered last, so a hook has to be rendered before
 * the first change is told.
 */
import { act, renderHook } from '@testing-library/react-native';
import { AppState, type AppStateStatus } from 'react-native';

import { underSystemSheet, useIsAppSeen } from './useIsAppSeen';

let tell: (state: AppStateStatus) => Promise<void>;

beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(AppState, 'addEventListener').mockImplementation((_event, listener) => {
    tell = (state) => act(async () => listener(state));
    return { remove: jest.fn() } as unknown as ReturnType<typeof AppState.addEventListener>;
  });
});
afterEach(() => jest.useRealTimers());

it('is not seen behind another app', async () => {
  const { result } = await renderHook(useIsAppSeen);
  await tell('background');
  expect(result.current).toBe(false);
  await tell('active');
  expect(result.current).toBe(true);
});

it('is seen under the share sheet, unless the user has gone on from there', async () => {
  const { result } = await renderHook(useIsAppSeen);
  let close = () => {};
  // The promise stays open until `close` is called, which keeps the count of open sheets at one
  // through both trips to the background.
  const sharing = underSystemSheet(() => new Promise<void>((resolve) => (close = resolve)));
  await tell('background');
  await act(async () => jest.advanceTimersByTime(20_000));
  // Coming back after 20 of the 30 seconds has to clear the timer, or it would fire during the
  // next 60.
  await tell('active');
  await act(async () => jest.advanceTimersByTime(60_000));
  expect(result.current).toBe(true);

  // This time nothing stops the timer, so the app counts as unseen although the sheet is still
  // open.
  await tell('background');
  await act(async () => jest.advanceTimersByTime(60_000));
  expect(result.current).toBe(false);
  // The count of open sheets is shared by the whole module, so it has to fall back to zero before
  // another test runs.
  close();
  await sharing;
});
