/*
 * Runs the event hooks against a small paged service held in memory, with `sendRest` mocked so
 * that no request leaves the test. The list tests add events with `happen`, then refetch or load a
 * further page and compare the ids with a countdown. Because the ids are consecutive, a gap or a
 * duplicate shows at once. `events` and `asked` are refilled before each test, and `show` makes a
 * new `client`.
 */
import { focusManager, notifyManager, type QueryClient, QueryClientProvider } from '@tanstack/react-query';
import { act, renderHook, waitFor } from '@testing-library/react-native';
import type { ReactNode } from 'react';

import { type RestRequest, sendRest } from '../session/restClient';
import { createTestQueryClient } from '../ui/testing';
import {
  EVENTS_KEY,
  readKnownEvents,
  useEvents,
  useMarkEventAsRead,
  useMoreEvents,
  useUnreadEventCount,
} from './events';

jest.mock('../session/restClient');

/** Newest first, numbered as they happened. */
let events: { id: number; was_read?: boolean }[];
let asked: number[];
let client: QueryClient;

const happen = (count: number) => {
  const newest = events[0]?.id ?? 0;
  events = [...Array.from({ length: count }, (_, index) => ({ id: newest + count - index })), ...events];
};

function service({ params }: RestRequest) {
  const { page } = params as { page: number };
  asked.push(page);
  // Pages are cut from the list as it stands now, so new events push older ones to later pages.
  // Page 3 of 50 events starts at index 40, and as there is no `events[60]`, `next` is null.
  const start = (page - 1) * 20;
  const results = events.slice(start, start + 20);
  return { status: 200, headers: new Headers(), data: { results, next: events[start + 20] ? 'more' : null } };
}

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  events = [];
  asked = [];
  happen(50);
  jest.mocked(sendRest).mockImplementation(async (request) => service(request));
});

async function show<T, Props>(hook: (props: Props) => T, initialProps?: Props) {
  client = createTestQueryClient();
  const wrapper = ({ children }: { children: ReactNode }) => (
    <QueryClientProvider client={client}>{children}</QueryClientProvider>
  );
  return renderHook(hook, { wrapper, initialProps });
}

const useList = () => ({ query: useEvents(null), more: useMoreEvents(null) });
type List = ReturnType<typeof useList>;
const ids = ({ query }: List) => query.data?.results.map(({ id }) => id);
const loadMore = ({ query, more }: List) => act(() => more.mutate(query.data!.nextPage!));
const downFrom = (newest: number, count: number) => Array.from({ length: count }, (_, index) => newest - index);

it('lists each event once while new ones push the others to later pages, and asks for one page to be up to date', async () => {
  const { result } = await show(useList);
  await waitFor(() => expect(ids(result.current)).toEqual(downFrom(50, 20)));

  happen(3);
  // Page 2 of 53 events holds 33 to 14. The ids 33 to 31 are listed already, so 17 are added to
  // the 20 and the list runs from 50 to 14.
  await loadMore(result.current);
  await waitFor(() => expect(ids(result.current)).toEqual(downFrom(50, 37)));

  asked = [];
  // Page 1 now holds 53 to 34. Of the known events only those behind 34, the last one in both, are
  // kept: 20 from the page plus 20 older ones, and page 3 still comes next.
  await act(() => result.current.query.refetch());
  expect(asked).toEqual([1]);
  expect(ids(result.current)).toEqual(downFrom(53, 40));

  await loadMore(result.current);
  await waitFor(() => expect(ids(result.current)).toEqual(downFrom(53, 53)));
  expect(result.current.query.data?.nextPage).toBeUndefined();
});

it('keeps an older page that comes while the newest one is asked for', async () => {
  const { result } = await show(useList);
  await waitFor(() => expect(ids(result.current)).toEqual(downFrom(50, 20)));
  let answer = () => {};
  jest
    .mocked(sendRest)
    .mockImplementationOnce((request) => new Promise((resolve) => (answer = () => resolve(service(request)))));
  // `void` keeps the promise from `act`, which would otherwise wait for a reply that is held back
  // until `answer` is called.
  await act(() => void result.current.query.refetch());
  await loadMore(result.current);
  await waitFor(() => expect(ids(result.current)).toEqual(downFrom(50, 40)));
  // The query function reads the cache after its reply has come, so it finds 30 to 11 there and
  // keeps them behind 50 to 31.
  await act(() => answer());
  await waitFor(() => expect(result.current.query.isFetching).toBe(false));
  expect(ids(result.current)).toEqual(downFrom(50, 40));
});

