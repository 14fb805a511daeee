import { notifyManager } from '@tanstack/react-query';
import { act, fireEvent, screen } from '@testing-library/react-native';
import { useState } from 'react';
import { Text } from 'react-native';

import {
  makeJob,
  makePrint,
  makePrinter,
  makePrintingStatus,
  makePrintRun,
  makeQueueItem,
  makeRestPrinter,
  makeStatus,
} from '../../printer/model/makers';
import { PrinterModelProvider } from '../../printer/model/PrinterModelProvider';
import { REMOVAL_TIMEOUT_MS, resetPendingRemovals } from '../../prints/pendingRemovals';
import { resetPrintsScopeStore, setPrintsScope } from '../../prints/printsScope';
import type { ReplyError } from '../../protocol/velmarin/devlane/shared/v1/reply_error_pb';
import type { NatsDataState } from '../../realtime/broadcasts/dataStore';
import { createFakeLink } from '../../realtime/commands/fakeLink';
import type { PrinterLink } from '../../realtime/commands/usePrinterLink';
import { PRINTERS_KEY } from '../../skyhub/printers';
import { PRINTS_KEY } from '../../skyhub/prints';
import { USER_PROFILE_KEY } from '../../skyhub/userProfile';
import { createTestQueryClient, renderInApp } from '../../ui/testing';
import { JobsPane } from './JobsPane';
import { useTimelapses } from './useTimelapses';

let mockPrinter: { link: PrinterLink | null; asked: ReturnType<typeof createFakeLink>['asked'] };
let mockStore: PrinterLink['dataStore'];

jest.mock('../../realtime/PrinterNatsProvider', () => ({
  usePrinterRealtime: () => mockPrinter.link,
  useNatsDataStore: () => mockStore,
  useNatsRefresh: () => null,
}));
const mockBroker = { state: 'connected' };
jest.mock('../../realtime/broker/NatsBrokerProvider', () => ({
  useNatsBrokerHealth: () => mockBroker,
  useNatsBrokerConnection: () => null,
}));
const mockOpened = jest.fn();
const mockService = jest.fn<Promise<unknown>, []>(() => new Promise(() => {}));
jest.mock('../../session/readRest', () => ({ readRest: () => mockService() }));
jest.mock('../../prints/useOpenPrintDetail', () => ({ useOpenPrintDetail: () => mockOpened }));
jest.mock('../../realtime/commands/usePrinterLink', () => ({ usePrinterLink: () => mockPrinter.link }));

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

const JOBS = ['a', 'b', 'c', 'd'].map((guid, index) =>
  makeJob({ guid, name: `Job ${guid}`, user: { username: index % 2 ? 'dana' : 'gus' } }),
);
const QUEUE = JOBS.map(({ guid }) => makeQueueItem(guid));
const without = (...jobGuids: string[]) =>
  QUEUE.filter(({ jobReadiness }) => !jobGuids.includes(jobReadiness!.jobGuid));

const settle = (ms = 10) => act(async () => jest.advanceTimersByTimeAsync(ms));
const hear = async (data: Partial<NatsDataState>) => {
  await act(async () => mockStore.setState(data));
  await settle();
};
const press = async (element: Parameters<typeof fireEvent.press>[0]) => {
  await fireEvent.press(element);
  await settle(400);
};
const pressId = (testID: string) => press(screen.getByTestId(testID));
const pressText = (text: string) => press(screen.getByText(text));
const answer = async (refusal?: keyof typeof ReplyError) => {
  const asked = mockPrinter.asked.at(-1)!;
  if (refusal) asked.refuse(refusal);
  else asked.take();
  await settle(600);
};
const told = () => mockPrinter.asked.map(({ name, fields }) => `${name} ${Object.values(fields)[0] as string}`);
const shown = () => screen.queryAllByText(/^Job [a-z]/).map(({ props }) => String(props.children));

/** Says only what is known of them. */
const Films = () => <Text testID="films">{useTimelapses().state}</Text>;

