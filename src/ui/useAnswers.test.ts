import { act, renderHook } from '@testing-library/react-native';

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
