/*
 * Drives the bulk removal through a fake link, whose `asked` list holds the requests sent so far,
 * each answered by hand with `take` or `refuse`. Because the hook sends one request at a time, the
 * tests settle pending work after each answer before they reach for the next entry. `sent` records
 * what onSend was told, which leaves out the items that were passed over.
 */
import { act, renderHook } from '@testing-library/react-native';

import { createFakeLink } from '../../realtime/commands/fakeLink';
import { usePrinterLink } from '../../realtime/commands/usePrinterLink';
import { makeQueueItem } from '../model/makers';
import { useRemoveJobsFromQueue } from './useRemoveJobsFromQueue';

jest.mock('../../realtime/commands/usePrinterLink');
/**
 * Jest lifts the mock calls above the other code and lets their factories use outer variables only
 * when the name begins with `mock`. The set is first touched when a listener registers, long after
 * it exists.
 */
const mockSignOutListeners = new Set<() => void>();
jest.mock('../../session/session', () => ({
  onSignOutBegin: (listener: () => void) => {
    mockSignOutListeners.add(listener);
    return () => mockSignOutListeners.delete(listener);
  },
}));

const { link, asked } = createFakeLink();
const sent: string[] = [];

beforeEach(() => {
  sent.length = 0;
  asked.length = 0;
  link.dataStore.setState({ printQueue: ['a', 'b', 'c', 'd'].map((job) => makeQueueItem(job)) });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.mocked(usePrinterLink).mockReturnValue(link);
});

const onSend = (guid: string) => sent.push(guid);

const settle = () => act(async () => {});

it('goes on after a failure, and passes over what has left the queue', async () => {
  const { result } = await renderHook(useRemoveJobsFromQueue);
  const queueItemGuids = ['item-a', 'item-b', 'item-c', 'item-d'];
  const outcome = result.current({ queueItemGuids, onSend });

  await settle();
  const { printQueue } = link.dataStore.getState();
  // item-b leaves the queue while item-a is still unanswered. It is looked up only when its turn
  // comes, so it is skipped without a request.
  link.dataStore.setState({ printQueue: printQueue!.filter(({ queueItemGuid }) => queueItemGuid !== 'item-b') });
  asked[0]!.take();
  await settle();
  // The second request is for item-c, as item-b never went out. This refusal means the item is
  // gone already, so it counts as skipped, while the one for item-d counts as failed.
  asked[1]!.refuse('REQUESTED_DATA_NOT_FOUND');
  await settle();
  asked[2]!.refuse('BAD_PARAMETERS');

  await expect(outcome).resolves.toEqual({ failed: ['item-d'], skipped: ['item-b', 'item-c'] });
  expect(sent).toEqual(['item-a', 'item-c', 'item-d']);
});

it('goes on when its screen goes away, and stops at the sign-out', async () => {
  const { result, unmount } = await renderHook(useRemoveJobsFromQueue);
  const outcome = result.current({ queueItemGuids: ['item-a', 'item-b', 'item-c'], onSend });
  await settle();
  await unmount();
  asked[0]!.take();
  await settle();
  // item-b is under way at this moment, so it stays in `sent`, and item-c is never sent.
  mockSignOutListeners.forEach((listener) => listener());

  await expect(outcome).resolves.toBeUndefined();
  expect(sent).toEqual(['item-a', 'item-b']);
  // The listener is removed when the removal ends, also after an abort.
  expect(mockSignOutListeners.size).toBe(0);
});