function Pane({ serial }: { serial: string }) {
  const [editing, setEditing] = useState(false);
  return (
    <PrinterModelProvider serial={serial}>
      <JobsPane
        serial={serial}
        onScreen
        deferred={false}
        insets={{ top: 0, bottom: 0 }}
        editing={editing}
        onEditingChange={setEditing}
      />
      <Films />
    </PrinterModelProvider>
  );
}

async function show(data: Partial<NatsDataState>, printer = makePrinter(), prepare?: (client: Client) => void) {
  const queryClient = createTestQueryClient({ enabled: false });
  queryClient.setQueryData(PRINTERS_KEY, [printer]);
  prepare?.(queryClient);
  mockStore.setState({ status: makeStatus(), jobs: JOBS, ...data, statusUpdatedAt: new Date() });
  const view = await renderInApp(<Pane serial={printer.serial} />, { queryClient });
  await settle();
  return view;
}
type Client = ReturnType<typeof createTestQueryClient>;

beforeAll(() => notifyManager.setScheduler(queueMicrotask));
beforeEach(() => {
  jest.useFakeTimers();
  jest.spyOn(console, 'warn').mockImplementation(() => {});
  const fake = createFakeLink('cloudyotter');
  mockPrinter = fake;
  mockStore = fake.link.dataStore;
});
afterEach(async () => {
  await act(async () => {
    resetPendingRemovals();
    resetPrintsScopeStore();
  });
  jest.useRealTimers();
});

test('a confirmed removal hides the job at once, and a refused one brings it back', async () => {
  await show({ printQueue: QUEUE });
  await pressText('Job b');
  await pressId('print-action-remove');
  expect(told()).toEqual([]);
  await pressId('confirmation-confirm');
  expect(told()).toEqual(['requestRemoveJobFromQueue item-b']);
  expect(shown()).toEqual(['Job a', 'Job c', 'Job d']);
  await answer('BAD_PARAMETERS');
  expect(shown()).toEqual(['Job a', 'Job b', 'Job c', 'Job d']);
  expect(screen.getByText('Failed to remove print job')).toBeOnTheScreen();
});

test('takes the chosen jobs out one by one, also when the user has gone, and says how many stayed', async () => {
  const { unmount } = await show({ printQueue: QUEUE });
  await pressId('prints-edit');
  for (const name of ['Job a', 'Job b', 'Job c']) await pressText(name);
  await pressText('Delete (3)');
  expect(shown()).toEqual(['Job d']);
  await answer();
  await hear({ printQueue: without('a') });
  expect(shown()).toEqual(['Job d']);
  await unmount();
  await answer('BAD_PARAMETERS');
  await answer();
  expect(told()).toEqual(['a', 'b', 'c'].map((job) => `requestRemoveJobFromQueue item-${job}`));

  await show({ printQueue: without('a', 'c') });
  expect(shown()).toEqual(['Job b', 'Job d']);
  await settle(REMOVAL_TIMEOUT_MS);
});

test('numbers the whole queue, and lets the user edit it only when it is known which jobs are his', async () => {
  await setPrintsScope('mine');
  const { unmount } = await show({ printQueue: QUEUE });
  expect(shown()).toHaveLength(4);
  expect(screen.queryByTestId('prints-edit')).toBeNull();
  await unmount();

  await show({ printQueue: QUEUE }, makePrinter(), (client) =>
    client.setQueryData(USER_PROFILE_KEY, { user: { username: 'dana' } }),
  );
  expect(shown()).toEqual(['Job b', 'Job d']);
  expect(screen.getByText('4')).toBeOnTheScreen();
  await pressId('prints-edit');
  await pressId('queue-edit-select-all');
  await pressText('Delete (2)');
  await answer();
  await answer();
  expect(told()).toEqual(['requestRemoveJobFromQueue item-b', 'requestRemoveJobFromQueue item-d']);
  await hear({ printQueue: without('b', 'd') });
  expect(screen.getByText('None of these prints are yours')).toBeOnTheScreen();
});

