/*
 * Checks that a listener for the back button exists only between the sheet's opening and its
 * closing.
 */
import { act, renderHook } from '@testing-library/react-native';

import type { BackListener } from '../../platform/backTypes';
import { useSheetBackHandler } from './useSheetBackHandler';

/**
 * Jest lifts `jest.mock` above the other code and lets its factory use outer variables only if
 * their names begin with `mock`.
 */
const mockListeners = new Set<BackListener>();
jest.mock('../../platform/back', () => ({
  addBackListener: (listener: BackListener) => {
    mockListeners.add(listener);
    return () => mockListeners.delete(listener);
  },
}));

it('takes the back button only while the sheet is open', async () => {
  const sheet = { current: { dismiss: jest.fn() } };
  const { result } = await renderHook(() => useSheetBackHandler(sheet));
  expect(mockListeners.size).toBe(0);

  await act(async () => result.current.onChange(0));
  // The single `true` shows both that one listener is registered and that it reports the press as
  // handled.
  expect([...mockListeners].map((listener) => listener())).toEqual([true]);
  expect(sheet.current.dismiss).toHaveBeenCalledTimes(1);

  await act(async () => result.current.onChange(-1));
  expect(mockListeners.size).toBe(0);
});