it('begins anew when too much has happened to know what lies between', async () => {
  const { result } = await show(useList);
  await waitFor(() => expect(result.current.query.data?.nextPage).toBeDefined());
  // The newest page becomes 80 to 61 and shares nothing with the known 50 to 31. Joining them
  // would hide the gap from 60 to 51, so the old entries are dropped.
  happen(30);
  await act(() => result.current.query.refetch());
  expect(ids(result.current)).toEqual(downFrom(80, 20));
  await loadMore(result.current);
  await waitFor(() => expect(ids(result.current)).toEqual(downFrom(80, 40)));
});

it('begins each run with one page, however many events have joined it in the last one', async () => {
  const { result } = await show(useList);
  await waitFor(() => expect(result.current.query.data).toBeDefined());
  happen(15);
  await act(() => result.current.query.refetch());
  expect(ids(result.current)).toEqual(downFrom(65, 35));
  // Puts the cached list through the reader for remembered data: 35 events are cut to 20, and
  // `nextPage` is 2, whose page begins right behind 46.
  await act(() => client.setQueriesData({ queryKey: EVENTS_KEY }, readKnownEvents));
  expect(ids(result.current)).toEqual(downFrom(65, 20));
  await loadMore(result.current);
  expect(ids(result.current)).toEqual(downFrom(65, 40));
});

it('shows an event as read at once, and as unread again when the service did not take it', async () => {
  const { result } = await show(() => ({ count: useUnreadEventCount(), markRead: useMarkEventAsRead() }));
  await waitFor(() => expect(result.current.count).toBe(20));
  let refuse: (error: Error) => void = () => {};
  jest.mocked(sendRest).mockImplementationOnce(() => new Promise((_, reject) => (refuse = reject)));
  await act(async () => result.current.markRead.mutate(50));
  expect(sendRest).toHaveBeenLastCalledWith(expect.objectContaining({ method: 'PUT', data: { events: [50] } }));
  await waitFor(() => expect(result.current.count).toBe(19));
  await act(async () => refuse(new Error('no reply')));
  await waitFor(() => expect(result.current.count).toBe(20));
});

it('keeps the count when something else answers', async () => {
  events = [{ id: 3 }, { id: 2, was_read: false }, { id: 1, was_read: true }];
  const { result } = await show(useUnreadEventCount);
  await waitFor(() => expect(result.current).toBe(2));
  // The hook gives 0 when it has no data, so a 2 here shows that the earlier page has stayed in
  // the cache.
  jest.mocked(sendRest).mockResolvedValue({ status: 200, headers: new Headers(), data: '<html>' });
  await act(() => client.refetchQueries());
  expect(result.current).toBe(2);
});

it('asks while the user looks, each minute, and not for what has just come', async () => {
  jest.useFakeTimers();
  const pass = (seconds: number) => act(async () => jest.advanceTimersByTimeAsync(seconds * 1000));
  const { rerender, unmount } = await show((isSeen: boolean) => useEvents(null, { isSeen }), false as boolean);
  // Each number is the total of requests after its step, not the increase. Coming back after 20
  // seconds asks nothing, since data stays fresh for 30; the 61 seconds contain one tick of the
  // minute interval; without focus the interval rests, and regaining it asks whatever the age of
  // the data.
  const steps: [asked: number, step: () => Promise<unknown>][] = [
    [0, () => pass(300)],
    [1, () => rerender(true)],
    [1, () => rerender(false)],
    [1, () => pass(20)],
    [1, () => rerender(true)],
    [2, () => pass(61)],
    [2, () => act(() => focusManager.setFocused(false))],
    [2, () => pass(600)],
    [3, () => act(() => focusManager.setFocused(true))],
  ];
  const counts: number[] = [];
  for (const [, step] of steps) {
    await step();
    await pass(0);
    counts.push(asked.length);
  }
  expect(counts).toEqual(steps.map(([count]) => count));
  await unmount();
  jest.useRealTimers();
});
