/*
 * Lets the answers to a group invitation run against a mocked `sendRest` that keeps its
 * invitations and groups in `service`. The cases differ in what the service did and what the app
 * heard of it: another phone may have answered first, the reply may be lost after the change was
 * made, or the service may fail before it. `show` waits for the first load of the invitations;
 * faults and outside answers are set after that.
 */
import { notifyManager, onlineManager, type QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { HttpError } from '../lib/http';
import { OfflineError } from '../session/askAnew';
import { type RestRequest, sendRest } from '../session/restClient';
import { createTestQueryClient } from '../ui/testing';
import { GROUPS_KEY } from './groups';
import { INVITES_KEY, useAcceptGroupInvite, useDeclineGroupInvite, useMyGroupInvites } from './invites';

jest.mock('../session/restClient');

const INVITE = { id: '1', group: 'Lab' };

let service: { invites: (typeof INVITE)[]; groups: string[]; asked: string[]; fault: 'lost reply' | 500 | null };
let client: QueryClient;

const answerElsewhere = (method: string) => {
  if (method === 'PUT') service.groups.push('Lab');
  service.invites = [];
};

async function answer(request: RestRequest) {
  const { url, method = 'GET' } = request;
  const reply = (data: unknown) => ({ status: 200, headers: new Headers(), data });
  if (method === 'GET') {
    service.asked.push(url);
    if (url === INVITES_KEY[0]) return reply({ results: service.invites });
    return reply(service.groups.map((name, id) => ({ id, name })));
  }
  // The order of these checks matters: a closed invitation gives 404 whatever the fault, a 500
  // leaves the state untouched, and a lost reply comes only after the change has been made.
  if (service.invites.length === 0) throw new HttpError(request, { status: 404 });
  if (service.fault === 500) throw new HttpError(request, { status: 500 });
  answerElsewhere(method);
  if (service.fault) throw new HttpError(request, { code: 'network' });
  return reply(null);
}

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  service = { invites: [INVITE], groups: [], asked: [], fault: null };
  jest.mocked(sendRest).mockImplementation(answer);
  client = createTestQueryClient();
});

// The online state is global to the library, so the offline test would otherwise leave later ones
// without a network.
afterEach(() => onlineManager.setOnline(true));

const useInvites = () => ({
  invites: useMyGroupInvites().data,
  accept: useAcceptGroupInvite().mutateAsync,
  decline: useDeclineGroupInvite().mutateAsync,
});

async function show() {
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  const { result } = await renderHook(useInvites, { wrapper });
  await waitFor(() => expect(result.current).toMatchObject({ invites: [INVITE] }));
  service.asked = [];
  return result;
}

// After a failed request the last column follows from the state that is asked for anew. A lost
// reply to a decline finds the invitation gone and no group "Lab", just what a decline leaves
// behind: "done". A 404 to an accept with "Lab" among the groups gives "joined".
it.each([
  ['an open one is accepted', 'accept', null, null, 'done'],
  ['another phone has accepted it', 'accept', 'PUT', null, 'joined'],
  ['another phone has accepted it', 'decline', 'PUT', null, 'joined'],
  ['another phone has declined it', 'accept', 'DELETE', null, 'closed'],
  ['only the reply got lost', 'accept', null, 'lost reply', 'done'],
  ['only the reply got lost', 'decline', null, 'lost reply', 'done'],
] as const)('%s (%s): the invitation goes', async (_case, way, elsewhere, fault, outcome) => {
  const result = await show();
  service.fault = fault;
  if (elsewhere) answerElsewhere(elsewhere);
  expect(await act(() => result.current[way](INVITE))).toBe(outcome);
  expect(result.current.invites).toEqual([]);
  await waitFor(() => expect(service.asked).toEqual(expect.arrayContaining([INVITES_KEY[0], GROUPS_KEY[0]])));
});

it('sends nothing without a network, and says so at once', async () => {
  const result = await show();
  onlineManager.setOnline(false);
  await act(() => expect(result.current.accept(INVITE)).rejects.toBeInstanceOf(OfflineError));
  // Had the request gone out, the service would have added "Lab".
  expect(service.groups).toEqual([]);
});

it('keeps an invitation that the service could not take the answer to, and asks how it stands', async () => {
  const result = await show();
  service.fault = 500;
  await act(() => expect(result.current.accept(INVITE)).rejects.toMatchObject({ status: 500 }));
  expect(result.current.invites).toEqual([INVITE]);
  expect(service.asked).toContain(INVITES_KEY[0]);
});
