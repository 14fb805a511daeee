import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';

import { resetPrintVotesStore } from '../../prints/printVotes';
import { type RestRequest, sendRest } from '../../session/restClient';
import { type SkyhubEvent, useEvents } from '../../skyhub/events';
import { renderInApp } from '../../ui/testing';
import { EventList } from './EventList';
import { NotificationItem } from './NotificationItem';

jest.mock('../../session/restClient');
// Returns the same function each time. A new one would change the callback that every card gets,
// and all would be drawn again.
jest.mock('../../prints/useOpenPrintDetail', () => ({ useOpenPrintDetail: () => doNothing }));

/**
 * Names in the order of drawing, with repeats. A test empties it before the part it wants to
 * count.
 */
const mockDrawn: (string | undefined)[] = [];
jest.mock('../../prints/PrintCard', () => {
  const actual = jest.requireActual<typeof import('../../prints/PrintCard')>('../../prints/PrintCard');
  return {
    PrintCard(props: Parameters<typeof actual.PrintCard>[0]) {
      mockDrawn.push(props.name);
      return <actual.PrintCard {...props} />;
    },
  };
});

const doNothing = () => {};
const finished = (id: number): SkyhubEvent => ({
  id,
  type: 'PRINT_FINISHED',
  created_at: '2026-01-01T00:00:00Z',
  printer: 'brio',
  print_run: { guid: `run-${id}`, name: `Print ${id}` },
});

// News from the query cache then arrives without the fake clock having to move.
beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => jest.useFakeTimers());
afterEach(() => jest.useRealTimers());
const settle = () => act(async () => jest.advanceTimersByTimeAsync(400));

it('draws only what has changed when new events move the others, and loads no page that nobody wants', async () => {
  // Newest first, from 60 down to 1, which makes three pages of 20.
  let events = Array.from({ length: 60 }, (_, index) => finished(60 - index));
  const asked: number[] = [];
  jest.mocked(sendRest).mockImplementation(async ({ params }: RestRequest) => {
    const { page } = params as { page: number };
    asked.push(page);
    // each reply brings all of them anew
    const results = events.slice(20 * (page - 1), 20 * page).map((event) => structuredClone(event));
    return { status: 200, headers: new Headers(), data: { results, next: 'more' } };
  });
  // Replaced by the real refetch once the list is drawn, so the test can call it from outside.
  let refresh = (): Promise<unknown> => Promise.reject();
  function List() {
    const { data, refetch } = useEvents(null);
    refresh = refetch;
    return (
      <EventList
        events={data?.results ?? []}
        updatedAt={0}
        refreshFailed={false}
        onRefresh={refetch}
        printer={null}
        nextPage={data?.nextPage}
        empty={<></>}
        bottomPad={0}
      />
    );
  }
  await renderInApp(<List />);
  await settle();
  const drawnBefore = new Set(mockDrawn.splice(0));
  // Print 61 comes in on top, print 60 turns read, and the others only move down by one.
  events = [finished(61), { ...events[0]!, was_read: true }, ...events.slice(1)];
  await act(refresh);
  await settle();
  expect(screen.getByText('Print 61')).toBeOnTheScreen();
  expect(mockDrawn.filter((name) => drawnBefore.has(name))).toEqual(['Print 60']);
  // Every reply names a next page, yet the 20 events of the first exceed the 10 that are wanted at
  // the start.
  expect(asked.filter((page) => page > 1)).toEqual([]);
});

// Only the text of the age may be drawn anew when the minute is over, so the record of cards stays
// empty.
it('tells the present age of an event without drawing its card again', async () => {
  const event = { ...finished(1), created_at: new Date().toISOString() };
  await renderInApp(<NotificationItem event={event} printerName="Brio" onOpenPrint={doNothing} />);
  expect(screen.getByText('Just now')).toBeOnTheScreen();
  mockDrawn.length = 0;
  await act(() => jest.advanceTimersByTime(60_000));
  expect(screen.getByText('1m ago')).toBeOnTheScreen();
  expect(mockDrawn).toEqual([]);
});

it('holds the buttons of the print alone whose vote is under way, also when its card shows another print meanwhile', async () => {
  // Answers the latest request when called; until then the vote is under way.
  let take = () => {};
  jest
    .mocked(sendRest)
    .mockImplementation(
      () => new Promise((resolve) => (take = () => resolve({ status: 200, headers: new Headers(), data: {} }))),
    );
  const card = (id: number) => <NotificationItem event={finished(id)} printerName="Brio" onOpenPrint={doNothing} />;
  const { rerender } = await renderInApp(card(1));
  const good = () => screen.getByTestId('print-vote-success');
  // Gives the same mounted item another event, then opens the card to reach its buttons.
  const open = async (id: number) => {
    await rerender(card(id));
    await fireEvent.press(screen.getByTestId('notification-card-header'));
    await settle();
  };
  await open(1);
  await fireEvent.press(good());
  await settle();
  expect(good()).toBeDisabled();
  // The choice shows before the service has replied.
  expect(good()).toBeSelected();

  await open(2);
  expect(good()).toBeEnabled();
  expect(good()).not.toBeSelected();

  await open(1);
  // Held again on return, so the waiting is remembered for each print and not lost with the card's
  // change.
  expect(good()).toBeDisabled();
  await act(async () => take());
  await settle();
  expect(good()).toBeEnabled();
  // The votes live in a store outside the components and would reach into other tests.
  resetPrintVotesStore();
});
