/*
 * Checks when the guide shows and that closing it is remembered, in storage or at least for the
 * run. The hook's module keeps its mark from one test to the next, so their order matters.
 */
import AsyncStorage from '@react-native-async-storage/async-storage';
import { act, renderHook } from '@testing-library/react-native';

import { requestStoreReview } from '../platform/storeReview';
import { markAppGuideSeen } from './boot/seenFlags';
import { useAppGuide } from './useAppGuide';

jest.mock('../platform/storeReview', () => ({ requestStoreReview: jest.fn() }));

const open = async (newAccount = false) => (await renderHook(() => useAppGuide(newAccount))).result;

it('shows the guide on a device that has not seen it, once in a run even when that cannot be stored', async () => {
  jest.useFakeTimers();
  const guide = await open();
  expect(guide.current.isShown).toBe(true);
  // With the flag not stored, only the mark in memory can keep the second guide away.
  jest.mocked(AsyncStorage.setItem).mockRejectedValueOnce(new Error('disk full'));
  await act(async () => guide.current.close());
  expect(guide.current.isShown).toBe(false);
  expect(requestStoreReview).not.toHaveBeenCalled();
  jest.advanceTimersByTime(600);
  expect(requestStoreReview).toHaveBeenCalledTimes(1);
  expect((await open()).current.isShown).toBe(false);
});

it('shows the guide to a new account on a device that has seen it', async () => {
  await markAppGuideSeen();
  expect((await open()).current.isShown).toBe(false);
  // A new account outweighs both the stored flag and the mark that the first test left behind.
  expect((await open(true)).current.isShown).toBe(true);
});