test('draws again only the row that a broadcast changes or adds', async () => {
  const [a, b, ...others] = JOBS;
  await show({ printQueue: without('d') });
  mockDrawn.length = 0;
  // each broadcast brings all jobs anew
  await hear({ jobs: [a!, makeJob({ guid: b!.guid, name: 'Job renamed' }), ...others].map((job) => makeJob(job)) });
  expect(mockDrawn).toEqual(['Job renamed']);
  mockDrawn.length = 0;
  await hear({ printQueue: QUEUE.map(({ jobReadiness }) => makeQueueItem(jobReadiness!.jobGuid)) });
  expect(new Set(mockDrawn)).toEqual(new Set(['Job d']));
});

test.each([
  ['its printer is there and still sends it', true, false, 'loading', undefined],
  ['its printer is there, and it cannot be read', true, true, 'failed', "Couldn't load"],
  ['its printer is out of reach', false, false, 'unreachable', "The printer can't be reached right now"],
])('a list that does not come is not called empty: %s', async (_case, isConnected, readFailed, state, told) => {
  mockPrinter.link = { ...mockPrinter.link!, isConnected };
  await show({ printQueue: null, jobs: null, readFailed });
  expect(screen.queryByText(/queue$/)).toBeNull();
  await settle(8000);
  expect(screen.queryByText(/^Couldn't load|can't be reached/)?.props.children).toBe(told);
  expect(screen.getByTestId('films')).toHaveTextContent(state);
  await hear({ printQueue: [], jobs: [] });
  expect(screen.getByText('No jobs in the queue')).toBeOnTheScreen();
});

test('a list that its live printer cannot give has failed; one without jobs needs none', async () => {
  mockPrinter.link = { ...mockPrinter.link!, hasDegradedFunctionality: true };
  await show({ printQueue: null, printHistory: null, favoriteJobGuids: [], jobs: null });
  expect(screen.getByText("Couldn't load")).toBeOnTheScreen();
  await pressId('prints-segment-history');
  expect(screen.getByText('Failed to load print history')).toBeOnTheScreen();
  await pressId('prints-segment-favorites');
  expect(screen.getByText('No favorites yet')).toBeOnTheScreen();
});

test('shows the history that the service keeps of a printer without a link, and offers no command for it', async () => {
  mockPrinter = { link: null, asked: [] };
  const printer = makeRestPrinter();
  await show({ status: null, jobs: null }, printer, (client) =>
    client.setQueryData([...PRINTS_KEY, { printer: printer.serial }], {
      results: [{ guid: 'run', name: 'Job of old', status: 'ABORTED' }],
    }),
  );
  expect(shown()).toEqual(['Job of old']);
  expect(screen.getByText('Aborted')).toBeOnTheScreen();
  expect(screen.queryByTestId('prints-segment-queue')).toBeNull();
  await pressText('Job of old');
  expect(screen.queryByTestId(/^print-action/)).toBeNull();
  await pressId('print-job-details');
  expect(mockOpened).toHaveBeenCalledWith({ source: 'skyhub', printRunGuid: 'run' });
});

test('the history that the service keeps is asked for again when a print ends', async () => {
  mockPrinter = { link: null, asked: [] };
  const printer = makeRestPrinter();
  const results = [{ guid: 'run', name: 'Job of old', status: 'ABORTED' }];
  let queryClient: Client;
  await show({ status: null, jobs: null }, printer, (client) => {
    queryClient = client;
    client.setQueryData([...PRINTS_KEY, { printer: printer.serial }], { results });
  });
  mockService.mockResolvedValueOnce({
    results: [{ guid: 'run-1', name: 'Job ended', status: 'FINISHED' }, ...results],
  });
  const current_print_run = makePrintRun({ status: 'FINISHED' });
  const ended = makeRestPrinter({ status: 'FINISHED', current_print_run });
  await act(async () => queryClient.setQueryData(PRINTERS_KEY, [ended]));
  await settle();
  expect(shown()).toEqual(['Job ended', 'Job of old']);
});

