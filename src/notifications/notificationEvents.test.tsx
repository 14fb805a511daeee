/*
 * Runs the unread count hook against a mocked REST client and a real query cache: one good page
 * first, then a reply that is no page of events.
 */
import { act, renderHook, waitFor } from '@testing-library/react-native';
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';

import { customInstance } from '../session/restClient';
import { createTestQueryClient } from '../ui/testing';
import { useUnreadEventCount } from './notificationEvents';

jest.mock('../session/restClient');

it('counts what is not marked as read, and keeps the count when something else answers', async () => {
  const queryClient = createTestQueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  );
  const results = [{ id: 1 }, { id: 2, was_read: false }, { id: 3, was_read: true }];
  // The string makes fetchEventPage throw, so the refetch fails and the cached page stays.
  jest.mocked(customInstance).mockResolvedValueOnce({ results, next: null }).mockResolvedValueOnce('<html>');

  const { result } = await renderHook(useUnreadEventCount, { wrapper });
  await waitFor(() => expect(result.current).toBe(2));

  await act(() => queryClient.refetchQueries());
  // Proves that the bad reply was really fetched; otherwise an unchanged 2 would show nothing.
  expect(customInstance).toHaveBeenCalledTimes(2);
  expect(result.current).toBe(2);
});
