import { act, renderHook } from '@testing-library/react-native';

import { whenDrawn } from '../platform/whenDrawn';
import { DECISION_MS } from './decisionTime';
import { useAnswers } from './useAnswers';

beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());

test('what opens answers once it can have been read, no more when it closes, and so each time', async () => {
  const { result, rerender } = await renderHook(useAnswers, { initialProps: false });
  for (const _opening of ['first', 'second']) {
    await rerender(true);
    expect(result.current).toBe(false);
    await act(async () => jest.advanceTimersByTime(DECISION_MS));
    expect(result.current).toBe(false);
    await act(async () => jest.advanceTimersByTime(1));
    expect(result.current).toBe(true);
    await rerender(false);
    expect(result.current).toBe(false);
  }
});

test('a busy app that hears late of the frame counts from the frame', async () => {
  const busyMs = 300;
  jest.mocked(whenDrawn).mockImplementationOnce((tell) => {
    const timer = setTimeout(tell, busyMs, performance.now());
    return () => clearTimeout(timer);
  });
  const { result } = await renderHook(useAnswers, { initialProps: true });
  await act(async () => jest.advanceTimersByTime(DECISION_MS - 1));
  expect(result.current).toBe(false);
  await act(async () => jest.advanceTimersByTime(1));
  expect(result.current).toBe(true);
});
