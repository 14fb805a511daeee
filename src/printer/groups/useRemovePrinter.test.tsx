/*
 * Runs the removal hook against a small fake service that can refuse, lose its reply or take the
 * network down. The groups load first, then one removal starts and fake time moves on by 30
 * seconds. What counts is whether the mutation resolves or with which error name it rejects.
 */
import { notifyManager, onlineManager, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { HttpError } from '../../lib/http';
import { type RestRequest, sendRest } from '../../session/restClient';
import { useGroups } from '../../skyhub/groups';
import { createTestQueryClient } from '../../ui/testing';
import { useRemovePrinter } from './useRemovePrinter';

jest.mock('../../session/restClient', () => ({ sendRest: jest.fn() }));

interface Fault {
  /** Somebody else removes it first. */
  isGone?: boolean;
  isLost?: boolean;
  status?: number;
  /** The network goes with the reply. */
  offlineMs?: number;
}

/** A group's printers, from which the service takes one when it is asked to, and fails when told to. */
function createService(printers: string[], { isLost, status, offlineMs }: Fault) {
  return async (request: RestRequest) => {
    // Also meets the requests that ask for the groups again after a lost reply, so these get no
    // answer while the network is away.
    if (!onlineManager.isOnline()) throw new HttpError(request, { code: 'network' });
    const reply = (data?: unknown) => ({ status: 200, headers: new Headers(), data });
    // Sends a copy of the list, so that a later splice or shift does not change a reply already
    // given.
    if (request.method !== 'DELETE') return reply([{ id: 1, printers: [...printers] }]);
    // Comes before the splice: a refused removal leaves the printer in its group.
    if (status) throw new HttpError(request, { status });
    printers.splice(printers.indexOf('Robin'), 1);
    if (offlineMs) {
      onlineManager.setOnline(false);
      setTimeout(() => onlineManager.setOnline(true), offlineMs);
    }
    // The printer has left by now, so asking for the groups again can show that the removal
    // worked.
    if (isLost) throw new HttpError(request, { code: 'network' });
    return reply();
  };
}

// Query's default scheduler waits for a timer, which would stand still under fake ones. This hook
// runs before they are installed, so it hands over the real queueMicrotask.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => jest.useFakeTimers());
// The case with 60 seconds ends while still offline, and the next one must not start that way.
afterEach(() => {
  onlineManager.setOnline(true);
  jest.useRealTimers();
});

test.each<[string, Fault, string]>([
  ['removed', {}, 'removed'],
  ['the reply is lost', { isLost: true }, 'removed'],
  ['the network goes with the reply and comes back in time', { isLost: true, offlineMs: 8000 }, 'removed'],
  ['the network goes with the reply', { isLost: true, offlineMs: 60_000 }, 'UnansweredError'],
  ['somebody else was quicker', { isGone: true, status: 404 }, 'removed'],
  ['the service refuses', { status: 403 }, 'HttpError'],
])('%s', async (_what, fault, heard) => {
  const printers = ['Robin', 'Hawk'];
  jest.mocked(sendRest).mockImplementation(createService(printers, fault));
  const client = createTestQueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const { result } = await renderHook(() => ({ groups: useGroups().data, removal: useRemovePrinter() }), { wrapper });
  await act(() => jest.advanceTimersByTimeAsync(100));
  // Robin stands first in the list. It goes after the groups were loaded, so the hook still
  // believes it is there.
  if (fault.isGone) printers.shift();
  // Both handlers are attached before time moves, so a rejection turns into a name instead of
  // going unhandled.
  const outcome = result.current.removal.mutateAsync({ groupId: '1', serial: 'Robin' }).then(
    () => 'removed',
    (error: Error) => error.name,
  );
  // Longer than the 8 seconds of the one outage and shorter than the 60 of the other.
  await act(() => jest.advanceTimersByTimeAsync(30_000));
  expect(await outcome).toBe(heard);
});
