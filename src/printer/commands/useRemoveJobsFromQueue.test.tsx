import { act, renderHook } from '@testing-library/react-native';

import { createNatsDataStore } from '../../realtime/broadcasts/dataStore';
import { useNatsDataStore } from '../../realtime/PrinterNatsProvider';
import { usePrinterNatsContext, type PrinterNatsContextValue } from '../../realtime/commands/usePrinterNatsContext';
import { makeQueueItem } from '../model/makers';
import { useRemoveJobsFromQueue } from './useRemoveJobsFromQueue';

jest.mock('../../realtime/commands/usePrinterNatsContext');
jest.mock('../../realtime/PrinterNatsProvider');

const store = createNatsDataStore();
const sent: string[] = [];
const removeJobFromQueue = jest.fn<Promise<unknown>, [string]>();

beforeEach(() => {
  sent.length = 0;
  store.setState({ printQueue: ['a', 'b', 'c', 'd'].map((job) => makeQueueItem(job)) });
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  jest.mocked(useNatsDataStore).mockReturnValue(store);
  const printer = { natsSerial: 'one', removeJobFromQueue } as unknown as PrinterNatsContextValue;
  jest.mocked(usePrinterNatsContext).mockReturnValue(printer);
});

const onSend = (guid: string) => sent.push(guid);

it('goes on after a failure, and passes over what has left the queue', async () => {
  const leave = (job: string) =>
    store.setState((state) => ({
      printQueue: state.printQueue!.filter(({ queueItemGuid }) => queueItemGuid !== `item-${job}`),
    }));
  removeJobFromQueue.mockImplementation(async (guid) => {
    if (guid === 'item-a') leave('b');
    if (guid === 'item-c') leave('c');
    if (guid !== 'item-a') throw new Error('refused');
  });
  const { result } = await renderHook(useRemoveJobsFromQueue);

  const queueItemGuids = ['item-a', 'item-b', 'item-c', 'item-d'];
  const outcome = await act(() => result.current({ queueItemGuids, onSend }));

  expect(outcome).toEqual({ failed: ['item-d'], skipped: ['item-b', 'item-c'] });
  expect(sent).toEqual(['item-a', 'item-c', 'item-d']);
});

it('stops in the middle when its screen goes away', async () => {
  const { result, unmount } = await renderHook(useRemoveJobsFromQueue);
  let answer = () => {};
  removeJobFromQueue.mockReturnValueOnce(
    new Promise((resolve) => {
      answer = () => resolve({});
    }),
  );

  const outcome = result.current({ queueItemGuids: ['item-a', 'item-b'], onSend });
  await unmount();
  answer();

  await expect(outcome).resolves.toBeUndefined();
  expect(sent).toEqual(['item-a']);
});