test('a start that the printer refuses says why, also for a job that is in no queue', async () => {
  await show({ printQueue: [], favoriteJobGuids: ['a'], status: makePrintingStatus() });
  await pressId('prints-segment-favorites');
  await pressText('Job a');
  await pressId('print-action-start');
  await answer('TASK_REQUEST_IN_PROGRESS');
  expect(screen.getByText('The printer is already running another print.')).toBeOnTheScreen();
});

test('a history that the service is slow to send has not failed; one that has can be asked for again', async () => {
  mockPrinter = { link: null, asked: [] };
  const late = async () => {
    await new Promise((resolve) => setTimeout(resolve, 12_000));
    throw new Error('no answer');
  };
  mockService.mockImplementationOnce(late).mockImplementationOnce(late);
  await show({ status: null, jobs: null }, makeRestPrinter());
  await settle(11_000);
  expect(screen.queryByText('Failed to load print history')).toBeNull();
  await settle(20_000);
  expect(screen.getByText('Failed to load print history')).toBeOnTheScreen();
  mockService.mockResolvedValueOnce({ results: [{ guid: 'run', name: 'Job of old' }] });
  await pressId('prints-retry');
  expect(shown()).toEqual(['Job of old']);
});

test('a print that is put into the queue again is one request', async () => {
  const printHistory = [makePrint({ guid: 'run', jobGuid: 'a' })];
  await show({ printHistory, printQueue: [], favoriteJobGuids: [] });
  await pressId('prints-segment-history');
  await pressText('Job a');
  await pressId('print-action-add-to-queue');
  await pressId('confirmation-confirm');
  await answer();
  expect(told()).toEqual(['requestAddJobToQueue a']);
  expect(screen.getByText('Added to queue')).toBeOnTheScreen();
});

test('a press on a print of the history is about that print, and turns its favourite round', async () => {
  const printHistory = ['a', 'b'].map((jobGuid) => makePrint({ guid: `run-${jobGuid}`, jobGuid }));
  await show({ printHistory, printQueue: [], favoriteJobGuids: ['a'] });
  await pressId('prints-segment-history');
  await pressText('Job a');
  await pressId('print-action-favorite');
  await answer();
  await pressText('Job b');
  await pressId('print-action-favorite');
  await answer();
  await pressId('print-action-delete');
  await pressId('confirmation-confirm');
  expect(mockPrinter.asked.map(({ name, fields }) => ({ name, ...fields }))).toEqual([
    { name: 'requestUnfavoriteJob', jobGuid: 'a' },
    { name: 'requestFavoriteJob', jobGuid: 'b' },
    { name: 'requestDeletePrintFromHistory', jobGuid: 'b', printGuid: 'run-b' },
  ]);
});

test('what the printer refuses has not happened: no favourite, and nothing added', async () => {
  await show({ printQueue: [], favoriteJobGuids: [], printHistory: [makePrint({ guid: 'run', jobGuid: 'a' })] });
  await pressId('prints-segment-history');
  await pressText('Job a');
  for (const _press of ['first', 'second']) {
    await pressId('print-action-favorite');
    await answer('BAD_PARAMETERS');
  }
  await pressId('print-action-add-to-queue');
  await pressId('confirmation-confirm');
  await answer('BAD_PARAMETERS');
  expect(told()).toEqual(['requestFavoriteJob a', 'requestFavoriteJob a', 'requestAddJobToQueue a']);
  expect(screen.getByText('Failed to add to queue')).toBeOnTheScreen();
});

test('of a job that waits twice, the copy is started that was pressed', async () => {
  await show({ printQueue: [makeQueueItem('a'), makeQueueItem('a', undefined, 'copy')] });
  await press(screen.getAllByText('Job a')[1]!);
  await pressId('print-action-start');
  expect(told()).toEqual(['requestStartJobFromQueue copy']);
  await answer();
});
