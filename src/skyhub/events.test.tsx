import { act, renderHook, waitFor } from '@testing-library/react-native';
import { QueryClientProvider } from '@tanstack/react-query';
import type { ReactNode } from 'react';

import { sendRest } from '../session/restClient';
import { createTestQueryClient } from '../ui/testing';
import { useUnreadEventCount } from './events';

jest.mock('../session/restClient');

it('counts what is not marked as read, and keeps the count when something else answers', async () => {
  const queryClient = createTestQueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={queryClient}>{children}</QueryClientProvider>
  );
  const results = [{ id: 1 }, { id: 2, was_read: false }, { id: 3, was_read: true }];
  const reply = (data: unknown) => ({ status: 200, headers: new Headers(), data });
  jest
    .mocked(sendRest)
    .mockResolvedValueOnce(reply({ results, next: null }))
    .mockResolvedValueOnce(reply('<html>'));

  const { result } = await renderHook(useUnreadEventCount, { wrapper });
  await waitFor(() => expect(result.current).toBe(2));

  await act(() => queryClient.refetchQueries());
  expect(sendRest).toHaveBeenCalledTimes(2);
  expect(result.current).toBe(2);
});
